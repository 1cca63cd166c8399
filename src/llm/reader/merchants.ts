import { displayMerchant } from '../../budget/names/display-name.ts'
import { knownMerchantKey } from '../../budget/names/known-merchants.ts'
import type { MerchantScope } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { categoryOfBankPhrase } from './category-aliases.ts'
import { isCategoryWord } from './category-names.ts'
import {
  goesOnAsOther,
  type MerchantName,
  merchantNames,
  merchantsOfBrand,
  spokenLetters,
  wholeNames,
} from './ledger-names.ts'
import { findName, holdsKey, isPlainWord, nameLetters, nameWords, plainKey } from './name-forms.ts'
import { commonThreeLetterWords, genericNameWords, wordSet } from './reader-words.ts'
import { brandLabel, ledgerSpelling, userCapitalisation } from './spellings.ts'

/** Merchants of the ledger, never none, under the name that the answer shows. */
type MerchantMatch = { label: string; members: string[] }

type Phrase = {
  /** As it was found in the question, and its key without a leading article. */
  text: string
  key: string
  words: string[]
  letters: string
  question: string
  context: PlanContext
}

/** Gives merchants, null where it finds none, or "none" where nothing after it may look either. */
type Step = (phrase: Phrase) => MerchantMatch | 'none' | null

/** The merchants that a phrase of the question means, or null when none can be told apart. */
export function resolveMerchant(text: string, question: string, context: PlanContext): MerchantMatch | null {
  const key = plainKey(text).replace(/^(?:the|my|our|an?) (?=.)/, '')
  const words = key.split(' ')
  if (key === '') return null
  if (findName(question, text).length === 0) return nameThatBegins(key, question, context)
  const phrase = { text, key, words, letters: nameLetters(words), question, context }
  for (const step of steps) {
    const match = step(phrase)
    if (match) return match === 'none' ? null : match
  }
  return null
}

/** The same as the scope of a question. */
export function merchantScope(text: string, question: string, context: PlanContext): MerchantScope | null {
  const match = resolveMerchant(text, question, context)
  return match && { kind: 'merchant', name: match.label, members: match.members }
}

/** The merchant of the question with which a longer phrase begins that does not stand there itself. */
function nameThatBegins(key: string, question: string, context: PlanContext): MerchantMatch | null {
  const found = wholeNames(question, context).find(({ words }) => {
    const name = words.map(({ word }) => word).join(' ')
    return key.startsWith(`${name} `) && !isPlainWord(name)
  })
  return found ? matchOf(found.merchants, found.merchants[0].display) : null
}

const steps: readonly Step[] = [
  wholeName,
  possessiveOrPlural,
  statementDebris,
  brand,
  firstWords,
  distinctiveWord,
  wordInAnotherForm,
  runOfWords,
  abbreviation,
  initials,
  japaneseName,
]

function wholeName({ text, letters, question, context }: Phrase): MerchantMatch | null {
  const { byLetters } = merchantNames(context)
  const members = byLetters.get(nameLetters(plainKey(text).split(' '))) ?? byLetters.get(letters)
  return members ? matchOf(members, userCapitalisation(members[0].display, question)) : null
}

/** "Blue Finch's", "blue finches". */
function possessiveOrPlural({ text, question, context }: Phrase): MerchantMatch | null {
  const base = possessiveOrPluralBase(text, context)
  if (base === null) return null
  return resolveMerchant(base, singularizeMerchantWords(question, context), context) ?? null
}

/** With a number or a payment service in it, a phrase is a line of a statement: only the whole one would do. */
function statementDebris({ text }: Phrase): 'none' | null {
  return plainKey(displayMerchant(text)) === plainKey(text) ? null : 'none'
}

function brand({ text, words, question, context }: Phrase): MerchantMatch | null {
  // "Amzn" is all of a name, too.
  const whole = knownMerchantKey(text, { whole: true })
  const key = whole ?? knownMerchantKey(text)
  if (key === null || isPlainWord(key)) return null
  // Uber Freight is another than Uber, and Apple Pay than Apple.
  const ofBrand = plainKey(key).split(' ')
  const saysMore = words.some(
    (word) =>
      word === 'pay' || (!ofBrand.includes(word) && !isPlainWord(word) && !isCategoryWord(word, context)),
  )
  const [found] = findName(question, key)
  if (whole === null && (saysMore || !found || goesOnAsOther(question, found, context))) return null
  const members = merchantsOfBrand(key, context)
  return members.length > 0 ? matchOf(members, brandLabel(members, key, question)) : null
}

/** "Harlow" is Harlow Medical Group, "bluefinch" Blue Finch Coffee. */
function firstWords({ key, words, letters, question, context }: Phrase): MerchantMatch | null {
  const isShort = /^[a-z\d]{2}$/.test(key) && !isPlainWord(key) && !shortWords.has(key)
  if (words.length === 1 && !canStandAlone(key, context) && !(isShort && isPlaceOfShop(key, question)))
    return null
  const members = merchantNames(context).byStart.get(letters)
  if (!members) return null
  const label = isOneName(members) ? members[0].display : ledgerSpelling(key, question, context)
  return matchOf(members, label)
}

/** Two letters that begin many names, or that mean a place: "la" is no La Poste. */
const shortWords = wordSet('la le el il un de di da du st mr ms dr tv pc uk eu ny ai cb jp')

/** A later word of a name: only where a shop is expected, as in "at Lina", "the Miramar" or "Lina in May", and not "the Lina trip". */
function distinctiveWord({ key, words, question, context }: Phrase): MerchantMatch | null {
  if (words.length > 1 || !canStandAlone(key, context) || !isPlaceOfShop(key, question)) return null
  return onlyName(merchantNames(context).byWord.get(key))
}

function isPlaceOfShop(word: string, question: string): boolean {
  const all = nameWords(question).map((other) => other.word)
  return all.some(
    (other, index) =>
      other === word &&
      // "Books in May" are no Book Shop.
      ((index === 0 && categoryOfBankPhrase(word) === null) ||
        ['at', 'the', 'pay', 'paid'].includes(all[index - 1])) &&
      !['trip', 'holiday'].includes(all[index + 1]),
  )
}

/** "finches" finds a merchant that holds "finch", "baker" one that holds "bakery". */
function wordInAnotherForm({ key, words, question, context }: Phrase): MerchantMatch | null {
  if (words.length > 1 || !/^\p{L}{4,}$/u.test(key) || !canStandAlone(key, context)) return null
  if (!isPlaceOfShop(key, question)) return null
  const stem = key.replace(/ers?$/, '')
  const forms = [
    ...(stem.length > 3 ? endings.map((ending) => stem + ending) : []),
    ...endings.flatMap((ending) => (ending && key.endsWith(ending) ? [key.slice(0, -ending.length)] : [])),
  ].filter((form) => form.length > 3 && form !== key && canStandAlone(form, context))
  const { byWord } = merchantNames(context)
  return onlyName([...new Set(forms.flatMap((form) => byWord.get(form) ?? []))])
}

const endings = ['', 's', 'es', 'ing', 'er', 'ers', 'ed']

/** Two to four words that stand in a row in one name. */
function runOfWords({ key, words, context }: Phrase): MerchantMatch | null {
  if (words.length < 2 || words.length > 4) return null
  if (words.every((word) => genericNameWords.has(word) || word.length < 3)) return null
  if (context.categories.some((category) => plainKey(category) === key)) return null
  return onlyName(merchantsHolding(key, context))
}

/** The merchants whose name holds the words of a key in a row. */
export function merchantsHolding(key: string, context: PlanContext): MerchantName[] {
  const merchants = merchantNames(context).byWord.get(key.split(' ')[0]) ?? []
  return merchants.filter(({ keys }) => keys.some((name) => holdsKey(name, key)))
}

/** "BLFNCH 0423" is Blue Finch: the letters of the code stand in the phrase in their order, and its vowels are gone. */
function abbreviation({ key, words, question, context }: Phrase): MerchantMatch | null {
  const letters = key.replace(/\P{L}/gu, '')
  if (letters.length < 5 || words.some((word) => isPlainWord(word) || isCategoryWord(word, context)))
    return null
  const codes = merchantNames(context).all.flatMap((merchant) => {
    const [code = ''] = /\p{L}+/u.exec(merchant.keys[0] ?? '') ?? []
    const isCode = code.length > 3 && code.length < letters.length && code.length * 2 >= letters.length
    return isCode && code[0] === letters[0] && !/.[aeiou]/.test(code) && hasInOrder(letters, code)
      ? [{ code, merchant }]
      : []
  })
  if (new Set(codes.map(({ code }) => code)).size !== 1) return null
  return matchOf(
    codes.map(({ merchant }) => merchant),
    ledgerSpelling(key, question, context),
  )
}

function hasInOrder(letters: string, code: string): boolean {
  let at = 0
  for (const letter of letters) if (letter === code[at]) at++
  return at === code.length
}

/** "M&S" is MARKS&SPENCER PLC, and "at DB" Deutsche Bahn. */
function initials({ text, key, words, question, context }: Phrase): MerchantMatch | null {
  const isShort = /^[a-z]{2}$/.test(key) && !isPlainWord(key) && !shortWords.has(key)
  const isJoined = /^\p{L}(?:\s?(?:&|\+|and)\s?\p{L})+$/iu.test(text)
  if (!isJoined && !(isShort && isPlaceOfShop(key, question))) return null
  const letters = nameLetters(words)
  const initialsOf = (key: string) =>
    nameLetters(key.split(' ')).length > letters.length && firstLetters(key) === letters
  return onlyName(merchantNames(context).all.filter(({ keys }) => keys.some(initialsOf)))
}

function firstLetters(key: string): string {
  return key
    .split(' ')
    .flatMap((word) => (word === 'and' ? [] : [word[0]]))
    .join('')
}

/** "Starbucks" is スターバックス. */
function japaneseName({ words, context }: Phrase): MerchantMatch | null {
  if (words.length === 1 && words.every((word) => isPlainWord(word) || isCategoryWord(word, context)))
    return null
  return onlyName(merchantNames(context).spokenAs(spokenLetters(words)))
}

/** Whether a single word can name a shop: no word of questions, dates, categories or accounts does. */
function canStandAlone(word: string, context: PlanContext): boolean {
  if (isPlainWord(word) || word.length < 3 || (/^[a-z]{3}$/.test(word) && commonThreeLetterWords.has(word))) {
    return false
  }
  return (
    !isCategoryWord(word, context) && !context.accounts.some((account) => holdsKey(plainKey(account), word))
  )
}

function onlyName(merchants: readonly MerchantName[] = []): MerchantMatch | null {
  return merchants.length > 0 && isOneName(merchants) ? matchOf(merchants, merchants[0].display) : null
}

function isOneName([first, ...others]: readonly MerchantName[]): boolean {
  return others.every(({ display }) => display.toLowerCase() === first.display.toLowerCase())
}

function matchOf(merchants: readonly MerchantName[], label: string): MerchantMatch {
  return { label, members: merchants.map(({ name }) => name) }
}

/** The name before a possessive or plural ending, when the words of a merchant begin with it. */
function possessiveOrPluralBase(phrase: string, context: PlanContext): string | null {
  const key = plainKey(phrase)
  const lastWord = key.split(' ').at(-1)!
  const isPossessive = /['’]s?\s*$/i.test(phrase)
  const isName = (name: string) => isMerchantStart(name, context)
  if (!key.endsWith('s') || isName(key) || isPlainWord(lastWord)) return null
  if (context.accounts.some((account) => holdsKey(plainKey(account), lastWord))) return null
  if (!isPossessive && isCategoryWord(lastWord, context)) return null
  const bases = [key.replace(/es$/, ''), key.replace(/s$/, '')]
  const base = bases.find((name) => name !== key && isName(name) && !isPlainWord(name))
  return base ?? null
}

function isMerchantStart(key: string, context: PlanContext): boolean {
  const { byLetters, byStart } = merchantNames(context)
  const letters = nameLetters(key.split(' '))
  return key.length > 2 && (byLetters.has(letters) || byStart.has(letters))
}

/** The question with plural forms of merchant names made singular. */
export function singularizeMerchantWords(question: string, context: PlanContext): string {
  const words = nameWords(question)
  let singular = question
  // From the end on, so that the places before stay true.
  for (let last = words.length - 1; last >= 0; last--) {
    if (!words[last].word.endsWith('s')) continue
    for (let first = Math.max(0, last - 2); first <= last; first++) {
      const [at, end] = [words[first].at, words[last].end]
      const typed = question.slice(at, end)
      // "Average Joes" is a name itself, and no plural of Joe.
      if (last > first && isMerchantStart(plainKey(typed), context)) {
        last = first
        break
      }
      const base = possessiveOrPluralBase(typed, context)
      // "Cafes" are many, and no shop called Café Müller.
      if (base === null || (!/['’]/.test(typed) && categoryOfBankPhrase(typed) !== null)) continue
      const cut = [/['’]?s$/i, /s['’]?$/i, /es$/i].map((ending) => typed.replace(ending, ''))
      singular =
        singular.slice(0, at) + (cut.find((text) => plainKey(text) === base) ?? typed) + singular.slice(end)
      last = first
      break
    }
  }
  return singular
}
