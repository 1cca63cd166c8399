import type { DecimalMark } from '../../budget/money/number-text.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { dollarPrefixes, isKnownCurrencyCode, parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import {
  allColumns,
  cellAt,
  countWhere,
  filledCells,
  moneyColumns,
  mostly,
  sampleRows,
} from './column-cells.ts'
import {
  accountCurrencyFromHeaders,
  currencyFromAmounts,
  currencyFromCell,
  currencySigns,
  onlyOne,
} from './currency-cells.ts'
import { scoreHeader } from './header-scores.ts'
import { summaryLineKind } from './summary-lines.ts'
import type {
  ColumnMapping,
  CurrencyColumn,
  CurrencySplit,
  ImportField,
  MappedTable,
  MoneyTable,
} from './table-records.ts'

/** How many rows the tests of currency columns look at. */
export const currencySample = 500

const fieldsWithoutMoney: readonly ImportField[] = [
  ...(['date', 'description', 'merchant', 'category', 'account', 'status'] as const),
]

/** The amount columns that are headed by a currency, as "EUR" beside "USD", the most filled first. */
export function currencyColumns({ headers, rows, mapping }: MappedTable): CurrencyColumn[] {
  const sample = sampleRows(rows)
  const taken = fieldsWithoutMoney.map((field) => mapping[field])
  const found = headers.flatMap((header, col) => {
    const currency = currencyHeaderCode(header)
    if (currency === null || taken.includes(col)) return []
    const cells = filledCells(sample, col)
    const holdsMoney = cells.every((cell) => parseAmount(cell) !== null && currencyFromCell(cell) === null)
    return holdsMoney ? [{ col, currency, filled: cells.length }] : []
  })
  if (moneyColumns(mapping).length > 0 && found.length < 2) return []
  if (found.every(({ filled }) => filled === 0)) return []
  return found.sort((a, b) => b.filled - a.filled).map(({ col, currency }) => ({ col, currency }))
}

/** The currency of a header that consists of it: "EUR", "(USD)", "$ CAD", "A$", "€". */
function currencyHeaderCode(header: string): string | null {
  const text = header.trim()
  const code = /^(?:\(?([A-Z]{3})\)?\$?|\$\s*([A-Z]{3}))$/.exec(text)
  if (code) return [code[1] ?? code[2]].find(isKnownCurrencyCode) ?? null
  return dollarPrefixes.find(([prefix]) => prefix === text)?.[1] ?? currencySigns.get(text) ?? null
}

/** The currencies that a table mixes, where its amounts are not in one currency all the same. */
export function findCurrencySplit(table: MoneyTable): CurrencySplit | null {
  const split = currencySplitColumn(table)
  if (split === null) return amountSplit(table)
  if (split.list.length < 2) return null
  if (accountCurrencyFromHeaders(table) !== null) return null
  return amountsShareCurrency(table) ? null : split
}

/** The currencies that the amounts name themselves, where these are not the same throughout. */
function amountSplit({ rows, mapping: { amount } }: MappedTable): CurrencySplit | null {
  const currencies = filledCells(rows.slice(1), amount).map(currencyOfAmount)
  if (!mostly(currencies, 0.9, (currency) => currency !== null)) return null
  const list = currenciesByCount(currencies)
  return list.length < 2 ? null : { col: amount, list }
}

/** The currency of an amount that names it by a code or a sign. A bare dollar is the ledger's, where that has some. */
export function currencyOfAmount(text: string): string | null {
  const found = currencyFromAmounts([text])
  if (found !== '$')
    return found === null ? null : (currencySigns.get(found) ?? (isKnownCurrencyCode(found) ? found : null))
  const { currency } = currentRegion()
  return dollarPrefixes.some(([, code]) => code === currency && code !== 'BRL') ? currency : 'USD'
}

/** Whether the amounts name a currency themselves, and all of them the same. */
function amountsShareCurrency({ rows, mapping }: MappedTable): boolean {
  const money = moneyColumns(mapping)
  const named = new Set<string>()
  for (const row of rows.slice(1)) {
    const currency = currencyFromAmounts(money.map((col) => cellAt(row, col)))
    if (currency !== null) named.add(currencySigns.get(currency) ?? currency)
    if (named.size > 1) return false
  }
  return named.size === 1
}

/** The currencies of the currency column, that of the most rows first; null when the file has no such column. */
function currencySplitColumn(table: MoneyTable): CurrencySplit | null {
  const { headers, rows, mapping } = table
  const sample = sampleRows(rows, currencySample)
  const others = otherColumns(table)
  if (others.some((col) => isForeignAmountHeader(headers[col]))) return null
  const booked = others.filter((col) => !isForeignHeader(headers[col]))
  const col = booked.find((candidate) => holdsCurrencies(sample, candidate, 0.9))
  if (col === undefined) return null
  const stating = booked.filter((other) => other === col || holdsCurrencies(sample, other, 1))
  if (!currencyCovers(sample, mapping, stating) || convertedInto(table, col) !== null) return null
  return { col, list: currenciesByCount(rows.slice(1).map((row) => currencyFromCell(cellAt(row, col)))) }
}

/** The currencies that the currency column names, or none. */
export function currencyList(table: MoneyTable): string[] {
  return currencySplitColumn(table)?.list ?? []
}

/** Every column but those of the money. */
export function otherColumns({ headers, rows, mapping }: MappedTable): number[] {
  const money = moneyColumns(mapping)
  return allColumns(headers, sampleRows(rows, currencySample)).filter((col) => !money.includes(col))
}

/** Whether a header stands over amounts in the currency of the purchase. */
export function isForeignAmountHeader(header?: string): boolean {
  return headerSays(header, 'original-amount') || (isForeignHeader(header) && headerSays(header, 'amount'))
}

/** Whether a header speaks of what was paid, not of what was booked. */
export function isForeignHeader(header?: string): boolean {
  return headerSays(header, 'original-amount', 'original-currency', 'fee', 'rate')
}

/** Whether at least this share of what a column holds are currencies. */
export function holdsCurrencies(rows: readonly string[][], col: number, share: number): boolean {
  return mostly(filledCells(rows, col), share, isCurrencyCell)
}

function isCurrencyCell(cell: string): boolean {
  return currencyFromCell(cell) !== null
}

/** Whether the transactions among the rows name a currency in one of these columns, all but a few. */
export function currencyCovers(
  rows: readonly string[][],
  mapping: ColumnMapping,
  columns: readonly number[],
): boolean {
  const money = moneyColumns(mapping)
  const transactions = rows.filter(
    (row) =>
      money.some((col) => cellAt(row, col) !== '') &&
      (mapping.date < 0 || cellAt(row, mapping.date) !== '') &&
      summaryLineKind(wordsOfRow(row)) === null,
  )
  const named = (row: readonly string[]) => columns.some((col) => isCurrencyCell(cellAt(row, col)))
  return transactions.length === 0 || mostly(transactions, 0.9, named)
}

function wordsOfRow(row: readonly string[]): string {
  return row.filter((cell) => /\p{L}/u.test(cell) && !isCurrencyCell(cell)).join(' ')
}

/**
 * The currency of the account, where all amounts are in that one although a column names others; null where nothing
 * tells so. Another column then holds what was paid in each row's own currency.
 */
export function convertedInto(table: MoneyTable, currencyCol: number): string | null {
  const { headers, mapping, decimal } = table
  const rows = sampleRows(table.rows, currencySample)
  const currencyOf = (row: readonly string[]) => currencyFromCell(cellAt(row, currencyCol))
  for (const col of otherColumns(table)) {
    if (col === currencyCol || col === mapping.date || headerSays(headers[col], 'balance', 'fee', 'total'))
      continue
    const paid = { rows, col, decimal, currencyOf }
    const own =
      currencyOfEqualRows(paid, mapping.amount) ??
      (scoreHeader(headers[col] ?? '', 'amount') > 0 ? currencyOfBlankRows(paid) : null)
    if (own !== null) return own
  }
  return null
}

/** A column that may hold what was paid, and the currency of each row. */
type PaidColumn = {
  rows: readonly string[][]
  col: number
  decimal: DecimalMark | null
  currencyOf: (row: readonly string[]) => string | null
}

/** The one currency in whose rows a column equals the amount, while it differs in all others. */
function currencyOfEqualRows({ rows, col, decimal, currencyOf }: PaidColumn, amountCol: number) {
  if (amountCol < 0) return null
  const equal = new Set<string>()
  const unequal = new Set<string>()
  const read = countWhere(rows, (row) => {
    const cell = cellAt(row, col)
    const amount = parseAmount(cellAt(row, amountCol), decimal)
    const value = isDateLike(cell) ? null : parseAmount(cell, decimal)
    const currency = currencyOf(row)
    if (amount === null || value === null || currency === null) return false
    const same = Math.abs(amount - value) <= 0.005
    ;(same ? equal : unequal).add(currency)
    return true
  })
  return read >= Math.max(2, 0.8 * rows.length) ? ownAmong(equal, unequal) : null
}

/** The one currency in whose rows a column is blank or zero, while all others fill it. */
function currencyOfBlankRows({ rows, col, decimal, currencyOf }: PaidColumn): string | null {
  const blank = new Set<string>()
  const filled = new Set<string>()
  for (const row of rows) {
    const currency = currencyOf(row)
    if (currency === null) continue
    const cell = cellAt(row, col)
    const value = cell === '' ? 0 : isDateLike(cell) ? null : parseAmount(cell, decimal)
    if (value === null) return null
    ;(value === 0 ? blank : filled).add(currency)
  }
  return ownAmong(blank, filled)
}

function ownAmong(own: ReadonlySet<string>, others: ReadonlySet<string>): string | null {
  const currency = onlyOne(own)
  return currency !== null && others.size > 0 && !others.has(currency) ? currency : null
}

/** The currencies of a list by how often they stand in it, those that stand there equally often by their codes. */
export function currenciesByCount(currencies: Iterable<string | null>): string[] {
  const counts = new Map<string, number>()
  for (const currency of currencies) {
    if (currency !== null) counts.set(currency, (counts.get(currency) ?? 0) + 1)
  }
  return [...counts]
    .sort(([code, count], [otherCode, otherCount]) => otherCount - count || (code < otherCode ? -1 : 1))
    .map(([code]) => code)
}
