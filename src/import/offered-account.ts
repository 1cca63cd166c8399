import { addDays } from '../bridge/days.ts'
import { listAccounts } from '../budget/ledger/accounts.ts'
import { categoryIdsByName } from '../budget/ledger/category-list.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { transferMaxDays } from '../budget/ledger/transfer-tests.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import { taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { leafOfWords } from '../categories/leaf-of-words.ts'
import { isCardPayment, isRefund, isThankedPayment, type PaymentRow } from './card-payments.ts'
import { dateRangeOf } from './date-range.ts'
import { type FileAccount, isOfOtherFiles, lastFileLike } from './file-accounts.ts'
import { fingerprintCounter, presentFingerprint, withoutAccount } from './fingerprints.ts'
import type { ImportRow } from './import-records.ts'
import { wordsOf } from './row-words.ts'
import { holdsOnlySample } from './sample-removal.ts'
import { wageWords } from './sign-words.ts'
import { splitAccountCurrency, splitAccountName } from './split-accounts.ts'
import type { CurrencySplit } from './table/table-records.ts'

/**
 * The account that a file is likely of, for its rows that name none: the one that holds them already, the one that the
 * last such file went to, or a new one. `held` tells how many of the rows it holds, where that decided.
 */
export function offerAccount(
  file: FileAccount,
  rows: readonly ImportRow[],
  currencies: CurrencySplit | null,
): { account: string; held?: number } {
  const met = meetAccounts(rows, currencies)
  const [holder] = holdersAmong(met, rows)
  if (holder) return { account: holder[0], held: holder[1].held.length }

  const last = lastFileLike(file)
  const possible = last ? [last.account, ...(last.others ?? [])].filter((name) => !isAnother(name)) : []
  const likely = possible.length > 1 ? possible.find((name) => sharesPayee(rows, name)) : undefined
  if (possible.length > 0) return { account: likely ?? possible[0] }
  let account = file.name
  // Two banks, or two cards, can give files of one name, but not of one number.
  const isTaken = () => isAnother(account) || isOfOtherFiles(file, account)
  for (let count = 2; !file.isNumbered && isTaken(); count++) account = `${file.name} ${count}`
  return { account }

  /**
   * Whether an account and the file both have rows on several days, or by turns, and not one in common, or one of them
   * pays the other, or one is a card.
   */
  function isAnother(name: string): boolean {
    const { days, gaps, held } = met.get(name) ?? { days: new Set(), gaps: new Set(), held: [] }
    if (held.length > 0) return false
    if (days.size >= 2 || gaps.size >= 3 || isOfOtherKind(rows, name)) return true
    // Money can also go to and fro between two others.
    return (
      isOtherSideOf(rows, name) &&
      !sharesPayee(
        rows.filter((row) => !isMove(row)),
        name,
      )
    )
  }
}

/**
 * The other account that holds a row already, for each row of a file of which that can be said. A year's file can cover
 * months that went to several accounts, and a bank can name the account in one kind of file and not in another.
 */
export function findHolders(rows: readonly ImportRow[]): Map<ImportRow, string> {
  const found = new Map<ImportRow, string>()
  const accounts = Map.groupBy(rows, ({ account }) => account)
  if (accounts.size > mostAccounts) return found
  for (const [own, ofAccount] of accounts) {
    const met = meetAccounts(ofAccount, null)
    for (const [account, { held }] of holdersAmong(met, ofAccount).reverse()) {
      for (const row of held) found.set(row, account)
    }
    for (const row of met.get(own)?.held ?? []) found.delete(row)
  }
  return found
}

// Each is held against the ledger by itself.
const mostAccounts = 20

/** The accounts that hold much of a file's rows where they have anything to do with it, the most first. */
function holdersAmong(
  met: ReadonlyMap<string, Meeting>,
  rows: readonly ImportRow[],
): [account: string, meeting: Meeting][] {
  return [...met]
    .filter(
      ([, { held, rowsOnDays }]) =>
        held.length >= 2 && (held.length >= rowsOnDays / 2 || coverTheirDays(held, rows)),
    )
    .sort(([, one], [, other]) => other.held.length - one.held.length)
}

/** Whether few rows of a file lie among these. What else the account has on their days does not matter then. */
function coverTheirDays(held: readonly ImportRow[], rows: readonly ImportRow[]): boolean {
  const { first, last } = dateRangeOf(held.map(({ date }) => date))!
  const between = rows.filter(({ date }) => first <= date && date <= last)
  // Two people can take the same bus, every day.
  return held.length >= between.length / 2 && new Set(held.map(({ name }) => name)).size >= 2
}

/** Whether somebody is paid, or pays, in the file as in the account. */
function sharesPayee(rows: readonly ImportRow[], account: string): boolean {
  const stored = ledgerDb()
    .prepare('SELECT DISTINCT merchant_key FROM transactions WHERE account = ? AND merchant_key IS NOT NULL')
    .pluck()
    .all(account)
  const keys = new Set(stored)
  return rows.some(({ name, merchant, entity }) => keys.has(merchantIdentity(name, merchant, entity).key))
}

/**
 * Whether one of an account and a file is a credit card and the other is not: nobody gets wages on a card, or pays one
 * with it, and only the payment of a card is thanked for.
 */
function isOfOtherKind(rows: readonly ImportRow[], account: string): boolean {
  const hasWages = rows.some((row) => row.amount > 0 && wageWords.test(wordsOf(row)))
  if (hasWages && listAccounts().some(({ name, kind }) => name === account && kind === 'credit')) return true
  const stored = ledgerDb().prepare<[string], PaymentRow>(
    `SELECT name, coalesce(merchant, name) AS merchant, amount, '' AS rawType, '' AS rawCategory FROM transactions
     WHERE account = ? AND is_deleted = 0`,
  )
  const held = stored.all(account)
  const isThanked = rows.some(isThankedPayment)
  return isThanked !== held.some(isThankedPayment) && (isThanked ? held : rows).some(isOwnMoney)
}

/** Whether money that came in was earned, or moved here from another account, or went out to pay a card. */
function isOwnMoney(row: PaymentRow): boolean {
  if (row.amount < 0) return isCardPayment(row, false)
  const leaf = leafOfWords(wordsOf(row), 1, categoryIdsByName())
  return !isRefund(row) && ['Income', 'Transfers'].includes(taxonomyParentOf(leaf))
}

/** Whether an account has the other half of a move of the file: none sends money to itself. */
function isOtherSideOf(rows: readonly ImportRow[], account: string): boolean {
  const otherHalves = ledgerDb().prepare<unknown[], PaymentRow>(
    `SELECT name, coalesce(merchant, name) AS merchant, amount, '' AS rawType, '' AS rawCategory FROM transactions
     WHERE account = ? AND date BETWEEN ? AND ? AND abs(amount + ?) < 0.005 AND is_deleted = 0`,
  )
  return rows.some(
    (row) =>
      isMove(row) &&
      otherHalves
        .all(account, addDays(row.date, -transferMaxDays), addDays(row.date, transferMaxDays), row.amount)
        .some(isMove),
  )
}

function isMove(row: PaymentRow): boolean {
  const leaf = leafOfWords(wordsOf(row), -1, categoryIdsByName())
  return isCardPayment(row, false) || taxonomyParentOf(leaf) === 'Transfers'
}

/** What an account that is in the ledger has in common with a file. */
type Meeting = {
  /** The days on which both have rows. */
  days: Set<string>
  /** The days of the file behind which the account has rows before the file goes on. */
  gaps: Set<string>
  /** How many rows the file has on these days. */
  rowsOnDays: number
  /** Those of them that are in the account. */
  held: ImportRow[]
}

/** Holds the rows of a file against those that files brought to each account on the same days. */
function meetAccounts(rows: readonly ImportRow[], currencies: CurrencySplit | null): Map<string, Meeting> {
  const met = new Map<string, Meeting>()
  const span = dateRangeOf(rows.map(({ date }) => date))
  // The sample makes room for the first file.
  if (span === null || holdsOnlySample()) return met

  const fingerprintOf = fingerprintCounter()
  const byFingerprint = new Map(rows.map((row) => [withoutAccount(fingerprintOf(row), row.account), row]))
  const rowsByDay = Map.groupBy(rows, ({ date }) => date)
  const fileDays = [...rowsByDay.keys()].sort()
  const present = presentFingerprint()
  const stored = ledgerDb()
    .prepare<[string, string], { date: string; account: string; fingerprint: string }>(
      `SELECT date, account, fingerprint FROM transactions
       WHERE date BETWEEN ? AND ? AND source = 'csv' AND fingerprint IS NOT NULL`,
    )
    .iterate(span.first, span.last)
  for (const { date, account, fingerprint } of stored) {
    const rowsOfDay = rowsByDay.get(date)
    const name = withoutCurrency(account, currencies)
    const meeting = met.get(name) ?? { days: new Set(), gaps: new Set(), rowsOnDays: 0, held: [] }
    met.set(name, meeting)
    if (!rowsOfDay) {
      meeting.gaps.add(fileDays.findLast((day) => day < date)!)
      continue
    }
    if (!meeting.days.has(date)) meeting.rowsOnDays += rowsOfDay.length
    meeting.days.add(date)
    const row = byFingerprint.get(withoutAccount(present(fingerprint), account))
    if (row) meeting.held.push(row)
  }
  return met
}

/** A file with several currencies has an account for each, and one name for them all. */
function withoutCurrency(account: string, currencies: CurrencySplit | null): string {
  const currency = splitAccountCurrency(account)
  if (!currencies?.list.includes(currency)) return account
  return account.slice(0, -splitAccountName('', currency).length)
}
