import { addMonths, monthStart } from '../../bridge/days.ts'
import { currentMonth, lastDayBeside } from '../../budget/money/today.ts'
import type { Period, Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readComparisonPeriods } from '../reader/comparison.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { timeNames, withoutTimes } from '../reader/time-names.ts'
import { resolveThing } from './things.ts'

const over =
  '(?:over|past|ahead of)(?:\\s+(?:its|the|my|our)?\\s*(?:target|plan|budget|limit))?|running ahead|ahead'
const up = 'up|higher|(?:so |that )?(?:high|expensive)|(?:so |that )much'
const why = new RegExp(
  `^\\s*(?:(?:and|so|but|ok)[\\s,]+)*why\\s+(?:is|was|are|were|did)\\s+(?:my |our |the )?(?<name>\\S.*?)\\s+(?:(?<over>${over})|go up|${up})[\\s?.!]*$`,
  'i',
)

/** "Why is Dining over?" as what lies behind it: the month by merchant, or what changed since the month before. */
export function readWhyHigher(
  text: string,
  plan: PlanContext,
  last: Worksheet | undefined,
): Worksheet | null {
  const dated = normalizeDateWords(text.toLowerCase()).replace(/\bthan (?:in|during) /, 'than ')
  const undated = withoutTimes(dated, plan).replace(
    /(?:\s+(?:in|for|during|than|compared (?:to|with)))+\s*(?=[?.!\s]*$)/,
    '',
  )
  const found = why.exec(undated)?.groups
  const category = found && categoryNamed(found.name, plan)
  const times = category ? monthsAsked({ text: dated, isOver: found.over !== undefined }, plan, last) : null
  if (!found || !category || !times) return null
  const { month, other } = times
  return {
    metric: 'spend',
    scope: { kind: 'category', name: category },
    groupBy: 'merchant',
    ...(found.over
      ? { period: { kind: 'month', month }, compare: 'none' }
      : { ...besideMonth(month, other), compare: 'previous' }),
    sort: 'amount',
    aggregate: 'total',
    limit: 10,
  }
}

/** Two months to be compared, both up to the same day while one of them runs: beside a whole month that one is always lower. */
function besideMonth(month: string, other: string): { period: Period; compareWith: Period } {
  if (![month, other].includes(currentMonth()))
    return { period: { kind: 'month', month }, compareWith: { kind: 'month', month: other } }
  return {
    period: { kind: 'range', from: monthStart(month), to: lastDayBeside(other, month) },
    compareWith: { kind: 'range', from: monthStart(other), to: lastDayBeside(month, other) },
  }
}

/** The month that is asked about, by default that of the last answer, and the one it is set against. */
function monthsAsked(
  { text, isOver }: { text: string; isOver: boolean },
  plan: PlanContext,
  last: Worksheet | undefined,
): { month: string; other: string } | null {
  // "Over in May" is over the plan of May, and no more than May.
  const sides = isOver ? null : readComparisonPeriods(text, plan)
  if (sides) {
    const { subject, comparator } = sides
    const areMonths = subject.kind === 'month' && comparator.kind === 'month'
    return areMonths ? { month: subject.month, other: comparator.month } : null
  }
  const told = last?.period.kind === 'month' ? last.period.month : plan.screenMonth
  const [named, second] = timeNames(text, plan)
  if (second || (named && (named.unit !== 'month' || named.from !== named.to))) return null
  const month = named?.from ?? told
  return { month, other: addMonths(month, -1) }
}

function categoryNamed(name: string, plan: PlanContext): string | undefined {
  const { category, scope, account } = resolveThing(name, plan)?.constraints ?? {}
  return scope || account ? undefined : category
}
