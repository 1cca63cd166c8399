/*
 * Checks the spending figures against small ledgers whose sums can be done by hand. One ledger is
 * opened for the process and emptied before each test, with today pinned to 10 June through an
 * environment variable. storeRow writes straight into the transactions table, a charge of 10 on 5
 * June unless the test says otherwise. The figures then read the table by month, or work on rows
 * fetched for a span of days.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { flowRows, type LedgerRow, periodRows } from '../../../src/budget/figures/ledger-rows.ts'
import {
  flowsOf,
  futureDatedSpend,
  monthSpend,
  pendingSpend,
  spendTotal,
  unpairedCardPayments,
} from '../../../src/budget/figures/spending.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { createCategory, updateCategory } from '../../../src/budget/ledger/category-changes.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

test('a refund lowers the spend of its own category only, and what is left of it is credit', () => {
  // Clothing ends 30 in its own favour. Taken off the total, that would leave 10.3 instead of
  // 40.3, so it is reported apart as credit. The two rows without a category show up in neither
  // figure.
  storeRow({ category: 'Clothing', amount: -50 })
  storeRow({ category: 'Clothing', amount: 80 })
  storeRow({ category: 'Groceries', amount: -20.1 })
  storeRow({ category: 'Groceries', amount: -20.2 })
  storeRow({ amount: -500 })
  storeRow({ amount: 500 })
  const rows = periodRows('2026-06-01', '2026-06-30')
  equal(spendTotal(rows), 40.3)
  equal(flowsOf(rows).refundCredit, 30)
  const isFood = ({ category }: LedgerRow) => category?.parentName === 'Food & Dining'
  deepEqual([spendTotal(rows, isFood), flowsOf(rows.filter(isFood)).refundCredit], [40.3, 0])
})

test('a month is summed by category and by group, up to today', () => {
  storeRow({ category: 'Groceries', amount: -30 })
  storeRow({ category: 'Coffee Shops', amount: -4.5 })
  // More comes back than the 4.5 charged, so the category stops at 0 instead of -5.5, and its
  // group stays at 30 instead of 24.5.
  storeRow({ category: 'Coffee Shops', amount: 10 })
  storeRow({ category: 'Other', amount: -7 })
  storeRow({ category: 'Home Goods', amount: -12, type: 'transfer' })
  // Neither this payment nor the row without a category is in the total, 30 + 0 + 7 + 12 = 49, yet
  // both are among the 7 transactions.
  storeRow({ category: 'Car Payment', amount: -300 })
  storeRow({ amount: -99 })
  storeRow({ category: 'Groceries', amount: -1000, date: '2026-06-11' })
  const { totalSpent, byCategory, byParent, transactionCount } = monthSpend('2026-06')
  equal(totalSpent, 49)
  deepEqual(
    [...byCategory],
    [
      [idOf('Groceries'), 30],
      [idOf('Coffee Shops'), 0],
      [idOf('Other'), 7],
      [idOf('Home Goods'), 12],
    ],
  )
  deepEqual(
    [...byParent],
    [
      [idOf('Food & Dining'), 30],
      [idOf('Other'), 7],
      [idOf('Shopping'), 12],
    ],
  )
  equal(transactionCount, 7)
})

test('the flows tell income, spending, debts and refunds apart', () => {
  storeRow({ category: 'Wages', amount: 2000, type: 'income' })
  storeRow({ category: 'Wages', amount: -150, type: 'income' })
  storeRow({ category: 'Groceries', amount: -60 })
  storeRow({ category: 'Clothing', amount: -50 })
  storeRow({ category: 'Clothing', amount: 80 })
  storeRow({ category: 'Car Payment', amount: -300 })
  // Left out altogether: nine rows are stored but 8 are counted, and the 400 is missing from
  // purchases.
  storeRow({ category: 'Credit Card Payment', amount: -400 })
  // Whatever a row was stored as, its category says how it counts.
  storeRow({ category: 'Home Goods', amount: -5, type: 'transfer' })
  storeRow({ amount: -1, account: 'Wallet' })
  const june = () => flowRows('2026-06-01', '2026-06-30')
  // Spend is 60 + 0 + 5, and the car payment of 300 makes it 365 of expenses. Purchases are the
  // charges before refunds, 60 + 50 + 300 + 5 + 1. Net is 1850 - 365 + 30, so refund credit counts
  // in its favour.
  deepEqual(flowsOf(june()), {
    spend: 65,
    expenses: 365,
    refundCredit: 30,
    income: 1850,
    purchases: 416,
    refunds: 80,
    rows: 8,
    net: 1515,
    beyondSpending: 300,
  })
  const ofWallet = flowsOf(june().filter((row) => row.account === 'Wallet'))
  deepEqual([ofWallet.purchases, ofWallet.spend, ofWallet.rows], [1, 0, 1])
  storeRow({ category: 'Wages', amount: -5000, type: 'income' })
  equal(flowsOf(june()).income, 0)
})

test('money that a category keeps out of spending is not earned when it comes back', () => {
  const { id } = createCategory({ name: 'Savings pot' })
  storeRow({ category: 'Savings pot', amount: -500 })
  storeRow({ category: 'Savings pot', amount: 500, type: 'income' })
  const flows = () => {
    const { income, expenses, net } = flowsOf(flowRows('2026-06-01', '2026-06-30'))
    return [income, expenses, net]
  }
  deepEqual(flows(), [500, 500, 0])
  // The change reaches rows already stored. If the charge alone dropped out, the 500 coming back
  // would look earned.
  updateCategory(id, { excludeFromBudget: true })
  deepEqual(flows(), [0, 0, 0])
})

test('rows dated after today are told apart while the month runs', () => {
  for (const date of ['2026-05-20', '2026-06-10', '2026-06-20', '2026-06-30', '2026-07-20']) {
    storeRow({ category: 'Groceries', date })
    storeRow({ date })
  }
  // The rows of 20 and 30 June are counted with and without a category, 2 + 2, but the amount
  // takes in the categorised two alone. A row of 10 June is today's, not a future one.
  deepEqual(futureDatedSpend('2026-06'), { count: 4, amount: 20 })
  for (const month of ['2026-05', '2026-07']) deepEqual(futureDatedSpend(month), { count: 0, amount: 0 })
  process.env.ORVEL_TODAY = '2026-06-30'
  deepEqual(futureDatedSpend('2026-06'), { count: 0, amount: 0 })
  // The variable outlives the test, and the next one needs 11 June to be in the future.
  process.env.ORVEL_TODAY = '2026-06-10'
})

test('pending spend is what the bank has yet to book of the charges so far', () => {
  deepEqual(pendingSpend('2026-06'), { count: 0, amount: 0 })
  storeRow({ category: 'Groceries', pending: 1 })
  storeRow({ pending: 1 })
  storeRow({ category: 'Groceries' })
  // Money coming in neither counts nor lowers the amount, which would otherwise be 6. The count of
  // 2 includes the uncategorised charge, the amount of 10 does not.
  storeRow({ category: 'Groceries', pending: 1, amount: 4 })
  storeRow({ category: 'Groceries', pending: 1, date: '2026-06-11' })
  deepEqual(pendingSpend('2026-06'), { count: 2, amount: 10 })
})

test('a card payment without its other half is counted', () => {
  setAccountsCurrency(['Abroad'], 'SEK')
  const payment = {
    category: 'Credit Card Payment',
    amount: -100.1,
    type: 'transfer',
    is_internal: 1,
  } as const
  storeRow(payment)
  storeRow({ ...payment, amount: -0.2 })
  // Each entry changes one thing about a payment that would otherwise count, so a condition that
  // is dropped shows up as a third payment.
  const others = [
    { transfer_group_id: '1_2' },
    { amount: 100 },
    { is_deleted: 1 },
    { is_split_parent: 1 },
    { parent_transaction_id: 1 },
    { account: 'Abroad' },
    { date: '2026-05-31' },
    { date: '2026-06-11' },
    { category: 'Car Payment' },
  ]
  for (const other of others) storeRow({ ...payment, ...other })
  deepEqual(unpairedCardPayments('2026-06'), { count: 2, amount: 100.3 })
  deepEqual(unpairedCardPayments('2026-04'), { count: 0, amount: 0 })
})

test('a card that lists purchases alone accounts for the payments of one payee', () => {
  const payment = { category: 'Credit Card Payment', type: 'transfer', is_internal: 1 } as const
  storeRow({ ...payment, name: 'ONE CARD', amount: -80 })
  setAccount('Card', 'credit', 0)
  storeRow({ account: 'Card', amount: -80, date: '2026-05-10' })
  deepEqual(unpairedCardPayments('2026-06'), { count: 0, amount: 0 })
  // One card without incoming money can explain one payee. With two payees it explains neither, so
  // both payments are counted, 80 + 50.
  storeRow({ ...payment, name: 'ANOTHER CARD', amount: -50 })
  deepEqual(unpairedCardPayments('2026-06'), { count: 2, amount: 130 })
  // No word tells that this is a card as well, but nothing ever came in.
  setAccount('Carte', 'unknown', 0)
  storeRow({ account: 'Carte', amount: -50 })
  deepEqual(unpairedCardPayments('2026-06'), { count: 0, amount: 0 })
  storeRow({ account: 'Carte', amount: 900, type: 'income' })
  deepEqual(unpairedCardPayments('2026-06'), { count: 2, amount: 130 })
})
