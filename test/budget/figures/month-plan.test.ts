/*
 * Checks the figures of one month's budget: its lines, its totals, the targets that were passed
 * and what was spent beside the plan. Each test writes plans and rows to the shared, freshly
 * emptied ledger and then reads the month back. Reading creates nothing: a month without a plan
 * gets one from a write or from the carrying step, which also works out what earlier months left.
 * A test about money carried over therefore runs that step before it reads.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { budgetMonth } from '../../../src/budget/figures/month-plan.ts'
import { carryPlans } from '../../../src/budget/figures/plan-carry.ts'
import { budgetOfMonth, setIncome, setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

// Fixes today, so that June 2026 is the running month and July is still to come, whenever the
// tests run.
process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

/**
 * Carrying is off unless a test asks for it, so in most tests the totals come from the planned
 * amounts alone.
 */
function plan(month: string, category: string, plannedAmount: number, rolloverEnabled = false) {
  setPlanned(month, idOf(category), { plannedAmount, rolloverEnabled })
}

test('an empty month has neither plan nor lines', () => {
  equal(carryPlans('2026-06'), null)
  // The spending by subcategory is keyed by category ids, so it is taken out here and checked by
  // its amounts below.
  const { subcategorySpending, ...month } = budgetMonth('2026-06')
  deepEqual(month, {
    month: '2026-06',
    budget: null,
    lines: [],
    over: [],
    unplanned: [],
    totals: {
      income: 0,
      planned: 0,
      rollover: 0,
      plan: 0,
      spent: 0,
      plannedSpent: 0,
      besidePlan: 0,
      isPartial: false,
      remaining: 0,
      percentUsed: 0,
      savingsRate: 0,
    },
    autoRollover: null,
  })
  // The set of all amounts must be exactly zero, which also fails if no subcategory is listed at
  // all, since an empty set is not the same.
  deepEqual(
    new Set(Object.values(subcategorySpending).flatMap((all) => all.map(({ spent }) => spent))),
    new Set([0]),
  )
})

test('without a plan nothing is spent beside it', () => {
  // Spending of 120 is there, yet with no plan to hold it against it must not show up as beside
  // the plan.
  storeRow({ category: 'Groceries', amount: -120 })
  equal(budgetMonth('2026-06').totals.besidePlan, 0)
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

  // Food is spent 120 + 30 = 150, and its own 300 replaces the 100 for groceries in the total, so
  // the plan is 300 + 40 = 340. Remaining is 340 - 150 = 190, used is 150 / 340 = 44.12 percent,
  // and the savings rate is (1000 - 250) / 1000. The 60 that came back for electronics lowers
  // nothing: spent stays 150 + 100. A line with a null id has no stored plan of its own.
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
    plannedSpent: 150,
    // Clothes have no plan, and are more than a tenth of what is spent.
    besidePlan: 100,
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

/** A month of a household: 2,000 in three groups. */
function live(month: string) {
  // The parts are 1,200 for rent, 3 × 200 + 60 = 660 for food and 140 for clothing. The last row
  // falls on the 30th, so February cannot be used here.
  storeRow({ date: `${month}-01`, category: 'Rent/Mortgage', amount: -1200 })
  for (const day of ['04', '14', '24'])
    storeRow({ date: `${month}-${day}`, category: 'Groceries', amount: -200 })
  storeRow({ date: `${month}-28`, category: 'Coffee Shops', amount: -60 })
  storeRow({ date: `${month}-30`, category: 'Clothing', amount: -140 })
}

test('what nobody foresaw counts against a plan, and what a plan leaves out every month does not', () => {
  // This plan comes to 2,050 against the 2,000 of a usual month, which is where the 50 left over
  // in the first case comes from.
  const whole = { 'Rent/Mortgage': 1200, 'Food & Dining': 700, Clothing: 150 }
  const flight = { category: 'Flights', amount: -900 }
  // Each case gives the months lived through, the lines planned for May, the extra rows, and then
  // what should remain and what lies beside the plan. With an earlier month to compare, the flight
  // is taken off: 50 - 900 = -850. Coffee alone leaves out 1,940 in both months, so that is
  // reported but not taken off: 80 - 60 = 20. The flight of 20 is taken off as well, 50 - 20 = 30,
  // although it is too small to be reported.
  for (const [name, months, lines, unforeseen, remaining, besidePlan] of [
    ['all is planned', ['04', '05'], whole, [], 50, 0],
    ['a flight', ['03', '04', '05'], whole, [flight], -850, 900],
    ['a flight beside too much food', ['04', '05'], { ...whole, 'Food & Dining': 600 }, [flight], -950, 900],
    // What comes once and what comes every month look alike, so each is told apart from the plan.
    ['a flight in the first month', ['05'], whole, [flight], 50, 900],
    ['the rent alone in the first month', ['05'], { 'Rent/Mortgage': 1200 }, [], 0, 800],
    [
      'a flight, and a doctor the month before',
      ['04', '05'],
      whole,
      [flight, { date: '2026-04-20', category: 'Doctor', amount: -900 }],
      -850,
      900,
    ],
    ['a little beside the plan', ['04', '05'], whole, [{ ...flight, amount: -20 }], 30, 0],
    ['coffee alone', ['04', '05'], { 'Coffee Shops': 80 }, [], 20, 1940],
    ['coffee alone in the first month', ['05'], { 'Coffee Shops': 80 }, [], 20, 1940],
    ['all but the rent', ['04', '05'], { 'Food & Dining': 700, Clothing: 100 }, [], 0, 1200],
    ['too much coffee', ['04', '05'], { 'Coffee Shops': 40 }, [], -20, 1940],
  ] as const) {
    // The hook empties the ledger before a test, not before a case, so without this the rows and
    // plans of one case would add to the next.
    emptyLedger()
    for (const month of months) live(`2026-${month}`)
    // The row is spread after the date, so the doctor keeps the day in April while the flight gets
    // May 20.
    for (const row of unforeseen) storeRow({ date: '2026-05-20', ...row })
    for (const [category, amount] of Object.entries(lines)) plan('2026-05', category, amount)
    const { totals } = budgetMonth('2026-05')
    deepEqual([totals.remaining, totals.besidePlan], [remaining, besidePlan], name)
  }
})

test('a target that was passed is named, whatever the others leave', () => {
  live('2026-05')
  plan('2026-05', 'Housing', 2000)
  plan('2026-05', 'Food & Dining', 700)
  plan('2026-05', 'Coffee Shops', 50)
  plan('2026-05', 'Clothing', 100)
  // Housing leaves 800 and food 700 - 660 = 40, yet clothing is 40 over and coffee 10 over inside
  // a group that still has money. The total of 2,800 - 2,000 = 800 hides both, so they have to be
  // named one by one.
  const { over, totals } = budgetMonth('2026-05')
  deepEqual(
    over.map(({ name, remaining }) => [name, remaining]),
    [
      ['Clothing', -40],
      ['Coffee Shops', -10],
    ],
  )
  equal(totals.remaining, 800)
})

test('no target is passed by less than the smallest coin', () => {
  setCurrentRegion('JP')
  // The yen has no smaller unit, so 0.4 over the plan is nothing that could be paid.
  storeRow({ category: 'Groceries', amount: -90_000.4 })
  plan('2026-06', 'Groceries', 90_000)
  deepEqual(budgetMonth('2026-06').over, [])
})

test('a group whose own plan is nothing leaves the total to its categories', () => {
  // A stored zero for the group must not replace its categories the way an amount does; otherwise
  // the total would be 0 and not 100 + 50.
  plan('2026-06', 'Food & Dining', 0)
  plan('2026-06', 'Groceries', 100)
  plan('2026-06', 'Coffee Shops', 50)
  equal(budgetMonth('2026-06').totals.planned, 150)
})

test('what a line could take in does not ask whether it does', () => {
  // The two flags say whether the line carries in March and whether it carries in June. Money
  // moves where both are set, but what could be taken in depends on March alone: Water could take
  // 50 and takes 0, and Parking has nothing to offer.
  for (const [category, before, now] of [
    ['Phone', true, true],
    ['Water', true, false],
    ['Parking', false, true],
  ] as const) {
    plan('2026-03', category, 50, before)
    plan('2026-06', category, 50, now)
  }
  // June was begun in the loop above, so this later line of March has no counterpart there. The
  // clothing row below brings the group into June, where it can show the 70 it could take in.
  plan('2026-03', 'Shopping', 70, true)
  storeRow({ category: 'Clothing', amount: -5 })
  // June has its plan already, so this call is here to work out the carried amounts that the lines
  // below show.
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

  // April took in the 50 that February left, so 50 + 60 - 20 = 90 reaches June, while the result
  // tells of April's own 60 and 20.
  deepEqual(carryPlans('2026-06'), { fromMonth: '2026-04', prevPlanned: 60, prevSpent: 20 })
  const { totals } = budgetMonth('2026-06')
  deepEqual([totals.planned, totals.rollover], [60, 90])
  equal(carryPlans('2026-06'), null)
  deepEqual(budgetMonth('2026-06').totals, totals)

  // July lies after the fixed today, so looking at it must not create a plan.
  equal(carryPlans('2026-07'), null)
  equal(budgetOfMonth('2026-07'), null)
})
