import { addDays, calendarDate } from '../../bridge/days.ts'
import type { WrittenDate } from './pdf-dates.ts'
import type { Period } from './pdf-statement-period.ts'
import { yearOf } from './pdf-statement-time.ts'

/** The day of a transaction; null when there is no such day, or its year stays open. */
export function fnbDay({ year, month, day }: WrittenDate, period: Period | null): string | null {
  const knownYear = year ?? (period && fnbYearFromPeriod(month, day, period))
  return knownYear === null ? null : calendarDate(knownYear, month, day)
}

/**
 * The year in which a day and month lie in the period, or else within a week of it; null when no year or more than
 * one does.
 */
function fnbYearFromPeriod(month: number, day: number, period: Period): number | null {
  for (const slack of [0, 7]) {
    const [first, last] = [addDays(period.first, -slack), addDays(period.last, slack)]
    const years: number[] = []
    // Any day and month lies in a longer period more than once.
    for (let year = yearOf(first); year <= Math.min(yearOf(last), yearOf(first) + 3); year++) {
      const date = calendarDate(year, month, day)
      if (date !== null && date >= first && date <= last) years.push(year)
    }
    if (years.length > 0) return years.length === 1 ? years[0] : null
  }
  return null
}
