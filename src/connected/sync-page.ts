import { accountsOfKind } from '../budget/ledger/accounts.ts'
import { inLedgerTransaction } from '../budget/ledger/ledger-file.ts'
import { pairChangedRows } from '../budget/ledger/transfers.ts'
import type { ImportResult } from '../import/import-records.ts'
import { importCsv } from '../import/write.ts'
import { ledgerAmount, syncRowsToCsv, unknownAccount } from './new-rows.ts'
import { updatePendingOwners } from './pending-owners.ts'
import { joinSamePurchase, takeSamePurchase } from './same-purchase.ts'
import { readSharedRows, type SharedRows } from './shared-rows.ts'
import type { BankConnection, ServerTransaction, SyncPage } from './sync-records.ts'
import { rowWithReference, stampRows } from './synced-rows.ts'
import { hideRemovedRow } from './taken-back.ts'
import { updateRow } from './update-row.ts'

/** What a page changed in the ledger. */
export type SyncPageResult = PageCounts & {
  /** Null when the page held nothing new. */
  imported: ImportResult | null
}

type PageCounts = { modified: number; relinked: number; removed: number; revived: number }

/** A page on its way into the ledger, with what it has changed so far. */
export type PageWork = { connection: BankConnection; shared: SharedRows; counts: PageCounts }

/** Brings the ledger to what a page says, all of it or nothing. */
export function applySyncPage(connection: BankConnection, page: SyncPage): SyncPageResult {
  return inLedgerTransaction(() => {
    const shared = readSharedRows(connection)
    const counts = { modified: 0, relinked: 0, removed: 0, revived: 0 }
    const work = { connection, shared, counts }
    const unknown = [...page.added, ...page.modified].filter((each) => !updateKnownRow(each, work))
    // Only now: a row that has a transaction of its own in the page stands for no other.
    const fresh = latestOfEach(unknown, page).filter((each) => !takeSamePurchase(each, work))
    const imported = importNewRows(fresh, work)
    // After the import: what a page adds and removes again ends up hidden.
    for (const { transaction_id } of page.removed) hideRemoved(transaction_id, work)
    shared.save()
    updatePendingOwners(connection.connection_id, page)
    pairChangedRows()
    return { imported, ...counts }
  })
}

/** Updates the row of a transaction that is known by its id, or by the one it had while pending. False without one. */
function updateKnownRow(transaction: ServerTransaction, work: PageWork): boolean {
  const { connection, shared, counts } = work
  const { transaction_id: id, pending_transaction_id: pendingId } = transaction
  for (const knownId of [id, pendingId]) {
    const row = knownId ? rowWithReference(shared.referenceOf(knownId)) : undefined
    if (!knownId || !row) continue
    // A row that another connection sends too may go by the id that it has there.
    const reference = row.source_ref === knownId ? id : row.source_ref!
    shared.renameTransaction(knownId, id)
    shared.renameRow(row.source_ref, reference)
    // What one connection has booked can stay pending at the other for a while.
    if (transaction.pending && row.pending === 0 && shared.presentSendersOf(reference).size > 1) return true
    const isRevived = updateRow(row, { ...transaction, transaction_id: reference }, connection.accounts)
    counts.revived += Number(isRevived)
    counts[knownId === id ? 'modified' : 'relinked']++
    joinSamePurchase(transaction, rowWithReference(reference)!, work)
    return true
  }
  return false
}

/** A page can hold a transaction twice, or as pending and as booked: it is one, and the latest counts. */
function latestOfEach(unknown: readonly ServerTransaction[], page: SyncPage): ServerTransaction[] {
  const latest = new Map(unknown.map((transaction) => [transaction.transaction_id, transaction]))
  for (const { transaction_id, pending_transaction_id } of [...page.added, ...page.modified]) {
    if (pending_transaction_id && pending_transaction_id !== transaction_id) {
      latest.delete(pending_transaction_id)
    }
  }
  return [...latest.values()]
}

function importNewRows(
  fresh: readonly ServerTransaction[],
  { connection, shared }: PageWork,
): ImportResult | null {
  const { connection_id, institution, accounts } = connection
  // The ledger keeps no rows that move nothing.
  const transactions = fresh.filter((transaction) => ledgerAmount(transaction) !== 0)
  if (transactions.length === 0) return null
  const file = `plaid:${(institution || connection_id).replace(/[^a-z\d]+/gi, '-').toLowerCase()}`
  const account = Object.values(accounts)[0] ?? unknownAccount
  const table = syncRowsToCsv(transactions, accounts, accountsOfKind('loan'))
  const imported = importCsv(file, table, account, { source: 'plaid' })
  // One that no ledger can hold, such as of the year 9999, must not keep out all that the bank sends after it.
  const written = transactions.flatMap(({ transaction_id }) => rowWithReference(transaction_id) ?? [])
  const missing = transactions.length - written.length
  if (missing > 0) console.error(`[sync] ${missing} new transactions could not be written`)

  stampRows(
    written.map(({ source_ref }) => source_ref!),
    connection_id,
  )
  for (const { source_ref, account } of written) shared.rememberOwn(source_ref!, account)
  return imported
}

/** Hides the row of a transaction that the bank removed, unless another connection still sends it. */
function hideRemoved(id: string, { shared, counts }: PageWork): void {
  const row = rowWithReference(shared.referenceOf(id))
  shared.markRemoved(id)
  if (row && shared.presentSendersOf(row.source_ref).size === 0 && hideRemovedRow(row)) counts.removed++
}
