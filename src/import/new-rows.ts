import { fingerprintCounter } from './fingerprints.ts'
import type { ImportRow } from './import-records.ts'
import { findHolders } from './met-accounts.ts'
import { type RowFromFile, storedRows } from './stored-rows.ts'
import type { ExportFormat } from './table/table-records.ts'

/** How many rows of a file an import would add, without those in `known`, which it can leave out. */
export function countNewRows(
  rows: readonly ImportRow[],
  known: ReadonlySet<ImportRow> | undefined,
  format: ExportFormat,
  account: string,
  fromFiles: readonly RowFromFile[],
): number {
  const stored = storedRows(rows, format, account)
  // So the first file of an account, however long, is not gone through for this.
  if (stored.size === 0) return rows.length - (known?.size ?? 0)
  const holders = findHolders(rows, fromFiles)
  const fingerprintOf = fingerprintCounter()
  const isStored = (row: ImportRow) =>
    stored.has(fingerprintOf({ ...row, account: holders.get(row) ?? row.account }))
  return rows.filter((row) => !isStored(row) && !known?.has(row)).length
}
