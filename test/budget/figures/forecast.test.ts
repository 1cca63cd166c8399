import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { forecastMonths, forecastSurplus } from '../../../src/budget/figures/forecast.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { type StoredRow, storeRow } from './stored-rows.ts'

process.env.ORVEL_UI_LANG = 'en'
process.env.TZ = 'Europe/Berlin'
openFreshLedger()
beforeEach(emptyLedger)

const rent = { category: 'Rent/Mortgage', merchant: 'Larkspur', amount: -1000 }
const food = { category: 'Groceries', merchant: 'Corner Shop' }
const wages = { category: 'Wages', type: 'income', merchant: 'Payroll' } as const

function forecast(today: string, planned: number | null = null) {
  return forecastMonths({
    today,
    budgetTotalFor: () => planned,
  })
}

function store(row: StoredRow, amounts: Record<string, number | undefined>) {
  for (const [date, amount] of Object.entries(amounts)) storeRow({ ...row, date, ...(amount && { amount }) })
}

const onDays = (...days: string[]) => Object.fromEntries(days.map((day) => [day, undefined]))

test('a month ends at what is spent, what is due and the rest of a typical month', () => {
  store(rent, onDays('2026-03-05', '2026-04-05', '2026-05-05', '2026-06-05'))
  store(food, { '2026-03-20': -300, '2026-04-11': -150, '2026-05-02': -240, '2026-06-08': -90.4 })
  store({ ...food, category: 'Clothing' }, { '2026-05-03': -20, '2026-05-04': 50 })
  storeRow({ date: '2026-06-11', category: 'Groceries', amount: -999 })
  storeRow({ category: 'Gym & Fitness', merchant: 'Ironwood', amount: -30.25, date: '2026-06-10' })
  store(
    { category: 'Gym & Fitness', merchant: 'Ironwood', amount: -30.25 },
    onDays('2026-04-11', '2026-05-11'),
  )
  store(wages, { '2026-05-01': 1800, '2026-06-01': 2000 })

  const { months, upcoming, recurring, ...rest } = forecast('2026-06-10')
  deepEqual(
    months.map((month) => [month.label, month.kind, month.total, month.bills, month.flex]),
    [
      ['Mar', 'actual', 1300, null, null],
      ['Apr', 'actual', 1180, null, null],
      // The refund of the clothes is more than they cost: it lowers nothing else.
      ['May', 'actual', 1270, null, null],
      // 2 of 3 parts of the month are left of 210 in a typical one.
      ['Jun', 'current', 1261, 0, 140],
      ['Jul', 'forecast', 1240, 1030, 210],
      ['Aug', 'forecast', 1240, 1030, 210],
      ['Sep', 'forecast', 1240, 1030, 210],
    ],
  )
  deepEqual(
    upcoming.map(({ date, merchant, amount }) => [date, merchant, amount]),
    [
      ['2026-07-05', 'Larkspur', 1000],
      ['2026-07-10', 'Ironwood', 30.25],
    ],
  )
  deepEqual(
    recurring.map(({ key, cadence, occurrences, firstDate }) => [key, cadence, occurrences, firstDate]),
    [
      ['larkspur', 'Monthly', 4, '2026-03-05'],
      ['ironwood', 'Monthly', 3, '2026-04-11'],
    ],
  )
  deepEqual(rest, {
    method:
      'Bills we have detected (2 recurring, dated below) plus your typical flexible spending, the median of the last three months with those bills taken out.',
    budgetTotal: null,
    avgIncome: 1900,
    billsMonthly: 1030,
    flexMonthly: 210,
    action: {
      tone: 'pos',
      text: 'Upcoming months project about $660 a month of headroom under your typical income.',
    },
    incomeMonths: 2,
    spendMonths: 4,
    surplus: {
      monthlySurplus: 660,
      avgIncome: 1900,
      forecastAvgSpend: 1240,
      savingsRate: 0.347,
      meaningful: true,
    },
  })
})

test('a long month has its rent once and its half-monthly bill twice', () => {
  store(rent, onDays('2026-04-01', '2026-05-01', '2026-06-01', '2026-07-01'))
  const cleaner = { category: 'Other Services', merchant: 'Mara', amount: -60 }
  store(cleaner, onDays('2026-05-01', '2026-05-15', '2026-06-01', '2026-06-15', '2026-07-01', '2026-07-15'))
  const billsOf = (today: string) => forecast(today).months.map(({ bills }) => bills)
  // The dates stay: the rent of the 1st of August is expected on the 31st of July.
  equal(forecast('2026-07-20').upcoming[0].date, '2026-07-30')
  equal(forecast('2026-07-20').upcoming[1].date, '2026-07-31')
  deepEqual(billsOf('2026-07-20').slice(3), [0, 1120, 1120, 1120])
  deepEqual(billsOf('2026-07-10').slice(3, 5), [60, 1120])
})

test('February has its rent too, although 30 days can pass over it', () => {
  const billsOf = (today: string) => forecast(today).months.map(({ bills }) => bills)
  store(rent, onDays('2025-09-01', '2025-10-01', '2025-11-01'))
  // The last month of the forecast is a February.
  deepEqual(billsOf('2025-11-10').slice(3), [0, 1000, 1000, 1000])
  store(rent, onDays('2025-12-01'))
  deepEqual(billsOf('2025-12-10').slice(3), [0, 1000, 1000, 1000])
  emptyLedger()
  store(rent, onDays('2025-11-30', '2025-12-31', '2026-01-31'))
  deepEqual(billsOf('2026-02-10').slice(3), [1000, 1000, 1000, 1000])
})

test('a bill that is due today is still to come, and one long overdue is none', () => {
  store(rent, onDays('2026-03-12', '2026-04-11', '2026-05-11'))
  deepEqual(
    ['2026-06-10', '2026-06-20', '2026-07-10'].map((today) => {
      const { upcoming, months } = forecast(today)
      return [upcoming[0]?.date, months[3].bills]
    }),
    [
      ['2026-06-10', 1000],
      ['2026-07-10', 0],
      [undefined, 0],
    ],
  )
})

test('a ledger that begins this month has nothing typical yet, and no headroom is promised', () => {
  storeRow({ ...food, date: '2026-06-02', amount: -80 })
  storeRow({ ...wages, date: '2026-06-01', amount: 500 })
  const { months, flexMonthly, incomeMonths, surplus, action } = forecast('2026-06-10')
  deepEqual(
    months.map(({ total }) => total),
    [0, 0, 0, 80, 0, 0, 0],
  )
  deepEqual([flexMonthly, incomeMonths, surplus.meaningful, action], [0, 1, false, null])

  // Of one full month the median of three is still nothing.
  storeRow({ ...food, date: '2026-05-02', amount: -400 })
  storeRow({ ...wages, date: '2026-05-01', amount: 500 })
  const afterOne = forecast('2026-06-10')
  deepEqual([afterOne.spendMonths, afterOne.surplus.meaningful, afterOne.action], [2, false, null])
  storeRow({ ...food, date: '2026-04-02', amount: -300 })
  equal(
    forecast('2026-06-10').action?.text,
    'Upcoming months project about $200 a month of headroom under your typical income.',
  )
})

test('the advice holds the month against its plan, else those to come against the income', () => {
  const spend = (amount: number) => store(food, { '2026-06-03': -amount })
  const advice = (today: string, planned: number | null) => forecast(today, planned).action
  equal(advice('2026-06-20', null), null)
  spend(2150)
  deepEqual(advice('2026-06-20', 2000), {
    tone: 'neg',
    text: 'On pace to finish about $150 over plan. Trimming $15 a day in flexible spending closes the gap.',
  })
  equal(
    advice('2026-06-30', 2000)?.text,
    'On pace to finish about $150 over plan. Trimming $150 a day in flexible spending closes the gap.',
  )
  deepEqual(advice('2026-06-20', 2250), {
    tone: 'pos',
    text: 'On pace to finish about $100 under plan this month.',
  })
  store(food, { '2026-04-03': -3200, '2026-05-03': -3200 })
  store(wages, { '2026-05-01': 3000 })
  deepEqual(advice('2026-06-20', 0), {
    tone: 'amber',
    text: 'Upcoming months project about $200 a month above your typical income.',
  })
  process.env.ORVEL_UI_LANG = 'ja'
  equal(advice('2026-06-20', 0)?.text, '今後の月は、いつもの収入より月あたり約$200多くなる見込みです。')
  process.env.ORVEL_UI_LANG = 'en'
})

test('the surplus is held against the income, and never more than all of it', () => {
  const of = (income: number, spend: number[]) => {
    const { monthlySurplus, savingsRate } = forecastSurplus(income, spend, 3, 1)
    return [monthlySurplus, savingsRate]
  }
  deepEqual(of(3000, [2000, 2100, 2200]), [900, 0.3])
  deepEqual(of(100, [500]), [-400, -1])
  deepEqual(of(0, [500]), [-500, 0])
  deepEqual(of(100, []), [100, 1])
  equal(forecastSurplus(100, [], 3, 1).meaningful, false)
})
