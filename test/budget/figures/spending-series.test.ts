/*
 * Checks the series behind the spending charts: cash flow by month, the trend over a range of
 * months, the curve of one month by day, and the averages by category that a plan can start from.
 * They share two concerns, which these tests probe with small ledgers: refunds must not push a
 * category below zero, and a month known only in part must not distort an average. Today is June
 * 10th, so later rows do not count yet.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import {
  cashFlowSeries,
  categoryAverages,
  dailySpendCurve,
  spendingTrend,
} from '../../../src/budget/figures/spending-series.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

test('cash flow has one entry a month, the running one up to today', () => {
  storeRow({ date: '2026-05-02', category: 'Wages', type: 'income', amount: 1000 })
  storeRow({ date: '2026-05-31', category: 'Car Payment', amount: -300 })
  storeRow({ date: '2026-05-31', category: 'Groceries', amount: -100 })
  storeRow({ date: '2026-05-31', category: 'Clothing', amount: 30 })
  storeRow({ date: '2026-06-10', category: 'Groceries', amount: -7 })
  storeRow({ date: '2026-06-11', category: 'Groceries', amount: -50 })
  // The car payment is an expense but not spending, so May has 400 of expenses and 100 of spend.
  // The refund stays apart from both and is added to the net: 1,000 - 400 + 30 = 630.
  deepEqual(cashFlowSeries(2, '2026-06'), [
    {
      ...{ month: '2026-05', income: 1000, expenses: 400, spend: 100, refundCredit: 30, net: 630 },
      beyondSpending: 300,
    },
    {
      ...{ month: '2026-06', income: 0, expenses: 7, spend: 7, refundCredit: 0, net: -7 },
      beyondSpending: 0,
    },
  ])
  // The number of months is held between 1 and 24. Thirty months back from June 2026 therefore
  // begin in July 2024.
  equal(cashFlowSeries(0, '2026-06').length, 1)
  equal(cashFlowSeries(30, '2026-06')[0].month, '2024-07')
  equal(cashFlowSeries(30, '2026-06').length, 24)
})

test('the trend nets refunds within a month, and averages the months that the ledger knows whole', () => {
  storeRow({ date: '2026-04-20', amount: -1 })
  storeRow({ date: '2026-05-03', category: 'Groceries', amount: -864 })
  storeRow({ date: '2026-05-03', category: 'Dental', amount: -91 })
  storeRow({ date: '2026-05-04', category: 'Dental', amount: 500 })
  storeRow({ date: '2026-06-03', category: 'Groceries', amount: -10 })
  // Dental comes to -409 in May and counts as 0. Taken off the groceries, it would have left 455
  // in place of 864. April is shown as covered though its first days are unknown, but neither it
  // nor the running June enters the average.
  const trend = spendingTrend('2026-03', '2026-06')
  deepEqual(
    trend.periods.map(({ period, total, covered }) => [period, total, covered]),
    [
      ['2026-03', 0, false],
      ['2026-04', 0, true],
      ['2026-05', 864, true],
      ['2026-06', 10, true],
    ],
  )
  // The ledger begins on April 20th.
  equal(trend.averageTotal, 864)
  // May is as finished as the others, also where it is the last one shown.
  equal(spendingTrend('2026-03', '2026-05').averageTotal, 864)
})

test('a trend without months has no average, and one to the end of time ends', () => {
  const none = spendingTrend('2026-06', '2026-05')
  // The average of no months is 0, not the NaN that dividing by zero would give.
  deepEqual([none.periods, none.averageTotal], [[], 0])
  // After 9999-12 comes a year of five digits, which sorts before it as text, so a loop that
  // compares months as strings would not stop there.
  equal(spendingTrend('9999-11', '9999-12').periods.length, 2)
})

test('the daily curve falls with a refund and stays level after the last day', () => {
  storeRow({ date: '2026-03-03', category: 'Groceries', amount: -30 })
  storeRow({ date: '2026-03-05', category: 'Clothing', amount: -20 })
  storeRow({ date: '2026-03-07', category: 'Groceries', amount: 40 })
  storeRow({ date: '2026-03-31', category: 'Groceries', amount: -15 })
  storeRow({ date: '2026-02-28', category: 'Groceries', amount: -8 })
  storeRow({ date: '2026-06-10', category: 'Groceries', amount: -7 })
  storeRow({ date: '2026-06-11', category: 'Groceries', amount: -99 })
  // The refund on the 7th exceeds the groceries so far by 10. The curve falls only to the 20 for
  // clothing, and the excess is carried on: of the 15 spent on the 31st, only 5 count. A day's
  // spent does not go below 0 even where the curve falls.
  const march = dailySpendCurve('2026-03')
  const days = [2, 3, 5, 7, 27, 28, 30, 31]
  deepEqual(
    days.map((day) => march.data[day - 1]),
    [
      { day: 2, spent: 0, current: 0, previous: 0 },
      { day: 3, spent: 30, current: 30, previous: 0 },
      { day: 5, spent: 20, current: 50, previous: 0 },
      { day: 7, spent: 0, current: 20, previous: 0 },
      { day: 27, spent: 0, current: 20, previous: 0 },
      { day: 28, spent: 0, current: 20, previous: 8 },
      { day: 30, spent: 0, current: 20, previous: 8 },
      { day: 31, spent: 5, current: 25, previous: 8 },
    ],
  )
  deepEqual([march.data.length, march.totalCurrent, march.totalPrevious], [31, 25, 8])
  equal(dailySpendCurve('2026-06').totalCurrent, 7)
  storeRow({ date: '2026-04-10', category: 'Groceries', amount: -1 })
  // The ledger begins in the middle of the month before March, and May has no rows yet.
  const isComparable = (month: string) => dailySpendCurve(month).isComparable
  deepEqual(['2026-03', '2026-04', '2026-05'].map(isComparable), [false, true, false])
})

test('averages divide by the whole months before the given one', () => {
  storeRow({ date: '2026-04-05', category: 'Groceries', amount: -90 })
  storeRow({ date: '2026-03-05', category: 'Clothing', amount: -10 })
  storeRow({ date: '2026-05-05', category: 'Clothing', amount: 40 })
  storeRow({ date: '2026-05-06' })
  storeRow({ date: '2026-06-05', category: 'Parking', amount: -5 })
  storeRow({ date: '2026-02-28', category: 'Parking', amount: -12 })
  // March to May are three months: groceries 90 / 3, clothing 10 / 3. May's clothing refund adds
  // nothing to the sum, but makes May a month with data. Parking has rows only in February and
  // June, both outside.
  deepEqual(
    [...categoryAverages(3, '2026-06')],
    [
      [idOf('Clothing'), { average: 3.33, monthsWithData: 2 }],
      [idOf('Groceries'), { average: 30, monthsWithData: 1 }],
    ],
  )
  // Zero months are taken as one, which is May. It holds only the refund, so the average is 0.
  deepEqual([...categoryAverages(0, '2026-06')], [[idOf('Clothing'), { average: 0, monthsWithData: 1 }]])
  // The ledger begins on the last day of February.
  equal(categoryAverages(99, '2026-06').get(idOf('Parking')), undefined)
})

test('a plan from a young ledger has the whole rent in it', () => {
  const averageRent = (month: string) => categoryAverages(3, month).get(idOf('Rent/Mortgage'))?.average
  const payRent = (date: string) => storeRow({ date, category: 'Rent/Mortgage', amount: -1200 })
  payRent('2026-06-01')
  // The ledger has only June so far, and a plan for June does not draw on June itself.
  equal(averageRent('2026-06'), undefined)
  storeRow({ date: '2026-05-20', category: 'Groceries' })
  payRent('2026-05-21')
  // May is known by eleven days, and is all there is before June.
  deepEqual([averageRent('2026-06'), averageRent('2026-05')], [1200, 1200])
  payRent('2026-04-01')
  payRent('2026-05-01')
  // April has one rent and May now has two: 3,600 over two months. For July, the running June with
  // its one rent stays out, or the average would be 1,600.
  deepEqual([averageRent('2026-06'), averageRent('2026-07')], [1800, 1800])
})
