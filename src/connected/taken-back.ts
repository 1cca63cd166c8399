import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { readDroppedPending, setDroppedPending } from '../budget/ledger/pending-marks.ts'
import { readJsonSetting, setSetting } from '../budget/ledger/settings.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'

/**
 * What removals have hidden: the references of rows, and the ids of split parts, which have none. A pending charge can be
 * removed before it is booked, and comes again; what the person hid stays hidden then.
 */
const removedKey = 'connected_removed'

/** Hides a row that the bank took back, with its parts, and tells whether anything was still to be seen. */
export function hideRemovedRow({ id, source_ref }: Pick<TransactionRow, 'id' | 'source_ref'>): boolean {
  const hidden = ledgerDb()
    .prepare<{ id: number }, number>(
      `UPDATE transactions SET is_deleted = 1
       WHERE is_deleted = 0 AND (id = @id OR parent_transaction_id = @id) RETURNING id`,
    )
    .pluck()
    .all({ id })
  if (hidden.length === 0) return false
  setRemoved([...readRemoved(), ...hidden.map((each) => (each === id ? source_ref! : each))])
  return true
}

/** Shows a row again that the bank took back, and tells whether it was one: what the person hid stays hidden. */
export function reviveDroppedRow(id: number): boolean {
  const reference = ledgerDb()
    .prepare<[number], string | null>('SELECT source_ref FROM transactions WHERE id = ? AND is_deleted = 1')
    .pluck()
    .get(id)
  if (!reference) return false
  const dropped = readDroppedPending()
  const removed = readRemoved()
  const wasRemoved = removed.includes(reference)
  const isDropped = dropped.some(({ ref }) => ref === reference)
  if (!wasRemoved && !isDropped) return false

  const shown = ledgerDb()
    .prepare<{ id: number; parts: string | null }, number>(
      `UPDATE transactions SET is_deleted = 0
       WHERE id = @id OR parent_transaction_id = @id
         AND (@parts IS NULL OR id IN (SELECT value FROM json_each(@parts))) RETURNING id`,
    )
    .pluck()
    .all({ id, parts: wasRemoved ? JSON.stringify(removed) : null })
  if (wasRemoved) setRemoved(removed.filter((each) => each !== reference && !shown.includes(each as number)))
  if (isDropped) {
    setDroppedPending(dropped.filter(({ ref }) => ref !== reference))
  }
  return true
}

function readRemoved(): (string | number)[] {
  const removed = readJsonSetting<unknown>(removedKey, [])
  return Array.isArray(removed) ? removed : []
}

function setRemoved(removed: readonly (string | number)[]) {
  setSetting(removedKey, JSON.stringify([...new Set(removed)]))
}
