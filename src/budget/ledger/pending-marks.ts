import { isFields } from '../../bridge/fields.ts'
import { ledgerDb } from './ledger-file.ts'
import { readJsonSetting, setSetting } from './settings.ts'

/** A connection's pending rows are asked about at most once in this time. */
export const pendingCheckIntervalMs = 24 * 60 * 60 * 1000
/** A good check younger than this keeps a connection's older pending rows out of the notice of overdue charges. */
export const pendingCheckFreshMs = 2 * pendingCheckIntervalMs
/** At most this many pending rows are asked about in one check, oldest first. */
export const pendingCheckLimit = 200

/** The last time a connection's pending rows were asked about, and whether the sync server answered. */
export type PendingCheckMark = { at: string; ok: boolean }

/** A pending charge that the bank took back. */
export type DroppedPendingRow = {
  /** The bank's own id of the transaction. */
  ref: string
  connection_id: string
  name: string
  amount: number
  date: string
  account: string
  /** Only when the account is kept in another currency than the ledger's. */
  currency?: string
  dropped_at: string
}

const checksKey = 'connected_pending_checks'
const droppedKey = 'connected_pending_dropped'
const ownersKey = 'connected_pending_owner'

/** The last check of each connection. */
export function readPendingChecks(): Record<string, PendingCheckMark> {
  return readJsonSetting(checksKey, {})
}

export function setPendingCheck(connectionId: string, mark: PendingCheckMark) {
  setSetting(checksKey, JSON.stringify({ ...readPendingChecks(), [connectionId]: mark }))
}

/** The pending charges that banks took back, the latest last. */
export function readDroppedPending(): DroppedPendingRow[] {
  const rows = readJsonSetting<unknown>(droppedKey, [])
  return Array.isArray(rows) ? rows : []
}

/** Adds rows to the dropped ones; a row that is already there moves to the end. */
export function recordDroppedPending(rows: DroppedPendingRow[]) {
  const refs = new Set(rows.map((row) => row.ref))
  const others = readDroppedPending().filter((row) => !refs.has(row.ref))
  setDroppedPending([...others, ...rows])
}

/** Keeps these as the dropped rows, and no others. */
export function setDroppedPending(rows: readonly DroppedPendingRow[]) {
  setSetting(droppedKey, JSON.stringify(rows))
}

/** The connection that each pending transaction belongs to, by the bank's own id of it. */
export function readPendingOwners(): Record<string, string> {
  const owners = readJsonSetting<unknown>(ownersKey, {})
  return isFields(owners) ? (owners as Record<string, string>) : {}
}

export function setPendingOwners(owners: Record<string, string>) {
  setSetting(ownersKey, JSON.stringify(owners))
}

/** Whether a bank is linked. One can have named no accounts yet. */
export function hasLinkedBank(): boolean {
  return ledgerDb().prepare('SELECT 1 FROM connected_items LIMIT 1').get() !== undefined
}

/** The connection that feeds each account, by the account's name. */
export function accountConnections(): Map<string, string> {
  const items = ledgerDb()
    .prepare<[], { connection_id: string; accounts: string }>(
      'SELECT connection_id, accounts FROM connected_items ORDER BY rowid',
    )
    .all()
  const connections = new Map<string, string>()
  for (const { connection_id, accounts } of items) {
    for (const name of accountNames(accounts)) connections.set(name, connection_id)
  }
  return connections
}

/** The hidden rows whose pending charge the bank took back. */
export function droppedPendingRowIds(): number[] {
  const refs = readDroppedPending().map((row) => row.ref)
  if (refs.length === 0) return []
  return ledgerDb()
    .prepare<[string], number>(`
      SELECT id FROM transactions
      WHERE is_deleted = 1 AND source = 'plaid' AND source_ref IN (SELECT value FROM json_each(?)) ORDER BY id
    `)
    .pluck()
    .all(JSON.stringify(refs))
}

/** A connection keeps its accounts as a JSON record, from the bank's id to the ledger's name. */
function accountNames(accounts: string): string[] {
  try {
    return Object.values(JSON.parse(accounts) ?? {})
  } catch {
    return []
  }
}
