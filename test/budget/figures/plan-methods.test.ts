/*
 * Checks how a month's budget lines get filled by a template, by a copy of another month, and from
 * averages of past spending. The tests write through the plan functions and read the result back
 * from the ledger with linesOf, so they judge what was stored and not only what was returned. The
 * tests share one ledger, which is emptied before each of them. Today is pinned to June 10th,
 * 2026, inside the month that is planned.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { budgetLines, budgetOfMonth, setIncome, setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import {
  applyTemplate,
  budgetBucket,
  copyBudget,
  seedFromHistory,
} from '../../../src/budget/figures/plan-methods.ts'
import { categoryAverages } from '../../../src/budget/figures/spending-series.ts'
import { updateCategory } from '../../../src/budget/ledger/category-changes.ts'
import { categoriesById } from '../../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { roundMoney } from '../../../src/budget/money/money-format.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

const month = '2026-06'
process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

/**
 * Category fields are spread first, so the values of the stored line win where a name is in both.
 * It needs a month that has a budget: for one without, budgetOfMonth gives null and reading its id
 * throws.
 */
const linesOf = (planMonth: string) =>
  budgetLines(budgetOfMonth(planMonth)!.id).map((line) => ({
    ...categoriesById().get(line.category_id)!,
    amount: line.planned_amount,
    carries: line.rollover_enabled === 1,
    threshold: line.alert_threshold,
  }))

/** What the three buckets were given together. */
function bucketTotals() {
  const totals = { needs: 0, wants: 0, goals: 0 }
  for (const { name, parentName, amount } of linesOf(month)) {
    const bucket = budgetBucket(name, parentName)
    // Rounding after each addition keeps binary fractions from piling up, so the totals can be
    // compared exactly.
    totals[bucket] = roundMoney(totals[bucket] + amount)
  }
  return totals
}

test('each method spreads the income its own way, to the last cent', () => {
  for (const [method, income, totals, carries, threshold] of [
    ['50_30_20', 500.01, { needs: 250.01, wants: 150, goals: 100 }, false, 80],
    ['pay_yourself_first', 500, { goals: 150, everyday: 350 }, false, 80],
    ['zero_based', 500, { goals: 0, everyday: 500 }, true, 80],
    ['envelope', 500, { goals: 0, everyday: 500 }, false, 90],
  ] as const) {
    // beforeEach runs once for the whole loop. Without this, the lines of the previous method
    // would count as planned already and be skipped.
    emptyLedger()
    const { written, skipped } = applyTemplate(month, method, income)
    const { needs, wants, goals } = bucketTotals()
    // Only 50_30_20 sets needs and wants apart. Of 500.01 it gives 250.005, 150.003 and 100.002,
    // which round to 250.01, 150 and 100 and still add up to the income.
    deepEqual(
      'needs' in totals ? { needs, wants, goals } : { goals, everyday: needs + wants },
      totals,
      method,
    )
    const lines = linesOf(month)
    deepEqual([written, skipped], [lines.length, 0])
    deepEqual(
      new Set(lines.map((line) => `${line.carries} ${line.threshold}`)),
      new Set([`${carries} ${threshold}`]),
    )
    equal(budgetOfMonth(month)?.total_income, income)
  }
})

test('the first categories take the cents that are left over, and yen stay whole', () => {
  applyTemplate(month, '50_30_20', 100)
  const needs = () =>
    linesOf(month).filter(({ name, parentName }) => budgetBucket(name, parentName) === 'needs')
  // The same order in which the cents are handed out: 28 times 1.78 is 49.84, and the 16 cents
  // left go to the first 16.
  const inOrder = needs().sort((a, b) => a.sortOrder - b.sortOrder || (a.name < b.name ? -1 : 1))
  // 5,000 cents for 28 categories.
  deepEqual(
    inOrder.map(({ amount }) => amount),
    [...Array(16).fill(1.79), ...Array(12).fill(1.78)],
  )

  emptyLedger()
  setCurrentRegion('JP')
  // Half of it is 150,000.5 yen, rounded up to 150,001; the other two shares round down, so the
  // sum is again 300,001.
  applyTemplate(month, '50_30_20', 300_001)
  deepEqual(bucketTotals(), { needs: 150_001, wants: 90_000, goals: 60_000 })
  equal(
    linesOf(month).every(({ amount }) => Number.isInteger(amount)),
    true,
  )
})

test('what is planned stays, and so does the planned income', () => {
  setIncome(month, 3000)
  setPlanned(month, idOf('Groceries'), { plannedAmount: 25 })
  setPlanned(month, idOf('Phone'), { plannedAmount: 0, rolloverEnabled: true })
  updateCategory(idOf('Parking'), { isArchived: true })
  // Only Groceries is skipped. Phone has a line, but an amount of 0 counts as unplanned, so it
  // gets an amount and also loses its rollover to the method's setting. The archived Parking gets
  // no line and is not counted.
  equal(applyTemplate(month, 'envelope', 500).skipped, 1)
  const lines = new Map(linesOf(month).map((line) => [line.name, line]))
  equal(lines.get('Groceries')?.amount, 25)
  deepEqual([lines.get('Phone')?.carries, (lines.get('Phone')?.amount ?? 0) > 0], [false, true])
  equal(lines.has('Parking'), false)
  equal(budgetOfMonth(month)?.total_income, 3000)
})

test('without an income there is nothing to spread', () => {
  deepEqual(applyTemplate(month, '50_30_20', 0), { written: 0, skipped: 0 })
  // linesOf would throw without a budget, so this also shows that the month has one, though no
  // line was written.
  deepEqual(linesOf(month), [])
})

test('a copy changes only the amounts of lines that are there', () => {
  equal(copyBudget('2026-01', month), 0)
  equal(budgetOfMonth(month), null)
  const [groceries, phone, water] = ['Groceries', 'Phone', 'Water'].map((name) => idOf(name))
  setIncome('2026-01', 3000)
  setPlanned('2026-01', groceries, { plannedAmount: 100, rolloverEnabled: true, alertThreshold: 70 })
  setPlanned('2026-01', phone, { plannedAmount: 40, rolloverEnabled: true, alertThreshold: 70 })
  setPlanned(month, groceries, { plannedAmount: 5 })
  setPlanned(month, water, { plannedAmount: 6 })
  // Groceries and Phone are counted. Groceries had a line and keeps its own rollover and
  // threshold, Phone is new and takes them from January, and Water stays because January has
  // nothing for it.
  equal(copyBudget('2026-01', month), 2)
  deepEqual(
    linesOf(month)
      .map(({ name, amount, carries, threshold }) => [name, amount, carries, threshold])
      .sort(),
    [
      ['Groceries', 100, false, 80],
      ['Phone', 40, true, 70],
      ['Water', 6, false, 80],
    ],
  )
  equal(budgetOfMonth(month)?.total_income, null)
})

test('a plan from history takes the averages of what is spending', () => {
  // These two rows make the ledger span March to May, so the sums below are divided by three.
  for (const date of ['2026-03-01', '2026-05-31']) storeRow({ date })
  storeRow({ date: '2026-05-05', category: 'Groceries', amount: -100 })
  storeRow({ date: '2026-04-05', category: 'Phone', amount: -2.9 })
  storeRow({ date: '2026-04-05', category: 'Water', amount: -3 })
  const averages = categoryAverages(3, month)
  for (const id of [idOf('Car Payment'), 999_999]) averages.set(id, { average: 50, monthsWithData: 1 })
  // Groceries comes to 33.33 and Water to exactly 1, while Phone, at 0.97, is too small for a
  // line. Car Payment is not spending and 999,999 is no category, so neither gets one.
  equal(seedFromHistory(month, averages), 2)
  deepEqual(
    linesOf(month)
      .map(({ name, amount }) => [name, amount])
      .sort(),
    [
      ['Groceries', 33.33],
      ['Water', 1],
    ],
  )
  equal(seedFromHistory('2026-05', new Map()), 0)
  equal(budgetOfMonth('2026-05'), null)
})

test('a method that fails half-way leaves nothing', () => {
  // The sixth line fails. ABORT undoes only the statement that raised it, so the five lines before
  // it and the budget itself go away only if one transaction holds them all.
  ledgerDb().exec(`CREATE TEMP TRIGGER full BEFORE INSERT ON budget_categories
    WHEN (SELECT count(*) FROM budget_categories) = 5 BEGIN SELECT raise(ABORT, 'disk full'); END`)
  try {
    throws(() => applyTemplate(month, 'envelope', 500), /disk full/)
    equal(budgetOfMonth(month), null)
  } finally {
    ledgerDb().exec('DROP TRIGGER full')
  }
})
