/*
 * Checks how many months the cash at hand would last at the usual outflow. averageOutflow works
 * out what leaves in a month, and computeRunway divides the balances by it, or gives a reason when
 * one of the two is lacking. Today is June 3rd, so June is a month that has barely begun.
 */
import { deepEqual, equal, partialDeepStrictEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { averageOutflow, computeRunway } from '../../../src/budget/figures/runway.ts'
import { setAccountsCurrency } from '../../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-03'
openFreshLedger()
beforeEach(emptyLedger)

test('the outflow is averaged over the whole months that had any', () => {
  storeRow({ date: '2025-12-31', category: 'Groceries', amount: -9000 })
  storeRow({ date: '2026-01-01', category: 'Groceries', amount: -1000 })
  storeRow({ date: '2026-01-31', category: 'Car Payment', amount: -500 })
  storeRow({ date: '2026-02-10', category: 'Clothing', amount: -80 })
  storeRow({ date: '2026-02-11', category: 'Groceries', amount: 100 })
  storeRow({ date: '2026-03-10', category: 'Credit Card Payment', amount: -700 })
  storeRow({ date: '2026-03-10', amount: -700 })
  storeRow({ date: '2026-06-03', category: 'Groceries', amount: -500.5 })
  storeRow({ date: '2026-06-04', category: 'Groceries', amount: -9000 })
  // January has 1,000 of groceries and 500 for the car, as loans count too. In February the refund
  // outweighs the 80 spent, so it shows 0 and is left out of the average. March has only a card
  // payment and a row without a category, neither of which is outflow. The running June stays out
  // as well.
  const { avgOutflow, months, byMonth } = averageOutflow()
  deepEqual([avgOutflow, months], [1500, 1])
  deepEqual(Object.fromEntries(byMonth), { '2026-01': 1500, '2026-02': 0 })
  // Three days of June are all that there is.
  ledgerDb().exec("UPDATE transactions SET is_deleted = 1 WHERE date < '2026-06-01'")
  equal(averageOutflow().avgOutflow, 500.5)
})

test('only cash in the ledger’s currency counts, and the runway says why it cannot be measured', () => {
  storeRow({ date: '2026-05-10', category: 'Groceries', amount: -1000 })
  setAccount('Card', 'credit', 900)
  setAccount('Konto', 'savings', 5000)
  setAccountsCurrency(['Konto'], 'SEK')
  setAccountsCurrency(['Known by name only'], null)
  setAccount('Closed', 'checking', 700)
  ledgerDb().prepare("UPDATE accounts SET is_active = 0 WHERE name = 'Closed'").run()
  // Nothing here counts as cash: a card is debt, Konto is in another currency, and Closed is
  // inactive.
  const unmeasured = computeRunway()
  partialDeepStrictEqual(unmeasured, { available: false, runwayMonths: null, liquid: 0, avgOutflow: 1000 })
  equal(unmeasured.reason?.slice(0, 33), 'Add a checking or savings balance')

  setAccount('Checking', 'checking', -200.4)
  setAccount('Savings', 'savings', 2700)
  // An overdrawn account lowers the sum: 2,700 less 200.40 is 2,499.60, shown as 2,500, which
  // lasts 2.5 months at 1,000.
  deepEqual(computeRunway(), {
    available: true,
    reason: null,
    runwayMonths: 2.5,
    liquid: 2500,
    avgOutflow: 1000,
    targetMonths: 6,
    asOf: '2026-06-03',
    basis: { outflowMonths: 1 },
  })

  ledgerDb().exec('UPDATE transactions SET category_id = NULL')
  process.env.ORVEL_UI_LANG = 'ja'
  const withoutOutflow = computeRunway()
  // Set back before the assertions, so a failing one does not leave the language changed.
  process.env.ORVEL_UI_LANG = 'en'
  partialDeepStrictEqual(withoutOutflow, { available: false, runwayMonths: null, liquid: 2500 })
  equal(withoutOutflow.reason?.slice(0, 13), '支出の記録がまだ足りません')
})
