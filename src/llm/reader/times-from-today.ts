import {
  addDays,
  addMonths,
  dayOfMonth,
  isDay,
  monthOf,
  monthStart,
  sameDayIn,
  weekdayOf,
} from '../../bridge/days.ts'
import { todayIso } from '../../budget/money/today.ts'
import { monthKey } from './month-words.ts'
import { averagesMonths } from './ranking.ts'
import { numberOf } from './reader-words.ts'
import type { PeriodContext } from './time-names.ts'
import { days, months, monthsUpTo, quarterOf, type TimeSpan, wholeYear } from './time-spans.ts'
import { words } from './wording.ts'

// Times that are counted from today, or in months from the one on screen.

/** What is known of the present when a text is read. */
export type Moment = PeriodContext & { year: number; today: string; ahead: boolean; text: string }

/** The named parts of a wording. */
export type Groups = Record<string, string>

export function momentOf(text: string, { screenMonth, months, told }: PeriodContext): Moment {
  const year = Number(screenMonth.slice(0, 4))
  return { screenMonth, months, told, year, today: todayIso(), ahead: looksAhead(text), text }
}

/** Whether a text in small letters asks about what is still to come. */
export function looksAhead(text: string): boolean {
  return lookingAhead.test(text) && !lookingBack.test(text)
}

// "I was going to the gym in March" looks back.
const lookingAhead = words(
  "will (i|we|it|they|my|our|the|this|that|there|be)|(i|we|it|they|this|that) (will|won't)|i'll|we'll|it'll|gonna",
  // "What would I have saved?" looks back.
  'would (i|we) (still)? have(?! (saved|spent|paid|had|kept|earned|made|needed|owed|been)\\b)',
  'will (\\S+ ){1,3}(be|cost|go|have|pay|spend|need|come)',
  'going to (spend|pay|need|have|be|cost|get|earn|make|owe|save)',
  '(estimate|forecast|predict|project) (my|our|the|what|how)',
)
const lookingBack = words('did|was|were')

export function yearSoFar({ year, screenMonth }: Moment): TimeSpan {
  return months(monthKey(year, 0), screenMonth)
}

/** "By this time last year", "at this point last month": as much of it as has gone by of the running one. */
export function toSameDay({ unit }: Groups, { today }: Moment): TimeSpan {
  const month = addMonths(monthOf(today), unit === 'year' ? -12 : -1)
  return days(monthStart(unit === 'year' ? `${month.slice(0, 4)}-01` : month), sameDayIn(month, today))
}

/** "The same month last year", also behind the one that is meant: "March vs a year ago". */
export function yearBefore(
  { unit }: Groups,
  { screenMonth, today }: Moment,
): { yearBefore: TimeSpan; soFar?: boolean } {
  if (unit === 'day' || unit === 'today') return { yearBefore: days(today) }
  return {
    yearBefore: unit === 'quarter' ? quarterOf(screenMonth) : months(screenMonth),
    soFar: unit === 'time',
  }
}

export function countOf(words: string | undefined): number | null {
  if (words === undefined) return null
  if (/couple/.test(words)) return 2
  return /few|several/.test(words) ? 3 : numberOf(words)
}

/** The year that words like "last year" or "2025" mean. */
export function yearOf(words: string | undefined, moment: Moment): number | null {
  if (words === undefined) return null
  const [, yearsAgo] = /^(\w+) years ago$/.exec(words) ?? []
  if (yearsAgo) return moment.year - countOf(yearsAgo)!
  if (/^\d/.test(words)) return Number(words)
  if (/before last/.test(words)) return moment.year - 2
  return moment.year + (/^this/.test(words) ? 0 : /^next/.test(words) ? 1 : -1)
}

const monthsOfUnit: Record<string, number> = { month: 1, quarter: 3, year: 12 }
const daysOfUnit: Record<string, number> = { day: 1, week: 7 }

export function lastFew(
  { turn, count, full, unit }: Groups,
  { screenMonth, today, text }: Moment,
): TimeSpan | null {
  const units = countOf(count)!
  if (units === 0) return null
  // "The previous three months", or three full ones, do not hold the running one.
  const isOver = turn === 'previous' || full !== undefined
  if (unit in daysOfUnit) {
    const last = isOver ? addDays(today, -1) : today
    return days(addDays(last, 1 - units * daysOfUnit[unit]), last)
  }
  // Nor does an average, which would be one of eleven months in place of twelve.
  const isWhole = isOver || (screenMonth === monthOf(today) && averagesMonths(text))
  return monthsUpTo(isWhole ? addMonths(screenMonth, -1) : screenMonth, units * monthsOfUnit[unit])
}

export function nextFew({ count, unit }: Groups, { screenMonth, today }: Moment): TimeSpan | null {
  const units = countOf(count)!
  if (units === 0) return null
  if (unit in daysOfUnit) return days(addDays(today, 1), addDays(today, units * daysOfUnit[unit]))
  return months(addMonths(screenMonth, 1), addMonths(screenMonth, units * monthsOfUnit[unit]))
}

export function ago({ count, unit }: Groups, moment: Moment): TimeSpan {
  const units = countOf(count) ?? 1
  if (unit === 'day') return days(addDays(moment.today, -units))
  if (unit === 'week') return weekOf(addDays(moment.today, -7 * units))
  if (unit === 'quarter') return quarterOf(addMonths(moment.screenMonth, -3 * units))
  if (unit === 'year' && units > 1) return wholeYear(moment.year - units)
  return months(addMonths(moment.screenMonth, -units * monthsOfUnit[unit]))
}

export function justPast(unit: string, { screenMonth, today }: Moment): TimeSpan {
  if (unit === 'year') return monthsUpTo(screenMonth, 12)
  return days(addDays(today, unit === 'month' ? -29 : unit === 'week' ? -6 : -1), today)
}

export function beforeLast({ unit }: Groups, moment: Moment): TimeSpan {
  if (unit === 'year') return wholeYear(moment.year - 2)
  return ago({ count: '2', unit }, moment)
}

export function turn({ turn, unit }: Groups, moment: Moment): TimeSpan {
  const { screenMonth, today, year } = moment
  const step = /last|past|previous|prior/.test(turn) ? -1 : turn === 'next' || turn === 'coming' ? 1 : 0
  if (unit === 'month') return months(addMonths(screenMonth, step))
  if (unit === 'year') return step === 0 ? yearSoFar(moment) : wholeYear(year + step)
  if (unit === 'quarter') {
    const named = quarterOf(addMonths(screenMonth, 3 * step))
    return step === 0 ? months(named.from, screenMonth) : named
  }
  if (unit === 'weekend') {
    const latest = weekend(today)
    return step === 0 || (step < 0 && latest.to < today)
      ? latest
      : weekend(addDays(latest.from, 7 * step + 1))
  }
  const week = weekOf(addDays(today, 7 * step))
  return step === 0 ? days(week.from, today) : week
}

/** From Monday to Sunday. */
export function weekOf(day: string): TimeSpan {
  const monday = addDays(day, -daysSinceMonday(day))
  return days(monday, addDays(monday, 6))
}

/** The newest one by this day, as far as it has come. */
export function weekend(day: string): TimeSpan {
  const saturday = addDays(day, -((daysSinceMonday(day) + 2) % 7))
  return days(saturday, saturday === day ? day : addDays(saturday, 1))
}

function daysSinceMonday(day: string): number {
  return (weekdayOf(day) + 6) % 7
}

const weekdays = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']

/** The newest one, which can be today, or the next. */
export function weekday({ turn, weekday }: Groups, { today }: Moment): TimeSpan {
  const daysBack = (daysSinceMonday(today) - weekdays.indexOf(weekday) + 7) % 7
  if (turn === 'next') return days(addDays(today, 7 - daysBack))
  return days(addDays(today, -(daysBack === 0 && turn === 'last' ? 7 : daysBack)))
}

/** "On the 3rd": the newest one, where no month is named. */
export function dayByNumber({ number, turn }: Groups, { today }: Moment): TimeSpan | null {
  const isThisMonth = turn ? turn === 'this' : Number(number) <= dayOfMonth(today)
  const month = isThisMonth ? monthOf(today) : addMonths(monthOf(today), -1)
  const day = `${month}-${number.padStart(2, '0')}`
  return isDay(day) ? days(day) : null
}

/** "From the 1st to the 15th": the newest such days that have begun. */
export function daysByNumber({ number, last }: Groups, { today }: Moment): TimeSpan | null {
  const month = Number(number) <= dayOfMonth(today) ? monthOf(today) : addMonths(monthOf(today), -1)
  const lastMonth = Number(last) < Number(number) ? addMonths(month, 1) : month
  const [first, end] = [`${month}-${number.padStart(2, '0')}`, `${lastMonth}-${last.padStart(2, '0')}`]
  return isDay(first) && isDay(end) ? days(first, end) : null
}

export function nearDay({ near }: Groups, { today, text }: Moment): TimeSpan | null {
  if (near === 'today' && presentPrice.test(text)) return null
  return days(addDays(today, near === 'yesterday' ? -1 : near === 'tomorrow' ? 1 : 0))
}

// "What does Netflix cost today?" means now.
const presentPrice = words(
  "(do|does|is|are|what's|whats)\\b.*\\b(cost|costs|price|(?<!(my|our|the|all) )charges?|charging|rate|worth|balance|pay for)",
)
