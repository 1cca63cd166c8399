import {
  addDays,
  addMonths,
  dayOfMonth,
  monthEnd,
  monthOf,
  monthStart,
  sameDayIn,
} from '../../bridge/days.ts'
import { todayIso } from '../../budget/money/today.ts'
import { monthKey, monthWordPattern } from './month-words.ts'
import { numberWords, ordinalWords } from './reader-words.ts'
import {
  days,
  firstDay,
  isWholeYear,
  lastDay,
  months,
  quarterOf,
  type TimeSpan,
  wholeYear,
} from './time-spans.ts'
import { countOf, type Groups, type Moment, weekend, weekOf, yearOf, yearSoFar } from './times-from-today.ts'
import { everywhere } from './wording.ts'

// Times by their distance from one that was told before: "the month before", "that day", "the same week last year".

/** What an answer told of its time. */
export type ToldTime = {
  /** What it covered; missing where that was all time. */
  span?: TimeSpan
  /** The one month or day that it named out of that: of the biggest purchase, of the dearest month. */
  single?: TimeSpan
}

/** A time that needs another to be known. */
export type TimeFromTold = { fromTold: (told: ToldTime) => TimeSpan | null }

const unit = '(?<unit>day|week|weekend|month|quarter|year)'
const count = `(?<count>an?|\\d{1,2}|${numberWords.join('|')}|a couple( of)?|a few)`
const behind = '(before|earlier|prior|previously)'
const ahead = '(?<ahead>after|afterwards|later|following)'
// "The month before March" and "the day before yesterday" tell their own time.
const alone = `(?! (the )?(last|yesterday|today|tomorrow|christmas|new year|valentine|\\d|${monthWordPattern}\\b))`
const notEach = '(?<!\\b(by|per|each|every|which|what|average|typical) )'
const that = '(that|this|it|then|those|these)?'
const place = `(?<place>first|${[...ordinalWords.keys()].slice(0, 6).join('|')})`
const yearWords =
  '(?<year>20\\d\\d|(last|this|previous) year|(the|a|one) year (before|earlier|ago|previous|prior)|the previous year|the year before last|(two|three|[23]) years (ago|before|earlier))'
const samePart =
  '(day|days|date|dates|week|weeks|month|months|quarter|season|time|times|period|span|stretch|point|stage)'

type Read = (groups: Groups, moment: Moment) => TimeFromTold | null

/** The wordings of such times with their readers, asked before those that stand by themselves. */
export const timesFromTold: readonly [kind: string, pattern: RegExp, read: Read][] = [
  [
    'same in a year',
    everywhere(
      `(the|that|this)? (very)? (same|that) (?<part>${samePart}) (span)? (in|of|for|during|but)? ${yearWords}`,
      `${yearWords},? (at|in|during|for|over)? (the|that)? same (?<part>${samePart})`,
      '(?<year>a year ago|(a|one) year (earlier|before))(?! last)',
    ),
    ({ year, part = 'time' }, moment) => ({ fromTold: (told) => inYear(year, part, told, moment) }),
  ],
  [
    'few beside told',
    everywhere(
      `(the)? (?<turn>previous|prior|preceding|following|subsequent|next) ${count} ${unit}s`,
      `(?<all>the|those)? ${count} ${unit}s (just)? (${behind}|${ahead}) ${that}${alone}`,
    ),
    ({ turn, all, count, unit, ahead }, moment) => {
      const isAhead = ahead !== undefined || /following|subsequent|next/.test(turn ?? '')
      const units = /^an?$/.test(count) ? 1 : countOf(count)!
      // "Two months before" is one month, "the two months before" are two.
      const isOneAway = turn === undefined && all === undefined
      return {
        fromTold: (told) => {
          const found = isOneAway
            ? beside(told, unit, isAhead ? units : -units, moment)
            : joinedUnits(told, unit, isAhead ? units : -units, moment)
          // "The next two months" are those to come where none of them has been.
          return turn === 'next' && found && lastDay(found) > moment.today ? null : found
        },
      }
    },
  ],
  [
    'beside told',
    everywhere(
      `${notEach}(the)? ${unit} (just|right|directly)? (${behind}|${ahead}) ${that} (one|${unit.replace('?<unit>', '')})?${alone}`,
      `${notEach}(the)? (previous|prior|preceding|(?<ahead>following|subsequent)) ${unit}`,
      `the (?<ahead>next) ${unit}`,
      `(an?|one) ${unit} (${behind}|${ahead}) ${that}${alone}`,
    ),
    ({ unit, ahead }, moment) => ({ fromTold: (told) => beside(told, unit, ahead ? 1 : -1, moment) }),
  ],
  [
    'before told',
    everywhere(
      `(the one|that one|the ones) (just)? (before|(?<ahead>after)) ${that}${alone}`,
      '(just|right)? (before|(?<ahead>after)) (that|it|then|this)(?! (one|day|week|weekend|month|quarter|year|time|period|last|purchase|charge|trip|visit)\\b)',
    ),
    ({ ahead }, moment) => ({ fromTold: (told) => asLongBeside(told, ahead ? 1 : -1, moment) }),
  ],
  [
    'part of told',
    everywhere(
      `(the)? ${place} (?<unit>week|half) (so far)? (of (it|that|that month|the month|that year|the year))?(?! (of|in)\\b)`,
      `(the)? (?<place>last) (?<unit>week|half) of (it|that|that month|the month|that year|the year)`,
    ),
    ({ place, unit }, moment) => ({ fromTold: (told) => partOf(told, place, unit, moment) }),
  ],
  [
    'day of told',
    everywhere(
      '(on)? the (?<number>\\d{1,2})(st|nd|rd|th)(?= *($|[?.,!]|(and|in|at|for|how|what|did|i|we) ))',
    ),
    ({ number }) => ({ fromTold: (told) => dayOf(told, Number(number)) }),
  ],
  [
    'told',
    everywhere(
      '(that|the same|that same|this same|the very same) (?<unit>day|week|weekend|month|quarter|year)(?!s)',
      '(all of)? the (whole|entire|full) (?<unit>week|month|quarter|year)',
      '(that|the same|that same|this same|the very same|these|those) (?<unit>date|time|period|span|stretch|season|time ?frame|months|days|weeks)(?! (in |of )?last month\\b)',
      '(?<=\\b(since|until|till?|up to|by|from|back|than|even|to) )(?<unit>then)(?! (how|what|i|we|the)\\b)',
    ),
    ({ unit }, moment) => ({ fromTold: (told) => around(told, unit, moment) }),
  ],
]

const small: ReadonlySet<string> = new Set(['day', 'date', 'week', 'weekend', 'month', 'then'])

/** "That month" behind the dearest one is that month, "that year" and "the same time" what it was picked from. */
function anchorOf({ span, single }: ToldTime, unit: string): TimeSpan | undefined {
  return small.has(unit) ? (single ?? span) : (span ?? single)
}

/** The day, month or year in which a told time lies; none where it is longer. */
function around(told: ToldTime, unit: string, moment: Moment): TimeSpan | null {
  const anchor = anchorOf(told, unit)
  if (!anchor) return null
  const [first, last] = [firstDay(anchor), lastDay(anchor)]
  const holds = (span: TimeSpan) => (last <= lastDay(span) ? span : null)
  if (unit === 'day' || unit === 'date') return first === last ? days(first) : null
  if (unit === 'week') return anchor.unit === 'day' ? sevenDaysOr(anchor, holds(weekOf(first))) : null
  if (unit === 'weekend') return anchor.unit === 'day' ? holds(weekend(weekOf(first).to)) : null
  if (unit === 'month') return holds(months(monthOf(first)))
  if (unit === 'quarter') return holds(quarterOf(monthOf(first)))
  if (unit !== 'year') return anchor
  const year = Number(first.slice(0, 4))
  return holds(wholeYear(year)) && (year === moment.year ? yearSoFar(moment) : wholeYear(year))
}

function sevenDaysOr(anchor: TimeSpan, week: TimeSpan | null): TimeSpan | null {
  return addDays(anchor.from, 6) === anchor.to ? anchor : week
}

/** "The week before", "two months later". */
function beside(told: ToldTime, unit: string, step: number, moment: Moment): TimeSpan | null {
  const anchor = anchorOf(told, unit)
  if (!anchor) return null
  const edge = step < 0 ? firstDay(anchor) : lastDay(anchor)
  if (unit === 'month') return months(addMonths(monthOf(edge), step))
  if (unit === 'quarter') return quarterOf(addMonths(monthOf(edge), 3 * step))
  if (unit === 'year') return yearsFrom(anchor, step, moment)
  if (anchor.unit === 'month') return null
  if (unit === 'day') return days(addDays(edge, step))
  const week = anchor.from === anchor.to || unit === 'weekend' ? null : weekOrPart(anchor)
  if (week) return days(addDays(week.from, 7 * step), addDays(week.to, 7 * step))
  if (unit === 'weekend') {
    const named = weekend(weekOf(edge).to)
    return days(addDays(named.from, 7 * step), addDays(named.to, 7 * step))
  }
  const first = step < 0 ? addDays(edge, 7 * step) : addDays(edge, 7 * step - 6)
  return days(first, addDays(first, 6))
}

/** Seven days, or what has gone by of the week that runs. */
function weekOrPart(anchor: TimeSpan): TimeSpan | null {
  if (addDays(anchor.from, 6) === anchor.to) return anchor
  const week = weekOf(anchor.from)
  return week.from === anchor.from && anchor.to === todayIso() ? week : null
}

function weekendOf(anchor: TimeSpan): TimeSpan | null {
  const free = weekend(weekOf(anchor.from).to)
  return free.from === anchor.from && free.to === anchor.to ? anchor : null
}

/** "The three months before": together. */
function joinedUnits(told: ToldTime, unit: string, step: number, moment: Moment): TimeSpan | null {
  const side = Math.sign(step)
  const [near, far] = [beside(told, unit, side, moment), beside(told, unit, step, moment)]
  if (!near || !far) return null
  const [first, last] = side < 0 ? [far, near] : [near, far]
  return { unit: first.unit, from: first.from, to: last.to }
}

/** What still runs stands for the whole of it: before this year comes last year. */
function asLongBeside(told: ToldTime, side: 1 | -1, moment: Moment): TimeSpan | null {
  const anchor = told.single ?? told.span
  if (!anchor) return null
  // "What did I pay before that?" behind the only refund of all time is about all the time before.
  const [first] = moment.months.toSorted()
  if (side < 0 && first && !told.span && anchor.from === anchor.to && anchor.unit === 'day')
    return days(monthStart(first), addDays(anchor.from, -1))
  if (anchor.unit === 'month') {
    if (isYearSoFar(anchor, moment)) return wholeYear(moment.year + side)
    const length = monthsIn(anchor)
    return months(addMonths(anchor.from, side * length), addMonths(anchor.to, side * length))
  }
  const week = anchor.from === anchor.to ? null : (weekendOf(anchor) ?? weekOrPart(anchor))
  if (week) return days(addDays(week.from, 7 * side), addDays(week.to, 7 * side))
  const length = (Date.parse(anchor.to) - Date.parse(anchor.from)) / 86_400_000 + 1
  return days(addDays(anchor.from, side * length), addDays(anchor.to, side * length))
}

function monthsIn({ from, to }: TimeSpan): number {
  const number = (month: string) => 12 * Number(month.slice(0, 4)) + Number(month.slice(5))
  return number(to) - number(from) + 1
}

/** From January to the month that runs, which is what "this year" means. */
function isYearSoFar({ unit, from, to }: TimeSpan, { year, screenMonth }: Moment): boolean {
  return unit === 'month' && from === monthKey(year, 0) && to === screenMonth && from !== to
}

/** The same days or months in another year. */
function yearsFrom(anchor: TimeSpan, years: number, moment: Moment): TimeSpan {
  if (isYearSoFar(anchor, moment)) return wholeYear(moment.year + years)
  const { unit, from, to } = anchor
  if (unit === 'month') return months(addMonths(from, 12 * years), addMonths(to, 12 * years))
  const moved = (day: string) => sameDayIn(addMonths(monthOf(day), 12 * years), day)
  return days(moved(from), moved(to))
}

/** "The same month last year": by its number, or a year before where that is the told one itself. */
function inYear(words: string, part: string, told: ToldTime, moment: Moment): TimeSpan | null {
  const unit = part.replace(/s$/, '')
  const anchor = around(told, unit, moment) ?? anchorOf(told, unit)
  if (!anchor) return null
  const year = Number(anchor.from.slice(0, 4))
  const isDistance = /before|earlier|previous|prior|ago/.test(words) && !/last/.test(words)
  const named = isDistance ? year - (countOf(words.split(' ')[0]) || 1) : yearOf(words, moment)!
  const years = named === year && /last|previous/.test(words) ? -1 : named - year
  // As much of a year as has gone by; of a month or a quarter all of it.
  if (isYearSoFar(anchor, moment) && unit !== 'quarter') {
    const day = (of: string) => sameDayIn(addMonths(monthOf(of), 12 * years), of)
    return days(day(monthStart(anchor.from)), day(moment.today))
  }
  return yearsFrom(anchor, years, moment)
}

const places = ['first', 'second', 'third', 'fourth', 'fifth']

function placeOf(place: string): number {
  return place === 'first' ? 0 : ordinalWords.get(place)! - 1
}

/** "The second week", "the second half" of the month or year that was told. */
function partOf(told: ToldTime, place: string, unit: string, moment: Moment): TimeSpan | null {
  const at = place === 'last' ? -1 : placeOf(place)
  const anchor = told.single ?? told.span
  if (!anchor || (unit === 'half' && at > 1)) return null
  const month = around({ span: anchor }, 'month', moment)?.from
  if (unit === 'week') return month ? weekOfMonth(month, at) : null
  if (month) return halfOfMonth(month, at)
  const year = around({ span: anchor }, 'year', moment)
  return year && halfOfYear(Number(year.from.slice(0, 4)), at)
}

function weekOfMonth(month: string, at: number): TimeSpan | null {
  const end = monthEnd(month)
  if (at < 0) return days(addDays(end, -6), end)
  const first = addDays(monthStart(month), 7 * at)
  if (first > end) return null
  return days(first, [addDays(first, 6), end].sort()[0])
}

function halfOfMonth(month: string, at: number): TimeSpan {
  const middle = `${month}-15`
  return at === 0 ? days(monthStart(month), middle) : days(addDays(middle, 1), monthEnd(month))
}

function halfOfYear(year: number, at: number): TimeSpan {
  return at === 0
    ? months(monthKey(year, 0), monthKey(year, 5))
    : months(monthKey(year, 6), monthKey(year, 11))
}

/** "The 21st" of the month in which the told day lies. */
function dayOf(told: ToldTime, number: number): TimeSpan | null {
  const anchor = told.single ?? told.span
  if (anchor?.unit !== 'day' || monthOf(anchor.from) !== monthOf(anchor.to)) return null
  const month = monthOf(anchor.from)
  return number >= 1 && number <= dayOfMonth(monthEnd(month))
    ? days(addDays(monthStart(month), number - 1))
    : null
}

/** The part behind, or before, one that has a place of its own: after the first quarter "the second". */
export function partByPlace({ span }: ToldTime, place: string, moment: Moment): TimeSpan | null {
  if (!span) return null
  const at = place === 'last' ? -1 : placeOf(place)
  const year = Number(span.from.slice(0, 4))
  if (span.unit === 'month') {
    const length = monthsIn(span)
    const isPart = (length === 3 || length === 6) && (Number(span.from.slice(5)) - 1) % length === 0
    if (!isPart || at >= 12 / length) return null
    const first = monthKey(year, (at < 0 ? 12 / length - 1 : at) * length)
    return first > moment.screenMonth ? null : months(first, addMonths(first, length - 1))
  }
  const month = monthOf(span.from)
  const isHalf = [0, 1].some((half) => isSame(halfOfMonth(month, half), span))
  if (isHalf) return at > 1 ? null : halfOfMonth(month, at)
  const isWeek = places.some((_, week) => isSame(weekOfMonth(month, week), span))
  return isWeek ? weekOfMonth(month, at) : null
}

function isSame(one: TimeSpan | null, other: TimeSpan): boolean {
  return one?.from === other.from && one.to === other.to
}

/**
 * The year of a month by its name behind a told time. Whoever was told of months that are not the last of their name is
 * in their year; else each month is the last one.
 */
export function yearBesideTold(index: number, { span }: ToldTime, usual: (index: number) => number): number {
  if (!span) return usual(index)
  const [first, last] = [monthOf(firstDay(span)), monthOf(lastDay(span))]
  const lastYear = Number(last.slice(0, 4))
  for (const year of [lastYear, lastYear - 1]) {
    const month = monthKey(year, index)
    if (first <= month && month <= last) return year
  }
  const isUsual = [first, last].every(
    (month) => usual(Number(month.slice(5)) - 1) === Number(month.slice(0, 4)),
  )
  if (isUsual) return usual(index)
  // "December 2024", "and January?"
  return last.endsWith('-12') && index === 0 && !isWholeYear({ from: first, to: last })
    ? lastYear + 1
    : lastYear
}
