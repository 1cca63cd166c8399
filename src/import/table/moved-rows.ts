import { cellAt, filledCells, sampleRows } from './column-cells.ts'
import { normalizeHeader } from './fold-text.ts'
import { isBudgetFlag, isMoveFlag } from './sign-flags.ts'
import type { MappedTable, SignFlag } from './table-records.ts'

type Row = readonly string[]

/**
 * The rows that a table marks as moves between accounts of the person's own: budgets say so beside what was earned and
 * what was spent, or in a column for nothing else.
 */
export function movedRows({ headers, rows, mapping }: MappedTable, flag: SignFlag): ReadonlySet<Row> {
  const sample = sampleRows(rows)
  // Beside "purchase" and "direct debit" a transfer can be wages.
  const budgetCol = [flag.col, mapping.type].find((col) => {
    const cells = filledCells(sample, col)
    return cells.some(isBudgetFlag) && cells.every((cell) => isBudgetFlag(cell) || isMoveFlag(cell, true))
  })
  const transferCol = headers.findIndex(
    (header, col) =>
      transferHeaders.includes(normalizeHeader(header)) &&
      filledCells(sample, col).every((cell) => answers.has(cell.toLowerCase())),
  )
  const isMove = (row: Row) =>
    isMoveFlag(cellAt(row, budgetCol ?? flag.col), budgetCol !== undefined) ||
    answers.get(cellAt(row, transferCol).toLowerCase()) === true
  return new Set(rows.slice(1).filter(isMove))
}

const transferHeaders = ['transfer', 'is transfer', '振替']
const answers = new Map([
  ...['1', 'true', 'yes', 'y'].map((word) => [word, true] as const),
  ...['0', 'false', 'no', 'n'].map((word) => [word, false] as const),
])
