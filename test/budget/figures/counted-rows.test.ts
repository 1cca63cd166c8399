/*
 * Stores rows of many kinds and checks which of them the four selections return for a range of
 * dates. The selections differ in how they treat income and transfers, and agree in leaving out
 * deleted rows, split parents and accounts in another currency. All tests share one ledger, opened
 * once and emptied before each of them, so rows of one test cannot turn up in the next.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  flowRows,
  periodRows,
  periodRowsWithTransfers,
  spendRows,
} from '../../../src/budget/figures/counted-rows.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { getTransaction } from '../../../src/budget/ledger/row-operations.ts'
import { toAnalysisRow } from '../../../src/budget/ledger/transaction-row.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { storeRow } from './stored-rows.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('each selection has its own rows, oldest first', () => {
  // The rows are stored out of order, and on both sides of each end of June, so the order and the
  // inclusive ends must come from the selection.
  storeRow({ name: 'last day', date: '2026-06-30' })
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
  // A refund stays among the spending, being an expense with a positive amount, and so does a
  // transfer that is not internal; the wages do not.
  deepEqual(names(spendRows), ['first day', 'refund', 'moved', 'part', 'pending', 'last day'])
  deepEqual(names(flowRows), ['first day', 'refund', 'wages', 'part', 'pending', 'last day'])
  deepEqual(names(periodRows), ['first day', 'refund', 'wages', 'moved', 'part', 'pending', 'last day'])
  deepEqual(names(periodRowsWithTransfers), [
    ...['first day', 'refund', 'wages', 'moved', 'moved to savings', 'part', 'pending', 'last day'],
  ])
})

test('rows of an account in another currency are in no selection', () => {
  // The quotes, comma and question mark in this name would break a query or list into which it was
  // pasted without escaping.
  const abroad = `Anna's "Konto", ?`
  storeRow({ name: 'kronor', account: abroad })
  storeRow({ name: 'euros', account: 'Madrid' })
  storeRow({ name: 'dollars' })
  const selections = [spendRows, flowRows, periodRows, periodRowsWithTransfers]
  const names = () => selections.map((select) => select('2026-06-01', '2026-06-30').map(({ name }) => name))
  // Before a currency is set, the three accounts count alike; this shows that the later absence
  // comes from the currency alone.
  deepEqual(names(), Array(4).fill(['kronor', 'euros', 'dollars']))

  setAccountsCurrency([abroad], 'SEK')
  setAccountsCurrency(['Madrid'], 'EUR')
  deepEqual(names(), Array(4).fill(['dollars']))
})

test('a selected row has all that is stored of it', () => {
  const parent = storeRow({ is_split_parent: 1 })
  const id = storeRow({
    category: 'Groceries',
    merchant: 'Corner Shop',
    parent_transaction_id: parent,
    pending: 1,
  })
  // The range takes in any four-digit year, and the split parent is still missing from the result.
  deepEqual(spendRows('0000-01-01', '9999-12-31'), [toAnalysisRow(getTransaction(id)!)])
})
