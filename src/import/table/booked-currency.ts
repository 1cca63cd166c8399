import { headerSays } from '../../budget/names/header-meanings.ts'
import { isKnownCurrencyCode, parseAmount } from './cell-amounts.ts'
import { cellAt, moneyColumns, mostly, sampleRows } from './column-cells.ts'
import { currencyFromCell, onlyOne } from './currency-cells.ts'
import {
  convertedInto,
  currenciesByCount,
  currencyCovers,
  currencyList,
  currencySample,
  holdsCurrencies,
  isForeignAmountHeader,
  isForeignHeader,
  otherColumns,
} from './currency-columns.ts'
import type { MoneyTable } from './table-records.ts'

/**
 * The account's currency as the currency columns tell it. The table of a card can have two: that of the account, and
 * that of each purchase, which counts only where the purchase was made in the account's own.
 */
export function bookedCurrency(table: MoneyTable): string | null {
  const { headers, mapping } = table
  const rows = sampleRows(table.rows, currencySample)
  const others = otherColumns(table)
  const columns = others.filter((col) => holdsCurrencies(rows, col, 0.9))
  if (columns.length === 0) return loneCode(rows)

  const booked = columns.filter((col) => !isForeignHeader(headers[col]))
  const ofAccount = booked.filter((col) => headerSays(headers[col], 'account-currency'))
  if (ofAccount.length > 0) {
    return currencyCovers(rows, mapping, ofAccount) ? mostCommonCurrency(rows, ofAccount[0]) : null
  }

  const converted = booked.length > 0 ? convertedInto(table, booked[0]) : null
  if (converted !== null) return converted

  const foreignCol = others.find((col) => !columns.includes(col) && isForeignAmountHeader(headers[col])) ?? -1
  const ownRows = rows.filter(ownCurrencyTest(table, foreignCol))
  if (booked.length === 0) {
    const proved = columns.map((col) => mostCommonCurrency(ownRows, col))
    return proved.find((currency) => currency !== null) ?? null
  }
  if (foreignCol >= 0) {
    const money = moneyColumns(mapping)
    const paid = rows.filter((row) => money.some((col) => cellAt(row, col) !== ''))
    return mostCommonCurrency(ownRows, booked[0]) ?? sharedCurrency(paid, booked[0])
  }
  if (currencyList(table).length > 1) return null
  return currencyCovers(rows, mapping, booked) ? mostCommonCurrency(rows, booked[0]) : null
}

/** The code that stands alone in a cell of nearly every row, wherever, when there is no other such code. */
function loneCode(rows: readonly string[][]): string | null {
  const codes = rows.map((row) => row.map((cell) => cell.trim()).filter(isKnownCurrencyCode))
  return mostly(codes, 0.9, (found) => found.length > 0) ? onlyOne(codes.flat()) : null
}

/** Tells the rows that were paid in the account's currency: at a rate of 1, or with the same amount on both sides. */
function ownCurrencyTest(
  { headers, mapping: { amount, debit, credit }, decimal }: MoneyTable,
  foreignCol: number,
): (row: readonly string[]) => boolean {
  const rateCol = headers.findIndex((header) => headerSays(header, 'rate'))
  return (row) => {
    const read = (col: number) => parseAmount(cellAt(row, col), decimal)
    if (Math.abs((read(rateCol) ?? 0) - 1) <= 1e-9) return true
    const foreign = read(foreignCol)
    const booked = read(amount) ?? read(debit) ?? read(credit)
    return foreign !== null && booked !== null && Math.abs(Math.abs(foreign) - Math.abs(booked)) <= 0.005
  }
}

/** The currency that a column names most often. */
function mostCommonCurrency(rows: readonly string[][], col: number): string | null {
  return currenciesByCount(rows.map((row) => currencyFromCell(cellAt(row, col))))[0] ?? null
}

/** The one currency that nearly all of these rows name. */
function sharedCurrency(rows: readonly string[][], col: number): string | null {
  const named = rows.map((row) => currencyFromCell(cellAt(row, col)))
  return mostly(named, 0.9, (currency) => currency !== null)
    ? onlyOne(named.filter((currency) => currency !== null))
    : null
}
