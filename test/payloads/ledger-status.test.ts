/*
 * Checks what `ledgerStatus` reports of a ledger: its counts, its months and the month to open on.
 * The tests share one ledger, emptied before each of them, and write rows and settings into it
 * before asking. Today is held at 20 March 2026, which decides the month an empty ledger opens on
 * and which rows still lie ahead.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../src/budget/ledger/accounts.ts'
import { moneyStyle } from '../../src/budget/money/money-style.ts'
import { rememberMonth } from '../../src/payloads/fragments.ts'
import { ledgerStatus } from '../../src/payloads/ledger-status.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

process.env.ORVEL_TODAY = '2026-03-20'
openFreshLedger()
beforeEach(emptyLedger)

test('an empty ledger opens on this month', () => {
  deepEqual(ledgerStatus(), {
    isEmpty: true,
    transactions: 0,
    firstDate: null,
    lastDate: null,
    isSample: false,
    months: [],
    newestFromBank: null,
    accounts: 0,
    needsReview: 0,
    uncategorized: 0,
    internal: 0,
    lastViewedMonth: '2026-03',
    currency: moneyStyle('US'),
  })
})

test('the counts and the months are those of the visible rows', () => {
  for (const date of ['2026-02-28', '2024-12-31', '2026-02-01', '9999-12-31']) addRow({ date })
  addRow({ date: '2025-05-05', is_internal: 1, needs_review: 1 })
  const splitRow = () => addRow({ date: '2025-05-05', is_split_parent: 1, needs_review: 1 })
  const split = splitRow()
  for (const _part of [1, 2]) addRow({ date: '2025-05-05', parent_transaction_id: split })
  // All that is left of this one is hidden.
  addRow({ date: '2025-05-05', parent_transaction_id: splitRow(), is_deleted: 1 })
  addRow({ date: '2025-06-01', is_deleted: 1, needs_review: 1 })
  setAccount('Everyday', 'checking', 10)
  setAccount('Konto', 'checking', 10)
  // An account kept in kronor leaves the count, so `accounts` is 1 of the two, and SEK turns up
  // under `otherCurrencies` instead.
  setAccountsCurrency(['Konto'], 'SEK')
  const { currency, otherCurrencies, ...counts } = ledgerStatus()
  // Split parents and deleted rows are stored but are no transactions. The six are the four dated
  // rows and the two parts of the first split; the internal row has a count of its own. Four rows
  // carry `needs_review`, yet 1 is expected.
  deepEqual(counts, {
    isEmpty: false,
    transactions: 6,
    firstDate: '2024-12-31',
    lastDate: '9999-12-31',
    isSample: false,
    months: ['9999-12', '2026-02', '2025-05', '2024-12'],
    newestFromBank: '2026-02',
    accounts: 1,
    needsReview: 1,
    uncategorized: 6,
    internal: 1,
    // What is dated ahead has not come.
    lastViewedMonth: '2026-02',
  })
  deepEqual(Object.keys(otherCurrencies ?? {}), ['SEK'])
})

test('the month looked at last is opened again while it holds rows', () => {
  for (const date of ['2026-01-10', '2026-02-10']) addRow({ date })
  rememberMonth('2026-01')
  equal(ledgerStatus().lastViewedMonth, '2026-01')
  // January 2025 holds no rows, so the remembered month gives way to February 2026, the newest
  // that has some.
  rememberMonth('2025-01')
  equal(ledgerStatus().lastViewedMonth, '2026-02')
  // The running one, which waits for its first
  rememberMonth('2026-03')
  equal(ledgerStatus().lastViewedMonth, '2026-03')
})
