import { addDays } from '../bridge/days.ts'
import { accountsOfKind } from '../budget/ledger/accounts.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { transferMaxDays } from '../budget/ledger/transfer-tests.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import type { RowMeaning } from '../budget/names/row-meaning.ts'
import { isBetweenPeople } from '../categories/leaf-of-words.ts'
import { countAmounts } from './feed-overlap.ts'
import type { DateRange, ImportRow } from './import-records.ts'
import { isThankedPayment, meaningOfRow, type PaymentRow } from './row-meanings.ts'
import { wordsOf } from './row-words.ts'

/** Whether a file tells of wages, and an account is a credit card as far as its purchases show: nobody gets them there. */
export function bringsWagesToCard(rows: readonly ImportRow[], account: string): boolean {
  const hasWages = rows.some((row) => row.amount > 0 && meaningOfRow(row, false) === 'wages')
  return hasWages && accountsOfKind('credit').has(account)
}

/**
 * Whether one of an account and a file is a credit card and the other is not: no card pays another, and only
 * the payment of a card is thanked for.
 */
export function isOfOtherKind(rows: readonly ImportRow[], account: string): boolean {
  const held = ledgerDb().prepare<[string], PaymentRow>(paymentsOfAccount).all(account)
  const isThanked = rows.some(isThankedPayment)
  return isThanked !== held.some(isThankedPayment) && (isThanked ? held : rows).some(isOwnMoney)
}

/** Whether an account only keeps money, with what that earns, and the file spends some in several places. */
export function spendsFromSavings(rows: readonly ImportRow[], account: string): boolean {
  const spent = rows.filter((row) => row.amount < 0 && !isMove(row))
  if (new Set(spent.map(({ name }) => name)).size < fewestPlaces) return false
  const held = ledgerDb().prepare<[string], PaymentRow>(paymentsOfAccount).all(account)
  const isSaved = (row: PaymentRow) => isMove(row) || earned.has(meaningOfRow(row, false))
  return held.length > 1 && held.every(isSaved)
}

// One can be a fee, or the tax on interest.
const fewestPlaces = 3
const earned: ReadonlySet<RowMeaning | null> = new Set(['interest-in', 'dividend'])

const paymentsOfAccount = `
  SELECT name, coalesce(merchant, name) AS merchant, amount, '' AS rawType, '' AS rawCategory FROM transactions
  WHERE account = ? AND is_deleted = 0`

/** Whether money that came in was earned, or moved here from another account, or went out to pay a card. */
function isOwnMoney(row: PaymentRow): boolean {
  const meaning = meaningOfRow(row, false)
  if (row.amount < 0) return meaning === 'card-bill'
  return meaning !== null && meaning !== 'refund' && meaning !== 'card-thanks'
}

/** Whether an account has the other half of a move of the file: none sends money to itself. */
export function isOtherSideOf(rows: readonly ImportRow[], account: string): boolean {
  const otherHalves = ledgerDb().prepare<unknown[], PaymentRow>(
    `${paymentsOfAccount} AND date BETWEEN ? AND ? AND abs(amount + ?) < 0.005`,
  )
  return rows.some(
    (row) =>
      isMove(row) &&
      otherHalves
        .all(account, addDays(row.date, -transferMaxDays), addDays(row.date, transferMaxDays), row.amount)
        .some(isMove),
  )
}

/** Whether a row moves money between accounts of one's own, or pays a card. */
export function isMove(row: PaymentRow): boolean {
  const meaning = meaningOfRow(row, false)
  return moves.has(meaning) || (meaning === 'transfer' && !isBetweenPeople(wordsOf(row)))
}

const moves: ReadonlySet<RowMeaning | null> = new Set([
  ...(['own-account', 'savings', 'top-up', 'cash', 'cash-in', 'card-bill', 'card-thanks'] as const),
])

/** Whether somebody is paid, or pays, in the file as in the account. */
export function sharesPayee(rows: readonly ImportRow[], account: string): boolean {
  return countShared(rows, account, ({ key }) => key) > 0
}

/** Whether a file goes on where the rows of an account end, or ends where they begin, mostly with amounts that it has had. */
export function continues(rows: readonly ImportRow[], account: string): boolean {
  const { first, last } = ledgerDb()
    .prepare<[string], DateRange>(
      'SELECT min(date) AS first, max(date) AS last FROM transactions WHERE account = ?',
    )
    .get(account)!
  const isBeside = rows.every(({ date }) => date >= last) || rows.every(({ date }) => date <= first)
  const shared = countShared(rows, account, ({ amount }) => `${amount}`)
  // All accounts of a bank can pay one fee.
  return isBeside && shared > 1 && shared >= countAmounts(rows) / 2
}

/** Which of these accounts pays the most bills of the file, or else most of its payees; the first one where none does. */
export function likeliestAccount(
  rows: readonly ImportRow[],
  accounts: readonly string[],
): string | undefined {
  if (accounts.length < 2) return accounts[0]
  const counts = accounts.map((account) => [
    countShared(rows, account, ({ key, amount }) => key && `${key} ${amount}`),
    countShared(rows, account, ({ key }) => key),
  ])
  const most = counts.toSorted((one, other) => other[0] - one[0] || other[1] - one[1])[0]
  return accounts[counts.indexOf(most)]
}

type Payment = { key: string | null; amount: number }

/** How many different things can be told of the payments of a file as well as of those of an account. */
function countShared(
  rows: readonly ImportRow[],
  account: string,
  tell: (payment: Payment) => string | null,
): number {
  const stored = ledgerDb()
    .prepare<[string], Payment>(
      'SELECT DISTINCT merchant_key AS key, amount FROM transactions WHERE account = ?',
    )
    .all(account)
  const own = rows.map(({ name, merchant, entity, amount }) =>
    tell({ key: merchantIdentity(name, merchant, entity).key, amount }),
  )
  const shared = new Set(own).intersection(new Set(stored.map(tell)))
  shared.delete(null)
  return shared.size
}
