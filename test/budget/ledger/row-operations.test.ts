/*
 * Checks the operations on whole rows: counting, hiding, clearing review marks and listing months.
 * The ledger is emptied before each test, so the numbers come from the rows that the test itself
 * adds. The two bulk operations treat an empty list differently: hiding then touches nothing,
 * while clearing marks takes every marked row.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  getTransaction,
  ledgerMonths,
  markReviewed,
  rowCounts,
  setTransactionsHidden,
} from '../../../src/budget/ledger/row-operations.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('the counts leave out hidden rows and split parents', () => {
  // Of six rows, the two without flags count. Just one of these is uncategorized, because an
  // internal row is left out of that count.
  for (const flags of [{}, { is_deleted: 1 }, { is_split_parent: 1 }]) {
    addRow({ needs_review: 1, ...flags })
    addRow({ is_internal: 1, ...flags })
  }
  const { needsReview, uncategorized, internal } = rowCounts()
  deepEqual([needsReview, uncategorized, internal], [1, 1, 1])
})

test('hiding touches the named rows alone, and none when none are named', () => {
  const [first, second, other] = [addRow(), addRow(), addRow()]
  equal(setTransactionsHidden([], true), 0)
  equal(setTransactionsHidden([first, second, 999], true), 2)
  equal(setTransactionsHidden([second], false), 1)
  deepEqual(
    [first, second, other].map((id) => getTransaction(id)?.is_deleted),
    [1, 0, 0],
  )
  equal(getTransaction(999), null)
})

test('a whole large ledger can be named at once', () => {
  const marked = addRow({ needs_review: 1 })
  // Far more ids than SQLite binds in one statement by default. Only the first has a row, hence
  // both counts of 1.
  const ids = Array.from({ length: 100_000 }, (_, index) => marked + index)
  deepEqual([markReviewed(ids), setTransactionsHidden(ids, true)], [1, 1])
  const { needs_review, is_deleted } = getTransaction(marked)!
  deepEqual([needs_review, is_deleted], [0, 1])
})

test('marks are cleared on the named rows, or on every marked one', () => {
  const unmarked = addRow()
  const marked = [
    addRow({ needs_review: 1 }),
    addRow({ needs_review: 1 }),
    addRow({ needs_review: 1, is_deleted: 1 }),
  ]
  // The result counts the named rows found, including the one that had no mark.
  equal(markReviewed([unmarked, marked[0]]), 2)
  deepEqual(
    marked.map((id) => getTransaction(id)?.needs_review),
    [0, 1, 1],
  )
  // The two marks left are cleared, one of them on a hidden row.
  equal(markReviewed([]), 2)
})

test('the months are those of the visible rows', () => {
  for (const date of ['2026-02-28', '2025-12-31', '2026-02-01']) addRow({ date })
  addRow({ date: '2027-01-01', is_deleted: 1 })
  deepEqual(ledgerMonths(), ['2026-02', '2025-12'])
})
