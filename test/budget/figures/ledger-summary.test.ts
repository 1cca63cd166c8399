/*
 * Fills a fresh ledger row by row and checks what the summary makes of it. All tests share the one
 * ledger that is opened at load and emptied before each of them, so each stores what it needs. The
 * summary is read after the last row is in.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerSummary } from '../../../src/budget/figures/ledger-summary.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { storeRow } from './stored-rows.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('an empty ledger has no days', () => {
  deepEqual(ledgerSummary(), { transactions: 0, firstDate: null, lastDate: null, accounts: 0, categories: 0 })
})

test('the summary counts visible rows, known balances and the categories of spending', () => {
  setAccount('Checking', 'checking', 100)
  setAccount('Abroad', 'checking', 100)
  setAccountsCurrency(['Abroad'], 'SEK')
  setAccountsCurrency(['Cash'], null)
  // Seven of the eight rows count. The deleted one would otherwise set the first date to
  // 2020-01-01, while the row of the SEK account counts and sets the last date. The visible rows
  // name five categories, and two of them are expected.
  storeRow({ category: 'Groceries', date: '2024-02-03' })
  storeRow({ category: 'Groceries', amount: 5 })
  storeRow({ category: 'Car Payment' })
  storeRow({})
  storeRow({ category: 'Wages', type: 'income', amount: 900 })
  storeRow({ category: 'Account Transfer', type: 'transfer', is_internal: 1 })
  storeRow({ category: 'Clothing', account: 'Abroad', date: '2026-07-01' })
  storeRow({ category: 'Parking', date: '2020-01-01', is_deleted: 1 })
  deepEqual(ledgerSummary(), {
    transactions: 7,
    firstDate: '2024-02-03',
    lastDate: '2026-07-01',
    accounts: 1,
    categories: 2,
  })
})
