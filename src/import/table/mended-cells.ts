import { isAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { allColumns, cellAt, countWhere, filledCells, mostly, sampleRows } from './column-cells.ts'

/**
 * Makes the cells of a table, its header first, say what its bank left to the eye: a dash for no amount, and a day that
 * stands only beside the first of its transactions.
 */
export function mendCells(rows: string[][]): void {
  const sample = sampleRows(rows)
  for (const col of allColumns([], sample)) blankDashes(rows, sample, col)
  carryDays(rows, sample)
}

const dash = /^\s*[-–—]\s*$/

/** A dash among numbers stands for none. Beside a plus it is a sign. */
function blankDashes(rows: string[][], sample: readonly string[][], col: number): void {
  if (!sample.some((row) => dash.test(row[col] ?? ''))) return
  if (!filledCells(sample, col).some(isAmount)) return
  for (const row of rows) if (dash.test(row[col] ?? '')) row[col] = ''
}

// Fewer rows without a day are totals.
const fewRows = 3

function carryDays(rows: string[][], sample: readonly string[][]): void {
  const dayless = countWhere(sample, lacksDay)
  if (dayless < fewRows || dayless < 0.3 * sample.length) return
  // What stands below the last day is what the bank adds to its table: limits, balances and totals.
  const hasDay = (row: readonly string[]) => row.some(isDateLike)
  const dated = sample.slice(sample.findIndex(hasDay), sample.findLastIndex(hasDay))
  if (!dated.some(lacksDay)) return
  const col = allColumns([], sample).find((each) => mostly(filledCells(sample, each), 0.9, isDateLike))
  if (col === undefined) return
  let day = ''
  for (const row of rows.slice(1)) {
    if (isDateLike(cellAt(row, col))) day = row[col]
    else if (lacksDay(row) && cellAt(row, col) === '') row[col] = day
  }
}

/** Whether a row has a text and an amount like any transaction, but no date. */
function lacksDay(row: readonly string[]): boolean {
  return !row.some(isDateLike) && row.some(isAmount) && row.some((cell) => /\p{L}{2}/u.test(cell))
}
