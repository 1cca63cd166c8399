import {
  addDays,
  addMonths,
  daysBetween,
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
  const span = knownSpan(today)
  if (!span) return []
  const covered = monthsFromTo(first, last).filter(
    (month) =>
      month < monthOf(today) &&
      span.first <= monthStart(month) &&
      isKnownTo(monthEnd(month), today) &&
      isTold(month, today) &&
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
  const isEmpty = [before, month].some(
    (each) => !isTold(each, today) || spendRows(monthStart(each), monthEnd(each)).length === 0,
  )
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
  return paidBetween(monthStart(month), monthEndOrToday(month, today))
}

function paidBetween(from: string, to: string): number {
  return -sum(
    flowRows(from, to)
      .filter(isCharge)
      .map(({ amount }) => amount),
  )
}

/**
 * Up to which day the ledger tells what was spent: today, or its last row where that is so old that the next bank file is
 * not imported yet. Taken for thrifty ones, the days since would leave much of every plan.
 */
export function knownUntil(today = todayIso()): string {
  return isKnownTo(today, today) ? today : (knownSpan(today)?.last ?? today)
}

/** Whether the last row that tells of its day lies near enough to another day: nothing is missing before it. */
function isKnownTo(day: string, today: string): boolean {
  const last = knownSpan(today)?.last ?? today
  return addDays(day, -quietDays) <= last
}

/** Up to which day a month is known, where the bank file for the rest of it, or for all of it, is missing; else null. */
export function ledgerEndIn(month: string): string | null {
  const today = todayIso()
  const end = monthEndOrToday(month, today)
  const last = lastTold(end, today)
  if (last === null || month > monthOf(today)) return null
  const isCut = last === knownSpan(today)?.last && !isKnownTo(end, today)
  return isCut || !isTold(month, today) ? last : null
}

/**
 * Whether the ledger's history covers a day as it does a later one, `until`. A bank's feed begins some day: until each of
 * the accounts that have one by then reaches back as far, earlier sums would be too small.
 */
export const ledgerReachesBack = keptForLedger((day: string, until: string): boolean => {
  const db = ledgerDb()
  const earlyRow = db.prepare(
    `SELECT 1 FROM transactions WHERE ${inLedgerCurrency} AND date <= ? AND ${tellsOfItsDay} LIMIT 1`,
  )
  if (earlyRow.get(ledgerCurrency(), day, byHandAfter(todayIso())) === undefined) return false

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

type Span = { first: string; last: string }

/**
 * The days of the first and the last row up to today that tell what else was spent by their day; null without any. What is
 * scheduled for later tells nothing.
 */
export const knownSpan = keptForLedger((today: string): Span | null => {
  const typedAfter = byHandAfter(today)
  const [first, last] = [dayOfRow('min', today, typedAfter), dayOfRow('max', today, typedAfter)]
  return first && last ? { first, last } : null
})

/** Whether a month holds nothing but what was typed beside a bank's rows. */
export function lacksBankRows(month: string): boolean {
  const today = todayIso()
  return rowsBetween(monthStart(month), monthEndOrToday(month)).length > 0 && !isTold(month, today)
}

/** Whether a month holds a row that tells what else was spent by its day. */
function isTold(month: string, today: string): boolean {
  const last = lastTold(monthEndOrToday(month, today), today)
  return last !== null && last >= monthStart(month)
}

/** The last day up to another one of which a row tells; null without any. */
const lastTold = keptForLedger((day: string, today: string): string | null =>
  dayOfRow('max', day, byHandAfter(today)),
)

/**
 * The condition on `transactions` that a row tells what else was spent by its day. One from a bank does; what is typed
 * beside it is cash, and does not say that the bank's file is in. Takes the day after which all is typed.
 */
const tellsOfItsDay = `(source IN ('csv', 'plaid') OR date > ?)`

const never = '9999-12-31'

/** The day of the newest row up to today that came from a bank; null without any. */
export function lastBankDay(today = todayIso()): string | null {
  return dayOfRow('max', today, never)
}

/**
 * The day after which the person types everything, so that these rows are all there is to know: that of the last bank row,
 * once about as much has been typed since as went out before it.
 */
const byHandAfter = keptForLedger((today: string): string => {
  const last = lastBankDay(today)
  if (last === null) return ''
  // The next file may come late by a month.
  const days = Math.min(daysBetween(last, today), 90)
  if (days <= 31) return never
  const typed = paidBetween(addDays(last, 1), addDays(last, days))
  return typed > paidBetween(addDays(last, -days), last) / 2 ? last : never
})

/** The first or the last day up to another one with a row that tells of it. Asked for alone, it comes from the index. */
function dayOfRow(which: 'min' | 'max', until: string, typedAfter: string): string | null {
  return ledgerDb()
    .prepare<string[], string | null>(
      `SELECT ${which}(date) FROM transactions
       WHERE is_deleted = 0 AND ${inLedgerCurrency} AND date <= ? AND ${tellsOfItsDay}`,
    )
    .pluck()
    .get(ledgerCurrency(), until, typedAfter)!
}
