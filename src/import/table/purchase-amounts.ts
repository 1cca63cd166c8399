import { headerSays } from '../../budget/names/header-meanings.ts'
import { isAmount, parseAmount } from './cell-amounts.ts'
import { cellAt, countWhere, filledCells, mostly } from './column-cells.ts'
import { currencyFromCell } from './currency-cells.ts'
import { holdsCurrencies } from './currency-columns.ts'
import { scoreHeader } from './header-scores.ts'

/**
 * The columns of what was paid in the currency of each purchase, where another one has the same money in that of the
 * account. Under plain headers only this tells them apart: the account's currency never changes.
 */
export function purchaseAmounts(headers: readonly string[], rows: readonly string[][]): ReadonlySet<number> {
  const columns = [...headers.keys()]
  const amounts = columns.filter(
    (col) =>
      scoreHeader(headers[col], 'amount') > 0 &&
      !headerSays(headers[col], 'balance', 'fee', 'rate') &&
      mostly(filledCells(rows, col), 0.9, isAmount),
  )
  const currencies = columns.filter((col) => holdsCurrencies(rows, col, 0.9))
  if (amounts.length < 2 || currencies.length === 0) return new Set()

  const currencyOf = (amount: number) => {
    if (currencies.length === amounts.length) return currencies[amounts.indexOf(amount)]
    // Most banks write the currency behind its amount.
    return currencies.find((col) => (amounts.find((other) => other === col - 1) ?? col + 1) === amount) ?? -1
  }
  const isPaidIn = (amount: number) => new Set(filledCells(rows, currencyOf(amount))).size > 1
  const booked = amounts.filter((amount) => !isPaidIn(amount))
  return new Set(
    amounts.filter(
      (amount) =>
        isPaidIn(amount) && booked.some((other) => isSameMoney(rows, amount, other, currencyOf(amount))),
    ),
  )
}

/** Whether two columns are equal in the rows of one currency, and in no others. */
function isSameMoney(rows: readonly string[][], paid: number, booked: number, currency: number): boolean {
  const sizeAt = (row: readonly string[], col: number) => Math.abs(parseAmount(cellAt(row, col)) ?? 0)
  const isEqual = (row: readonly string[]) => sizeAt(row, paid) === sizeAt(row, booked)
  const filled = rows.filter((row) => sizeAt(row, paid) > 0 && sizeAt(row, booked) > 0)
  const own = new Set(filled.filter(isEqual).map((row) => currencyFromCell(cellAt(row, currency))))
  const others = countWhere(filled, (row) => !own.has(currencyFromCell(cellAt(row, currency))))
  return filled.length >= 0.8 * rows.length && own.size <= 1 && others > 0
}
