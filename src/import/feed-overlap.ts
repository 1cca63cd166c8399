import { addDays, daysBetween } from '../bridge/days.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { dateRangeOf } from './date-range.ts'
import type { FeedOverlap, ImportRow } from './import-records.ts'

/** A transaction as far as it is needed to know it again in another list. */
type DatedAmount = { date: string; amount: number; account: string }

// A bank and its service can date a purchase a day or two apart.
const maxDaysApart = 2
// Less can be chance.
const fewestAmounts = 3

/**
 * Finds the rows of a file that bank sync already holds, and tells about them when they are more than chance.
 * `otherNames` are further ones that the account of the file goes by.
 */
export function findFeedOverlap(
  rows: readonly ImportRow[],
  otherNames: readonly string[],
): { overlap: FeedOverlap; matched: ReadonlySet<ImportRow> } | null {
  const synced = syncedRows()
  const whole = rows.filter(({ split }) => split?.role !== 'part')
  const matches = matchRows(whole, synced)
  const amounts = countAmounts(matches.keys())
  if (amounts === 0 || amounts < countAmounts(rowsAround(synced, whole, maxDaysApart)) / 2) return null
  const names = new Set([...rows.map(({ account }) => account), ...otherNames])
  const named = rowsAround(synced, whole).length > 0 ? namedAccount(names, synced) : null
  if (amounts < fewestAmounts && named === null) return null

  const { first, last } = dateRangeOf(Array.from(matches.keys(), ({ date }) => date))!
  const account = named ?? mostFrequent(Array.from(matches.values(), ({ account }) => account))
  const parents = new Set(
    [...matches.keys()].flatMap(({ split }) => (split?.role === 'parent' ? split.id : [])),
  )
  const parts = rows.filter(({ split }) => split?.role === 'part' && parents.has(split.parent))
  return {
    overlap: { matched: matches.size, account, from: first, to: last },
    matched: new Set([...matches.keys(), ...parts]),
  }
}

/** Whether a file is not that of a synced account: it leaves out what that has between its days. */
export function isSyncedOtherwise(rows: readonly ImportRow[], account: string): boolean {
  const synced = rowsAround(rows, syncedRows(account))
  const matches = matchRows(rows, synced)
  const matched = new Set(matches.values())
  const leftOut = countAmounts(synced.filter((row) => !matched.has(row)))
  return leftOut > Math.max(countAmounts(matches.keys()), 1)
}

/** Those of the rows that lie between the first and the last day of others, or a little beside. */
export function rowsAround<Row extends DatedAmount>(
  others: readonly DatedAmount[],
  rows: readonly Row[],
  daysBeside = 0,
): Row[] {
  const span = dateRangeOf(others.map(({ date }) => date))
  if (span === null) return []
  const [first, last] = [addDays(span.first, -daysBeside), addDays(span.last, daysBeside)]
  return rows.filter(({ date }) => first <= date && date <= last)
}

/** The transactions that bank sync holds, of all accounts or of one. */
function syncedRows(account: string | null = null): DatedAmount[] {
  return ledgerDb()
    .prepare<object, DatedAmount>(
      `SELECT date, amount, account FROM transactions
       WHERE source = 'plaid' AND is_deleted = 0 AND +parent_transaction_id IS NULL
         AND (@account IS NULL OR account = @account)
       ORDER BY id`,
    )
    .all({ account })
}

/** Each amount counts once: two people can pay the same fare every day. */
export function countAmounts(rows: Iterable<{ amount: number }>): number {
  return new Set(Array.from(rows, ({ amount }) => amount)).size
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
  if (others.length === 0) return matches
  // Those of one day first: else a fare of today takes that of yesterday.
  for (let days = 0; days <= maxDaysApart; days++) {
    for (const row of fileRows) {
      if (matches.has(row)) continue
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
