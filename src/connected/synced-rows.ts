import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { recordedAt } from './connections.ts'

/** The row that goes by a bank's id of a transaction, hidden or not. */
export function rowWithReference(reference: string | null): TransactionRow | undefined {
  return ledgerDb()
    .prepare<[string | null], TransactionRow>(
      `SELECT * FROM transactions
       WHERE source = 'plaid' AND source_ref = ? AND parent_transaction_id IS NULL`,
    )
    .get(reference)
}

/** Dates rows as written by a connection now: never before it was recorded, whatever the clock says. */
export function stampRows(references: readonly string[], connectionId: string): void {
  ledgerDb()
    .prepare(
      `UPDATE transactions SET created_at = max(datetime('now'), coalesce(?, ''))
       WHERE source = 'plaid' AND source_ref IN (SELECT value FROM json_each(?))`,
    )
    .run(recordedAt(connectionId), JSON.stringify(references))
}
