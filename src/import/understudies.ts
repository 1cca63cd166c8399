/*
 * Looks among the columns that are neither mapped nor known by their header for ones that could
 * have served as the date or the amounts, and returns at most one note for each. The candidates
 * are picked once and handed to both searches. Dates rely on what was already found out in
 * `otherDates`, while amounts are parsed again here, alone and in pairs, and compared row by row
 * with the amounts that were read. Nothing is changed.
 */
import { headerSenses } from '../budget/names/header-meanings.ts'
import type { CheckedRow } from './import-records.ts'
import type { OtherDates } from './other-dates.ts'
import { type CheckedTable, columnName, readNote } from './reading-notes.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { isDateLike } from './table/cell-dates.ts'
import { allColumns, cellAt, countWhere, moneyColumns, mostly } from './table/column-cells.ts'
import type { TableAnalysis } from './table/table-records.ts'

/**
 * The notes on columns under names that nobody knows, which hold dates or amounts as well as those that are used.
 * `balancesAgree` says that the running balance proves the amounts.
 */
export function findUnderstudies(
  table: CheckedTable,
  otherDates: readonly OtherDates[],
  balancesAgree: boolean,
): string[] {
  const candidates = unknownColumns(table)
  const notes = [
    dateUnderstudy(table, otherDates, candidates),
    balancesAgree ? null : amountUnderstudy(table, candidates),
  ]
  return notes.filter((note) => note !== null)
}

function unknownColumns({ headers, analysis, rows }: CheckedTable): number[] {
  const mapped = new Set(Object.values(analysis.mapping))
  const cells = rows.map((row) => row.cells)
  return allColumns(headers, cells).filter((column) => {
    const header = headers[column]?.trim() ?? ''
    return !mapped.has(column) && headerSenses(header).length === 0
  })
}

function dateUnderstudy(
  { headers, analysis, rows }: CheckedTable,
  otherDates: readonly OtherDates[],
  candidates: readonly number[],
): string | null {
  // In a table of 10 rows, 8 days are enough. A single row cannot vary, so there `varies` is not
  // asked for.
  const other = otherDates.find(
    ({ column, days, varies }) =>
      candidates.includes(column) && days >= 0.8 * rows.length && (varies || rows.length < 2),
  )
  if (!other) return null
  const used = columnName(headers, analysis.mapping.date)
  return readNote('understudyDates', { used, other: columnName(headers, other.column) })
}

// Each pair of columns reads every row once more; a table with more spare columns than this is no bank's.
const maxPairedColumns = 12

function amountUnderstudy(table: CheckedTable, candidates: readonly number[]): string | null {
  const { headers, analysis, rows } = table
  const used = moneyColumns(analysis.mapping)
  if (used.length === 0) return null
  const sample = rows.slice(0, 200)
  // A column without any amount in the first 200 rows is dropped here, which keeps the full
  // reading below to few columns.
  const filled = candidates.filter((column) =>
    columnAmounts(sample, column, analysis.decimal).some((value) => value !== null),
  )
  const values = new Map(filled.map((column) => [column, columnAmounts(rows, column, analysis.decimal)]))
  const paired = filled.slice(0, maxPairedColumns)
  // Single columns come before pairs, so a pair is named only where no column will do alone.
  // Twelve columns give 66 pairs.
  const readers = [
    ...filled.map((column) => [column]),
    ...paired.flatMap((first, at) => paired.slice(at + 1).map((second) => [first, second])),
  ]
  const other = readers.find((columns) => {
    const read = joinAmounts(columns.map((column) => values.get(column)!))
    return standsInForAmounts(read, rows) && !isRunningBalance(read, rows)
  })
  if (!other) return null
  const names = (columns: readonly number[]) =>
    columns.map((column) => columnName(headers, column)).join(' / ')
  return readNote('understudyAmounts', { used: names(used), other: names(other) })
}

/**
 * Has one entry for each row, in the order of the rows; null stands for no amount.
 */
type Amounts = readonly (number | null)[]

function columnAmounts(
  rows: readonly CheckedRow[],
  column: number,
  decimal: TableAnalysis['decimal'],
): Amounts {
  return rows.map(({ cells }) => {
    const cell = cellAt(cells, column)
    const amount = parseAmount(cell, decimal)
    // Some dates parse as numbers too, and a column of them must not pass for amounts.
    return amount === null || isDateLike(cell) ? null : amount
  })
}

/** One column as it stands; of two the one that holds something, where just one of them does. */
function joinAmounts([first, second]: readonly Amounts[]): Amounts {
  if (!second) return first
  return first.map((value, at) => {
    const other = second[at]
    // Zero counts as empty here: 0 and 50 give 50, 20 and 50 give null, and so do two zeros.
    return value && other ? null : value || other || null
  })
}

/** Whether the values are the amounts of the rows, but not everywhere, or the amounts in another currency. */
function standsInForAmounts(values: Amounts, rows: readonly CheckedRow[]): boolean {
  if (!mostly(values, 0.8, (value) => value !== null)) return false
  // Signs are dropped, since a column may write spending as positive. Rows with null or zero are
  // left out.
  const pairs = values.flatMap((value, at) =>
    value ? { size: Math.abs(value), amount: Math.abs(rows[at].row.amount) } : [],
  )
  const equal = countWhere(pairs, ({ size, amount }) => Math.abs(size - amount) <= 0.005)
  // Of 10 pairs, 5 to 9 equal ones count. With all 10 equal the column is a mere copy, and the
  // rate of 1 rules it out below.
  if (equal >= pairs.length / 2 && equal < pairs.length) return true
  if (pairs.length < 2) return false
  const rate = pairs[0].size / pairs[0].amount
  const hasOneRate = pairs.every(({ size, amount }) => Math.abs(size / amount - rate) <= 0.005 * rate)
  return hasOneRate && Math.abs(rate - 1) > 0.005
}

function isRunningBalance(values: Amounts, rows: readonly CheckedRow[]): boolean {
  let [steps, moved] = [0, 0]
  for (let at = 1; at < values.length; at++) {
    const [before, after] = [values[at - 1], values[at]]
    if (before === null || after === null) continue
    steps++
    const change = Math.abs(after - before)
    // Either neighbour may hold the amount, as files run oldest or newest first. Balances of 100,
    // 70 and 90 beside amounts of -30 and 20 in the last two rows make two steps, both matched.
    if ([rows[at - 1], rows[at]].some(({ row }) => Math.abs(change - Math.abs(row.amount)) <= 0.005)) moved++
  }
  return steps >= 2 && moved >= 0.6 * steps
}
