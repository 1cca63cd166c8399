/*
 * Checks how a transaction is split into parts and put back together. Splitting marks the row as a
 * parent, clears its category and adds the parts as rows of their own; undoing removes the parts
 * and restores the row. In between, the former category has to follow merges and deletions, and
 * hiding has to carry over in both directions. The ledger is emptied before each test.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  createCategory,
  deleteCategory,
  mergeCategories,
} from '../../../src/budget/ledger/category-changes.ts'
import { categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import {
  getTransaction,
  setTransactionsHidden,
  splitChildren,
} from '../../../src/budget/ledger/row-operations.ts'
import { type SplitPart, splitTransaction, unsplitTransaction } from '../../../src/budget/ledger/splits.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

const idOf = (name: string) => categoryIdsByName().get(name)!
const parts = (...amounts: number[]): SplitPart[] => amounts.map((amount) => ({ amount, categoryId: null }))

test('the parts take over what the row says of itself, with its sign', () => {
  // These values describe the money itself, so each part gets a copy.
  const copied = {
    name: 'MARKET',
    merchant: 'Market',
    account: 'Joint',
    pending: 1,
    is_internal: 1,
    transfer_group_id: '1_2',
    merchant_raw: 'MARKET 7',
    merchant_entity: 'ent:7',
    merchant_key: 'market',
    key_source: 'entity',
  }
  // These belong to the one original row. They stay on the parent and are blank on the parts,
  // except for a note given with the part.
  const kept = {
    notes: 'ours',
    tags: 'home',
    needs_review: 1,
    rule_id: 3,
    rename_rule_id: 4,
    source_ref: 'r',
  }
  const id = addRow({ ...copied, ...kept, amount: -100, category_id: idOf('Groceries'), fingerprint: 'f' })
  const before = getTransaction(id)!
  // Part amounts are given without a sign and take that of the row: 60 and 40 of -100 are stored
  // as -60 and -40.
  const { parent, children } = splitTransaction(id, [
    { amount: 60, categoryId: idOf('Food & Dining'), notes: 'food' },
    { amount: 40, categoryId: null },
  ])
  // The parent loses its category while split, and nothing else but the split mark changes.
  deepEqual(parent, { ...before, is_split_parent: 1, category_id: null })
  const part = {
    ...before,
    ...{ notes: null, tags: null, needs_review: 0, rule_id: null, rename_rule_id: null, source_ref: null },
    ...{ fingerprint: null, source: 'split', parent_transaction_id: id },
  }
  // Parts have their own creation time, so it is evened out before comparing. Food & Dining is a
  // group, so its part lands in 'Other Food & Dining'.
  deepEqual(
    children.map((child) => ({ ...child, created_at: before.created_at })),
    [
      { ...part, id: id + 1, amount: -60, category_id: idOf('Other Food & Dining'), notes: 'food' },
      { ...part, id: id + 2, amount: -40, category_id: null },
    ],
  )
})

test('a split that cannot be is refused with the reason, and nothing is written', () => {
  const id = addRow({ amount: -100 })
  const split = addRow({ amount: 10, is_split_parent: 1 })
  const part = addRow({ parent_transaction_id: split })
  const sums = (sum: string) => `The parts add up to ${sum}, but the transaction is 100.00`
  // The first three cases pass no parts at all, which shows that the row is checked before the
  // parts are. 110 and -10 add up to 100 and are still refused, as are amounts given as text.
  for (const [row, given, message] of [
    [999, [], 'Transaction not found'],
    [split, [], 'That transaction is already split'],
    [part, [], 'A split part cannot be split again'],
    [id, parts(100), 'A split needs at least two parts'],
    [id, parts(100, 0), 'Every part must be more than zero'],
    [id, parts(110, -10), 'Every part must be more than zero'],
    [id, parts(100, Number.NaN), 'Every part must be more than zero'],
    [id, [{ amount: '60' }, { amount: '40' }], 'Every part must be more than zero'],
    [id, parts(60, 39.99), sums('99.99')],
    [id, parts(1234, 5), sums('1239.00')],
  ] as [number, SplitPart[], string][]) {
    throws(() => splitTransaction(row, given), { message })
  }
  // The amounts are right, 60 + 40 = 100, so the failure comes from the database during the
  // writing. The row must then be neither marked as split nor left with one part.
  const withUnknownCategory = [...parts(60), { amount: 40, categoryId: 999_999 }]
  throws(() => splitTransaction(id, withUnknownCategory), /FOREIGN KEY/)
  equal(getTransaction(id)?.is_split_parent, 0)
  deepEqual(splitChildren(id), [])
})

test('parts may miss the whole by half of the smallest unit, which is never more than a cent', () => {
  // In US dollars half a cent is allowed: 0.304 is off by 0.004 and fits, 0.306 is off by 0.006
  // and does not. Half a yen would be 0.5, but the limit of a cent as smallest unit keeps JP equal
  // to US. KW has three decimals, so its limit is 0.0005.
  for (const [region, fits, misses] of [
    ['US', 0.304, 0.306],
    ['JP', 0.304, 0.306],
    ['KW', 0.3004, 0.3006],
  ] as const) {
    setCurrentRegion(region)
    throws(
      () => splitTransaction(addRow({ amount: 0.3 }), parts(0.1, misses - 0.1)),
      /The parts add up to 0\.3/,
    )
    equal(splitTransaction(addRow({ amount: 0.3 }), parts(0.1, fits - 0.1)).children.length, 2)
  }
})

test('what leaves the transfers in a split is spent or earned, and comes back as the transfer that it was', () => {
  const filed = { type: 'transfer', category_id: idOf('Withdrawal') } as const
  const id = addRow({ amount: -100, ...filed })
  const before = getTransaction(id)
  // The Groceries part is no longer a transfer and becomes an expense, while the Withdrawal part
  // stays one.
  const { children } = splitTransaction(id, [
    { amount: 50, categoryId: idOf('Groceries') },
    { amount: 50, categoryId: idOf('Withdrawal') },
  ])
  deepEqual(
    children.map(({ type }) => type),
    ['expense', 'transfer'],
  )
  // The whole row has to match, including its type, although one of its parts had become an
  // expense.
  deepEqual(unsplitTransaction(id), before)
  deepEqual(splitChildren(id), [])
  throws(() => unsplitTransaction(id), { message: 'That transaction is not split' })
  throws(() => unsplitTransaction(999), { message: 'That transaction is not split' })
})

test('a row without a category of its own, or whose category is gone, is filed as its first part', () => {
  const pets = createCategory({ name: 'Pets' }).id
  const inParts = [idOf('Groceries'), idOf('Parking')].map((categoryId) => ({ amount: 5, categoryId }))
  // All three rows are added while Pets still exists, since a row cannot point to a category that
  // is gone.
  const [unfiled, orphan, moved] = [null, pets, pets].map((category_id) =>
    addRow({ amount: -10, category_id }),
  )
  splitTransaction(unfiled, inParts)
  equal(unsplitTransaction(unfiled).category_id, idOf('Groceries'))
  splitTransaction(moved, inParts)
  // The row is split while Pets is joined into Water, so the category remembered for it has to
  // move along. Otherwise it would come back as Groceries, its first part.
  mergeCategories(pets, idOf('Water'))
  equal(unsplitTransaction(moved).category_id, idOf('Water'))
  // This row was whole during the merge and moved to Water then. It is now split with Water as its
  // former category, and deleting Water hands it on to Phone.
  splitTransaction(orphan, inParts)
  deleteCategory(idOf('Water'), { reassignTo: idOf('Phone') })
  equal(unsplitTransaction(orphan).category_id, idOf('Phone'))
})

test('hidden money stays hidden through a split and back, until a part of it is restored', () => {
  const id = addRow({ amount: -10, is_deleted: 1 })
  const { children } = splitTransaction(id, parts(4, 6))
  deepEqual(
    children.map((part) => part.is_deleted),
    [1, 1],
  )
  equal(unsplitTransaction(id).is_deleted, 1)
  // The row is still hidden from the step before, so both new parts are too. Restoring one of the
  // two is enough to bring back the whole.
  setTransactionsHidden([splitTransaction(id, parts(4, 6)).children[1].id], false)
  equal(unsplitTransaction(id).is_deleted, 0)
})
