import { pendingListExclusions, pendingListWords, pendingStatusWords, pendingWords } from './status-words.ts'
import { cellAt } from './table/column-cells.ts'
import { foldText } from './table/fold-text.ts'
import { olderReadingMode } from './table/older-reading.ts'
import type { ColumnMapping } from './table/table-records.ts'

/** Whether some cell of the row says that it is not booked yet. */
export function rowHasPendingWord(row: readonly string[], mapping: ColumnMapping): boolean {
  const { amount, debit, credit, date } = mapping
  return row.some(
    (cell, column) =>
      column !== amount &&
      column !== debit &&
      column !== credit &&
      column !== date &&
      /\p{L}/u.test(cell) &&
      pendingWords.test(cell),
  )
}

/** Whether the status of the row is one of a transaction that is still on its way. */
export function statusSaysPending(row: readonly string[], mapping: ColumnMapping): boolean {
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
