import { isAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { countWhere, sampleRows } from './column-cells.ts'
import { isTransaction } from './header-row.ts'

/**
 * Adds to each transaction of a table, its header first, the texts that stand on lines of their own below it: some banks
 * write only "DEBIT PURCHASE" beside the day, and the shop below. `linesAbove` stand above the table; `blankLines` takes
 * the joined ones, so that those behind them keep their numbers.
 */
export function joinTextsBelow(rows: string[][], linesAbove: number, blankLines: number[]): void {
  const sample = sampleRows(rows)
  const continued = sample.filter((row, at) => isTransaction(row) && goesOn(row, sample[at + 1])).length
  if (continued < 2 || continued < countWhere(sample, isTransaction) / 2) return
  let kept = 1
  for (const row of rows.slice(1)) {
    const transaction = rows[kept - 1]
    if (kept > 1 && isTransaction(transaction) && goesOn(transaction, row)) {
      for (const [col, cell] of row.entries()) {
        if (cell.trim() !== '') transaction[col] = `${transaction[col].trim()} ${cell.trim()}`
      }
      blankLines.push(linesAbove + kept)
    } else rows[kept++] = row
  }
  rows.length = kept
}

/** Whether a row holds nothing but texts that stand below those of a transaction. */
function goesOn(transaction: readonly string[], row: readonly string[] = []): boolean {
  const filled = [...row.keys()].filter((col) => row[col].trim() !== '')
  return filled.length > 0 && filled.every((col) => isText(transaction[col] ?? '') && !isAmount(row[col]))
}

function isText(cell: string): boolean {
  return /\p{L}{2}/u.test(cell) && !isDateLike(cell) && !isAmount(cell)
}
