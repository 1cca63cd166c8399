import { addMonths, monthOf, monthStart } from '../../bridge/days.ts'
import { answersByObject, answersByText } from '../../budget/names/answers-by-text.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { type MonthName, spanOfMonth, usualYear } from './calendar-times.ts'
import { maskNonDatePhrases } from './month-words.ts'
import { blank } from './text-spans.ts'
import { dayMoved, days, isWholeYear, months, quarterOf, type TimeSpan } from './time-spans.ts'
import { type NamedTime, timeWordings } from './time-wordings.ts'
import { type Moment, momentOf } from './times-from-today.ts'
import type { ToldTime } from './times-from-told.ts'
import { timesFromTold } from './told-wordings.ts'
import { everywhere, words } from './wording.ts'

/** What the reader must know of the ledger to read a time; `told` is there for a follow-up. */
export type PeriodContext = Pick<PlanContext, 'screenMonth' | 'months'> & { told?: ToldTime }

/** A time that a text names, such as "last month", "march 3" or "2025". */
export type TimeName = TimeSpan & {
  /** Which of `timeWordings` it has. */
  kind: string
  start: number
  /** Exclusive. */
  end: number
  /** The month from 0, where it is a single one by its name or a day of it. */
  monthIndex?: number
  /** For a month, quarter or season by its name: whether the text tells the year. */
  hasYear?: boolean
}

/** Every time that a text in small letters names, in the order of the text. */
export function timeNames(text: string, context: PeriodContext): readonly TimeName[] {
  return namesIn(context)(text)
}

/** Each text of a question is looked through by many readers. */
const namesIn = answersByObject((context: PeriodContext) =>
  answersByText((text) => findTimeNames(text, context)),
)

function findTimeNames(text: string, context: PeriodContext): TimeName[] {
  const dates = withoutLookalikes(text)
  const moment = momentOf(dates, context)
  const found: FoundName[] = []
  for (const [kind, pattern, read] of context.told ? [...timesFromTold, ...timeWordings] : timeWordings) {
    for (const match of dates.matchAll(pattern)) {
      const start = match.index + match[0].search(/\S/)
      const end = match.index + match[0].trimEnd().length
      if (found.some((name) => start < name.end && name.start < end)) continue
      const named = read(match.groups ?? {}, moment, match)
      if (named && 'fromTold' in named && !named.fromTold(context.told!)) continue
      if (named) found.push({ named, kind, start, end })
    }
  }
  found.sort((one, other) => one.start - other.start)
  return settle(found, dates, moment)
}

/** A text in small letters, of the same length, with blanks in place of its times. */
export function withoutTimes(text: string, context: PeriodContext): string {
  return timeNames(text, context).reduce((rest, { start, end }) => blank(rest, { at: start, end }), text)
}

/** How the text between two times sets them beside each other. */
export function joinerOf(between: string): 'range' | 'list' | 'sides' | null {
  if (rangeJoiner.test(between)) return 'range'
  if (listJoiner.test(between)) return 'list'
  return sidesJoiner.test(between) ? 'sides' : null
}

const rangeJoiner =
  /^[\s,]*(?:and\s+)?(?:(?:up\s+)?to|through|until|till?|thru|-|–)\s*(?:the\s+)?(?:(?:very\s+)?end\s+of\s+(?:the\s+)?)?$/
const intoTime = '(?:(?:in|on|for|during|from|the|at|of)\\s+)*$'
const listJoiner = new RegExp(`^\\s*(?:,?\\s*(?:(?:and|plus|also|then)\\b\\s*)+|,|/|&|\\+)\\s*${intoTime}`)
const sidesJoiner = new RegExp(
  `^[\\s,]*(?:or|vs\\.?|versus|against|with|compared?\\s+(?:to|with|against))\\s+${intoTime}`,
)

/** A text of the same length in which "may I", "what is APR" and names like "at May Street Kitchen" are blank. */
function withoutLookalikes(text: string): string {
  return maskNonDatePhrases(text).replace(lookalikes, (word) => ' '.repeat(word.length))
}

const lookalikes = everywhere(
  '(?<!\\b(would|will|could|did|does|should|in|of|for|since|until|during|last|this)\\s+)may(?=\\s+(i|we|you|have|be|need|not|also|want)\\b)',
  '(?<=\\b(i|we|you|they|it|he|she|there)\\s+)may(?!\\s*([?.,!]|$|20\\d\\d))',
  "(?<=\\b(what's|what is|whats|what are|the|my|an|a|your)\\s+)apr(?!\\s+\\d)",
  '(?<!\\b(from|since|in|until|to|of) )apr(?=\\s*(works?|means?|rates?|on|%))',
)

type FoundName = { named: NamedTime; kind: string; start: number; end: number }

/** Gives each month by name its year: its own, else that of the time beside it, else its last one. */
function settle(found: readonly FoundName[], text: string, moment: Moment): TimeName[] {
  const names = withYearElsewhere(found, text)
  const joiners = names.slice(1).map((name, at) => {
    const joiner = joinerOf(text.slice(names[at].end, name.start))
    // "Compare this June to last June" names no time from one to the other.
    const isCompared = names.length === 2 && comparesTo.test(text.slice(0, names[at].start))
    return joiner === 'range' && isCompared ? 'sides' : joiner
  })
  const told = toldYears(names, joiners)
  const years: number[] = []
  const settled: TimeName[] = []
  for (const [at, { named, ...place }] of names.entries()) {
    if ('unit' in named) {
      settled.push({ ...place, ...named })
    } else if ('fromTold' in named) {
      // "In March and the month before"
      const previous = settled.at(-1)
      const span = (previous && named.fromTold({ span: previous })) ?? named.fromTold(moment.told!)
      settled.push({ ...place, ...span! })
    } else if ('beside' in named) {
      const { beside, step } = named
      const previous = settled.at(-1)
      // Nothing has been named that "the month after" could follow.
      if (!previous && step > 0) continue
      const month = (step < 0 ? previous?.from : previous?.to)?.slice(0, 7) ?? moment.screenMonth
      settled.push({
        ...place,
        ...(beside === 'month' ? months(addMonths(month, step)) : quarterOf(addMonths(month, 3 * step))),
      })
    } else if ('yearBefore' in named) {
      const { yearBefore, soFar } = named
      settled.push({ ...place, ...yearEarlier(settled.at(-1) ?? yearBefore, moment.today, soFar) })
    } else {
      const [previous, joiner] = [names[at - 1]?.named, joiners[at - 1]]
      const follows = joiner === 'range' || (joiner === 'list' && told[at - 1] !== null)
      years[at] =
        told[at] ??
        (follows && previous && 'index' in previous
          ? years[at - 1] + (crossesNewYear(previous, named, joiner) ? 1 : 0)
          : (named.usualYear ?? usualYear(named.index, moment)))
      const month = named.count === undefined && { monthIndex: named.index }
      settled.push({ ...place, ...spanOfMonth(named, years[at]), ...month, hasYear: told[at] !== null })
    }
  }
  return settled
}

/** The same time a year before. Of several months that are still running it is as much as has gone by. */
function yearEarlier({ unit, from, to }: TimeSpan, today: string, soFar = false): TimeSpan {
  if (unit === 'day') return days(dayMoved(from, -12), dayMoved(to, -12))
  if ((soFar || from !== to) && to === monthOf(today))
    return days(dayMoved(monthStart(from), -12), dayMoved(today, -12))
  return months(addMonths(from, -12), addMonths(to, -12))
}

const comparesTo = /\b(?:compare|comparing)\b/

type Joiner = ReturnType<typeof joinerOf>

/** The years that the text tells: in "March, April and May 2025" that of each month. */
function toldYears(names: readonly FoundName[], joiners: readonly Joiner[]): (number | null)[] {
  const years = names.map(({ named }) => ('index' in named ? named.year : null))
  for (let at = names.length - 2; at >= 0; at--) {
    const [{ named }, { named: next }, joiner] = [names[at], names[at + 1], joiners[at]]
    const year = years[at + 1]
    if (years[at] !== null || year === null || joiner === null || !('index' in named && 'index' in next))
      continue
    // "June vs June 2025" sets this June against that one, "May vs January 2025" the last May, and "November vs Q2 2025"
    // the last November. "March vs April 2025" are of one year.
    if (joiner === 'sides' && named.index > next.index) continue
    if (joiner !== 'range' && named.index === next.index) continue
    if (joiner !== 'range' && named.count !== next.count) continue
    years[at] = year - (crossesNewYear(named, next, joiner) ? 1 : 0)
  }
  return years
}

/** "In 2025 … in December": the only year of a text that sets no times against each other is that of its months. */
function withYearElsewhere(found: readonly FoundName[], text: string): readonly FoundName[] {
  const wholeYears = found.filter(isYear)
  const bareMonths = found.filter(({ named }) => 'index' in named && named.year === null)
  const [only] = wholeYears
  if (wholeYears.length !== 1 || bareMonths.length === 0 || setsSides.test(text)) return found
  if (found.length !== bareMonths.length + 1) return found
  if (found.slice(1).some(({ start }, at) => joinerOf(text.slice(found[at].end, start)) !== null))
    return found
  const year = Number((only.named as TimeSpan).from.slice(0, 4))
  return bareMonths.map((name) => ({ ...name, named: { ...(name.named as MonthName), year } }))
}

function isYear({ named, kind }: FoundName): boolean {
  // In January this year is as long as a month.
  return 'unit' in named && (kind === 'this year' || kind === 'year' || isWholeYear(named))
}

const setsSides = words('than|vs\\.?|versus|against|compared?|comparison|since')

/** Whether a new year lies between two months of which the second is earlier in the calendar. */
function crossesNewYear(first: MonthName, second: MonthName, joiner: Joiner): boolean {
  // "May and April 2025" only turns them round.
  return first.index - second.index >= (joiner === 'range' ? 1 : 6)
}
