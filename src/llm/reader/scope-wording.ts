import type { MerchantScope, Scope } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isKnownShop, phraseOf, readQuotedName, scopeOfName, startsNoName } from './at-names.ts'
import { type CategoryFound, categoryOfBankWord, findCategory, isCategoryWord } from './category-names.ts'
import { goesOnAsOther, merchantNames, wholeNames } from './ledger-names.ts'
import { merchantScope, merchantsHolding } from './merchants.ts'
import { isDateWordsOnly } from './month-words.ts'
import { holdsKey, isPlainWord, nameLetters, nameWords, plainKey } from './name-forms.ts'
import { namedMerchants } from './named-things.ts'
import { titleCase } from './spellings.ts'
import { words as wording } from './wording.ts'

/** A text in small letters; `typed` is the same with its capitals. */
type Question = { text: string; typed: string; context: PlanContext }

/** One way to find what a question is about; null when it finds nothing. */
type Step = (question: Question) => Scope | null

/** What a text in small letters is about, its account aside; `typed` is the same text with its capitals. */
export function readScopeWording(text: string, context: PlanContext, typed: string): Scope {
  for (const step of steps) {
    const scope = step({ text, typed, context })
    if (scope) return scope
  }
  return { kind: 'all' }
}

const steps: readonly Step[] = [
  ({ text, context }) => readQuotedName(text, context),
  longName,
  categoryWording,
  wholeName,
  phraseOfPlace,
  bankWordOfCategory,
  bankWordOfMerchant,
  newName,
  capitalisedName,
]

/** The longest run of words at the start of a phrase that is a merchant. */
function leadingName(
  phrase: string,
  before: string,
  { typed, context }: Omit<Question, 'text'>,
): MerchantScope | null {
  const all = phraseOf(phrase).split(' ')
  for (let size = all.length; size > 0; size--) {
    const run = all.slice(0, size).join(' ')
    const words = nameWords(run).map(({ word }) => word)
    if (words.every((word) => isPlainWord(word) || isCategoryWord(word, context))) continue
    const at = typed.toLowerCase().indexOf(run)
    const isOther = at >= 0 && goesOnAsOther(typed, { at, end: at + run.length }, context)
    if (isOther || isOtherThing(words, all[size], context)) continue
    const match = merchantScope(run, before + phrase, context)
    if (match && !isLongerName(run, all[size], match, { typed, context })) return match
  }
  return null
}

/** "Maple syrup" is nothing of Maple Street Market, of whose name it has a part. */
function isOtherThing(words: readonly string[], next: string | undefined, context: PlanContext): boolean {
  const goesOn = next !== undefined && !isPlainWord(next) && !isCategoryWord(next, context)
  return (goesOn || isJourney.test(next ?? '')) && !merchantNames(context).byLetters.has(nameLetters(words))
}

/** "Blue Bank", with its capitals, is not Blue Door Coffee. */
function isLongerName(
  run: string,
  next: string | undefined,
  { name }: MerchantScope,
  { typed, context }: Omit<Question, 'text'>,
): boolean {
  if (next === undefined || merchantNames(context).byLetters.has(nameLetters(run.split(' ')))) return false
  const at = typed.toLowerCase().indexOf(`${run} ${next}`)
  return at >= 0 && /\p{Lu}/u.test(typed[at + run.length + 1]) && !holdsKey(plainKey(name), plainKey(next))
}

/** A whole name of several words. */
function longName(question: Question): Scope | null {
  const found = namedMerchants(question.text, question.context).find(({ words }) => words.length > 1)
  if (!found) return null
  const [{ name, display }] = found.merchants
  // All checks are shown as "Check", and counted together: the one that was asked for is found by its text.
  const isNumbered = /^\d+$/.test(found.words.at(-1)!.word) && !/\d/.test(display)
  const isOneOfMany =
    isNumbered && merchantNames(question.context).all.filter((each) => each.display === display).length > 1
  return isOneOfMany ? { kind: 'merchant', name, keyword: true } : scopeOfName(found)
}

function wholeName(question: Question): Scope | null {
  const [found] = namedMerchants(question.text, question.context)
  return found ? scopeOfName(found) : null
}

/** A category by its name or an everyday word. A merchant named beside an everyday word wins: "Starbucks coffee". */
function categoryWording(question: Question): Scope | null {
  const { text, context, typed } = question
  const found = findCategory(text, context, typed)
  if (!found) return null
  const names = namesBeside(found, text)
  const shop = names.find((name) => isKnownShop(name) && merchantScope(name, text, context) === null)
  if (shop) return { kind: 'merchant', name: titleCase(shop) }
  // "The food bank" is City Food Bank, and no food.
  const words = plainKey(text.slice(found.at, found.end))
  const isPartOfName = (key: string) => holdsKey(key, words) && merchantsHolding(key, context).length > 0
  const longer = names.find((name) => isPartOfName(plainKey(name)))
  if (longer) return merchantScope(longer, text, context)
  if (found.isOwnName) return { kind: 'category', name: found.category }
  return wholeName(question) ?? { kind: 'category', name: found.category }
}

/** What may be a shop's name beside the word of a category, or around it: "Whole Foods groceries". */
function namesBeside({ at, end }: CategoryFound, text: string): string[] {
  const words = nameWords(text)
  const first = words.findIndex((word) => word.at === at)
  const last = words.findIndex((word) => word.end === end)
  return [
    [first - 2, first - 1],
    [first - 1, first - 1],
    [first - 1, last],
    [first, last + 1],
  ]
    .filter(([from, to]) => from >= 0 && to < words.length)
    .map(([from, to]) => text.slice(words[from].at, words[to].end))
}

/** "My trip to Alaska" and "my Alaska trip" are more than Alaska Airlines. */
const isJourney = /^(?:trip|holiday|vacation|weekend)$/
const journey = '(?:trips?|holidays?|vacations?|flights?|tickets?|travel|drive|weekend)'
const placesOfNames = new RegExp(
  `(?:^|\\b(?:on|at|from|with|(?<!${journey} )to|for|by|my|our|that|is|was|did|does|has|pay|paid|(?<!\\bin )the)\\s+)(?=(\\S.{0,150}))`,
  'g',
)

/** Words behind a verb or preposition that the resolver knows for a merchant. */
function phraseOfPlace(question: Question): Scope | null {
  return merchantBehind(placesOfNames, question)
}

/** The merchant behind "at" or "from", as in "petrol at Shell". */
export function merchantAt(text: string, context: PlanContext, typed: string): MerchantScope | null {
  return merchantBehind(placesOfShops, { text, typed, context })
}

const placesOfShops = /\b(?:at|from)\s+(?=(\S.{0,150}))/g

function merchantBehind(places: RegExp, { text, ...question }: Question): MerchantScope | null {
  for (const { 0: before, 1: phrase } of text.matchAll(places)) {
    const scope = leadingName(phrase, before, question)
    if (scope) return scope
  }
  return null
}

function bankWordOfCategory({ text, context }: Question): Scope | null {
  const found = categoryOfBankWord(text, context)
  if (!found) return null
  // "At Café Müller" is one shop, and not all of its kind.
  const [next] = nameWords(text.slice(found.end))
  const isShop = /(?<!\p{L})at\s+$/u.test(text.slice(0, found.at))
  if (isShop && isOtherThing([text.slice(found.at, found.end)], next?.word, context)) return null
  return { kind: 'category', name: found.category }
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

const opening = /^\W*(?:(?:and|but|so|what about|how about)\s+)*/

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

/** The same beside a category: "groceries at Whole Foods". "Food at restaurants" names no shop. */
export function newShopAt(text: string, context: PlanContext): MerchantScope | null {
  // "Groceries in April, my wife was at Zorblax"
  const clause = text.split(/[,;]/).find((part) => findCategory(part, context)) ?? text
  const phrases = Array.from(clause.matchAll(placesOfShops), ({ 1: behind }) => phraseOf(behind))
  const name = phrases.find(
    (phrase) =>
      isNewName(phrase, context) &&
      (isKnownShop(phrase) || !(findCategory(phrase, context) ?? categoryOfBankWord(phrase, context))),
  )
  return name === undefined ? null : { kind: 'merchant', name: titleCase(name) }
}

const payingBefore = wording(
  '(pay|pays|paid|paying|send|sent|sending|give|gave|given|giving|go|goes|went|gone|going|transfer|transferred)',
)

/** "How much did Next cost me?": a capital inside a sentence makes a plain word a name, but for months and days. */
function capitalisedName({ text, typed, context }: Question): Scope | null {
  const capitals = new Set(
    Array.from(typed.matchAll(/(?<=\p{Ll}\s)\p{Lu}\p{Ll}+/gu), ([word]) => word.toLowerCase()),
  )
  const found = wholeNames(text, context).find(
    ({ words: [{ word }, ...others] }) => others.length === 0 && capitals.has(word) && phraseOf(word) !== '',
  )
  return found ? scopeOfName(found) : null
}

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
