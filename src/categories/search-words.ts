import type { CategoryRecord } from '../budget/ledger/category-list.ts'
import { english } from './words/english.ts'
import { japanese } from './words/japanese.ts'

/** The words that people look for a category by, in the languages of the window. One's own has its name alone. */
export function searchWords({ name, isSystem }: Pick<CategoryRecord, 'name' | 'isSystem'>): string[] {
  if (!isSystem) return []
  return [english, japanese].flatMap((language) => language[name]?.trim().split(/,\s+/) ?? [])
}
