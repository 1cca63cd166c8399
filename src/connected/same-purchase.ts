import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { readDroppedPending } from '../budget/ledger/pending-marks.ts'
import { purgeTransactionRows } from '../budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { isFiledByHand } from '../categories/filings.ts'
import { isSameAccount, nameWithoutBank } from './bank-accounts.ts'
import { recordedAt } from './connections.ts'
import { accountNameOf, ledgerAmount, unknownAccount } from './new-rows.ts'
import type { SharedRows } from './shared-rows.ts'
import type { PageWork } from './sync-page.ts'
import type { ServerTransaction } from './sync-records.ts'
import { stampRows } from './synced-rows.ts'
import { updateRow } from './update-row.ts'

/**
 * Lets the row of the same purchase stand for a transaction whose ids the ledger does not know: a bank that is linked
 * again sends its history anew, and a joint account comes once for each of its holders. False when there is none.
 */
export function takeSamePurchase(transaction: ServerTransaction, work: PageWork): boolean {
  const { connection, shared, counts } = work
  const { transaction_id: id } = transaction
  const same = findSamePurchase(transaction, work)
  if (!same) return false
  const { is_earlier, ...row } = same
  if (!is_earlier) {
    shared.remember(id, row.source_ref!)
    return true
  }

  // From now on the row is this connection's, and stands for no other transaction of it.
  const isRevived = updateRow(row, transaction, connection.accounts)
  ledgerDb().prepare("UPDATE transactions SET source = 'plaid' WHERE id = ?").run(row.id)
  stampRows([id], connection.connection_id)
  counts.relinked++
  counts.revived += Number(isRevived)
  rememberSender(row, work)
  if (isRevived) shared.markRemoved(row.source_ref!)
  shared.renameRow(row.source_ref, id)
  shared.rememberOwn(id, row.account)
  return true
}

/**
 * Makes one row of two that have become equal. A purchase of a joint account can be booked at one connection while it is
 * still pending, with another amount, at the other; until both say the same, it is there twice.
 */
export function joinSamePurchase(transaction: ServerTransaction, row: TransactionRow, work: PageWork): void {
  const { shared } = work
  if (shared.connectionsOf(row.account).length === 0) return
  const same = findSamePurchase(transaction, work)
  if (!same || same.is_deleted !== row.is_deleted) return
  for (const each of [row, same]) rememberSender(each, work)
  const senders = shared.sendersOf(same.source_ref)
  if (senders.size === 0 || !senders.isDisjointFrom(shared.sendersOf(row.source_ref))) return
  // What the person has changed stays, else the older one.
  const [kept, other] = [row, same].sort(
    (one, two) => Number(isByHand(two)) - Number(isByHand(one)) || one.id - two.id,
  )
  purgeTransactionRows([other.id])
  shared.renameRow(other.source_ref, kept.source_ref!)
}

function isByHand(row: TransactionRow): boolean {
  const hasOwnName = row.merchant_raw !== null && row.merchant !== row.merchant_raw
  return hasOwnName || isFiledByHand(row) || row.notes !== null || row.is_split_parent === 1
}

/** A row that was there before its account became a joint one came from the connection of that time. */
function rememberSender({ source_ref, account, created_at }: TransactionRow, { shared }: PageWork): void {
  const sender = shared
    .connectionsOf(account)
    .find(({ connection_id }) => (recordedAt(connection_id) ?? '') <= created_at)
  if (source_ref !== null && sender && !shared.isKnown(source_ref)) {
    shared.remember(source_ref, source_ref, sender.connection_id)
  }
}

/** `is_earlier`: the row was there before the connection was recorded. */
type SamePurchase = TransactionRow & { is_earlier: number }

/**
 * Finds a row with what a transaction says. Two equal purchases of one day are two, so it must not stand for another
 * transaction of the connection: it is earlier, or another connection sends it.
 */
function findSamePurchase(
  transaction: ServerTransaction,
  { connection, shared }: PageWork,
): SamePurchase | undefined {
  const { connection_id: id, accounts, created_at: day } = connection
  const account = accountNameOf(transaction, accounts)
  if (account === null) return undefined
  return ledgerDb()
    .prepare<object, SamePurchase>(
      `SELECT *, iif(@recordedAt IS NULL, date(created_at, 'localtime') < @day, created_at < @recordedAt) AS is_earlier
       FROM transactions
       WHERE date = @date AND abs(amount - @amount) < 0.005 AND lower_text(name) = lower_text(@name)
         AND source IN ('plaid', 'csv') AND parent_transaction_id IS NULL
       ORDER BY is_deleted, account <> @account, pending <> @pending, id`,
    )
    .all({
      recordedAt: recordedAt(id),
      day,
      date: transaction.date,
      amount: ledgerAmount(transaction),
      name: transaction.name,
      account,
      pending: Number(transaction.pending),
    })
    .find((row) => {
      // The account may have been opened after an earlier link of its bank, which did not know it.
      const wasUnknown = row.source === 'plaid' && row.account === unknownAccount
      const isFree = wasUnknown && shared.presentSendersOf(row.source_ref).size === 0
      // Or the bank went by another name then.
      const wasRenamed =
        !shared.isSent(row.account) && isSameAccount(nameWithoutBank(row.account), nameWithoutBank(account))
      const isOurs = isFree || wasRenamed || isSameAccount(row.account, account)
      if (!isOurs || isTakenBack(row, shared)) return false
      const senders = shared.sendersOf(row.source_ref)
      return !senders.has(id) && (row.is_earlier === 1 || senders.size > 0)
    })
}

/**
 * A pending charge that the bank removed was booked under another id, or never; a dropped one can come again. One that a
 * connection still sends was hidden by the person.
 */
function isTakenBack({ is_deleted, pending, source_ref }: TransactionRow, shared: SharedRows): boolean {
  if (is_deleted === 0 || pending === 0 || shared.presentSendersOf(source_ref).size > 0) return false
  return !readDroppedPending().some(({ ref }) => ref === source_ref)
}
