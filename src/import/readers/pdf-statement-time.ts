import { addDays, calendarDate, daysBetween } from '../../bridge/days.ts'
import { todayIso } from '../../budget/money/today.ts'
import { type Decimals, takeAmount } from './pdf-amounts.ts'
import { closingDay } from './pdf-closing-day.ts'
import { dateStyle } from './pdf-date-style.ts'
import { type DateStyle, parseStatementDate, takeLeadingDates } from './pdf-dates.ts'
import { firstMonth, firstPeriod, fullDays, type Period } from './pdf-statement-period.ts'
import { balanceLabel } from './pdf-words.ts'

/** What a statement tells of its time. */
export type StatementTime = {
  style: DateStyle
  period: Period | null
  year: number
  /** The latest day up to today that is written in full near that year. */
  latest: string
}

/** The day of a written date. Where it has no year, the statement's period gives it, or its latest full date. */
export function resolveRowDate(written: string, time: StatementTime): string | null {
  const date = parseStatementDate(written, time.style)
  if (!date) return null
  return date.year === null ? dayInTime(date, time) : calendarDate(date.year, date.month, date.day)
}

/** The day that a month and a day without a year mean in a statement; null when there is none. */
export function dayInTime(
  { month, day }: { month: number; day: number },
  time: StatementTime,
): string | null {
  const daysIn = (years: number[]) => years.flatMap((year) => calendarDate(year, month, day) ?? [])

  if (time.period) {
    const { first, last } = time.period
    const [firstYear, lastYear] = [yearOf(first), yearOf(last)]
    const distance = (each: string) => Math.max(0, daysBetween(each, first), daysBetween(last, each))
    return nearest(daysIn([lastYear + 1, lastYear, firstYear, firstYear - 1]), distance)
  }
  const { latest, year } = time
  const near = daysIn([year + 1, year, year - 1]).filter((each) => each <= addDays(latest, 7))
  return nearest(near, (each) => daysBetween(each, latest)) ?? calendarDate(year, month, day)
}

/** The first of those with the smallest distance. */
function nearest(days: string[], distance: (day: string) => number): string | null {
  let best: string | null = null
  for (const day of days) if (best === null || distance(day) < distance(best)) best = day
  return best
}

/** Reads off a statement how it writes its dates and which time it covers; for `monthFirst` see `dateStyle`. */
export function statementTime(
  lines: readonly string[],
  decimals: Decimals,
  monthFirst: boolean,
): StatementTime {
  const { head, below, rowDays } = ownLines(lines, decimals)
  const own = [...head, ...below]
  const style = dateStyle(lines, own, decimals, monthFirst)
  const daysIn = (some: readonly string[]) =>
    some.flatMap((line) => fullDays(line, style).map(({ day }) => day))
  const ownDays = daysIn(own)
  const days = ownDays.length ? ownDays : daysIn(lines)
  const today = todayIso()
  const year = commonestYear(days) ?? yearOf(today)
  const near = days.filter((day) => day <= today && Math.abs(yearOf(day) - year) <= 1)
  const daysOfYear = [...new Set(rowDays)].flatMap((day) => {
    const date = parseStatementDate(day, style)
    return date && date.year === null ? date : []
  })
  return {
    style,
    period: firstPeriod(head, style) ?? (days.length ? null : firstMonth(head, today)),
    year,
    latest: near.length ? closingDay(near, daysOfYear) : today,
  }
}

/**
 * What tells of the statement itself: all lines above its first row, and below it the days of the rows and the balances.
 * The text of a row names other times, such as the year that an insurance is paid for.
 */
function ownLines(
  lines: readonly string[],
  decimals: Decimals,
): { head: string[]; below: string[]; rowDays: string[] } {
  const days = lines.map((line) => {
    const { dates, rest } = takeLeadingDates(line)
    return { dates, isRow: dates.length > 0 && takeAmount(rest, decimals) !== null }
  })
  const firstRow = days.findIndex(({ isRow }) => isRow)
  if (firstRow < 0) return { head: [...lines], below: [], rowDays: [] }
  return {
    head: lines.slice(0, firstRow),
    below: lines.slice(firstRow).map((line, index) => {
      const { dates } = days[firstRow + index]
      return dates.length || !balanceLabel.test(line) ? dates.join(' ') : line
    }),
    rowDays: days.flatMap(({ dates, isRow }) => (isRow ? dates[0] : [])),
  }
}

export const yearOf = (day: string) => Number(day.slice(0, 4))

/** The year that most of the days lie in, the first of equals; null without any day. */
function commonestYear(days: readonly string[]): number | null {
  const byYear = [...Map.groupBy(days, yearOf)]
  return byYear.length
    ? byYear.reduce((best, next) => (next[1].length > best[1].length ? next : best))[0]
    : null
}
