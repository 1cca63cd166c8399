import { addDays, addMonths, monthOf, monthStart, monthsFromTo } from '../../bridge/days.ts'
import { formatMonthLabel, monthNames, plainDayLabel } from '../../budget/money/day-labels.ts'
import { monthEndOrToday } from '../../budget/money/today.ts'
import type { Period } from '../../budget/query/worksheet.ts'
import {
  misspelledMonthIndex,
  monthIndexOf,
  monthKey,
  monthNamesLower,
  yearOfBareMonth,
} from './month-words.ts'
import { joinerOf, type PeriodContext, type TimeName, timeNames } from './time-names.ts'
import { firstDay, joined, lastDay, months as monthSpan, periodOf, type TimeSpan } from './time-spans.ts'
import { words } from './wording.ts'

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
  const { text: mended, reading: slip } = mendMonthInRange(text)
  const asked = { text: mended, names: timeNames(mended, context), ...context }
  for (const rule of periodRules) {
    const found = rule(asked)
    if (!found) continue
    const reading = [slip, found.reading].filter(Boolean).join(' ')
    return { explicit: true, ...found, ...(reading && { reading }) }
  }
  return { period: { kind: 'month', month: context.screenMonth }, explicit: false }
}

type Asked = PeriodContext & { text: string; names: readonly TimeName[] }
type PeriodRule = (asked: Asked) => (Omit<PeriodReading, 'explicit'> & { explicit?: boolean }) | null

/** Asked in this order; the first that answers decides. */
const periodRules: readonly PeriodRule[] = [
  timesTogether,
  openTime,
  everyOtherMonth,
  yearOfLedger,
  namedTime,
  allTime,
  soFar,
  whichMonth,
  dayOrWeek,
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
  // Two neighbours, or two years, are asked for as one time; of a longer list each month is wanted.
  const isOneTime =
    isRun && (chain.length === 2 || chain.some(({ from, to }) => from !== to)) && !onlyThese.test(text)
  return listed.length === 1 || isOneTime ? { period } : { period, months: listed }
}

const onlyThese = /\bonly\b/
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

/** "Since March", "before 2026", "from February to now". */
function openTime(asked: Asked): ReturnType<PeriodRule> {
  const { text, names } = asked
  for (const name of names) {
    const [, opener = '', edge = ''] = openerBefore.exec(text.slice(0, name.start)) ?? []
    const behind = text.slice(name.end)
    const span = untilNow.test(behind) ? sinceTime(name, asked) : openedBy(opener, edge, name, behind, asked)
    if (span) return { period: periodOf(withinMonth(span, name, names)) }
  }
  return null
}

/** "Until May 15 in May" and "before the 10th" begin with their month. */
function withinMonth(span: TimeSpan, name: TimeName, names: readonly TimeName[]): TimeSpan {
  const isByNumber = name.kind === 'day by number' || name.kind === 'day of this month'
  const month =
    isByNumber && span.to <= name.to
      ? monthSpan(monthOf(name.from))
      : names.find((other) => other !== name && other.monthIndex !== undefined && other.unit === 'month')
  if (!month || span.unit === 'month') return span
  const from = [span.from, firstDay(month)].sort()[1]
  const to = [span.to, lastDay(month)].sort()[0]
  return from <= to ? { unit: 'day', from, to } : span
}

// "Money gone through last month" is what was spent in it.
const openerBefore =
  /\b(since|starting|from|before|prior to|after|until|till?|up to|(?<!\b(?:go|going|gone|went|got) )through)\s+(?:on\s+)?(?:the\s+)?(?:(?:very\s+)?(start|beginning|end|middle)\s+of\s+(?:the\s+)?)?$/
const untilNow =
  /^\s*(?:(?:up\s+)?(?:to|until|till?|through|thru)|-|–)\s*(?:now|today|date|the\s+present|present)\b/
const onwards = /^\s*(?:and\s+)?(?:onwards?|forwards?|on\s+forward|or\s+later)\b/

function openedBy(
  opener: string,
  edge: string,
  name: TimeName,
  behind: string,
  asked: Asked,
): TimeSpan | null {
  const goesOn =
    onwards.test(behind) ||
    (opener === 'from' &&
      /^\s*(?:and\s+)?on(?=\s*(?:$|[?.!,]|(?:how|what|did|i|we|please|pls|thanks|by)\b))/.test(behind))
  if (opener === 'since' || opener === 'starting' || goesOn) {
    return edge === 'end' ? afterTime(name, asked) : sinceTime(name, asked)
  }
  if (opener === 'from') {
    const opens = name.unit === 'day' ? name.from === name.to : name.monthIndex !== undefined
    return opens && !rowsFrom.test(asked.text.slice(0, name.start)) ? sinceTime(name, asked) : null
  }
  if (opener === 'before' || opener === 'prior to') return beforeTime(name, asked)
  if (opener === 'after') return afterTime(name, asked)
  return opener === '' ? null : untilTime(name, edge, asked)
}

// "The purchases from March" are those of March.
const rowsFrom =
  /\b(?:transactions?|purchases?|charges?|rows?|ones?|orders?|payments?|expenses?|receipts?|bills?|deposits?|refunds?|items?|things?|stuff|everything|that|those)\s+from\s+(?:the\s+)?$/

function sinceTime(name: TimeName, { screenMonth }: Asked): TimeSpan {
  const { unit, from } = lastTimeOf(name, screenMonth)
  // From the first of a month on, whole months say the same and can be compared.
  if (unit === 'month' || from.endsWith('-01')) return upToScreen(monthOf(from), screenMonth)
  return daysFrom(from, screenMonth)
}

function afterTime(name: TimeName, { screenMonth }: Asked): TimeSpan {
  const { unit, to } = lastTimeOf(name, screenMonth)
  if (unit === 'month') return upToScreen(addMonths(to, 1), screenMonth)
  return daysFrom(addDays(to, 1), screenMonth)
}

function daysFrom(from: string, screenMonth: string): TimeSpan {
  const end = monthEndOrToday(screenMonth)
  return { unit: 'day', from, to: end < from ? from : end }
}

/** What begins or ends an open time has been, so the ledger need not hold it. */
function lastTimeOf(name: TimeName, screenMonth: string): TimeSpan {
  const { unit, monthIndex, hasYear } = name
  if (unit === 'day' || monthIndex === undefined || hasYear) return name
  const month = monthKey(yearOfBareMonth(monthIndex, screenMonth), monthIndex)
  return { unit, from: month, to: month }
}

function upToScreen(from: string, screenMonth: string): TimeSpan {
  return { unit: 'month', from, to: from > screenMonth ? from : screenMonth }
}

function beforeTime(name: TimeSpan, { months }: Asked): TimeSpan {
  if (name.unit === 'day') {
    const last = addDays(name.from, -1)
    return { unit: 'day', from: [...months.map(monthStart), last].sort()[0], to: last }
  }
  const last = addMonths(name.from, -1)
  return { unit: 'month', from: [...months, last].sort()[0], to: last }
}

function untilTime(name: TimeSpan, edge: string, asked: Asked): TimeSpan {
  if (edge === 'start' || edge === 'beginning') return beforeTime(name, asked)
  // "Until May 18" looks at that month, "until May" at all that was before.
  if (name.unit === 'day') return { ...name, from: monthStart(monthOf(name.to)) }
  const first = [...asked.months, monthOf(name.from)].sort()[0]
  return joined({ unit: 'month', from: first, to: first }, name)
}

/** "Is March higher than other months?" */
function everyOtherMonth({ text, names }: Asked): ReturnType<PeriodRule> {
  const isMonth = names.length === 1 && names[0].unit === 'month' && names[0].from === names[0].to
  return isMonth && otherMonths.test(text) ? { period: { kind: 'all' } } : null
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
  return Date.parse(lastDay(span)) - Date.parse(firstDay(span))
}

function allTime({ text }: Asked): ReturnType<PeriodRule> {
  // "How much did I budget in total?" adds up the lines of a month.
  const said = ofPlan.test(text) ? text.replace(inAll, ' ') : text
  return everSince.test(said) || otherMonths.test(text) ? { period: { kind: 'all' } } : null
}

const ofPlan = words('budget|budgeted|plan|planned|targets?')
const inAll = words('in total|altogether|overall')
const everSince = words(
  'all time|ever|in total|altogether|overall|across all|elsewhere|previously|in the past|history|historically',
  'before (this|that|now)',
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

/** Asks for groups by day or week, which there are not. */
export const byDayOrWeek = words(
  '(by|per|each|every) (single)? (day|week)',
  '(which|what) (days?|weeks?)',
  'daily|weekly',
  'day by day|week by week',
)
export const noGroupsByDay = 'Orvel groups by month, category, merchant or account, not by week or day.'

/** Reads a misspelled month that a range joins to a real one. */
function mendMonthInRange(text: string): { text: string; reading?: string } {
  for (const { 0: match, index, groups } of text.matchAll(monthRange)) {
    const { first, last } = groups!
    const [slip, other, at] =
      monthIndexOf(first) === null ? [first, last, index] : [last, first, index + match.length]
    const month = misspelledMonthIndex(slip)
    if (monthIndexOf(slip) !== null || month === null || monthIndexOf(other) === null) continue
    return {
      text: text.slice(0, at) + monthNamesLower[month] + text.slice(at + slip.length),
      reading: `Reading ${slip[0].toUpperCase()}${slip.slice(1)} as ${monthNames[month]}.`,
    }
  }
  return { text }
}

// The second word is only looked at: it can be the first one of the next pair.
const monthRange =
  /\b(?<first>[a-z]{3,9})\.?(?:\s+20\d\d)?\s*(?:-|–|\b(?:to|through|until|till|thru|and)\b)\s*(?=(?<last>[a-z]{3,9})\b)/g
