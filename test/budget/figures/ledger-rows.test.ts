/*
 * Checks the selections that work on ledger rows held in memory, and when those rows are read
 * anew. Rows are kept by month: a change to a month or to a category leads to new row objects,
 * while untouched months keep theirs, so several checks compare identity and not just content. The
 * ledger is opened once and emptied before each test, and rows read in one test must not survive
 * into the next.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  flowRows,
  ledgerRows,
  periodRows,
  readRowsAhead,
  rowsBetween,
  spendRows,
} from '../../../src/budget/figures/ledger-rows.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { updateCategory } from '../../../src/budget/ledger/category-changes.ts'
import { categoriesById } from '../../../src/budget/ledger/category-list.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('each selection has its own rows, oldest first', () => {
  storeRow({ name: 'last day', date: '2026-06-30' })
  // Some old ledgers hold such days.
  storeRow({ name: 'odd day', date: '2026-06-31' })
  storeRow({ name: 'first day', date: '2026-06-01' })
  storeRow({ name: 'day before', date: '2026-05-31' })
  storeRow({ name: 'day after', date: '2026-07-01' })
  storeRow({ name: 'refund', date: '2026-06-02', amount: 10 })
  storeRow({ name: 'wages', date: '2026-06-03', amount: 900, type: 'income' })
  storeRow({ name: 'moved', date: '2026-06-04', type: 'transfer' })
  storeRow({ name: 'moved to savings', date: '2026-06-05', type: 'transfer', is_internal: 1 })
  storeRow({ name: 'hidden', is_deleted: 1 })
  const parent = storeRow({ name: 'split', is_split_parent: 1 })
  storeRow({ name: 'part', date: '2026-06-06', parent_transaction_id: parent })
  storeRow({ name: 'pending', date: '2026-06-07', pending: 1 })

  const names = (select: typeof spendRows) => select('2026-06-01', '2026-06-30').map(({ name }) => name)
  // The 31st of June is found although its text sorts after the end of the range, so a plain
  // comparison with that end would lose it.
  deepEqual(names(spendRows), ['first day', 'refund', 'moved', 'part', 'pending', 'last day', 'odd day'])
  deepEqual(names(flowRows), ['first day', 'refund', 'wages', 'part', 'pending', 'last day', 'odd day'])
  deepEqual(names(periodRows), [
    'first day',
    'refund',
    'wages',
    'moved',
    'part',
    'pending',
    'last day',
    'odd day',
  ])
  // Of the four selections, this one also has the internal transfer; the hidden row and the split
  // parent are missing here as well.
  deepEqual(names(rowsBetween), [
    ...[
      'first day',
      'refund',
      'wages',
      'moved',
      'moved to savings',
      'part',
      'pending',
      'last day',
      'odd day',
    ],
  ])
})

test('rows of an account in another currency are in no selection', () => {
  const abroad = `Anna's "Konto", ?`
  storeRow({ name: 'kronor', account: abroad })
  storeRow({ name: 'euros', account: 'Madrid' })
  storeRow({ name: 'dollars' })
  const selections = [spendRows, flowRows, periodRows, rowsBetween]
  const names = () => selections.map((select) => select('2026-06-01', '2026-06-30').map(({ name }) => name))
  // The same check runs before and after the currencies are set, so rows read the first time must
  // not be handed out again.
  deepEqual(names(), Array(4).fill(['kronor', 'euros', 'dollars']))

  setAccountsCurrency([abroad], 'SEK')
  setAccountsCurrency(['Madrid'], 'EUR')
  deepEqual(names(), Array(4).fill(['dollars']))
})

test('a row has what is stored of it, its category and the name that it is shown under', () => {
  const parent = storeRow({ is_split_parent: 1 })
  const row = { merchant: 'CORNER SHOP', parent_transaction_id: parent, pending: 1 }
  // The stored merchant stays in capitals, while display holds the tidied name; the row expected
  // below needs both.
  const id = storeRow({ ...row, category: 'Groceries' })
  const groceries = idOf('Groceries')
  deepEqual(spendRows('0000-01-01', '9999-12-31'), [
    {
      ...{ id, date: '2026-06-05', amount: -10, type: 'expense', name: 'CORNER SHOP', account: 'Checking' },
      ...{ ...row, is_internal: 0, transfer_group_id: null, category_id: groceries },
      ...{ category: categoriesById().get(groceries), display: 'Corner Shop' },
    },
  ])
})

test('a month is read anew after a change of its rows or categories, and months without a row are passed over', () => {
  // More than 95,000 empty months lie between this row and the next one, too many to read one by
  // one.
  storeRow({ date: '9999-12-31', name: 'odd' })
  storeRow({ date: '2026-06-01', category: 'Groceries', name: 'first' })
  // Array.from takes the reading ahead to its end, so the rows below come from months already
  // read.
  Array.from(readRowsAhead())
  const before = ledgerRows()
  // Compared by identity: a second call returns the same row object, not an equal copy.
  equal(ledgerRows()[0], before[0])
  // This falls in a month that had no row and comes before the others, so the order must be put
  // right without reading the other months again.
  storeRow({ date: '2019-02-28', name: 'late' })
  deepEqual(
    ledgerRows().map(({ name }) => name),
    ['late', 'first', 'odd'],
  )
  // Their months have not changed.
  deepEqual(
    before.map((row) => ledgerRows().includes(row)),
    [true, true],
  )
  updateCategory(idOf('Groceries'), { excludeFromBudget: true })
  // The row taken earlier keeps its old category, and a new one carries the change, so callers
  // must fetch rows again to see it. It is now at index 1, behind the row of 2019.
  deepEqual(
    [before[0].category?.excludedFromSpend, ledgerRows()[1].category?.excludedFromSpend],
    [false, true],
  )
})
