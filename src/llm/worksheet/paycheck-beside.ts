import { addDays, daysBetween } from '../../bridge/days.ts'
import { onDay, onlyDayOf } from '../../budget/query/periods.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { type Period, type Worksheet, withAllRows, withoutComparison } from '../../budget/query/worksheet.ts'
import { answeredRows } from './answered-rows.ts'
import { isPartOfPay } from './asked-kinds.ts'
import { toldRow } from './told-part.ts'

/**
 * The days of a paycheck that was told and of the one to set beside it: "is that more than last year?" Of a time it is the
 * newest; a day has none mostly, and means the one around it.
 */
export function paycheckBeside(
  worksheet: Worksheet,
  other: Period,
  runQuery: RunQuery,
): { period: Period; compareWith: Period } | null {
  const row = isPartOfPay(worksheet.rows) ? toldRow(worksheet, runQuery) : null
  if (!row) return null
  const day = onlyDayOf(other)
  const period: Period = day
    ? { kind: 'range', from: addDays(day, -around), to: addDays(day, around) }
    : other
  const all: Worksheet = { ...withAllRows(withoutComparison(worksheet)), period }
  const days = answeredRows(all, runQuery).flatMap(({ label }) => /^\d{4}-\d\d-\d\d/.exec(label)?.[0] ?? [])
  const [found] = day
    ? days.toSorted((one, next) => Math.abs(daysBetween(one, day)) - Math.abs(daysBetween(next, day)))
    : days.toSorted().reverse()
  return found ? { period: onDay(row.day), compareWith: onDay(found) } : null
}

const around = 45
