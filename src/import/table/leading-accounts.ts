import { isAccountNumber } from '../../budget/names/account-numbers.ts'
import { isDateLike } from './cell-dates.ts'
import { cellAt } from './column-cells.ts'

/**
 * The person's accounts in a table without column names, the header first: banks that print none begin each row with the
 * number of its account. Empty where the rows begin otherwise.
 */
export function leadingAccounts(rows: readonly string[][]): string[] {
  const cells = rows.slice(1).map((row) => cellAt(row, 0))
  const accounts = [...new Set(cells)]
  const isNumbered = accounts.every((cell) => isAccountNumber(cell) && !isDateLike(cell))
  // References are numbers too, and each row has its own.
  const areFew = accounts.length === 1 || accounts.length <= cells.length / 2
  return isNumbered && areFew ? accounts : []
}
