import type { ResultRow, RunQuery } from '../../budget/query/query-records.ts'
import { type Worksheet, withAllRows, withoutComparison } from '../../budget/query/worksheet.ts'

/** The rows or groups that a worksheet lists; none where it has no answer. */
export function answeredRows(worksheet: Worksheet, runQuery: RunQuery): readonly ResultRow[] {
  const answer = runQuery(worksheet)
  return answer.error === undefined ? answer.result.rows : []
}

/** The months in which it counts something, the earliest first. */
export function monthsCounted(worksheet: Worksheet, runQuery: RunQuery): string[] {
  const byMonth: Worksheet = { ...withAllRows(withoutComparison(worksheet)), groupBy: 'month' }
  return answeredRows(byMonth, runQuery)
    .flatMap(({ key }) => key ?? [])
    .toSorted()
}
