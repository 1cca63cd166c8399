import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { moneyClaim, percentClaim } from '../../../budget/query/claims.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { lastText } from '../../host/continuing.ts'
import { accountKindNamed, accountsThatAre } from '../../reader/account-kinds.ts'
import { isMerchantOrCategory, readAccountNamed } from '../../reader/account-names.ts'
import { readBalanceSubject } from '../../reader/balance-subject.ts'
import { findCategory } from '../../reader/category-names.ts'
import { contentWords } from '../../reader/content-words.ts'
import { plainKey } from '../../reader/name-forms.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { namesOtherAccount } from '../../worksheet/edit-rules/other-account.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { accountOf, kindOfCategory } from '../../worksheet/with-thing.ts'
import { nextByRhythm } from '../../written/coming-charges.ts'
import { askFor, offerChoice, optionLine } from '../asking-back.ts'
import { accountsIn, lessDebt } from '../steps/balance-sums.ts'
import { briefingAnswer } from '../steps/briefing-answers.ts'
import { paysLoan } from '../steps/charges-meant.ts'
import { sumOf } from '../steps/thing-sums.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { accountIn } from './replies.ts'

/** What is left on a card, and a balance of what is no account, or of another day: all balances together would pass for it. */
export const namedBalances: Stage = {
  name: 'namedBalances',
  steps: [accountAlone, leftOnCard, cardTaken, lessDebt, stillOwed, earlierBalance, balanceOfOther],
}

/** "My checking?" is about what is in it, where nothing was told before that it could narrow. */
function accountAlone(turn: Turn): Answer | null {
  const { question, last, plan, context } = turn
  const account = accountIn(turn)
  // "Amazon" is the shop, though a card is called Amazon Visa.
  if (!account || last?.query || isMerchantOrCategory(plainKey(question), plan)) return null
  const query =
    question.trim().split(/\s+/).length <= 3 && readQuestionQuery(`What is my ${account} balance?`, plan)
  return query ? { ...runWorksheet(query, context.runQuery), readAs: '' } : null
}

const taken =
  /\bwhen (?:is|will|does|do) (?:my |our |the )?(?<thing>.{2,30}?) (?:be )?(?:taken|debited|collected) (?:next|from)\b/i

/** "When is my card taken from my account?" It has been on the same day of each month, where the bank does it. */
function cardTaken({ question, plan, context }: Turn): Answer | null {
  // Netflix may be taken from the card, and is not the card.
  const thing = taken.exec(question)?.groups?.thing
  if (thing === undefined) return null
  const cards = accountsThatAre('credit', plan)
  const isOnlyOne = cards.length === 1 && accountKindNamed(thing) === 'credit'
  const card = isOnlyOne ? cards[0] : readAccountNamed(thing, plan)
  if (card === null || !cards.includes(card)) return null
  const listed: Worksheet = {
    ...sumOf('outflow', { kind: 'all' }),
    ...{ metric: 'debit', rows: 'card payments', account: card, groupBy: 'transaction', sort: 'date' },
  }
  const [payments] = runWorksheet(listed, context.runQuery).results ?? []
  const start = `The next payment of ${nameInAnswer(card)} is likely`
  const tell = payments && nextByRhythm(start, payments.rows, context.todayIso, 1)
  return tell ? briefingAnswer('coming', tell) : null
}

/** "What is left on my Visa?", "how much can I still charge on it?": what is owed must not pass for what is left. */
function leftOnCard(turn: Turn): Answer | null {
  const names = cardsAsked(turn)
  const accounts = turn.context.budgetFactsFor()?.accounts ?? []
  const cards = accounts
    .filter(({ name, kind }) => kind === 'credit' && names.includes(name))
    .toSorted((one, other) => roomLeft(one) - roomLeft(other))
  if (cards.length === 0) return null
  // "Which one is closer to its limit?" means the first.
  const asked = cards.slice(0, which.test(turn.said) ? 1 : undefined).map(({ name }) => name)
  return { ...roomOn(cards), state: { query: balanceOf(turn.plan, asked, 'credit') } }
}

/** The cards that a question for what is left on them means; none for any other question. */
function cardsAsked(turn: Turn): readonly string[] {
  const { said, plan, history } = turn
  // "And on the Visa?" goes on from what is left.
  const asked = goesOn.test(said) ? `${lastText(history, 'user')} ${said}` : said
  // "How much can I still spend on groceries?" asks about the plan.
  const isOther = toPay.test(said) || namesCategory(turn) || namesTime(said, plan)
  return left.test(asked) && !isOther ? cardsMeant(turn) : []
}

/** A card called Travel Visa is no travel. */
function namesCategory({ said, plan }: Turn): boolean {
  const besideCards = plan.accounts.reduce(
    (text, name) => text.replace(name.toLowerCase(), ' '),
    said.toLowerCase(),
  )
  return findCategory(besideCards, plan) !== null
}

type Room = { name: string; owed: number; limit: number; room: number; percent: number }

const which = words('which')

function roomLeft({ balance, creditLimit }: ChatFacts['accounts'][number]): number {
  return roundMoney((creditLimit ?? 0) - Math.abs(balance))
}

/** What is left on each card, the one with the least room first. */
function roomOn(cards: ChatFacts['accounts']): Answer {
  const each = cards.map((card): Room => {
    const [owed, limit] = [Math.abs(card.balance), card.creditLimit ?? 0]
    const percent = limit > 0 ? Math.round((owed / limit) * 100) : 0
    return { name: nameInAnswer(card.name), owed, limit, room: roomLeft(card), percent }
  })
  const inAll = roundMoney(each.reduce((sum, { owed }) => sum + owed, 0))
  const all = each.length > 1 ? [`${formatAmount(inAll)} is owed in all.`] : []
  const balances = [inAll, ...each.flatMap(({ owed, limit }) => [owed, limit])]
  const left = each.flatMap(({ room, limit }) => [room, limit])
  return {
    path: 'budget',
    text: [...each.map(roomInWords), ...all].join(' '),
    claims: [
      ...balances.map((value) => moneyClaim(value, 'balance', { label: 'limit' })),
      ...left.map((value) => moneyClaim(value, 'remaining', { label: 'left of the limit' })),
      ...each.map(({ percent }) => percentClaim(percent, { label: 'utilisation' })),
    ],
  }
}

function roomInWords({ name, owed, limit, room, percent }: Room): string {
  if (limit === 0)
    return `No limit is entered for ${name}, so there is no telling how much is left to spend: ${formatAmount(owed)} is owed on ${name}. You can add the limit on the Habits screen.`
  return room < 0
    ? `Nothing is left: ${formatAmount(owed)} is owed on ${name}, and the limit is ${formatAmount(limit)}.`
    : `${formatAmount(room)} is left of the ${formatAmount(limit)} limit of ${name}: ${formatAmount(owed)} is owed, ${percent}% of it.`
}

/** What a follow-up goes on from. */
function balanceOf(
  plan: PlanContext,
  [only, another]: readonly string[],
  kind: 'credit' | 'loan',
): Worksheet {
  const balance: Worksheet = {
    ...sumOf('spend', { kind: 'month', month: plan.screenMonth }),
    metric: 'balance',
  }
  return only && !another
    ? { ...balance, scope: { kind: 'account', name: only } }
    : { ...balance, accountKind: kind }
}

const goesOn = whole('(and|what about|how about)+ (on)? (my|our|the)? \\S+ (card)?[?.!]*')
const left = words(
  'left|available|remaining|remains',
  '(can|could|may) (i|we) (still|yet)? (charge|spend|use|put)',
  'limits?|max(ed)? out|utili[sz]\\w+',
  '(is|are) (still)? free',
)
const toPay = words(
  '(to|pay|paid) (be)? (pay|paid|off)',
  'owe|owed|owing|fees?|budget|plan|(left|remaining) (balance|debt)|balance (left|remaining)',
)
const ownCards = words(
  '(my|our|the|both|all|which|any|either|a) (\\S+ )?(credit)? cards?',
  '(available|remaining) credit',
  'credit (is|do i have)? (left|available|remaining)',
)

const ofIt = words('limit|on (it|that)')

/** Those named, or all; behind a balance those that it told. */
function cardsMeant(turn: Turn): readonly string[] {
  const { said, plan, last } = turn
  const named = readAccountNamed(said, plan)
  if (named !== null) return [named]
  const own = last?.query && accountOf(last.query)
  // "What's left on it?" behind what was bought with a card
  if (own && ofIt.test(said) && plan.accountKinds[own] === 'credit') return [own]
  const told = last?.query?.metric === 'balance' ? accountsIn(last.query, turn) : []
  // "How much can I still spend?" behind all that there is asks about the plan.
  if (told.length > 0 && told.every((name) => plan.accountKinds[name] === 'credit')) return told
  return ownCards.test(said) ? plan.accounts : []
}

const isLeft = words('left|remaining|outstanding|open|to go|owe|owed|owing')

/** "How much is left?" behind what was paid on a loan or a card is what is still owed there. */
function stillOwed({ said, last, plan, context }: Turn): Answer | null {
  const { rows, scope } = last?.query ?? {}
  const [payee] = scope?.kind === 'merchant' ? (scope.members ?? []) : []
  const isLender = context.pricedCharges().some((charge) => charge.merchant === payee && paysLoan(charge))
  const isOfDebt = scope?.kind === 'category' && kindOfCategory(scope.name) === 'debt'
  const isOfLoan = rows === 'loan payments' || isLender || isOfDebt
  const kind = isOfLoan ? 'loan' : rows === 'card payments' ? 'credit' : null
  if (!kind || !isLeft.test(said) || namesLedgerThing(said, plan) || namesTime(said, plan)) return null
  const debts = plan.accounts.filter((name) => plan.accountKinds[name] === kind)
  return { ...runWorksheet(balanceOf(plan, debts, kind), context.runQuery), readAs: '' }
}

const noHistory =
  'A balance is the figure you entered for today; Orvel keeps no history of balances, so there is no balance for a month. Ask about spending or money in and out for that month instead.'

function earlierBalance({ question, plan, last }: Turn): Answer | null {
  const subject = readBalanceSubject(question, plan)
  // "And last month?" behind a balance
  const goesBack = last?.query?.metric === 'balance' && contentWords(question).length === 0
  const isPast =
    subject?.is === 'month' ||
    (goesBack && namesTime(question, plan)) ||
    (subject?.is === 'account' &&
      namesTime(question, plan) &&
      readQuestionQuery(question, plan)?.metric !== 'balance')
  return isPast ? { path: 'clarify', text: noHistory, state: last } : null
}

function balanceOfOther(turn: Turn): Answer | null {
  const { question, plan, last, context } = turn
  const subject = readBalanceSubject(question, plan)
  if (!subject || subject.is === 'account' || subject.is === 'month') return null
  if (howTo.test(question) || hasExclusion(question)) return null
  // "My other card" goes on from the one that was told.
  if (last?.query && namesOtherAccount(question)) return null
  const { name, is } = subject
  // "Chase" is a shop to the ledger when its fees are there, and the bank of two accounts.
  const options = accountsCarrying(name, turn)
  if (options.length > 1) {
    const text = `${options.length} accounts carry "${nameInAnswer(name)}". Which one do you mean? ${optionLine(options)}`
    return { path: 'clarify', text, state: offerChoice(turn, options) }
  }
  if (options.length === 1) {
    // What names the account as others do is answered with all that it asks.
    if (readAccountNamed(question, plan) !== null) return null
    return { ...runWorksheet(options[0].query, context.runQuery), readAs: '' }
  }
  const accounts =
    plan.accounts.length > 0
      ? `Your accounts are ${plan.accounts.map(nameInAnswer).join(', ')}.`
      : 'No accounts are imported yet.'
  if (is === 'unknown') {
    if (!isShortName(name)) return null
    const text = `There is no account called "${nameInAnswer(name)}" in your ledger. ${accounts} Which one did you mean?`
    return { path: 'clarify', text, state: askFor(turn, { token: name, kind: 'account' }) }
  }
  const where = is === 'merchant' ? 'at' : 'in'
  const text = `"${nameInAnswer(name)}" is a ${is} in your ledger, not an account, so it has no balance. ${accounts} To see what went to it, ask how much you spent ${where} ${nameInAnswer(name)}.`
  return { path: 'clarify', text, state: last }
}

const howTo = /\b(?:how|where|when) (?:do|does|can|could|should|to|is|will)\b/i

/** A sum typed into the question leaves more words than a name has, or bare numbers. A 401(k) has a letter. */
function isShortName(name: string): boolean {
  const words = name.split(' ')
  return words.length <= 3 && words.every((word) => !/\d/.test(word) || /\p{L}/u.test(word))
}

function accountsCarrying(name: string, { plan }: Turn) {
  const wanted = wordsOf(name)
  if (wanted.length === 0) return []
  return plan.accounts
    .filter((account) => wanted.every((word) => wordsOf(account).some((own) => beginsAs(own, word))))
    .flatMap((label) => {
      const query = readQuestionQuery(`What is my ${label} balance?`, plan)
      return query?.metric === 'balance' ? [{ label, query }] : []
    })
}

/** The "Girokonto" is the giro to its owner. */
function beginsAs(own: string, word: string): boolean {
  return own === word || (word.length >= 4 && own.startsWith(word))
}

function wordsOf(name: string): string[] {
  return name.toLowerCase().match(/[\p{L}\p{N}]{3,}/gu) ?? []
}
