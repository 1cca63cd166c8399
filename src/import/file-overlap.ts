import { dateRangeOf } from './date-range.ts'
import type { FeedOverlap, ImportRow } from './import-records.ts'
import { rowsOfSameAccount } from './known-accounts.ts'
import { comparePayments } from './same-payments.ts'
import type { RowFromFile } from './stored-rows.ts'

/**
 * Finds the rows of a file that an earlier one brought in other words, as banks write them in files of another kind. Each
 * account of the file is looked for by itself.
 */
export function findFileOverlap(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): { overlap: FeedOverlap; matched: Set<ImportRow> } | null {
  if (fromFiles.length === 0) return null
  const matched = new Set<ImportRow>()
  const accounts = new Set<string>()
  for (const ofAccount of Map.groupBy(rows, ({ accountKey }) => accountKey).values()) {
    const possible = rowsOfSameAccount(ofAccount, fromFiles)
    const { unknown, compareWith } = comparePayments(ofAccount, possible)
    if (unknown.length === 0) continue
    for (const [account, held] of Map.groupBy(possible, (row) => row.account)) {
      const { inOtherWords, areSame } = compareWith(held)
      if (inOtherWords.size === 0 || !areSame) continue
      for (const row of inOtherWords) matched.add(row)
      accounts.add(account)
      break
    }
  }
  const days = dateRangeOf(Array.from(matched, ({ date }) => date))
  if (days === null) return null
  const { first: from, last: to } = days
  const account = [...accounts].join(', ')
  return { overlap: { matched: matched.size, account, from, to, isOfFile: true }, matched }
}
