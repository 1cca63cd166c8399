/*
 * Checks how reclassify() marks rows in the database as internal and joins two of them into a
 * transfer. The tests add rows with add(), run reclassify(), and compare its counts and the stored
 * marks, which marks() reads in the order of the ids. A group is named by the ids of its two rows,
 * the lower first in the cases here. The marks are stored, so a test that changes rows has to call
 * reclassify() again before it reads them.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import { setTransactionsHidden } from '../../../src/budget/ledger/row-operations.ts'
import { splitTransaction } from '../../../src/budget/ledger/splits.ts'
import { reclassify } from '../../../src/budget/ledger/transfers.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

type Row = [day: number, account: string, amount: number, category?: string]

function add([day, account, amount, category]: Row): number {
  const category_id = category === undefined ? null : categoryIdsByName().get(category)!
  return addRow({ date: `2026-03-${String(day).padStart(2, '0')}`, account, amount, category_id })
}

/** The marks of every row: its group, true when it is internal by itself, false when it is not internal. */
const marks = () =>
  db
    .prepare('SELECT is_internal, transfer_group_id FROM transactions ORDER BY id')
    .raw()
    .all()
    .map((row) => {
      const [isInternal, group] = row as [number, string | null]
      // The comparison binds tighter than ??, so a group wins and the flag is read only where
      // there is none.
      return group ?? isInternal === 1
    })

test('two rows pair when one left an account, the other reached another, and one of them is filed so', () => {
  const out: Row = [10, 'Checking', -500, 'Credit Card Payment']
  for (const [what, other, pairs] of [
    ['two days later', [12, 'Visa', 500], true],
    ['five days earlier', [5, 'Visa', 500], true],
    ['six days later', [16, 'Visa', 500], false],
    ['a cent more', [10, 'Visa', 500.01], true],
    ['two cents more', [10, 'Visa', 500.02], false],
    ['the same account', [10, 'Checking', 500], false],
    ['no account', [10, ' ', 500], false],
    ['the same direction', [10, 'Visa', -500], false],
    ['another currency', [10, 'Stockholm', 500], false],
  ] as [string, Row, boolean][]) {
    emptyLedger()
    setAccountsCurrency(['Stockholm'], 'SEK')
    const ids = [add(out), add(other)]
    // Without a partner the outgoing row still counts as internal, because its category alone says
    // so; the other row has no category and stays unmarked.
    deepEqual(reclassify(), pairs ? { internal: 2, paired: 2 } : { internal: 1, paired: 0 }, what)
    deepEqual(marks(), pairs ? [ids.join('_'), ids.join('_')] : [true, false], what)
  }
})

test('a payment on a loan is a move only where the account that paid says so', () => {
  setAccount('Mortgage', 'loan', 300_000)
  for (const [paid, received, expected] of [
    ['Rent/Mortgage', 'Account Transfer', [false, true]],
    ['Account Transfer', 'Account Transfer', 'pair'],
    ['Account Transfer', undefined, 'pair'],
  ] as const) {
    // Deletes the rows alone, so that the loan account set above is there for each case.
    db.exec('DELETE FROM transactions')
    const ids = [add([1, 'Checking', -1800, paid]), add([2, 'Mortgage', 1800, received])]
    reclassify()
    deepEqual(
      marks(),
      expected === 'pair' ? [ids.join('_'), ids.join('_')] : expected,
      `${paid}, ${received}`,
    )
  }
})

test('amounts of any size pair to the cent', () => {
  for (const [out, into] of [
    [-50, 49.99],
    [-49.99, 50],
    [-0.01, 0.001],
    [-1e18, 1e18],
  ]) {
    emptyLedger()
    add([1, 'A', out, 'Withdrawal'])
    add([1, 'B', into])
    equal(reclassify().paired, 2, `${out} and ${into}`)
  }
})

test('rows that no category calls a transfer stay spending and income', () => {
  add([10, 'Checking', -50])
  add([10, 'Savings', 50, 'Wages'])
  deepEqual(reclassify(), { internal: 0, paired: 0 })
})

test('a row goes with the first later one that fits and is free; a day is read in the order of the ids', () => {
  const ids = [
    add([2, 'C', 100, 'Deposit']),
    add([2, 'B', 100, 'Deposit']),
    add([1, 'A', -100, 'Withdrawal']),
    add([1, 'D', -100]),
  ]
  add([4, 'E', -100])
  // Rows are taken by date and then by id: A, D, C, B, E. A takes C, the first that fits, and D
  // takes B. E is left over because both deposits are gone, which also shows that a row without a
  // transfer category can be a half.
  deepEqual(reclassify(), { internal: 4, paired: 4 })
  const [first, second] = [`${ids[0]}_${ids[2]}`, `${ids[1]}_${ids[3]}`]
  deepEqual(marks(), [first, second, first, second, false])
})

test('of several rows that fit, one that is filed as a move goes first', () => {
  const out = add([1, 'Checking', -100, 'Credit Card Payment'])
  add([2, 'Savings', 100])
  const paid = add([3, 'Visa', 100, 'Credit Card Payment'])
  // Savings comes a day sooner, yet Visa wins because its row has a transfer category.
  deepEqual(reclassify(), { internal: 2, paired: 2 })
  deepEqual(marks(), [`${out}_${paid}`, false, `${out}_${paid}`])
})

test('a purchase as large as a transfer shortly after it stays spending', () => {
  add([1, 'Visa', -100, 'Clothing'])
  const out = add([3, 'Checking', -100, 'Account Transfer'])
  const into = add([4, 'Savings', 100, 'Account Transfer'])
  // The Visa purchase comes first and would fit the deposit on day 4, three days later. It has to
  // stand back because the deposit has a partner that is filed as a move too.
  reclassify()
  deepEqual(marks(), [false, `${out}_${into}`, `${out}_${into}`])
})

test('a refund is no half of cash taken out, but of a transfer', () => {
  // The category of the incoming 40 matters: in the test of amounts above, a Withdrawal pairs with
  // a row that has no category, while Clothing keeps it out here.
  for (const [category, paired] of [
    ['Withdrawal', 0],
    ['Account Transfer', 2],
  ] as const) {
    emptyLedger()
    add([1, 'Checking', -40, category])
    add([2, 'Visa', 40, 'Clothing'])
    equal(reclassify().paired, paired, category)
  }
})

test('an unreadable date pairs with nothing and stops nothing', () => {
  addRow({ date: '2026-03-01', account: 'A', amount: -100 })
  // '2026-03-01x' starts like a real day, so reading just its first ten characters would pair it
  // with the row above.
  for (const date of ['', '2026-03-01x', 'soon']) addRow({ date, account: 'B', amount: 100 })
  add([2, 'B', 100, 'Deposit'])
  deepEqual(reclassify(), { internal: 2, paired: 2 })
  // The literal ids hold because they start at 1 again after emptyLedger().
  deepEqual(marks(), ['1_5', false, false, false, '1_5'])
})

test('parts go with their split, and hidden rows keep their marks until they are restored', () => {
  const out = add([10, 'Checking', -100])
  const { children } = splitTransaction(out, [
    { amount: 60, categoryId: null },
    { amount: 40, categoryId: null },
  ])
  const into = add([11, 'Savings', 100, 'Deposit'])
  reclassify()
  const group = `${out}_${into}`
  deepEqual(marks(), [group, group, group, group])

  setTransactionsHidden([children[0].id, into], true)
  deepEqual(reclassify(), { internal: 0, paired: 0 })
  // Marks are in the order parent, first part, second part, deposit. The two hidden rows keep the
  // old group, while the visible parent and second part lose it, as their partner is out of play.
  deepEqual(marks(), [false, group, false, group])
  setTransactionsHidden([children[0].id, into], false)
  reclassify()
  deepEqual(marks(), [group, group, group, group])

  setTransactionsHidden([out], true)
  deepEqual(reclassify(), { internal: 1, paired: 0 })
  // Hiding the parent takes its parts along, so all three keep their marks. The deposit is alone
  // now and internal through its own category.
  deepEqual(marks(), [group, group, group, true])
})

test('a part that is filed as a move is one, though the rest of its split was spent', () => {
  const [cash, groceries] = ['Withdrawal', 'Groceries'].map((name) => categoryIdsByName().get(name)!)
  splitTransaction(add([10, 'Checking', -100, 'Withdrawal']), [
    { amount: 60, categoryId: groceries },
    { amount: 40, categoryId: cash },
  ])
  reclassify()
  // The parent was filed as a Withdrawal and still carries no mark; its parts decide.
  deepEqual(marks(), [false, false, true])
})

test('a run that changes no mark writes nothing', () => {
  add([1, 'A', -100, 'Withdrawal'])
  add([1, 'B', 100])
  reclassify()
  // SQLite counts the rows changed through this connection, including an UPDATE that stores the
  // value already there, so rewriting equal marks would show up.
  const written = () => db.prepare('SELECT total_changes()').pluck().get()
  const before = written()
  reclassify()
  equal(written(), before)
})
