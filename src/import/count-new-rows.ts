import { fingerprintCounter } from './fingerprints.ts'
import type { CsvAnalysis, ImportRow } from './import-records.ts'
import { droppedFingerprint, earlierPurchases } from './pending-purchases.ts'
import type { PlacedRows } from './place-rows.ts'
import { storedRows } from './stored-rows.ts'
import type { TableAnalysis } from './table/table-records.ts'

/**
 * How many rows of a file an import would add, without those that bank sync has, which it can leave out; and how many of
 * the others the person has hidden.
 */
export function countNewRows(
  rows: readonly ImportRow[],
  { account, holders, inOtherWords, synced, ofOthers, moved }: PlacedRows,
  { format }: TableAnalysis,
): Pick<CsvAnalysis, 'newRows' | 'hiddenRows'> {
  const landing = rows.map((row) => {
    const holder = holders.get(row)
    return holder === undefined ? row : { ...row, account: holder }
  })
  const stored = storedRows(rows, format, account, moved)
  const earlierPurchase = earlierPurchases(landing)
  const fingerprintOf = fingerprintCounter()
  let hiddenRows = 0
  const isStored = (row: ImportRow) => {
    let fingerprint = fingerprintOf(row)
    while (ofOthers.has(stored.get(fingerprint)?.id ?? 0)) fingerprint = fingerprintOf(row)
    hiddenRows += stored.get(fingerprint)?.is_deleted ?? 0
    return stored.has(fingerprint) || (row.pending && stored.has(droppedFingerprint(fingerprint)))
  }
  const fresh = landing.filter(
    (row, at) =>
      !synced.has(rows[at]) &&
      !inOtherWords.has(rows[at]) &&
      // So the first file of a ledger, however long, is not gone through for this.
      !(stored.size > 0 && isStored(row)) &&
      (row.split !== null || earlierPurchase(row) === null),
  )
  return { newRows: fresh.length, ...(hiddenRows > 0 && { hiddenRows }) }
}
