import { answersByText, withoutReferences } from '../budget/names/answers-by-text.ts'
import { isTaxonomyParent, resolveCategory, taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { categoryKeywordTable } from './category-keywords.ts'

/** The built-in category, a leaf or a group, that the words of a merchant or description tell; else "Other". */
export function classifyByKeywords(text: string): string {
  return categoryOfLine(withoutReferences(text))
}

const categoryOfLine = answersByText((text) => {
  const line = text.replace(/\s+/g, ' ').trim()
  return fixedCategory(line) ?? keywordCategory(line) ?? 'Other'
}, 5_000)

/** The same, as one of the names that `known` has: the leaf, else the "Other" leaf of its group, else the group. */
export function keywordLeaf(text: string, known: { has(name: string): boolean }): string {
  const name = classifyByKeywords(text)
  if (name === 'Other') return name
  if (!isTaxonomyParent(name) && known.has(name)) return name
  const group = taxonomyParentOf(name)
  return [resolveCategory(group), group].find((other) => known.has(other)) ?? 'Other'
}

export type KeywordRule = { keyword: string; length: number; category: string }

let builtRules: readonly KeywordRule[] | undefined

/** A rule for each keyword of the categories, the longest keyword first. */
export function keywordRules(): readonly KeywordRule[] {
  builtRules ??= categoryKeywordTable
    .flatMap(([category, keywords]) =>
      keywords.map((keyword) => ({ keyword, length: keyword.length, category })),
    )
    .sort((one, other) => other.length - one.length)
  return builtRules
}

/** Tried before the keywords, in this order, and only as whole words. */
const fixedCategoryPatterns: readonly (readonly [category: string, words: readonly string[]])[] = [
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

const fixedCategory = firstWordFinder(
  fixedCategoryPatterns.flatMap(([category, words]) =>
    words.map((word): [string, string] => [word, category]),
  ),
  '\\w',
)

const keywordCategory = firstWordFinder(
  keywordRules().map(({ keyword, category }) => [keyword, category]),
  '[a-z0-9]',
)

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
