import { addDays, addMonths, daysInMonth, monthOf, monthStart } from '../../bridge/days.ts'
import { currencySymbolPattern, currencyWordsPattern } from '../../budget/money/money-text.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { monthIndexOf, monthKey, yearOfBareMonth } from './month-words.ts'
import { countedNoun, placeOf } from './reader-words.ts'
import { days, months, quarterOf, type TimeSpan, wholeYear } from './time-spans.ts'
import { countOf, type Groups, type Moment, weekend, weekOf, yearOf, yearSoFar } from './times-from-today.ts'
import { type TimeFromTold, yearBesideTold } from './times-from-told.ts'
import { byRegion } from './wording.ts'

// Times by their place in the calendar: months, days and parts of them, quarters, halves, seasons, years.

/** Months by the name of the first, from 0. `days` are a part of the month; those below 0 count from its end. */
export type MonthName = {
  index: number
  year: number | null
  /** The one that is meant where nothing tells the year, if it is not the last. */
  usualYear?: number
  count?: number
  days?: readonly [number, number]
}

/** "The last week of May", "the first ten days of April", "the second half of March". */
export function partOfMonth(groups: Groups, moment: Moment): MonthName {
  const { index, year } = monthByName(groups, moment)
  const { place, unit } = groups
  const isLast = place === 'last'
  if (unit === 'half') return { index, year, days: isLast || placeOf(place) === 1 ? [16, -1] : [1, 15] }
  const size = unit === 'week' ? 7 : 1
  const length = size * (countOf(groups.count) ?? 1)
  const first = isLast ? -length : 1 + size * placeOf(place)
  return { index, year, days: [first, first + length - 1] }
}

/** "May by the 18th", and "the same time in May": the days that were told, else as much of it as has gone by of the running month. */
export function monthToSameDay(groups: Groups, moment: Moment): MonthName {
  const named = monthByName(groups, moment)
  if (groups.day) return { ...named, days: [1, Number(groups.day)] }
  const dayOf = (day: string) => Number(day.slice(8))
  const told = moment.told?.span
  if (told?.unit === 'day' && monthOf(told.from) === monthOf(told.to))
    return { ...named, days: [dayOf(told.from), dayOf(told.to)] }
  const isOver = told !== undefined && told.to < monthOf(moment.today)
  return isOver ? named : { ...named, days: [1, dayOf(moment.today)] }
}

/** "Early May", "the end of May": each a third of it. */
export function stretchOfMonth(groups: Groups, moment: Moment): MonthName {
  const { part, month } = groups
  const last = addMonths(moment.screenMonth, -1)
  const named = month
    ? monthByName(groups, moment)
    : { index: Number(last.slice(5)) - 1, year: Number(last.slice(0, 4)) }
  if (/early|start|beginning/.test(part)) return { ...named, days: [1, 10] }
  return { ...named, days: /late|end/.test(part) ? [21, -1] : [11, 20] }
}

/** "The first three months of 2025". */
export function monthsOfYear(groups: Groups, moment: Moment): MonthName {
  const count = countOf(groups.count) ?? 1
  const year = groups.year === 'year' ? moment.year : yearOf(groups.year, moment)
  return { index: groups.place === 'last' ? 12 - count : 0, year, count }
}

/** "The week before December 25", "the day after May 3". */
export function besideDay(groups: Groups, moment: Moment): TimeSpan {
  const { index, year } = monthByName(groups, moment)
  const day = dayNumbered(monthKey(year ?? usualYear(index, moment), index), Number(groups.day))
  const length = groups.unit === 'week' ? 7 : 1
  return groups.side === 'before'
    ? days(addDays(day, -length), addDays(day, -1))
    : days(addDays(day, 1), addDays(day, length))
}

/** A week by its number, counted from the one that holds January 4; the newest one that has begun. */
export function weekByNumber({ week, year }: Groups, moment: Moment): TimeSpan | null {
  const number = Number(week)
  if (number < 1 || number > 53) return null
  const inYear = (year: number) => weekOf(addDays(`${year}-01-04`, 7 * (number - 1)))
  if (year !== undefined) return inYear(Number(year))
  const thisYears = inYear(moment.year)
  return thisYears.from <= moment.today ? thisYears : inYear(moment.year - 1)
}

export function daysOfMonth(groups: Groups, moment: Moment): MonthName | null {
  const [first, last] = [Number(groups.day), Number(groups.last)]
  if (!isDayNumber(first) || !isDayNumber(last)) return null
  return { ...monthByName(groups, moment), days: [first, last] }
}

export function weekFromDay(groups: Groups, moment: Moment): TimeSpan | null {
  const { index, year } = monthByName(groups, moment)
  const month = monthKey(year ?? usualYear(index, moment), index)
  const first = dayNumbered(month, Number(groups.day))
  if (!isDayNumber(Number(groups.day))) return null
  return groups.unit === 'weekend' ? weekend(weekOf(first).to) : days(first, addDays(first, 6))
}

export function dayOfMonth(groups: Groups, moment: Moment, match: RegExpExecArray): MonthName | null {
  const named = monthByName(groups, moment)
  const number = Number(groups.day)
  const before = match.input.slice(0, match.index)
  const after = match.input.slice(match.index + match[0].trimEnd().length)
  // "In March 3 purchases" counts purchases.
  const isDate = groups.mark || groups.year || intoDay.test(before) || !countsRows.test(after)
  if (!isDate || !isDayNumber(number)) return null
  // Nobody says "in April 26" of a day.
  const year = 2000 + number
  const isYear = !groups.mark && !groups.year && /\b(?:in|during)\s+$/.test(before)
  if (isYear && moment.months.some((month) => month.startsWith(String(year)))) return { ...named, year }
  return { ...named, days: [number, number] }
}

const intoDay =
  /(?:\b(?:on|for|of|since|from|to|before|after|until|till|between|and|through|than|vs\.?|by)|[-–])\s*$/
const countsRows = new RegExp(
  `^\\s+(?:(?:biggest|largest|smallest|cheapest|highest|lowest|most)\\b|(?:\\S+\\s+)?(?:${countedNoun})\\b)`,
)

function isDayNumber(number: number): boolean {
  return number >= 1 && number <= 31
}

export function monthBeside({ side, ...groups }: Groups, moment: Moment): TimeSpan {
  const { index, year } = monthByName(groups, moment)
  const month = monthKey(year ?? usualYear(index, moment), index)
  return months(addMonths(month, side === 'before' ? -1 : 1))
}

export function monthByName(groups: Groups, moment: Moment): MonthName {
  return byTurn(groups, { index: monthIndexOf(groups.month.slice(0, 3))!, year: null }, moment)
}

/** With the year that the wording tells: its own, or by "last" and "next". */
function byTurn({ year, yearAhead, turn }: Groups, named: MonthName, moment: Moment): MonthName {
  const written = yearOf(year ?? yearAhead, moment)
  if (written !== null) return { ...named, year: written }
  const first = monthKey(moment.year, named.index)
  if (turn === 'last') {
    // What still runs is not the last one.
    const isOver = addMonths(first, (named.count ?? 1) - 1) < moment.screenMonth
    return { ...named, year: isOver ? moment.year : moment.year - 1 }
  }
  // "And this June?" behind June last year
  if (turn === 'this') return { ...named, usualYear: usualYear(named.index, { ...moment, told: undefined }) }
  if (turn === 'next' || turn === 'coming') {
    return { ...named, year: first > moment.screenMonth ? moment.year : moment.year + 1 }
  }
  return named
}

export function quarter({ place, code, ...groups }: Groups, moment: Moment): TimeSpan | MonthName {
  const isLast = place === 'last'
  if (isLast && (groups.year ?? groups.yearAhead) === undefined)
    return quarterOf(addMonths(moment.screenMonth, -3))
  const index = 3 * (isLast ? 3 : code ? Number(code) - 1 : placeOf(place))
  return byTurn(groups, { index, year: null, count: 3 }, moment)
}

export function half({ place, code, the, ...groups }: Groups, moment: Moment): MonthName | null {
  const hasYear = the !== undefined || (groups.year ?? groups.yearAhead) !== undefined
  const isLast = place === 'last'
  if ((isLast && !hasYear) || (place && !isLast && placeOf(place) > 1)) return null
  const index = isLast || code === '2' || (place && placeOf(place) === 1) ? 6 : 0
  return byTurn(groups, { index, year: the ? moment.year : null, count: 6 }, moment)
}

const seasons: Record<string, number> = { spring: 2, summer: 5, autumn: 8, fall: 8, winter: 11 }

/** "Spring|summer" and so on, as a part of larger patterns. */
export const seasonNames = Object.keys(seasons).join('|')
const southernRegions = ['AU', 'NZ', 'ZA', 'AR', 'BR', 'CL', 'UY', 'PY']

/** The month, from 0, in which a season begins where the person lives. */
export function seasonStart(season: string): number {
  const isSouth = southernRegions.includes(currentRegion().code)
  return (seasons[season] + (isSouth ? 6 : 0)) % 12
}

export function season({ season, ...groups }: Groups, moment: Moment): MonthName {
  const index = seasonStart(season)
  const named = byTurn(groups, { index, year: null, count: 3 }, moment)
  // In June "in summer" is the one before: this one has hardly begun.
  const isNew = monthKey(moment.year, index) === moment.screenMonth && !moment.ahead
  return groups.turn === undefined && isNew ? { ...named, usualYear: moment.year - 1 } : named
}

export function usualYear(index: number, { screenMonth, months, year, ahead, told }: Moment): number {
  if (ahead) return monthKey(year, index) < screenMonth ? year + 1 : year
  const lastYearOf = (month: number) => yearOfBareMonth(month, screenMonth, months)
  return told ? yearBesideTold(index, told, lastYearOf) : lastYearOf(index)
}

export function spanOfMonth({ index, count = 1, days: part }: MonthName, year: number): TimeSpan {
  const month = monthKey(year, index)
  if (part === undefined) return months(month, addMonths(month, count - 1))
  return days(dayNumbered(month, part[0]), dayNumbered(month, part[1]))
}

/** "The December before that", "the summer before": the last of its name ahead of what was told. */
export function namedBeforeTold({ month, season: name }: Groups, moment: Moment): TimeFromTold {
  const named = month ? monthByName({ month }, moment) : season({ season: name }, moment)
  return {
    fromTold: ({ span, single = span }) => {
      if (!single) return null
      const year = Number(single.from.slice(0, 4))
      const before = [year, year - 1, year - 2].map((each) => spanOfMonth(named, each))
      return before.find(({ to }) => to < monthOf(single.from)) ?? null
    },
  }
}

/** A day of a month by its number; the last one where the month is shorter. */
function dayNumbered(month: string, number: number): string {
  const length = daysInMonth(month)
  const day = number < 0 ? length + 1 + number : Math.min(number, length)
  return addDays(monthStart(month), day - 1)
}

/** A number is a year when nothing around it says that it is an amount or belongs to a name. */
export function yearByNumber({ bare }: Groups, moment: Moment, match: RegExpExecArray): TimeSpan | null {
  const before = match.input.slice(0, match.index)
  const after = match.input.slice(match.index + bare.length)
  if (amountBefore().test(before) || amountAfter().test(after)) return null
  const number = Number(bare)
  if (!timeWordBefore.test(before)) {
    if (/\bat\s$/.test(before) || !freeBehindYear.test(after)) return null
    // Somebody who types "2000 at the cinema" means money.
    const known = moment.months.map((month) => Number(month.slice(0, 4)))
    if (known.length > 0 && (number < Math.min(...known) - 1 || number > moment.year + 1)) return null
  }
  return number === moment.year ? yearSoFar(moment) : wholeYear(number)
}

const timeWordBefore = /\b(?:in|during|since|before|after|until|till|from|to|vs\.?|versus|all of|of|and)\s+$/
const freeBehindYear =
  /^(?!\s+(?!(?:in|on|at|for|to|and|or|so|was|were|is|are|vs|versus|compared|than|by|per|with|from|across|over|during|until|through|compares?|more|less|higher|lower|better|worse|cheaper|please|spending|spend|spent|income|expenses?|budget|savings|net|cash|money|total|totals|purchases|transactions|how|what|did|i|we|only|too)\b)\p{L})/u

const amountBefore = byRegion(() => new RegExp(`(?:${currencySymbolPattern()}|[\\d.,])\\s?$`, 'u'))
const amountAfter = byRegion(
  () =>
    new RegExp(
      `^\\s*(?:${currencySymbolPattern()}|${currencyWordsPattern()}\\b|%|usd\\b|eur\\b|jpy\\b)`,
      'u',
    ),
)
