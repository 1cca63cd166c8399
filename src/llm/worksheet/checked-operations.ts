/*
 * Runs a question through a table of operations, each pairing a test of its wording with a test of
 * a worksheet. An operation that is asked for becomes a mismatch when none of the told worksheets
 * does it; one that does is enough. The mismatch describes the main worksheet alone, even where
 * several were searched. Follow-ups are held only to the operations marked for them.
 */
import { monthsOfPeriod } from '../../budget/query/periods.ts'
import { isPlan, type Metric, type Worksheet } from '../../budget/query/worksheet.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { moneyIn as moneyInWords } from '../reader/metric-wordings.ts'
import { newMerchantPattern } from '../reader/new-merchants.ts'
import { readPeriod } from '../reader/period.ts'
import { salaryNouns, yearlyWordsPattern } from '../reader/reader-words.ts'
import { words } from '../reader/wording.ts'
import type { CheckedReading } from './checked-reading.ts'
import type { ReadingMismatch } from './reading-check.ts'

/** What a question wants done and its worksheet does not do. */
export function operationsNotDone(reading: CheckedReading): ReadingMismatch[] {
  return operations
    .filter(({ isAsked, isDone, alsoFollowUps }) => {
      if (reading.followUp && !alsoFollowUps) return false
      return isAsked(reading) && !reading.all.some(isDone)
    })
    .map(({ said }) => ({ field: 'operation', said, ran: shapeOf(reading.worksheet) }))
}

type Operation = {
  said: string
  isAsked: (reading: CheckedReading) => boolean
  isDone: (worksheet: Worksheet) => boolean
  /** A follow-up names the rest of what it wants in the question before it. */
  alsoFollowUps?: true
}

/** A percentage that is asked for, and not one that is told, as in "20% of my pay". */
const percentWordsPattern = new RegExp(
  `(?<!\\d[.,\\d]*\\s?)(?:%|(?<![\\p{L}\\p{N}])(?:per ?cents?|percentages?)(?![\\p{L}\\p{N}]))|${words('(what|which|as an?) (proportion|fraction|share) of').source}`,
  'iu',
)

/**
 * These words turn off the average and rank checks: "more than the average" sets a figure against
 * an average and does not ask for one.
 */
const comparing = words('than|versus|vs\\.?|compared?|against|difference|higher|lower|since')
/**
 * The lookahead keeps out amounts and listed units: "how many dollars" and "how many more" ask for
 * no count here, while "how many coffees" does.
 */
const howMany = words(
  'how many(?! (more|fewer|less|months?|days?|weeks?|years?|dollars?|categor(y|ies)|accounts?|merchants?|stores?|shops?|places?)\\b)',
)
const howOften = words('how often (did|do|have|was|were|am|are)')
const moneyIn = words(
  `incomes?|${salaryNouns}|earn|earned|earnings|came in`,
  moneyInWords,
  '(pay|pays|paid) (me|us)|(get|got|getting) paid',
  'how much (money)? (did|do|have) (i|we) (make|made)',
)
const balance = words(
  'balances?|net worth|(do|did) (i|we) (still)? owe',
  'how much (cash|money|debt) (do (i|we) have|is (there|in))',
)
const average = words('average|typical|typically')
const latest = words('latest|most recent|newest')
const biggest = words('biggest|largest|smallest|cheapest|priciest|most expensive|the (most|least)')
/**
 * Anchored to the start, so "Was that the biggest?" asks for no rank, but "What was the biggest?"
 * does.
 */
const yesOrNo = /^\s*(?:is|was|are|were|did|do|does|has|have|had)\b/i
const habit = words('(do|does) (i|we) (pay|spend)')
const plan = words('budgets?|targets?')

const metricsOfMoneyIn: ReadonlySet<Metric> = new Set(['income', 'net', 'credit', 'any'] as const)

const operations: readonly Operation[] = [
  {
    said: 'new merchants',
    isAsked: ({ plain }) => newMerchantPattern.test(plain),
    isDone: ({ newMerchants }) => newMerchants === true,
    alsoFollowUps: true,
  },
  {
    said: 'a percentage',
    // The variable is read at each call, and exactly "1" turns this check off; other values leave
    // it on.
    isAsked: ({ plain }) => process.env.ORVEL_PCT_UNCHECKED !== '1' && percentWordsPattern.test(plain),
    isDone: ({ asRate, share }) => asRate === true || share !== undefined,
    alsoFollowUps: true,
  },
  {
    said: 'a count',
    isAsked: ({ plain }) => howMany.test(plain) || howOften.test(plain),
    // A count need not be the metric: a worksheet that counts beside another metric, or that has
    // rows or new merchants, passes too.
    isDone: ({ metric, asCount, rows, newMerchants }) =>
      metric === 'count' || metric === 'recurring' || Boolean(asCount || rows || newMerchants),
  },
  {
    said: 'money in',
    isAsked: ({ plain }) => moneyIn.test(plain),
    isDone: ({ metric, share }) => metricsOfMoneyIn.has(metric) || share !== undefined,
  },
  {
    said: 'a balance',
    isAsked: ({ plain }) => balance.test(plain),
    // "How much money do I have left?" can mean the plan.
    isDone: ({ metric }) => metric === 'balance' || metric === 'remaining' || metric === 'net',
  },
  {
    said: 'an average',
    isAsked: ({ plain }) => average.test(plain) && !comparing.test(plain),
    isDone: ({ aggregate, compare }) => aggregate === 'average' || compare === 'average',
  },
  {
    said: 'the latest charge',
    isAsked: ({ plain }) => latest.test(plain),
    isDone: ({ latest: isLatest, metric, groupBy }) =>
      isLatest === true || metric === 'recurring' || groupBy === 'transaction',
  },
  {
    said: 'a rank',
    isAsked: ({ plain }) => biggest.test(plain) && !yesOrNo.test(plain) && !comparing.test(plain),
    // Any grouping passes, since the biggest can be read off a list of groups.
    isDone: ({ aggregate, ranked, pick, groupBy, metric }) =>
      aggregate === 'max' ||
      aggregate === 'min' ||
      ranked === true ||
      pick !== undefined ||
      groupBy !== 'none' ||
      metric === 'recurring',
  },
  {
    said: 'a yearly rate',
    // Only the present tense asks for a rate, and only without a time of its own: an explicit
    // period makes it a question about that time. `plan` is renamed because the pattern above has
    // that name.
    isAsked: ({ plain, plan: context }) =>
      habit.test(plain) &&
      yearlyWordsPattern.test(plain) &&
      !readPeriod(normalizeDateWords(plain), context).explicit,
    // A period of exactly twelve months passes without the yearly flag; eleven or thirteen do not.
    isDone: ({ yearly, period }) => yearly === true || monthsOfPeriod(period).length === 12,
  },
  {
    said: "the plan's lines",
    isAsked: ({ plain }) => plan.test(plain),
    isDone: (worksheet) => isPlan(worksheet) || worksheet.compare === 'plan',
  },
]

/**
 * The order decides where several fit: a count grouped by merchant is told as "every merchant".
 * Otherwise metric and aggregate are joined, so "net" and "max" give "a net max".
 */
function shapeOf({ metric, aggregate, asCount, groupBy, newMerchants }: Worksheet): string {
  if (newMerchants || groupBy === 'merchant') return 'every merchant'
  return metric === 'count' || asCount ? 'a count' : `a ${metric} ${aggregate}`
}
