import { flatCategories } from './category-list.ts'
import type { TransactionType } from './transaction-row.ts'

/** The type of a new row: a transfer by its category, else by the sign of its amount. */
export function rowTypeOf(categoryId: number | null | undefined, amount: number): TransactionType {
  if (categoryKind(categoryId) === 'transfer') return 'transfer'
  return amount > 0 ? 'income' : 'expense'
}

/**
 * The type of a stored row that is given a category. Money that came back for something bought is stored as an
 * expense, and stays one wherever money is spent: as income it would raise what the person earned.
 */
export function refiledRowType(
  row: { type: TransactionType; amount: number },
  categoryId: number | null | undefined,
): TransactionType {
  if (categoryId === null || categoryId === undefined) return row.type
  const isRefund = row.type === 'expense' && row.amount > 0
  return isRefund && categoryKind(categoryId) === 'expense' ? 'expense' : rowTypeOf(categoryId, row.amount)
}

/** What a category is for: money that only moves, money earned, or money spent. */
export function categoryKind(categoryId: number | null | undefined): TransactionType {
  const category = flatCategories().find(({ id }) => id === categoryId)
  if (!category) return 'expense'
  const group = category.parentName ?? category.name
  if (category.name === 'Credit Card Payment' || group === 'Transfers') return 'transfer'
  return group === 'Income' ? 'income' : 'expense'
}
