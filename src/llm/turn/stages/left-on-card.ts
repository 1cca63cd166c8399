/*
 * Tells how much can still be charged to credit cards, as the sum of their limits less the sum of
 * what is owed. The wording is tested first, so that questions about debts, plans, categories or a
 * time end in null; then the card names are settled and matched against the account facts. The
 * state handed on is a balance worksheet, which lets a later question without a card name find its
 * cards through the last query.
 */
import { formatAmount, roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { moneyClaim } from '../../../budget/query/claims.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { readAccountNamed } from '../../reader/account-names.ts'
import { findCategory } from '../../reader/category-names.ts'
import { words } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { accountsIn } from './balance-follow-ups.ts'
import { sumOf } from './thing-sums.ts'

/** "What is left on my Visa?", "how much can I still charge on it?": what is owed must not pass for what is left. */
export function leftOnCard(turn: Turn): Answer | null {
  const { said, plan, context } = turn
  // "How much can I still spend on groceries?" asks about the plan.
  if (!left.test(said) || toPay.test(said) || findCategory(said.toLowerCase(), plan) || namesTime(said, plan))
    return null
  const names = cardsMeant(turn)
  // The names may belong to accounts of other kinds, so a question about checking ends here with
  // an empty list and null.
  const cards = context
    .budgetFactsFor()
    ?.accounts.filter(({ name, kind }) => kind === 'credit' && names.includes(name))
  if (!cards?.length) return null
  // Each balance counts without its sign: -300 and 200 make 500 owed.
  const owed = roundMoney(cards.reduce((sum, { balance }) => sum + Math.abs(balance), 0))
  const limit = roundMoney(cards.reduce((sum, { creditLimit }) => sum + (creditLimit ?? 0), 0))
  // A limit of 5,000 with 1,200 owed leaves 3,800; a limit of 1,000 with 1,150 owed gives -150,
  // told as nothing left.
  const room = roundMoney(limit - owed)
  const on = joinWithAnd(cards.map(({ name }) => nameInAnswer(name)))
  // A limit of 0 counts as not entered. One such card is enough to keep the room out of the text,
  // since the summed limit lacks its share.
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
    state: { query: balanceOf(turn, cards) },
  }
}

/** What a follow-up goes on from. */
function balanceOf({ plan }: Turn, [only, another]: readonly { name: string }[]): Worksheet {
  const balance: Worksheet = {
    ...sumOf('spend', { kind: 'month', month: plan.screenMonth }),
    metric: 'balance',
  }
  // Several cards are carried on by kind, so a follow-up is about credit accounts in general, not
  // the named ones.
  return another
    ? { ...balance, accountKind: 'credit' }
    : { ...balance, scope: { kind: 'account', name: only.name } }
}

const left = words(
  'left|available|remaining|remains',
  '(can|could|may) (i|we) (still|yet)? (charge|spend|use|put)',
)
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
function cardsMeant({ said, plan, last, context }: Turn): readonly string[] {
  const named = readAccountNamed(said, plan)
  if (named !== null) return [named]
  // The list is empty unless a balance was told last, and `every` holds for an empty list, hence
  // the test of its length.
  const told = last?.query?.metric === 'balance' ? accountsIn(last.query, context.runQuery) : []
  // "How much can I still spend?" behind all that there is asks about the plan.
  if (told.length > 0 && told.every((name) => plan.accountKinds[name] === 'credit')) return told
  return ownCards.test(said) ? plan.accounts : []
}
