import type { CheckedRow } from './import-records.ts'
import { type CheckedTable, columnName, readNote } from './reading-notes.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { isDateLike, parseDate } from './table/cell-dates.ts'
import { allColumns, cellAt, countWhere, moneyColumns } from './table/column-cells.ts'
import { scoreHeader } from './table/header-scores.ts'
import { headerWordGroups } from './table/header-words.ts'
import { isBalanceHeader } from './table/spare-columns.ts'

/**
 * The notes on columns under names that nobody knows, which hold dates or amounts as well as those that are used.
 * `balancesAgree` says that the running balance proves the amounts.
 */
export function findUnderstudies(table: CheckedTable, balancesAgree: boolean): string[] {
  if (table.rows.length === 0) return []
  const candidates = unknownColumns(table)
  return [...dateUnderstudy(table, candidates), ...(balancesAgree ? [] : amountUnderstudy(table, candidates))]
}

function unknownColumns({ headers, analysis, rows }: CheckedTable): number[] {
  const mapped = new Set(Object.values(analysis.mapping))
  return allColumns(
    headers,
    rows.map(({ cells }) => cells),
  ).filter((column) => {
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

function dateUnderstudy({ headers, analysis, rows }: CheckedTable, candidates: readonly number[]): string[] {
  const { mapping, dayFirst } = analysis
  if (mapping.date < 0) return []
  const other = candidates.find(holdsOtherDates)
  if (other === undefined) return []
  return [
    readNote('understudyDates', {
      used: columnName(headers, mapping.date),
      other: columnName(headers, other),
    }),
  ]

  function holdsOtherDates(column: number): boolean {
    const found = new Set<string>()
    let [missing, differs] = [0, false]
    for (const row of rows) {
      const cell = cellAt(row.cells, column)
      const date = cell !== '' && isDateLike(cell) ? parseDate(cell, dayFirst) : null
      if (date !== null) {
        found.add(date)
        differs ||= date !== row.date
      } else if (++missing > 0.2 * rows.length) return false
    }
    return differs && (rows.length < 2 || found.size > 1)
  }
}

// Each pair of columns reads every row once more; a table with more spare columns than this is no bank's.
const maxPairedColumns = 12

function amountUnderstudy(table: CheckedTable, candidates: readonly number[]): string[] {
  const { headers, analysis, rows } = table
  const used = moneyColumns(analysis.mapping)
  if (used.length === 0) return []
  const values = new Map(candidates.map((column) => [column, columnAmounts(table, column)]))
  const filled = candidates.filter((column) => values.get(column)!.some((value) => value !== null))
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

function columnAmounts({ analysis, rows }: CheckedTable, column: number): Amounts {
  return rows.map(({ cells }) => {
    const cell = cellAt(cells, column)
    const amount = parseAmount(cell, analysis.decimal)
    return amount === null || isDateLike(cell) ? null : amount
  })
}

/** Of two columns the one that holds something, where just one of them does. */
function joinAmounts([first, second]: readonly Amounts[]): Amounts {
  if (!second) return first
  return first.map((value, at) => {
    const filled = [value, second[at]].filter((each) => each !== null && each !== 0)
    return filled.length === 1 ? filled[0] : null
  })
}

/** Whether the values are the amounts of the rows, but not everywhere, or the amounts in another currency. */
function standsInForAmounts(values: Amounts, rows: readonly CheckedRow[]): boolean {
  if (countWhere(values, (value) => value !== null) < 0.8 * rows.length) return false
  const pairs = values
    .map((value, at) => [Math.abs(value ?? 0), Math.abs(rows[at].amount)])
    .filter(([value, amount]) => value !== 0 && amount !== 0)
  if (pairs.length === 0) return false
  const equal = countWhere(pairs, ([value, amount]) => Math.abs(value - amount) <= 0.005)
  if (equal >= pairs.length / 2 && equal < pairs.length) return true
  const ratios = pairs.map(([value, amount]) => value / amount)
  const rate = ratios[0]
  return (
    pairs.length >= 2 &&
    Math.abs(rate - 1) > 0.005 &&
    ratios.every((ratio) => Math.abs(ratio - rate) <= 0.005 * rate)
  )
}

function isRunningBalance(values: Amounts, rows: readonly CheckedRow[]): boolean {
  let [steps, moved] = [0, 0]
  for (let at = 1; at < values.length; at++) {
    const [before, after] = [values[at - 1], values[at]]
    if (before === null || after === null) continue
    steps++
    const change = Math.abs(after - before)
    if ([rows[at - 1], rows[at]].some(({ amount }) => Math.abs(change - Math.abs(amount)) <= 0.005)) moved++
  }
  return steps >= 2 && moved >= 0.6 * steps
}
