import { type CategoryRecord, flatCategories } from '../budget/ledger/category-list.ts'
import { english } from '../categories/words/english.ts'
import { japanese } from '../categories/words/japanese.ts'

/** A category with the words that people look for it by, in the languages of the window. */
export type ListedCategory = CategoryRecord & { words: readonly string[] }

/** Every category, archived ones included, as the window offers them. */
export function listedCategories(): ListedCategory[] {
  return flatCategories().map((category) => ({
    ...category,
    words: category.isSystem ? wordsOf(category.name) : [],
  }))
}

function wordsOf(name: string): string[] {
  return [english, japanese].flatMap((language) => language[name]?.trim().split(/,\s+/) ?? [])
}
