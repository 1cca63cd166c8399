// A day is text, YYYY-MM-DD, and a month YYYY-MM: both compare and sort as they stand.
// Days are counted from UTC midnight to UTC midnight, so no time zone and no clock change moves one.

const dayLength = 86_400_000

/** The day on this machine's calendar at a moment. */
export function localDay(moment: Date): string {
  return `${moment.getFullYear()}-${twoDigits(moment.getMonth() + 1)}-${twoDigits(moment.getDate())}`
}

/** The month of a day, or of a longer time text. */
export function monthOf(day: string): string {
  return day.slice(0, 7)
}

/** The first day of a month. */
export function monthStart(month: string): string {
  return `${month}-01`
}

/** How many days a month has. */
export function daysInMonth(month: string): number {
  return new Date(Date.UTC(yearNumber(month), monthNumber(month), 0)).getUTCDate()
}

/** The day as YYYY-MM-DD, or null when there is no such day. */
export function calendarDate(year: number, month: number, day: number): string | null {
  if (![year, month, day].every(Number.isInteger) || year < 0 || month < 1 || month > 12) return null
  const monthText = `${String(year).padStart(4, '0')}-${twoDigits(month)}`
  if (day < 1 || day > daysInMonth(monthText)) return null
  return `${monthText}-${twoDigits(day)}`
}

/** Whether a value is a day of the calendar, written YYYY-MM-DD. */
export function isDay(value: unknown): value is string {
  if (typeof value !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(value)) return false
  return calendarDate(yearNumber(value), monthNumber(value), dayOfMonth(value)) !== null
}

/** Whether a value is a month, written YYYY-MM. */
export function isMonth(value: unknown): value is string {
  return typeof value === 'string' && /^\d{4}-(?:0[1-9]|1[0-2])$/.test(value)
}

/** The last day of a month. */
export function monthEnd(month: string): string {
  return `${month}-${twoDigits(daysInMonth(month))}`
}

/** The month `count` months later, or earlier for a negative count. */
export function addMonths(month: string, count: number): string {
  const months = yearNumber(month) * 12 + monthNumber(month) - 1 + count
  return `${Math.floor(months / 12)}-${twoDigits((months % 12) + 1)}`
}

/** How many months the second comes after the first. */
export function monthsBetween(first: string, second: string): number {
  return (yearNumber(second) - yearNumber(first)) * 12 + monthNumber(second) - monthNumber(first)
}

/** The months from the first to the last, both included; none when the last is earlier. */
export function monthsFromTo(first: string, last: string): string[] {
  const months: string[] = []
  for (let month = first; month <= last; month = addMonths(month, 1)) {
    months.push(month)
    // Some banks date a row 9999-12-31, and as text the month after it comes before it.
    if (month === last) break
  }
  return months
}

/** The newest of `months`, which begin with the newest, that has come by the month `current`. */
export function newestMonth(current: string, months: readonly string[]): string | undefined {
  return months.find((month) => month <= current)
}

/** The day `count` days later, or earlier for a negative count. */
export function addDays(day: string, count: number): string {
  return new Date(Date.parse(day) + count * dayLength).toISOString().slice(0, 10)
}

/** Whole days from the first day to the second; negative when the second is earlier. */
export function daysBetween(first: string, second: string): number {
  return Math.round((Date.parse(second) - Date.parse(first)) / dayLength)
}

/** The day's number within its month. */
export function dayOfMonth(day: string): number {
  return Number(day.slice(8, 10))
}

/** The day of the week, from 0 for Sunday. */
export function weekdayOf(day: string): number {
  return new Date(day).getUTCDay()
}

/** The day of a month that has the number of `day`, or the month's last when it is shorter. */
export function sameDayIn(month: string, day: string): string {
  return addDays(monthStart(month), Math.min(dayOfMonth(day), daysInMonth(month)) - 1)
}

function yearNumber(month: string): number {
  return Number(month.slice(0, 4))
}

function monthNumber(month: string): number {
  return Number(month.slice(5, 7))
}

function twoDigits(number: number): string {
  return String(number).padStart(2, '0')
}

const monthFirstRegions = ['US', 'CA', 'PH']
const yearFirstRegions = ['JP', 'KR', 'CN', 'TW']

/** Whether a country writes the year before the month, so that 26/07/01 is July 1, 2026. */
export function writesYearFirst(region: string): boolean {
  return yearFirstRegions.includes(region)
}

/** Whether a country reads 03/04/2026 as March 4. Where the year comes first, the month comes before the day as well. */
export function writesMonthFirst(region: string): boolean {
  return monthFirstRegions.includes(region) || writesYearFirst(region)
}
