import type { PlanContext } from '../../payloads/plan-context.ts'
import { expandedCategoryAliases } from './category-aliases.ts'
import { merchantNames, type NameFound, wholeNames } from './ledger-names.ts'
import { isDateWordsOnly } from './month-words.ts'
import { findName, holdsKey, isPlainWord, nameLetters, nameWords, plainKey } from './name-forms.ts'
import { metricNameWords, wordSet } from './reader-words.ts'
import { blank, spanOf } from './text-spans.ts'

/** The one account that a text names, as the ledger spells it. */
export function readAccountNamed(text: string, context: PlanContext): string | null {
  const key = maskMerchantsHoldingAccounts(` ${withLedgersCarWord(plainKey(text), context)} `, context).trim()
  const named = wholeAccounts(key, context)[0] ?? accountOfWord(withoutLongNames(key, context), context)
  return named ?? onlyAccount(context, (account) => isNamedIn(key, withoutKind(plainKey(account))))
}

/** Accounts whose whole name stands in a key, the longest first. */
function wholeAccounts(key: string, { accounts }: PlanContext): string[] {
  return accounts
    .filter((account) => isTellingKey(plainKey(account)) && isNamedIn(key, plainKey(account)))
    .sort((one, other) => other.length - one.length)
}

/** Whether a key holds that of an account, and means the account by it. */
function isNamedIn(key: string, account: string): boolean {
  return holdsKey(key, account) && !isMeantAsRows(key, account)
}

/** Many an account is called like the file that its bank gave: "my transactions" are not those on "Transactions". */
export function isMeantAsRows(key: string, account: string): boolean {
  return account.split(' ').every((word) => wordsOfFiles.has(word)) && !holdsKey(key, `${account} account`)
}

const wordsOfFiles = wordSet(
  'transaction transactions account accounts statement statements activity history',
)

/** Its owner moves money to "Rainy Day", whether or not the name goes on with "Savings". */
function withoutKind(key: string): string {
  return key.replace(/(?<= .*) (?:savings|checking|account)$/i, '')
}

/** Two letters are chance; two signs of Japanese are a name. */
function isTellingKey(key: string): boolean {
  return key.length > 2 || /^[^\p{Script=Latin}\p{N}\s]{2}$/u.test(key)
}

/** An "Auto Loan" is also asked for as the car loan, and the other way round. */
function withLedgersCarWord(key: string, { accounts }: PlanContext): string {
  const accountWords = new Set(accounts.flatMap((account) => plainKey(account).split(' ')))
  const own = carWords.filter((word) => accountWords.has(word))
  return own.length === 1 ? key.replace(carOfLoan, own[0]) : key
}

/** What a car is called in the name of its loan, and by who asks for it. */
export const carWords: readonly string[] = ['car', 'auto', 'vehicle']
const carOfLoan = new RegExp(`\\b(?:${carWords.join('|')})(?= (?:loans?|notes?|payments?)\\b)`, 'g')

/** An account by a single word of its own, as in "my visa" or "the chase balance". */
function accountOfWord(key: string, context: PlanContext): string | null {
  return onlyAccount(context, (account) =>
    tellingWords(account).some((word) => {
      // "My cash flow" is no Cash Back card.
      const places = neighbours(key, word).filter(({ after }) => !cashTerms.has(`${word} ${after}`))
      if (places.some(({ after }) => cardWords.has(after))) return true
      const isPointedAt = places.some(
        ({ before, after }) =>
          pointingWords.has(before) ||
          balanceWords.has(after) ||
          ((payingWords.has(before) || spendingWords.has(after)) && !isPlainWord(word)),
      )
      if (!isPointedAt) return false
      // "My Visa" is the card, whoever else is called Visa Direct.
      const isCard = cardNetworks.includes(word) && !merchantNames(context).byLetters.has(word)
      return isCard || !isWordOfOtherName(word, context)
    }),
  )
}

const cashTerms = new Set(['cash flow', 'cash flows', 'cash runway'])
const cardWords = new Set(['account', 'accounts', 'card', 'cards'])
const balanceWords = new Set(['balance', 'balances'])
const pointingWords = new Set(['my', 'our', 'the'])
const spendingWords = new Set(['spending', 'purchases', 'charges', 'transactions'])
export const cardNetworks: readonly string[] = 'visa mastercard amex maestro discover diners jcb'.split(' ')
/** "On visa" names the card, but "with cash" no Cash Back card. */
const payingWords = new Set(['on', 'from', 'with', 'using'])

/** The words right before and behind each place of a word. */
function neighbours(key: string, word: string): { before: string; after: string }[] {
  const all = key.split(' ')
  return all.flatMap((other, index) =>
    other === word ? [{ before: all[index - 1] ?? '', after: all[index + 1] ?? '' }] : [],
  )
}

function onlyAccount({ accounts }: PlanContext, matches: (account: string) => boolean): string | null {
  const matching = accounts.filter(matches)
  return matching.length === 1 ? matching[0] : null
}

/** The words of an account's name that say which one it is, and not only what kind. */
export function tellingWords(account: string): string[] {
  const all = plainKey(account).split(' ')
  // "Cashback" is Cash Back.
  const joined = all.slice(1).map((word, index) => all[index] + word)
  // "On the Tagesgeld" is the Tagesgeldkonto.
  const stems = all.flatMap((word) => /^(.+)konto$/.exec(word)?.[1] ?? [])
  return [...all, ...joined, ...stems].filter(
    (word) => word.length > 3 && !wordsOfKinds.has(word) && !wordsOfFiles.has(word),
  )
}

/** And "my back" is no Cash Back card. */
const wordsOfKinds = wordSet(
  'savings checking card account credit debit loan bank main joint personal business back',
)

function isWordOfOtherName(word: string, context: PlanContext): boolean {
  const phrases = [...context.categories.map(plainKey), ...aliasKeys]
  return phrases.some((phrase) => holdsKey(phrase, word)) || isMerchantWord(word, context)
}

/** A merchant that holds the whole name of an account is the payment of that card: its words stay the account's. */
function isMerchantWord(word: string, context: PlanContext): boolean {
  const merchants = merchantNames(context).byWord.get(word) ?? []
  return merchants.some(({ keys }) => !keys.some((key) => holdsAccount(key, context)))
}

function holdsAccount(key: string, { accounts }: PlanContext): boolean {
  return accounts.some((account) => isTellingKey(plainKey(account)) && isNamedIn(key, plainKey(account)))
}

/** Whether a key is the whole name of a merchant or category, or an everyday word of one. */
export function isOtherName(name: string, context: PlanContext): boolean {
  return aliasKeys.has(name) || isMerchantOrCategory(name, context)
}

export function isMerchantOrCategory(name: string, context: PlanContext): boolean {
  return (
    context.categories.some((category) => plainKey(category) === name) ||
    merchantNames(context).byLetters.has(nameLetters(name.split(' ')))
  )
}

const aliasKeys = new Set([...expandedCategoryAliases.values()].flat().map(plainKey))

/** A key with a blank at each end, "_" in place of merchants that hold the name of an account. */
function maskMerchantsHoldingAccounts(padded: string, context: PlanContext): string {
  const merchants = wholeNames(padded, context).filter(({ words: run }) => {
    const key = run.map(({ word }) => word).join(' ')
    return holdsAccount(key, context) && !context.accounts.some((account) => plainKey(account) === key)
  })
  return masked(padded, merchants)
}

/** "Visa" is no card in "Visa Direct". */
function withoutLongNames(key: string, context: PlanContext): string {
  const padded = ` ${key} `
  return masked(
    padded,
    wholeNames(padded, context).filter(({ words: run }) => run.length > 1),
  ).trim()
}

function masked(padded: string, merchants: readonly NameFound[]): string {
  return merchants.reduce((text, { words: run }) => {
    const name = padded.slice(run[0].at, run.at(-1)!.end)
    return text.replaceAll(` ${name} `, ' _ ')
  }, padded)
}

/** The same for the scope of a question, in small letters: a shop behind "at" is no account. */
export function readScopeAccount(text: string, context: PlanContext): string | null {
  const unquoted = text.replace(/\b(?:at|merchant|vendor|payee)\s+["“][^"”]*["”]/g, ' ')
  const key = maskMerchantsHoldingAccounts(` ${plainKey(unquoted)} `, context).trim()
  const candidates = wholeAccounts(key, context)
  if (candidates.length === 0) return readAccountNamed(unquoted, context)
  return candidates.find((account) => isMeantAsAccount(plainKey(account), key, context)) ?? null
}

function isMeantAsAccount(account: string, key: string, context: PlanContext): boolean {
  const [before, after] = ` ${key} `.split(` ${account} `, 2).map((part) => part.trim().split(' '))
  const [wordBefore, wordAfter] = [before.at(-1)!, after[0]]
  if (wordBefore === 'at') {
    if (merchantNames(context).byLetters.has(nameLetters(account.split(' ')))) return false
    // The name of the shop goes on: "at amex travel".
    if (wordAfter && !boundaryWords.has(wordAfter) && !isDateWordsOnly(wordAfter)) return false
  }
  return !metricNameWords.has(account) || placeWords.has(wordBefore)
}

const boundaryWords =
  wordSet(`in on for during from to this last since between over by and or at with compared vs versus against than so far only
  just higher lower more less until through`)
const placeWords = wordSet('on from in into at to via using of')

/** The text, as long as before, with blanks where the name first stood; longer merchants of `context` stay whole. */
export function cutNameFromText(text: string, name: string, context?: PlanContext): string {
  const longer = context ? wholeNames(text, context).map(({ words: run }) => spanOf(run)) : []
  const span = [name, withoutKind(name)]
    .flatMap((each) => findName(text, each))
    .find(
      ({ at, end }) =>
        !longer.some((other) => other.at <= at && end <= other.end && other.end - other.at > end - at),
    )
  if (!span) return text
  const [noun = ''] = /^\s+(?:account|card)(?![\p{L}\p{N}])/iu.exec(text.slice(span.end)) ?? []
  return blank(text, { at: span.at, end: span.end + noun.length })
}

/** The text with blanks in place of single words that tell the account, as in "on the mastercard". */
export function cutTellingWords(text: string, account: string, context: PlanContext): string {
  const telling = tellingWords(account)
  const found = nameWords(text).filter(({ word }) => telling.includes(word))
  // In "travel on the visa" only one of them means the Travel Visa.
  const own = found.filter(({ word }) => !isOtherName(word, context))
  return (own.length > 0 ? own : found).reduce(blank, text)
}
