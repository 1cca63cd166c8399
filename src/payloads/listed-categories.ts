import { type CategoryRecord, flatCategories } from '../budget/ledger/category-list.ts'
import { searchWords } from '../categories/search-words.ts'

/** A category with the words that people look for it by, in the languages of the window. */
export type ListedCategory = CategoryRecord & { words: readonly string[] }

/** Every category, archived ones included, as the window offers them. */
export function listedCategories(): ListedCategory[] {
  return flatCategories().map((category) => ({ ...category, words: searchWords(category) }))
}
