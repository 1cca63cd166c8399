import { dayLabel } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'

// Days are moved from UTC midnight to UTC midnight, so no clock change skips one.
const dayLength = 86_400_000

/** The six weeks that a calendar shows of a month, from the Sunday on or before its first day. */
export function calendarWeeks(month: string): string[][] {
  const first = `${month}-01`
  const sunday = moveDay(first, -new Date(first).getUTCDay())
  return Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, day) => moveDay(sunday, week * 7 + day)),
  )
}

/** The day so many days later, or earlier. */
export function moveDay(day: string, days: number): string {
  return new Date(Date.parse(day) + days * dayLength).toISOString().slice(0, 10)
}

/** The month so many months later, or earlier. */
export function moveMonth(month: string, months: number): string {
  const first = new Date(month)
  first.setUTCMonth(first.getUTCMonth() + months)
  return first.toISOString().slice(0, 7)
}

/** Whether a text is a day of the calendar, written YYYY-MM-DD. */
export function isDay(text: string): boolean {
  return /^\d{4}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text))
}

/** "Mar 1, 2026", and nothing for what is no day. */
export function fullDayLabel(day: string): string {
  if (!isDay(day)) return ''
  return fillTemplate(uiTexts.common.datePicker.fullDay, { day: dayLabel(day), year: day.slice(0, 4) })
}
