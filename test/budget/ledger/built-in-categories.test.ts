/*
 * Checks which built-in categories seeding restores to a ledger that has been changed. The tests
 * share one database that is not emptied between them, so their order matters: the first reads the
 * untouched list, the second leaves moved and duplicate categories behind, and the third goes on
 * from there.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { seedBuiltInCategories } from '../../../src/budget/ledger/built-in-categories.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

const db = openFreshLedger()
const named = (name: string) =>
  db
    .prepare(`
      SELECT c.id, g.name, c.is_system, c.sort_order FROM categories c LEFT JOIN categories g ON g.id = c.parent_id
      WHERE c.name = ? ORDER BY c.id
    `)
    .raw()
    .all(name) as unknown[][]

test('the categories stand in the order of the taxonomy', () => {
  deepEqual(
    ['Income', 'Other', 'Groceries', 'Other Investments'].map((name) => named(name)[0].slice(1)),
    [
      [null, 1, 1],
      [null, 1, 18],
      ['Food & Dining', 1, 19],
      ['Investments', 1, 83],
    ],
  )
})

test('a built-in category comes back when it is gone, not when it was moved', () => {
  const [food] = named('Food & Dining')[0]
  db.exec(`
    DELETE FROM categories WHERE name IN ('Groceries', 'Parking', 'Gaming');
    UPDATE categories SET parent_id = ${food} WHERE name IN ('Childcare', 'Other');
    UPDATE categories SET parent_id = NULL WHERE name = 'Flights';
    INSERT INTO categories (name, parent_id) VALUES ('Groceries', ${food});
    INSERT INTO categories (name) VALUES ('Parking');
  `)
  // The two that return are Gaming and the Parking of Transportation, as a top-level Parking does
  // not stand in for it. Groceries was added again in its own group, which is enough.
  equal(seedBuiltInCategories(db), 2)
  equal(seedBuiltInCategories(db), 0)
  deepEqual(
    ['Groceries', 'Parking', 'Gaming', 'Childcare', 'Other', 'Flights'].map((name) =>
      named(name).map((row) => row[1]),
    ),
    [
      ['Food & Dining'],
      [null, 'Transportation'],
      ['Entertainment'],
      ['Food & Dining'],
      ['Food & Dining'],
      [null],
    ],
  )
})

test('a deleted group stays away while its categories stand elsewhere', () => {
  const [food] = named('Food & Dining')[0]
  const [shopping] = named('Shopping')[0]
  // The children move out before their group goes, so each still exists elsewhere and the seed
  // leaves Shopping away.
  db.prepare('UPDATE categories SET parent_id = ? WHERE parent_id = ?').run(food, shopping)
  db.prepare('DELETE FROM categories WHERE id = ?').run(shopping)
  equal(seedBuiltInCategories(db), 0)
})
