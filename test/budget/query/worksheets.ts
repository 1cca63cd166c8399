import type { Worksheet } from '../../../src/budget/query/worksheet.ts'

/** What was spent in June 2026, but for what is given. */
export function worksheetOf(fields: Partial<Worksheet> = {}): Worksheet {
  return {
    metric: 'spend',
    scope: { kind: 'all' },
    period: { kind: 'month', month: '2026-06' },
    groupBy: 'none',
    compare: 'none',
    aggregate: 'total',
    sort: 'amount',
    limit: 8,
    ...fields,
  }
}
