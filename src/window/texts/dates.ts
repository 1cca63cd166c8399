import { isDay } from '../../bridge/days.ts'
import { fillTemplate } from './templates.ts'
import { currentUiLanguage, uiTexts } from './ui-language.ts'

/** "March 2026", or "Mar 2026" when short, as the window's language writes it. */
export function uiMonthLabel(month: string, short = false): string {
  return writeMonth(month, currentUiLanguage(), { month: short ? 'short' : 'long', year: 'numeric' })
}

/** "March", or "Mar" when short, as the window's language writes it. */
export function uiMonthName(month: string, short = false): string {
  return writeMonth(month, currentUiLanguage(), { month: short ? 'short' : 'long' })
}

/** "March 2026" in whatever language the window is: for questions to the chat, which is asked in English. */
export function englishMonthLabel(month: string): string {
  return writeMonth(month, 'en', { month: 'long', year: 'numeric' })
}

/** "Mar 1", for a day or a moment that begins with one. */
export function dayLabel(day: string): string {
  const date = new Date(`${day.slice(0, 10)}T00:00Z`)
  if (Number.isNaN(date.getTime())) return day
  return dateFormat(currentUiLanguage(), { month: 'short', day: 'numeric' }).format(date)
}

/** "Mar 1, 2026", and nothing for what is no day. */
export function fullDayLabel(day: string): string {
  if (!isDay(day)) return ''
  return fillTemplate(uiTexts.common.datePicker.fullDay, { day: dayLabel(day), year: day.slice(0, 4) })
}

/** The span of the ledger's days, with the year once when it is one. */
export function dateSpanLabel(first: string, last: string): string {
  if (first === last) return fullDayLabel(first)
  const { rangeSameYear, rangeCrossYear } = uiTexts.common.app
  const [year, toYear] = [first.slice(0, 4), last.slice(0, 4)]
  const days = { from: dayLabel(first), to: dayLabel(last) }
  return year === toYear
    ? fillTemplate(rangeSameYear, { ...days, year })
    : fillTemplate(rangeCrossYear, { ...days, fromYear: year, toYear })
}

/** The narrow names of the weekdays, Sunday first. */
export function weekdayInitials(): string[] {
  const format = dateFormat(currentUiLanguage(), { weekday: 'narrow' })
  const sunday = 7
  return Array.from({ length: 7 }, (_, day) => format.format(Date.UTC(2024, 0, sunday + day)))
}

function writeMonth(key: string, language: string, fields: Intl.DateTimeFormatOptions): string {
  const [year, month] = key.split('-').map(Number)
  if (Number.isNaN(year) || !(month >= 1 && month <= 12)) return key
  return dateFormat(language, fields).format(Date.UTC(year, month - 1))
}

// Making a formatter takes far longer than using it, and lists write a date in every row. Dates are read and written
// in UTC: a formatter keeps the time zone it was made in, while its machine may travel.
const dateFormats = new Map<string, Intl.DateTimeFormat>()

function dateFormat(language: string, fields: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = `${language} ${JSON.stringify(fields)}`
  const format = dateFormats.get(key) ?? new Intl.DateTimeFormat(language, { ...fields, timeZone: 'UTC' })
  dateFormats.set(key, format)
  return format
}
