/*
 * Plans months through the page's door and reads them back, with today held at 2026-06-10. Rows
 * are stored directly, while plans go through the door's own methods. What is checked is how one
 * month's plan passes into the next, and that a refused call makes no budget.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { budgetOfMonth } from '../../src/budget/figures/plan-lines.ts'
import { idOf, storeRow } from '../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { callFromPage } from './page-door.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

const groceries = () => idOf('Groceries')

test('the page plans a month, and reads it back as a plain answer', () => {
  // Every month spends the same 100, so a plan made from two months of history comes to 100.
  for (const month of ['2026-03', '2026-04', '2026-05']) {
    storeRow({ date: `${month}-05`, category: 'Groceries', amount: -100 })
  }
  equal(callFromPage('seedFromHistory', '2026-05', 2), 1)
  equal(callFromPage('setIncome', '2026-05', 2000).total_income, 2000)
  equal(callFromPage('setPlanned', '2026-05', groceries(), { rolloverEnabled: true }).planned_amount, 100)

  const { summary, groups } = callFromPage('overview', '2026-06')
  // May planned 100 and spent 100, so nothing is left to carry and June begins with the plain 100.
  deepEqual(summary.autoRollover, { fromMonth: '2026-05', prevPlanned: 100, prevSpent: 100 })
  deepEqual([summary.totals.income, summary.totals.planned, groups[0].planned], [2000, 100, 100])

  const { written, skipped } = callFromPage('applyTemplate', '2026-06', 'envelope', 2000)
  // June already holds one planned line, and one is what the template skips.
  deepEqual([written > 0, skipped, callFromPage('templates').length], [true, 1, 4])
  callFromPage('clearPlanned', '2026-06', groceries())
  equal(callFromPage('overview', '2026-06').summary.totals.planned < 2000, true)
})

test('an analysis that is asked for first holds the month against the plan that it begins with', () => {
  storeRow({ date: '2026-05-05', category: 'Groceries', amount: -40 })
  callFromPage('setPlanned', '2026-05', groceries(), { plannedAmount: 100, rolloverEnabled: true })
  const { expected, projection } = callFromPage('analysis', '2026-06')
  // May leaves 60 of its 100 unspent, so June begins with 100 + 60 = 160. The analysis must find
  // this although no overview was asked for before.
  deepEqual([expected.gap + expected.spend, projection.budgetTotal], [160, 160])
})

test('a plan is made for months alone, and of amounts that are numbers', () => {
  for (const plan of [
    () => callFromPage('setPlanned', '2026-13', groceries(), { plannedAmount: 5 }),
    () => callFromPage('setPlanned', '2026-06', groceries(), { plannedAmount: '5' as never }),
    () => callFromPage('setIncome', '2026-06', Number.NaN),
    () => callFromPage('applyTemplate', 'June', 'envelope', 5),
    () => callFromPage('overview', '2026-6'),
  ]) {
    throws(plan, Error, String(plan))
  }
  // The refused calls, reads and writes alike, have not created a budget for June.
  equal(budgetOfMonth('2026-06'), null)
})
