import { knownMerchantKey } from '../../budget/names/known-merchants.ts'
import type { MerchantScope, Scope } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import {
  isKnownShop,
  phraseOf,
  readQuotedOrAtName,
  scopeOfMerchants,
  scopeOfName,
  startsNoName,
} from './at-names.ts'
import { type CategoryFound, categoryOfBankWord, findCategory, isCategoryWord } from './category-names.ts'
import { categoryOfBankPhrase } from './category-words.ts'
import { type MerchantName, merchantNames, merchantsOfBrand } from './ledger-names.ts'
import { merchantScope, merchantsHolding } from './merchants.ts'
import { isDateWordsOnly } from './month-words.ts'
import {
  isPlainWord,
  longestName,
  type NameWord,
  nameLetters,
  nameWords,
  plainKey,
  runLetters,
} from './name-forms.ts'
import { namedMerchants, type Question } from './named-things.ts'
import { commonThreeLetterWords, metricNameWords, wordSet } from './reader-words.ts'
import { brandLabel, titleCase } from './spellings.ts'
import { lengthOf } from './text-spans.ts'
import { words as wording } from './wording.ts'

/** One way to find what a question is about; null when it finds nothing. */
type Step = (question: Question) => Scope | null

/** What a text in small letters is about, its account aside; `typed` is the same text with its capitals. */
export function readScopeWording(text: string, context: PlanContext, typed = text): Scope {
  for (const step of steps) {
    const scope = step({ text, typed, context })
    if (scope) return scope
  }
  return { kind: 'all' }
}

const steps: readonly Step[] = [
  quotedOrAtName,
  nameAlone,
  payerOrPayee,
  longName,
  runOfName,
  categoryWording,
  shortName,
  phraseOfPlace,
  bankWordOfCategory,
  bankWordOfMerchant,
  newName,
]

function quotedOrAtName({ text, context }: Question): Scope | null {
  return readQuotedOrAtName(text, context)
}

/**
 * "Next in May", "free people this year": a name that is all a question says but for its time, however plain its words
 * are. What also asks for a figure is no name there: "total in May".
 */
function nameAlone({ text, context }: Question): Scope | null {
  const { byLetters, byStart } = merchantNames(context)
  const words = nameWords(text.replace(opening, (start) => ' '.repeat(start.length)))
  for (let size = Math.min(words.length, longestName); size > 0; size--) {
    const run = words.slice(0, size)
    const name = text.slice(run[0].at, run.at(-1)!.end)
    if (!isTimeBehind(text.slice(run.at(-1)!.end))) continue
    if (isMeasure(name) || isTimeAlone(name)) return null
    // Who pays at Subway means that by it, though "subway" is also what one rides.
    const category = findCategory(name, context)
    const isCalledSo = byLetters.get(name)?.some(({ display }) => display.toLowerCase() === name)
    if (category?.words.length === size && (category.isOwnName || !isCalledSo)) return null
    // Whole names of several words are found anywhere.
    const known = size > 1 ? byStart : byLetters
    const letters = runLetters(run).find((each) => known.has(each) && (size === 1 || !byLetters.has(each)))
    if (letters) return scopeOfMerchants(known.get(letters)!, name)
  }
  return null
}

const opening = /^\W*(?:(?:and|but|so|what about|how about)\s+)*/

function isTimeBehind(rest: string): boolean {
  const time =
    /^(?:['’]s)?\s+(?:(?:in|for|during|since|over|on)\s+(?=\S)|(?=(?:this|last)\s|(?:19|20)\d\d))(.*?)\W*$/u.exec(
      rest,
    )?.[1]
  return time === undefined ? /^(?:['’]s)?\W*$/u.test(rest) : isDateWordsOnly(time)
}

const isTimeAlone = (name: string) => isDateWordsOnly(name) && phraseOf(name) === ''

function isMeasure(name: string): boolean {
  return metricNameWords.has(name) || figures.has(name.replaceAll(' ', ''))
}

/** What asks for a figure, or for a part of the last answer. */
const figures =
  wordSet(`total totals overall everything all bills purchases transactions average more less same first last latest biggest top best
  worst only just cashback`)

/** "Did Harlow pay me", "what have I paid Verizon", "from Lina". */
function payerOrPayee(question: Question): Scope | null {
  for (const pattern of payerPatterns) {
    for (const { 0: before, 1: phrase } of question.text.matchAll(pattern)) {
      const scope = leadingName(phrase, before, question.context)
      if (scope) return scope
    }
  }
  return null
}

const payerPatterns = [
  /\b(?:from|merchant|vendor|payee|store|shop)\s+(?=(\S.{0,150}))/g,
  /\b(?:did|does|has|have|had)\s+(?:the\s+)?(?!(?:i|we|you|it|they)\b)(\S.{1,40}?)\s+(?:pay|paid|send|sent|give|gave|get|charge|charged|bill|billed|cost|deposit|deposited|transfer|transferred)\b/g,
  /\b(?:i|we)\s+(?:pay|paid|pays)\s+(?:(?:to|with|at|on)\s+)?(?!(?:off|down|back|for|it|that|this|them|my|our|the bill)\b)(?=(\S.{0,150}))/g,
]

/** The longest run of words at the start of a phrase that is a merchant. */
function leadingName(phrase: string, before: string, context: PlanContext): MerchantScope | null {
  const all = phraseOf(phrase).split(' ')
  for (let size = all.length; size > 0; size--) {
    const run = all.slice(0, size).join(' ')
    const words = nameWords(run).map(({ word }) => word)
    if (words.every((word) => isPlainWord(word) || isCategoryWord(word, context))) continue
    if (thingBefore.test(before) && isOtherThing(words, all[size], context)) continue
    const match = merchantScope(run, before + phrase, context)
    if (match) return match
  }
  return null
}

const thingBefore = /^(?:(?:on|for|my|our|the)\s+)?$|\scost$/

/** "Maple syrup" is nothing of Maple Street Market, of whose name it has a part. */
function isOtherThing(words: readonly string[], next: string | undefined, context: PlanContext): boolean {
  const goesOn = next !== undefined && !isPlainWord(next) && !isCategoryWord(next, context)
  return (goesOn || isJourney.test(next ?? '')) && !merchantNames(context).byLetters.has(nameLetters(words))
}

/** A whole name of several words. */
function longName(question: Question): Scope | null {
  const found = namedMerchants(question).find(({ words }) => words.length > 1)
  if (!found) return null
  const [{ name, display }] = found.merchants
  // All checks are shown as "Check", and counted together: the one that was asked for is found by its text.
  const isNumbered = /^\d+$/.test(found.words.at(-1)!.word) && !/\d/.test(display)
  const isOneOfMany =
    isNumbered && merchantNames(question.context).all.filter((each) => each.display === display).length > 1
  return isOneOfMany ? { kind: 'merchant', name, keyword: true } : scopeOfName(found)
}

/** Two to four words that stand in a row in the names of merchants, and are no category. */
function runOfName({ text, context }: Question): Scope | null {
  const { byStart, byWord } = merchantNames(context)
  const words = nameWords(text).map((word) => nameInUse(word, byWord))
  let best: { key: string; merchants: readonly MerchantName[] } | null = null
  for (let start = 0; start < words.length; start++) {
    for (let size = 2; size <= 4 && start + size <= words.length; size++) {
      const run = words.slice(start, start + size)
      if (runStops.has(run.at(-1)!) || runStops.has(run[0])) break
      const key = run.join(' ')
      if (run.every((word) => isPlainWord(word) || word.length < 4) || key.length <= (best?.key.length ?? 0))
        continue
      if (isCategoryPhrase(key, context) || isPartOfAccount(key, context)) continue
      const merchants = merchantsHolding(key, context)
      // "Marks and Spencer" begins MARKS&SPENCER PLC.
      const found = merchants.length > 0 ? merchants : byStart.get(nameLetters(run))
      if (found) best = { key, merchants: found }
    }
  }
  return best ? scopeOfMerchants(best.merchants, best.key) : null
}

const runStops =
  wordSet(`in on for during this last next the my our since between over by at from to with and or than vs versus how much many
  what is was were did do does i we me us a an of per now so far total spent spend spending cost costs month year week
  yearly monthly annual`)

function isCategoryPhrase(key: string, context: PlanContext): boolean {
  return findCategory(key, context)?.words.length === key.split(' ').length
}

function isPartOfAccount(key: string, { accounts }: PlanContext): boolean {
  return accounts.some((account) => plainKey(account).includes(key))
}

/** A category by its name or an everyday word. A merchant named beside an everyday word wins: "Starbucks coffee". */
function categoryWording(question: Question): Scope | null {
  const { text, context, typed } = question
  const found = findCategory(text, context, typed)
  if (!found) return null
  const shop = shopAround(found, text) ?? shopBefore(found, question)
  if (shop) return { kind: 'merchant', name: titleCase(shop) }
  if (found.isOwnName) return { kind: 'category', name: found.category }
  return shortName(question) ?? { kind: 'category', name: found.category }
}

/** A known shop that the ledger lacks, of whose name the word of a category is only a part: "Whole Foods". */
function shopAround({ at, end }: CategoryFound, text: string): string | null {
  const words = nameWords(text)
  const first = words.findIndex((word) => word.at === at)
  const last = words.findIndex((word) => word.end === end)
  const runs = [
    [first - 1, last],
    [first, last + 1],
    [first - 1, last + 1],
  ]
    .filter(([from, to]) => from >= 0 && to < words.length)
    .map(([from, to]) => text.slice(words[from].at, words[to].end))
  return runs.find(isKnownShop) ?? null
}

/** The same right before a category: "Whole Foods groceries" are not all groceries. */
function shopBefore({ at }: CategoryFound, { text, context }: Question): string | null {
  const before = nameWords(text.slice(0, at)).slice(-2)
  const names = before.map((word) => text.slice(word.at, before.at(-1)!.end))
  return names.find((name) => isKnownShop(name) && merchantScope(name, text, context) === null) ?? null
}

/** "My trip to Alaska" and "my Alaska trip" are more than Alaska Airlines. */
const isJourney = /^(?:trip|holiday|vacation|weekend)$/
const journey = '(?:trips?|holidays?|vacations?|flights?|tickets?|travel|drive|weekend)'
const placeBefore = new RegExp(`(?<!\\p{L})(?:in|${journey} to) (?:the )?$`, 'u')
const placesOfNames = new RegExp(
  `(?:^|\\b(?:on|at|from|with|(?<!${journey} )to|for|by|my|our|(?<!\\bin )the)\\s+)(?=(\\S.{0,150}))`,
  'g',
)

/** A whole name of one word, or the first word of a longer one. */
function shortName(question: Question): Scope | null {
  const { text, context } = question
  const [whole] = namedMerchants(question)
  const { byStart } = merchantNames(context)
  const words = nameWords(text)
  const [first] = words
    .filter(({ at }, index) => {
      const word = nameInUse(words[index], byStart)
      // Beside another name it is a part of that: "Blue Bottle" is no Blue Door. "How much on books" means no Books & Co.
      const goesOn = [words[index - 1], words[index + 1]].some(
        (beside) => beside && !isPlainWord(beside.word) && !isCategoryWord(beside.word, context),
      )
      const isThing =
        categoryOfBankPhrase(word) !== null && /(?:on|for|my|our|much|any)\s+$/.test(text.slice(0, at))
      // "In Portland" is a place, and no Portland Parks; nor is "in the park" the Park Cafe.
      const isPlace = placeBefore.test(text.slice(0, at)) || isJourney.test(words[index + 1]?.word ?? '')
      // "Did I park" asks for no Park Cafe.
      const isVerb = ['i', 'we'].includes(words[index - 1]?.word)
      const isName = !goesOn && !isThing && !isPlace && !isVerb
      return isName && byStart.has(word) && canBeFirstWord(word, context)
    })
    .map((word) => nameInUse(word, byStart))
    .sort((one, other) => other.length - one.length)
  if (whole && (!first || lengthOf(whole.words) >= first.length)) return scopeOfName(whole)
  if (!first) return null
  // Amazon is AMZN MKTP, and not Amazon Prime.
  const brand = knownMerchantKey(first, { whole: true })
  const ofBrand = brand === null ? [] : merchantsOfBrand(brand, context)
  if (ofBrand.length === 0) return scopeOfMerchants(byStart.get(first)!, first)
  const name = brandLabel(ofBrand, brand!, question.typed)
  return { kind: 'merchant', name, members: ofBrand.map((merchant) => merchant.name) }
}

/** A word as names have it: without its possessive ending where only that is known. */
function nameInUse({ word, owner }: NameWord, names: { has(word: string): boolean }): string {
  return owner !== undefined && !names.has(word) ? owner : word
}

function canBeFirstWord(word: string, context: PlanContext): boolean {
  if (isPlainWord(word) || isCategoryWord(word, context)) return false
  if (context.accounts.some((account) => plainKey(account).split(' ').includes(word))) return false
  return (
    word.length > 3 ||
    /[^\p{ASCII}]/u.test(word) ||
    (/^[a-z]{3}$/.test(word) && !commonThreeLetterWords.has(word))
  )
}

/** Words behind a verb or preposition that the resolver knows for a merchant. */
function phraseOfPlace(question: Question): Scope | null {
  for (const { 0: before, 1: phrase } of question.text.matchAll(placesOfNames)) {
    const scope = leadingName(phrase, before, question.context)
    if (scope) return scope
  }
  return null
}

function bankWordOfCategory({ text, context }: Question): Scope | null {
  const found = categoryOfBankWord(text, context)
  return found && { kind: 'category', name: found.category }
}

/** A word that the bank writes beside one merchant's rows alone: "Kindergeld". */
function bankWordOfMerchant({ text, context }: Question): Scope | null {
  for (const { word } of nameWords(text)) {
    if (isPlainWord(word) || isCategoryWord(word, context) || word.length < (/^[a-z]/.test(word) ? 5 : 2))
      continue
    const found = context.merchantOfBankWord?.(word)
    // The answer is about the word that was asked for.
    if (found?.isInAllRows) return { kind: 'merchant', name: titleCase(word), members: [found.merchant] }
    if (found) return { kind: 'merchant', name: word, keyword: true }
  }
  return null
}

/** A shop that the ledger lacks: the answer then says that nothing was spent there. */
function newName({ text, context }: Question): Scope | null {
  const alone = phraseOf(text.replace(opening, ''))
  if (isKnownShop(alone)) return { kind: 'merchant', name: titleCase(alone) }
  for (const { index, 0: preposition } of text.matchAll(/\b(?:at|from|with|to)\s+/g)) {
    if (preposition.startsWith('to') && !payingBefore.test(text.slice(0, index))) continue
    const phrase = phraseOf(text.slice(index + preposition.length))
    if (isNewName(phrase, context)) return { kind: 'merchant', name: titleCase(phrase) }
  }
  return null
}

const payingBefore = wording(
  '(pay|pays|paid|paying|send|sent|sending|give|gave|given|giving|go|goes|went|gone|going|transfer|transferred)',
)

function isNewName(phrase: string, { categories, accounts }: PlanContext): boolean {
  const words = nameWords(phrase)
  if (!/\p{L}/u.test(phrase) || phrase.length < 2 || isDateWordsOnly(phrase)) return false
  if (
    startsNoName.test(phrase) ||
    /^(?:the|my|our)\s/.test(phrase) ||
    words.every(({ word }) => isPlainWord(word))
  )
    return false
  const key = plainKey(phrase)
  return (
    !categories.some((category) => plainKey(category) === key) &&
    !accounts.some((account) => plainKey(account).includes(key))
  )
}
