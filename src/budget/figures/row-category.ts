import { categoriesById } from '../ledger/category-list.ts'
import type { LedgerRow } from './ledger-rows.ts'

/** The name of a row's category. */
export function categoryName({ category }: Pick<LedgerRow, 'category'>): string {
  return category?.name ?? 'Uncategorised'
}

/** The name of a category by its id; what is not filed has none. */
export function nameOfCategory(id: number): string {
  return categoryName({ category: categoriesById().get(id) ?? null })
}

/** The name of the group that a row's category is in. */
export function groupName(row: Pick<LedgerRow, 'category'>): string {
  return row.category?.parentName ?? categoryName(row)
}
