import { addMonths, monthEnd, monthOf, monthStart, sameDayIn } from '../../bridge/days.ts'
import type { Period } from '../../budget/query/worksheet.ts'
import { monthKey } from './month-words.ts'

/** From one day or month to another, both included. */
export type TimeSpan = { unit: 'day' | 'month'; from: string; to: string }

export function days(from: string, to = from): TimeSpan {
  return { unit: 'day', from, to }
}

export function months(from: string, to = from): TimeSpan {
  return { unit: 'month', from, to }
}

export function monthsUpTo(last: string, count: number): TimeSpan {
  return months(addMonths(last, 1 - count), last)
}

export function wholeYear(year: number): TimeSpan {
  return months(monthKey(year, 0), monthKey(year, 11))
}

/** Whether months run from a January to the December of its year. */
export function isWholeYear({ from, to }: Pick<TimeSpan, 'from' | 'to'>): boolean {
  return from.endsWith('-01') && to === `${from.slice(0, 4)}-12`
}

/** The same day so many months later, or earlier for a negative number. */
export function dayMoved(day: string, months: number): string {
  return sameDayIn(addMonths(monthOf(day), months), day)
}

/** The quarter that a month lies in. */
export function quarterOf(month: string): TimeSpan {
  const first = addMonths(month, -((Number(month.slice(5)) - 1) % 3))
  return months(first, addMonths(first, 2))
}

/** From the beginning of one span to the end of another. */
export function joined(first: TimeSpan, last: TimeSpan): TimeSpan {
  if (first.unit === 'month' && last.unit === 'month') return { unit: 'month', from: first.from, to: last.to }
  return { unit: 'day', from: firstDay(first), to: lastDay(last) }
}

/** The first day of a span. */
export function firstDay({ unit, from }: TimeSpan): string {
  return unit === 'day' ? from : monthStart(from)
}

export function lastDay({ unit, to }: TimeSpan): string {
  return unit === 'day' ? to : monthEnd(to)
}

/** A span as a worksheet holds it. */
export function periodOf({ unit, from, to }: TimeSpan): Period {
  if (unit === 'day') return { kind: 'range', from, to }
  return from === to ? { kind: 'month', month: from } : { kind: 'months', from, to }
}

/** The span that a worksheet holds; null for all time. */
export function spanOfPeriod(period: Period): TimeSpan | null {
  if (period.kind === 'all') return null
  if (period.kind === 'month') return months(period.month)
  return period.kind === 'months' ? months(period.from, period.to) : days(period.from, period.to)
}
