import { takesOnlyRefunds, typeOfKind } from '../names/taxonomy.ts'
import { accountsOfKind } from './accounts.ts'
import { type CategoryRecord, categoriesById } from './category-list.ts'
import type { TransactionType } from './transaction-row.ts'

/**
 * The type of a row that is given a category. Money that came back for something bought is an expense wherever money
 * is spent: as income it would raise what the person earned. Without a category the row stays what it is.
 */
export function refiledRowType(
  row: { type: TransactionType; amount: number; account: string },
  categoryId: number | null | undefined,
): TransactionType {
  if (categoryId === null || categoryId === undefined) return row.type
  const type = typeInCategory(categoryId)
  // A paycheck that is called back takes from what was earned. As an expense it would count nowhere.
  if (type === 'transfer' || row.amount <= 0) return type
  return type === 'expense' && (holdsOnlySpending(categoryId) || isRefund(row)) ? 'expense' : 'income'
}

/** Whether all money that comes in under a category was spent there before. */
function holdsOnlySpending(categoryId: number): boolean {
  const category = categoriesById().get(categoryId)
  return category !== undefined && takesOnlyRefunds(category)
}

/** Nobody earns money on a credit card: what comes in and is no payment of the card was spent there before. */
function isRefund({ type, account }: { type: TransactionType; account: string }): boolean {
  return type === 'expense' || (type === 'transfer' && accountsOfKind('credit').has(account))
}

/** What the rows of a category are stored as: money that only moves, money earned, or money spent. */
export function typeInCategory(categoryId: number | null | undefined): TransactionType {
  return typeOfKind(categoriesById().get(categoryId ?? 0)?.storedKind)
}

/** What a row counts as. It is stored as what it is without what the person says of its category. */
export function countedType(
  { type, amount }: { type: TransactionType; amount: number },
  category: CategoryRecord | null,
): TransactionType {
  if (!category) return type
  const isTreatedAsIncome = category.kind === 'income' && category.storedKind !== 'income'
  if (isTreatedAsIncome || (category.kind === 'income' && type === 'expense')) return 'income'
  // Nobody earns by paying. Earlier versions stored that of what was treated as income.
  return typeOfKind(category.kind) === 'expense' && type === 'income' && amount < 0 ? 'expense' : type
}
