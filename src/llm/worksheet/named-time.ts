import type { PlanContext } from '../../payloads/plan-context.ts'
import { saysAllTime } from '../reader/all-time.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { readPeriod } from '../reader/period.ts'

/** Whether a text tells a time: a day, a month, a year. */
export function namesTime(text: string, plan: PlanContext): boolean {
  return readPeriod(normalizeDateWords(text.toLowerCase()), plan).explicit
}

/** The same, or that all time is meant. */
export function namesPeriod(text: string, plan: PlanContext): boolean {
  return namesTime(text, plan) || saysAllTime(normalizeDateWords(text.toLowerCase()))
}
