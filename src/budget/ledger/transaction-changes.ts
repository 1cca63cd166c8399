import { merchantIdentity } from '../names/merchant-identity.ts'
import { leafCategoryId } from './category-list.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'
import { getTransaction, transactionFieldColumns } from './row-operations.ts'
import { refiledRowType } from './row-type.ts'
import type { TransactionRow, TransactionType } from './transaction-row.ts'

export type NewTransaction = {
  date: string
  name: string
  /** The name stands for it when there is none. */
  merchant?: string | null
  amount: number
  categoryId?: number | null
  account: string
  type?: TransactionType
  notes?: string | null
  tags?: readonly string[] | null
  pending?: boolean
  needsReview?: boolean
  source?: TransactionRow['source']
  fingerprint?: string | null
}

/** Fields that are missing stay as they are; one that is there without a value is cleared. */
export type TransactionChanges = {
  date?: string
  name?: string
  merchant?: string | null
  amount?: number
  categoryId?: number | null
  account?: string
  notes?: string | null
  pending?: boolean
  isDeleted?: boolean
  isInternal?: boolean
  type?: TransactionType
  needsReview?: boolean
  tags?: readonly string[] | string | null
}

/** Adds one row and gives its id. */
export function insertTransaction(row: NewTransaction): number {
  const merchant = row.merchant ?? row.name
  const identity = merchantIdentity(row.name, merchant)
  const { lastInsertRowid } = ledgerDb()
    .prepare(
      `INSERT INTO transactions (date, name, merchant, amount, category_id, account, type, notes, tags, pending,
         needs_review, source, fingerprint, merchant_raw, merchant_key, key_source)
       VALUES (@date, @name, @merchant, @amount, @categoryId, @account, @type, @notes, @tags, @pending,
         @needsReview, @source, @fingerprint, @merchant, @merchantKey, @keySource)`,
    )
    .run({
      date: row.date,
      name: row.name,
      merchant,
      amount: row.amount,
      categoryId: leafCategoryId(row.categoryId ?? null),
      account: row.account,
      type: row.type ?? 'expense',
      notes: row.notes ?? null,
      tags: storedValue(row.tags),
      pending: row.pending ? 1 : 0,
      needsReview: row.needsReview ? 1 : 0,
      source: row.source ?? 'manual',
      fingerprint: row.fingerprint ?? null,
      merchantKey: identity.key,
      keySource: identity.source,
    })
  return Number(lastInsertRowid)
}

/** Changes one row and gives it as it is then, or null when there is none with this id. */
export function updateTransaction(id: number, changes: TransactionChanges): TransactionRow | null {
  const values: Record<string, unknown> = {}
  // The columns come from our own list, so that no field of the call ever becomes part of the statement.
  const fields = Object.entries(transactionFieldColumns) as [keyof TransactionChanges, string][]
  for (const [field, column] of fields) {
    if (Object.hasOwn(changes, field)) values[column] = storedValue(changes[field])
  }
  if (typeof values.category_id === 'number') values.category_id = leafCategoryId(values.category_id)
  if (values.category_id != null) values.needs_review = 0

  const assignments = Object.keys(values).map((column) => `${column} = @${column}`)
  // A rule stays the row's rule only while what it has set is still there.
  const setByRules = { category_id: 'rule_id', merchant: 'rename_rule_id' }
  for (const [column, rule] of Object.entries(setByRules)) {
    if (column in values) assignments.push(`${rule} = iif(${column} IS @${column}, ${rule}, NULL)`)
  }
  if (assignments.length > 0) {
    ledgerDb()
      .prepare(`UPDATE transactions SET ${assignments.join(', ')} WHERE id = @id`)
      .run({ ...values, id })
  }
  return getTransaction(id)
}

function storedValue(value: unknown): unknown {
  if (typeof value === 'boolean') return value ? 1 : 0
  return Array.isArray(value) ? value.join('; ') : (value ?? null)
}

/**
 * Deletes rows for good, hidden or not, and gives how many. A split goes as a whole, with whichever of its parts is
 * named, and counts as one.
 */
export function purgeTransactionRows(ids: readonly number[]): number {
  return inLedgerTransaction(() => {
    const parentOf = ledgerDb().prepare('SELECT parent_transaction_id FROM transactions WHERE id = ?').pluck()
    const removeParts = ledgerDb().prepare('DELETE FROM transactions WHERE parent_transaction_id = ?')
    const removeRow = ledgerDb().prepare('DELETE FROM transactions WHERE id = ?')

    const removed = new Set(ids.flatMap((id) => [id, (parentOf.get(id) as number | null | undefined) ?? id]))
    for (const id of removed) removeParts.run(id)
    return [...removed].reduce((count, id) => count + removeRow.run(id).changes, 0)
  })
}

/** Files rows under categories, all or none, and gives how many there were. The rows' types follow. */
export function refileTransactions(filings: readonly { id: number; categoryId: number | null }[]): number {
  return inLedgerTransaction(() => {
    const write = ledgerDb().prepare(
      'UPDATE transactions SET category_id = ?, type = ?, needs_review = 0, rule_id = NULL WHERE id = ?',
    )
    let changed = 0
    for (const { id, categoryId } of filings) {
      const row = getTransaction(id)
      if (!row) continue
      const leaf = leafCategoryId(categoryId)
      changed += write.run(leaf, refiledRowType(row, leaf), id).changes
    }
    return changed
  })
}

/** Gives rows the names of their merchants, all or none, and tells how many there were; an empty name is none. */
export function nameMerchants(found: readonly { id: number; merchant: string }[]): number {
  const named = found.filter(({ merchant }) => merchant !== '')
  inLedgerTransaction(() => {
    const write = ledgerDb().prepare(
      'UPDATE transactions SET merchant = ?, rename_rule_id = NULL WHERE id = ?',
    )
    for (const { id, merchant } of named) write.run(merchant, id)
  })
  return named.length
}
