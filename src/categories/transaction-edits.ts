import { categoryIdsByName } from '../budget/ledger/category-list.ts'
import { writeAndPair } from '../budget/ledger/paired-write.ts'
import { getTransaction } from '../budget/ledger/row-operations.ts'
import { refiledRowType } from '../budget/ledger/row-type.ts'
import {
  insertTransaction,
  type NewTransaction,
  type TransactionChanges,
  updateTransaction,
} from '../budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { recordFilings } from './filings.ts'

/** What a person says about a transaction that they add. The rest follows from it. */
export type AddedTransaction = Omit<NewTransaction, 'type' | 'source' | 'fingerprint'>

/**
 * Adds a transaction by hand and gives its id. One that is still to be filed waits where an import puts it: without a
 * category it would count nowhere.
 */
export function addTransaction(row: AddedTransaction): number {
  const unfiled = row.needsReview ? categoryIdsByName().get('Other') : null
  const categoryId = row.categoryId ?? unfiled ?? null
  const type = refiledRowType({ ...row, type: row.amount > 0 ? 'income' : 'expense' }, categoryId)
  const added = { ...row, categoryId, type, source: 'manual', fingerprint: null } as const
  return writeAndPair(() => insertTransaction(added))
}

/** Changes a transaction and gives it as it is then, or null when there is none with this id. */
export function editTransaction(id: number, changes: TransactionChanges): TransactionRow | null {
  writeAndPair(() => {
    const before = getTransaction(id)
    const row = updateTransaction(id, changes)
    if (!before || !row || row.category_id === null || changes.categoryId == null) return
    const isRefiled = row.category_id !== before.category_id
    // Who only adds a note says nothing of the money. Who confirms a guess does.
    if (!isRefiled && before.needs_review === 0) return
    if (isRefiled) recordFilings([{ id, categoryId: row.category_id }])
    const type = refiledRowType(row, row.category_id)
    if (type !== row.type) updateTransaction(id, { type })
  })
  return getTransaction(id)
}
