import { daysBetween } from '../../../bridge/days.ts'
import { formatAmount, roundToUnit } from '../../../budget/money/money-format.ts'
import { claimMetric, claimMonths, moneyClaim } from '../../../budget/query/claims.ts'
import { periodRange } from '../../../budget/query/periods.ts'
import { counted, countText } from '../../../budget/query/sentence-words.ts'
import { isPlan, type Worksheet } from '../../../budget/query/worksheet.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { asksForPlan, asksOfDaysAhead, withoutEach, withoutUntil } from '../../reader/plan-patterns.ts'
import { words } from '../../reader/wording.ts'
import { onlyFillerWords } from '../../worksheet/filler-words.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { aboutAll, readAll } from './month-question.ts'
import { allowance, howMuchIsLeft, isSumOfPlan } from './plan-facts.ts'

/** "How much a day is left?" divides by the days to come, "How much do I spend a day?" by those that went by. */
export function eachDay(turn: Turn): Answer | null {
  const asked = withoutEach(turn.question)
  if (!asked) return null
  const { unit } = asked
  const isAhead = asksOfDaysAhead(asked.rest)
  const rest = isAhead ? withoutUntil(asked.rest) : asked.rest
  const isBehindPlan = turn.last?.query !== undefined && isPlan(turn.last.query)
  // "How much is left?" behind the groceries of a plan is about those.
  const worksheet = isBehindPlan
    ? (fromLast(turn, rest) ?? readAll(turn, rest))
    : (readAll(turn, rest) ?? fromLast(turn, rest))
  const isOfRest = isAhead || asksForPlan(rest)
  const isMeant = worksheet && (isSumOfPlan(worksheet) || (isSum(worksheet) && !isOfRest))
  const meant = isMeant ? worksheet : isOfRest ? aboutAll(turn, howMuchIsLeft) : null
  const answer = meant && byEach(turn, meant, unit)
  return answer && { ...answer, readAs: rest }
}

/** A sum by the days that went by, and a plan by those to come; null for what is neither. */
export function byEach(turn: Turn, worksheet: Worksheet, unit: 'day' | 'week'): Answer | null {
  const answer = isSum(worksheet)
    ? average(turn, worksheet, unit)
    : isSumOfPlan(worksheet)
      ? allowance(turn, worksheet, unit)
      : null
  return answer && { ...answer, state: { ...answer.state, each: unit } }
}

/** "And per day?" is about the last answer, and so is "how much a day is left?" behind a line of the plan. */
function fromLast({ last, plan }: Turn, text: string): Worksheet | null {
  if (!last?.query) return null
  const isOfPlan = isPlan(last.query) && asksForPlan(text)
  const isSame = isOfPlan
    ? !namesTime(text, plan) && !namesLedgerThing(text, plan)
    : onlyFillerWords(text.toLowerCase()) && !(isPlan(last.query) && spends.test(text))
  return isSame ? last.query : null
}

/** What is spent a day is no part of what is left. */
const spends = words('spend|spent|pay|paid')

const sums: readonly Worksheet['metric'][] = ['count', 'spend', 'income', 'outflow', 'net', 'debit', 'credit']

function isSum({ metric, groupBy, compare, aggregate, share, latest, pick, asRate }: Worksheet): boolean {
  if (share || latest || pick || asRate) return false
  return sums.includes(metric) && groupBy === 'none' && compare === 'none' && aggregate === 'total'
}

function average({ context }: Turn, worksheet: Worksheet, unit: 'day' | 'week'): Answer {
  const answer = runWorksheet(worksheet, context.runQuery)
  const [result] = answer.results ?? []
  if (!result || result.empty) return answer
  const { from, to } = periodRange(worksheet.period)
  const { firstDate } = context.ledgerFacts()
  const first = firstDate !== null && firstDate > from ? firstDate : from
  const [last] = [to, context.todayIso].sort()
  if (last < first) return answer
  const days = daysBetween(first, last) + 1
  const each = (Math.abs(result.total) / days) * (unit === 'week' ? 7 : 1)
  const isCount = worksheet.metric === 'count' || worksheet.asCount
  const text = isCount ? countText(each) : formatAmount(roundToUnit(each))
  const claim = moneyClaim(each, claimMetric(worksheet), {
    months: claimMonths(worksheet),
    label: `a ${unit}`,
  })
  return {
    ...answer,
    text: `${text} a ${unit} on average, over ${counted(days, 'day')}. ${answer.text}`,
    claims: isCount ? [] : [claim],
  }
}
