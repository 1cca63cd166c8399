import { addDays, daysBetween, monthEnd, monthOf } from '../../../bridge/days.ts'
import { plainDayLabel } from '../../../budget/money/day-labels.ts'
import { roundMoney } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { formatReceiptMoney } from '../../../budget/query/claims.ts'
import { accountKindMatches } from '../../../budget/query/row-choice.ts'
import { capitalizeFirst, joinSentences } from '../../../budget/query/sentence-words.ts'
import type { ChatFacts } from '../../../payloads/chat-facts.ts'
import { dueBetween } from '../../written/coming-charges.ts'
import { shareOfDays, sumDue, whatIsDue } from '../../written/plan-told.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { soon } from './briefing-times.ts'
import { writtenAnswer } from './facts-answer.ts'
import { nextMoney } from './pay.ts'

type Accounts = ChatFacts['accounts']

type Asked = {
  /** Not until the next pay, but until the month ends. */
  toMonthEnd?: boolean
  /** What somebody thinks of buying. */
  bought?: number
  /** Whether a yes or no is wanted. */
  isEnough?: boolean
  /** What it is shared out over. */
  unit?: 'day' | 'week'
}

/** The kind of an answer that tells what is left of the money. */
export const ofMoneyLeft = 'money left'

/**
 * What is there less what is likely to go until the next pay, or without one until the month ends: the bills that are still
 * due, and everyday spending. Null where the ledger does not know what is there.
 */
export function moneyLeft(turn: Turn, asked: Asked): Answer | null {
  const money = moneyThere(turn)
  return money && { ...writtenAnswer(() => tellLeft(turn, money(), asked)), kind: ofMoneyLeft }
}

function tellLeft(turn: Turn, money: MoneyThere, { toMonthEnd, bought = 0, isEnough, unit }: Asked): string {
  const { context } = turn
  const today = context.todayIso
  const [pay] = toMonthEnd ? [] : context.comingPay()
  // The rent of that day is paid from the new salary.
  const until = pay ? [addDays(pay.date, -1), today].sort()[1] : monthEnd(monthOf(today))
  const due = dueBetween(context.pricedCharges(), soon(turn), until).map(({ charge }) => charge)
  const everyday = context.everydaySpending(until)
  const left = money.amount - sumDue(due) - everyday - bought
  const end = `about ${wouldBeLeft(left, { rounded: true })} on ${plainDayLabel(until)}`
  const verdict = left < 0 ? 'No' : left < money.owed ? 'Yes, as long as the cards are not paid' : 'Yes'
  return joinSentences([
    isEnough ? `${verdict}: ${end}.` : `${capitalizeFirst(end)}.`,
    unit &&
      left > 0 &&
      until > today &&
      `That is about ${shareOfDays(left, daysBetween(today, until), unit)}.`,
    pay && `${nextMoney(pay)} is likely around ${plainDayLabel(pay.date)}.`,
    due.length > 0 && `${money.told}.`,
    `${due.length > 0 ? whatIsDue(due, until) : money.told}, and about ${formatReceiptMoney(everyday, 'spend', { rounded: true })} ${due.length > 0 ? 'more ' : ''}is likely to be spent until then.`,
    bought > 0 && `${formatReceiptMoney(bought, 'spend')} is taken off for what you would buy.`,
    money.notCounted,
  ])
}

type MoneyThere = { amount: number; owed: number; told: string; notCounted: string }

/** What the accounts hold. Where no balance is entered, what this month has left of what came in; null without either. */
function moneyThere({ context }: Turn): (() => MoneyThere) | null {
  const facts = context.budgetFactsFor(monthOf(context.todayIso))
  const accounts = (facts ?? context.budgetFactsFor())?.accounts ?? []
  const held = accounts.filter(({ kind }) => accountKindMatches(kind, 'cash'))
  const cards = accounts.filter(({ kind, balance }) => kind === 'credit' && balance !== 0)
  const owed = totalOwed(cards)
  if (held.length > 0) {
    return () => ({
      amount: total(held),
      owed,
      told: `${formatReceiptMoney(total(held), 'balance')} is in ${listed(held)}`,
      notCounted:
        owed > 0
          ? `Not counted: the ${formatReceiptMoney(owed, 'balance')} owed on ${listed(cards)}, and what still comes in.`
          : 'What still comes in is not counted.',
    })
  }
  if (!facts || facts.income <= 0) return null
  const { income, outflow, refundCredit, monthLabel } = facts
  return () => ({
    amount: income + refundCredit - outflow,
    owed: 0,
    told: `${formatReceiptMoney(income, 'income')} came in during ${monthLabel} and ${formatReceiptMoney(outflow, 'outflow')} went out`,
    notCounted:
      'What was in your accounts before is not counted: enter their balances on the Habits screen, and it will be.',
  })
}

export function listed(accounts: Accounts): string {
  return joinWithAnd(accounts.map(({ name }) => nameInAnswer(name)))
}

export function total(of: Accounts): number {
  return roundMoney(of.reduce((sum, { balance }) => sum + balance, 0))
}

/** Some people enter a debt with a minus, and one debt must not make up for another. */
export function totalOwed(of: Accounts): number {
  return total(of.map((debt) => ({ ...debt, balance: Math.abs(debt.balance) })))
}

export function wouldBeLeft(amount: number, how?: { rounded: true }): string {
  return `${formatReceiptMoney(Math.abs(amount), 'remaining', how)} would be ${amount < 0 ? 'missing' : 'left'}`
}
