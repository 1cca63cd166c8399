import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { budgetMonth } from '../../../src/budget/figures/month-plan.ts'
import { carryPlans } from '../../../src/budget/figures/plan-carry.ts'
import { budgetOfMonth, setIncome, setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

function plan(month: string, category: string, plannedAmount: number, rolloverEnabled = false) {
  setPlanned(month, idOf(category), { plannedAmount, rolloverEnabled })
}

test('an empty month has neither plan nor lines', () => {
  equal(carryPlans('2026-06'), null)
  const { subcategorySpending, ...month } = budgetMonth('2026-06')
  deepEqual(month, {
    month: '2026-06',
    budget: null,
    lines: [],
    totals: {
      income: 0,
      planned: 0,
      rollover: 0,
      plan: 0,
      spent: 0,
      plannedSpent: 0,
      isPartial: false,
      remaining: 0,
      percentUsed: 0,
      savingsRate: 0,
    },
    autoRollover: null,
  })
  deepEqual(
    new Set(Object.values(subcategorySpending).flatMap((all) => all.map(({ spent }) => spent))),
    new Set([0]),
  )
})

test('a group that is planned stands for its categories, and the others count by themselves', () => {
  plan('2026-06', 'Food & Dining', 300)
  plan('2026-06', 'Groceries', 100)
  plan('2026-06', 'Phone', 40)
  plan('2026-06', 'Car Payment', 200)
  setIncome('2026-06', 1000)
  storeRow({ category: 'Groceries', amount: -120 })
  storeRow({ category: 'Coffee Shops', amount: -30 })
  storeRow({ category: 'Clothing', amount: -100 })
  storeRow({ category: 'Electronics', amount: 60 })
  storeRow({ category: 'Car Payment', amount: -200 })

  const { lines, totals, subcategorySpending } = budgetMonth('2026-06')
  deepEqual(
    lines.map(({ name, planned, spent, remaining, id }) => [name, planned, spent, remaining, id === null]),
    [
      ['Food & Dining', 300, 150, 150, false],
      ['Groceries', 100, 120, -20, false],
      ['Shopping', 0, 100, -100, true],
      ['Car Payment', 200, 0, 200, false],
      ['Phone', 40, 0, 40, false],
      // Shown for the plan of its category; the group of the car payment is no spending.
      ['Bills & Utilities', 0, 0, 0, true],
    ],
  )
  deepEqual(totals, {
    income: 1000,
    // Paying off a car is no spending.
    planned: 340,
    rollover: 0,
    plan: 340,
    spent: 250,
    // Clothes have no plan, and are more than a tenth of what is spent.
    plannedSpent: 150,
    isPartial: true,
    remaining: 190,
    percentUsed: 44.12,
    savingsRate: 75,
  })
  deepEqual(
    subcategorySpending[idOf('Food & Dining')].slice(0, 2).map(({ name, spent }) => [name, spent]),
    [
      ['Groceries', 120],
      ['Coffee Shops', 30],
    ],
  )
})

test('a plan is for the whole month when nine tenths of two months lie in it', () => {
  const coverage = () => {
    const { plannedSpent, isPartial, remaining } = budgetMonth('2026-06').totals
    return [plannedSpent, isPartial, remaining]
  }
  plan('2026-06', 'Coffee Shops', 50)
  storeRow({ category: 'Rent/Mortgage', amount: -1000 })
  storeRow({ category: 'Coffee Shops', amount: -39.89 })
  deepEqual(coverage(), [39.89, true, 10.11])
  plan('2026-06', 'Rent/Mortgage', 1000)
  deepEqual(coverage(), [1039.89, false, 10.11])
  // Of 2,159.89 in both months 215.99 may lie outside.
  storeRow({ date: '2026-05-02', category: 'Rent/Mortgage', amount: -904.01 })
  storeRow({ date: '2026-05-02', category: 'Clothing', amount: -215.99 })
  deepEqual(coverage(), [1039.89, true, 10.11])
  storeRow({ date: '2026-05-02', category: 'Clothing', amount: 0.01 })
  storeRow({ date: '2026-05-02', category: 'Rent/Mortgage', amount: -0.01 })
  equal(budgetMonth('2026-06').totals.isPartial, false)
})

test('a group whose own plan is nothing leaves the total to its categories', () => {
  plan('2026-06', 'Food & Dining', 0)
  plan('2026-06', 'Groceries', 100)
  plan('2026-06', 'Coffee Shops', 50)
  equal(budgetMonth('2026-06').totals.planned, 150)
})

test('what a line could take in does not ask whether it does', () => {
  for (const [category, before, now] of [
    ['Phone', true, true],
    ['Water', true, false],
    ['Parking', false, true],
  ] as const) {
    plan('2026-03', category, 50, before)
    plan('2026-06', category, 50, now)
  }
  plan('2026-03', 'Shopping', 70, true)
  storeRow({ category: 'Clothing', amount: -5 })
  carryPlans('2026-06')
  const { lines, totals } = budgetMonth('2026-06')
  const carry = lines.map(({ name, rolloverAmount, eligibleCarry }) => [name, rolloverAmount, eligibleCarry])
  deepEqual(
    carry.filter(([, taken, possible]) => taken || possible),
    [
      ['Shopping', 0, 70],
      ['Phone', 50, 50],
      ['Water', 0, 50],
    ],
  )
  deepEqual([totals.planned, totals.rollover], [150, 50])
})

test('only the first look at a month copies a plan into it, with all that earlier months left', () => {
  plan('2026-02', 'Phone', 50, true)
  plan('2026-04', 'Phone', 60, true)
  storeRow({ date: '2026-04-05', category: 'Phone', amount: -20 })
  equal(budgetMonth('2026-06').budget, null)

  deepEqual(carryPlans('2026-06'), { fromMonth: '2026-04', prevPlanned: 60, prevSpent: 20 })
  const { totals } = budgetMonth('2026-06')
  deepEqual([totals.planned, totals.rollover], [60, 90])
  equal(carryPlans('2026-06'), null)
  deepEqual(budgetMonth('2026-06').totals, totals)

  equal(carryPlans('2026-07'), null)
  equal(budgetOfMonth('2026-07'), null)
})
