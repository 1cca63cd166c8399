import { dayOfMonth, monthOf } from '../../bridge/days.ts'
import { todayIso } from './today.ts'

/** The months in English, January first. */
export const monthNames: readonly string[] = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
]

/** A month in English, "January 2026"; the window writes its months in the person's own language. */
export function formatMonthLabel(
  month: string,
  { short = false, withYear = true }: { short?: boolean; withYear?: boolean } = {},
): string {
  const fullName = monthNames[Number(month.slice(5, 7)) - 1]
  const name = fullName === undefined ? month : short ? fullName.slice(0, 3) : fullName
  return withYear ? `${name} ${month.slice(0, 4)}` : name
}

/** A day in English without its year, "Sep 3". */
export function shortDayLabel(day: string): string {
  return `${formatMonthLabel(monthOf(day), { short: true, withYear: false })} ${dayOfMonth(day)}`
}

/** The same for tables, with the year where that is not the running one: "Sep 3, 2025". */
export function listedDayLabel(day: string): string {
  const year = day.slice(0, 4)
  return year === todayIso().slice(0, 4) ? shortDayLabel(day) : `${shortDayLabel(day)}, ${year}`
}

/** A day in English, "June 3, 2026". */
export function plainDayLabel(day: string): string {
  const month = formatMonthLabel(monthOf(day), { withYear: false })
  return `${month} ${dayOfMonth(day)}, ${day.slice(0, 4)}`
}
