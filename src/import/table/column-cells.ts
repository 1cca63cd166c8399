import type { ColumnMapping } from './table-records.ts'

/** The first rows under the header: what most tests of a column look at. */
export function sampleRows(rows: readonly string[][], count = 200): string[][] {
  return rows.slice(1, count + 1)
}

/** A cell without the blanks around it; empty where the row is too short or the column is -1. */
export function cellAt(row: readonly string[], col: number): string {
  // Most fields have no column, and looking for item -1 of an array is slow.
  return col < 0 ? '' : (row[col]?.trim() ?? '')
}

/** The cells of a column that hold something. */
export function filledCells(rows: readonly string[][], col: number): string[] {
  return rows.map((row) => cellAt(row, col)).filter((cell) => cell !== '')
}

/** Every column of a table, from the left. Rows can be wider than their header. */
export function allColumns(headers: readonly string[], rows: readonly string[][]): number[] {
  let width = headers.length
  for (const row of rows) width = Math.max(width, row.length)
  return Array.from({ length: width }, (_, col) => col)
}

/** The columns that hold money. */
export function moneyColumns({ amount, debit, credit }: ColumnMapping): number[] {
  return [amount, debit, credit].filter((col) => col >= 0)
}

/** The number of items that pass a test. */
export function countWhere<Item>(items: readonly Item[], test: (item: Item) => boolean): number {
  let count = 0
  for (const item of items) if (test(item)) count++
  return count
}

/** Whether at least this share of the items pass a test. Of no items, none do. */
export function mostly<Item>(items: readonly Item[], share: number, test: (item: Item) => boolean): boolean {
  return items.length > 0 && countWhere(items, test) >= share * items.length
}
