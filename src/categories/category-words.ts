import { spendExcludedName } from '../budget/names/taxonomy.ts'
import { wordFile, wordFilesIn } from '../budget/names/word-files.ts'
import { foldWord } from './word-folding.ts'

let wordMap: ReadonlyMap<string, string> | undefined
let kindsOfShop: ReadonlyMap<string, string> | undefined

/** The built-in leaf of each word or phrase that bank files use for one in any language, by its folded form. */
export function categoryWordMap(): ReadonlyMap<string, string> {
  wordMap ??= leavesByWord(wordFilesIn('category-words').flatMap((file) => [...wordFile(file)]))
  return wordMap
}

/**
 * The leaf of the kind of shop that a folded text begins with. Card statements go on with examples and cut them off where
 * they like: shops with "sales" are no income, and phone companies with "credit card calls" no card payment.
 */
export function leafOfShopKind(folded: string): string | undefined {
  kindsOfShop ??= leavesByWord(
    [...wordFile('category-words/card-codes')].filter(([leaf]) => !spendExcludedName(leaf)),
  )
  const words = folded.replace(leadingCode, '').split(' ')
  // A single word begins other labels too.
  for (let length = words.length; length > 1; length--) {
    const leaf = kindsOfShop.get(words.slice(0, length).join(' '))
    if (leaf !== undefined) return leaf
  }
  return undefined
}

const leadingCode = /^(?:mcc )?\d{4} /

function leavesByWord(
  lists: readonly (readonly [leaf: string, words: readonly string[]])[],
): Map<string, string> {
  const leaves = lists.flatMap(([leaf, words]) => words.map((word) => [foldWord(word), leaf] as const))
  return new Map(leaves)
}
