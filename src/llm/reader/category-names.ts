import { answersByObject } from '../../budget/names/answers-by-text.ts'
import { isTaxonomyParent, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { categoryAliases, categoryOfBankPhrase, otherNumberForm } from './category-aliases.ts'
import { monthWordPattern } from './month-words.ts'
import { holdsKey, isPlainWord, type NameWord, nameLetters, nameWords, plainKey } from './name-forms.ts'
import { isReaderWord, metricNameWords, wordSet } from './reader-words.ts'
import { longestApart, type Span } from './text-spans.ts'

type Categories = Pick<PlanContext, 'categories'>

function longest(names: readonly string[]): string | null {
  return names.toSorted((one, other) => other.length - one.length)[0] ?? null
}

function categoryKey(name: string): string {
  return plainKey(name.replaceAll('&', ' and '))
}

/** The category that a text names beside a merchant, as in "groceries at Costco". */
export function categoryBesideMerchant(text: string, { categories }: Categories): string | null {
  const key = categoryKey(text)
  const withColons = ` ${text.toLowerCase().replaceAll('&', ' and ')} `
  // "Coffee at Starbucks", "spent on gas at Costco".
  const everyday = findCategory(text, { categories })
  if (everyday && atBehindTime.test(text.slice(everyday.end))) return everyday.category
  return longest(
    categories.filter((category) => {
      const name = categoryKey(category)
      if (name.length < 4 || !holdsKey(key, name)) return false
      return (
        name.includes(' ') ||
        new RegExp(besideMerchant(RegExp.escape(name)), 'u').test(`${key}\n${withColons}`)
      )
    }),
  )
}

/** "Groceries in May at Costco" */
const betweenTime = '(?:\\s+(?:in|during|this|last)\\s+\\S+(?:\\s+20\\d\\d)?)?'
const atBehindTime = new RegExp(`^${betweenTime}\\s+(?:at|from)(?![\\p{L}\\p{N}])`, 'u')

function besideMerchant(name: string): string {
  const notThings = '(?! (?:month|week|year|day|merchant|account|card)s?\\b)'
  return [
    `\\b(?:in|on|under) ${name}\\b${notThings}`,
    `\\b${name} category\\b`,
    `\\b(?:compare|comparing|comparison of|contrast) (?:my |the |our )?${name}\\b`,
    `\\bfor (?:my |the |our )?${name}\\n`,
    `^(?:my |the |our )?${name}${betweenTime} (?:at|from)\\b`,
    `\\b${name}\\s*:`,
  ].join('|')
}

/** A category that words of a text name, and the place of these words. */
export type CategoryFound = Span & {
  category: string
  /** Found by its own name, and not by an everyday word. */
  isOwnName: boolean
  words: readonly NameWord[]
}

type Phrase = { category: string; isOwnName: boolean }

/** What names each category, by its letters: its own name, its everyday words, then words of its name in either number. */
const categoryPhrases = answersByObject((categories: readonly string[]): ReadonlyMap<string, Phrase> => {
  const phrases = new Map<string, Phrase>()
  const add = (phrase: string, category: string, isOwnName: boolean) => {
    const letters = nameLetters(plainKey(phrase).split(' '))
    if (letters.length > 2 && !phrases.has(letters)) phrases.set(letters, { category, isOwnName })
  }
  for (const category of categories) add(category, category, true)
  for (const category of categories) {
    for (const phrase of categoryAliases(category)) add(phrase, category, false)
  }
  // "Gift spending", where Gifts & Donations has the word, too
  for (const category of categories) {
    const other = otherNumberForm(plainKey(category))
    if (other && !isReaderWord(other) && !doubtfulNames.has(plainKey(category))) add(other, category, false)
  }
  for (const category of categories) {
    for (const word of ownWords(category, categories)) add(word, category, false)
  }
  return phrases
})

function ownWords(category: string, categories: readonly string[]): string[] {
  const forms = (word: string) => [word, ...[otherNumberForm(word) ?? []].flat()]
  return plainKey(category)
    .split(' ')
    .filter((word) => {
      if (word.length < 4 || vagueWords.has(word) || forms(word).some(isPlainWord)) return false
      const isOfOther = (other: string) => forms(word).some((form) => holdsKey(plainKey(other), form))
      return !categories.some((other) => other !== category && isOfOther(other))
    })
    .flatMap(forms)
}

/** Words of category names that say little by themselves. */
const vagueWords = wordSet('fast care goods public professional personal student other')

const longestPhrase = 5

/** The category with the longest name or everyday phrase in a text; `typed` is the same text with its capitals. */
export function findCategory(text: string, context: Categories, typed = text): CategoryFound | null {
  return findCategories(text, context, typed)[0] ?? null
}

/** All categories that a text names, none within another, the longest words first. */
export function findCategories(text: string, { categories }: Categories, typed = text): CategoryFound[] {
  const phrases = categoryPhrases(categories)
  const words = nameWords(text)
  const found: CategoryFound[] = []
  for (let start = 0; start < words.length; start++) {
    for (let end = start + 1; end <= Math.min(words.length, start + longestPhrase); end++) {
      const run = words.slice(start, end)
      const phrase = phrases.get(nameLetters(run.map(({ word }) => word)))
      if (!phrase || (phrase.isOwnName && !isMeant(words, start, end, { text, typed }))) continue
      // What is counted is no thing of its own: "the average per ride".
      if (!phrase.isOwnName && ['per', 'each'].includes(words[start - 1]?.word)) continue
      // "Did we rent a car?"
      if (words[start].word === 'rent' && hiring.has(words[start - 1]?.word)) continue
      found.push({ ...phrase, at: words[start].at, end: words[end - 1].end, words: run })
    }
  }
  return longestApart(found)
}

const hiring = new Set(['i', 'we', 'you'])

/** Names that also mean something else count only where a category is expected. */
function isMeant(
  words: readonly NameWord[],
  start: number,
  end: number,
  { text, typed }: { text: string; typed: string },
): boolean {
  const name = words[start].word
  if (end - start > 1 || !doubtfulNames.has(name)) return true
  // "Coffee, travel and rent" lists it as "and" would.
  const isListed = text.slice(words[start - 1]?.end ?? 0, words[start].at).includes(',')
  const before = isListed ? 'and' : (words[start - 1]?.word ?? '')
  const after = words[end]?.word ?? ''
  if (after === 'category') return true
  const isWhole = after === '' || behindThing.test(after)
  if (name === 'other') {
    if (/^(?:in|under)$/.test(before) || (before === 'on' && isWhole)) return true
    // "My other spending", but not "any other purchases".
    if (/^(?:my|our)?$/.test(before) && /^(?:spending|expenses|costs)$/.test(after)) return true
    if (words.length === 1) return true
    return /(?<=\S\s+)Other\b(?! [a-z]+ing\b)/.test(typed)
  }
  if (metricNameWords.has(name)) return /^(?:in|on|under)$/.test(before)
  if (rowsOfThing.test(after) || timeBefore.test(before)) return true
  if (start === 0) return isWhole
  // "Was travel higher in May?", but not "I was shopping".
  if (/^(?:is|was|did|has)$/.test(before) && !/^(?:i|we|who|he|she|they)$/.test(words[start - 2]?.word ?? ''))
    return true
  return beforeThing.test(before)
}

const beforeThing =
  /^(?:in|on|for|to|of|under|the|my|our|total|all|whole|show|list|display|see|compare|much|and|or|plus|vs|versus|than|down|itemi[sz]e|spen[dt]|average|avg|typical|usual)$/
const rowsOfThing = /^(?:spending|expenses|charges|bill|costs?|purchases?|transactions?|payments?|budget)$/
const timeBefore = new RegExp(
  `^(?:${monthWordPattern}|(?:19|20)\\d\\d|(?:month|quarter|year)s?|monthly|yearly)$`,
)

/** A time or another thing follows: "travel agency" goes on as a name. */
const behindThing =
  /^(?:in|during|for|last|this|so|since|from|between|until|before|after|yesterday|today|q[1-4]|(?:19|20)\d\d|and|or|plus|vs|versus|by|compared)$/

const doubtfulNames = wordSet(
  'other services travel shopping income investments transfers deposit withdrawal',
)

/**
 * The category of a word that bank files know, in any language: one behind "on", "for", "at" or "my", or at the start.
 * Only for a text in which nothing else was found.
 */
export function categoryOfBankWord(text: string, { categories }: Categories): CategoryFound | null {
  const words = nameWords(text)
  for (const [start, { at, word }] of words.entries()) {
    if (isPlainWord(word) || isFalseFriend(word) || (start > 0 && !placesOfThings.has(words[start - 1].word)))
      continue
    for (let end = Math.min(words.length, start + 3); end > start; end--) {
      const phrase = text.slice(at, words[end - 1].end)
      const category = categoryOfBankPhrase(phrase)
      if (!category || !categories.includes(category)) continue
      if (category.startsWith('Other ') || isTaxonomyParent(category)) continue
      if (['Income', 'Transfers'].includes(taxonomyParentOf(category))) continue
      return { category, isOwnName: false, at, end: words[end - 1].end, words: words.slice(start, end) }
    }
  }
  return null
}

/** Whether an English word means something else in the language, or at the bank, from which it comes. */
export function isFalseFriend(word: string): boolean {
  return falseFriends.has(word)
}

const falseFriends =
  wordSet(`kind kinds mode habit habits course courses essence handy born motion tag tags refuse refuses bare buffer btw present fly
  stats giving renting banking event events legal tech app apps birthday christmas bonus
  delivery`)

const placesOfThings = wordSet('in on for at to my our the any')

/** Whether a word stands in a category's name or among its everyday words, in either number. */
export function isCategoryWord(word: string, { categories }: Pick<PlanContext, 'categories'>): boolean {
  const all = categoryWordsOf(categories)
  const other = otherNumberForm(word)
  return all.has(word) || (other !== null && all.has(other))
}

const categoryWordsOf = answersByObject((categories: readonly string[]): ReadonlySet<string> => {
  const phrases = categories.flatMap((category) => [category, ...categoryAliases(category)])
  return new Set(phrases.flatMap((phrase) => plainKey(phrase).split(' ')))
})
