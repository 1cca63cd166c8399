import { addDays, addMonths, monthEnd, monthOf, monthStart, monthsFromTo } from '../../bridge/days.ts'
import { inLedgerCurrency, ledgerCurrency } from '../ledger/account-currencies.ts'
import { listAccounts } from '../ledger/accounts.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { monthEndOrToday, todayIso } from '../money/today.ts'
import { flowRows, rowsBetween } from './ledger-rows.ts'
import { sum, unpairedCardPayments } from './spending.ts'

/** So long may a ledger be without rows, and nothing is missing. */
const quietDays = 7

/**
 * The finished months from one to another that the ledger covers whole, oldest first. It mostly begins and ends with a
 * bank file, in the middle of a month: such a month looks cheap, and no average must rest on it.
 */
export function wholeMonths(first: string, last: string, today = todayIso()): string[] {
  const span = ledgerSpan(today)
  if (!span) return []
  const covered = monthsFromTo(first, last).filter(
    (month) =>
      month < monthOf(today) &&
      span.first <= monthStart(month) &&
      addDays(monthEnd(month), -quietDays) <= span.last &&
      moneyOut(month, today) > 0,
  )
  const complete = covered.filter((month) => !lacksCard(month, today))
  return complete.length > 0 ? complete : covered
}

/**
 * Whether what a card bought in a month is missing, since the card's file begins after it or ends before: then its payments
 * stand alone. Many banks give a year of an account, and of a card only the last statements.
 */
export const lacksCard = keptForLedger((month: string, today: string): boolean => {
  const cards = new Set(
    listAccounts()
      .filter(({ kind }) => kind === 'credit')
      .map(({ name }) => name),
  )
  const [start, end] = [
    addDays(monthStart(month), quietDays),
    addDays(monthEndOrToday(month, today), -quietDays),
  ]
  const hasRows = (from: string, to: string) => {
    return new Set(rowsBetween(from, to).flatMap(({ account }) => (cards.has(account) ? account : [])))
  }
  const [before, after] = [hasRows(monthStart(addMonths(month, -1)), start), hasRows(end, today)]
  const isCut = [...before.union(after)].some((card) => !before.has(card) || !after.has(card))
  return isCut && unpairedCardPayments(month).amount > moneyOut(month, today) / 10
})

/**
 * The months to take an average of: the whole ones. Without any, one that is known in part stands for them: the one with
 * most money out, since none of them is known to cost less.
 */
export function averagedMonths(first: string, last: string, today = todayIso()): string[] {
  const whole = wholeMonths(first, last, today)
  if (whole.length > 0) return whole
  return monthsFromTo(first, last)
    .filter((month) => month <= monthOf(today) && moneyOut(month, today) > 0)
    .sort((one, other) => moneyOut(other, today) - moneyOut(one, today))
    .slice(0, 1)
}

/** What the rows of a month paid in all. The interest of a savings account alone makes no month. */
function moneyOut(month: string, today: string): number {
  const rows = flowRows(monthStart(month), monthEndOrToday(month, today))
  return -sum(rows.filter(({ type, amount }) => type === 'expense' && amount < 0).map(({ amount }) => amount))
}

/**
 * Up to which day the ledger tells what was spent: today, or its last row where that is so old that the next bank file is
 * not imported yet. Taken for thrifty ones, the days since would leave much of every plan.
 */
export function knownUntil(today = todayIso()): string {
  const last = ledgerSpan(today)?.last ?? today
  return addDays(today, -quietDays) <= last ? today : last
}

/** The days of the first and the last row up to today; null without rows. What is scheduled for later tells nothing. */
export const ledgerSpan = keptForLedger((today: string): { first: string; last: string } | null => {
  // Asked for by themselves, both come from the index of dates.
  const dayOf = (which: 'min' | 'max') =>
    ledgerDb()
      .prepare<string[], string | null>(
        `SELECT ${which}(date) FROM transactions WHERE is_deleted = 0 AND ${inLedgerCurrency} AND date <= ?`,
      )
      .pluck()
      .get(ledgerCurrency(), today)
  const [first, last] = [dayOf('min'), dayOf('max')]
  return first && last ? { first, last } : null
})
