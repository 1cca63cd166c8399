import { fingerprintCounter } from './fingerprints.ts'
import type { ImportRow } from './import-records.ts'
import { rowsOfOtherAccounts } from './known-accounts.ts'
import { findHolders } from './met-accounts.ts'
import { droppedFingerprint, earlierPurchases } from './pending-purchases.ts'
import { type RowFromFile, storedRows } from './stored-rows.ts'
import type { TableAnalysis } from './table/table-records.ts'

/** How many rows of a file an import would add, without those in `known`, which it can leave out. */
export function countNewRows(
  rows: readonly ImportRow[],
  known: ReadonlySet<ImportRow> | undefined,
  { format, currencySplit }: TableAnalysis,
  account: string,
  fromFiles: readonly RowFromFile[],
): number {
  // As the import does, which keeps the accounts of a file with several currencies.
  const holders = currencySplit ? null : findHolders(rows, fromFiles)
  const landing = rows.map((row) => {
    const holder = holders?.get(row)
    return holder === undefined ? row : { ...row, account: holder }
  })
  const stored = storedRows(rows, format, account)
  const earlierPurchase = earlierPurchases(landing)
  const fingerprintOf = fingerprintCounter()
  const ofOthers = rowsOfOtherAccounts(rows, fromFiles)
  const isStored = (row: ImportRow) => {
    let fingerprint = fingerprintOf(row)
    while (ofOthers.has(stored.get(fingerprint)?.id ?? 0)) fingerprint = fingerprintOf(row)
    return stored.has(fingerprint) || (row.pending && stored.has(droppedFingerprint(fingerprint)))
  }
  return landing.filter(
    (row, at) =>
      !known?.has(rows[at]) &&
      // So the first file of a ledger, however long, is not gone through for this.
      !(stored.size > 0 && isStored(row)) &&
      (row.split !== null || earlierPurchase(row) === null),
  ).length
}
