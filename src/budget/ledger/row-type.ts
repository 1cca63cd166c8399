import { typeOfKind } from '../names/taxonomy.ts'
import { categoriesById } from './category-list.ts'
import { ledgerDb } from './ledger-file.ts'
import type { TransactionType } from './transaction-row.ts'

/** The type of a new row: a transfer by its category, else by the sign of its amount. */
export function rowTypeOf(categoryId: number | null | undefined, amount: number): TransactionType {
  if (typeInCategory(categoryId) === 'transfer') return 'transfer'
  return amount > 0 ? 'income' : 'expense'
}

/**
 * The type of a stored row that is given a category. Money that came back for something bought is an expense wherever
 * money is spent: as income it would raise what the person earned.
 */
export function refiledRowType(
  row: { type: TransactionType; amount: number; account: string },
  categoryId: number | null | undefined,
): TransactionType {
  if (categoryId === null || categoryId === undefined) return row.type
  return typeInCategory(categoryId) === 'expense' && isRefund(row)
    ? 'expense'
    : rowTypeOf(categoryId, row.amount)
}

/** Nobody earns money on a credit card: what comes in and is no payment of the card was spent there before. */
function isRefund({
  type,
  amount,
  account,
}: {
  type: TransactionType
  amount: number
  account: string
}): boolean {
  if (amount <= 0) return false
  return type === 'expense' || (type === 'transfer' && isCreditCard(account))
}

function isCreditCard(account: string): boolean {
  return (
    ledgerDb().prepare("SELECT 1 FROM accounts WHERE name = ? AND kind = 'credit'").get(account) !== undefined
  )
}

/** What the rows of a category are: money that only moves, money earned, or money spent. */
export function typeInCategory(categoryId: number | null | undefined): TransactionType {
  return typeOfKind(categoriesById().get(categoryId ?? 0)?.kind)
}
