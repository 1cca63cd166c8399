import { takesOnlyRefunds, typeOfKind } from '../names/taxonomy.ts'
import { accountsOfKind } from './accounts.ts'
import { type CategoryRecord, categoriesById } from './category-list.ts'
import type { TransactionRow, TransactionType } from './transaction-row.ts'

/**
 * The type to store for a row that is given a category. Money that came back for something bought is an expense wherever
 * money is spent: as income it would raise what the person earned. It stays one under every other category too, so that
 * it is a refund again when it comes back. Without a category the row stays what it is.
 */
export function refiledRowType(
  row: { type: TransactionType; amount: number; account: string },
  categoryId: number | null | undefined,
): TransactionType {
  const category = categoriesById().get(categoryId ?? 0)
  if (!category || (row.amount > 0 && row.type === 'expense')) return row.type
  const type = typeOfKind(category.storedKind)
  if (type !== 'expense' || row.amount <= 0) return type
  return takesOnlyRefunds(category) || isRefund(row) ? 'expense' : 'income'
}

/** Nobody earns money on a credit card: what comes in and is no payment of the card was spent there before. */
function isRefund({ type, account }: { type: TransactionType; account: string }): boolean {
  return type === 'transfer' && accountsOfKind('credit').has(account)
}

/**
 * What a row counts as. Its category decides, so that whatever the person changes about that can be taken back. Only where
 * money is spent, what came in can be either: earned, or paid back.
 */
export function countedType(
  { type, amount }: Pick<TransactionRow, 'type' | 'amount'>,
  category: CategoryRecord | null | undefined,
): TransactionType {
  if (!category) return type
  const typeHere = typeOfKind(category.kind)
  return typeHere === 'expense' && type === 'income' && amount > 0 ? 'income' : typeHere
}
