/*
 * Goes through the rows above a table's header and lists those that pass for a transaction, with a
 * reason and their text. A row has to fit in width and hold a word, a date and an amount, and must
 * not read as a summary line.
 */
import { readingTexts } from './reading-texts.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { isDateLike, parseDate } from './table/cell-dates.ts'
import { countWhere } from './table/column-cells.ts'
import { summaryLineKind } from './table/summary-lines.ts'
import type { TableAnalysis, TableRead } from './table/table-records.ts'
import { listLine, type TableRows } from './table-rows.ts'

/** Lists the rows above the header that look like transactions: the header may not be where it was taken to be. */
export function listRowsAboveTable(
  table: TableRead,
  analysis: TableAnalysis,
  rows: Pick<TableRows, 'leftOut' | 'rejected'>,
): void {
  if (table.headerless) return
  for (const [at, cells] of table.above.entries()) {
    if (looksLikeTransaction(cells, table.rows[0].length, analysis)) {
      const text = cells.join(table.delimiter)
      listLine(rows, table, { line: at + 1, reason: readingTexts().aboveHeader, text })
    }
  }
}

function looksLikeTransaction(
  row: readonly string[],
  headerWidth: number,
  { dayFirst, decimal }: TableAnalysis,
): boolean {
  const cells = row.map((cell) => cell.trim()).filter((cell) => cell !== '')
  // Blank cells count towards the width but not towards the three filled ones: under 6 columns a
  // row needs 4 cells, as 0.6 × 6 is 3.6.
  if (cells.length < 3 || row.length < 0.6 * headerWidth) return false
  const words = cells.filter((cell) => /\p{L}/u.test(cell))
  return (
    summaryLineKind(words.join(' ')) === null &&
    words.some((cell) => /\p{L}{3}/u.test(cell)) &&
    countWhere(cells, (cell) => isDateLike(cell) && parseDate(cell, dayFirst) !== null) > 0 &&
    countWhere(cells, isAmount) > 0
  )

  function isAmount(cell: string): boolean {
    // A bare 1250 could be a reference number, so decimals or a leading minus or bracket are
    // required: 12.50 and -1250 pass.
    const looksWritten = /[.,]\d{1,2}$|^[-−(]/.test(cell) && /\d/.test(cell)
    // A date such as 03.04.24 also ends like an amount, so one cell must not count as both.
    return looksWritten && !isDateLike(cell) && parseAmount(cell, decimal) !== null
  }
}
