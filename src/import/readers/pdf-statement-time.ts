import { addDays, calendarDate, daysBetween } from '../../bridge/days.ts'
import { todayIso } from '../../budget/money/today.ts'
import type { Decimals } from './pdf-amounts.ts'
import { dateStyle } from './pdf-date-style.ts'
import { type DateStyle, dateToken, parseStatementDate } from './pdf-dates.ts'

/** What a statement tells of its time. */
export type StatementTime = {
  style: DateStyle
  period: { first: string; last: string } | null
  year: number
  /** The latest day that is written in full near that year. */
  latest: string | null
}

/** The day of a written date. Where it has no year, the statement's period gives it, or its latest full date. */
export function resolveRowDate(written: string, time: StatementTime): string | null {
  const date = parseStatementDate(written, time.style)
  if (!date) return null
  const { month, day } = date
  if (date.year !== null) return calendarDate(date.year, month, day)
  const daysIn = (years: number[]) => years.flatMap((year) => calendarDate(year, month, day) ?? [])

  if (time.period) {
    const { first, last } = time.period
    const [firstYear, lastYear] = [yearOf(first), yearOf(last)]
    const distance = (each: string) => Math.max(0, daysBetween(each, first), daysBetween(last, each))
    return nearest(daysIn([lastYear + 1, lastYear, firstYear, firstYear - 1]), distance)
  }
  const { latest, year } = time
  const near =
    latest === null ? [] : daysIn([year + 1, year, year - 1]).filter((each) => each <= addDays(latest, 7))
  return nearest(near, (each) => daysBetween(each, latest!)) ?? calendarDate(year, month, day)
}

/** The first of those with the smallest distance. */
function nearest(days: string[], distance: (day: string) => number): string | null {
  let best: string | null = null
  for (const day of days) if (best === null || distance(day) < distance(best)) best = day
  return best
}

const anyDate = new RegExp(dateToken, 'giu')
const betweenDates =
  /^\s*(?:-|–|—|~|～|〜|to|bis|au|tot|t\/m|al|till|til|do|по|から|至|đến|through|thru|a|hasta)\s*$/iu
/** Reads off a statement how it writes its dates and which time it covers; for `monthFirst` see `dateStyle`. */
export function statementTime(
  lines: readonly string[],
  decimals: Decimals,
  monthFirst: boolean,
): StatementTime {
  const style = dateStyle(lines, decimals, monthFirst)
  const days: string[] = []
  let period: StatementTime['period'] = null
  for (const line of lines) {
    if (!/\d/.test(line)) continue
    let before: { day: string; end: number } | null = null
    for (const { 0: text, index } of line.matchAll(anyDate)) {
      const date = parseStatementDate(text, style)
      const day = date?.year ? calendarDate(date.year, date.month, date.day) : null
      if (!day) continue
      days.push(day)
      if (!period && before && before.day <= day && betweenDates.test(line.slice(before.end, index))) {
        period = { first: before.day, last: day }
      }
      before = { day, end: index + text.length }
    }
  }
  const year = commonestYear(days) ?? yearOf(todayIso())
  const near = days.filter((day) => Math.abs(yearOf(day) - year) <= 1)
  return { style, period, year, latest: near.sort().at(-1) ?? null }
}

const yearOf = (day: string) => Number(day.slice(0, 4))

/** The year that most of the days lie in, the first of equals; null without any day. */
function commonestYear(days: readonly string[]): number | null {
  const byYear = [...Map.groupBy(days, yearOf)]
  return byYear.length
    ? byYear.reduce((best, next) => (next[1].length > best[1].length ? next : best))[0]
    : null
}
