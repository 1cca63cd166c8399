import { spendExcludedName } from '../budget/names/taxonomy.ts'
import { cardCodeWords } from './card-code-words.ts'
import { majorCategoryWords } from './major-category-words.ts'
import { foldWord } from './word-folding.ts'
import { worldCategoryWords } from './world-category-words.ts'

let wordLists: ReadonlyMap<string, readonly string[]> | undefined
let wordMap: ReadonlyMap<string, string> | undefined
let kindsOfShop: ReadonlyMap<string, string> | undefined

/** The words that bank files use for each built-in leaf, in all languages. */
export function categoryWordLists(): ReadonlyMap<string, readonly string[]> {
  wordLists ??= mergedLists()
  return wordLists
}

/** The built-in leaf of each word or phrase, by its folded form. */
export function categoryWordMap(): ReadonlyMap<string, string> {
  wordMap ??= leavesByWord(categoryWordLists())
  return wordMap
}

/**
 * The leaf of the kind of shop that a folded text begins with. Card statements go on with examples and cut them off where
 * they like: shops with "sales" are no income, and phone companies with "credit card calls" no card payment.
 */
export function leafOfShopKind(folded: string): string | undefined {
  kindsOfShop ??= leavesByWord(cardCodeWords.filter(([leaf]) => !spendExcludedName(leaf)))
  const words = folded.replace(leadingCode, '').split(' ')
  // A single word begins other labels too.
  for (let length = words.length; length > 1; length--) {
    const leaf = kindsOfShop.get(words.slice(0, length).join(' '))
    if (leaf !== undefined) return leaf
  }
  return undefined
}

const leadingCode = /^(?:mcc )?\d{4} /

function mergedLists(): Map<string, readonly string[]> {
  const lists = new Map<string, readonly string[]>()
  for (const [leaf, words] of [...majorCategoryWords, ...worldCategoryWords, ...cardCodeWords]) {
    lists.set(leaf, [...(lists.get(leaf) ?? []), ...words])
  }
  return lists
}

function leavesByWord(
  lists: Iterable<readonly [leaf: string, words: readonly string[]]>,
): Map<string, string> {
  const leaves = new Map<string, string>()
  for (const [leaf, words] of lists) {
    for (const word of words) {
      const folded = foldWord(word)
      if (folded && !leaves.has(folded)) leaves.set(folded, leaf)
    }
  }
  return leaves
}
