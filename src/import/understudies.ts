import type { CheckedRow } from './import-records.ts'
import type { OtherDates } from './other-dates.ts'
import { type CheckedTable, columnName, readNote } from './reading-notes.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { isDateLike } from './table/cell-dates.ts'
import { allColumns, cellAt, moneyColumns } from './table/column-cells.ts'
import { scoreHeader } from './table/header-scores.ts'
import { headerWordGroups } from './table/header-words.ts'
import { isBalanceHeader } from './table/spare-columns.ts'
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
  return [
    ...dateUnderstudy(table, otherDates, candidates),
    ...(balancesAgree ? [] : amountUnderstudy(table, candidates)),
  ]
}

function unknownColumns({ headers, analysis, rows }: CheckedTable): number[] {
  const mapped = new Set(Object.values(analysis.mapping))
  const cells = rows.map((row) => row.cells)
  return allColumns(headers, cells).filter((column) => {
    const header = headers[column]?.trim() ?? ''
    return !mapped.has(column) && !isBalanceHeader(header) && !isKnownHeader(header)
  })
}

function isKnownHeader(header: string): boolean {
  return (
    header !== '' &&
    headerWordGroups.some((group) => group.some(({ field }) => scoreHeader(header, field) > 0))
  )
}

function dateUnderstudy(
  { headers, analysis, rows }: CheckedTable,
  otherDates: readonly OtherDates[],
  candidates: readonly number[],
): string[] {
  const other = otherDates.find(
    ({ column, days, varies }) =>
      candidates.includes(column) && days >= 0.8 * rows.length && (varies || rows.length < 2),
  )
  if (!other) return []
  const used = columnName(headers, analysis.mapping.date)
  return [readNote('understudyDates', { used, other: columnName(headers, other.column) })]
}

// Each pair of columns reads every row once more; a table with more spare columns than this is no bank's.
const maxPairedColumns = 12

function amountUnderstudy(table: CheckedTable, candidates: readonly number[]): string[] {
  const { headers, analysis, rows } = table
  const used = moneyColumns(analysis.mapping)
  if (used.length === 0) return []
  const sample = rows.slice(0, 200)
  const filled = candidates.filter((column) =>
    columnAmounts(sample, column, analysis.decimal).some((value) => value !== null),
  )
  const values = new Map(filled.map((column) => [column, columnAmounts(rows, column, analysis.decimal)]))
  const paired = filled.slice(0, maxPairedColumns)
  const readers = [
    ...filled.map((column) => [column]),
    ...paired.flatMap((first, at) => paired.slice(at + 1).map((second) => [first, second])),
  ]
  const other = readers.find((columns) => {
    const read = joinAmounts(columns.map((column) => values.get(column)!))
    return standsInForAmounts(read, rows) && !isRunningBalance(read, rows)
  })
  if (!other) return []
  const names = (columns: readonly number[]) =>
    columns.map((column) => columnName(headers, column)).join(' / ')
  return [readNote('understudyAmounts', { used: names(used), other: names(other) })]
}

type Amounts = readonly (number | null)[]

function columnAmounts(
  rows: readonly CheckedRow[],
  column: number,
  decimal: TableAnalysis['decimal'],
): Amounts {
  return rows.map(({ cells }) => {
    const cell = cellAt(cells, column)
    const amount = parseAmount(cell, decimal)
    return amount === null || isDateLike(cell) ? null : amount
  })
}

/** Of two columns the one that holds something, where just one of them does. */
function joinAmounts([first, second]: readonly Amounts[]): Amounts {
  if (!second) return first
  return first.map((value, at) => (value && second[at] ? null : value || second[at] || null))
}

/** Whether the values are the amounts of the rows, but not everywhere, or the amounts in another currency. */
function standsInForAmounts(values: Amounts, rows: readonly CheckedRow[]): boolean {
  let [read, compared, equal, rate, hasOneRate] = [0, 0, 0, 0, true]
  for (const [at, value] of values.entries()) {
    if (value === null) continue
    read++
    const [size, amount] = [Math.abs(value), Math.abs(rows[at].row.amount)]
    if (size === 0 || amount === 0) continue
    compared++
    if (Math.abs(size - amount) <= 0.005) equal++
    rate ||= size / amount
    if (Math.abs(size / amount - rate) > 0.005 * rate) hasOneRate = false
  }
  if (read < 0.8 * rows.length || compared === 0) return false
  const isSameWithExceptions = equal >= compared / 2 && equal < compared
  return isSameWithExceptions || (compared >= 2 && hasOneRate && Math.abs(rate - 1) > 0.005)
}

function isRunningBalance(values: Amounts, rows: readonly CheckedRow[]): boolean {
  let [steps, moved] = [0, 0]
  for (let at = 1; at < values.length; at++) {
    const [before, after] = [values[at - 1], values[at]]
    if (before === null || after === null) continue
    steps++
    const change = Math.abs(after - before)
    if ([rows[at - 1], rows[at]].some(({ row }) => Math.abs(change - Math.abs(row.amount)) <= 0.005)) moved++
  }
  return steps >= 2 && moved >= 0.6 * steps
}
