import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { BudgetGroupLine } from '../../../../src/payloads/group-lines.ts'
import type { MonthAnalysis } from '../../../../src/payloads/month-analysis.ts'
import type { MonthOverview } from '../../../../src/payloads/month-overview.ts'
import { monthSpan, percentText } from '../../../../src/window/screens/analysis/amount-texts.ts'
import { billCandidates } from '../../../../src/window/screens/analysis/bill-candidates.ts'
import { expectedSpend } from '../../../../src/window/screens/analysis/expected-spend.ts'
import { changePercent, dailySpend, monthFacts } from '../../../../src/window/screens/analysis/month-facts.ts'
import { categoriesUnderPressure } from '../../../../src/window/screens/analysis/pressure.ts'
import { basisText, shareText } from '../../../../src/window/screens/analysis/where-it-went.ts'

test('a change needs something to be measured against', () => {
  for (const [value, base, percent] of [
    [115, 100, 15],
    [50, 200, -75],
    [99.9, 100, 0],
    [10, 0, null],
    [10, -5, null],
    [10, null, null],
  ] as const)
    equal(changePercent(value, base), percent)
})

const overviewOn = (month: string, daysRemaining: number) =>
  ({
    month,
    summary: { totals: { spent: 60, planned: 100, rollover: 0 } },
    totals: { income: 0, refundCredit: 0, expenses: 0 },
    pace: { daysRemaining, running: daysRemaining > 0, projectedSpend: 77 },
  }) as unknown as MonthOverview
const comparison = {
  // The second day brings 20 back.
  data: [10, 50, 30, 60].concat(Array(27).fill(60)).map((current, index) => ({
    ...{ day: index + 1, current, previous: 0 },
  })),
  ...{ totalCurrent: 60, totalPrevious: 0 },
}

test('a running month is shown up to today, a finished one whole', () => {
  const analysis = { cashflow: [{ month: '2026-09' }], comparison } as unknown as MonthAnalysis
  const factsWith = (daysRemaining: number) => {
    const month = '2026-09'
    return monthFacts({ month, analysis, overview: overviewOn(month, daysRemaining) })
  }
  const running = factsWith(27)
  deepEqual([running.isRunning, running.daysGone, running.days], [true, 3, 30])
  equal(running.previousName, 'last month')
  deepEqual(dailySpend(comparison, running).slice(0, 5), [10, 40, 0, 0, 0])
  const finished = factsWith(0)
  deepEqual([finished.isRunning, finished.daysGone], [false, 30])
  deepEqual(dailySpend(comparison, finished).slice(0, 5), [10, 40, 0, 30, 0])
})

test('the forecast of a month is its own, and not that of today’s month', () => {
  const months = [
    { key: '2026-08', kind: 'actual', total: 1 },
    { key: '2026-09', kind: 'current', total: 2 },
    { key: '2026-10', kind: 'forecast', total: 3 },
  ]
  const analysis = { projection: { months } } as unknown as MonthAnalysis
  for (const [month, expected] of [
    ['2026-08', 77],
    ['2026-09', 2],
    ['2026-10', 3],
    ['2027-05', 77],
  ] as const)
    equal(expectedSpend({ month, analysis, overview: overviewOn(month, 0) }), expected)
})

test('what is closest to its plan or beyond it comes first; a group counts by its categories', () => {
  const line = (id: number, planned: number, spent: number) => ({ id, planned, spent })
  const group = (categoryId: number, planned: number, spent: number, children: object[] = []) =>
    ({ categoryId, planned, spent, children }) as BudgetGroupLine
  const pressed = categoriesUnderPressure([
    group(1, 100, 300, [line(11, 100, 79), line(12, 100, 80), line(13, 0, 141)]),
    group(2, 50, 60),
    group(3, 0, 0),
    group(4, 10, 9),
  ])
  deepEqual(
    pressed.map(({ id }) => id),
    [2, 4, 12],
  )
  deepEqual(
    categoriesUnderPressure([group(5, 0, 8), group(6, 100, 79)]).map(({ id }) => id),
    [5],
  )
})

test('only what may become a bill with its next charge is a candidate', () => {
  const found = billCandidates({
    candidates: [
      { merchant: 'Gym', count: 2, amount: 60, lastDate: '' },
      { merchant: 'Market', count: 12, amount: 50, lastDate: '' },
      { merchant: 'Rent', count: 3, amount: 40, lastDate: '' },
    ],
    projection: { recurring: [{ merchant: 'Rent' }] },
  } as unknown as MonthAnalysis)
  deepEqual(
    found.map(({ merchant }) => merchant),
    ['Gym'],
  )
})

test('money came back only as far as there were refunds', () => {
  const basis = (grossPurchases: number, spent: number, refunds: number, refundCredit = 0) =>
    basisText({
      insights: { grossPurchases },
      summary: { totals: { spent } },
      totals: { refunds, refundCredit },
    } as MonthOverview)
  const refunded = 'Share of $100.00 of purchases; $24.00 came back in refunds, so spending is $76.00'
  equal(basis(100, 76, 24), refunded)
  // A purchase without a category is in no spending, and a credit is no refund of this month's.
  equal(basis(100, 76, 0), 'Share of $100.00')
  equal(basis(100, 76, 24, 10), 'Share of $100.00')
  equal(basis(0.1 + 0.2, 0.3, 5), 'Share of $0.30')
})

test('shares and spans are written short', () => {
  deepEqual([0.4, 1, 26.6].map(shareText), ['<1%', '1%', '27%'])
  deepEqual([35.4, -12].map(percentText), ['35.4%', '−12%'])
  const months = ['2026-05', '2026-06', '2026-07']
  deepEqual([months, ['2026-05'], []].map(monthSpan), ['May to Jul', 'May', ''])
})
