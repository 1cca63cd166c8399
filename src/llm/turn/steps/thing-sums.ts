import { addMonths, monthOf } from '../../../bridge/days.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { monthsOfPeriod } from '../../../budget/query/periods.ts'
import type { RunQuery } from '../../../budget/query/query-records.ts'
import {
  hasGroups,
  isExtreme,
  isNamedMerchant,
  isTimeless,
  type Period,
  type SharePart,
  type Worksheet,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { lastText } from '../../host/continuing.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { asksForShare } from '../../reader/share-questions.ts'
import { whole } from '../../reader/wording.ts'
import { combineFigures } from '../../worksheet/combined-figures.ts'
import { exclusionOf, withoutIdleExclusions } from '../../worksheet/left-out.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { nearNames } from '../../worksheet/near-names.ts'
import { checkReading } from '../../worksheet/reading-check.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { isTime, splitThings, thingsWithPeriods, timeAtEnd } from '../../worksheet/thing-lists.ts'
import { rowsBehind, toldFigure } from '../../worksheet/told-figures.ts'
import { onlyTold } from '../../worksheet/told-part.ts'
import { notInLedger } from '../../worksheet/unknown-names.ts'
import { optionLine } from '../asking-back.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** A question without its time, which the period tells; null where none is named. */
export type Asked = { turn: Turn; text: string; period: Period | null }

/** One sum of the ledger. */
export function sumOf(metric: 'spend' | 'income' | 'outflow', period: Period): Worksheet {
  return {
    ...{ metric, scope: { kind: 'all' }, period, groupBy: 'none', compare: 'none' },
    ...{ aggregate: 'total', sort: 'amount', limit: 50 },
  }
}

/** What was spent on a thing, in no time of its own; null when the ledger lacks it, or the words say more than a thing. */
export function readThing(phrase: string, turn: Turn): Worksheet | null {
  const plainPhrase = phrase.replace(/\s+(?:spending|expenses|costs?|bills?|purchases|prices?)$/i, '')
  const thing = readNamed(phrase, turn) ?? (plainPhrase === phrase ? null : readNamed(plainPhrase, turn))
  // "Rent and Corner Books" are two, and not what was paid there for rent.
  const areTwo =
    thing?.category && thing.scope.kind === 'merchant' && splitThings(phrase, turn.plan).length > 1
  return areTwo ? null : thing
}

function readNamed(phrase: string, { plan }: Turn): Worksheet | null {
  for (const preposition of ['on', 'at']) {
    const question = `How much did I spend ${preposition} ${phrase}?`
    const worksheet = readQuestionQuery(question, plan, { allowDefault: false })
    if (worksheet && isSumOfThing(worksheet) && checkReading(question, worksheet, plan).length === 0)
      return worksheet
  }
  const thing = exclusionOf(phrase, plan)
  if (!thing || thing.kind || thing.refunds || thing.accountKind || thing.period) return null
  const { scope, category, account } = thing
  const main = scope ?? (category ? { kind: 'category' as const, name: category } : null)
  if (!main) return null
  const sum = { ...sumOf('spend', { kind: 'all' }), scope: main, ...(account && { account }) }
  return scope && category ? { ...sum, category } : sum
}

const listing =
  /^\W*(?:(?:and|so|ok|then) )*(?:how much|what)\b.*?\b(?:spen[dt]|spending|pay|paid|go|goes|went)\b.*? (?:on|at|for|to) (?<things>\S.*?)[\s?.!]*$/i
const comingTo =
  /^\W*(?:(?:and|so|ok|then) )*(?:how much|what) (?:did|(?<now>do|does)) (?<things>\S.*?) (?:come to|cost|add up to)(?: me| us)?(?<each> a month)?(?<time>(?: .*?)?)[\s?.!]*$/i
/** No one sum tells how much it is each week, and "Uber, not the food" is none of both. */
const otherAims = /\b(?:not|average|(?:per|each|every|a) (?:day|week|year))\b/i

/** "What did Groceries and Starbucks come to?": no worksheet holds a category and a shop, so each is looked up and added. */
export function sumOfThings(turn: Turn): Answer | null {
  const { question, context } = turn
  if (otherAims.test(question) || asksForShare(question)) return null
  const asked = (comingTo.exec(question) ?? listing.exec(question))?.groups
  const { things = '', time = '', each, now } = asked ?? {}
  const figures = changedSum(turn) ?? thingsToAdd(turn, things + time)
  const isMonthly = each !== undefined || (now !== undefined && time === '')
  const added = figures && isMonthly ? eachMonth(figures, context.runQuery) : figures
  return added && combineFigures({ figures: added, by: 'thing' }, { ask: 'sum' }, context.runQuery)
}

/** A thing as a part of something larger, or each of several. */
export function partsIn({ scope, among, category, account }: Worksheet): SharePart[] {
  const beside = { ...(category && { category }), ...(account && { account }) }
  const { kind, names } = among ?? { kind: 'month', names: [] }
  if (kind !== 'month') return names.map((name) => ({ ...beside, scope: { kind, name } }))
  return [{ ...beside, ...(scope.kind !== 'all' && { scope }) }]
}

function thingsToAdd(turn: Turn, text: string): Worksheet[] | null {
  const listed = thingsWithPeriods(text, turn.plan)
  // "Groceries in May and Starbucks in April" are two questions.
  if (listed.length < 2 || listed.slice(0, -1).some((each) => each.period)) return null
  const figures = listed.flatMap(({ thing }) => readThing(thing, turn) ?? [])
  const kinds = new Set(figures.map(({ scope }) => scope.kind))
  if (figures.length < listed.length || kinds.size < 2 || kinds.has('all')) return null
  const period = listed.at(-1)!.period ?? { kind: 'all' }
  return figures.map((figure) => ({ ...figure, period }))
}

/** What they cost each month: today's prices where all is charged again and again, else the average month. */
function eachMonth(figures: readonly Worksheet[], runQuery: RunQuery): Worksheet[] {
  const all = figures.map((figure): Worksheet => ({ ...figure, period: { kind: 'all' } }))
  const charges = all.map((figure): Worksheet => ({ ...figure, metric: 'recurring' }))
  const months = all.map((figure): Worksheet => ({ ...figure, groupBy: 'month', aggregate: 'average' }))
  const [prices, usual] = [charges, months].map((each) =>
    each.map((one) => toldFigure(one, runQuery)[0]?.total ?? 0),
  )
  // Of groceries only a box may be charged so.
  return prices.every((price, at) => price > 0 && price > usual[at] * 0.9) ? charges : months
}

/** "And in April?", "and without the flights?" behind such a sum, which no worksheet holds. */
function changedSum(turn: Turn): Worksheet[] | null {
  const { question, history, last, plan, context } = turn
  const text = question.replace(/^\W*(?:(?:and|or|what about|how about)\s+)*|[\s?.!]+$/gi, '')
  const isSum = last?.combined && !last.query && /^Together /.test(lastText(history, 'assistant') ?? '')
  if (!isSum) return null
  const { thing, time } = isTime(text, plan) ? { thing: '', time: text } : timeAtEnd(text, plan)
  const leftOut = /^without (.+)/i.exec(thing)?.[1]
  const out = leftOut === undefined ? null : readThing(leftOut, turn)
  if (thing !== '' && !out) return null
  const { runQuery } = context
  const rowsOf = (figure: Worksheet) =>
    new Set(toldFigure(figure, runQuery).flatMap((told) => [...rowsBehind(told, runQuery)]))
  const kept = last.combined!.filter((figure) => {
    return !out || !rowsOf(figure).isSubsetOf(rowsOf({ ...out, period: figure.period }))
  })
  return time === null ? kept : kept.map((figure) => ({ ...figure, period: timeIn(time, plan).period }))
}

/** Whether it is one sum of what was spent or went out. */
export function isPlainSum(worksheet: Worksheet): boolean {
  const { metric, groupBy, compare, aggregate, share, pick, latest, asCount } = worksheet
  const isSum = groupBy === 'none' && compare === 'none' && aggregate === 'total' && !asCount
  return isSum && !share && !pick && !latest && (metric === 'spend' || metric === 'outflow')
}

function isSumOfThing(worksheet: Worksheet): boolean {
  const { scope, among, account, category } = worksheet
  const isKnown = !isNamedMerchant(scope) || Boolean(scope.members?.length)
  const isNarrow = scope.kind !== 'all' || Boolean(among || account || category)
  return isKnown && isNarrow && isPlainSum({ ...worksheet, groupBy: among ? 'none' : worksheet.groupBy })
}

/** What answers call the things of such a sum. */
export function nameOf({ metric, scope, among, category, account }: Worksheet): string {
  const names = scope.kind !== 'all' ? [scope.name] : among ? among.names : category ? [category] : []
  const on = account && names.length > 0 ? ` on ${nameInAnswer(account)}` : ''
  if (names.length > 0) return joinWithAnd(names.map(nameInAnswer)) + on
  return account ? nameInAnswer(account) : metric === 'income' ? 'Your income' : 'Your spending'
}

/** The sum that "that" and "it" point at: the one just told, of a list all that was listed, of a ranking its first. */
export function toldSum({ last, context }: Turn): Worksheet | null {
  const query = last?.query
  // A sum over the question's own figures, or of two answers, is in no worksheet.
  if (!query || last.declined || last.working || last.combined) return null
  if (isExtreme(query) && hasGroups(query)) {
    const first = withoutIdleExclusions(onlyTold(query, context.runQuery), context.runQuery)
    return isPlainSum(first) ? first : null
  }
  const told = query.ranked ? query : { ...withoutComparison(query), groupBy: 'none' as const }
  return isPlainSum(told.metric === 'income' ? { ...told, metric: 'spend' } : told) ? told : null
}

/** The time of the last answer; without one, what is usual shows in a month that is over. */
export function usualPeriod(turn: Turn): Period {
  const before = turn.last?.query
  return before && !isTimeless(before) && before.period.kind !== 'all' ? before.period : lastWholeMonth(turn)
}

/** The last month that is over, for a month that still runs. */
export function lastWholeMonth({ plan, context }: Turn): Period {
  const { screenMonth, months } = plan
  const before = addMonths(screenMonth, -1)
  const isRunning = screenMonth === monthOf(context.todayIso)
  return { kind: 'month', month: isRunning && months.includes(before) ? before : screenMonth }
}

/**
 * What had nothing in the month that nobody named, in the whole year before it. Insurance is due once or twice a year: a
 * month is no measure of that where a year is asked for.
 */
export function inUsualTime(worksheet: Worksheet, turn: Turn, aYear = false): Worksheet {
  const { runQuery } = turn.context
  const wholeYear = { ...worksheet, period: yearBefore(worksheet.period, turn) }
  const [inMonth, inYear] = [runQuery(worksheet), runQuery(wholeYear)]
  if (inMonth.error !== undefined || inYear.error !== undefined) return worksheet
  const [month, year] = [inMonth.result.total, inYear.result.total]
  const isWholeYear = monthsOfPeriod(wholeYear.period).length === 12
  const isUneven = aYear && isWholeYear && Math.abs(year - month * 12) > year / 4
  return month === 0 || isUneven ? wholeYear : worksheet
}

/** The twelve months up to a month, as far as the ledger reaches back. */
function yearBefore(period: Period, { plan }: Turn): Period {
  if (period.kind !== 'month') return period
  const from = [addMonths(period.month, -11), [...plan.months].sort()[0] ?? period.month].sort()[1]
  return from < period.month ? { kind: 'months', from, to: period.month } : period
}

/** In these sums "pay" and "salary" are all that came in. */
export const incomeWords = whole('(gross|net|take-?home)? (income|pay|salary|wages?|paychecks?|earnings)')

/** Says that the ledger lacks a thing, what follows from it, and what is near. */
export function askForThing(thing: string, consequence: string, { plan }: Turn): Answer {
  const near = nearNames(thing, plan).map((label) => ({ label }))
  const nearest = near.length > 0 ? ` The nearest is ${optionLine(near)}; ask about it by name.` : ''
  const text = `${notInLedger(thing).slice(0, -1)}, ${consequence}.${nearest}`
  return { path: 'clarify', text, state: noFigure }
}
