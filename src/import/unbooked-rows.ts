import type { CheckedRow } from './import-records.ts'
import {
  pendingListExclusions,
  pendingListWords,
  pendingStatusWords,
  pendingWords,
  postedStatusWords,
} from './status-words.ts'
import { cellAt } from './table/column-cells.ts'
import { foldText } from './table/fold-text.ts'
import { olderReadingMode } from './table/older-reading.ts'
import type { ColumnMapping, TableAnalysis } from './table/table-records.ts'

/** Whether the file says that the row is not booked yet. In a name such a word says nothing. */
export function isPendingRow(row: readonly string[], { mapping, nameCols, parties }: TableAnalysis): boolean {
  if (mapping.pending >= 0) return pendingWords.test(cellAt(row, mapping.pending))
  const isName = (column: number) =>
    column === mapping.description ||
    column === mapping.merchant ||
    column === mapping.account ||
    column === parties?.payer ||
    column === parties?.payee ||
    nameCols.includes(column)
  return statusSaysPending(row, mapping) || hasPendingWord(row, mapping, isName)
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
      pendingWords.test(cell),
  )
}

/** Marks the rows of a list of what is not booked yet, where none of them says so itself. */
export function markListedRows(rows: readonly CheckedRow[], { mapping }: TableAnalysis): void {
  if (rows.some(({ row }) => row.pending)) return
  for (const { row, cells } of rows) {
    row.pending = !postedStatusWords.has(foldText(cellAt(cells, mapping.status)))
  }
}

/** Whether the status of the row is one of a transaction that is still on its way. */
function statusSaysPending(row: readonly string[], mapping: ColumnMapping): boolean {
  const status = foldText(cellAt(row, mapping.status))
  return status !== '' && pendingStatusWords.test(status)
}

/** Whether the titles of a file say that it lists what is not booked yet. */
export function isPendingList(fileTitle = '', heading = '', sheetTitle = ''): boolean {
  if (olderReadingMode()) return false
  const headingLines = heading
    .split('\n')
    .filter((line) => !/\d/.test(line) && line.trim().split(/\s+/).length <= 6)
  return [fileTitle.replace(/\.[a-z\d]{1,5}$/i, ''), sheetTitle, ...headingLines].some(saysPendingList)
}

function saysPendingList(title: string): boolean {
  const words = foldText(title)
    .replace(/\P{L}+/gu, ' ')
    .trim()
  return pendingListWords.test(words) && !pendingListExclusions.test(words)
}
