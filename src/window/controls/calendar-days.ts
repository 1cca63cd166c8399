import { addDays, isDay, monthStart, weekdayOf } from '../../bridge/days.ts'
import { dayLabel } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'

/** The six weeks that a calendar shows of a month, from the Sunday on or before its first day. */
export function calendarWeeks(month: string): string[][] {
  const first = monthStart(month)
  const sunday = addDays(first, -weekdayOf(first))
  return Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, day) => addDays(sunday, week * 7 + day)),
  )
}

/** "Mar 1, 2026", and nothing for what is no day. */
export function fullDayLabel(day: string): string {
  if (!isDay(day)) return ''
  return fillTemplate(uiTexts.common.datePicker.fullDay, { day: dayLabel(day), year: day.slice(0, 4) })
}
