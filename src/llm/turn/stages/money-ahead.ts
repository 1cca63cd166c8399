import { addDays, monthEnd, monthOf } from '../../../bridge/days.ts'
import { formatMonthLabel, plainDayLabel } from '../../../budget/money/day-labels.ts'
import { roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { collectClaims, formatReceiptMoney } from '../../../budget/query/claims.ts'
import { joinSentences } from '../../../budget/query/sentence-words.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import { findCategory } from '../../reader/category-names.ts'
import { words } from '../../reader/wording.ts'
import { noCashBalance } from '../../written/month-facts.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Whether the money lasts until the month or its pay ends, what that leaves, and when the next pay comes. */
export const moneyAhead: Stage = { name: 'moneyAhead', steps: [nextSalary, untilThen] }

const pay = '(salary|salaries|wages?|pay|paychecks?|paycheque|payday|pay day|money comes in)'
const next = `(next|my|the) (next)? ${pay}`
const whenPaid = words(
  `when (is|will|does|do) (i|we)? (get)? (${next}|payday)`,
  `when (do|will) (i|we) get paid (next|again)`,
)

function nextSalary({ said, context }: Turn): Answer | null {
  if (!whenPaid.test(said)) return null
  const found = context.nextPay()
  if (!found) return null
  const { payer, date, lastDate, lastAmount } = found
  return told(() => {
    const last = `${formatReceiptMoney(lastAmount, 'income')} came in from ${nameInAnswer(payer)} on ${plainDayLabel(lastDate)}`
    return `Your next salary is likely around ${plainDayLabel(date)}: the last ${last}.`
  })
}

const enough = words('enough', 'last|lasts|make it|get by|get through|suffice|sufficient|run out')
const untilPay = words(`(until|till|til|to|before|through to) (i get)? (${next}|${pay}|paid)`)
const restOfMonth = words('(for)? the rest of (the|this) month')
const willBe = words("will|i'll|we'll|would|going to|gonna|is|do (i|we) have")
const stays = words('left|remains?|remaining|have|enough')
const otherAims = words(
  'usually|normally|on average|each|every|did|was|were|how long|budgets?|plan|planned|targets?|spend|spent|cost|pay for',
)

function untilThen(turn: Turn): Answer | null {
  const { said, plan, context } = turn
  const month = monthOf(context.todayIso)
  const isEnough = enough.test(said)
  const isUntilPay = isEnough && untilPay.test(said)
  const [name] = formatMonthLabel(month).split(' ')
  const isUntilEnd =
    restOfMonth.test(said) ||
    new RegExp(`\\bend of (?:the |this )?(?:month|${name})\\b|\\bmonth['’]?s end\\b`, 'i').test(said)
  if (!isUntilPay && !(isUntilEnd && willBe.test(said) && (isEnough || stays.test(said)))) return null
  if (otherAims.test(said) || findCategory(said.toLowerCase(), plan)) return null
  const facts = context.budgetFactsFor()
  if (!facts) return null
  const payday = isUntilPay ? context.nextPay()?.date : undefined
  return told(() => moneyUntil(turn, facts, { payday, isEnough, lacksPay: isUntilPay && !payday }))
}

function moneyUntil(
  { context }: Turn,
  { accounts }: ChatFacts,
  { payday, isEnough, lacksPay }: { payday?: string; isEnough: boolean; lacksPay: boolean },
): string {
  const held = accounts.filter(({ kind }) => kind === 'checking' || kind === 'savings')
  if (held.length === 0) return noCashBalance
  const cards = accounts.filter(({ kind, balance }) => kind === 'credit' && balance !== 0)
  const total = (of: typeof accounts) => roundMoney(of.reduce((sum, { balance }) => sum + balance, 0))
  const [cash, owed] = [total(held), Math.abs(total(cards))]
  const today = context.todayIso
  // The rent of that day is paid from the new salary.
  const until = payday ? [addDays(payday, -1), today].sort()[1] : monthEnd(monthOf(today))
  const needed = context.likelyNeeded(until)
  const left = cash - needed
  const day = payday ? 'by then' : `on ${plainDayLabel(until)}`
  const verdict =
    left < 0
      ? 'No'
      : left < owed
        ? 'Yes, as long as the cards are not paid'
        : 'Yes, as far as your ledger shows'
  const end =
    left < 0
      ? `about ${formatReceiptMoney(-left, 'remaining', { rounded: true })} would be missing ${day}`
      : `about ${formatReceiptMoney(left, 'remaining', { rounded: true })} would be left ${day}`
  return joinSentences([
    lacksPay && 'No salary comes on a schedule in your ledger, so this looks at the end of the month.',
    isEnough ? `${verdict}: ${end}.` : `${end[0].toUpperCase()}${end.slice(1)}.`,
    payday && `Your next salary is likely around ${plainDayLabel(payday)}.`,
    `Your checking and savings balances come to ${formatReceiptMoney(cash, 'balance')}.`,
    needed >= 1 &&
      `Until then about ${formatReceiptMoney(needed, 'spend', { rounded: true })} is likely to be spent.`,
    owed > 0
      ? `Not counted: the ${formatReceiptMoney(owed, 'balance')} owed on ${joinWithAnd(cards.map(({ name }) => nameInAnswer(name)))}, and what still comes in.`
      : 'What still comes in is not counted.',
  ])
}

/** An answer whose figures are claimed as they are written. */
function told(write: () => string): Answer {
  const { value: text, claims } = collectClaims(write)
  return { path: 'budget', text, claims, state: { noReferent: true, facts: true } }
}
