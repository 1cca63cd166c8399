/*
 * Checks two readings of the income rows: what regularly came in during each of the given months,
 * and what a usual month brings as of a given day. The tests store pay under different names and
 * rhythms and pass all ledger rows on, so it is the tested code that has to tell wages from
 * windfalls. The day is handed in as an argument, so nothing here depends on the clock.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { addDays } from '../../../src/bridge/days.ts'
import { ledgerRows } from '../../../src/budget/figures/ledger-rows.ts'
import { regularIncome, usualIncome } from '../../../src/budget/figures/monthly-income.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { type StoredRow, storeRow } from './stored-rows.ts'

openFreshLedger()
beforeEach(emptyLedger)

const months = ['2026-02', '2026-03', '2026-04', '2026-05']

/**
 * Days are given as month and day, and the year is added here. The row comes last in the spread,
 * so it can replace the income category or any other default.
 */
function store(name: string, amounts: Record<string, number>, row: StoredRow = {}) {
  for (const [day, amount] of Object.entries(amounts))
    storeRow({ name, date: `2026-${day}`, amount, type: 'income', category: 'Other Income', ...row })
}

test('what came once or now and then is no monthly income', () => {
  store('ACME PAYROLL', { '02-27': 3000, '03-27': 3000, '04-27': 3100, '05-27': 3100 }, { category: 'Wages' })
  store('ACME PAYROLL BONUS', { '03-27': 5000 }, { category: 'Wages' })
  store('FAMILIENKASSE KINDERGELD', { '02-10': 255, '03-10': 255, '04-10': 255, '05-10': 255 })
  store('IRS TREAS 310 TAX REF', { '03-04': 1146 })
  store('STATE OF IL TAX REFUND', { '04-18': 212 })
  store('GRANDMA', { '05-02': 500 })
  store('WEBUYANYCAR', { '05-20': 8000 })
  // The wages and the benefit are left: 3000 + 255 for two months and 3100 + 255 after the raise.
  // The bonus, both refunds, the gift and the car must not show in their months.
  deepEqual(regularIncome(ledgerRows(), months), [3255, 3255, 3355, 3355])
  // In one month alone only its line tells what does not come again.
  deepEqual(regularIncome(ledgerRows(), ['2026-03']), [3255])
})

test('many customers who pay once each are a steady income', () => {
  store('A NGUYEN', { '02-05': 900 })
  store('M PAPAS', { '03-11': 1900 })
  store('R SINGH', { '04-06': 700 })
  store('D COSTA', { '05-05': 1100 })
  // The expected 1000 is the median of the four months, halfway between 900 and 1100; the mean
  // would be 1150.
  deepEqual(regularIncome(ledgerRows(), months), [1000, 1000, 1000, 1000])
})

test('a usual month brings what is paid by now', () => {
  const wages = { category: 'Wages' }
  const usual = () => Math.round(usualIncome(ledgerRows(), months, '2026-06-10'))
  // The first amount falls in January, the next in February and so on: two amounts on day 24 give
  // 01-24 and 02-24. The fixed leading zero holds for up to nine months.
  const onDay = (day: number, ...pay: number[]) =>
    Object.fromEntries(pay.map((amount, place) => [`0${place + 1}-${day}`, amount]))
  const cases: [string, () => void, number][] = [
    ['a raise', () => store('ACME', onDay(27, 3000, 3000, 3000, 3000, 3200), wages), 3200],
    [
      'a new job, two paychecks old',
      () => {
        store('OLD MILL', onDay(24, 2700, 2700, 2700), wages)
        store('ACME', { '04-25': 3100, '05-25': 3100 }, wages)
      },
      3100,
    ],
    [
      'no job any more, and a benefit',
      () => {
        store('OLD MILL', onDay(24, 2700, 2700, 2700), wages)
        store('JOB CENTRE', { '04-10': 900, '05-10': 900, '06-10': 900 })
      },
      900,
    ],
    [
      'each second week',
      () => {
        // Dates written as year, month and day sort as text, so they can be compared directly. Pay
        // every 14 days comes 26 times a year, and 1200 × 26 / 12 = 2600.
        for (let day = '2026-02-06'; day < '2026-06-10'; day = addDays(day, 14))
          store('ACME', { [day.slice(5)]: 1200 }, wages)
      },
      2600,
    ],
    // 3,000 and 1,000 in four months, and the dividend comes each quarter.
    [
      'customers',
      () => {
        store('A NGUYEN', { '02-05': 3000 }, wages)
        store('M PAPAS', { '05-11': 1000 }, wages)
        store('FUND DIVIDEND', { '12-15': 60, '03-15': 60, '06-01': 60 })
      },
      1000,
    ],
  ]
  for (const [name, pay, expected] of cases) {
    emptyLedger()
    // These rows are no income, but they put something in every month, also in April of the
    // customers case, when nobody pays.
    for (const month of [...months, '2026-06']) storeRow({ date: `${month}-08` })
    pay()
    equal(usual(), expected, name)
  }
})
