import { displayMerchant } from '../../budget/names/display-name.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAccountNamed } from './account-names.ts'
import { balanceQuestion, plainBalanceQuestion } from './account-questions.ts'
import { findCategory } from './category-names.ts'
import { entityOfQuestion, type NamedEntity } from './entity-questions.ts'
import { withCostsForFees } from './fee-names.ts'
import { monthWordPattern } from './month-words.ts'
import { nameKey } from './name-forms.ts'
import { inPlainWords } from './plain-wordings.ts'
import { isReaderWord } from './reader-words.ts'
import { readScope } from './scope.ts'
import { accountsListed } from './several-accounts.ts'
import { rowKinds } from './unread-parts.ts'
import { whole, words } from './wording.ts'

type CanonicalRule = (question: string, context: PlanContext) => string | null

/** Questions about a balance or "X's total" in the words that the readers know; every other question as it is. */
export function canonicalQuestion(question: string, context?: PlanContext | null): string {
  if (!context) return question
  const plain = inPlainWords(withBothSides(withCostsForFees(question, context), context))
  for (const rule of canonicalRules) {
    const canonical = rule(plain, context)
    if (canonical !== null) return canonical
  }
  return plain
}

const place = '(?:on|at|for|in|with|from)'
const than = '(?:than|compared (?:to|with)) (?:(?:i|we) (?:did|do|spent|paid) )?'
const higher = '(?:higher|lower|more|less|bigger|smaller|more expensive|dearer|cheaper)'
const otherSides: readonly [said: RegExp, plain: string][] = [
  [
    new RegExp(
      `\\b(${place} (?:(?!\\b(?:than|compared?)\\b)[^?!]){2,60}?) ${than}(?:${place} )?(?=\\S)`,
      'i',
    ),
    '$1 or ',
  ],
  [
    new RegExp(
      `^\\s*(?:is|are|was|were) ((?:(?!\\b${higher}\\b)[^?!]){2,60}?) ${higher} ${than}(?=\\S)`,
      'i',
    ),
    'How much was spent on $1 or ',
  ],
]

/** "More at Costco than at Trader Joe's" wants both, told one by one. Where the other side is a time, it stays one. */
function withBothSides(question: string, context: PlanContext): string {
  // "Were my fees on the Visa higher than on the Mastercard?" is no question about spending.
  if (rowKinds.test(question)) return question
  const namesIn = (text: string) => readScope(text.toLowerCase(), context, text).among?.names.length ?? 1
  for (const [said, plain] of otherSides) {
    const both = question.replace(said, plain)
    if (both !== question && namesIn(both) > namesIn(question)) return both
  }
  return question
}

const asks = "(?:what['’]?s|what is|show|show me|tell me)"
const balanceWordings = [
  new RegExp(`^\\s*${asks} the (?:current )?balance (?:of|on|in|for) (?:my |the )?(.+?)[\\s?.!]*$`, 'i'),
  new RegExp(`^\\s*${asks} (?:my |the )?(.+?)['’]s (?:current )?balance[\\s?.!]*$`, 'i'),
]

function balanceOfName(question: string, context: PlanContext): string | null {
  const name = balanceWordings.map((wording) => wording.exec(question)?.[1]).find(Boolean)
  if (name === undefined || pointing.test(name)) return null
  return balanceQuestion(readAccountNamed(name, context) ?? name)
}

const pointing = whole('it|that|this|them|those|these|there')

const heldIn =
  /^\s*how much (?:money |cash )?(?:is|do i have|do we have) (?:in|on) (?:my |the )?(.+?)[\s?.!]*$/i
const accountWord = words(
  'savings|checking|cash|cards?|loans?|mortgages?|debts?|investments?|brokerage|accounts?',
)
/** "In checking and what is due until Friday" holds a question that no balance answers. */
const asksMore = words('and (so|then|also)? (what|how|when|which|where|who)')
const timeWord = words(`${monthWordPattern}|(19|20)\\d\\d|month|week|year|today|yesterday`)
const planWord = words('budget|plan')

/** "How much is in my emergency fund?" is about a balance, "how much is in Blue Finch?" about a shop. */
function heldInName(question: string, context: PlanContext): string | null {
  const name = heldIn.exec(question)?.[1]
  if (name === undefined || asksMore.test(name)) return null
  if (name.split(/\s+/).every(isReaderWord)) return null
  const account = readAccountNamed(name, context)
  if (account !== null) return balanceQuestion(account)
  if (accountWord.test(name)) return null
  const thing = entityOfQuestion(`What is ${name}?`, context)
  if (thing === null) return timeWord.test(name) ? null : balanceQuestion(name)
  if (planWord.test(name)) return null
  return `How much did I spend ${thing.kind === 'merchant' ? 'at' : 'in'} ${name}?`
}

const through =
  /\b(?:(?:went|go|goes|gone|going|came|come|comes|coming) (out) of|(?:came|come|comes|coming) in ?to) (?!(?:(?:my|the|our) )?savings\b)(?:(?:my|the|our) )?/i

/** "How much went out of checking?" asks what went out on that account. */
function throughAccount(question: string, context: PlanContext): string | null {
  const plain = question.replace(through, (_, out) => (out ? 'went out on my ' : 'came in on my '))
  const isAccount = accountWord.test(plain) || readAccountNamed(plain, context) !== null
  return plain !== question && isAccount ? plain : null
}

const heldInSeveral =
  /^\s*(?:how much (?:money |cash )?(?:is|do i have|do we have)|what['’]?s|what is) (?:in|on) (.+?)[\s?.!]*$/i

/** "How much is on the Mastercard and the Visa?" asks for two balances. */
function balancesOfSeveral(question: string, context: PlanContext): string | null {
  const names = heldInSeveral.exec(question)?.[1]
  const listed = names === undefined || asksMore.test(names) ? null : accountsListed(names, context)
  return listed && `What are my ${listed.accounts.join(' and ')} balances?`
}

const moreHeld =
  /^\s*(?:how much more|is there more|(?:do|have) (?:i|we) (?:have |got )?more)(?: money| cash)?(?: is| do (?:i|we) have)? in (?:my |the )?(.+?) (?:than|or)(?: in)?(?: my| the)? (.+?)[\s?.!]*$/i

/** "Do I have more in savings than in checking?" asks for both balances; every other question stays as it is. */
export function withBothBalances(question: string, context: PlanContext): string {
  const names = moreHeld.exec(question)?.slice(1) ?? []
  const isAccount = (name: string) => accountWord.test(name) || readAccountNamed(name, context) !== null
  return names.length === 2 && names.every(isAccount)
    ? `What are my ${names.join(' and ')} balances?`
    : question
}

const totalOfName =
  /^\s*(?:what['’]?s|what is|what was|what were|show|show me|tell me) (?:the )?"?(.+?)"?(?:['’]s|(?<=s)['’]) (total|spending|spend|charges?|transactions?)\b\s*(.*?)[\s?.!]*$/i

/** "What's Blue Finch's total this month?" */
function possessiveTotal(question: string, context: PlanContext): string | null {
  const [, name, asked, rest] = totalOfName.exec(question) ?? []
  if (name === undefined) return null
  const thing = thingNamed(name, context)
  if (thing === null) return null
  const opening = /^(?:charge|transaction)/i.test(asked) ? 'Show my transactions' : 'How much did I spend'
  return `${opening} ${placeOf(thing)}${rest ? ` ${rest}` : ''}?`
}

function thingNamed(name: string, context: PlanContext): NamedEntity | null {
  const withEnding = name.endsWith('s') ? null : entityOfQuestion(`What is ${name}'s?`, context)
  const endsInIt = withEnding?.members?.some((member) => /['’]s$/i.test(displayMerchant(member) || member))
  if (endsInIt) return withEnding
  const category = context.categories.find((each) => nameKey(each) === nameKey(name))
  const found = entityOfQuestion(`What is ${name}?`, context)
  return category && found?.kind !== 'merchant' ? { kind: 'category', name: category } : found
}

function placeOf({ kind, name, members }: NamedEntity): string {
  if (kind === 'category') return `in ${name}`
  return members?.length ? `at ${name}` : `at "${name}"`
}

const beforeHowMuch =
  /^\s*(?:(?:and|so|ok|okay)[\s,]+)*(?<thing>(?!(?:after|before|without|except|minus|with|besides|from|at|in|on|then|than|per|one|each|only|just|not|no)\b)[\p{L}\p{N}][\p{L}\p{N}'’&ー -]{1,40}?),? how much(?: (?:is|was) it)?(?<rest>(?: (?:in|this|last|since|so far|per)\b.*)?[\s?.!]*)$/iu

/** "Books how much this year?" */
function thingFirst(question: string): string | null {
  const { thing, rest } = beforeHowMuch.exec(question)?.groups ?? {}
  if (thing === undefined || thing.split(/\s+/).every((word) => isReaderWord(word.toLowerCase()))) return null
  return `How much for ${thing}${rest}`
}

const besidePlan =
  /^\s*(?:(?:how (?:is|are|was|were|do|does|did)|compare|show)\s+)?(?:(?:my|the|our)\s+)?(?<thing>.+?) (?:compared? )?(?:vs\.?|versus|against|with|to) (?:(?:my|the|our|its|their)\s+)?(?:plan|budget|target)(?<time>(?:\s+(?:in|this|last|for)\b.*)?)[\s?.!]*$/i

/** "Groceries against the budget" asks what is left there. */
function againstPlan(question: string, context: PlanContext): string | null {
  const { thing, time } = besidePlan.exec(question)?.groups ?? {}
  if (thing === undefined || timeWord.test(thing)) return null
  const category = findCategory(thing.toLowerCase(), context)?.category
  return category ? `How much is left in ${category}${time}?` : null
}

/** Asked in this order; the first that answers decides. */
const canonicalRules: readonly CanonicalRule[] = [
  againstPlan,
  throughAccount,
  balancesOfSeveral,
  plainBalanceQuestion,
  balanceOfName,
  heldInName,
  possessiveTotal,
  thingFirst,
]
