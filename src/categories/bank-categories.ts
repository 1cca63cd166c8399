import { isTaxonomyParent, resolveCategory } from '../budget/names/taxonomy.ts'
import { categoryWordMap, leafOfShopKind } from './category-words.ts'
import { classifyByKeywords } from './keywords.ts'
import { foldWord } from './word-folding.ts'

/** A leaf of the ledger and how it was found, or the bank's name, to become a category of its own. */
type BankCategoryMatch =
  | { kind: 'orvel'; leaf: string; via: 'name' | 'dictionary' | 'part' | 'keywords' }
  | { kind: 'own'; name: string }

/** Names of categories, in the order of the ledger: a set, or a map that has them as keys. It never changes. */
type Names = { has(name: string): boolean; keys(): Iterable<string> }

// No bank's name for a category is longer, and a cell can hold a whole book.
const longestLabel = 300
// In words. A longer phrase is found only as a whole label.
const longestPhrase = 5

/** The category that a bank file's own name for one stands for. */
export function mapBankCategory(
  text: string,
  ledgerNames: Names,
  leafNames: { has(name: string): boolean },
): BankCategoryMatch {
  const name = text.trim()
  const label = name.slice(0, longestLabel)
  const parts = categoryPathParts(label)

  const whole = wholeMatch(label)
  if (whole) return { kind: 'orvel', ...whole }
  const ofShop = leafOfShopKind(foldWord(label))
  if (ofShop !== undefined && leafNames.has(ofShop)) return { kind: 'orvel', leaf: ofShop, via: 'dictionary' }

  for (const part of parts) {
    const leaf = wholeMatch(part)?.leaf ?? leafOfWords(part)
    if (leaf) return { kind: 'orvel', leaf, via: 'part' }
  }
  const byWord = parts.length === 0 && leafOfWords(label)
  if (byWord) return { kind: 'orvel', leaf: byWord, via: 'dictionary' }

  const byKeywords = leafOfKeywords(label)
  if (byKeywords) return { kind: 'orvel', leaf: byKeywords, via: 'keywords' }
  return { kind: 'own', name }

  function wholeMatch(phrase: string): { leaf: string; via: 'name' | 'dictionary' } | undefined {
    const own = findLedgerCategoryName(phrase, ledgerNames)
    if (own !== null && leafNames.has(own)) return { leaf: own, via: 'name' }
    const leaf = dictionaryLeaf(foldWord(phrase))
    return leaf === undefined ? undefined : { leaf, via: 'dictionary' }
  }

  // The longest phrase that begins at a word tells more than the word: a "Federal income tax" is no income.
  function leafOfWords(text: string): string | undefined {
    const words = foldWord(text).split(' ')
    for (const [start, word] of words.entries()) {
      for (let length = longestPhrase; length > 1; length--) {
        const phrase = words.slice(start, start + length)
        const leaf = phrase.length === length ? dictionaryLeaf(phrase.join(' ')) : undefined
        if (leaf !== undefined) return leaf
      }
      const leaf = word.length > 2 && word !== 'and' && word !== 'other' ? dictionaryLeaf(word) : undefined
      if (leaf !== undefined) return leaf
    }
    return undefined
  }

  function dictionaryLeaf(foldedPhrase: string): string | undefined {
    const leaf = categoryWordMap().get(foldedPhrase)
    return leaf !== undefined && leafNames.has(leaf) ? leaf : undefined
  }

  function leafOfKeywords(phrase: string): string | undefined {
    const category = classifyByKeywords(phrase)
    if (category === 'Other') return undefined
    const leaf = !leafNames.has(category) && isTaxonomyParent(category) ? resolveCategory(category) : category
    return leafNames.has(leaf) ? leaf : undefined
  }
}

/** The ledger's category of this name, written alike or with "Other" before it. */
export function findLedgerCategoryName(text: string, ledgerNames: Names): string | null {
  if (ledgerNames.has(text)) return text
  const folded = foldWord(text)
  if (!folded) return null
  const byFolded = namesByFolded(ledgerNames)
  return byFolded.get(folded) ?? byFolded.get(`other ${folded}`) ?? null
}

const knownNames = new WeakMap<Names, Map<string, string>>()

/** A file can have as many labels as a ledger has categories, so no label is compared with every name. */
function namesByFolded(names: Names): Map<string, string> {
  let byFolded = knownNames.get(names)
  if (!byFolded) {
    // Of names that fold alike the first counts.
    byFolded = new Map([...names.keys()].reverse().map((name) => [foldWord(name), name]))
    knownNames.set(names, byFolded)
  }
  return byFolded
}

const pathSeparator = /[>:/|\\•·;,\-–—]/

/** The parts of a category written as a path, the last and most exact one first; none when it is no path. */
export function categoryPathParts(text: string): string[] {
  const parts = text
    .split(pathSeparator)
    .map((part) => part.trim())
    .filter(Boolean)
  return parts.length > 1 ? parts.reverse() : []
}
