import { knownMerchantKey } from '../../budget/names/known-merchants.ts'
import type { MerchantScope, Scope } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { findCategory } from './category-names.ts'
import { type NameFound, wholeNames } from './ledger-names.ts'
import { isDateWordsOnly } from './month-words.ts'
import { isPlainWord, nameKey, nameWords } from './name-forms.ts'
import { wordSet } from './reader-words.ts'
import { titleCase } from './spellings.ts'
import { countOf } from './times-from-today.ts'

/** A name in quotation marks. */
export function readQuotedName(text: string, context: PlanContext): Scope | null {
  const [, ...names] = quotedName.exec(text) ?? []
  const name = names.find((each) => each !== undefined)?.trim()
  if (name === undefined || nameKey(name) === '') return null
  const match = wholeNames(name, context).find(({ words }) => words.length === nameWords(name).length)
  if (match) return scopeOfName(match)
  const category = findCategory(name, context)
  if (category && category.words.length === nameWords(name).length)
    return { kind: 'category', name: category.category }
  // Its own reader finds the account.
  if (context.accounts.some((account) => nameKey(account) === nameKey(name))) return null
  return { kind: 'merchant', name }
}

const quotedName =
  /(?<![\p{L}\p{N}])(?:at|from|with|to|merchant|for|vendor|payee|store|shop)\s+(?:"([^"]{1,60})"|“([^”]{1,60})”|'(.{1,60}?)'(?=[\s.,;:!?]|$))/u

/** No name with its time is longer, and a pasted text has thousands of places to look at. */
const longestPhrase = 150

/** Whether the shipped list knows a shop of this name, in the ledger or not: "Whole Foods" is no food. */
export function isKnownShop(phrase: string): boolean {
  return !isPlainWord(phrase) && knownMerchantKey(phrase, { whole: true }) !== null
}

/** The merchants that a text names, as they are shown, or, where these are several names, as they were asked for. */
export function scopeOfName({ merchants, words }: NameFound): MerchantScope {
  const [{ display }] = merchants
  const isOne = merchants.every((merchant) => merchant.display === display)
  return {
    kind: 'merchant',
    name: isOne ? display : titleCase(words.map(({ word }) => word).join(' ')),
    members: merchants.map(({ name }) => name),
  }
}

/** The words that can be a name at the start of a text: no time, amount or bound belongs to it. */
export function phraseOf(text: string): string {
  const words: string[] = []
  const all = text.trimStart().slice(0, longestPhrase).trimEnd().split(/\s+/)
  for (const [index, word] of all.entries()) {
    const isEnd =
      phraseEnds.has(word.replace(/[?!.,;:]+$/, '')) ||
      (/^an?$/.test(word) && unitsOfTime.test(all[index + 1] ?? ''))
    if (words.length === 5 || (index > 0 && isEnd) || /^["“?!,]/.test(word)) break
    words.push(word.replace(/[?!,;:]+.*$|(?<=[^.]{2})\.+$/, ''))
    if (/[?!,;:]|[^.]{3}\.$/.test(word)) break
  }
  const isDate = (from: number) =>
    isDateWordsOnly(words.slice(from).join(' ')) &&
    /[a-z]{3}|\d{4}/.test(words[from]) &&
    !isHalfTime.test(words.slice(from).join(' '))
  const dateStart = words.findIndex((_, index) => isDate(index))
  // "At Costco three months ago"
  const isCounted = dateStart > 1 && unitsOfTime.test(words[dateStart]) && countOf(words[dateStart - 1])
  const end = dateStart < 0 ? words.length : isCounted ? dateStart - 1 : dateStart
  // "At Costco of at most $20", without its bound
  return words.slice(0, end).join(' ').trim().replace(/ of$/, '')
}

/** These are a time only beside another word: "at next" is a shop. */
const isHalfTime = /^(?:current|previous|prior|next|past|few|couple|half|present)$/

const unitsOfTime = /^(?:day|week|month|quarter|year)s?\b/

const phraseEnds =
  wordSet(`in on for during this last since between over under above below by and or from to through until till at with
  compared vs vs. versus against than top sorted grouped per each every please so far only just have has had did do does was were
  is are we i you they been altogether overall recently lately constantly always ever yesterday today before after next more less
  monthly weekly yearly now then total all exactly roughly higher lower pls thanks thx plus the what add adds come comes
  cost costs together combined`)

/** What stands behind "at" and names no shop: "at the end of May", "at home", "at 5%". */
export const startsNoName =
  /^(?:(?:me|us|myself|ourselves|you|him|her|them|an?|last|month|week|year|date|now|today|yesterday|how|where|when)\b|(?:the |my |our )?(?:end|start|beginning|moment|time|weekend|same|least|most|once|home|work|night|noon|all|any|some|every|each|this|that|these|those|it|what|which|atm)\b|(?:best|last|first|present|large|cost|risk)$|[$€£¥]?\d[\d.,]*\s*(?:%|$|[$€£¥]|a\b|per\b))/
