import { addDays, monthStart, weekdayOf } from '../../bridge/days.ts'

/** The six weeks that a calendar shows of a month, from the Sunday on or before its first day. */
export function calendarWeeks(month: string): string[][] {
  const first = monthStart(month)
  const sunday = addDays(first, -weekdayOf(first))
  return Array.from({ length: 6 }, (_, week) =>
    Array.from({ length: 7 }, (_, day) => addDays(sunday, week * 7 + day)),
  )
}
