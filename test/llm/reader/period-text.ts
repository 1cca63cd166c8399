import type { Period } from '../../../src/budget/query/worksheet.ts'

/** A period in a few letters, so that a test can be a table. */
export function periodText(period: Period): string {
  if (period.kind === 'month') return period.month
  return period.kind === 'all' ? 'all' : `${period.from}..${period.to}`
}
