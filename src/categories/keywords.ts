import { readableLetters } from '../bridge/plain-letters.ts'
import { currentRegion } from '../budget/money/regions.ts'
import { answersByLine, answersByText } from '../budget/names/answers-by-text.ts'
import { bankWordsIn } from '../budget/names/bank-words.ts'
import {
  isMoneySpent,
  isTaxonomyParent,
  resolveCategory,
  taxonomyParentOf,
} from '../budget/names/taxonomy.ts'
import { categoryKeywordTable, countriesBehind } from './category-keywords.ts'
import { leafOfIncome } from './leaf-of-meaning.ts'
import { shopFinder } from './shop-words.ts'

/**
 * The built-in category, a leaf or a group, that the words of a merchant or description tell; else "Other". Money out,
 * a negative `amount`, is never income.
 */
export function classifyByKeywords(text: string, amount = 0): string {
  return classified(text, amount).category
}

/** The same, as one of the names that `known` has: the leaf, else the "Other" leaf of its group, else the group. */
export function keywordLeaf(text: string, known: { has(name: string): boolean }, amount = 0): string {
  const name = classifyByKeywords(text, amount)
  if (name === 'Other') return name
  if (!isTaxonomyParent(name) && known.has(name)) return name
  const group = taxonomyParentOf(name)
  return [resolveCategory(group), group].find((other) => known.has(other)) ?? 'Other'
}

/**
 * The leaf of the shop that a text names, where a bank or its feed only had the group to tell: what is `stated` takes what
 * no other leaf does. A mere word such as "store" does not speak against the group.
 */
export function leafOfNamedShop(
  stated: string,
  text: string,
  known: { has(name: string): boolean },
  amount = 0,
): string | null {
  if (!stated.startsWith('Other ') || !isMoneySpent(stated)) return null
  const { category, isShop } = classified(text, amount)
  const isNearer = isShop && isMoneySpent(category) && !category.startsWith('Other ') && known.has(category)
  return isNearer ? category : null
}

type Classified = { category: string; isShop?: true }

function classified(text: string, amount: number): Classified {
  return classifierOf(`${amount < 0 ? 'out' : 'in'} ${currentRegion().code}`)(text)
}

// A ledger is in one country: these are its money in and its money out.
const classifierOf = answersByText(classifier, 2)

function classifier(directionAndCountry: string): (text: string) => Classified {
  const [direction, country = ''] = directionAndCountry.split(' ')
  const isMoneyOut = direction === 'out'
  const shop = shopFinder(country)
  const fixedWord = firstWordFinder(wordsWithCategory(fixedCategoryPatterns, country), '\\w')
  const keyword = firstWordFinder(keywordRules(country, isMoneyOut), '[a-z0-9]')
  const misleading = misleadingWords(country)
  return answersByLine((text) => {
    // Behind a payee "BP" is how a bill was paid, and no petrol station.
    const line = readableLetters(text)
      .replace(/\s+/g, ' ')
      .trim()
      .replace(/(?<=\S) bp$/i, '')
      .replace(/\b(?:tfr|tfer|trf|trsf)\b/gi, 'transfer')
    const plain = line.replace(misleading, '')
    const income = isMoneyOut ? null : incomeIn(line)
    if (income !== null) return { category: income }
    const leaf = shop(line)
    if (leaf !== undefined) return { category: leaf, isShop: true }
    return { category: fixedWord(plain) ?? keyword(plain) ?? 'Other' }
  }, 5_000)
}

/** The leaf of Income that the longest of the bank's words in a line says. */
function incomeIn(line: string): string | null {
  const earned = bankWordsIn(line).filter(({ meaning }) => leafOfIncome(meaning) !== null)
  const longest = earned.toSorted((one, other) => other.letters - one.letters)[0]
  return longest ? leafOfIncome(longest.meaning) : null
}

/**
 * Finds "spa" where it is how an Italian company ends its name, which at home its town may follow, and "internet" where
 * it is how somebody paid.
 */
function misleadingWords(country: string): RegExp {
  const paying = `(?:${wordsForPaying.join('|')})`
  return new RegExp(
    [
      String.raw`\bspa(?<!(?:\b(?:day|nail|med|hair|beauty)|&) spa)\b${country === 'IT' ? '' : '$'}`,
      String.raw`\binternet(?:(?=[ -]${paying}\b)|(?<=\b${paying}[ -]internet)\b)`,
    ].join('|'),
    'gi',
  )
}

const wordsForPaying = [
  ...['payment', 'pymt', 'pmt', 'bpay', 'bill pay(?:ment)?', 'transfer', 'purchase', 'banking'],
  ...['zahlung', 'einkauf', 'betaling', 'achat', 'paiement', 'pago', 'compra'],
  // Some banks lose the "Ü".
  String.raw`\S{0,3}berweisung`,
]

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

/** The keywords of a country, the longest first: a longer one says more. */
function keywordRules(country: string, isMoneyOut: boolean) {
  return wordsWithCategory(categoryKeywordTable, country)
    .filter(([, category]) => !(isMoneyOut && taxonomyParentOf(category) === 'Income'))
    .sort(([one], [other]) => other.length - one.length)
}

type CategoryWords = readonly (readonly [category: string, words: readonly string[]])[]

function wordsWithCategory(table: CategoryWords, country: string): [word: string, category: string][] {
  return table.flatMap(([category, entries]) =>
    entries
      .map(countriesBehind)
      .filter(({ countries }) => countries.length === 0 || countries.includes(country))
      .map(({ word }): [string, string] => [word, category]),
  )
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
