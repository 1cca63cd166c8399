/*
 * Checks that the habits report agrees with the functions that give its score and runway by
 * themselves, and that it stays the same when written as JSON and read again. Both tests fill one
 * shared ledger, with today fixed at June 10, 2026.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { saveGoal } from '../../src/budget/figures/goals.ts'
import { computeRunway } from '../../src/budget/figures/runway.ts'
import { cashFlowScore } from '../../src/budget/figures/score.ts'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { setAccount } from '../../src/budget/ledger/accounts.ts'
import { habits } from '../../src/payloads/habits-report.ts'
import { storeRow } from '../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

test('the report agrees with the score and the runway asked for by themselves', () => {
  // Six months get rows, June of two years among them, and the score counts five.
  for (const month of ['2025-06', '2025-07', '2025-12', '2026-01', '2026-05', '2026-06']) {
    storeRow({ date: `${month}-05`, category: 'Groceries', amount: -100 })
    storeRow({ date: `${month}-06`, category: 'Wages', type: 'income', amount: 300 })
    storeRow({ date: `${month}-30`, category: 'Clothing', amount: -40, account: 'Wallet' })
  }
  setAccount('Checking', 'checking', 1000)
  const report = habits()
  deepEqual(report.score, cashFlowScore())
  deepEqual(report.runway, computeRunway())
  equal(report.score.monthsOfData, 5)
  // Checking was given a balance above; Wallet has rows but none.
  deepEqual(report.missingBalances, ['Wallet'])
  equal('leftOut' in report, false)
})

test('the report crosses to the window as it is', () => {
  // One row on each side of July 1, 2025: only the 30 is reported as left out, while the 500 of
  // the day before is too old to count.
  storeRow({ date: '2025-07-01', amount: -30, account: 'Konto' })
  storeRow({ date: '2025-06-30', amount: -500, account: 'Konto' })
  setAccountsCurrency(['Konto'], 'SEK')
  saveGoal({ name: 'A trip', targetAmount: 100 })
  const report = habits()
  // A strict comparison, so a key holding undefined, a Date or a Map would fail here.
  deepEqual(JSON.parse(JSON.stringify(report)), report)
  deepEqual(
    report.leftOut?.map(({ currency, rows, out }) => [currency, rows, out]),
    [['SEK', 1, 30]],
  )
  deepEqual(
    report.goals.map(({ name }) => name),
    ['A trip'],
  )
})
