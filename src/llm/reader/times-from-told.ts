import {
  addDays,
  addMonths,
  dayOfMonth,
  daysBetween,
  monthEnd,
  monthOf,
  monthStart,
  monthsBetween,
} from '../../bridge/days.ts'
import { monthKey } from './month-words.ts'
import { placeOf } from './reader-words.ts'
import {
  dayMoved,
  days,
  firstDay,
  isWholeYear,
  lastDay,
  months,
  quarterOf,
  type TimeSpan,
  wholeYear,
} from './time-spans.ts'
import { countOf, type Moment, weekend, weekOf, yearOf, yearSoFar } from './times-from-today.ts'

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

const small: ReadonlySet<string> = new Set(['day', 'date', 'week', 'weekend', 'month', 'then'])

/** "That month" behind the dearest one is that month, "that year" and "the same time" what it was picked from. */
function anchorOf({ span, single }: ToldTime, unit: string): TimeSpan | undefined {
  return small.has(unit) ? (single ?? span) : (span ?? single)
}

/** The day, month or year in which a told time lies; none where it is longer. */
export function aroundTold(told: ToldTime, unit: string, moment: Moment): TimeSpan | null {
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
export function besideTold(told: ToldTime, unit: string, step: number, moment: Moment): TimeSpan | null {
  const anchor = anchorOf(told, unit)
  if (!anchor) return null
  const edge = step < 0 ? firstDay(anchor) : lastDay(anchor)
  if (unit === 'month') return months(addMonths(monthOf(edge), step))
  if (unit === 'quarter') return quarterOf(addMonths(monthOf(edge), 3 * step))
  if (unit === 'year') return yearsFrom(anchor, step, moment)
  if (unit === 'day') return days(addDays(edge, step))
  if (unit === 'weekend') {
    const named = weekend(weekOf(edge).to)
    return days(addDays(named.from, 7 * step), addDays(named.to, 7 * step))
  }
  const first = step < 0 ? addDays(edge, 7 * step) : addDays(edge, 7 * step - 6)
  return days(first, addDays(first, 6))
}

/** "The three months before": together. */
export function unitsBesideTold(told: ToldTime, unit: string, step: number, moment: Moment): TimeSpan | null {
  const side = Math.sign(step)
  const [near, far] = [besideTold(told, unit, side, moment), besideTold(told, unit, step, moment)]
  if (!near || !far) return null
  const [first, last] = side < 0 ? [far, near] : [near, far]
  return { unit: first.unit, from: first.from, to: last.to }
}

/** What still runs stands for the whole of it: before this year comes last year. */
export function asLongBesideTold(told: ToldTime, side: 1 | -1, moment: Moment): TimeSpan | null {
  const anchor = told.single ?? told.span
  if (!anchor) return null
  if (anchor.unit === 'month') {
    if (isYearSoFar(anchor, moment)) return wholeYear(moment.year + side)
    const length = monthsIn(anchor)
    return months(addMonths(anchor.from, side * length), addMonths(anchor.to, side * length))
  }
  const length = daysBetween(anchor.from, anchor.to) + 1
  // A weekend, and a week that still runs, are set against the same days of the week before.
  const step = length > 1 && length < 7 ? 7 : length
  return days(addDays(anchor.from, side * step), addDays(anchor.to, side * step))
}

function monthsIn({ from, to }: TimeSpan): number {
  return monthsBetween(from, to) + 1
}

/** From January to the month that runs, which is what "this year" means. */
function isYearSoFar({ unit, from, to }: TimeSpan, { year, screenMonth }: Moment): boolean {
  return unit === 'month' && from === monthKey(year, 0) && to === screenMonth && from !== to
}

/** The same days or months in another year. */
function yearsFrom(anchor: TimeSpan, years: number, moment: Moment): TimeSpan {
  return isYearSoFar(anchor, moment) ? wholeYear(moment.year + years) : yearsLater(anchor, years)
}

function yearsLater({ unit, from, to }: TimeSpan, years: number): TimeSpan {
  if (unit === 'month') return months(addMonths(from, 12 * years), addMonths(to, 12 * years))
  return days(dayMoved(from, 12 * years), dayMoved(to, 12 * years))
}

/** "The same month last year": by its number, or a year before where that is the told one itself. */
export function toldInYear(words: string, part: string, told: ToldTime, moment: Moment): TimeSpan | null {
  const unit = part.replace(/s$/, '')
  const anchor = aroundTold(told, unit, moment) ?? anchorOf(told, unit)
  if (!anchor) return null
  const year = Number(anchor.from.slice(0, 4))
  const isDistance = /before|earlier|previous|prior|ago/.test(words) && !/last/.test(words)
  const named = isDistance ? year - (countOf(words.split(' ')[0]) || 1) : yearOf(words, moment)!
  const years = named === year && /last|previous/.test(words) ? -1 : named - year
  // As much of a year as has gone by; of a month or a quarter all of it, unless "this time last year" is asked for.
  const isPart = isYearSoFar(anchor, moment) ? unit !== 'quarter' : /time|point|stage/.test(unit)
  if (isPart && anchor.to === monthOf(moment.today)) {
    return days(dayMoved(monthStart(anchor.from), 12 * years), dayMoved(moment.today, 12 * years))
  }
  return yearsLater(anchor, years)
}

/** "The same days last month": of a month that still runs, as much as has gone by. */
export function toldMonthEarlier(told: ToldTime, { today }: Moment): TimeSpan | null {
  const anchor = told.single ?? told.span
  if (!anchor) return null
  const { unit, from, to } = anchor
  if (unit === 'day') return days(dayMoved(from, -1), dayMoved(to, -1))
  return to === monthOf(today)
    ? days(dayMoved(monthStart(from), -1), dayMoved(today, -1))
    : months(addMonths(from, -1), addMonths(to, -1))
}

/** "The second week", "the second half" of the month or year that was told. */
export function partOfTold(told: ToldTime, place: string, unit: string, moment: Moment): TimeSpan | null {
  const at = place === 'last' ? -1 : placeOf(place)
  const anchor = told.single ?? told.span
  if (!anchor || (unit === 'half' && at > 1)) return null
  const month = aroundTold({ span: anchor }, 'month', moment)?.from
  if (unit === 'week') return month ? weekOfMonth(month, at) : null
  if (month) return halfOfMonth(month, at)
  const year = aroundTold({ span: anchor }, 'year', moment)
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
export function dayOfTold(told: ToldTime, number: number): TimeSpan | null {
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
  const isWeek = [0, 1, 2, 3, 4].some((week) => isSame(weekOfMonth(month, week), span))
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
