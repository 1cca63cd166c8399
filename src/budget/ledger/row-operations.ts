import { keptForLedger } from './kept-answers.ts'
import { ledgerDb } from './ledger-file.ts'
import type { TransactionRow } from './transaction-row.ts'
import { isWaiting } from './waiting-rows.ts'

/** The fields an edit may carry, in the order they are written, and the column of each. */
export const transactionFieldColumns = {
  date: 'date',
  name: 'name',
  merchant: 'merchant',
  amount: 'amount',
  categoryId: 'category_id',
  account: 'account',
  notes: 'notes',
  pending: 'pending',
  isDeleted: 'is_deleted',
  isInternal: 'is_internal',
  type: 'type',
  needsReview: 'needs_review',
  tags: 'tags',
} as const

/** The row with this id, hidden or not. */
export function getTransaction(id: number): TransactionRow | null {
  const row = ledgerDb().prepare('SELECT * FROM transactions WHERE id = ?').get(id)
  return (row as TransactionRow | undefined) ?? null
}

/** Takes the ids as one value: a statement has room for 32,766, and a person can select more rows than that. */
const isNamed = 'id IN (SELECT value FROM json_each(?))'

/** Hides rows, or restores them, and gives how many there were. */
export function setTransactionsHidden(ids: readonly number[], hidden: boolean): number {
  if (ids.length === 0) return 0
  return ledgerDb()
    .prepare(`UPDATE transactions SET is_deleted = ? WHERE ${isNamed}`)
    .run(hidden ? 1 : 0, JSON.stringify(ids)).changes
}

/** Clears the review mark of these rows, or of every marked row when none are named. */
export function markReviewed(ids: readonly number[] | null = null): number {
  const [rows, values] = ids?.length ? [isNamed, [JSON.stringify(ids)]] : ['needs_review = 1', []]
  return ledgerDb()
    .prepare(`UPDATE transactions SET needs_review = 0 WHERE ${rows}`)
    .run(...values).changes
}

/**
 * What can be said of visible rows, and which rows it is said of. A split row is left to its parts: the person reviews
 * and files those.
 */
const rowsThat = {
  needReview: `is_split_parent = 0 AND ${isWaiting}`,
  haveNoCategory: 'is_split_parent = 0 AND category_id IS NULL AND is_internal = 0',
  /** Between the person's own accounts. */
  areInternal: 'is_split_parent = 0 AND is_internal = 1',
}

/** Whether the ledger holds any row, hidden or not. */
export function hasRows(): boolean {
  return ledgerDb().prepare('SELECT 1 FROM transactions LIMIT 1').get() !== undefined
}

export type RowCounts = {
  /** A split one once, for as long as any of its parts shows. */
  transactions: number
  /** Null in a ledger without rows, as is the last one. */
  firstDate: string | null
  lastDate: string | null
  needsReview: number
  uncategorized: number
  internal: number
}

/** All counts of the visible rows at once, in one pass. */
export function rowCounts(): RowCounts {
  return ledgerDb()
    .prepare<[], RowCounts>(
      `SELECT count(*) FILTER (WHERE is_split_parent = 0 AND parent_transaction_id IS NULL)
                + count(DISTINCT parent_transaction_id) AS transactions,
              (SELECT min(date) FROM transactions WHERE is_deleted = 0) AS firstDate,
              (SELECT max(date) FROM transactions WHERE is_deleted = 0) AS lastDate,
              count(*) FILTER (WHERE ${rowsThat.needReview}) AS needsReview,
              count(*) FILTER (WHERE ${rowsThat.haveNoCategory}) AS uncategorized,
              count(*) FILTER (WHERE ${rowsThat.areInternal}) AS internal
       FROM transactions WHERE is_deleted = 0`,
    )
    .get()!
}

/**
 * The months that hold visible rows, newest first. Goes from month to month by way of the index of dates, and reads one
 * row in each.
 */
export const ledgerMonths = keptForLedger((): readonly string[] => {
  return ledgerDb()
    .prepare<[], string>(
      `WITH RECURSIVE newest (date) AS (
         SELECT max(date) FROM transactions WHERE is_deleted = 0
         UNION ALL
         SELECT (SELECT max(row.date) FROM transactions AS row
                 WHERE row.is_deleted = 0 AND row.date < substr(newest.date, 1, 7))
         FROM newest WHERE newest.date IS NOT NULL
       )
       SELECT substr(date, 1, 7) FROM newest WHERE date IS NOT NULL`,
    )
    .pluck()
    .all()
})

/** The month of the first visible row; null in an empty ledger. */
export function firstLedgerMonth(): string | null {
  return ledgerMonths().at(-1) ?? null
}

/** The parts of a split row, hidden ones included, in the order they were made. */
export function splitChildren(parentId: number): TransactionRow[] {
  return ledgerDb()
    .prepare('SELECT * FROM transactions WHERE parent_transaction_id = ? ORDER BY id')
    .all(parentId) as TransactionRow[]
}
