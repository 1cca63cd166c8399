/*
 * Covers what is derived from the stored categories: colour, kind, exclusions, the lookup by name,
 * the leaf that a filing ends on, and the tree. The tests write to the table with plain SQL, so
 * the cached list has to be cleared after each write, which store does itself. Every test begins
 * with the built-in categories alone.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  categoriesById,
  categoryIdsByName,
  categoryTree,
  clearCategoryCache,
  leafCategoryId,
} from '../../../src/budget/ledger/category-list.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

type StoredCategory = {
  parent_id: number
  color: string
  is_system: number
  is_archived: number
  exclude_from_budget: number
}

function store(name: string, columns: Partial<StoredCategory> = {}): number {
  const row = {
    parent_id: null,
    color: '#6B7280',
    is_system: 0,
    is_archived: 0,
    exclude_from_budget: 0,
    ...columns,
  }
  const { lastInsertRowid } = db
    .prepare(
      `INSERT INTO categories (name, parent_id, color, is_system, is_archived, exclude_from_budget, sort_order)
       VALUES (:name, :parent_id, :color, :is_system, :is_archived, :exclude_from_budget, 900)`,
    )
    .run({ name, ...row })
  // The insert bypasses the functions that change categories, so without this the next lookup
  // could still answer from the list as it was before.
  clearCategoryCache()
  return Number(lastInsertRowid)
}
const idOf = (name: string) => categoryIdsByName().get(name)!

test('a category without a colour of its own takes that of its name, of its group, or teal', () => {
  const green = store('Hobbies', { color: '#10B981' })
  // The order is own colour, then name, then group, then teal. The default grey of store and a
  // blank text count as no colour. Groceries keeps the colour of its name even inside Hobbies, and
  // Transfers gives up its stored grey only as a system category.
  for (const [name, columns, shown] of [
    ['Knitting', { parent_id: green }, '#10B981'],
    ['Chess', { parent_id: green, color: ' #ABCDEF' }, ' #ABCDEF'],
    ['Groceries', { parent_id: green }, '#84cc16'],
    ['Odds and ends', {}, '#0d9488'],
    ['Empty', { color: ' ' }, '#0d9488'],
    ['Transfers', { parent_id: green, is_system: 1, color: '#94A3B8' }, '#b8860b'],
    ['Transfers', { color: '#94A3B8' }, '#94A3B8'],
  ] as const) {
    const id = store(name, columns)
    equal(categoriesById().get(id)?.color, shown, name)
  }
})

test('what a category is, and what it stays out of, follows the name, the group and the flag', () => {
  const savings = store('Savings', { exclude_from_budget: 1 })
  const rainyDay = store('Rainy day', { parent_id: savings })
  const tips = store('Tips', { parent_id: idOf('Income') })
  const rentDeposit = store('Deposit', { parent_id: idOf('Housing') })
  // Kind and exclusion are separate: a debt payment stays out of spending but counts in the
  // cashflow, and the flagged Savings is still of kind spending though it stays out of both. Tips
  // takes its kind from its group, Rainy day its exclusion.
  for (const [id, kind, outsideSpend, outsideCashflow] of [
    [idOf('Car Payment'), 'debt', true, false],
    [idOf('Credit Card Payment'), 'cardPayment', true, true],
    [idOf('Income'), 'income', true, true],
    [idOf('Groceries'), 'spending', false, false],
    [tips, 'income', true, true],
    [rentDeposit, 'spending', false, false],
    [savings, 'spending', true, true],
    [rainyDay, 'spending', true, true],
  ] as const) {
    const { name, excludedFromSpend, excludedFromCashflow, ...category } = categoriesById().get(id)!
    deepEqual(
      [category.kind, excludedFromSpend, excludedFromCashflow],
      [kind, outsideSpend, outsideCashflow],
      name,
    )
  }
})

test('a name finds a leaf before a group, and the last of several leaves', () => {
  store('Zoo', { parent_id: idOf('Travel') })
  const last = store('Zoo', { parent_id: idOf('Entertainment') })
  // The top-level Zoo is stored last, so the test would fail if the newest category won regardless
  // of its level.
  store('Zoo')
  equal(idOf('Zoo'), last)
})

test("a built-in leaf keeps its name beside one of the person's own, unless it is archived", () => {
  // The built-in ids are noted before categories of the same name exist beside them.
  const builtIn = new Map(['Insurance', 'Other'].map((name) => [name, idOf(name)]))
  const car = store('Car')
  for (const [name, id] of builtIn) {
    const own = store(name, { parent_id: car })
    equal(idOf(name), id)
    // Archiving the built-in one frees its name. This write is plain SQL as well, so the cache is
    // cleared by hand.
    db.prepare('UPDATE categories SET is_archived = 1 WHERE id = ?').run(id)
    clearCategoryCache()
    equal(idOf(name), own)
  }
})

test('what is filed on a group goes to its "Other" leaf where it has one', () => {
  const pets = store('Pets')
  const petsLeaf = store('pets', { parent_id: pets })
  const plants = store('Plants')
  store('Cacti', { parent_id: plants })
  // The leaf need not be called "Other": Gifts & Donations uses Gifts, and Pets uses the leaf that
  // bears its name in lower case. Plants has no such leaf and stays as it is, as do an unknown id
  // and null.
  for (const [filed, stored] of [
    [idOf('Food & Dining'), idOf('Other Food & Dining')],
    [idOf('Gifts & Donations'), idOf('Gifts')],
    [idOf('Groceries'), idOf('Groceries')],
    [idOf('Other'), idOf('Other')],
    [pets, petsLeaf],
    [plants, plants],
    [999_999, 999_999],
    [null, null],
  ]) {
    equal(leafCategoryId(filed), stored)
  }
})

test('the tree leaves out what is archived, and all that stands in an archived group', () => {
  const closed = store('A closed group', { is_archived: 1 })
  store('Open leaf', { parent_id: closed })
  const open = store('An open group')
  store('Old leaf', { parent_id: open, is_archived: 1 })
  store('New leaf', { parent_id: open })
  // The sort order 900 is what store gives its rows, so this filter drops the built-in categories
  // from the comparison.
  const shown = (includeArchived?: boolean) =>
    categoryTree(includeArchived)
      .filter(({ sortOrder }) => sortOrder === 900)
      .map(({ name, children }) => [name, children.map((child) => child.name)])
  // Open leaf is not archived itself, but disappears along with its group.
  deepEqual(shown(), [['An open group', ['New leaf']]])
  deepEqual(shown(true), [
    ['A closed group', ['Open leaf']],
    ['An open group', ['New leaf', 'Old leaf']],
  ])
})
