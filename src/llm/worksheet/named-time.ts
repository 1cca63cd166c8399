import type { PlanContext } from '../../payloads/plan-context.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { type PeriodReading, readPeriod } from '../reader/period.ts'
import type { PeriodContext } from '../reader/time-names.ts'

/** The time that a text as it was typed tells, or the month on screen. */
export function timeIn(text: string, plan: PeriodContext): PeriodReading {
  return readPeriod(normalizeDateWords(text.toLowerCase()), plan)
}

/** Whether a text tells a time: a day, a month, a year, or all of it. */
export function namesTime(text: string, plan: PlanContext): boolean {
  return timeIn(text, plan).explicit
}
