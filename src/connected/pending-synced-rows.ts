import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { readPendingOwners } from '../budget/ledger/pending-marks.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { readSharedRows } from './shared-rows.ts'
import type { BankConnection } from './sync-records.ts'

type PendingSyncedRow = Pick<TransactionRow, 'id' | 'date' | 'name' | 'merchant' | 'amount' | 'account'> & {
  source_ref: string
}

/** `sentAs` is the id that the connection knows the row under: that of a joint account's row can be another one's. */
export type SentPendingRow = PendingSyncedRow & { sentAs: string }

/** The visible rows that banks sent and have not booked yet, the oldest first. */
export function pendingSyncedRows(): PendingSyncedRow[] {
  return ledgerDb()
    .prepare<[], PendingSyncedRow>(
      // Without an index: the one on the parents would match nearly every row, and take twice the time.
      `SELECT id, date, name, merchant, amount, account, source_ref FROM transactions NOT INDEXED
       WHERE pending = 1 AND source = 'plaid' AND is_deleted = 0 AND parent_transaction_id IS NULL AND source_ref <> ''
       ORDER BY date, id`,
    )
    .all()
}

/**
 * Those of them that a connection sends. Where it is not known which one sends a row, it is the one that has the row's
 * account among `accounts`.
 */
export function pendingRowsOf(connection: BankConnection, accounts: ReadonlySet<string>): SentPendingRow[] {
  const shared = readSharedRows(connection)
  const owners = Object.entries(readPendingOwners())
  const owned = new Set(owners.map(([id]) => id))
  const ownIds = owners.filter(([, owner]) => owner === connection.connection_id).map(([id]) => id)
  const sentAs = new Map(ownIds.map((id) => [shared.referenceOf(id), id]))
  return pendingSyncedRows().flatMap((row) => {
    const { source_ref: ref, account } = row
    const isUnclaimed = !owned.has(ref) && accounts.has(account) && shared.referenceOf(ref) !== null
    const id = sentAs.get(ref) ?? (isUnclaimed ? ref : null)
    return id === null ? [] : [{ ...row, sentAs: id }]
  })
}
