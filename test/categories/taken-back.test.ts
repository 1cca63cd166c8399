/*
 * Makes a change to the ledger, takes it back and compares the rows and their totals with those
 * from before. The hook fills the ledger with the same rows for each test, and checkTakenBack runs
 * each pair of steps: read, change, open the ledger again, undo, compare. Both steps are wrapped
 * in writeAndPair.
 */
import { deepEqual, notDeepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { type LedgerRow, ledgerRows } from '../../src/budget/figures/ledger-rows.ts'
import { flowsOf } from '../../src/budget/figures/spending.ts'
import {
  type CategoryChanges,
  createCategory,
  updateCategory,
} from '../../src/budget/ledger/category-changes.ts'
import { openLedger } from '../../src/budget/ledger/ledger-file.ts'
import { writeAndPair } from '../../src/budget/ledger/paired-write.ts'
import { setTransactionsHidden } from '../../src/budget/ledger/row-operations.ts'
import { splitTransaction, unsplitTransaction } from '../../src/budget/ledger/splits.ts'
import { categorizeMany } from '../../src/categories/refiling.ts'
import { addTransaction, editTransaction } from '../../src/categories/transaction-edits.ts'
import { idOf, storeRow } from '../budget/figures/stored-rows.ts'
import { emptyLedger } from '../budget/fresh-ledger.ts'
import { temporaryFolder } from '../temporary-folder.ts'

// Whatever a person switches on and off again, each row must be what it was, also after a restart between the two.

const folder = temporaryFolder()
// The folder is kept in a constant because checkTakenBack has to open the same ledger a second
// time.
openLedger(folder)

/** Money of every sort, in a category of one's own and in a built-in one: spent, paid back, earned, moved, typed in. */
beforeEach(() => {
  emptyLedger()
  createCategory({ name: 'Workshop', parentId: idOf('Other') })
  for (const category of ['Workshop', 'Clothing']) {
    storeRow({ category, amount: -50 })
    storeRow({ category, amount: 20 })
    storeRow({ category, amount: 200, type: 'income' })
    storeRow({ category, amount: -30, type: 'transfer' })
    // These two go through addTransaction, which works out the type from amount and category,
    // while storeRow can be given a type.
    for (const amount of [70, -7]) {
      const row = { date: '2026-06-06', name: 'Flea market', amount, account: 'Cash' }
      addTransaction({ ...row, categoryId: idOf(category) })
    }
  }
})

/** How the rows count, and what they come to. */
function figures() {
  // The id is compared too, so a row that came back under a new id, or a part left over from a
  // split, would show.
  const counted = ({ id, type, category_id, is_internal }: LedgerRow) => [id, type, category_id, is_internal]
  return [ledgerRows().map(counted), flowsOf(ledgerRows())]
}

/**
 * The rows are read before the change and handed to both steps, because the undo needs the old
 * categories and the ledger no longer holds them by then.
 */
function checkTakenBack(what: string, on: (rows: readonly LedgerRow[]) => void, off: typeof on) {
  const [rows, before] = [ledgerRows(), figures()]
  writeAndPair(() => on(rows))
  // Guards the test itself: a change without any effect would be taken back trivially.
  notDeepEqual(figures(), before, what)
  // Opening the ledger again means that the undo has to work from what was stored, not from what
  // was kept in memory.
  openLedger(folder)
  writeAndPair(() => off(rows))
  deepEqual(figures(), before, what)
}

test('a category that is treated as income, left out of spending, or moved to another group', () => {
  // With one argument both categories get the same change. That also holds when off[1] is
  // undefined, as for { treatAsIncome: false }; only the moves need two different ways back.
  const change = (workshop: CategoryChanges, clothing = workshop) => {
    updateCategory(idOf('Workshop'), workshop)
    updateCategory(idOf('Clothing'), clothing)
  }
  // The groups in which the two categories stand at the start: Workshop was created under Other,
  // and Clothing belongs to Shopping.
  const home = [{ parentId: idOf('Other') }, { parentId: idOf('Shopping') }] as const
  for (const [on, off] of [
    [{ treatAsIncome: true }, [{ treatAsIncome: false }]],
    [{ excludeFromBudget: true }, [{ excludeFromBudget: false }]],
    [{ parentId: idOf('Income') }, home],
    [{ parentId: idOf('Transfers') }, home],
  ] as const) {
    checkTakenBack(
      JSON.stringify(on),
      () => change(on),
      () => change(off[0], off[1]),
    )
  }
})

test('rows that are filed as transfers or as income, hidden, or split', () => {
  // What came in under Clothing was a guess until now.
  categorizeMany(ledgerRows().map(({ id, category_id: categoryId }) => ({ id, categoryId })))
  for (const category of ['Account Transfer', 'Other Income']) {
    checkTakenBack(
      category,
      (rows) => void categorizeMany(rows.map(({ id }) => ({ id, categoryId: idOf(category) }))),
      (rows) => {
        // Goes back row by row through editTransaction, so what categorizeMany did has to be
        // undone by the other way of filing.
        for (const { id, category_id: categoryId } of rows) editTransaction(id, { categoryId })
      },
    )
  }
  const hide = (hidden: boolean) => (rows: readonly LedgerRow[]) => {
    const ids = rows.map(({ id }) => id)
    setTransactionsHidden(ids, hidden)
  }
  checkTakenBack('hidden', hide(true), hide(false))
  checkTakenBack(
    'split',
    (rows) => {
      for (const { id, amount } of rows) {
        // Parts are given without a sign: a row of -50 is split into two of 25, and one of -7 into
        // two of 3.5.
        const half = { amount: Math.abs(amount) / 2, categoryId: idOf('Parking') }
        splitTransaction(id, [half, half])
      }
    },
    (rows) => {
      // Works with the ids from before the split, so the split row has to keep its own.
      for (const { id } of rows) unsplitTransaction(id)
    },
  )
})
