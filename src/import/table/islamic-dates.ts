import { addDays, calendarDate } from '../../bridge/days.ts'

const calendar = new Intl.DateTimeFormat('en-u-ca-islamic-umalqura-nu-latn', {
  ...({ year: 'numeric', month: 'numeric', day: 'numeric' } as const),
  timeZone: 'UTC',
})

/** The day as YYYY-MM-DD of a date in the calendar of Saudi Arabia; null when there is no such day. */
export function islamicDate(year: number, month: number, day: number): string | null {
  if (calendarDate(2000, month, Math.min(day, 29)) === null || day > 30) return null
  // Its years have 354 or 355 days and begin with July 16, 622; the sum is a day or two off.
  const days = Math.floor((year - 1) * 354.367 + (month - 1) * 29.53 + day)
  const near = addDays('0622-07-18', days)
  return [0, -1, 1, -2, 2, -3, 3].map((off) => addDays(near, off)).find(isThatDay) ?? null

  function isThatDay(date: string): boolean {
    const parts = calendar.formatToParts(new Date(date))
    const numberOf = (type: string) => Number(parts.find((part) => part.type === type)?.value)
    return numberOf('year') === year && numberOf('month') === month && numberOf('day') === day
  }
}
