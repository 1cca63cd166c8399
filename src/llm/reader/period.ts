import { daysBetween, monthsFromTo } from '../../bridge/days.ts'
import { formatMonthLabel, plainDayLabel } from '../../budget/money/day-labels.ts'
import type { Period } from '../../budget/query/worksheet.ts'
import { openTime } from './open-times.ts'
import { joinerOf, type PeriodContext, type TimeName, timeNames } from './time-names.ts'
import { firstDay, joined, lastDay, periodOf, type TimeSpan } from './time-spans.ts'
import { everywhere, words } from './wording.ts'

export type PeriodReading = {
  period: Period
  /** False where the text names no period: it is then the screen month, or all time for "which month". */
  explicit: boolean
  /** A sentence for the answer: how the period was read. */
  reading?: string
  /** The months of a list, in their order; `period` runs from the first to the last. */
  months?: string[]
}

/** The time that a question names; the text is in small letters and went through `normalizeDateWords`. */
export function readPeriod(text: string, context: PeriodContext): PeriodReading {
  const asked = { text, names: timeNames(text, context), ...context }
  for (const rule of periodRules) {
    const found = rule(asked)
    if (found) return { explicit: true, ...found }
  }
  return { period: { kind: 'month', month: context.screenMonth }, explicit: false }
}

/** A text with the times that it names. */
export type Asked = PeriodContext & { text: string; names: readonly TimeName[] }
type PeriodRule = (asked: Asked) => (Omit<PeriodReading, 'explicit'> & { explicit?: boolean }) | null

/** Asked in this order; the first that answers decides. */
const periodRules: readonly PeriodRule[] = [
  timesTogether,
  openTime,
  yearOfLedger,
  namedTime,
  allTime,
  soFar,
  whichMonth,
  dayOrWeek,
  yearOrQuarter,
]

/** "March to May", "march, april and june", "2024 and 2025". */
function timesTogether({ text, names }: Asked): ReturnType<PeriodRule> {
  const chain = longestChain(text, names)
  if (chain.length < 2 || (chain.length === 2 && comparedTo.test(text))) return null
  const joiners = chain.slice(1).map((name, at) => joinerOf(text.slice(chain[at].end, name.start)))
  const isList = joiners.includes('list') && chain.every(({ unit }) => unit === 'month')
  if (!isList) {
    const [first, last] = [chain[0], chain.at(-1)!]
    return runFrom(first, last)
  }
  const months = new Set<string>()
  for (const [at, { from, to }] of chain.entries()) {
    const start = joiners[at - 1] === 'range' ? [chain[at - 1].from, from].sort()[0] : from
    for (const month of monthsFromTo(start, to)) months.add(month)
  }
  const listed = [...months].sort()
  const period = periodOf({ unit: 'month', from: listed[0], to: listed.at(-1)! })
  const isRun = monthsFromTo(listed[0], listed.at(-1)!).length === listed.length
  // Two years are asked for as one time; of single months each is wanted.
  const isOneTime = isRun && chain.some(({ from, to }) => from !== to)
  return listed.length === 1 || isOneTime ? { period } : { period, months: listed }
}

// "Compare this month to last month" names no span.
const comparedTo = /\bcompar(?:e|ed|ing|ison)\b(?!.*\bfrom\b).*\bto\b/

function longestChain(text: string, names: readonly TimeName[]): readonly TimeName[] {
  let longest: readonly TimeName[] = []
  let start = 0
  for (let at = 1; at <= names.length; at++) {
    const joiner = at < names.length ? joinerOf(text.slice(names[at - 1].end, names[at].start)) : null
    if (joiner === 'range' || joiner === 'list') continue
    if (at - start > longest.length) longest = names.slice(start, at)
    start = at
  }
  return longest
}

function runFrom(first: TimeSpan, last: TimeSpan): ReturnType<PeriodRule> {
  const [start, end] = [firstDay(first), firstDay(last)]
  if (start <= end) return { period: periodOf(joined(first, last)) }
  const period = periodOf(joined(last, first))
  const areMonths = first.unit === 'month' && last.unit === 'month'
  const label = (span: TimeSpan) => (areMonths ? formatMonthLabel(span.from) : plainDayLabel(firstDay(span)))
  const [asked, turned] = [`${label(first)} to ${label(last)}`, `${label(last)} to ${label(first)}`]
  return { period, reading: `${asked} runs backwards, so it was read as ${turned}.` }
}

const otherMonths = words(
  '(all|every|each|any)? (the|my|our)? other months?',
  '(all|every|each) (of)? (the|my|our)? months?',
)

/** A year by its number, as far as the ledger holds it. */
function yearOfLedger({ names, months, screenMonth }: Asked): ReturnType<PeriodRule> {
  const [name] = names
  if (names.length !== 1 || name.kind !== 'year') return null
  const year = name.from.slice(0, 4)
  const held = months.filter((month) => month.startsWith(year) && month <= screenMonth).sort()
  const span = held.length === 0 ? name : { ...name, from: held[0], to: held.at(-1)! }
  const period = periodOf(span)
  if (span.from === name.from && span.to === name.to) return { period }
  const [first, last] = [formatMonthLabel(span.from), formatMonthLabel(span.to)]
  const part = first === last ? `only ${first}` : `${year} from ${first} to ${last}`
  return { period, reading: `Your ledger holds ${part}, so that is what ${year} covers here.` }
}

/** Of several times the one that a figure can be asked for: not what it is compared with, and the shortest. */
function namedTime({ text, names }: Asked): ReturnType<PeriodRule> {
  const asked = names.filter(({ start }) => !comparedBefore.test(text.slice(0, start)))
  const [shortest] = (asked.length > 0 ? asked : names).toSorted((one, other) => length(one) - length(other))
  return shortest ? { period: periodOf(shortest) } : null
}

const comparedBefore =
  /\b(?:than|vs\.?|versus|against|compared? (?:to|with))\s+(?:(?:in|on|for|during|the|it was|i did|we did|i spent|we spent)\s+)*$/

function length(span: TimeSpan): number {
  return daysBetween(firstDay(span), lastDay(span))
}

function allTime({ text }: Asked): ReturnType<PeriodRule> {
  // "How much did I budget in total?" adds up the lines of a month.
  const said = ofPlan.test(text) ? text.replace(inAll, ' ') : text
  return everSince.test(said) || otherMonths.test(text) ? { period: { kind: 'all' } } : null
}

const ofPlan = words(
  'budget|budgeted|plan|planned|targets?',
  '(am|are|is|was|were|go|went|gone) (i|we|it) over(?= (in total|altogether|overall|by|$))',
)
const inAll = words('in total|altogether|overall')
const sinceTheStart = [
  'since (we|i) (started|began|moved in|joined|signed up|opened it) (tracking|using (this|the app|orvel))?',
  'since the (start|beginning)(?! of\\b)',
  'to date',
]
const everSince = words(
  'all time|ever|in total|altogether|overall|across all|elsewhere|previously|in the past|history|historically',
  'before (this|that|now)',
  ...sinceTheStart,
)

/** The text without its words for the whole history. */
export function withoutAllTime(text: string): string {
  return text.replace(wholeHistory, ' ')
}

const wholeHistory = everywhere(
  'so far|all time',
  ...sinceTheStart,
  '(over|in|during) the (whole)? course of',
)

function soFar({ text, screenMonth }: Asked): ReturnType<PeriodRule> {
  return /\bso far\b/.test(text) ? { period: { kind: 'month', month: screenMonth } } : null
}

/** "Which month" looks for a time and names none. */
function whichMonth({ text }: Asked): ReturnType<PeriodRule> {
  return /\b(?:which|what)\s+months?\b/.test(text) ? { period: { kind: 'all' }, explicit: false } : null
}

function dayOrWeek({ text, screenMonth }: Asked): ReturnType<PeriodRule> {
  if (!byDayOrWeek.test(text)) return null
  return {
    period: { kind: 'month', month: screenMonth },
    explicit: false,
    reading: noGroupsByDay,
  }
}

/** The months of all years are there to read. */
function yearOrQuarter({ text }: Asked): ReturnType<PeriodRule> {
  if (!byYearOrQuarter.test(text)) return null
  return { period: { kind: 'all' }, explicit: false, reading: noGroupsByYear }
}

/** Asks for groups by year or quarter, which there are not. */
export const byYearOrQuarter = words(
  'by (years?|quarters?)(?! end\\b)',
  'year by year|quarter by quarter',
  '(which|what) (years?|quarters?) (did|was|were|had|cost|have)',
)
const noGroupsByYear = 'Orvel groups by month, category, merchant or account, not by year or quarter.'

/** Asks for groups by day or week, which there are not. */
export const byDayOrWeek = words(
  '(by|per|each|every) (single)? (day|week)',
  '(which|what) (days?|weeks?)',
  'daily|weekly',
  'day by day|week by week',
)
export const noGroupsByDay = 'Orvel groups by month, category, merchant or account, not by week or day.'
