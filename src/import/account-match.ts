import { addDays } from '../bridge/days.ts'
import { listAccounts } from '../budget/ledger/accounts.ts'
import { categoryIdsByName } from '../budget/ledger/category-list.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { transferMaxDays } from '../budget/ledger/transfer-tests.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import { taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { leafOfWords } from '../categories/leaf-of-words.ts'
import { isCardPayment, isRefund, isThankedPayment, type PaymentRow } from './card-payments.ts'
import type { ImportRow } from './import-records.ts'
import { wordsOf } from './row-words.ts'
import { wageWords } from './sign-words.ts'

/**
 * Whether one of an account and a file is a credit card and the other is not: nobody gets wages on a card, or pays one
 * with it, and only the payment of a card is thanked for.
 */
export function isOfOtherKind(rows: readonly ImportRow[], account: string): boolean {
  const hasWages = rows.some((row) => row.amount > 0 && wageWords.test(wordsOf(row)))
  if (hasWages && listAccounts().some(({ name, kind }) => name === account && kind === 'credit')) return true
  const held = ledgerDb().prepare<[string], PaymentRow>(paymentsOfAccount).all(account)
  const isThanked = rows.some(isThankedPayment)
  return isThanked !== held.some(isThankedPayment) && (isThanked ? held : rows).some(isOwnMoney)
}

const paymentsOfAccount = `
  SELECT name, coalesce(merchant, name) AS merchant, amount, '' AS rawType, '' AS rawCategory FROM transactions
  WHERE account = ? AND is_deleted = 0`

/** Whether money that came in was earned, or moved here from another account, or went out to pay a card. */
function isOwnMoney(row: PaymentRow): boolean {
  if (row.amount < 0) return isCardPayment(row, false)
  const leaf = leafOfWords(wordsOf(row), 1, categoryIdsByName())
  return !isRefund(row) && ['Income', 'Transfers'].includes(taxonomyParentOf(leaf))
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

export function isMove(row: PaymentRow): boolean {
  const leaf = leafOfWords(wordsOf(row), -1, categoryIdsByName())
  return isCardPayment(row, false) || taxonomyParentOf(leaf) === 'Transfers'
}

/** Whether somebody is paid, or pays, in the file as in the account. */
export function sharesPayee(rows: readonly ImportRow[], account: string): boolean {
  const stored = ledgerDb()
    .prepare('SELECT DISTINCT merchant_key FROM transactions WHERE account = ? AND merchant_key IS NOT NULL')
    .pluck()
    .all(account)
  const keys = new Set(stored)
  return rows.some(({ name, merchant, entity }) => keys.has(merchantIdentity(name, merchant, entity).key))
}
