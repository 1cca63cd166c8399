import { foreignMoneyStyle, moneyStyle } from '../budget/money/money-style.ts'
import type { CheckedRow } from './import-records.ts'
import type { OtherDates } from './other-dates.ts'
import { wholeUnitCurrencies } from './sample-tables.ts'
import { statusOf } from './status-words.ts'
import { amountDigits, detectDecimalMark } from './table/cell-amounts.ts'
import { cellAt, moneyColumns } from './table/column-cells.ts'
import { isOwnTable } from './table/own-tables.ts'
import { balanceColumn } from './table/spare-columns.ts'
import type { TableAnalysis } from './table/table-records.ts'

/** A table with the rows that were read from it, as the checks of its reading see it. */
export type CheckedTable = {
  headers: readonly string[]
  analysis: TableAnalysis
  rows: readonly CheckedRow[]
}

/** A note for the person: a code, which the window has a text for, and what is filled into it. */
export function readNote(code: string, values?: Record<string, string | number>): string {
  if (!values) return code
  const texts = Object.entries(values).map(([name, value]) => [name, String(value)])
  return `${code}|${JSON.stringify(Object.fromEntries(texts))}`
}

/** A column as a note names it. */
export function columnName(headers: readonly string[], column: number): string {
  return headers[column]?.trim() || `#${column + 1}`
}

/** The note on a second date that each row has. */
export function twoDatesNote(
  { headers, analysis, rows }: CheckedTable,
  otherDates: readonly OtherDates[],
): string | null {
  // One date throughout is that of the statement, or a number of the bank such as 11-01-01.
  const other = otherDates.find(
    ({ column, filled, dates, varies }) =>
      column < headers.length &&
      filled >= 0.8 * rows.length &&
      dates >= 0.8 * filled &&
      (varies || rows.length < 2),
  )
  if (!other) return null
  const used = columnName(headers, analysis.mapping.date)
  return readNote('twoDates', { used, other: columnName(headers, other.column) })
}

/** The note on amounts that may be written in cents: whole numbers throughout, and large ones. */
export function amountsWholeNote({ analysis, rows }: CheckedTable, currency: string | null): string | null {
  const style = styleOf(currency)
  // Forint have cents on paper, and whole amounts all the same.
  if (rows.length < 2 || style.decimals < 2 || wholeUnitCurrencies.has(style.currency)) return null
  const columns = moneyColumns(analysis.mapping)
  const isWhole = (cell: string) => cell === '' || wholeNumber.test(cell)
  if (!rows.every(({ cells }) => columns.every((column) => isWhole(cellAt(cells, column))))) return null
  const sizes = rows
    .map(({ row }) => Math.abs(row.amount))
    .filter((size) => size > 0)
    .sort((a, b) => a - b)
  if (sizes.length < 2 || sizes[Math.floor(sizes.length / 2)] < 1000) return null
  return sizes.every((size) => size % 100 === 0) && sizes.at(-1)! < 10_000 ? null : 'amountsWhole'
}

function styleOf(currency: string | null) {
  return currency === null ? moneyStyle() : foreignMoneyStyle(currency)
}

const currencyMark = "[^\\d\\s,.'’]{0,3}"
const wholeNumber = new RegExp(`^[-+−(]?\\s*${currencyMark}\\s*\\d+\\s*\\)?\\s*-?\\s*${currencyMark}$`)

/** The note on amounts such as 1.234, where nothing in the file tells which mark is the decimal one. */
export function decimalUnprovedNote(
  { headers, analysis, rows }: CheckedTable,
  currency: string | null,
): string | null {
  const { decimal, mapping } = analysis
  // Our own tables write a point, whatever the amounts look like.
  if (decimal === null || isOwnTable(headers.join(',')) || styleOf(currency).decimals === 0) return null
  const money = moneyColumns(mapping)
  const isOpen = (cell: string) => /^\d{1,3}[.,]\d{3}$/.test(amountDigits(cell))
  if (!rows.some(({ cells }) => money.some((column) => isOpen(cellAt(cells, column))))) return null
  const provedBy = (columns: readonly number[]) =>
    detectDecimalMark(rows.flatMap(({ cells }) => columns.map((column) => cellAt(cells, column))))
  const isProved = provedBy(money) !== null || provedBy([balanceColumn(headers, mapping)]) === decimal
  return isProved ? null : 'decimalUnproved'
}

/** The note on rows with a status that is neither the usual one of the file nor a known one. Statuses come folded. */
export function unknownStatusNote(statuses: readonly string[]): string | null {
  const counts = new Map<string, number>()
  for (const status of statuses) counts.set(status, (counts.get(status) ?? 0) + 1)
  if (counts.size < 2) return null
  const byCount = [...counts].sort((a, b) => b[1] - a[1])
  const usual = byCount[0][1] > byCount[1][1] ? byCount[0][0] : null
  const unknown = byCount.filter(
    ([status]) => status !== '' && status !== usual && statusOf(status) !== 'booked',
  )
  if (unknown.length === 0) return null
  const n = unknown.reduce((sum, [, count]) => sum + count, 0)
  return readNote('statusUnknown', { n, status: unknown[0][0] })
}
