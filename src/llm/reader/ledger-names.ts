import { spellingsOf } from '../../bridge/plain-letters.ts'
import { answersByObject, answersByText } from '../../budget/names/answers-by-text.ts'
import { displayMerchant } from '../../budget/names/display-name.ts'
import { knownMerchantKey } from '../../budget/names/known-merchants.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isJapanese, isSpokenAs } from './japanese-names.ts'
import { lettersMistyped } from './letter-distance.ts'
import {
  holdsKey,
  isPlainWord,
  longestName,
  type NameWord,
  nameLetters,
  nameWords,
  plainKey,
  runLetters,
  wordOfNumber,
} from './name-forms.ts'
import { questionStopWords, wordSet } from './reader-words.ts'
import { lengthOf, type Span, spanOf } from './text-spans.ts'

/** A merchant of the ledger. */
export type MerchantName = {
  /** As rows carry it. */
  name: string
  /** As it is shown. */
  display: string
  /** The key of what is shown, of the spellings with "ae" for "ä" and the like, and of each without what banks add. */
  keys: readonly string[]
}

type MerchantNames = {
  /** By the letters of a whole name, however its words are parted. */
  byLetters: ReadonlyMap<string, readonly MerchantName[]>
  /** By the letters of its first words. */
  byStart: ReadonlyMap<string, readonly MerchantName[]>
  byWord: ReadonlyMap<string, readonly MerchantName[]>
  /** Those with a Japanese name that sounds like Latin letters: "starbucks" is スターバックス. */
  spokenAs(latin: string): readonly MerchantName[]
  all: readonly MerchantName[]
}

/** A whole name that stands in a text. */
export type NameFound = { merchants: readonly MerchantName[]; words: readonly NameWord[] }

/** The merchants of a context, looked up by their words. */
export function merchantNames({ merchants }: Pick<PlanContext, 'merchants'>): MerchantNames {
  return namesOf(merchants)
}

const namesOf = answersByObject(compile)

function compile(merchants: readonly string[]): MerchantNames {
  const [byLetters, byStart, byWord, byBareName] = [nameMap(), nameMap(), nameMap(), nameMap()]
  const all = merchants.map((name) => {
    const display = displayMerchant(name) || name
    // A payment service stands before the last "*".
    const spellings = [display, name, name.slice(name.lastIndexOf('*') + 1)].flatMap(spellingsOf)
    const written = new Set(spellings.map(plainKey).filter(Boolean))
    const bare = new Set([...written].map(withoutAdditions)).difference(written)
    const merchant = { name, display, keys: [...written, ...bare] }
    for (const key of written) {
      const words = key.split(' ')
      for (const word of words) add(byWord, word, merchant)
      for (let size = 1; size < words.length; size++)
        add(byStart, nameLetters(words.slice(0, size)), merchant)
      // "モバイルSuica" is also asked for as Suica.
      const second = words.findIndex(
        (word, index) => index > 0 && isLatin(word) !== isLatin(words[index - 1]),
      )
      if (second > 0) add(byStart, nameLetters(words.slice(second)), merchant)
      for (const letters of withAndWithoutThe(words)) add(byLetters, letters, merchant)
    }
    for (const key of bare)
      for (const letters of withAndWithoutThe(key.split(' '))) add(byBareName, letters, merchant)
    return merchant
  })
  for (const [letters, named] of byBareName) {
    // Tesco Stores and Tesco Express are both Tesco, but a plain word begins the names of many: Next Retail, Next Level.
    const isPlain = named.every(({ keys }) => isPlainWord(keys[0].split(' ')[0]))
    if (!byLetters.has(letters)) byLetters.set(letters, isPlain ? named : (byStart.get(letters) ?? named))
  }
  const japanese = all.filter(({ keys }) => keys.some(isJapanese))
  const spokenAs = answersByText((latin) =>
    japanese.filter(({ keys }) => keys.flatMap(startsOf).some((name) => isSpokenAs(latin, name))),
  )
  return { byLetters, byStart, byWord, spokenAs, all }
}

/** A name with its branch is also asked for without it: "スターバックス 渋谷店". */
function startsOf(key: string): string[] {
  const words = key.split(' ')
  return words.map((_, last) => words.slice(0, last + 1).join(' '))
}

/** "The Home Depot" and "Home Depot" are one. */
function withAndWithoutThe(words: readonly string[]): string[] {
  const letters = nameLetters(words)
  return [letters, words[0] === 'the' ? nameLetters(words.slice(1)) : `the${letters}`]
}

/** "Next Retail Ltd" is Next, "Zizzi 22" Zizzi, and "Bol.com BV" Bol. */
function withoutAdditions(key: string): string {
  const words = key.replace(/ co (?=uk$|jp$)/, ' ').split(' ')
  while (words.length > 1 && isAddition(words.at(-1)!)) words.pop()
  return /\p{L}/u.test(words.join('')) ? words.join(' ') : key
}

const isAddition = (word: string) => /^\d+$/.test(word) || additions.has(word)

/** Forms of companies, countries, and what a branch calls itself. */
const additions =
  wordSet(`ltd limited plc inc llc corp gmbh ag kg ug ohg eg ev sa sas sarl sl srl spa bv nv ab oy aps kk uk gb usa eu us com net
  de fr es it nl retail supermarkt store stores superstore supermarket restaurant restaurants group online`)

const isLatin = (word: string) => /^[\p{Script=Latin}\d]/u.test(word)

const nameMap = () => new Map<string, MerchantName[]>()

function add(map: Map<string, MerchantName[]>, key: string, merchant: MerchantName): void {
  const known = map.get(key)
  if (!known) map.set(key, [merchant])
  else if (known.at(-1) !== merchant) known.push(merchant)
}

/** The whole merchant names in a text, the longest first. Of names within one another all are given. */
export function wholeNames(text: string, context: Pick<PlanContext, 'merchants'>): NameFound[] {
  const { byLetters, spokenAs } = merchantNames(context)
  const words = nameWords(text)
  const found: NameFound[] = []
  for (let start = 0; start < words.length; start++) {
    const last = Math.min(words.length, start + longestName)
    for (let end = start + 1; end <= last; end++) {
      const run = words.slice(start, end)
      const letters = runLetters(run).find((spelling) => byLetters.has(spelling))
      const merchants = letters && byLetters.get(letters)
      // A short name in two pieces is chance: "in to" is no "Into".
      if (merchants && (letters.length > 5 || merchants.some(({ keys }) => keys.some(isRun(run))))) {
        found.push({ merchants, words: run })
      } else if (canBeSpoken(run)) {
        const spoken = spokenAs(spokenLetters(run.map(({ word }) => word)))
        if (spoken.length > 0) found.push({ merchants: spoken, words: run })
      }
    }
  }
  return found
    .filter(({ words }) => !goesOnAsOther(text, spanOf(words), context))
    .sort((one, other) => lengthOf(other.words) - lengthOf(one.words))
}

/** "At Lawson" and "Lawson in" would sound much like Lawson. */
function canBeSpoken(run: readonly NameWord[]): boolean {
  const isOwnWord = ({ word }: NameWord) => !isPlainWord(word) || /^\d/.test(nameLetters([word]))
  return isOwnWord(run[0]) && isOwnWord(run.at(-1)!)
}

/** The letters of words as they are spoken: "7-Eleven" is "seveneleven". */
export function spokenLetters(words: readonly string[]): string {
  return words.map(wordOfNumber).join('')
}

const isRun = (run: readonly NameWord[]) => {
  const plain = (words: readonly string[]) =>
    words
      .filter((word) => word !== 'and' && word !== 'the')
      .map(wordOfNumber)
      .join(' ')
  const key = plain(run.map(({ word }) => word))
  return (name: string) => !key.includes(' ') || plain(name.split(' ')) === key
}

/** Whether a name only begins another one: "with Apple Pay", or "Uber Eat", which is nearly Uber Eats. */
export function goesOnAsOther(
  text: string,
  { at, end }: Span,
  context: Pick<PlanContext, 'merchants'>,
): boolean {
  const rest = text.slice(end)
  // "Apple Pay" alone is one, and an employer pays, too: "what did Apple pay me?"
  if (/^\s+pay(?![\p{L}\p{N}])/iu.test(rest))
    return paidBy.test(text.slice(0, at)) || (at === 0 && /^\s+pay$/i.test(rest))
  const [next] = nameWords(rest)
  if (!next || questionStopWords.has(next.word)) return false
  const start = nameLetters(nameWords(text.slice(at, end)).map(({ word }) => word))
  const longer = (merchantNames(context).byStart.get(start) ?? []).flatMap(({ keys }) => keys)
  const missed = longer.map((key) => lettersMistyped(start + next.word, nameLetters(key.split(' '))))
  return missed.some((letters) => letters > 0 && letters < Infinity)
}

const paidBy = /(?<!\p{L})(?:with|using|via|through|by|on|over|spen[dt] at)\s+$/iu

/** The ledger merchant with the longest name that stands whole in the text. A word of questions alone is none. */
export function merchantNamedInText(text: string, context: Pick<PlanContext, 'merchants'>): string | null {
  const found = wholeNames(text, context).find(
    ({ words }) => words.length > 1 || (words[0].word.length > 1 && !isPlainWord(words[0].word)),
  )
  return found?.merchants[0].name ?? null
}

/** Whether a merchant, a category or an account has this word in its name. */
export function isWordOfName(
  word: string,
  { merchants, categories, accounts }: Pick<PlanContext, 'merchants' | 'categories' | 'accounts'>,
): boolean {
  const others = [...categories, ...accounts]
  return (
    merchantNames({ merchants }).byWord.has(word) || others.some((name) => holdsKey(plainKey(name), word))
  )
}

/** The merchants that the shipped list knows under one key. */
export function merchantsOfBrand(
  brand: string,
  { merchants }: Pick<PlanContext, 'merchants'>,
): readonly MerchantName[] {
  return namesByBrand(merchants).get(brand) ?? []
}

const namesByBrand = answersByObject((merchants: readonly string[]) => {
  const byBrand = nameMap()
  for (const merchant of namesOf(merchants).all) {
    const key = knownMerchantKey(merchant.name)
    if (key) add(byBrand, key, merchant)
  }
  return byBrand
})
