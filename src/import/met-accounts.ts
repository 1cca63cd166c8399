import { dateRangeOf } from './date-range.ts'
import type { FeedOverlap, ImportRow } from './import-records.ts'
import { rowsOfSameAccount } from './known-accounts.ts'
import { splitAccountCurrency, splitAccountName } from './split-accounts.ts'
import { keyCounter, type RowFromFile } from './stored-rows.ts'
import type { CurrencySplit } from './table/table-records.ts'

/** What an account that is in the ledger has in common with a file. */
export type Meeting = {
  /** The days on which both have rows. */
  days: Set<string>
  /** The days of the file behind which the account has rows before the file goes on. */
  gaps: Set<string>
  /** How many rows the file has on these days. */
  rowsOnDays: number
  /** Those of them that are in the account. */
  held: ImportRow[]
  /** How many rows the account has between the first and the last day of the file. */
  rowsThere: number
}

export function noMeeting(): Meeting {
  return { days: new Set(), gaps: new Set(), rowsOnDays: 0, held: [], rowsThere: 0 }
}

/** Holds the rows of a file against those that files brought to each account on the same days. */
export function meetAccounts(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
  currencies: CurrencySplit | null,
): Map<string, Meeting> {
  const met = new Map<string, Meeting>()
  const span = dateRangeOf(rows.map(({ date }) => date))
  if (span === null || fromFiles.length === 0) return met

  const keyOf = keyCounter()
  const byKey = new Map(rows.map((row) => [keyOf(row), row]))
  const rowsByDay = Map.groupBy(rows, ({ date }) => date)
  const fileDays = [...rowsByDay.keys()].sort()
  for (const { date, account, key } of fromFiles) {
    if (date < span.first || date > span.last) continue
    const rowsOfDay = rowsByDay.get(date)
    const name = withoutCurrency(account, currencies)
    const meeting = met.get(name) ?? noMeeting()
    met.set(name, meeting)
    meeting.rowsThere++
    if (!rowsOfDay) {
      meeting.gaps.add(fileDays.findLast((day) => day < date)!)
      continue
    }
    if (!meeting.days.has(date)) meeting.rowsOnDays += rowsOfDay.length
    meeting.days.add(date)
    const row = byKey.get(key)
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

/** The accounts that hold much of a file's rows where they have anything to do with it, the most first. */
export function holdersAmong(
  met: ReadonlyMap<string, Meeting>,
  rows: readonly ImportRow[],
): [account: string, meeting: Meeting][] {
  return [...met]
    .filter(
      ([, { held, rowsThere, days, rowsOnDays }]) =>
        held.length >= 2 &&
        // Two accounts of a bank pay the same fees: one that has other rows too must hold nearly all of the file's.
        (held.length === rowsThere || coverTheirDays(held, rows, 0.8)) &&
        (haveSeveralNames(held)
          ? held.length >= rowsOnDays / 2 || coverTheirDays(held, rows, 0.5)
          : held.length === rowsOnDays && (days.size >= 2 || held.length === rows.length)),
    )
    .sort(([, one], [, other]) => other.held.length - one.held.length)
}

/** Whether these are such a share of what the file has from the first to the last of them. */
function coverTheirDays(held: readonly ImportRow[], rows: readonly ImportRow[], share: number): boolean {
  const { first, last } = dateRangeOf(held.map(({ date }) => date))!
  const between = rows.filter(({ date }) => first <= date && date <= last)
  return held.length >= share * between.length
}

/** Two people can take the same bus, every day, there and back. */
export function haveSeveralNames(held: readonly ImportRow[]): boolean {
  return held.some(({ name }) => name !== held[0].name)
}

/**
 * The other account that holds a row already, for each row of a file of which that can be said. A year's file can cover
 * months that went to several accounts, and a bank can name the account in one kind of file and not in another.
 */
export function findHolders(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): Map<ImportRow, string> {
  const found = new Map<ImportRow, string>()
  const accounts = Map.groupBy(rows, ({ account }) => account)
  if (accounts.size > mostAccounts) return found
  for (const [own, ofAccount] of accounts) {
    const met = meetAccounts(ofAccount, rowsOfSameAccount(ofAccount, fromFiles), null)
    for (const [account, { held }] of holdersAmong(met, ofAccount).reverse()) {
      for (const row of held) found.set(row, account)
    }
    for (const row of met.get(own)?.held ?? []) found.delete(row)
  }
  return found
}

/** What `findHolders` finds for a file that names its accounts, as the person is asked about it. */
export function overlapWithHolders(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): FeedOverlap | null {
  const holders = findHolders(rows, fromFiles)
  const span = dateRangeOf(Array.from(holders.keys(), ({ date }) => date))
  if (span === null) return null
  const [account] = holders.values()
  return { matched: holders.size, account, from: span.first, to: span.last, isOfFile: true }
}

// Each is held against the ledger by itself.
const mostAccounts = 20
