/*
 * Handles questions about one account in two ways. The first fits the whole question to a set of
 * balance wordings, cuts out the name and accepts it only if exactly one account of the ledger
 * matches, which is also what the plainest form of the question is built from. The second starts
 * only once no known account is found in the text, and looks for a phrase ending in a word like
 * "card" or "loan". Both turn down a phrase that is itself the name of a merchant or category, and
 * give null in doubt.
 */
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isMerchantOrCategory, isOtherName, readAccountNamed } from './account-names.ts'
import { isDateWordsOnly } from './month-words.ts'
import { holdsKey, plainKey } from './name-forms.ts'
import { wordSet } from './reader-words.ts'
import { titleCase } from './spellings.ts'
import { whole } from './wording.ts'

/** The account whose balance a plain question asks for: "what's in my joint savings?" */
export function readBalanceAccount(question: string, context: PlanContext): string | null {
  const text = question.trim().replace(/[?!.\s]+$/, '')
  const named = balanceShapes
    .map((shape) => shape.exec(text)?.groups?.name)
    .find((name) => name !== undefined)
  const name = plainKey((named ?? '').replace(/^(?:the|my|our)\s+|\s+(?:account|acct)s?$/gi, ''))
  const nameWords = name.split(' ')
  if (name.length < 3 && !/[^\p{ASCII}]{2}/u.test(name)) return null
  if (nameWords.length > 5 || nameWords.every((word) => kindNouns.has(word))) return null
  // With a category "Travel" and an account "Travel Visa", "travel" alone stays the category.
  if (isMerchantOrCategory(name, context)) return null
  // Every word asked for must be in the account's name, as it is or without its last "s", in any
  // order. "Joint" fits both "Joint Savings" and "Joint Checking", so it gives null rather than a
  // pick.
  const accounts = context.accounts.filter((account) =>
    nameWords.every((word) =>
      [word, word.replace(/s$/, '')].some((form) => holdsKey(plainKey(account), form)),
    ),
  )
  return accounts.length === 1 ? accounts[0] : null
}

/** The plainest question for the balance of an account. */
export function balanceQuestion(account: string): string {
  return `What is my ${account} balance?`
}

/** A question for the balance of one account in its plainest form; null for one that has it, and for all else. */
export function plainBalanceQuestion(question: string, context: PlanContext): string | null {
  const account = readBalanceAccount(question, context)
  const plain = account === null ? null : balanceQuestion(account)
  return plain === question.trim() ? null : plain
}

/**
 * Lazy, so that the optional words behind it stay out of the name: "checking right now" gives
 * "checking".
 */
const nameGroup = '(?<name>\\S.*?)'
const balanceShapes = [
  whole(
    `(and|so|ok|okay)? (what's|whats|what is|what was|how much (money|cash)? (is|(do|have) (i|we) (have|got|owe)|(is|are) there|sits|is left|is still)?|what do (i|we) (have|owe)) (still)? (left|sitting)? (to pay (off)?)? (in|on) (my|the|our)? ${nameGroup} (right now|now|today|currently|at the moment)?`,
  ),
  whole(`(and|so)? (what's|whats|what is|what was|how much is) (the|my|our)? ${nameGroup} balance`),
  whole(`(and|so)? (what's|whats|what is)? (the)? balance (on|of|in|for) (the|my|our)? ${nameGroup}`),
  whole(
    `(and|so)? (what's|whats|what is|where's|where is|how much is) (the|my|our)? ${nameGroup} (standing|sitting)? (at|up to) (right now|now|today|currently)?`,
  ),
  // "How much is my mortgage?" asks what it costs a month.
  whole(`(and|so)? how much is (my|our|the) (?!\\S*mortgage)${nameGroup} (right now|now|today|currently)?`),
]

/**
 * A name made of these alone tells no account apart, so "my savings" gives null, while "joint
 * savings" passes by its first word.
 */
const kindNouns = wordSet('savings checking card cards credit loan loans bank account accounts cash')

/** A phrase like "Sapphire Card" that names no account of the ledger. */
export function readUnknownAccount(question: string, context: PlanContext): string | null {
  if (readAccountNamed(question, context) !== null) return null
  // The patterns are global and shared, and `matchAll` works on a copy of each, so no `lastIndex`
  // is carried into the next question.
  const phrases = accountPhrases.flatMap((pattern) =>
    Array.from(question.matchAll(pattern), ({ 1: phrase }) => phrase),
  )
  const unknown = phrases.find((phrase) => isNameOfAccount(phrase.toLowerCase(), context))
  return unknown === undefined ? null : titleCase(unknown.replace(/\s+/g, ' '))
}

const accountNoun = '(?:card|account|loan|mortgage|checking|savings)'
/** A phrase never runs across a word of place, or one that leaves something out. */
const placeWords = 'on|in|from|at|with|of|for|and|or|to|by|using|via|than|versus|vs'
const leavingWords =
  'excluding|excludes?|excepting|except|without|minus|leaving|leave|not|but|ignoring|ignore|apart|aside|other|besides|sans|barring|omitting|skipping|dropping|removing|discounting|outside|save'
/**
 * One to four words, each checked against the stops before it is taken, so "on food without the
 * Sapphire Card" gives no phrase that starts at "food".
 */
const nameBefore = (stops: string) => `(?:(?!(?:${stops})\\b)[\\p{L}\\p{N}&'.-]+\\s+){1,4}?`
const accountPhrases = [
  new RegExp(
    `\\b(?:on|from|in|with|of|for)\\s+(?:(?:my|our|the)\\s+)?(${nameBefore(`${placeWords}|${leavingWords}`)}${accountNoun})\\b`,
    'giu',
  ),
  new RegExp(
    `\\b(?:is|what['’]?s)\\s+(?:my|our|the)\\s+(${nameBefore(placeWords)}${accountNoun})\\s+balance\\b`,
    'giu',
  ),
]

function isNameOfAccount(phrase: string, context: PlanContext): boolean {
  const phraseWords = phrase.split(/\s+/)
  if (genericAccount.test(phrase) || pointingWords.has(phraseWords[0])) return false
  // The last word is the account noun itself, so only those before it are tested for dates.
  if (phraseWords.slice(0, -1).some((word) => isDateWordsOnly(word))) return false
  return !isOtherName(plainKey(phrase), context)
}

const genericAccount = whole(
  '(the|my|our|an?)? (total|combined|overall|current|whole)? (credit|debit|bank|checking|savings|current|gift)? (card|account|loan|mortgage|checking|savings)',
)
/**
 * Looked up by the first word only: "each card" or "which account" asks about accounts in general
 * and names none.
 */
const pointingWords = wordSet(
  'that this these those same top biggest largest which each every another other any your its their one',
)
