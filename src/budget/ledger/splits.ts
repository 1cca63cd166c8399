import { refusal } from '../../bridge/told-error.ts'
import { currencyDecimals } from '../money/money-style.ts'
import { leafCategoryId } from './category-list.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'
import { getTransaction, splitChildren } from './row-operations.ts'
import { refiledRowType } from './row-type.ts'
import type { TransactionRow } from './transaction-row.ts'

/** One part of a split. Its amount has no sign: it takes that of the row. */
export type SplitPart = { amount: number; categoryId: number | null; notes?: string | null }

export type SplitResult = { parent: TransactionRow; children: TransactionRow[] }

/** Splits a row into parts, which from then on stand for it in lists and figures. */
export function splitTransaction(id: number, parts: readonly SplitPart[]): SplitResult {
  const row = getTransaction(id)
  if (!row) throw refusal('Transaction not found', 'その明細は、もうありません。')
  if (row.is_split_parent === 1)
    throw refusal('That transaction is already split', 'その明細は、すでに分割されています。')
  if (row.parent_transaction_id !== null)
    throw refusal('A split part cannot be split again', '分割した内訳を、さらに分割することはできません。')
  checkAmounts(row, parts)

  return inLedgerTransaction(() => {
    ledgerDb()
      .prepare('INSERT OR REPLACE INTO split_categories (transaction_id, category_id) VALUES (?, ?)')
      .run(id, row.category_id)
    ledgerDb().prepare('UPDATE transactions SET is_split_parent = 1, category_id = NULL WHERE id = ?').run(id)
    // The parts of a hidden row are hidden too, or splitting it would bring its money back into every total.
    const insert = ledgerDb().prepare(
      `INSERT INTO transactions (date, name, merchant, amount, category_id, account, type, notes, source,
         parent_transaction_id, is_deleted, is_internal, transfer_group_id, pending,
         merchant_raw, merchant_entity, merchant_key, key_source)
       SELECT date, name, merchant, @amount, @categoryId, account, @type, @notes, 'split',
         id, is_deleted, is_internal, transfer_group_id, pending,
         merchant_raw, merchant_entity, merchant_key, key_source
       FROM transactions WHERE id = @id`,
    )
    for (const part of parts) {
      const amount = row.amount < 0 ? -part.amount : part.amount
      const categoryId = leafCategoryId(part.categoryId ?? null)
      // Of a transfer, what is filed elsewhere is money spent or earned; of money in, a part can be a refund.
      const type = row.type === 'expense' ? row.type : refiledRowType({ ...row, amount }, categoryId)
      insert.run({ id, amount, categoryId, type, notes: part.notes ?? null })
    }
    return { parent: getTransaction(id)!, children: splitChildren(id) }
  })
}

function checkAmounts(row: TransactionRow, parts: readonly SplitPart[]) {
  if (parts.length < 2) throw refusal('A split needs at least two parts', '2つ以上の内訳に分けてください。')
  if (!parts.every(({ amount }) => typeof amount === 'number' && amount > 0)) {
    throw refusal('Every part must be more than zero', '内訳の金額は、どれも0より大きくしてください。')
  }
  const decimals = Math.max(2, currencyDecimals())
  const sum = parts.reduce((total, part) => total + part.amount, 0)
  const whole = Math.abs(row.amount)
  if (Math.abs(sum - whole) > 0.5 / 10 ** decimals) {
    throw refusal(
      `The parts add up to ${sum.toFixed(decimals)}, but the transaction is ${whole.toFixed(decimals)}`,
      `内訳の合計は${sum.toFixed(decimals)}ですが、明細の金額は${whole.toFixed(decimals)}です。`,
    )
  }
}

/** Makes a split row whole again, filed as it was, else as its first part is. It is hidden when every part was. */
export function unsplitTransaction(id: number): TransactionRow {
  const row = getTransaction(id)
  if (row?.is_split_parent !== 1)
    throw refusal('That transaction is not split', 'その明細は分割されていません。')
  return inLedgerTransaction(() => {
    const parts = splitChildren(id)
    const filed = categoryBeforeSplit(id)
    const { category_id, type } = filed === null ? (parts[0] ?? row) : { ...row, category_id: filed }
    const isHidden = (parts.length > 0 ? parts : [row]).every((part) => part.is_deleted === 1)
    ledgerDb().prepare('DELETE FROM transactions WHERE parent_transaction_id = ?').run(id)
    ledgerDb()
      .prepare(
        'UPDATE transactions SET is_split_parent = 0, category_id = ?, type = ?, is_deleted = ? WHERE id = ?',
      )
      .run(category_id, type, isHidden ? 1 : 0, id)
    return getTransaction(id)!
  })
}

/** Null when the row had none, or it is gone. */
function categoryBeforeSplit(id: number): number | null {
  return (
    ledgerDb()
      .prepare<[number], number | null>('SELECT category_id FROM split_categories WHERE transaction_id = ?')
      .pluck()
      .get(id) ?? null
  )
}
