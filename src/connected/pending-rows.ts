import { addDays } from '../bridge/days.ts'
import { errorMessage } from '../bridge/error-message.ts'
import { spendRows } from '../budget/figures/ledger-rows.ts'
import { otherCurrencyAccounts } from '../budget/ledger/account-currencies.ts'
import { inLedgerTransaction } from '../budget/ledger/ledger-file.ts'
import {
  accountConnections,
  type DroppedPendingRow,
  type PendingCheckMark,
  pendingCheckFreshMs,
  pendingCheckIntervalMs,
  pendingCheckLimit,
  readPendingChecks,
  recordDroppedPending,
  setPendingCheck,
} from '../budget/ledger/pending-marks.ts'
import { daysSince, todayDate, todayIso } from '../budget/money/today.ts'
import { rowMerchantLabel } from '../budget/names/display-name.ts'
import { pendingRowsOf, pendingSyncedRows, type SentPendingRow } from './pending-synced-rows.ts'
import type { SyncApi } from './sync-api.ts'
import { applySyncPage } from './sync-page.ts'
import type { BankConnection } from './sync-records.ts'

/** After so many days, a bank has booked a charge as a rule, or dropped it. */
const oldPendingDays = 5

export type ReconcileResult =
  /** No pending row is old enough to ask about. */
  | { status: 'none' }
  /** They were asked about less than a day ago. */
  | { status: 'recent' }
  | { status: 'unavailable'; error: string }
  | { status: 'checked'; asked: number; dropped: DroppedPendingRow[] }

/**
 * Asks the server which of a bank's old pending charges the bank has dropped, and hides these: banks do not always tell.
 * Once a day at most, whatever came of it. A question that fails is an answer here, not an error.
 */
export async function reconcile(
  connection: BankConnection,
  pendingCheck: SyncApi['pendingCheck'],
  now = todayDate(),
): Promise<ReconcileResult> {
  const { connection_id: id } = connection
  const rows = pendingRowsToCheck(connection)
  if (rows.length === 0) return { status: 'none' }
  if (isYoungerThan(pendingCheckIntervalMs, readPendingChecks()[id], now)) return { status: 'recent' }

  let gone: Set<unknown>
  try {
    const ids = rows.map((row) => row.sentAs)
    const answer = await pendingCheck(id, ids, rows[0].date)
    if (!Array.isArray(answer?.gone)) throw new Error('no answer')
    gone = new Set(answer.gone)
  } catch (error) {
    setPendingCheck(id, { at: now.toISOString(), ok: false })
    return { status: 'unavailable', error: errorMessage(error) }
  }
  return inLedgerTransaction(() => {
    // A row can have been booked while the question was under way.
    const pending = new Set(pendingSyncedRows().map((row) => row.source_ref))
    const goneRows = rows.filter((row) => gone.has(row.sentAs) && pending.has(row.source_ref))
    const dropped = dropRows(connection, goneRows, now)
    setPendingCheck(id, { at: now.toISOString(), ok: true })
    return { status: 'checked', asked: rows.length, dropped }
  })
}

/** The old pending rows that a bank is to be asked about next, the oldest first. */
function pendingRowsToCheck(connection: BankConnection): SentPendingRow[] {
  const names = new Set(Object.values(connection.accounts))
  const lastDay = addDays(todayIso(), -oldPendingDays)
  const old = pendingRowsOf(connection, names).filter(({ date }) => date <= lastDay)
  return old.slice(0, pendingCheckLimit)
}

/** Hides the pending rows of a bank that will never settle them. `others` are the banks that go on. */
export function hideGone(
  gone: BankConnection,
  others: readonly BankConnection[],
  now = todayDate(),
): DroppedPendingRow[] {
  const names = new Set(Object.values(gone.accounts))
  for (const { accounts } of others) for (const name of Object.values(accounts)) names.delete(name)
  return dropRows(gone, pendingRowsOf(gone, names), now)
}

/**
 * Hides rows as a removal by their bank does, and keeps them on the list from which they can come back. A joint
 * account's row stays while another connection sends it.
 */
function dropRows(
  connection: BankConnection,
  rows: readonly SentPendingRow[],
  now: Date,
): DroppedPendingRow[] {
  if (rows.length === 0) return []
  const currencies = otherCurrencyAccounts()
  return inLedgerTransaction(() => {
    applySyncPage(connection, {
      added: [],
      modified: [],
      removed: rows.map((row) => ({ transaction_id: row.sentAs })),
      next_cursor: connection.cursor ?? '',
      has_more: false,
    })
    const visible = new Set(pendingSyncedRows().map((row) => row.id))
    const dropped = rows
      .filter((row) => !visible.has(row.id))
      .map((row) => ({
        ref: row.source_ref,
        connection_id: connection.connection_id,
        name: rowMerchantLabel(row),
        amount: row.amount,
        date: row.date,
        account: row.account,
        ...(currencies.has(row.account) && { currency: currencies.get(row.account) }),
        dropped_at: now.toISOString(),
      }))
    if (dropped.length > 0) recordDroppedPending(dropped)
    return dropped
  })
}

/**
 * The charges between two days that have been pending for long: how many, and for how many days at least. Null when
 * there are none. A bank that was asked about its own lately has just confirmed them.
 */
export function stalePendingRows(
  firstDay: string,
  lastDay: string,
  now = todayDate(),
): { count: number; days: number } | null {
  const checks = readPendingChecks()
  const isFresh = (id: string) =>
    checks[id]?.ok === true && isYoungerThan(pendingCheckFreshMs, checks[id], now)
  const accounts = accountConnections()
  for (const [account, id] of accounts) if (isFresh(id)) accounts.delete(account)
  const lastOldDay = addDays(todayIso(), -oldPendingDays)
  if (accounts.size === 0 || firstDay > lastOldDay) return null

  const rows = spendRows(firstDay, lastDay < lastOldDay ? lastDay : lastOldDay).filter(
    (row) => row.pending && row.amount < 0 && accounts.has(row.account),
  )
  // The latest comes last.
  return rows.length > 0 ? { count: rows.length, days: daysSince(rows[rows.length - 1].date) } : null
}

/** A mark from the future was set before the clock went back. */
function isYoungerThan(maxAgeMs: number, mark: PendingCheckMark | undefined, now: Date): boolean {
  const age = now.getTime() - Date.parse(mark?.at ?? '')
  return age >= 0 && age < maxAgeMs
}
