import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthInsights } from '../../../src/budget/figures/insights.ts'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, type StoredRow, storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-20'
openFreshLedger()
beforeEach(emptyLedger)

function spend(date: string, category: string | undefined, price: number, row: StoredRow = {}) {
  storeRow({ date, category, amount: -price, ...row })
}

function insightsOn(today: string, month: string) {
  process.env.ORVEL_TODAY = today
  const insights = monthInsights(month)
  process.env.ORVEL_TODAY = '2026-06-20'
  return insights
}

const titles = (month: string, today = '2026-06-20') =>
  insightsOn(today, month).alerts.map(({ title }) => title)
const bodies = (month: string, today = '2026-06-20') =>
  insightsOn(today, month).alerts.map(({ body }) => body)

test('the recap holds the month so far against the same days of the month before', () => {
  storeRow({ date: '2026-06-01', category: 'Wages', amount: 1000, type: 'income' })
  spend('2026-06-05', 'Groceries', 300)
  spend('2026-06-05', 'Car Payment', 5000)
  spend('2026-06-21', 'Groceries', 70)
  equal(monthInsights('2026-06').recap.deltaVsLastMonth, null)
  storeRow({ date: '2026-05-20', category: 'Wages', amount: 800, type: 'income' })
  spend('2026-05-20', 'Groceries', 400)
  spend('2026-05-21', 'Groceries', 900)
  // As long as the ledger begins in the middle of May, there is nothing to hold June against.
  deepEqual(
    [monthInsights('2026-06').recap.deltaVsLastMonth, monthInsights('2026-06').paceInsights],
    [null, []],
  )
  spend('2026-04-30', undefined, 5)
  spend('2026-06-19', undefined, 5)
  deepEqual(monthInsights('2026-06').recap, {
    saved: 700,
    income: 1000,
    spent: 300,
    deltaVsLastMonth: 300,
    categoriesUnder: 0,
    categoriesTotal: 0,
    headline: 'You have kept $700 so far this month.',
  })
  const { saved, headline } = monthInsights('2026-05').recap
  deepEqual([saved, headline], [-500, 'You spent $500 more than you earned this month.'])
  deepEqual(
    monthInsights('2026-06').paceInsights.map(({ id, body }) => [id, body]),
    [
      ['pace-slower', 'You spent 25% less than this time last month, keeping about $700.'],
      ['win-cat', 'Groceries is down 25% against this time last month.'],
    ],
  )
  spend('2026-06-25', undefined, 5)
  deepEqual(
    insightsOn('2026-07-01', '2026-06').paceInsights.map(({ body }) => body),
    [
      'You spent 72% less than the month before, keeping about $630.',
      'Groceries is down 72% against the month before.',
    ],
  )
})

test('a plan tells when it is nearly used, overrun or hardly touched', () => {
  const plan = (category: string, plannedAmount: number) =>
    setPlanned('2026-06', idOf(category), { plannedAmount })
  plan('Groceries', 1000)
  plan('Clothing', 20)
  plan('Parking', 100)
  plan('Doctor', 100)
  plan('Water', 0)
  plan('Transportation', 200)
  spend('2026-06-01', 'Groceries', 849)
  spend('2026-06-01', 'Parking', 55)
  deepEqual(bodies('2026-06'), [
    'You are 73% under your Transportation plan, on track to keep $145.',
    'You are 45% under your Parking plan, on track to keep $45.',
  ])
  deepEqual(bodies('2026-06', '2026-06-18'), [])
  spend('2026-06-01', 'Groceries', 1)
  spend('2026-06-01', 'Clothing', 20.5)
  deepEqual(bodies('2026-06').slice(0, 2), [
    'You have spent $21 of your $20 Clothing plan, $1 past it.',
    '85% used with $150 left this month.',
  ])
  deepEqual(bodies('2026-06', '2026-07-01').slice(1, 2), ['Ended at 85% used, $150 unspent.'])
  const { categoriesUnder, categoriesTotal } = monthInsights('2026-06').recap
  deepEqual([categoriesUnder, categoriesTotal], [4, 5])
})

test('a charge far above what its category takes stands out', () => {
  spend('2026-01-01', 'Clothing', 10)
  spend('2026-03-01', 'Clothing', 10, { amount: 10 })
  spend('2026-06-02', 'Clothing', 100, { name: 'SQ *OLD MILL OUTFITTERS' })
  spend('2026-06-02', 'Doctor', 10)
  spend('2026-06-02', 'Doctor', 500)
  for (const day of ['01', '02', '03']) spend(`2026-06-${day}`, 'Parking', 5)
  spend('2026-06-04', 'Parking', 39.99)
  for (const price of [1, 1, 1, 900]) spend('2026-06-04', 'Car Payment', price)
  for (const price of [1, 1, 1, 900]) spend('2026-06-04', undefined, price)
  deepEqual(monthInsights('2026-06').alerts, [
    {
      id: 'large-2026-06-02-100',
      tone: 'neg',
      title: 'Large charge',
      body: 'Old Mill Outfitters, $100, 2.5 times your typical Clothing charge.',
    },
  ])
})

test('what renews within ten days is announced while the month runs', () => {
  for (const month of ['2026-03', '2026-04', '2026-05']) {
    spend(`${month}-21`, undefined, 12.99, { merchant: 'SQ *MOONREEL' })
    spend(`${month}-22`, 'Phone', 45, { merchant: 'Tidewater Mobile' })
    spend(`${month}-31`.replace('04-31', '04-30'), 'Insurance', 118, { merchant: 'Firm Ground' })
    spend(`${month}-25`, 'Car Payment', 289, { merchant: 'Oxbow Auto' })
  }
  deepEqual(bodies('2026-06'), [
    'Firm Ground at $118 is expected to renew in 10 days, on Jun 30.',
    'Tidewater Mobile at $45 is expected to renew in 2 days, on Jun 22.',
    'Moonreel at $13 is expected to renew tomorrow, on Jun 21.',
  ])
  equal(titles('2026-06')[0], 'Monthly renewal')
  equal(bodies('2026-06', '2026-06-19').length, 2)
  deepEqual(bodies('2026-05'), [])
})

test('the largest merchants are gathered over their statement lines, refunds left alone', () => {
  spend('2026-06-02', 'Groceries', 30, { name: 'CORNER SHOP #12' })
  spend('2026-06-03', 'Coffee Shops', 30, { merchant: 'Corner Shop' })
  spend('2026-06-04', 'Groceries', 25, { merchant: 'Corner Shop', amount: 25 })
  spend('2026-06-05', undefined, 50, { merchant: 'Old Mill' })
  spend('2026-06-05', 'Car Payment', 300, { merchant: 'Oxbow Auto' })
  for (const merchant of ['A', 'B', 'C', 'D']) spend('2026-06-06', 'Parking', 1.1, { merchant })
  // A number names nobody, and is spent all the same.
  spend('2026-06-07', 'Parking', 1, { name: '#1204' })
  const { topMerchants, grossPurchases } = monthInsights('2026-06')
  equal(grossPurchases, 115.4)
  deepEqual(topMerchants.slice(0, 2), [
    { name: 'Corner Shop', amount: 60, txns: 2, category: 'Groceries', color: '#84cc16' },
    { name: 'Old Mill', amount: 50, txns: 1, category: 'Uncategorized', color: '#7FB6FF' },
  ])
  deepEqual(
    topMerchants.slice(2).map(({ name }) => name),
    ['A', 'B', 'C'],
  )
})
