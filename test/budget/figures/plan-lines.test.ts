/*
 * Checks how single plan lines, the planned income and empty budgets are stored and read back.
 * Writing a line creates the budget of its month when there is none, and a failed write must take
 * that budget away again. Amounts are rounded to the currency of the current region, both on the
 * way in and when older values are read. Clearing a line touches one month and creates nothing.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { saveGoal } from '../../../src/budget/figures/goals.ts'
import {
  budgetLines,
  budgetOfMonth,
  clearPlanned,
  createBudget,
  type PlanLineChanges,
  type PlanLineRow,
  setIncome,
  setPlanned,
} from '../../../src/budget/figures/plan-lines.ts'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf } from './stored-rows.ts'

openFreshLedger()
beforeEach(emptyLedger)

test('a line is made with its month, and changes only in what is given', () => {
  const groceries = idOf('Groceries')
  // With no changes given, the line is still stored with its defaults, such as an alert at 80 and
  // carrying switched off.
  const { id, budget_id, ...made } = setPlanned('2026-03', groceries)
  const budget = budgetOfMonth('2026-03')!
  deepEqual([budget.id, budget.name, budget.total_income], [budget_id, 'Budget - March 2026', null])
  const line = {
    category_id: groceries,
    planned_amount: 0,
    rollover_amount: 0,
    rollover_enabled: 0,
    alert_threshold: 80,
    notes: null,
  }
  deepEqual(made, line)

  // The cases build on each other, as the expected line keeps what earlier ones set. A null leaves
  // the carrying flag as it was but clears the notes, and a planned 0 is stored as a value and not
  // taken for a missing one.
  for (const [changes, stored] of [
    [
      { plannedAmount: 250, rolloverEnabled: true },
      { planned_amount: 250, rollover_enabled: 1 },
    ],
    [{ notes: 'market' }, { notes: 'market' }],
    [{ alertThreshold: 90, rolloverEnabled: null }, { alert_threshold: 90 }],
    [{ plannedAmount: 0 }, { planned_amount: 0 }],
    [{ rolloverEnabled: false }, { rollover_enabled: 0 }],
    [{ notes: null }, { notes: null }],
    [{}, {}],
  ] as [PlanLineChanges, Partial<PlanLineRow>][]) {
    Object.assign(line, stored)
    deepEqual(setPlanned('2026-03', groceries, changes), { id, budget_id, ...line })
  }
  equal(budgetLines(budget_id).length, 1)
})

test('what is planned is money that the currency has, also what earlier versions stored', () => {
  // All three amounts lie halfway between two coins and go up, with two, no and three decimals.
  for (const [region, amount, stored] of [
    ['US', 1234.565, 1234.57],
    ['JP', 1234.5, 1235],
    ['KW', 1234.5675, 1234.568],
  ] as const) {
    emptyLedger()
    setCurrentRegion(region)
    const { budget_id, planned_amount } = setPlanned('2026-03', idOf('Groceries'), { plannedAmount: amount })
    const income = setIncome('2026-03', amount).total_income
    const goal = saveGoal({ name: 'Boat', targetAmount: amount, monthlyContribution: amount })
    deepEqual([planned_amount, income, goal.target_amount, goal.monthly_contribution], Array(4).fill(stored))
    // Writing straight to the table gets round the rounding of the setter, so the next check shows
    // that reading rounds by itself.
    ledgerDb().prepare('UPDATE budget_categories SET planned_amount = ?').run(amount)
    equal(budgetLines(budget_id)[0].planned_amount, stored)
  }
})

test('a category that is not there leaves no plan behind', () => {
  // The line is refused because of its category, and the budget that would have been made for it
  // must not stay as an empty plan.
  throws(() => setPlanned('2026-03', 999_999, { plannedAmount: 5 }), /FOREIGN KEY/)
  equal(budgetOfMonth('2026-03'), null)
})

test('the planned income is a number of zero or more', () => {
  // NaN and infinity are numbers to the type checker, so they have to be refused at run time, as
  // does null, which JavaScript would compare as zero.
  for (const income of [-0.01, Number.NaN, Number.POSITIVE_INFINITY, null as never]) {
    throws(() => setIncome('2026-03', income), { message: 'Planned income must be zero or more.' })
  }
  equal(budgetOfMonth('2026-03'), null)
  equal(setIncome('2026-03', 2000.006).total_income, 2000.01)
  // March exists already, so it is returned as it is, and the 5 is ignored.
  equal(createBudget('2026-03', 5).total_income, 2000.01)
  equal(setIncome('2026-03', 0).total_income, 0)
})

test('a cleared line goes, and the others stay', () => {
  // Clearing in a month without a plan is allowed and must not create one.
  clearPlanned('2026-03', idOf('Groceries'))
  equal(budgetOfMonth('2026-03'), null)
  for (const category of ['Groceries', 'Parking']) setPlanned('2026-03', idOf(category))
  const { budget_id } = setPlanned('2026-04', idOf('Groceries'))
  clearPlanned('2026-03', idOf('Groceries'))
  deepEqual(
    budgetLines(budgetOfMonth('2026-03')!.id).map((line) => line.category_id),
    [idOf('Parking')],
  )
  // The id is that of April, whose line for the same category has to survive the clearing in
  // March.
  equal(budgetLines(budget_id).length, 1)
})
