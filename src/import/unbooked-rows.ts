import type { CheckedRow } from './import-records.ts'
import { saysPending, statusOf, titlesPendingList } from './status-words.ts'
import { cellAt } from './table/column-cells.ts'
import { olderReadingMode } from './table/older-reading.ts'
import type { ColumnMapping, TableAnalysis } from './table/table-records.ts'

/** Whether the file says that the row is not booked yet. In a name such a word says nothing. */
export function isPendingRow(row: readonly string[], { mapping, nameCols, parties }: TableAnalysis): boolean {
  if (mapping.pending >= 0) return saysPending(cellAt(row, mapping.pending))
  const isName = (column: number) =>
    column === mapping.description ||
    column === mapping.merchant ||
    column === mapping.account ||
    column === parties?.payer ||
    column === parties?.payee ||
    nameCols.includes(column)
  return statusOf(cellAt(row, mapping.status)) === 'pending' || hasPendingWord(row, mapping, isName)
}

/** Whether any text of the row has a word for what is not booked yet. */
export function mentionsPending(row: readonly string[], mapping: ColumnMapping): boolean {
  return hasPendingWord(row, mapping, () => false)
}

function hasPendingWord(
  row: readonly string[],
  { amount, debit, credit, date }: ColumnMapping,
  isName: (column: number) => boolean,
): boolean {
  return row.some(
    (cell, column) =>
      column !== amount &&
      column !== debit &&
      column !== credit &&
      column !== date &&
      !isName(column) &&
      saysPending(cell),
  )
}

/** Marks the rows of a list of what is not booked yet, where none of them says so itself. */
export function markListedRows(rows: readonly CheckedRow[], { mapping }: TableAnalysis): void {
  if (rows.some(({ row }) => row.pending)) return
  for (const { row, cells } of rows) {
    row.pending = statusOf(cellAt(cells, mapping.status)) !== 'booked'
  }
}

/** Whether the titles of a file say that it lists what is not booked yet. */
export function isPendingList(fileTitle = '', heading = '', sheetTitle = ''): boolean {
  if (olderReadingMode()) return false
  const headingLines = heading
    .split('\n')
    .filter((line) => !/\d/.test(line) && line.trim().split(/\s+/).length <= 6)
  return [fileTitle.replace(/\.[a-z\d]{1,5}$/i, ''), sheetTitle, ...headingLines].some(titlesPendingList)
}
