import { addMonths } from '../../bridge/days.ts'
import { monthsOfPeriod } from '../../budget/query/periods.ts'
import { isExtreme, type Period, type Worksheet } from '../../budget/query/worksheet.ts'
import { readCompareMode, readComparisonPeriods } from './comparison.ts'
import { setsEarningAgainstSpending } from './metric.ts'
import type { MetricDecision, QuestionReading } from './metric-decision.ts'
import { byDayOrWeek, noGroupsByDay, readPeriod } from './period.ts'
import { withoutUsual } from './question-text.ts'
import { yearlyWordsPattern } from './reader-words.ts'
import { monthsUpTo, periodOf } from './time-spans.ts'
import { words } from './wording.ts'
import { averagesRows, namesOneThing } from './worksheet-groups.ts'
import type { Lookup } from './write-worksheet.ts'

const largestDay = words(
  '(biggest|largest|highest|lowest|smallest|most expensive|priciest|cheapest|worst) (\\S+)? (days?|weeks?|weekends?)',
  '(which|what) (day|week|weekend)\\b[^?]*\\b(most|least|biggest|highest|cheapest|lowest)',
)
const whenAsked = words('when (did|was|were|have|has)', '(on)? (what|which) (dates?|days?)')
/** Whoever asks whether money came reads its day too. */
const cameAsked = words('(?<!how (much|many)\\b.*)(did|has|have|is) \\S.* (come|came|arrived?|land(ed)?)')

/** There are no groups by day: the rows in their order show the days. */
export function rowsOfDays(worksheet: Worksheet, question: Lookup): void {
  const { lookup, metric, latestCharge } = question
  if (latestCharge || worksheet.pick || metric === 'recurring' || metric === 'balance') return
  const isLargest = largestDay.test(lookup)
  const isByDay = isLargest || byDayOrWeek.test(lookup)
  const isCame = worksheet.scope.kind === 'merchant' && cameAsked.test(lookup)
  if (!isByDay && !whenAsked.test(lookup) && !isCame) return
  if (!isByDay && isExtreme(worksheet)) {
    whenLargest(worksheet, question)
    return
  }
  Object.assign(worksheet, { groupBy: 'transaction', aggregate: 'total', compare: 'none', sort: 'date' })
  // The largest purchases show which day was dear.
  if (isLargest) worksheet.sort = 'amount'
  delete worksheet.rank
  if (isByDay) addReading(worksheet, noGroupsByDay)
}

/** "When was my biggest purchase?" is told by that row, "when did I spend the most on coffee?" by the month. */
function whenLargest(worksheet: Worksheet, { lookup, time }: Lookup): void {
  if (!time.explicit) worksheet.period = { kind: 'all' }
  const isOfRow = namesOneThing(lookup) || monthsOf(worksheet.period).length === 1
  worksheet.groupBy = isOfRow || worksheet.period.kind === 'range' ? 'transaction' : 'month'
}

/** One month has no average month: the half year up to it has. */
export function averageOverMonths(worksheet: Worksheet, question: Lookup): void {
  const { period, aggregate, metric } = worksheet
  if (aggregate !== 'average' || metric === 'recurring' || period.kind !== 'month') return
  if (!averagesRows(worksheet, question)) worksheet.period = periodOf(monthsUpTo(period.month, 6))
}

/** "What does coffee cost me a year?" is told by the last twelve whole months. */
export function lastWholeYear(worksheet: Worksheet, question: Lookup): void {
  const { screenMonth } = question.context
  if (!asksForYear(question, question)) return
  worksheet.period = periodOf(monthsUpTo(addMonths(screenMonth, -1), 12))
  if (worksheet.groupBy === 'month' && worksheet.aggregate === 'average') {
    Object.assign(worksheet, { groupBy: 'none', aggregate: 'total' })
  }
}

/** Whether a sum for a year is wanted, and no certain one. */
function asksForYear(
  { text, time, things }: QuestionReading,
  { metric, latestCharge }: MetricDecision,
): boolean {
  const isSum = metric === 'spend' || metric === 'income' || metric === 'outflow' || metric === 'count'
  const isMerchant = things.scope.kind === 'merchant'
  return isSum && !time.explicit && !latestCharge && !isMerchant && yearlyWordsPattern.test(text)
}

/** The running month and what comes after it are no whole months. */
export function averageOverWholeMonths(worksheet: Worksheet, { context }: Lookup): void {
  const { aggregate, groupBy, period, compareWith } = worksheet
  if (aggregate !== 'average' || groupBy !== 'month' || period.kind !== 'all' || compareWith) return
  const months = context.months.filter((month) => month < context.screenMonth).toSorted()
  if (months.length >= 2) worksheet.period = { kind: 'months', from: months[0], to: months.at(-1)! }
}

const thanLastYear = words("(than|compared (to|with)|compare to|versus|vs\\.?|against|from) last year('?s)?")

/** The text without "than last year", whose year is the other side. */
export function withoutLastYearSide(text: string): string {
  return text.replace(thanLastYear, ' ')
}

const betweenNames = words('versus|vs\\.?|against|compared?|comparison|higher|lower')

export function compare(
  worksheet: Worksheet,
  { lookup, context, metric, things, latestCharge }: Lookup,
): void {
  if (metric === 'recurring' && yearlyWordsPattern.test(lookup)) worksheet.yearly = true
  // The price of one charge is told with the one before.
  const isOnePrice = metric === 'recurring' && worksheet.scope.kind === 'merchant'
  if (latestCharge || isOnePrice || setsEarningAgainstSpending(lookup)) return
  worksheet.compare = readCompareMode(lookup)
  if (worksheet.compare === 'average') {
    worksheet.aggregate = 'total'
    if (worksheet.groupBy === 'month') worksheet.groupBy = 'none'
    return
  }
  const sides = readComparisonPeriods(withoutUsual(lookup), context)
  // "Groceries vs restaurants" sets names against each other, and no times.
  if (!sides && things.among && betweenNames.test(lookup)) worksheet.compare = 'none'
  if (!sides) return
  worksheet.compare = 'previous'
  worksheet.period = sides.subject
  worksheet.compareWith = sides.comparator
  if (sides.comparatorMonths && sides.comparator.kind === 'months')
    worksheet.compareMonths = sides.comparatorMonths
  if (sides.reading) addReading(worksheet, sides.reading)
  const listed = sides.subjectMonths
  if (listed && listed.length !== monthsOf(sides.subject).length)
    worksheet.among = { kind: 'month', names: listed }
}

/** The months that a period is made of; days are none. */
function monthsOf(period: Period): string[] {
  return period.kind === 'range' ? [] : monthsOfPeriod(period)
}

function addReading(worksheet: Worksheet, reading: string): void {
  if (worksheet.reading?.includes(reading)) return
  worksheet.reading = worksheet.reading ? `${worksheet.reading} ${reading}` : reading
}

const planMetrics: ReadonlySet<string> = new Set(['balance', 'planned', 'remaining'])

// "What did the bike cost?" is about a day that nobody remembers.
const oneThingCost = words('(what|how much) did (the|that|those)\\b[^?]*\\bcost')

const usually = words('usually|normally|typically')

export function allTime(worksheet: Worksheet, question: Lookup): void {
  const { time, things, metric, latestCharge, lookup, context, bounds } = question
  if (worksheet.compareWith || worksheet.compare !== 'none' || time.months || latestCharge) return
  if (planMetrics.has(metric!)) return
  // A single check is looked for by its number, wherever it is.
  const isMerchant =
    (things.scope.kind === 'merchant' && !(things.scope.keyword && !/\d/.test(things.scope.name))) ||
    things.among?.kind === 'merchant'
  // "Paid at Costco so far" means everything, but a named time wins: "so far in March".
  const isOpen = !time.explicit || !readPeriod(lookup.replace(/\bso far\b/g, ' '), context).explicit
  const isMerchantEver = isMerchant && isOpen && metric !== 'recurring'
  const isOneThing = things.scope.kind === 'category' && !time.explicit && oneThingCost.test(lookup)
  // "The charge of $9.99" is looked for wherever it is.
  const isOneAmount =
    bounds?.minAmount !== undefined && bounds.minAmount === bounds.maxAmount && !time.explicit
  // "What do I usually pay for a haircut?" means no single month.
  const isUsual = averagesRows(worksheet, question) && !time.explicit && usually.test(lookup)
  if (isMerchantEver || isOneThing || isOneAmount || isUsual) worksheet.period = { kind: 'all' }
}

/** "March and May" leaves out what lies between, and each of them is told. */
export function listedMonths(worksheet: Worksheet, { time }: Pick<Lookup, 'time'>): void {
  if (!time.months || worksheet.compareWith) return
  if (worksheet.groupBy === 'none') worksheet.groupBy = 'month'
  worksheet.compare = 'none'
  const run = worksheet.period.kind === 'months' ? monthsOf(worksheet.period) : []
  if (run.length !== time.months.length) worksheet.among = { kind: 'month', names: time.months }
}
