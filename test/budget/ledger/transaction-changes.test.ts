/*
 * Checks how rows are inserted, edited, re-filed and deleted for good, mostly by comparing whole
 * stored rows so that an unexpected change shows as well. Filing under a group ends in its
 * catch-all category, whether the row is new or moved. Choosing a category also settles a pending
 * review, and a rule stays linked to a row only while what it set is unchanged. The ledger is
 * emptied before each test.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import { getTransaction } from '../../../src/budget/ledger/row-operations.ts'
import {
  insertTransaction,
  purgeTransactionRows,
  refileTransactions,
  type TransactionChanges,
  updateTransaction,
} from '../../../src/budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

const idOf = (name: string) => categoryIdsByName().get(name)!
const rowIds = () => db.prepare('SELECT id FROM transactions ORDER BY id').pluck().all()

test('a new row is stored with its merchant key, under a category that takes rows', () => {
  // The amount has three decimals and must be stored unrounded. Tags given as a list are joined
  // into one text.
  const id = insertTransaction({
    date: '2026-03-05',
    name: 'Blue Bottle Coffee',
    amount: -4.255,
    categoryId: idOf('Food & Dining'),
    account: 'Cash',
    tags: ['trip', 'work'],
    needsReview: true,
  })
  // The creation time differs on every run, so it is left out of the comparison.
  const { created_at, ...row } = getTransaction(id)!
  deepEqual(row, {
    id,
    date: '2026-03-05',
    name: 'Blue Bottle Coffee',
    merchant: 'Blue Bottle Coffee',
    amount: -4.255,
    category_id: idOf('Other Food & Dining'),
    account: 'Cash',
    type: 'expense',
    notes: null,
    tags: 'trip; work',
    pending: 0,
    is_deleted: 0,
    is_internal: 0,
    transfer_group_id: null,
    is_split_parent: 0,
    parent_transaction_id: null,
    needs_review: 1,
    source: 'manual',
    fingerprint: null,
    source_ref: null,
    merchant_key: 'blue bottle coffee',
    key_source: 'merchant',
    merchant_raw: 'Blue Bottle Coffee',
    merchant_entity: null,
    rule_id: null,
    rename_rule_id: null,
  })
})

test('an edit changes what it names, and a rule loses only what it no longer sets', () => {
  const other = idOf('Other Food & Dining')
  // rule_id goes with the category and rename_rule_id with the merchant, so a change to one must
  // not clear the other.
  const stored = {
    merchant: 'Shop',
    category_id: other,
    rule_id: 1,
    rename_rule_id: 2,
    needs_review: 1,
    notes: 'n',
  }
  // Filing under the same category keeps the rule but clears the review mark, even when
  // needsReview is passed as true. Removing the category drops the rule and keeps the mark. A
  // field present as undefined is cleared, unlike one left out. The last case has names that are
  // no fields: one would alter the SQL if pasted in, and 'constructor' is found on any plain
  // object.
  for (const [changes, expected] of [
    [{}, {}],
    [{ notes: undefined }, { notes: null }],
    [
      { pending: true, tags: ['a', 'b'] },
      { pending: 1, tags: 'a; b' },
    ],
    [
      { tags: 'a; b', amount: 1.005 },
      { tags: 'a; b', amount: 1.005 },
    ],
    [{ categoryId: other }, { needs_review: 0 }],
    [{ categoryId: idOf('Food & Dining'), needsReview: true }, { needs_review: 0 }],
    [{ categoryId: idOf('Wages') }, { category_id: idOf('Wages'), rule_id: null, needs_review: 0 }],
    [{ categoryId: null }, { category_id: null, rule_id: null }],
    [{ merchant: 'Shop' }, {}],
    [{ merchant: null }, { merchant: null, rename_rule_id: null }],
    [{ 'notes = 1, amount': 5, constructor: 1 }, {}],
  ] as [TransactionChanges, Partial<TransactionRow>][]) {
    // A second, identical row shows whether an edit reaches beyond the id it was given.
    const [id, otherId] = [addRow(stored), addRow(stored)]
    const [before, untouched] = [getTransaction(id), getTransaction(otherId)]
    deepEqual(updateTransaction(id, changes), { ...before, ...expected }, JSON.stringify(changes))
    deepEqual(getTransaction(otherId), untouched)
  }
  equal(updateTransaction(999, { notes: 'x' }), null)
})

test('deleting one part for good deletes its split, and nothing else', () => {
  const split = addRow({ is_split_parent: 1 })
  const part = addRow({ parent_transaction_id: split })
  addRow({ parent_transaction_id: split, is_deleted: 1 })
  const [other, last] = [addRow(), addRow()]
  equal(purgeTransactionRows([]), 0)
  // The count is 1 for the one part named, though three rows go: the parent, this part and its
  // hidden sibling.
  equal(purgeTransactionRows([part]), 1)
  deepEqual(rowIds(), [other, last])
  // An id given twice counts once, and one without a row counts for nothing.
  equal(purgeTransactionRows([other, other, 999]), 1)
  deepEqual(rowIds(), [last])
})

test('re-filed rows take the type of their new category, and a refund stays one', () => {
  // One row is money in and the other was a transfer. Both end as expense, since money coming into
  // a spending category is a refund.
  const [refund, moved] = [addRow({ amount: 20 }), addRow({ type: 'transfer', needs_review: 1, rule_id: 1 })]
  const filings = [refund, moved, 999].map((id) => ({ id, categoryId: idOf('Food & Dining') }))
  // 999 has no row, so it is skipped without stopping the other two.
  equal(refileTransactions(filings), 2)
  for (const id of [refund, moved]) {
    const { category_id, type, needs_review, rule_id } = getTransaction(id)!
    deepEqual([category_id, type, needs_review, rule_id], [idOf('Other Food & Dining'), 'expense', 0, null])
  }
})

test('rows are re-filed all or none', () => {
  const [first, second] = [addRow({ needs_review: 1 }), addRow()]
  const before = getTransaction(first)
  throws(() =>
    refileTransactions([
      { id: first, categoryId: idOf('Groceries') },
      { id: second, categoryId: 999_999 },
    ]),
  )
  deepEqual(getTransaction(first), before)
})
