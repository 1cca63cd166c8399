import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { roundMoney } from '../budget/money/money-format.ts'
import { dateRangeOf } from './date-range.ts'
import {
  type FingerprintedRow,
  fingerprintCounter,
  fingerprintOfKey,
  presentFingerprint,
  withoutAccount,
} from './fingerprints.ts'
import { addFormulaGuard, stripFormulaGuard } from './formula-guard.ts'
import type { CheckedRow, DateRange } from './import-records.ts'
import type { RedatedRow } from './redated-rows.ts'
import { holdsOnlySample } from './sample-removal.ts'
import type { ExportFormat } from './table/table-records.ts'

/** A row of the ledger as far as an import can change it. */
export type StoredRow = Pick<TransactionRow, 'id' | 'account' | 'needs_review' | 'pending' | 'is_deleted'>

/**
 * The rows that the ledger has on the days of a file, by their fingerprints. `account` is the one for rows of the file
 * that name none, `moved` are rows that the file will put on other days.
 */
export function storedRows(
  fileRows: readonly FingerprintedRow[],
  format: ExportFormat,
  account: string,
  moved: readonly RedatedRow[] = [],
): Map<string, StoredRow> {
  const days = dateRangeOf(fileRows.map(({ date }) => date))
  if (days === null) return new Map()
  // Each fingerprint begins with its day and "|".
  const rows = ledgerDb()
    .prepare<[string, string], StoredRow & { fingerprint: string }>(
      `SELECT fingerprint, id, account, needs_review, pending, is_deleted FROM transactions
       WHERE fingerprint BETWEEN ? AND ?`,
    )
    .all(days.first, `${days.last}}`)
  const present = presentFingerprint()
  const stored = new Map<string, StoredRow>(rows.map((row) => [present(row.fingerprint), row]))
  for (const row of moved) stored.delete(fingerprintOfKey(row.oldKey, row.account))
  for (const row of moved) stored.set(fingerprintOfKey(row.key, row.account), row)
  if (format === 'orvel') addRowsByValues(stored, days, account)
  return stored
}

/** A row that a file brought, with the name that it had there, known by its fingerprint without the account. */
export type RowFromFile = Pick<
  TransactionRow,
  'id' | 'date' | 'name' | 'amount' | 'account' | 'pending' | 'needs_review' | 'is_deleted' | 'merchant_raw'
> & { key: string }

/** What earlier files brought between some days. The sample counts for none: it makes room for the first file. */
export function rowsFromFiles(days: DateRange | null): RowFromFile[] {
  if (days === null || holdsOnlySample()) return []
  const present = presentFingerprint()
  return ledgerDb()
    .prepare<[string, string], Omit<RowFromFile, 'key' | 'name'> & { fingerprint: string }>(
      `SELECT id, date, amount, account, pending, needs_review, is_deleted, merchant_raw, fingerprint FROM transactions
       WHERE date BETWEEN ? AND ? AND source = 'csv' AND fingerprint IS NOT NULL
         AND account IN (SELECT account FROM transactions WHERE is_deleted = 0)`,
    )
    .all(days.first, days.last)
    .map(({ fingerprint, ...row }) => {
      const key = withoutAccount(present(fingerprint), row.account)
      // The name stands between the day and the amount.
      return { ...row, key, name: key.slice(key.indexOf('|') + 1, key.lastIndexOf('|')) }
    })
}

/**
 * Gives rows the name that the ledger has for them, where that is another text of their line. Of two columns of text a
 * long file can show that the second names the rows, where a short one did not: all would count twice.
 */
export function nameAsStored(rows: readonly CheckedRow[], fromFiles: readonly RowFromFile[]): void {
  if (fromFiles.length === 0) return
  const stored = new Set(fromFiles.map(({ key }) => key))
  const days = new Set(fromFiles.map(({ date }) => date))
  const ownKey = keyCounter()
  const keys = rows.map(({ row }) => ownKey(row))
  const own = new Set(keys)
  const otherKey = keyCounter()
  for (const [at, { row, cells }] of rows.entries()) {
    if (stored.has(keys[at]) || !days.has(row.date)) continue
    const texts = cells.map((cell) => stripFormulaGuard(cell.trim())).filter((text) => /\p{L}/u.test(text))
    const isStored = (key: string) => stored.has(key) && !own.has(key)
    row.name = texts.find((name) => name !== row.name && isStored(otherKey({ ...row, name }))) ?? row.name
  }
}

/** Gives the rows of one file, in their order, what `RowFromFile` calls the key. */
export function keyCounter(): (row: FingerprintedRow) => string {
  const fingerprintOf = fingerprintCounter()
  return (row) => withoutAccount(fingerprintOf(row), row.account)
}

/** Whether the ledger holds each of these rows. */
export function holdsRows(rows: readonly FingerprintedRow[], format: ExportFormat, account: string): boolean {
  const stored = storedRows(rows, format, account)
  const fingerprintOf = fingerprintCounter()
  return rows.every((row) => stored.has(fingerprintOf(row)))
}

/**
 * Our own export holds rows that never came from a file, and rows that were changed since. They are known again by the
 * fingerprint that their present values give.
 */
function addRowsByValues(stored: Map<string, StoredRow>, { first, last }: DateRange, account: string): void {
  const rows = ledgerDb()
    .prepare(
      `SELECT id, date, name, merchant, amount, account, needs_review, pending, is_deleted FROM transactions
       WHERE date BETWEEN ? AND ? ORDER BY parent_transaction_id IS NOT NULL, id`,
    )
    .all(first, last) as (StoredRow & FingerprintedRow & Pick<TransactionRow, 'merchant'>)[]
  const fingerprintOf = fingerprintCounter()
  for (const row of rows) {
    const fingerprint = fingerprintOf({
      date: row.date,
      name: readBack(row.name) || readBack(row.merchant),
      amount: roundMoney(row.amount),
      account: readBack(row.account) || account,
    })
    if (!stored.has(fingerprint)) stored.set(fingerprint, row)
  }
}

/** A text as it comes back from our own export. */
function readBack(text: string | null): string {
  return stripFormulaGuard(addFormulaGuard(text ?? '').trim())
}
