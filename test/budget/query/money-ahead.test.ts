/*
 * Checks the forecasts of the next pay and of everyday spending, which are worked out from past
 * rows. Each test starts with an empty ledger and stores its history in steps, asking again after
 * a step to see what the new rows changed. The order of storing and asking is therefore part of
 * each test.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { comingPay, everydaySpending } from '../../../src/budget/query/money-ahead.ts'
import { type StoredRow, storeRow } from '../figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'

/**
 * The same day goes into the environment and into each call, so the two cannot drift apart.
 */
const today = '2026-06-17'
process.env.ORVEL_TODAY = today
openFreshLedger()
beforeEach(emptyLedger)

function store(name: string, days: readonly string[], row: StoredRow) {
  for (const day of days) storeRow({ name, date: `2026-${day}`, ...row })
}

const paid = (amount: number, category = 'Wages') => ({ type: 'income', amount, category }) as const

test('the pay that comes next is that of the salary which comes first, or what somebody lives on', () => {
  const soonest = () => comingPay(today).map(({ payer, date }) => `${payer} ${date}`)
  store('STATE PENSION', ['04-07', '05-07', '06-07'], paid(1100, 'Other Income'))
  store('SAVINGS INTEREST', ['04-20', '05-20', '06-01'], paid(4, 'Interest & Dividends'))
  // With no wages stored, the pension counts as the pay, and its rhythm on the 7th leads to July
  // 7. The interest comes monthly too but is not listed.
  deepEqual(soonest(), ['State Pension 2026-07-07'])
  store('TOOL WORKS', ['04-30', '05-29'], paid(2300))
  store('CITY CLINIC', ['05-08', '05-22', '06-05'], paid(1900))
  // A few lessons a week are no payday.
  store('PIANO LESSONS', ['06-04', '06-11'], paid(30))
  // Once there are wages, the pension drops out. The clinic pays every 14 days, so June 5 leads to
  // June 19; the other salary is expected a month after May 29.
  deepEqual(soonest(), ['City Clinic 2026-06-19', 'Tool Works 2026-06-29'])
  // Asking for a payer by name still finds the pension, although the salaries come first.
  deepEqual(
    comingPay(today, 'State Pension').map(({ lastAmount }) => lastAmount),
    [1100],
  )
})

test('what came only twice is due, and no everyday spending as well', () => {
  store('MARKET', ['03-01', '03-20', '04-05', '05-05', '06-05'], { amount: -150, category: 'Groceries' })
  const before = everydaySpending(today, '2026-06-30')
  // Two payments on the 25th point to June 25, inside the days asked about. Rent that is expected
  // as a bill must not raise the everyday figure too, or it would be counted twice.
  store('HILL STREET HOMES', ['04-25', '05-25'], { amount: -900, category: 'Rent/Mortgage' })
  equal(everydaySpending(today, '2026-06-30'), before)
})
