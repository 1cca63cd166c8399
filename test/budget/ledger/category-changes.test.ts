/*
 * Exercises creating, updating, deleting and merging categories, and what each change does to the
 * rows, rules, merchant filings and plan lines that point at them. Every test starts from an
 * emptied ledger that holds the built-in categories, found by name. Most rows and rules are
 * inserted beside the category functions; the tests then change categories and read back either
 * the raw columns or the type that a row counts as.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { seedBuiltInCategories } from '../../../src/budget/ledger/built-in-categories.ts'
import {
  createCategory,
  deleteCategory,
  mergeCategories,
  updateCategory,
} from '../../../src/budget/ledger/category-changes.ts'
import { categoryUsage } from '../../../src/budget/ledger/category-contents.ts'
import {
  categoriesById,
  categoryIdsByName,
  flatCategories,
  leafCategoryId,
} from '../../../src/budget/ledger/category-list.ts'
import { getTransaction } from '../../../src/budget/ledger/row-operations.ts'
import { countedType, refiledRowType } from '../../../src/budget/ledger/row-type.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

/**
 * After a merge or a deletion, the name of a built-in category can lead to the one that took its
 * place, so take an id before such a change if the original is meant.
 */
const idOf = (name: string) => categoryIdsByName().get(name)!
const add = (name: string, parentId?: number) => createCategory({ name, parentId }).id
const rowOf = (id: number) =>
  db.prepare('SELECT category_id, type, rule_id FROM transactions WHERE id = ?').get(id)
/** The category of a row, and what the row counts as. */
const countedAs = (id: number) => {
  // The category is looked up anew on each call, because the same stored type can count
  // differently once the category has moved to another group.
  const row = getTransaction(id)!
  return [row.category_id, countedType(row, categoriesById().get(row.category_id!))]
}
const childNames = (id: number) =>
  flatCategories()
    .filter(({ parentId }) => parentId === id)
    .map(({ name }) => name)

function addRule(categoryId: number): number {
  const { lastInsertRowid } = db
    .prepare("INSERT INTO rules (rule_name, category_id) VALUES ('rule', ?)")
    .run(categoryId)
  return Number(lastInsertRowid)
}

function planFor(categoryId: number) {
  // The budget is inserted only if it is not there yet, so several categories can be planned in
  // the same month.
  db.exec("INSERT OR IGNORE INTO budgets (id, month) VALUES (1, '2026-03')")
  db.prepare('INSERT INTO budget_categories (budget_id, category_id) VALUES (1, ?)').run(categoryId)
}

test('the first category in a group that holds rows sends them to a leaf with the name of the group', () => {
  const pets = add('Pets')
  // The second row is hidden. It has to move as well, although the usage count of a category
  // leaves hidden rows out.
  const rows = [addRow({ category_id: pets }), addRow({ category_id: pets, is_deleted: 1 })]
  addRule(pets)
  add('Vet', pets)
  // Adding Vet turns Pets into a group. Its rows and its rule then need a leaf to stand on, and
  // that leaf is created as a system category.
  const leaf = leafCategoryId(pets)!
  deepEqual(childNames(pets), ['Pets', 'Vet'])
  equal(categoriesById().get(leaf)?.isSystem, true)
  for (const row of rows) deepEqual(rowOf(row), { category_id: leaf, type: 'expense', rule_id: null })
  deepEqual([categoryUsage(pets).rules, categoryUsage(leaf).rules], [0, 1])
})

test('a group without rows gets no such leaf, and a new category of its name is that leaf', () => {
  const plants = add('Plants')
  add('Cacti', plants)
  deepEqual(childNames(plants), ['Cacti'])

  const pets = add('Pets')
  const row = addRow({ category_id: pets })
  // Names are compared without regard to case, so "pets" is itself the leaf for what was filed on
  // Pets. It takes over the row, and no second leaf appears beside it.
  const leaf = add('pets', pets)
  deepEqual(childNames(pets), ['pets'])
  deepEqual(rowOf(row), { category_id: leaf, type: 'expense', rule_id: null })
})

test('a category that cannot be is refused with the reason', () => {
  const food = idOf('Food & Dining')
  // The message repeats the name as it was typed, but trimmed: " groceries " collides with the
  // built-in Groceries and is reported in lower case.
  const taken = { message: 'There is already a category called groceries there' }
  throws(() => createCategory({ name: '  ' }), { message: 'A category needs a name' })
  throws(() => createCategory({ name: ' groceries ', parentId: food }), taken)
  throws(() => add('Tea', 999_999), { message: 'That parent category does not exist' })
  throws(() => add('Tea', idOf('Groceries')), /^Error: Categories go two levels deep\. Pick a top-level/)
  // The same name is accepted here because it only has to be unique beside its siblings. Moving
  // this one into Food & Dining further down is what brings the clash back.
  const groceries = add('groceries')

  throws(() => updateCategory(999_999, {}), { message: 'That category does not exist' })
  throws(() => updateCategory(food, { name: 'Food' }), /^Error: Built-in categories keep their names/)
  throws(() => updateCategory(groceries, { name: ' ' }), { message: 'A category needs a name' })
  throws(() => updateCategory(groceries, { parentId: groceries }), /cannot be its own parent/)
  throws(() => updateCategory(groceries, { parentId: idOf('Wages') }), /Pick a top-level group/)
  // A group with children cannot move under another group, as its children would then stand on a
  // third level.
  throws(() => updateCategory(food, { parentId: idOf('Travel') }), /^Error: Move the children out first/)
  throws(() => updateCategory(groceries, { parentId: food }), taken)
  throws(() => updateCategory(groceries, { name: 'TRAVEL' }), /already a category called TRAVEL there/)
})

test('an update changes what it names and nothing else', () => {
  const { id } = createCategory({ name: 'Pets', color: '#123456', icon: 'paw' })
  const before = categoriesById().get(id)
  deepEqual(updateCategory(id, {}), before)
  // A field set to null is cleared, while a field left out stays, such as the colour. Treating the
  // category as income also changes what is derived from it: its kind, and its exclusion from
  // spending and cashflow.
  deepEqual(updateCategory(id, { name: ' Cats ', icon: null, isArchived: true, treatAsIncome: true }), {
    ...before,
    name: 'Cats',
    kind: 'income',
    icon: null,
    isArchived: true,
    treatAsIncome: true,
    excludedFromSpend: true,
    excludedFromCashflow: true,
  })
  // The name of a built-in category is fixed, but one that differs only by surrounding spaces is
  // no renaming and passes.
  equal(updateCategory(idOf('Groceries'), { name: ' Groceries ' }).name, 'Groceries')

  add('Dogs')
  const dogs = add('Dogs', idOf('Travel'))
  equal(updateCategory(dogs, { parentId: null }).parentId, null)
})

test('a category with visible rows goes only when they have a place to go', () => {
  const pets = add('Pets')
  const rows = [addRow({ category_id: pets }), addRow({ category_id: pets, is_deleted: 1 })]
  const rule = addRule(pets)
  // Both rows get a rule so that the check below can see it being cleared when they move.
  db.prepare('UPDATE transactions SET rule_id = ?').run(rule)
  db.prepare("INSERT INTO merchant_filings (merchant_key, category_id) VALUES ('vet', ?)").run(pets)
  planFor(pets)
  // The message counts 1 because only the visible row stands in the way of the deletion.
  throws(() => deleteCategory(pets), /^Error: 1 transactions use this category\. Choose where/)
  throws(() => deleteCategory(pets, { reassignTo: pets }), /^Error: Pick a different category/)
  // Here too only the visible row is counted as reassigned, though the loop below shows that the
  // hidden one moves along.
  deepEqual(deleteCategory(pets, { reassignTo: idOf('Groceries') }), {
    reassigned: 1,
    childrenPromoted: 0,
    childrenDeleted: 0,
  })
  for (const row of rows) {
    deepEqual(rowOf(row), { category_id: idOf('Groceries'), type: 'expense', rule_id: null })
  }
  // The next category gets the id of the deleted one, and must inherit nothing.
  equal(add('Boats'), pets)
  // A rule, a plan line or a merchant filing left behind under the old id would now belong to
  // Boats.
  deepEqual(categoryUsage(pets), { transactions: 0, rules: 0, budgetLines: 0, children: 0 })
  equal(db.prepare('SELECT count(*) FROM merchant_filings').pluck().get(), 0)
})

test('a category that only hidden rows use can be deleted, and leaves them without one', () => {
  const pets = add('Pets')
  const row = addRow({ category_id: pets, is_deleted: 1, type: 'transfer' })
  deleteCategory(pets)
  // Without a new category there is nothing to derive a type from, so the row keeps the one it
  // had.
  deepEqual(rowOf(row), { category_id: null, type: 'transfer', rule_id: null })
})

test('the categories of a deleted group become groups, or go with it', () => {
  const pets = add('Pets')
  const [cats, dogs] = [add('Cats', pets), add('Dogs', pets)]
  // Without deleteChildren, the children survive and move to the top level.
  deepEqual(deleteCategory(pets), { reassigned: 0, childrenPromoted: 2, childrenDeleted: 0 })
  deepEqual(
    [cats, dogs].map((id) => categoriesById().get(id)?.parentId),
    [null, null],
  )

  const plants = add('Plants')
  const cacti = add('Cacti', plants)
  const row = addRow({ category_id: cacti })
  addRule(cacti)
  planFor(cacti)
  // Cacti would be deleted together with its group, so it cannot receive the rows.
  throws(() => deleteCategory(plants, { deleteChildren: true, reassignTo: cacti }), /Pick a different/)
  const result = deleteCategory(plants, { deleteChildren: true, reassignTo: cats })
  // The count of reassigned rows covers the group's own rows only: it is 0 here, although the row
  // of Cacti moves to Cats.
  deepEqual(result, { reassigned: 0, childrenPromoted: 0, childrenDeleted: 1 })
  equal(categoriesById().has(cacti), false)
  deepEqual(rowOf(row), { category_id: cats, type: 'expense', rule_id: null })
})

test('a merged category takes its rows, rules and targets along, hidden rows too', () => {
  const pets = add('Pets')
  for (const is_deleted of [0, 1, 1]) addRow({ category_id: pets, is_deleted })
  addRule(pets)
  planFor(pets)
  throws(() => mergeCategories(pets, pets), { message: 'Pick two different categories' })
  throws(() => mergeCategories(pets, 999_999), { message: 'One of those categories does not exist' })
  throws(() => mergeCategories(idOf('Travel'), pets), /^Error: Move or delete the children first/)
  // A merge counts hidden rows as moved, which gives 3. The usage count on the next line shows the
  // visible one only.
  deepEqual(mergeCategories(pets, idOf('Groceries')), { movedTransactions: 3 })
  deepEqual(categoryUsage(idOf('Groceries')), { transactions: 1, rules: 1, budgetLines: 1, children: 0 })
  equal(categoriesById().has(pets), false)
})

test('a built-in category that was merged or deleted stays away, and its name leads to what took its place', () => {
  // The ids are taken first, since these names lead to other categories once the merges have run.
  const [parking, gaming, clothing] = ['Parking', 'Gaming', 'Clothing'].map(idOf)
  const pets = add('Pets')
  mergeCategories(parking, idOf('Ride Share'))
  // Replacements are followed along the chain: Parking went to Ride Share, which now goes to Pets,
  // so the name Parking ends at Pets.
  mergeCategories(idOf('Ride Share'), pets)
  // With no target given, the name falls back to the "Other" leaf of its group, here Other
  // Entertainment.
  deleteCategory(gaming)
  deleteCategory(clothing, { reassignTo: idOf('Home Goods') })
  // A category removed through these functions is remembered as replaced, so seeding does not
  // bring it back as it does after a plain SQL delete.
  equal(seedBuiltInCategories(db), 0)
  const places = () => ['Parking', 'Gaming', 'Clothing'].map((name) => categoriesById().get(idOf(name))?.name)
  deepEqual(places(), ['Pets', 'Other Entertainment', 'Home Goods'])

  throws(() => deleteCategory(idOf('Other')), /has to stay/)

  // One of the person's own has its name to itself.
  const own = add('Parking', idOf('Travel'))
  equal(idOf('Parking'), own)
  // The name Parking now follows its latest holder to Flights. Deleting Pets on the next line
  // therefore no longer affects it, whereas Ride Share, which led to Pets, finds nothing any more.
  deleteCategory(own, { reassignTo: idOf('Flights') })
  deleteCategory(pets)
  deepEqual(places(), ['Flights', 'Other Entertainment', 'Home Goods'])
  equal(categoryIdsByName().has('Ride Share'), false)
  equal(seedBuiltInCategories(db), 0)
  // Emptying the ledger also drops the remembered replacements, so Parking is a built-in category
  // of its own again.
  emptyLedger()
  equal(idOf('Parking') !== idOf('Flights') && categoriesById().get(idOf('Parking'))?.isSystem, true)
})

test('the targets of a merged category go to the one that stays, month by month, and the plan stays as large', () => {
  const [coffee, groceries, parking] = [idOf('Coffee Shops'), idOf('Groceries'), idOf('Parking')]
  const transport = idOf('Transportation')
  for (const [month, id, plannedAmount] of [
    ['2026-05', coffee, 40.1],
    ['2026-06', coffee, 40.1],
    ['2026-06', groceries, 300.2],
    ['2026-06', transport, 100],
  ] as const) {
    setPlanned(month, id, { plannedAmount })
  }
  // Within a month the lines are sorted by amount, which is why Transportation comes before
  // Groceries at 100 and after Parking at 440.3.
  const planned = () =>
    db
      .prepare(
        `SELECT month, category_id, planned_amount FROM budgets JOIN budget_categories ON budget_id = budgets.id
         ORDER BY month, planned_amount`,
      )
      .raw()
      .all()
  // In May only Coffee Shops has a target, which simply changes its category. In June both have
  // one, and they are added up: 40.1 + 300.2 = 340.3.
  mergeCategories(coffee, groceries)
  deepEqual(planned(), [
    ['2026-05', groceries, 40.1],
    ['2026-06', transport, 100],
    ['2026-06', groceries, 340.3],
  ])
  // This merge crosses into another group. Transportation has a June target of its own, which
  // grows by what comes in, 100 + 340.3 = 440.3. In May it has none, and none is created.
  mergeCategories(groceries, parking)
  deepEqual(planned(), [
    ['2026-05', parking, 40.1],
    ['2026-06', parking, 340.3],
    ['2026-06', transport, 440.3],
  ])
})

test('rows that change between moved, earned and spent money with their category change their type', () => {
  // The target decides first, the sign of the amount second. A transfer of +10 becomes income in
  // Other, but an expense in Shopping, where it counts as money back.
  for (const [from, to, type, amount, moved] of [
    ['Transfers', 'Shopping', 'transfer', -10, 'expense'],
    ['Transfers', 'Shopping', 'transfer', 10, 'expense'],
    ['Transfers', 'Other', 'transfer', 10, 'income'],
    ['Transfers', 'Shopping', 'expense', 10, 'expense'],
    ['Shopping', 'Transfers', 'income', 10, 'transfer'],
    ['Shopping', 'Income', 'expense', 10, 'income'],
    ['Debt Payments', 'Shopping', 'transfer', -10, 'expense'],
    [null, 'Shopping', 'income', 10, 'expense'],
    [null, 'Other', 'income', 10, 'income'],
  ] as const) {
    // Where no group is given, the source is a top-level category.
    const source = add('From here', from ? idOf(from) : undefined)
    const target = add('To there', idOf(to))
    const row = addRow({ category_id: source, type, amount })
    mergeCategories(source, target)
    deepEqual(countedAs(row), [target, moved], `${type} ${amount} to ${to}`)
    // The ledger is not emptied between cases, so the target has to go before the next turn can
    // use its name again. It still holds the row, hence the reassignment.
    deleteCategory(target, { reassignTo: idOf('Groceries') })
  }
})

test('rows stop being transfers when their category leaves Transfers for a place where it counts', () => {
  add('Savings pot', idOf('Transfers'))
  // The place alone does not settle it: a Deposit of 10 turns into income under Income but stays a
  // transfer under Housing, while a Savings pot of 10 stored as expense stays one there.
  for (const [category, group, type, amount, moved] of [
    ['Savings pot', 'Housing', 'transfer', -10, 'expense'],
    ['Savings pot', 'Housing', 'expense', 10, 'expense'],
    ['Deposit', 'Income', 'transfer', 10, 'income'],
    ['Deposit', 'Housing', 'transfer', 10, 'transfer'],
    ['Account Transfer', 'Other', 'transfer', 10, 'transfer'],
  ] as const) {
    const row = addRow({ category_id: idOf(category), type, amount })
    updateCategory(idOf(category), { parentId: idOf(group) })
    deepEqual(countedAs(row), [idOf(category), moved], `${category} to ${group}`)
    // A row filed after the move must get the same type as one that was there before it.
    equal(refiledRowType({ type, amount, account: 'Everyday' }, idOf(category)), moved, 'a new row')
    // Each case starts from Transfers, so the category goes back there for the next one.
    updateCategory(idOf(category), { parentId: idOf('Transfers') })
  }
})
