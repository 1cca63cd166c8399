/*
 * Checks how a plan moves from month to month: a new month copies the latest plan before it, and
 * lines take in what that month left. Three steps are tested apart: beginning a month, working out
 * one month's carried amounts again, and doing so for a whole chain up to a month. The function
 * that joins them has to do all of it or nothing. Counts returned by the recalculations are the
 * lines that changed, so a second run without new rows gives 0.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  carryPlans,
  recomputeRollover,
  refreshAllRollovers,
  rollForwardBudget,
} from '../../../src/budget/figures/plan-carry.ts'
import {
  budgetLines,
  budgetOfMonth,
  createBudget,
  setIncome,
  setPlanned,
} from '../../../src/budget/figures/plan-lines.ts'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

// Sets today to June 10, 2026, which makes July a month to come; several tests depend on that
// border.
process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

function plan(month: string, category: string, plannedAmount: number, rolloverEnabled = true) {
  setPlanned(month, idOf(category), { plannedAmount, rolloverEnabled })
}

/** What a month's lines took in, by category id as text. */
function carriedInto(month: string) {
  const lines = budgetLines(budgetOfMonth(month)!.id)
  return Object.fromEntries(lines.map((line) => [String(line.category_id), line.rollover_amount]))
}

test('a month begins with the latest plan before it, however long ago that was', () => {
  // This plan is older than the one of January and must be passed over, as its 999 would show at
  // once in the amounts below.
  plan('2025-11', 'Groceries', 999)
  plan('2026-01', 'Groceries', 300)
  plan('2026-01', 'Food & Dining', 400)
  plan('2026-01', 'Parking', 50, false)
  plan('2026-01', 'Clothing', 60)
  plan('2026-01', 'Electronics', 70)
  // What is paid off is no spending, so nothing is known to be left.
  plan('2026-01', 'Car Payment', 200)
  // The second write for groceries gives other fields and leaves the 300 as it is; all of them
  // should arrive in May.
  setPlanned('2026-01', idOf('Groceries'), { alertThreshold: 90, notes: 'market' })
  setIncome('2026-01', 2000)
  storeRow({ date: '2026-01-31', category: 'Groceries', amount: -120.4 })
  storeRow({ date: '2026-01-05', category: 'Coffee Shops', amount: -10 })
  storeRow({ date: '2026-01-05', category: 'Clothing', amount: -61 })
  // More came back than was spent: the plan is left whole, and no more than that.
  storeRow({ date: '2026-01-05', category: 'Electronics', amount: -20 })
  storeRow({ date: '2026-01-06', category: 'Electronics', amount: 500 })
  // March has no plan, so its spending belongs to no month that carries and must not reduce what
  // January left.
  storeRow({ date: '2026-03-05', category: 'Groceries', amount: -1000 })

  const { budget, ...from } = rollForwardBudget('2026-05')!
  // The plan is 400 + 50 + 60 + 70 = 580: groceries are inside food, and the car payment is no
  // spending. Spent is 130.4 for food and 61 for clothing, with electronics at zero rather than
  // below it.
  deepEqual(from, { fromMonth: '2026-01', prevPlanned: 580, prevSpent: 191.4 })
  deepEqual([budget.month, budget.total_income], ['2026-05', 2000])
  // Groceries leave 300 - 120.4 = 179.6 and food 400 - 130.4 = 269.6. Parking does not carry, and
  // clothing went over by 1, which is not passed on as a debt.
  deepEqual(carriedInto('2026-05'), {
    [idOf('Groceries')]: 179.6,
    [idOf('Food & Dining')]: 269.6,
    [idOf('Parking')]: 0,
    [idOf('Clothing')]: 0,
    [idOf('Electronics')]: 70,
    [idOf('Car Payment')]: 0,
  })
  const groceries = budgetLines(budget.id).find((line) => line.category_id === idOf('Groceries'))!
  deepEqual(
    [groceries.planned_amount, groceries.rollover_enabled, groceries.alert_threshold, groceries.notes],
    [300, 1, 90, 'market'],
  )
  // The month has its plan now, and beginning it again would overwrite what was changed since.
  equal(rollForwardBudget('2026-05'), null)
})

test('who plans one thing ahead keeps the rest of the plan', () => {
  plan('2026-06', 'Groceries', 300)
  plan('2026-06', 'Clothing', 60)
  setIncome('2026-06', 2000)
  // Writing one line into a month to come first brings over the plan of June, then changes that
  // line: clothing and the income arrive untouched.
  plan('2026-07', 'Groceries', 350)
  const { id, total_income } = budgetOfMonth('2026-07')!
  deepEqual(
    [total_income, budgetLines(id).map((line) => [line.category_id, line.planned_amount])],
    [
      2000,
      [
        [idOf('Groceries'), 350],
        [idOf('Clothing'), 60],
      ],
    ],
  )
})

test('nothing is carried into a month to come, from an empty plan, or before the first one', () => {
  equal(rollForwardBudget('2026-06'), null)
  plan('2026-03', 'Groceries', 300)
  equal(rollForwardBudget('2026-07'), null)
  equal(rollForwardBudget('2026-02'), null)
  // The empty plan of April is now the latest before May, and the search does not go past it to
  // the 300 of March.
  createBudget('2026-04')
  equal(rollForwardBudget('2026-05'), null)
  for (const month of ['2026-02', '2026-05', '2026-07']) equal(budgetOfMonth(month), null)

  plan('2026-06', 'Groceries', 300)
  plan('2026-07', 'Groceries', 300)
  deepEqual([recomputeRollover('2026-07'), refreshAllRollovers('2026-07')], [0, 0])
})

test('a line whose category is gone does not keep a month from its plan', () => {
  plan('2026-03', 'Groceries', 300)
  // SQLite would refuse a line for a category that does not exist, so the check is off for this
  // one insert. Turning it on again does not test stored rows, but copying the line into May would
  // then fail.
  ledgerDb().pragma('foreign_keys = OFF')
  ledgerDb().exec('INSERT INTO budget_categories (budget_id, category_id) SELECT id, 999999 FROM budgets')
  ledgerDb().pragma('foreign_keys = ON')
  equal(rollForwardBudget('2026-05')?.prevPlanned, 300)
  deepEqual(carriedInto('2026-05'), { [idOf('Groceries')]: 300 })
})

test('money is carried only where both months carry, and never below zero', () => {
  const cases: [category: string, before: boolean, after: boolean, spent: number, carried: number][] = [
    ['Groceries', true, true, 40, 60],
    ['Parking', true, false, 40, 0],
    ['Clothing', false, true, 40, 0],
    ['Phone', true, true, 140, 0],
  ]
  // The spending is stored after both plans, so April's amounts are out of date until they are
  // worked out again.
  for (const [category, before, after, spent] of cases) {
    plan('2026-02', category, 100, before)
    plan('2026-04', category, 100, after)
    storeRow({ date: '2026-02-28', category, amount: -spent })
  }
  const setCarried = (month: string, category: string, amount: number) =>
    ledgerDb()
      .prepare('UPDATE budget_categories SET rollover_amount = ? WHERE category_id = ? AND budget_id = ?')
      .run(amount, idOf(category), budgetOfMonth(month)!.id)
  // Old amounts are put on two lines that should carry nothing, to show that a recalculation also
  // takes money away.
  setCarried('2026-04', 'Parking', 5)
  setCarried('2026-04', 'Phone', 5)
  equal(recomputeRollover('2026-02'), 0)
  // Three lines change: groceries to 60, and parking and phone from 5 to 0. Clothing was at 0 and
  // is not counted.
  equal(recomputeRollover('2026-04'), 3)
  deepEqual(carriedInto('2026-04'), Object.fromEntries(cases.map((each) => [idOf(each[0]), each[4]])))

  // A difference of less than a cent is no change, so the line is neither counted nor reported as
  // one.
  setCarried('2026-04', 'Groceries', 60.004)
  equal(recomputeRollover('2026-04'), 0)
})

test('the smallest coin of a currency is carried', () => {
  setCurrentRegion('KW')
  for (const month of ['2026-04', '2026-05']) plan(month, 'Groceries', 10)
  // The dinar has three decimals: 10 - 3.378 = 6.622, and the second row adds to the first and
  // leaves 6.62. Rounding to two places would lose the last coin.
  for (const [amount, carried] of [
    [-3.378, 6.622],
    [-0.002, 6.62],
  ]) {
    storeRow({ date: '2026-04-10', category: 'Groceries', amount })
    refreshAllRollovers('2026-05')
    deepEqual(Object.values(carriedInto('2026-05')), [carried])
  }
})

test('a late change runs through all later months', () => {
  for (const month of ['2025-12', '2026-02', '2026-03', '2026-06']) plan(month, 'Food & Dining', 100)
  storeRow({ date: '2026-02-10', category: 'Groceries', amount: -30 })
  equal(refreshAllRollovers('2026-06'), 3)
  const carried = () =>
    ['2026-02', '2026-03', '2026-06'].flatMap((month) => Object.values(carriedInto(month)))
  // Each month adds to what it took in: February gets 100, March 100 + 100 - 30 = 170, June 170 +
  // 100 = 270.
  deepEqual(carried(), [100, 170, 270])
  equal(refreshAllRollovers('2026-06'), 0)

  storeRow({ date: '2025-12-31', category: 'Coffee Shops', amount: -25.5 })
  // The 25.5 spent in December lowers February and March, and June keeps its old 270 because the
  // run stops at March.
  equal(refreshAllRollovers('2026-03'), 2)
  deepEqual(carried(), [74.5, 144.5, 270])
})

test('a month is begun whole or not at all, with all that earlier months left', () => {
  for (const month of ['2026-01', '2026-02']) plan(month, 'Groceries', 100)
  // The trigger lets a carried 100 pass and refuses more. May should end up with 200, so the
  // failure comes while the amounts are being updated, and the month that was begun must go with
  // it.
  ledgerDb().exec(`CREATE TEMP TRIGGER full BEFORE UPDATE ON budget_categories WHEN new.rollover_amount > 100
    BEGIN SELECT raise(ABORT, 'disk full'); END`)
  try {
    throws(() => carryPlans('2026-05'), /disk full/)
    equal(budgetOfMonth('2026-05'), null)
  } finally {
    // The trigger stays on the connection, so it is dropped even when a check fails; otherwise it
    // would break later tests.
    ledgerDb().exec('DROP TRIGGER full')
  }
  deepEqual(carryPlans('2026-05'), { fromMonth: '2026-02', prevPlanned: 100, prevSpent: 0 })
  deepEqual(carriedInto('2026-05'), { [idOf('Groceries')]: 200 })
})

test('what fails half-way leaves nothing, and is done whole the next time', () => {
  plan('2026-03', 'Groceries', 100)
  plan('2026-03', 'Parking', 100)
  // Two lines are to be copied and the insert of one is refused, so a copy without a transaction
  // could leave a month with half its plan.
  ledgerDb().exec(`CREATE TEMP TRIGGER full BEFORE INSERT ON budget_categories
    WHEN new.category_id = ${Math.max(idOf('Groceries'), idOf('Parking'))}
    BEGIN SELECT raise(ABORT, 'disk full'); END`)
  try {
    throws(() => rollForwardBudget('2026-05'), /disk full/)
    equal(budgetOfMonth('2026-05'), null)
  } finally {
    ledgerDb().exec('DROP TRIGGER full')
  }
  // Had a partial month stayed behind, this call would find a plan and return null instead of the
  // full 200.
  equal(rollForwardBudget('2026-05')?.prevPlanned, 200)
  equal(Object.keys(carriedInto('2026-05')).length, 2)
})
