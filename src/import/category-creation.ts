import { categoriesById, clearCategoryCache } from '../budget/ledger/category-list.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { foldWord } from '../categories/word-folding.ts'
import type { Category, LedgerCategories } from './file-categories.ts'

/** What the categories that imports create are coloured with, in turn. */
const categoryPalette = [
  ...['#0ea5e9', '#f97316', '#8b5cf6', '#ec4899', '#22c55e', '#f59e0b', '#14b8a6', '#6366f1'],
]

/** The id of the category of this name, which is created under its group where there is none yet. */
export function createFileCategory(name: string, groupName: string, categories: LedgerCategories): number {
  const known = categories.idsByName.get(name)
  if (known !== undefined) return known
  if (groupName === '' || groupName === name) return insertCategory(name, null, categories).id
  const parent = categories.groups.get(groupName) ?? insertCategory(groupName, null, categories, 900)
  return insertCategory(name, parent, categories).id
}

function insertCategory(
  name: string,
  parent: Category | null,
  categories: LedgerCategories,
  sortOrder = 901,
): Category {
  const color = categoryPalette[categories.ownCount % categoryPalette.length]
  const { lastInsertRowid } = ledgerDb()
    .prepare('INSERT INTO categories (name, parent_id, color, is_system, sort_order) VALUES (?, ?, ?, 0, ?)')
    .run(name, parent?.id ?? null, color, sortOrder)
  clearCategoryCache()
  const category = categoriesById().get(Number(lastInsertRowid))!
  categories.ownCount++
  categories.byId.set(category.id, category)
  if (!categories.idsByName.has(name) || parent) categories.idsByName.set(name, category.id)
  if (!parent) {
    categories.groups.set(name, category)
    categories.groupNames.set(foldWord(name), name)
  }
  return category
}
