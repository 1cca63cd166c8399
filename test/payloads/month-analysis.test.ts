/*
 * Checks the figures worked out over several months: the money flow, the savings rate, the
 * expected cost of a month, the cash flow total, and the comparisons and projection beside them.
 * Each test writes rows and plans into one shared ledger that is emptied beforehand, then asks for
 * an analysis by its last month and, where it matters, by how many months it spans. Today is held
 * at 10 June 2026, so May is finished and June is running.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import type { ForecastMonth } from '../../src/budget/figures/forecast.ts'
import { setPlanned } from '../../src/budget/figures/plan-lines.ts'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { moneyFlowGraph } from '../../src/payloads/money-flow.ts'
import { expectedSpend, monthAnalysis } from '../../src/payloads/month-analysis.ts'
import { idOf, storeRow } from '../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

test('the flow leads to the groups and to the four largest categories of each', () => {
  const meals = ['Groceries', 'Coffee Shops', 'Fast Food', 'Restaurants & Bars', 'Other Food & Dining']
  // The five amounts run from 10.10 for groceries to 50.50 for other food, 151.50 together.
  // Groceries are the fifth and get no link, yet the link into the group still carries the full
  // 151.50, while those out of it add up to 141.40.
  for (const [index, category] of meals.entries()) storeRow({ category, amount: -10.1 * (index + 1) })
  storeRow({ category: 'Clothing', amount: -20 })
  // More came back for clothes than was spent, a net of 40 in, so neither the category nor its
  // group appears in the flow.
  storeRow({ category: 'Clothing', amount: 60 })
  storeRow({ category: 'Parking', amount: -7 })
  storeRow({ category: 'Car Payment', amount: -300 })
  const { nodes, links } = moneyFlowGraph('2026-06')
  deepEqual(nodes[0], { id: 'income', label: 'Money in', color: '#10b981' })
  // Links name their ends by id, so the labels are looked up to make the expected list readable.
  const names = new Map(nodes.map(({ id, label }) => [id, label]))
  deepEqual(
    links.map(({ source, target, value }) => [names.get(source), names.get(target), value]),
    [
      ['Money in', 'Food & Dining', 151.5],
      ['Food & Dining', 'Other Food & Dining', 50.5],
      ['Food & Dining', 'Restaurants & Bars', 40.4],
      ['Food & Dining', 'Fast Food', 30.3],
      ['Food & Dining', 'Coffee Shops', 20.2],
      ['Money in', 'Transportation', 7],
      ['Transportation', 'Parking', 7],
    ],
  )
  // Eight nodes: the income, two groups, four food categories and parking. The car payment has
  // none, as it is no spending.
  deepEqual([nodes.length, nodes[1].id], [8, `g${idOf('Food & Dining')}`])
  const empty = moneyFlowGraph('2026-05')
  deepEqual([empty.nodes.length, empty.links], [1, []])
})

test('the savings rate is that of the finished months with income', () => {
  const none = monthAnalysis('2026-06')
  deepEqual([none.savingsRate, none.leftOut], [{ rate: null, completedMonths: 0 }, undefined])
  for (const [date, income, spent] of [
    // The ledger begins too late for the month to tell anything.
    ['2026-02-12', 1000, 1],
    ['2026-03-02', 3000, 1500],
    // Between two jobs: by itself it kept -700%.
    ['2026-04-02', 100, 800],
    ['2026-05-02', 0, 70],
    ['2026-06-02', 1000, 10],
  ] as const) {
    // May gets no income row at all, which is what keeps it out of the rate.
    if (income > 0) storeRow({ date, category: 'Wages', type: 'income', amount: income })
    storeRow({ date, category: 'Groceries', amount: -spent })
  }
  // March and April count together: 3100 came in and 2300 went out, and 800 of 3100 is 25.8%.
  // February, May and the running June are left out.
  deepEqual(monthAnalysis('2026-06').savingsRate, { rate: 25.8, completedMonths: 2 })
  // Three months back from June leave April as the one finished month with income: 100 in and 800
  // out is -700%.
  deepEqual(monthAnalysis('2026-06', 3).savingsRate, { rate: -700, completedMonths: 1 })
  // What was given back and not bought in that month is kept as well.
  storeRow({ date: '2026-04-05', category: 'Clothing', amount: 50 })
  deepEqual(monthAnalysis('2026-06', 3).savingsRate, { rate: -650, completedMonths: 1 })
})

test('a month is expected to cost what its own forecast says, else what its pace comes to', () => {
  storeRow({ date: '2026-05-02', category: 'Groceries', amount: -80 })
  setPlanned('2026-05', idOf('Groceries'), { plannedAmount: 77 })
  const months = [
    { key: '2026-05', kind: 'actual', total: 1 },
    { key: '2026-06', kind: 'current', total: 2 },
    { key: '2026-07', kind: 'forecast', total: 3 },
  ] as ForecastMonth[]
  // May is over and takes the 80 from the ledger, not the 1 of the forecast handed in; against a
  // plan of 77 that is 3 too much. June and July take their forecast totals and have no plan, so
  // the gap is the whole amount. A month the forecast does not reach expects nothing.
  for (const [month, spend, gap, isOver] of [
    ['2026-05', 80, 3, true],
    ['2026-06', 2, 2, true],
    ['2026-07', 3, 3, true],
    ['2027-05', 0, 0, false],
  ] as const) {
    deepEqual(expectedSpend(month, { months }), { spend, gap, isOver }, month)
  }
})

test('what all the months come to is added up for the screen', () => {
  storeRow({ date: '2026-05-02', category: 'Wages', type: 'income', amount: 100.1 })
  storeRow({ date: '2026-06-02', category: 'Wages', type: 'income', amount: 100.2 })
  storeRow({ date: '2026-06-02', category: 'Groceries', amount: -50 })
  storeRow({ date: '2026-06-02', category: 'Clothing', amount: 7 })
  deepEqual(monthAnalysis('2026-06').cashflowTotal, {
    ...{ income: 200.3, expenses: 50, refundCredit: 7, net: 157.3 },
  })
})

test('the money out of a running month stands beside that of the same days before', () => {
  for (const date of ['2026-04-25', '2026-05-10', '2026-05-11'])
    storeRow({ date, category: 'Car Payment', amount: -300 })
  const outBefore = (month: string) => monthAnalysis(month).outBefore
  // May is finished and is held against all of April, including the 25th. June has come to its
  // 10th day, so the payment of 11 May stays out. Car payments count here although they are no
  // spending.
  deepEqual([outBefore('2026-05'), outBefore('2026-06')], [300, 300])
})

test('an analysis spans the months asked for, and looks ahead from today', () => {
  setAccountsCurrency(['Abroad'], 'SEK')
  storeRow({ account: 'Abroad', date: '2026-01-01', amount: -50 })
  storeRow({ date: '2026-04-03', category: 'Groceries', amount: -40 })
  for (const date of ['2026-03-31', '2026-04-05'])
    storeRow({ date, category: 'Account Transfer', type: 'transfer', is_internal: 1 })
  setPlanned('2026-06', idOf('Groceries'), { plannedAmount: 900 })
  const analysis = monthAnalysis('2026-04', 4)
  deepEqual(
    [analysis.cashflow, analysis.history.periods].map((months) => months.length),
    [4, 4],
  )
  equal(analysis.comparison.totalCurrent, 40)
  // The projection starts from today and not from the month analysed: its fourth month is June,
  // with June's plan.
  deepEqual([analysis.projection.months[3].key, analysis.projection.budgetTotal], ['2026-06', 900])
  // The transfer of 31 March lies within the four months but is not counted; that of April, the
  // month asked for, is.
  equal(analysis.internal, 1)
  deepEqual(
    analysis.leftOut?.map(({ currency, rows }) => [currency, rows]),
    [['SEK', 1]],
  )
  // Three months reach back to February, so the row in kronor of 1 January falls outside and
  // nothing is named as left out.
  equal(monthAnalysis('2026-04', 3).leftOut, undefined)
})
