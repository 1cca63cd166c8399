import { cardCodeWords } from './card-code-words.ts'
import { majorCategoryWords } from './major-category-words.ts'
import { foldWord } from './word-folding.ts'
import { worldCategoryWords } from './world-category-words.ts'

let wordLists: ReadonlyMap<string, readonly string[]> | undefined
let wordMap: ReadonlyMap<string, string> | undefined

/** The words that bank files use for each built-in leaf, in all languages. */
export function categoryWordLists(): ReadonlyMap<string, readonly string[]> {
  wordLists ??= mergedLists()
  return wordLists
}

/** The built-in leaf of each word or phrase, by its folded form. */
export function categoryWordMap(): ReadonlyMap<string, string> {
  wordMap ??= leavesByWord()
  return wordMap
}

function mergedLists(): Map<string, readonly string[]> {
  const lists = new Map<string, readonly string[]>()
  for (const [leaf, words] of [...majorCategoryWords, ...worldCategoryWords, ...cardCodeWords]) {
    lists.set(leaf, [...(lists.get(leaf) ?? []), ...words])
  }
  return lists
}

function leavesByWord(): Map<string, string> {
  const leaves = new Map<string, string>()
  for (const [leaf, words] of categoryWordLists()) {
    for (const word of words) {
      const folded = foldWord(word)
      if (folded && !leaves.has(folded)) leaves.set(folded, leaf)
    }
  }
  return leaves
}
