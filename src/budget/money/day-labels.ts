import { dayOfMonth, formatMonthLabel, monthOf } from './days.ts'

/** A day in English without its year, "Sep 3". */
export function shortDayLabel(day: string): string {
  return `${formatMonthLabel(monthOf(day), { short: true, withYear: false })} ${dayOfMonth(day)}`
}
