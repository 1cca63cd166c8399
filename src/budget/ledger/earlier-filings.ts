import { ledgerDb } from './ledger-file.ts'
import { refiledRowType, typeInCategory } from './row-type.ts'
import type { TransactionRow, TransactionType } from './transaction-row.ts'

// A refund that is filed as a transfer and back, and a row that is split and made whole again, are what they were. The
// notes go with their rows.

type Filing = Pick<TransactionRow, 'category_id' | 'type'>

/** Notes where a row stands before the person files its money elsewhere. */
export function noteFiling({ id, category_id, type }: Pick<TransactionRow, 'id'> & Filing): void {
  ledgerDb()
    .prepare('INSERT OR REPLACE INTO earlier_filings (transaction_id, category_id, type) VALUES (?, ?, ?)')
    .run(id, category_id, type)
}

/** Notes the same of all rows of a category that is about to count as something else. */
export function noteFilings(categoryId: number): void {
  ledgerDb()
    .prepare(
      `INSERT OR REPLACE INTO earlier_filings (transaction_id, category_id, type)
       SELECT id, category_id, type FROM transactions WHERE category_id = ?`,
    )
    .run(categoryId)
}

/** Gives the rows of a category back the types that were noted there. */
export function restoreTypes(categoryId: number): void {
  ledgerDb()
    .prepare(
      `UPDATE transactions SET type = earlier.type FROM earlier_filings AS earlier
       WHERE transactions.category_id = ? AND earlier.transaction_id = transactions.id
         AND earlier.category_id = transactions.category_id`,
    )
    .run(categoryId)
}

/** Where a row stood when it was last noted; null for one that was not, or whose category is gone. */
export function earlierFiling(id: number): Filing | null {
  return (
    ledgerDb()
      .prepare<[number], Filing>(
        'SELECT category_id, type FROM earlier_filings WHERE transaction_id = ? AND category_id IS NOT NULL',
      )
      .get(id) ?? null
  )
}

/** The type of a row that the person files under another category, `row` being as it was before. */
export function typeFiledByHand(
  row: Pick<TransactionRow, 'id' | 'amount' | 'account'> & Filing,
  categoryId: number | null,
): TransactionType {
  const earlier = earlierFiling(row.id)
  if (earlier && earlier.category_id === categoryId && row.category_id !== categoryId) return earlier.type
  const countsAnew = typeInCategory(row.category_id) !== typeInCategory(categoryId)
  if (!earlier && countsAnew && row.category_id !== null) noteFiling(row)
  return refiledRowType(row, categoryId)
}
