import { isSameAmount } from '../../budget/money/money-format.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import type { Worksheet } from '../../budget/query/worksheet.ts'

/** Whether a worksheet comes to anything: nobody is offered an empty answer. */
export function worksheetHasFigures(worksheet: Worksheet, runQuery: RunQuery): boolean {
  const answer = runQuery(worksheet)
  if (answer.error !== undefined) return false
  const { empty, otherKind, against } = answer.result
  return !(empty || otherKind) || !isSameAmount(against?.total ?? 0, 0)
}
