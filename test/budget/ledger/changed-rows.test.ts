/*
 * Compares the transfer marks and the rows kept in memory, as step-by-step updates leave them,
 * with what a full recalculation and a plain query give. Random changes do most of the work; two
 * fixed cases cover a chain of partners that shifts and the pairing at start. All tests use one
 * database, emptied at the start of each test and again for each seed.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { addDays } from '../../../src/bridge/days.ts'
import { type LedgerRow, ledgerRows } from '../../../src/budget/figures/ledger-rows.ts'
import { otherCurrencyAccounts } from '../../../src/budget/ledger/account-currencies.ts'
import { categoriesById, categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import { rememberRows } from '../../../src/budget/ledger/changed-rows.ts'
import { writeAndPair } from '../../../src/budget/ledger/paired-write.ts'
import { countedType } from '../../../src/budget/ledger/row-type.ts'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'
import { pairAtStart, reclassify } from '../../../src/budget/ledger/transfers.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'
import { randomChanges } from './random-changes.ts'

/** After a change of how rows are paired or kept, let it run for longer: SEEDS=100. */
const seeds = Number(process.env.SEEDS ?? 3)
const changesOfSeed = 150

const db = openFreshLedger()

test('after any change the marks are those of a ledger paired as a whole, and the rows are those stored', () => {
  // The seed and the number of the change are part of every failure message, so a failing run can
  // be repeated.
  for (let seed = 1; seed <= seeds; seed++) {
    emptyLedger()
    const change = randomChanges(seed)
    for (let count = 1; count <= changesOfSeed; count++) {
      const what = `seed ${seed}, change ${count}: ${change()}`
      // The marks must be read before reclassify, which pairs the whole ledger anew. Any
      // difference afterwards means that the last change left a mark that full pairing would not
      // give.
      const before = marks()
      reclassify()
      deepEqual(before, marks(), what)
      compareRows(what)
    }
  }
})

test('a change can give all rows after it another partner', () => {
  emptyLedger()
  // The rows lie four days apart and alternate between 20 leaving Checking and 20 arriving in
  // Savings, so each could pair with the row before it or the one after.
  const move = (index: number) =>
    addRow({
      date: addDays('2026-01-01', 4 * index),
      amount: index % 2 === 0 ? -20 : 20,
      account: index % 2 === 0 ? 'Checking' : 'Savings',
      category_id: categoryIdsByName().get('Account Transfer'),
    })
  writeAndPair(() => Array.from({ length: 100 }, (_, index) => move(index + 1)))
  // The ids in a mark stand in the order of text, not of numbers, so 100 comes before 99.
  deepEqual(marks().slice(-2), [
    [99, 1, '100_99'],
    [100, 1, '100_99'],
  ])
  // The new row is the earliest and takes row 1 as its partner. Row 2 then pairs with row 3, and
  // so on up to 98 with 99, which leaves row 100 alone.
  writeAndPair(() => move(0))
  deepEqual(marks().slice(-3), [
    [99, 1, '98_99'],
    [100, 1, null],
    [101, 1, '1_101'],
  ])
})

test('the stored pairs hold until the application is updated', () => {
  emptyLedger()
  addRow({ amount: -20, account: 'Checking', category_id: categoryIdsByName().get('Account Transfer') })
  pairAtStart('1.0.0')
  const forget = rememberRows()
  db.exec('UPDATE transactions SET is_internal = 0')
  forget()
  pairAtStart('1.0.0')
  deepEqual(marks(), [[1, 0, null]])
  // The same version leaves the cleared mark as it is; another version pairs again. The row is
  // then internal but has no group, as there is no second row to match.
  pairAtStart('1.0.1')
  deepEqual(marks(), [[1, 1, null]])
})

const marks = () => db.prepare('SELECT id, is_internal, transfer_group_id FROM transactions').raw().all()

function compareRows(what: string) {
  const currencies = otherCurrencyAccounts()
  // Builds the expected rows straight from the table: no deleted rows, no split parents, no
  // accounts in another currency, and the type as counted rather than as stored.
  const stored = db
    .prepare<[], TransactionRow>(
      `SELECT * FROM transactions WHERE is_deleted = 0 AND is_split_parent = 0
         AND date BETWEEN '0000-01-01' AND '9999-12-31' ORDER BY date, id`,
    )
    .all()
    .filter(({ account }) => !currencies.has(account))
    .map((row) => ({
      ...row,
      type: countedType(row, categoriesById().get(row.category_id ?? 0) ?? null),
    }))
  const told = ({
    id,
    date,
    amount,
    type,
    account,
    is_internal,
    transfer_group_id,
  }: TransactionRow | LedgerRow) => [id, date, amount, type, account, is_internal, transfer_group_id]
  const kept = ledgerRows()
  deepEqual(kept.map(told), stored.map(told), what)
  deepEqual(
    kept.map(({ category }) => category),
    stored.map(({ category_id }) => categoriesById().get(category_id ?? 0) ?? null),
    what,
  )
}
