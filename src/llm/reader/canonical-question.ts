import { displayMerchant } from '../../budget/names/display-name.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { readAccountNamed } from './account-names.ts'
import { balanceQuestion, plainBalanceQuestion } from './account-questions.ts'
import { entityOfQuestion, type NamedEntity } from './entity-questions.ts'
import { withCostsForFees } from './fee-names.ts'
import { monthWordPattern } from './month-words.ts'
import { nameKey } from './name-forms.ts'
import { isReaderWord } from './reader-words.ts'
import { accountsListed } from './several-accounts.ts'
import { whole, words } from './wording.ts'

type CanonicalRule = (question: string, context: PlanContext) => string | null

/** Questions about a balance or "X's total" in the words that the readers know; every other question as it is. */
export function canonicalQuestion(question: string, context?: PlanContext | null): string {
  if (!context) return question
  const plain = otherOrders.reduce(
    (text, [said, order]) => text.replace(said, order),
    withCostsForFees(question, context),
  )
  for (const rule of canonicalRules) {
    const canonical = rule(plain, context)
    if (canonical !== null) return canonical
  }
  return plain
}

const whichThing =
  '(?:which|what) (?!(?:do|did|does|have|has|had|can|could|should|would|will|was|were|are|is|if)\\b)\\w+'

/** What people say who think in another language: "how high is my rent", "how much money I have", "what have I left". */
const otherOrders: readonly [said: RegExp, order: string][] = [
  // The month that runs may have no pay yet.
  [/\b(?:how much|what) do (i|we) (earn|make)(?=[\s?.!]*$)/i, 'how much do $1 $2 per month'],
  [/\b(?:take|bring) home(?! (?:pay|salary|wages?|income)\b)/i, 'earn'],
  [/\b(?:took|taken|brought) home(?! (?:pay|salary|wages?|income)\b)/i, 'earned'],
  [/\bhow high (is|are|was|were)\b/i, 'how much $1'],
  [/\b(what|how much) is (?:still )?free (in|of) (?=(?:my|our|the) (?:budget|plan)\b)/i, '$1 is left $2 '],
  [/\b(?:am|are) (i|we) in debt\b/i, 'how much do $1 owe'],
  [/\b(?:is|are) there (?:an? |any |still )*debts?(?=[\s?.!]*$)/i, 'how much do I owe'],
  [/\bwhat (?:all )?(?:am|are) (i|we) (?:still )?subscribed to\b/i, 'what subscriptions do $1 have'],
  [
    /\b(how much(?: money| cash)?) (i|we) have(?= (?:in|on|at|left|now|altogether|together|there)\b|[\s?.!]*$)/i,
    '$1 do $2 have',
  ],
  [
    /\bhow much is ((?:my|our|the) (?:checking|savings|credit card|bank account|checking account|savings account))(?=[\s?.!]*$)/i,
    'what is $1 balance',
  ],
  [/\b(?:did|do|have) (i|we) used? my ((?:credit |debit )?card)\b/i, 'did $1 spend with my $2'],
  [
    /\b((?:pay|paid|spend|spent|buy|bought|goes|go|went)(?: (?!by\b)\S+){0,3}) (?:by|over|via|with) (?:the |an? )?((?:credit |debit )?card)\b/i,
    '$1 with my $2',
  ],
  [/\b(pay|paid|spend|spent|buy|bought) (?:by|on|with) (credit|debit)\b(?! cards?\b)/i, '$1 with my $2 card'],
  // "Which restaurant I go most?", "when I paid the rent?"
  [
    new RegExp(
      `\\b(${whichThing}|when|where|how (?:much|often|many times)) (i|we) (go|visit|pay|buy|eat|shop)\\b`,
      'i',
    ),
    '$1 do $2 $3',
  ],
  [
    new RegExp(`\\b(${whichThing}|when|where) (i|we) (?=(?:went|visited|paid|bought|ate|spent|got)\\b)`, 'i'),
    '$1 did $2 ',
  ],
  [/\bwhen (?:comes?|came) (?=(?:my|our|the|next)\b)/i, 'when is '],
  [/\bwhat is ((?:my|our|the) next \S+) (?:date|day)\b/i, 'when is $1'],
  [
    /\bwhat costs? (?:me|us) (?!(?:the )?(?:most|least|more|less)\b)(.+?)(?= (?:in|per|an?|each|every)\b|[\s?.!]*$)/i,
    'how much does $1 cost me',
  ],
  [/\bwhat costs? (?:me|us) (?:the )?(most|least)\b/i, 'what do I spend the $1 on'],
  [
    /\bwhen was the last time (?:that )?(i|we) (?:was|were|went|have been) (?:at|in|to)\b/i,
    'when did $1 last go to',
  ],
  [/\b(how much(?: money| cash)?|what) have (i|we) (still )?(?:got )?left\b/i, '$1 do $2 have $3left'],
  [/\bbefore (?:the |any |my )?refunds?\b/i, 'without refunds'],
  [
    /\bhow much (?:money )?do (?:i|we) have (?:saved|put aside|set aside|in reserve)(?: up)?(?=(?: (?:so far|now|already))?[\s?.!]*$)/i,
    'how much is in my savings',
  ],
  [
    /\b(?:who|which (?:companies|shops|merchants|places|firms)|what) (?:else )?(?:(?:charges?|bills?) (?:me|us)|(?:takes?|gets?) money from (?:me|us)|do (?:i|we) pay) (?:each|every) month\b/i,
    'which subscriptions do I have',
  ],
  [/\b(?:(?:automatic|auto|regular) payments|autopays|direct debits|standing orders)\b/i, 'subscriptions'],
  [/\b(?:did|have|was|were) (i|we) (?:ever )?(?:pay|paid|paying) late\b/i, 'did $1 pay any late fees'],
  [
    /\b(?:did|have|was|were) (i|we) (?:ever )?(?:late )?(?:pay|paid|paying) ((?:my|the|our) (?:\S+ )?\S+)(?: bill)? late\b/i,
    'did $1 pay any late fees on $2',
  ],
  [/\b(on|for) take ?out\b/i, '$1 takeout'],
  [/\buse (.{1,40}?) as (?:the|a|my) (?:comparison|comparator|baseline)\b/i, 'compared with $1'],
]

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

/** Asked in this order; the first that answers decides. */
const canonicalRules: readonly CanonicalRule[] = [
  ...[
    throughAccount,
    balancesOfSeveral,
    plainBalanceQuestion,
    balanceOfName,
    heldInName,
    possessiveTotal,
    thingFirst,
  ],
]
