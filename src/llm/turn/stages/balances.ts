/*
 * Answers balance questions for which a plain sum of balances would mislead: an account named
 * alone, card limits and the room under them, debt left after payments, balances of another time,
 * and balances of a shop or category. The steps stand in order, and each returns null for a
 * question that is not its own. Balance figures come from worksheets, while limit answers are
 * worked out here from the accounts in `budgetFactsFor`. Those limit answers leave a balance query
 * in their state, and later turns find the cards again through `last.query`.
 */
import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { moneyClaim, percentClaim } from '../../../budget/query/claims.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { accountKindNamed, accountsThatAre } from '../../reader/account-kinds.ts'
import { isMerchantOrCategory, readAccountNamed } from '../../reader/account-names.ts'
import { readBalanceSubject } from '../../reader/balance-subject.ts'
import { findCategory } from '../../reader/category-names.ts'
import { plainKey } from '../../reader/name-forms.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { whole, words } from '../../reader/wording.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { accountOf, kindOfCategory } from '../../worksheet/with-thing.ts'
import { askFor, offerChoice, optionLine } from '../asking-back.ts'
import { accountsIn, lessDebt } from '../steps/balance-sums.ts'
import { paysLoan } from '../steps/charges-meant.ts'
import { sumOf } from '../steps/thing-sums.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What is left on a card, and a balance of what is no account, or of another day: all balances together would pass for it. */
export const namedBalances: Stage = {
  name: 'namedBalances',
  steps: [accountAlone, againstLimits, leftOnCard, lessDebt, stillOwed, earlierBalance, balanceOfOther],
}

/**
 * This fits nearly any short text, so a match alone proves nothing. `accountAlone` also wants
 * "my", "our" or "the" before the name, a bare "savings" or "checking", or a known account name.
 */
const alone = whole('(?<own>my|our|the)? (?<name>\\S.*?) (account|accounts|acct)? [?.!]*')
const kindAlone = whole('savings|checking')

/** "My checking?", where nothing was told before that it could narrow. */
function accountAlone({ question, last, plan, context }: Turn): Answer | null {
  const { own, name } = (last?.query ? null : alone.exec(question))?.groups ?? {}
  if (name === undefined || (own === undefined && !kindAlone.test(name) && !isAccount(name, plan)))
    return null
  // A car loan is no mortgage.
  const kind = /mortgage/i.test(name) ? null : accountKindNamed(name)
  // A kind such as savings counts only when the plan has an account of that kind; other names have
  // to be those of an account.
  const isOwn = kind ? accountsThatAre(kind, plan).length > 0 : isAccount(name, plan)
  // The fragment is put as a full question, so "My checking?" is read as "What is my checking
  // balance?". A reading with any metric but balance is dropped.
  const query = isOwn && readQuestionQuery(`What is my ${name} balance?`, plan)
  return query && query.metric === 'balance' ? { ...runWorksheet(query, context.runQuery), readAs: '' } : null
}

/** Whether a text is the name of an account, or words of one, and says nothing else. */
function isAccount(name: string, plan: PlanContext): boolean {
  // The reader may find an account from a part of the text, so each word is checked against the
  // name it found. With Amazon Visa found, "visa card" passes, since "card" may be added to any
  // name, but "visa travel" does not.
  const key = plainKey(name)
  if (key === '') return false
  const words = plainKey(readAccountNamed(`my ${name}`, plan) ?? '').split(' ')
  // "Amazon" is the shop, though a card is called Amazon Visa.
  if (words.join(' ') !== key && isMerchantOrCategory(key, plan)) return false
  return key.split(' ').every((word) => words.includes(word) || word === 'card')
}

const ofLimits = words(
  'max(ed)? out',
  '(over|past|above) (my|the|its|their|any)? (credit|card)? limits?',
  '(which|any|either) .*limits?',
)

/**
 * Budgets have limits too, and so do fees and targets. These words keep `againstLimits` away from
 * them.
 */
const otherLimits = words('fees?|budgets?|plan|targets?')

/** "Which card is closest to its limit?", "am I maxed out?" */
function againstLimits(turn: Turn): Answer | null {
  // The question needs limit wording together with a sign that cards are meant: a card word, an
  // account name, or a balance told just before. A category or a named time rules it out.
  const { said, plan, context, last } = turn
  const isOfCards = ownCards.test(said) || /\bcards?\b/i.test(said) || readAccountNamed(said, plan) !== null
  const isTold = last?.query?.metric === 'balance'
  const isOther = otherLimits.test(said) || namesCategory(turn) || namesTime(said, plan)
  if (!ofLimits.test(said) || !(isOfCards || isTold) || isOther) return null
  const meant = cardsMeant(turn)
  // An empty `meant` stands for all credit cards here, whereas `leftOnCard` takes an empty list as
  // no match.
  const asked = (context.budgetFactsFor()?.accounts ?? []).filter(
    ({ name, kind }) => kind === 'credit' && (meant.length === 0 || meant.includes(name)),
  )
  // A limit of zero is treated like a missing one. That also keeps the division below from running
  // with zero.
  const unknown = asked.filter(({ creditLimit }) => !creditLimit).map(({ name }) => nameInAnswer(name))
  const cards = asked
    .flatMap(({ name, balance, creditLimit }) => {
      // The sign of the balance is dropped: -450 under a limit of 1,500 is 450 owed, a share of
      // 0.3, told as 30%.
      const owed = Math.abs(balance)
      return creditLimit ? [{ name, owed, limit: creditLimit, share: owed / creditLimit }] : []
    })
    .toSorted((one, other) => other.share - one.share)
  // With no limit on any of these cards there is nothing to compare, and the question is passed
  // on.
  if (cards.length === 0) return null
  // The verdict uses the unrounded share, and a card used up to exactly its limit is not over it.
  const over = cards.filter(({ share }) => share > 1).map(({ name }) => nameInAnswer(name))
  const verdict =
    over.length > 0
      ? `${joinWithAnd(over)} ${over.length > 1 ? 'are' : 'is'} over the limit.`
      : `${cards.length > 1 ? 'No card' : nameInAnswer(cards[0].name)} is ${cards.length > 1 ? '' : 'not '}over the limit.`
  // The cards are sorted by share, highest first, so the one at index 0 is the closest to its
  // limit. A single card is not called closest.
  const each = cards.map(({ name, owed, limit, share }, at) => {
    const closest = at === 0 && cards.length > 1 ? ' is the closest' : ''
    return `${nameInAnswer(name)}${closest}: ${formatAmount(owed)} of ${formatAmount(limit)} is used, ${Math.round(share * 100)}%.`
  })
  return {
    path: 'budget',
    text: [
      verdict,
      ...each,
      ...(unknown.length > 0 ? [`No limit is entered for ${joinWithAnd(unknown)}.`] : []),
    ].join(' '),
    claims: cards.flatMap(({ owed, limit, share }) => [
      ...[owed, limit].map((value) => moneyClaim(value, 'balance', { label: 'limit' })),
      percentClaim(share * 100, { label: 'utilisation' }),
    ]),
    state: { query: balanceOf(turn, cards) },
  }
}

/** "What is left on my Visa?", "how much can I still charge on it?": what is owed must not pass for what is left. */
function leftOnCard(turn: Turn): Answer | null {
  // `cardsAsked` can return accounts of any kind, so the filter on credit below is what keeps
  // checking and savings out of the sum.
  const names = cardsAsked(turn)
  const accounts = turn.context.budgetFactsFor()?.accounts ?? []
  const cards = accounts.filter(({ name, kind }) => kind === 'credit' && names.includes(name))
  return cards.length > 0 ? { ...roomOn(cards), state: { query: balanceOf(turn, cards) } } : null
}

/** The cards that a question for what is left on them means; none for any other question. */
function cardsAsked(turn: Turn): readonly string[] {
  const { said, plan, history } = turn
  // "And on the visa?" goes on from what is left.
  const card = andOn.exec(said)?.groups?.name
  // Follow-ups of the same form are skipped, so a chain such as "and on the visa?", "and on the
  // other card?" still reaches the question that began it.
  const before = history.findLast(({ role, text }) => role === 'user' && !andOn.test(text))
  // The wording for what is left is looked for in that earlier question, but the signs of another
  // subject are looked for in the present one.
  const asked = card === undefined ? said : (before?.text ?? '')
  // "How much can I still spend on groceries?" asks about the plan.
  const isOther = toPay.test(said) || namesCategory(turn) || namesTime(said, plan)
  if (!left.test(asked) || isOther) return []
  if (card === undefined) return cardsMeant(turn)
  // "And on the other card?"
  const told = card === 'other' && turn.last?.query ? accountsIn(turn.last.query, turn) : null
  // The other card is whatever the last answer did not tell. After a balance of one card out of
  // two, that is the second.
  if (told) return plan.accounts.filter((name) => !told.includes(name))
  return plan.accounts.filter((name) => card === 'both' || name === readAccountNamed(`on my ${card}`, plan))
}

/** A card called Travel Visa is no travel. */
function namesCategory({ said, plan }: Turn): boolean {
  // Account names are blanked out before a category is looked for. Both sides are lower-cased
  // because the replacement compares exact text.
  const besideCards = plan.accounts.reduce(
    (text, name) => text.replace(name.toLowerCase(), ' '),
    said.toLowerCase(),
  )
  return findCategory(besideCards, plan) !== null
}

function roomOn(cards: ChatFacts['accounts']): Answer {
  // Cards are pooled: balances of -450 and -150 under limits of 2,000 and 1,000 give 600 owed, a
  // limit of 3,000 and 2,400 left.
  const owed = roundMoney(cards.reduce((sum, { balance }) => sum + Math.abs(balance), 0))
  const limit = roundMoney(cards.reduce((sum, { creditLimit }) => sum + (creditLimit ?? 0), 0))
  const room = roundMoney(limit - owed)
  const on = joinWithAnd(cards.map(({ name }) => nameInAnswer(name)))
  // One card without a limit is enough to withhold the room for all, since its missing limit went
  // into the sum as 0 and the total would be too low.
  const without = cards.filter(({ creditLimit }) => !creditLimit).map(({ name }) => nameInAnswer(name))
  const text =
    without.length > 0
      ? `No limit is entered for ${joinWithAnd(without)}, so there is no telling how much is left to spend: ${formatAmount(owed)} is owed on ${on}. You can add the limit on the Habits screen.`
      : room >= 0
        ? `${formatAmount(room)} is left of the ${formatAmount(limit)} limit of ${on}: ${formatAmount(owed)} is owed.`
        : `Nothing is left: ${formatAmount(owed)} is owed on ${on}, and the limit is ${formatAmount(limit)}.`
  return {
    path: 'budget',
    text,
    claims: [
      ...[limit, owed].map((value) => moneyClaim(value, 'balance', { label: 'limit' })),
      ...[room, limit].map((value) => moneyClaim(value, 'remaining', { label: 'left of the limit' })),
    ],
  }
}

/** What a follow-up goes on from. */
function balanceOf({ plan }: Turn, [only, another]: readonly { name: string }[]): Worksheet {
  // `sumOf` supplies the fields that a worksheet needs, and only the metric is changed. The list
  // must hold at least one card, which both callers check first.
  const balance: Worksheet = {
    ...sumOf('spend', { kind: 'month', month: plan.screenMonth }),
    metric: 'balance',
  }
  // A single card is kept by name. Two or more are kept as the whole credit kind, without their
  // names.
  return another
    ? { ...balance, accountKind: 'credit' }
    : { ...balance, scope: { kind: 'account', name: only.name } }
}

const andOn = whole(
  '(and|only|just|what about|how about)* on (my|the)? (?<name>\\S+) (card)? [?.!]*',
  '(and|only|just|what about|how about)+ (my|the)? (?<name>\\S+) (card)? [?.!]*',
)
const left = words(
  'left|available|remaining|remains',
  '(can|could|may) (i|we) (still|yet)? (charge|spend|use|put)',
  '(credit)? limit',
  '(is|are) (still)? free',
)
/**
 * These words turn "left" into a question about debt or the plan: "how much is left to pay?" has
 * "left" in it but does not ask for room on a card.
 */
const toPay = words(
  '(to|pay|paid) (be)? (pay|paid|off)',
  'owe|owed|owing|budget|plan|(left|remaining) (balance|debt)|balance (left|remaining)',
)
const ownCards = words(
  '(my|our|the|both|all) (\\S+ )?(credit)? cards?',
  '(available|remaining) credit',
  'credit (is|do i have)? (left|available|remaining)',
)

/** Those named, or all; behind a balance those that it told. */
function cardsMeant(turn: Turn): readonly string[] {
  // The sources go from the surest to the loosest: an account named now, the card of the last
  // query, the cards of the last balance, then mere mention of cards. Without any of them the list
  // is empty.
  const { said, plan, last } = turn
  const named = readAccountNamed(said, plan)
  if (named !== null) return [named]
  const own = last?.query && accountOf(last.query)
  // "What's the limit?" behind what was bought with a card
  if (own && /\blimit\b/i.test(said) && plan.accountKinds[own] === 'credit') return [own]
  const told = last?.query?.metric === 'balance' ? accountsIn(last.query, turn) : []
  // "How much can I still spend?" behind all that there is asks about the plan.
  if (told.length > 0 && told.every((name) => plan.accountKinds[name] === 'credit')) return told
  // This returns all accounts whatever their kind; both users of the list keep the credit ones.
  return ownCards.test(said) ? plan.accounts : []
}

const owedAfter = whole(
  '(and|so|ok|then|now|but)* (how much|what.?s|what) (is|do|does|are)? (i|we|that|it)? (still|have)* (left|owe|owed|owing|remaining|remains|outstanding|open|to go|to pay|to pay off)+ (on|of)? (it|that|them|the loan|the card)? (now|then)? [?.!]*',
)

/** "How much is left?" behind what was paid on a loan or a card is what is still owed there. */
function stillOwed({ said, last, plan, context }: Turn): Answer | null {
  if (!last?.query || !owedAfter.test(said)) return null
  const { rows, scope, account } = last.query
  // Only the first member of a merchant scope is compared with the charges that pay a loan.
  const [payee] = scope.kind === 'merchant' ? (scope.members ?? []) : []
  const isLender = context.pricedCharges().some((charge) => charge.merchant === payee && paysLoan(charge))
  const isOfDebt = scope.kind === 'category' && kindOfCategory(scope.name) === 'debt'
  // Signs of a loan are checked before card payments. If the last query was about neither, the
  // short question is not taken up here.
  const kind =
    rows === 'loan payments' || isLender || isOfDebt ? 'loan' : rows === 'card payments' ? 'credit' : null
  if (!kind) return null
  const name = scope.kind === 'account' ? scope.name : account
  // A loan is paid from another account.
  const isDebt = name !== undefined && plan.accountKinds[name] === kind
  const owed = sumOf('spend', { kind: 'month', month: plan.screenMonth })
  // The balance is narrowed to one account only if that account is itself the debt. After a loan
  // payment made from checking, it covers all loans instead.
  const balance: Worksheet = {
    ...owed,
    metric: 'balance',
    ...(isDebt ? { scope: { kind: 'account', name } } : { accountKind: kind }),
  }
  return { ...runWorksheet(balance, context.runQuery), readAs: '' }
}

const noHistory =
  'A balance is the figure you entered for today; Orvel keeps no history of balances, so there is no balance for a month. Ask about spending or money in and out for that month instead.'

function earlierBalance({ question, plan, last }: Turn): Answer | null {
  const subject = readBalanceSubject(question, plan)
  // An account with a named time counts as past only if the question reader does not itself make a
  // balance query of it.
  const isPast =
    subject?.is === 'month' ||
    (subject?.is === 'account' &&
      namesTime(question, plan) &&
      readQuestionQuery(question, plan)?.metric !== 'balance')
  // The state of the last answer is handed on unchanged, so a later follow-up can still refer to
  // the figure before this one.
  return isPast ? { path: 'clarify', text: noHistory, state: last } : null
}

function balanceOfOther(turn: Turn): Answer | null {
  const { question, plan, last } = turn
  const subject = readBalanceSubject(question, plan)
  if (!subject || subject.is === 'account' || subject.is === 'month') return null
  // "How do I..." asks for a way to do something, and a question that leaves something out is more
  // than a name, so neither gets an answer about a missing account.
  if (howTo.test(question) || hasExclusion(question)) return null
  const { name, is } = subject
  // "Chase" is a shop to the ledger when its fees are there, and the bank of two accounts.
  const options = accountsCarrying(name, turn)
  if (options.length > 1) {
    const text = `${options.length} accounts carry "${nameInAnswer(name)}". Which one do you mean? ${optionLine(options)}`
    return { path: 'clarify', text, state: offerChoice(turn, options) }
  }
  // With exactly one account carrying the name there is no doubt to clear up, and the question
  // goes on to other readers.
  if (options.length === 1) return null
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
  // "401k plan" passes as a name, while "rent 500" fails on its bare number and any text of four
  // words fails on length.
  const words = name.split(' ')
  return words.length <= 3 && words.every((word) => !/\d/.test(word) || /\p{L}/u.test(word))
}

function accountsCarrying(name: string, { plan }: Turn) {
  const wanted = wordsOf(name)
  // `every` is true for an empty list, so without this line a name of only one- or two-letter
  // words would match all accounts.
  if (wanted.length === 0) return []
  // All words of the name must occur in the account: "chase" is carried by both Chase Checking and
  // Chase Visa, "chase visa" only by the second.
  return plan.accounts
    .filter((account) => wanted.every((word) => wordsOf(account).includes(word)))
    .flatMap((label) => {
      // An account is offered only if a question with its label reads as a balance. The query goes
      // along with the label for the choice.
      const query = readQuestionQuery(`What is my ${label} balance?`, plan)
      return query?.metric === 'balance' ? [{ label, query }] : []
    })
}

function wordsOf(name: string): string[] {
  return name.toLowerCase().match(/[\p{L}\p{N}]{3,}/gu) ?? []
}
