import { addMonths, monthOf } from '../../../bridge/days.ts'
import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { moneyClaim } from '../../../budget/query/claims.ts'
import { isMoneyIn, type Period, type Worksheet, withoutComparison } from '../../../budget/query/worksheet.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { asksWhatIsLeftOfPay } from '../../reader/fact-patterns.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { toldAnswers } from '../../worksheet/alike-answers.ts'
import { worksheetOfKind } from '../../worksheet/asked-kinds.ts'
import { worksheetOfAll } from '../../worksheet/combine-turns.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { checkReading } from '../../worksheet/reading-check.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { toldRow } from '../../worksheet/told-part.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { isNarrow } from '../whole-question.ts'

const leftAfter =
  /\b(?:left|stays?|remains?)\b(?: over)?(?: (?:of|from) (?:it|that|my \w+))? after (?:paying )?(?:(?:my|the|our) )?(?<thing>\S.*?)[\s?.!]*$/i
const andAfter =
  /^\s*(?:(?:and|or|what about|how about)\s+)+after (?:(?:my|the|our) )?(?<thing>\S.*?)[\s?.!]*$/i
const pointing = /^(?:that|it|this|those|these|them)$/i

/** "What is left of my salary then?" behind the rent, and "what is left after rent?", are the pay of that time less the rent. */
export function leftOfPay(turn: Turn): Answer | null {
  const { said, plan, last, context } = turn
  const asked = last?.query?.metric === 'balance' ? null : spentOfPay(turn)
  if (!asked || !isNarrow(asked.spent) || !isSum(asked.spent)) return null
  const { spent, isTold } = asked
  const period = isTold || namesTime(said, plan) ? spent.period : timeOfPay(turn)
  const combined = [payIn(period, turn), { ...spent, period }]
  const answers = combined.map((each) => runWorksheet(each, context.runQuery))
  const results = answers.flatMap((answer) => answer.results ?? [])
  const [came, went] = results
  if (!went || came.empty) return null
  const left = roundMoney(came.total - went.total)
  const end = `${formatAmount(Math.abs(left))} ${left < 0 ? 'is missing' : 'is left'}.`
  return {
    path: 'query',
    text: `${end} ${answers.map(({ text }) => text).join(' ')}`,
    // "And coffee?" goes on from what was spent.
    state: { ...answers[1].state, combined },
    results,
    claims: [moneyClaim(left, 'remaining', { label: 'left' })],
    readAs: '',
  }
}

/** What is taken off the pay: a thing that the question names, or what was told last. */
function spentOfPay(turn: Turn): { spent: Worksheet; isTold: boolean } | null {
  const { said, plan, history, context } = turn
  const named = leftAfter.exec(said)?.groups?.thing
  const isOfTold = named ? pointing.test(named) : asksWhatIsLeftOfPay(said) && !namesTime(said, plan)
  if (isOfTold) {
    const told = toldAnswers(history, context.runQuery)[0]?.whole
    return told ? { spent: told, isTold: true } : null
  }
  if (named) return asSpent(spentOn(named, plan))
  // "And after food?" behind what was left after the rent takes off both.
  const more = andAfter.exec(said)?.groups?.thing
  const [pay, before] = turn.last?.combined ?? []
  const spent = more && before && isMoneyIn(pay) ? spentOn(more, plan) : null
  return spent && asSpent(worksheetOfAll({ figures: [spent, before], by: 'thing' }))
}

function asSpent(spent: Worksheet | null) {
  return spent && { spent, isTold: false }
}

function spentOn(thing: string, plan: PlanContext): Worksheet | null {
  const question = `How much did I spend on ${thing}?`
  const worksheet = readQuestionQuery(question, plan)
  return worksheet && checkReading(question, worksheet, plan).length === 0 ? worksheet : null
}

function isSum({ metric, aggregate, rows, groupBy, compare }: Worksheet): boolean {
  const isSpent = metric === 'spend' || metric === 'outflow'
  return isSpent && aggregate === 'total' && !rows && groupBy !== 'month' && compare === 'none'
}

/** What came in, where the last answer told it or took something off it. */
function payBefore({ last }: Turn): Worksheet | null {
  return [last?.query, last?.combined?.[0]].find((told) => told && isMoneyIn(told)) ?? null
}

function payIn(period: Period, turn: Turn): Worksheet {
  const told = payBefore(turn)
  if (told?.groupBy === 'none' && !asksWhatIsLeftOfPay(turn.said))
    return { ...withoutComparison(told), period }
  return worksheetOfKind('salary', {
    ...{ metric: 'credit', scope: { kind: 'all' }, period, groupBy: 'none', compare: 'none' },
    ...{ aggregate: 'total', sort: 'amount', limit: 8 },
  })
}

/** The time that was told, of a single paycheck its month; else the last whole month, since the running one may lack its pay. */
function timeOfPay(turn: Turn): Period {
  const { last, plan, context } = turn
  const told = payBefore(turn) ?? last?.query
  const row = told && toldRow(told, context.runQuery)
  if (row) return { kind: 'month', month: monthOf(row.day) }
  if (told && (told.period.kind !== 'all' || isMoneyIn(told))) return told.period
  return { kind: 'month', month: addMonths(plan.screenMonth, -1) }
}
