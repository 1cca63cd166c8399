/*
 * Checks what the accounts table keeps as balances are entered, entered again and removed, and
 * which accounts the totals draw on. Balances come in through setAccount, currencies through
 * setAccountsCurrency, which also creates records that have no balance. Some states, such as a
 * closed account, are written with SQL on the shared ledger.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import {
  accountsWithoutBalance,
  activeBalanceAccounts,
  ledgerCurrencyAccounts,
  listAccounts,
  removeAccount,
  setAccount,
} from '../../../src/budget/ledger/accounts.ts'
import { todayIso } from '../../../src/budget/money/today.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { addRow } from './add-row.ts'

const db = openFreshLedger()
beforeEach(emptyLedger)

const names = (accounts: { name: string }[]) => accounts.map(({ name }) => name)

test('a balance entered again keeps the credit limit unless a new one is given', () => {
  setAccount('Visa', 'credit', -100, 5000)
  db.exec("UPDATE accounts SET as_of = '2020-01-01', is_active = 0")
  // No limit is passed, so 5000 stays, while the date moves from 2020 to today. The account also
  // stays inactive: a new balance does not bring it back.
  setAccount('Visa', 'credit', -250.5)
  deepEqual(listAccounts(), [
    {
      name: 'Visa',
      kind: 'credit',
      balance: -250.5,
      credit_limit: 5000,
      as_of: todayIso(),
      is_active: 0,
      has_balance: 1,
    },
  ])
  // Leaving the limit out keeps it; a limit of 0 takes it away.
  setAccount('Visa', 'credit', 0, 0)
  equal(listAccounts()[0].credit_limit, null)
})

test('only active balances in the currency of the ledger are added up', () => {
  for (const name of ['Everyday', 'Closed', 'Sparkonto', 'Old']) setAccount(name, 'checking', 100)
  setAccountsCurrency(['Sparkonto'], 'SEK')
  setAccountsCurrency(['Wallet'], 'USD')
  db.exec(
    "UPDATE accounts SET is_active = 0 WHERE name = 'Closed'; UPDATE accounts SET currency = 'usd' WHERE name = 'Old'",
  )
  deepEqual(
    listAccounts().map(({ name, currency }) => [name, currency]),
    [
      ['Closed', undefined],
      ['Everyday', undefined],
      ['Old', undefined],
      ['Sparkonto', 'SEK'],
      ['Wallet', undefined],
    ],
  )
  deepEqual(names(ledgerCurrencyAccounts()), ['Closed', 'Everyday', 'Old', 'Wallet'])
  // Closed is inactive and Wallet has a record but no balance, so four accounts shrink to two.
  deepEqual(names(activeBalanceAccounts()), ['Everyday', 'Old'])
})

test('a balance is missing for every account that visible rows name', () => {
  setAccount('Everyday', 'checking', 0)
  setAccountsCurrency(['Wallet', 'Unused'], 'USD')
  for (const account of ['Wallet', 'Everyday', 'Card', 'Card', '']) addRow({ account })
  addRow({ account: 'Hidden', is_deleted: 1 })
  // Wallet has a record without a balance, Card no record at all. A balance of 0 is still one, so
  // Everyday is not listed, and neither deleted rows nor an empty name ask for a balance.
  deepEqual(accountsWithoutBalance(), ['Card', 'Wallet'])
})

test('a removed account keeps its currency while it has rows, or its kronor would count as dollars', () => {
  for (const name of ['Sparkonto', 'Tomt', 'Everyday']) setAccount(name, 'savings', 3000, 10)
  setAccountsCurrency(['Sparkonto', 'Tomt'], 'SEK')
  addRow({ account: 'Sparkonto', is_deleted: 1 })
  addRow({ account: 'Everyday' })
  // A deleted row is enough to keep Sparkonto's record, with balance and limit cleared. Tomt has
  // no rows and Everyday is in the ledger's currency, so their records can go.
  for (const name of ['Sparkonto', 'Tomt', 'Everyday']) removeAccount(name)
  deepEqual(listAccounts(), [
    {
      name: 'Sparkonto',
      kind: 'savings',
      balance: 0,
      credit_limit: null,
      as_of: todayIso(),
      is_active: 1,
      has_balance: 0,
      currency: 'SEK',
    },
  ])
})
