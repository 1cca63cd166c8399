/*
 * Runs worksheets about plans and account balances through runLedgerQuery and pins the totals, the
 * order of the rows and the notes that come back. Each test fills an emptied ledger with plans or
 * accounts, adds expenses where spending matters, and then varies the fields of the worksheet.
 * Cases that name no month still find the plans set for 2026-06, so worksheetOf has to default to
 * that month. The tests share one ledger and one process-wide date, which is why each starts from
 * emptyLedger.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Exclusion, Scope, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { idOf, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

// Imports are evaluated before this assignment, so the date must be read at call time. The last
// test relies on that when it changes the date between two calls.
process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

/** The total and the rows, each with its amount. */
function told(fields: Partial<Worksheet>): [total: number, rows: string] {
  const { total, rows } = runLedgerQuery(worksheetOf(fields))
  return [total, rows.map(({ label, amount }) => `${label} ${amount}`).join(', ')]
}

const category = (name: string): Scope => ({ kind: 'category', name })

test('a group with a plan of its own stands for the categories in it', () => {
  const planned = { 'Food & Dining': 500, Groceries: 300, 'Rent/Mortgage': 1000, Clothing: 50 }
  for (const [name, plannedAmount] of Object.entries(planned))
    setPlanned('2026-06', idOf(name), { plannedAmount })
  storeRow({ type: 'expense', category: 'Groceries', amount: -320 })
  storeRow({ type: 'expense', category: 'Rent/Mortgage', amount: -1000 })

  // Groceries lies inside Food & Dining, so it keeps its row but stays out of the total: 1000 +
  // 500 + 50 = 1550.
  deepEqual(told({ metric: 'planned' }), [
    ...([1550, 'Rent/Mortgage 1000, Food & Dining 500, Groceries 300, Clothing 50'] as const),
  ])
  // The 320 spent on Groceries counts against both plans: 300 - 320 = -20 and 500 - 320 = 180. The
  // total again skips the inner plan, 0 + 50 + 180 = 230, and the rows run from the least left to
  // the most.
  deepEqual(told({ metric: 'remaining' }), [
    ...([230, 'Groceries -20, Rent/Mortgage 0, Clothing 50, Food & Dining 180'] as const),
  ])
  deepEqual(told({ metric: 'remaining', scope: category('Food & Dining') }), [
    180,
    'Groceries -20, Food & Dining 180',
  ])
  deepEqual(told({ metric: 'remaining', onlyOver: true }), [-20, 'Groceries -20'])
  // The group is not among the names, so the plan for Groceries counts by itself: 300 + 50 = 350.
  deepEqual(told({ metric: 'planned', among: { kind: 'category', names: ['Groceries', 'Clothing'] } }), [
    ...([350, 'Groceries 300, Clothing 50'] as const),
  ])
  deepEqual(told({ metric: 'planned', exclude: [{ label: 'Rent', category: 'Rent/Mortgage' }] })[0], 550)
})

test('a plan for a part of what is spent is held against that part', () => {
  setPlanned('2026-06', idOf('Coffee Shops'), { plannedAmount: 40 })
  storeRow({ type: 'expense', category: 'Rent/Mortgage', amount: -1000 })
  storeRow({ type: 'expense', category: 'Coffee Shops', amount: -15 })
  // Only spending under a plan counts, 40 - 15 = 25. The rent has no plan and must not pull this
  // down by 1000.
  equal(told({ metric: 'remaining' })[0], 25)
  equal(runLedgerQuery(worksheetOf({ metric: 'planned' })).empty, false)
  equal(
    runLedgerQuery(worksheetOf({ metric: 'planned', period: { kind: 'month', month: '2026-05' } })).empty,
    true,
  )
})

test('balances add up to what is owned less what is owed', () => {
  setAccount('Checking', 'checking', 1000)
  setAccount('Joint Savings', 'savings', 50)
  setAccount('Savings', 'savings', 200)
  setAccount('Visa', 'credit', 300)
  setAccount('Car', 'loan', -5000)
  setAccount('Wallet', 'unknown', 20)
  const balance = (fields: Partial<Worksheet> = {}) => told({ metric: 'balance', ...fields })
  const without = (parts: Partial<Exclusion>) => balance({ exclude: [{ label: 'that', ...parts }] })[0]
  const account = (name: string): Scope => ({ kind: 'account', name })
  // Debt lowers the total whichever sign it was entered with: 1000 + 50 + 200 + 20 - 300 - 5000 =
  // -4030.
  equal(balance()[0], -4030)
  deepEqual(balance({ accountKind: 'cash' }), [1250, 'Checking 1000, Joint Savings 50, Savings 200'])
  deepEqual(balance({ accountKind: 'debt' }), [-5300, 'Visa 300, Car -5000'])
  deepEqual(balance({ scope: account('savings') }), [200, 'Savings 200'])
  // No account is called credit, so the word is taken as a kind of account.
  deepEqual(balance({ scope: account('credit') }), [-300, 'Visa 300'])
  deepEqual(balance({ among: { kind: 'account', names: ['Checking', 'visa'] } })[0], 700)
  equal(without({ accountKind: 'debt' }), 1270)
  equal(without({ account: 'car' }), 970)
  equal(without({ category: 'Groceries' }), -4030)
  equal(runLedgerQuery(worksheetOf({ metric: 'balance', scope: account('Nobody') })).empty, true)
})

test('a balance that nobody has renewed for long does not pass for that of today', () => {
  process.env.ORVEL_TODAY = '2026-03-02'
  setAccount('Checking', 'checking', 1000)
  // The date goes forward before the second account is entered, so only the first balance is old.
  process.env.ORVEL_TODAY = '2026-06-10'
  setAccount('Savings', 'savings', 200)
  const note = (scope: Scope = { kind: 'all' }) =>
    runLedgerQuery(worksheetOf({ metric: 'balance', scope })).note
  equal(note(), 'The balance of Checking was entered on March 2, 2026.')
  equal(note({ kind: 'account', name: 'Checking' }), 'The balance was entered on March 2, 2026.')
  equal(note({ kind: 'account', name: 'Savings' }), undefined)
})
