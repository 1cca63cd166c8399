import {
  addDays,
  addMonths,
  monthEnd,
  monthOf,
  monthStart,
  monthsFromTo,
  sameDayIn,
} from '../../bridge/days.ts'
import { inLedgerCurrency, ledgerCurrency } from '../ledger/account-currencies.ts'
import { accountsOfKind } from '../ledger/accounts.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { monthEndOrToday, todayIso } from '../money/today.ts'
import { flowRows, type LedgerRow, newestDays, rowsBetween, spendRows } from './ledger-rows.ts'
import { isCharge, sum, unpairedCardPayments } from './spending.ts'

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
      isKnownTo(monthEnd(month), today) &&
      moneyOut(month, today) > 0,
  )
  const complete = covered.filter((month) => !lacksCard(month, today))
  return complete.length > 0 ? complete : covered
}

/**
 * Whether what a card bought in a month is missing, since the card's file begins after it or ends before: then its payments
 * stand alone. Many banks give a year of an account, and of a card only the last statements.
 */
const lacksCard = keptForLedger((month: string, today: string): boolean => {
  const cards = accountsOfKind('credit')
  const cardsUsed = (from: string, to: string) =>
    cards.intersection(new Set(rowsBetween(from, to).map(({ account }) => account)))
  const before = cardsUsed(monthStart(addMonths(month, -1)), addDays(monthStart(month), quietDays))
  const after = cardsUsed(addDays(monthEndOrToday(month, today), -quietDays), today)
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

/** The month before, where the ledger holds all of it; null where the comparison would mislead. */
export function comparableMonthBefore(month: string): string | null {
  const today = todayIso()
  // As far as the ledger tells, nothing was spent since its last bank file. That may have ended in the month before this.
  if (month <= monthOf(today) && !isKnownTo(monthEndOrToday(month, today), today)) return null
  const before = addMonths(month, -1)
  // Before a month to come there is none that is over.
  if (before >= monthOf(today)) return null
  // A month without any row was not thrifty: its files are missing. So is that of a card in one of the two.
  const isEmpty = [before, month].some((each) => spendRows(monthStart(each), monthEnd(each)).length === 0)
  if (isEmpty || lacksCard(before, today) !== lacksCard(month, today)) return null
  if (month === monthOf(today) && lacksCardOfLate(before, today)) return null
  return ledgerReachesBack(monthStart(before), monthEnd(month)) ? before : null
}

/**
 * Whether much of what the month before had bought by now is missing from this one, since the next file of a card is not
 * imported yet: its payment, which would tell, comes weeks later.
 */
function lacksCardOfLate(before: string, today: string): boolean {
  const cards = accountsOfKind('credit')
  const newest = newestDays(monthStart(before), today)
  const isSilentAt = ({ account, date }: LedgerRow) => {
    const last = newest.get(account)!
    return cards.has(account) && last < addDays(today, -quietDays) && last < sameDayIn(monthOf(today), date)
  }
  const charges = spendRows(monthStart(before), sameDayIn(before, today)).filter(isCharge)
  const spent = (rows: readonly LedgerRow[]) => -sum(rows.map(({ amount }) => amount))
  return spent(charges.filter(isSilentAt)) > spent(charges) / 10
}

/** What the rows of a month paid in all. The interest of a savings account alone makes no month. */
function moneyOut(month: string, today: string): number {
  const rows = flowRows(monthStart(month), monthEndOrToday(month, today))
  return -sum(rows.filter(isCharge).map(({ amount }) => amount))
}

/**
 * Up to which day the ledger tells what was spent: today, or its last row where that is so old that the next bank file is
 * not imported yet. Taken for thrifty ones, the days since would leave much of every plan.
 */
export function knownUntil(today = todayIso()): string {
  return isKnownTo(today, today) ? today : (ledgerSpan(today)?.last ?? today)
}

/** Whether the ledger's last row lies near enough to a day: nothing is missing before it. */
function isKnownTo(day: string, today: string): boolean {
  const last = ledgerSpan(today)?.last ?? today
  return addDays(day, -quietDays) <= last
}

/** The day of the ledger's last row, where a month's next bank file is missing since then; else null. */
export function ledgerEndIn(month: string): string | null {
  const today = todayIso()
  const last = ledgerSpan(today)?.last
  const isCut =
    last !== undefined && monthOf(last) === month && !isKnownTo(monthEndOrToday(month, today), today)
  return isCut ? last : null
}

/**
 * Whether the ledger's history covers a day as it does a later one, `until`. A bank's feed begins some day: until each of
 * the accounts that have one by then reaches back as far, earlier sums would be too small.
 */
export const ledgerReachesBack = keptForLedger((day: string, until: string): boolean => {
  const db = ledgerDb()
  const earlyRow = db.prepare(`SELECT 1 FROM transactions WHERE ${inLedgerCurrency} AND date <= ? LIMIT 1`)
  if (earlyRow.get(ledgerCurrency(), day) === undefined) return false

  // An account that begins later has all its rows after the day, and those are few.
  const fedAccounts = db
    .prepare<string[], string>(
      `SELECT DISTINCT account FROM transactions
       WHERE ${inLedgerCurrency} AND date > ? AND date <= ? AND source = 'plaid'`,
    )
    .pluck()
    .all(ledgerCurrency(), day, until)
  const earlyRowOf = db.prepare(
    'SELECT 1 FROM transactions WHERE account = ? AND date <= ? ORDER BY date DESC LIMIT 1',
  )
  return fedAccounts.every((account) => earlyRowOf.get(account, day) !== undefined)
})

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
