import { daysBetween, isDay, localDay, monthEnd, monthOf, monthStart, sameDayIn } from '../../bridge/days.ts'

/** Today on this machine's calendar, or the day that ORVEL_TODAY fixes. */
export function todayIso(): string {
  return fixedToday() ?? localDay(new Date())
}

/**
 * Looks anew for the machine's time zone, which changes as a person travels. Node.js keeps the one it found at its start,
 * in each thread, until this variable is touched.
 */
export function followTimeZone(): void {
  if (process.env.TZ === undefined) delete process.env.TZ
}

/** The present moment, for ages in milliseconds; local noon of the day that ORVEL_TODAY fixes. */
export function todayDate(): Date {
  const fixed = fixedToday()
  return fixed === null ? new Date() : new Date(`${fixed}T12:00`)
}

/** The month that today lies in. */
export function currentMonth(): string {
  return monthOf(todayIso())
}

/** Where figures "to date" end: today while the month runs, else the month's last day. */
export function monthEndOrToday(month: string, today: string = todayIso()): string {
  const end = monthEnd(month)
  return monthStart(month) <= today && today < end ? today : end
}

/** The last day of another month that counts beside a month: the same day while one of the two runs, else its end. */
export function lastDayBeside(month: string, other: string, today: string = todayIso()): string {
  return [month, other].includes(monthOf(today)) ? sameDayIn(other, today) : monthEnd(other)
}

/** Whole days from a day or time text until today. */
export function daysSince(time: string, today: string = todayIso()): number {
  return daysBetween(time.slice(0, 10), today.slice(0, 10))
}

function fixedToday(): string | null {
  const text = process.env.ORVEL_TODAY
  return isDay(text) ? text : null
}
