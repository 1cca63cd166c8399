import type { CategoryRecord } from '../budget/ledger/category-list.ts'
import { isTaxonomyParent } from '../budget/names/taxonomy.ts'
import { wordFile } from '../budget/names/word-files.ts'
import { categoryKeywordTable, countriesBehind } from './category-keywords.ts'

/** The words that people look for a category by, in the languages of the window. One's own has its name alone. */
export function searchWords({
  name,
  isSystem,
}: Pick<CategoryRecord, 'name' | 'isSystem'>): readonly string[] {
  return isSystem ? (wordsOfLeaves.get(name) ?? []).map(({ word }) => word) : []
}

const words = ['category-words/english', 'category-words/japanese', 'things-bought']
  .flatMap((file) => [...wordFile(file)])
  .flatMap(([leaf, list]) => list.map((word) => ({ leaf, word })))
const known = new Set(words.map(({ word }) => word))

const shops = categoryKeywordTable
  .filter(([category]) => !isTaxonomyParent(category))
  .flatMap(([leaf, keywords]) =>
    keywords.map((keyword) => ({ leaf, word: countriesBehind(keyword).word.trim() })),
  )

// Few eat at the Subway, and many go by one: a shop gives way to what its name means.
const wordsOfLeaves = Map.groupBy(
  [...words, ...shops.filter(({ word }) => !known.has(word))],
  ({ leaf }) => leaf,
)
