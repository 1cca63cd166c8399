import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountWord } from './account-kinds.ts'
import { isMerchantOrCategory, readAccountNamed } from './account-names.ts'
import { entityOfQuestion } from './entity-questions.ts'
import { timeWord } from './month-words.ts'
import { holdsKey, plainKey } from './name-forms.ts'
import { isReaderWord, wordSet } from './reader-words.ts'
import { accountsListed } from './several-accounts.ts'
import { whole, words } from './wording.ts'

/** A question for what accounts hold, in the words that the readers know; null for one that has them, and for all else. */
export function asBalanceQuestion(question: string, context: PlanContext): string | null {
  for (const rule of [onHand, balancesOfSeveral, plainBalanceQuestion, balanceOfName, heldInName]) {
    const plain = rule(question, context)
    if (plain !== null) return plain
  }
  return null
}

const moneyOnHand = words('(money|cash) (\\S+ ){0,3}on hand')

/** "Cash on hand" is what the accounts hold, and no account is called "hand". */
function onHand(question: string): string | null {
  return moneyOnHand.test(question) ? 'How much cash do I have?' : null
}

const heldInSeveral =
  /^\s*(?:how much (?:money |cash )?(?:is|do i have|do we have)|what['’]?s|what is) (?:in|on) (.+?)[\s?.!]*$/i

/** "How much is on the Mastercard and the Visa?" asks for two balances. */
function balancesOfSeveral(question: string, context: PlanContext): string | null {
  const names = heldInSeveral.exec(question)?.[1]
  const listed = names === undefined ? null : accountsListed(names, context)
  return listed && `What are my ${listed.accounts.join(' and ')} balances?`
}

/** A question for the balance of one account of the ledger in its plainest form; null for one that has it, and for all else. */
export function plainBalanceQuestion(question: string, context: PlanContext): string | null {
  const account = readBalanceAccount(question, context)
  const plain = account === null ? null : balanceQuestion(account)
  return plain === question.trim() ? null : plain
}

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
  if (isMerchantOrCategory(name, context)) return null
  const accounts = context.accounts.filter((account) =>
    nameWords.every((word) =>
      [word, word.replace(/s$/, '')].some((form) => holdsKey(plainKey(account), form)),
    ),
  )
  return accounts.length === 1 ? accounts[0] : null
}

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

const kindNouns = wordSet('savings checking card cards credit loan loans bank account accounts cash')

function balanceQuestion(account: string): string {
  return `What is my ${account} balance?`
}

const asks = "(?:what['’]?s|what is|show|show me|tell me)"
const balanceWordings = [
  new RegExp(`^\\s*${asks} the (?:current )?balance (?:of|on|in|for) (?:my |the )?(.+?)[\\s?.!]*$`, 'i'),
  new RegExp(`^\\s*${asks} (?:my |the )?(.+?)['’]s (?:current )?balance[\\s?.!]*$`, 'i'),
]

function balanceOfName(question: string, context: PlanContext): string | null {
  const name = balanceWordings.map((wording) => wording.exec(question)?.[1]).find(Boolean)
  if (name === undefined) return null
  return balanceQuestion(readAccountNamed(name, context) ?? name)
}

/** "How much is in my emergency fund?" is about a balance, "how much is in Blue Finch?" about a shop. */
function heldInName(question: string, context: PlanContext): string | null {
  const name = heldIn.exec(question)?.[1]
  if (name === undefined || name.split(/\s+/).every(isReaderWord)) return null
  const account = readAccountNamed(name, context)
  if (account !== null) return balanceQuestion(account)
  if (accountWord.test(name)) return null
  const thing = entityOfQuestion(`What is ${name}?`, context)
  if (thing === null) return timeWord.test(name) ? null : balanceQuestion(name)
  return `How much did I spend ${thing.kind === 'merchant' ? 'at' : 'in'} ${name}?`
}

const heldIn =
  /^\s*how much (?:money |cash )?(?:is|do i have|do we have) (?:in|on) (?:my |the )?(.+?)[\s?.!]*$/i

/** "Do I have more in savings than in checking?" asks for both balances; every other question stays as it is. */
export function withBothBalances(question: string, context: PlanContext): string {
  const names = moreHeld.map((wording) => wording.exec(question)?.slice(1)).find(Boolean) ?? []
  const isAccount = (name: string) =>
    !moved.test(name) && (accountWord.test(name) || readAccountNamed(`my ${name}`, context) !== null)
  return names.length === 2 && names.every(isAccount)
    ? `What are my ${names.join(' and ')} balances?`
    : question
}

const moreHeld = [
  /^\s*(?:how much more|is there more|(?:do|have) (?:i|we) (?:have |got )?more)(?: money| cash)?(?: is| do (?:i|we) have)? (?:in|on) (?:my |the )?(.+?) (?:than|or)(?: (?:in|on))?(?: my| the)? (.+?)[\s?.!]*$/i,
  // "Is my checking higher than my savings?"
  /^\s*(?:is|are) (?:my |the )?(.+?)(?: balance)? (?:higher|bigger|larger|fuller|lower|smaller) than (?:my |the )?(.+?)(?: balance)?[\s?.!]*$/i,
]

/** "Are the fees on the Visa higher than on the Mastercard?" asks for no balance. */
const moved = words(
  'spen[dt]|spending|bought|pay|paid|payments?|bills?|charges?|fees?|interest|purchases?|refunds?|income|expenses?|costs?|limits?',
)
