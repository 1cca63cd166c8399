import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { roundMoney } from '../budget/money/money-format.ts'
import { dateRangeOf } from './date-range.ts'
import {
  type FingerprintedRow,
  fingerprintCounter,
  presentFingerprint,
  withoutAccount,
} from './fingerprints.ts'
import { addFormulaGuard, stripFormulaGuard } from './formula-guard.ts'
import type { CheckedRow } from './import-records.ts'
import type { ExportFormat } from './table/table-records.ts'

/** A row of the ledger as far as an import can change it. */
export type StoredRow = Pick<TransactionRow, 'id' | 'account' | 'needs_review' | 'pending'>

/** The rows of the ledger by their fingerprints. `account` is the one for rows of the file that name none. */
export function storedRows(format: ExportFormat, account: string): Map<string, StoredRow> {
  const rows = ledgerDb()
    .prepare(
      'SELECT fingerprint, id, account, needs_review, pending FROM transactions WHERE fingerprint IS NOT NULL',
    )
    .all() as (StoredRow & { fingerprint: string })[]
  const present = presentFingerprint()
  const stored = new Map<string, StoredRow>(rows.map((row) => [present(row.fingerprint), row]))
  if (format === 'orvel') addRowsByValues(stored, account)
  return stored
}

/**
 * Gives rows the name that the ledger has for them, where that is another text of their line. Of two columns of text a
 * long file can show that the second names the rows, where a short one did not: all would count twice.
 */
export function nameAsStored(rows: readonly CheckedRow[]): void {
  const span = dateRangeOf(rows.map(({ row }) => row.date))
  if (span === null) return
  const present = presentFingerprint()
  const stored = new Set<string>()
  const days = new Set<string>()
  const fromFiles = ledgerDb()
    .prepare<string[], Pick<TransactionRow, 'date' | 'account'> & { fingerprint: string }>(
      `SELECT date, account, fingerprint FROM transactions
       WHERE date BETWEEN ? AND ? AND source = 'csv' AND fingerprint IS NOT NULL`,
    )
    .iterate(span.first, span.last)
  for (const { date, account, fingerprint } of fromFiles) {
    stored.add(withoutAccount(present(fingerprint), account))
    days.add(date)
  }
  if (stored.size === 0) return

  const keyCounter = () => {
    const fingerprintOf = fingerprintCounter()
    return ({ date, amount }: FingerprintedRow, name: string) =>
      withoutAccount(fingerprintOf({ date, name, amount, account: '' }), '')
  }
  const ownKey = keyCounter()
  const keys = rows.map(({ row }) => ownKey(row, row.name))
  const own = new Set(keys)
  const otherKey = keyCounter()
  for (const [at, { row, cells }] of rows.entries()) {
    if (stored.has(keys[at]) || !days.has(row.date)) continue
    const texts = cells.map((cell) => stripFormulaGuard(cell.trim())).filter((text) => /\p{L}/u.test(text))
    const isStored = (key: string) => stored.has(key) && !own.has(key)
    row.name = texts.find((text) => text !== row.name && isStored(otherKey(row, text))) ?? row.name
  }
}

/** Whether the ledger holds each of these rows. */
export function holdsRows(rows: readonly FingerprintedRow[], format: ExportFormat, account: string): boolean {
  const stored = storedRows(format, account)
  const fingerprintOf = fingerprintCounter()
  return rows.every((row) => stored.has(fingerprintOf(row)))
}

/**
 * Our own export holds rows that never came from a file, and rows that were changed since. They are known again by the
 * fingerprint that their present values give.
 */
function addRowsByValues(stored: Map<string, StoredRow>, account: string): void {
  const rows = ledgerDb()
    .prepare(
      `SELECT id, date, name, merchant, amount, account, needs_review, pending FROM transactions
       ORDER BY parent_transaction_id IS NOT NULL, id`,
    )
    .all() as (StoredRow & FingerprintedRow & Pick<TransactionRow, 'merchant'>)[]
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
