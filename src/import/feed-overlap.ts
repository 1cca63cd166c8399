import { daysBetween } from '../bridge/days.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { dateRangeOf } from './date-range.ts'
import type { DateRange, FeedOverlap } from './import-records.ts'

/** A transaction as far as it is needed to know it again in another list. */
type DatedAmount = { date: string; amount: number; account: string }

/** The transactions that bank sync holds. */
export function syncedRows(): DatedAmount[] {
  return ledgerDb()
    .prepare(
      `SELECT date, amount, account FROM transactions
       WHERE source = 'plaid' AND is_deleted = 0 AND +parent_transaction_id IS NULL ORDER BY id`,
    )
    .all() as DatedAmount[]
}

// A bank and its service can date a purchase a day or two apart.
const maxDaysApart = 2

/**
 * Finds the rows of a file that bank sync already holds, and tells about them when they are more than chance.
 * `otherNames` are further ones that the account of the file goes by.
 */
export function findFeedOverlap<Row extends DatedAmount>(
  fileRows: readonly Row[],
  synced: readonly DatedAmount[],
  otherNames: readonly string[] = [],
): { overlap: FeedOverlap; matched: Set<Row> } | null {
  if (fileRows.length === 0 || synced.length === 0) return null
  const matches = matchRows(fileRows, synced)
  if (matches.size === 0) return null

  const span = spanOf(synced)
  const inSpan = fileRows.filter(
    ({ date }) =>
      daysBetween(span.first, date) >= -maxDaysApart && daysBetween(date, span.last) >= -maxDaysApart,
  )
  const isEnough = matches.size >= 3 && matches.size >= inSpan.length / 2
  const fileSpan = spanOf(fileRows)
  const spansMeet = fileSpan.first <= span.last && span.first <= fileSpan.last
  const fileAccounts = new Set([...fileRows.map(({ account }) => account), ...otherNames])
  const named = spansMeet ? namedAccount(fileAccounts, synced) : null
  if (!isEnough && named === null) return null

  const matched = new Set(matches.keys())
  const { first, last } = spanOf([...matched])
  return {
    overlap: {
      matched: matched.size,
      account: named ?? mostFrequent(Array.from(matches.values(), ({ account }) => account)),
      from: first,
      to: last,
    },
    matched,
  }
}

/** The file rows that are among the others as well, each with the one that it is. No other is taken twice. */
export function matchRows<Row extends DatedAmount, Other extends DatedAmount>(
  fileRows: readonly Row[],
  others: readonly Other[],
): Map<Row, Other> {
  const free = new Map<string, number[]>()
  for (const [at, row] of others.entries()) {
    const key = dayAndCents(row, 0)
    const same = free.get(key)
    if (same) same.push(at)
    else free.set(key, [at])
  }
  const matches = new Map<Row, Other>()
  for (const row of fileRows) {
    for (let days = 0; days <= maxDaysApart && !matches.has(row); days++) {
      const lists = [free.get(dayAndCents(row, -days)), free.get(dayAndCents(row, days))]
      const [nearest] = lists.filter((list) => !!list?.length).sort((a, b) => a![0] - b![0])
      if (nearest) matches.set(row, others[nearest.shift()!])
    }
  }
  return matches
}

function dayAndCents({ date, amount }: DatedAmount, daysLater: number): string {
  return `${daysBetween('1970-01-01', date) + daysLater} ${Math.round(amount * 100)}`
}

function spanOf(rows: readonly DatedAmount[]): DateRange {
  return dateRangeOf(rows.map(({ date }) => date))!
}

/** The first synced account that an account of the file names: whole, or by the four digits at its end. */
function namedAccount(fileAccounts: ReadonlySet<string>, synced: readonly DatedAmount[]): string | null {
  const names = new Set([...fileAccounts].map((account) => account.toLowerCase()))
  const digits = new Set([...fileAccounts].map(lastDigits).filter((each) => each !== null))
  for (const account of new Set(synced.map((row) => row.account))) {
    if (names.has(account.toLowerCase()) || digits.has(lastDigits(account) ?? '')) return account
  }
  return null
}

function lastDigits(account: string): string | null {
  return /\d{4}$/.exec(account.trimEnd())?.[0] ?? null
}

function mostFrequent(accounts: readonly string[]): string {
  const counts = new Map<string, number>()
  for (const account of accounts) counts.set(account, (counts.get(account) ?? 0) + 1)
  return [...counts].reduce((most, each) => (each[1] > most[1] ? each : most))[0]
}
