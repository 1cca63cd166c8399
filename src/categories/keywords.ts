import { answersByLine } from '../budget/names/answers-by-text.ts'
import { isTaxonomyParent, resolveCategory, taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { categoryKeywordTable } from './category-keywords.ts'

/** The built-in category, a leaf or a group, that the words of a merchant or description tell; else "Other". */
export const classifyByKeywords = answersByLine((text) => {
  const line = text.replace(/\s+/g, ' ').trim()
  return categoryOfFixedWord(line) ?? categoryOfKeyword(line) ?? 'Other'
}, 5_000)

/** The same, as one of the names that `known` has: the leaf, else the "Other" leaf of its group, else the group. */
export function keywordLeaf(text: string, known: { has(name: string): boolean }): string {
  const name = classifyByKeywords(text)
  if (name === 'Other') return name
  if (!isTaxonomyParent(name) && known.has(name)) return name
  const group = taxonomyParentOf(name)
  return [resolveCategory(group), group].find((other) => known.has(other)) ?? 'Other'
}

/** Tried before the keywords, in this order, and only as whole words. */
const fixedCategoryPatterns: CategoryWords = [
  ['Restaurants & Bars', ['uber eats', 'ubereats']],
  ['Restaurants & Bars', ['doordash', 'grubhub', 'postmates', 'deliveroo']],
  ['Coffee Shops', ['coffee', 'cafe', 'café', 'espresso', 'starbucks', 'blue bottle', 'peets', "peet's"]],
  [
    'Rent/Mortgage',
    ['rent', 'property mgmt', 'property management', 'mortgage', 'landlord', 'apartment', 'apartments'],
  ],
  ['Shopping', ['amzn', 'amazon']],
  ['Wages', ['payroll', 'direct dep', 'direct deposit', 'salary', 'paycheck']],
  [
    'Gas & Electric',
    ['pg&e', 'pge', 'coned', 'con ed', 'conedison', 'con edison', 'duke energy', 'electric', 'power co'],
  ],
  ['Pharmacy', ['pharmacy', 'cvs', 'walgreens', 'rite aid']],
  [
    'Groceries',
    [
      'whole foods',
      'trader joe',
      'trader joes',
      "trader joe's",
      'safeway',
      'kroger',
      'grocery',
      'groceries',
      'supermarket',
    ],
  ],
  ['Streaming', ['netflix', 'spotify', 'hulu', 'disney', 'disney+', 'hbo', 'streaming']],
  ['Ride Share', ['uber', 'lyft', 'taxi']],
]

const categoryOfFixedWord = firstWordFinder(wordsWithCategory(fixedCategoryPatterns), '\\w')

/** The keywords of all categories, the longest first: a longer one says more. */
const keywordRules = wordsWithCategory(categoryKeywordTable).sort(
  ([one], [other]) => other.length - one.length,
)

const categoryOfKeyword = firstWordFinder(keywordRules, '[a-z0-9]')

type CategoryWords = readonly (readonly [category: string, words: readonly string[]])[]

function wordsWithCategory(table: CategoryWords): [word: string, category: string][] {
  return table.flatMap(([category, words]) => words.map((word): [string, string] => [word, category]))
}

/**
 * Finds the category of the first of these words that stands in a text with no `neighbour` beside it. One pattern
 * reads the text once: at each place it gives the earliest word of the list, and the earliest of all places wins.
 */
function firstWordFinder(
  words: readonly (readonly [word: string, category: string])[],
  neighbour: string,
): (text: string) => string | undefined {
  const places = new Map(words.map(([word], place) => [word, place]))
  const choices = words.map(([word]) => word.replace(/[+.]/g, '\\$&')).join('|')
  const pattern = new RegExp(`(?<!${neighbour})(?=(${choices})(?!${neighbour}))`, 'gi')

  return (text) => {
    let first = words.length
    // Not `matchAll`, which copies the pattern each time and takes ten times as long.
    pattern.lastIndex = 0
    for (let found = pattern.exec(text); found; found = pattern.exec(text)) {
      first = Math.min(first, places.get((found[1] ?? '').toLowerCase()) ?? first)
      pattern.lastIndex = found.index + 1
    }
    return words[first]?.[1]
  }
}
