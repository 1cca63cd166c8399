import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountWord } from './account-kinds.ts'
import { readAccountNamed } from './account-names.ts'
import { findCategory } from './category-names.ts'
import { entityNamed } from './entity-questions.ts'
import { timeWord } from './month-words.ts'
import { isReaderWord } from './reader-words.ts'
import { accountsListed } from './several-accounts.ts'
import { whole, words } from './wording.ts'

/** A question for what accounts hold, in the words that the readers know; null for one that has them, and for all else. */
export function asBalanceQuestion(question: string, context: PlanContext): string | null {
  for (const rule of [onHand, heldInName]) {
    const plain = rule(question, context)
    if (plain !== null) return plain
  }
  return null
}

const moneyOnHand = words('(money|cash) (\\S+ ){0,3}on hand')

const allCash = whole(
  "(and|so)? (what's|whats|what is|how much is|show me)? ((my|our|the)? cash balance|(my|our) cash) (right now|now|today|currently)? [?.!]*",
  'how much cash (is|is there|(do|have) (i|we) (have|got))? (in the bank)? (right now|now|today|currently)? [?.!]*',
  '(please)? (how much|tell me the|what is the) money (is|is there|(do|have) (i|we) (have|got))? in (the|my|our) bank (accounts?)? (right now|now|today|currently)? [?.!]*',
)

/** "Cash on hand" is what the accounts hold, and no account is called "hand", nor a Cash Back card the cash. */
function onHand(question: string): string | null {
  return moneyOnHand.test(question) || allCash.test(question) ? 'How much cash do I have?' : null
}

function balanceQuestion(account: string): string {
  return `What is my ${account} balance?`
}

/** "How much is in my emergency fund?" is about a balance, "how much is in Blue Finch?" about a shop. */
function heldInName(question: string, context: PlanContext): string | null {
  const name = heldIn.exec(question)?.groups?.name
  if (name === undefined || name.split(/\s+/).every(isReaderWord)) return null
  const accounts = accountsListed(name, context)?.accounts ?? [readAccountNamed(name, context)]
  if (accounts[0] !== null) return balanceQuestion(accounts.join(' and '))
  // "How much is left in groceries?" is about the plan.
  if (accountWord.test(name) || /\bleft\b/i.test(question)) return null
  // "Food" is what is eaten, at home and out.
  const ofCategory = findCategory(name, context) && ({ kind: 'category' } as const)
  const thing = entityNamed(name, context) ?? ofCategory
  if (thing === null) return timeWord.test(name) ? null : balanceQuestion(name)
  // What one has at a shop is not what one spent there.
  if (thing.kind === 'merchant' && hasMoney.test(question)) return balanceQuestion(name)
  return `How much did I spend ${thing.kind === 'merchant' ? 'at' : 'in'} ${name}?`
}

const hasMoney = words('(do|have) (i|we) (have|got)')
const heldIn = whole(
  "(and|so|ok|okay)? (what's|whats|what is|how much (money|cash)? (is|is there|(do|have) (i|we) (have|got|owe))) (left|still)? (to pay (off)?)? (in|on|(?<=\\b(have|got)\\s+)with) (my|the|our)? (?!.* (minus|without|except|on|in) )(?<name>\\S.*?) (right now|now|today|currently)? [?.!]*",
)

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
