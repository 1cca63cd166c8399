import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { renewedTexts } from '../budget/ledger/renewed-texts.ts'
import { refiledRowType } from '../budget/ledger/row-type.ts'
import { unsplitTransaction } from '../budget/ledger/splits.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { accountNameOf, ledgerAmount, merchantEntityKey } from './new-rows.ts'
import type { ServerTransaction } from './sync-records.ts'
import { reviveDroppedRow } from './taken-back.ts'

/**
 * Brings a stored row to what the bank says now, and tells whether that showed it again. The category, the notes and a
 * name that the person gave stay.
 */
export function updateRow(
  stored: TransactionRow,
  transaction: ServerTransaction,
  names: Readonly<Record<string, string>>,
): boolean {
  // By the reference that the row still has.
  const isRevived = reviveDroppedRow(stored.id)
  const amount = ledgerAmount(transaction)
  const row = stored.is_split_parent === 1 ? unsplitWhenChanged(stored, amount) : stored

  const entity = merchantEntityKey(transaction) ?? row.merchant_entity
  const account = accountNameOf(transaction, names) ?? row.account
  const pending = Number(transaction.pending)
  ledgerDb()
    .prepare(
      `UPDATE transactions
       SET date = @date, name = @name, amount = @amount, type = @type, pending = @pending, account = @account,
           source_ref = @reference, merchant = @merchant, merchant_raw = @merchantRaw, merchant_entity = @entity,
           merchant_key = @key, key_source = @keySource
       WHERE id = @id`,
    )
    .run({
      id: row.id,
      date: transaction.date,
      ...renewedTexts(row, { name: transaction.name, merchant: transaction.merchant_name, entity }),
      amount,
      // Money out that turns out to be money in, or the other way round, is not what it was filed as.
      type: amount * row.amount < 0 ? refiledRowType({ ...row, amount }, row.category_id) : row.type,
      pending,
      account,
      reference: transaction.transaction_id,
    })
  ledgerDb()
    .prepare('UPDATE transactions SET date = ?, pending = ?, account = ? WHERE parent_transaction_id = ?')
    .run(transaction.date, pending, account, row.id)
  return isRevived
}

/** Parts that no longer add up to the whole would count a wrong sum. */
function unsplitWhenChanged(row: TransactionRow, amount: number): TransactionRow {
  if (Math.abs(row.amount - amount) <= 0.0005) return row
  const whole = unsplitTransaction(row.id)
  const note = `The bank changed this amount from ${Math.abs(row.amount)} to ${Math.abs(amount)} after it was split, so the split was removed. Split it again if you still want to.`
  ledgerDb()
    .prepare('UPDATE transactions SET needs_review = 1, notes = ? WHERE id = ?')
    .run(whole.notes ? `${whole.notes}\n${note}` : note, row.id)
  return whole
}
