/*
 * Folds a sync page into the stored map of pending transaction ids to connection ids, by which
 * `pendingRowsOf` tells whose a row is.
 */
import { isDeepStrictEqual } from 'node:util'
import { readPendingOwners, setPendingOwners } from '../budget/ledger/pending-marks.ts'
import type { SyncPage } from './sync-records.ts'

/** Keeps for each pending transaction which connection sent it, as far as a page tells. */
export function updatePendingOwners(connectionId: string, page: SyncPage): void {
  const before = readPendingOwners()
  const owners = new Map(Object.entries(before))
  for (const { transaction_id, pending_transaction_id, pending } of [...page.added, ...page.modified]) {
    if (pending_transaction_id) owners.delete(pending_transaction_id)
    if (pending) owners.set(transaction_id, connectionId)
    else owners.delete(transaction_id)
  }
  // Removals go last: an id that the page both adds and removes ends without an owner.
  for (const { transaction_id } of page.removed) owners.delete(transaction_id)
  const after = Object.fromEntries(owners)
  // Key order does not count, so an unchanged map is not written.
  if (!isDeepStrictEqual(after, before)) setPendingOwners(after)
}
