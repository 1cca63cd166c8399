// A day is text, YYYY-MM-DD, and a month YYYY-MM: both compare and sort as they stand.
// Days are counted from UTC midnight to UTC midnight, so no time zone and no clock change moves one.

const dayLength = 86_400_000

const monthNames = [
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

/** Today on this machine's calendar, or the day that ORVEL_TODAY fixes. */
export function todayIso(): string {
  const fixed = fixedToday()
  if (fixed !== null) return fixed
  const now = new Date()
  return `${now.getFullYear()}-${twoDigits(now.getMonth() + 1)}-${twoDigits(now.getDate())}`
}

/** The present moment, for ages in milliseconds; local noon of the day that ORVEL_TODAY fixes. */
export function todayDate(): Date {
  const fixed = fixedToday()
  if (fixed === null) return new Date()
  return new Date(Number(fixed.slice(0, 4)), monthNumber(fixed) - 1, dayOfMonth(fixed), 12)
}

/** The month that today lies in. */
export function currentMonth(): string {
  return monthOf(todayIso())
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
  return new Date(Date.UTC(Number(month.slice(0, 4)), monthNumber(month), 0)).getUTCDate()
}

/** The day as YYYY-MM-DD, or null when there is no such day. */
export function calendarDate(year: number, month: number, day: number): string | null {
  if (![year, month, day].every(Number.isInteger) || year < 0 || month < 1 || month > 12) return null
  const monthText = `${String(year).padStart(4, '0')}-${twoDigits(month)}`
  if (day < 1 || day > daysInMonth(monthText)) return null
  return `${monthText}-${twoDigits(day)}`
}

/** The last day of a month. */
export function monthEnd(month: string): string {
  return `${month}-${twoDigits(daysInMonth(month))}`
}

/** Where figures "to date" end: today while the month runs, else the month's last day. */
export function monthEndOrToday(month: string, today: string = todayIso()): string {
  const end = monthEnd(month)
  return monthStart(month) <= today && today < end ? today : end
}

/** The month `count` months later, or earlier for a negative count. */
export function addMonths(month: string, count: number): string {
  const months = Number(month.slice(0, 4)) * 12 + monthNumber(month) - 1 + count
  return `${Math.floor(months / 12)}-${twoDigits((months % 12) + 1)}`
}

/** The day `count` days later, or earlier for a negative count. */
export function addDays(day: string, count: number): string {
  return new Date(Date.parse(day) + count * dayLength).toISOString().slice(0, 10)
}

/** Whole days from the first day to the second; negative when the second is earlier. */
export function daysBetween(first: string, second: string): number {
  return Math.round((Date.parse(second) - Date.parse(first)) / dayLength)
}

/** Whole days from a day or time text until today. */
export function daysSince(time: string, today: string = todayIso()): number {
  return daysBetween(time.slice(0, 10), today.slice(0, 10))
}

/** The day's number within its month. */
export function dayOfMonth(day: string): number {
  return Number(day.slice(8, 10))
}

/** A month in English, "January 2026"; the window writes its months in the person's own language. */
export function formatMonthLabel(
  month: string,
  { short = false, withYear = true }: { short?: boolean; withYear?: boolean } = {},
): string {
  const fullName = monthNames[monthNumber(month) - 1]
  const name = fullName === undefined ? month : short ? fullName.slice(0, 3) : fullName
  return withYear ? `${name} ${month.slice(0, 4)}` : name
}

function fixedToday(): string | null {
  const text = process.env.ORVEL_TODAY
  return text !== undefined && /^\d{4}-\d{2}-\d{2}$/.test(text) ? text : null
}

function monthNumber(month: string): number {
  return Number(month.slice(5, 7))
}

function twoDigits(number: number): string {
  return String(number).padStart(2, '0')
}
