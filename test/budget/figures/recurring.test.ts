/*
 * Checks how repeated charges are found: by the gaps between their dates, by their prices, by
 * their category and by the text of the statement line. Most tests build rows in memory and hand
 * them to detectRecurring; the last one stores rows and lets recurringCharges read them from the
 * ledger. The rows are given from oldest to newest, and the newest one decides what a charge costs
 * and what it is called.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { addDays } from '../../../src/bridge/days.ts'
import { median } from '../../../src/budget/figures/averages.ts'
import { cadenceBand, isSemimonthly } from '../../../src/budget/figures/cadences.ts'
import type { LedgerRow, Rows } from '../../../src/budget/figures/ledger-rows.ts'
import {
  activeCharges,
  detectRecurring,
  recurringCharges,
  recurringMerchantKey,
} from '../../../src/budget/figures/recurring.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { storeRow } from './stored-rows.ts'

// A zone with daylight saving time, because one case below depends on a day that has 25 hours.
process.env.TZ = 'America/New_York'
openFreshLedger()
beforeEach(emptyLedger)

/** Charges of one merchant: each a day and an amount. */
function charges(rows: [string, number][], categoryName: string | null = 'Shopping'): Rows {
  return rows.map(([date, price]) => {
    // Null and a category left out differ: null makes a row without a category, while undefined
    // takes the default, Shopping.
    const category = categoryName === null ? null : { name: categoryName }
    return { date, amount: -price, merchant: 'Moonreel', name: 'CARD 1', category } as LedgerRow
  })
}

/** Charges of 10 that begin on a day, with these gaps between them. */
function every(first: string, ...gaps: number[]): Rows {
  // The map moves this day along as it runs, so a gap counts from the charge before it, and n gaps
  // make n + 1 charges.
  let day = first
  return charges([first, ...gaps.map((gap) => (day = addDays(day, gap)))].map((date) => [date, 10]))
}

test('the gaps between charges tell how often they come', () => {
  // The number is the nominal length of the cadence, not the median gap: 31, 28 and 31 days still
  // give 30. The median alone does not decide either. Biweekly and Semimonthly both have 14 here,
  // but the latter falls on the 1st and 15th of each month. Fourweekly and the last Fridays both
  // have 28, but the Fridays come once in each month from January to June.
  const cases: [Rows, string | undefined][] = [
    [every('2026-01-01', 7, 7, 7), 'Weekly 7'],
    [every('2026-01-01', 14, 14, 14, 14, 14), 'Biweekly 14'],
    [every('2026-01-01', 14, 17, 14, 14, 14), 'Semimonthly 15'],
    [every('2026-01-01', 31, 28, 31), 'Monthly 30'],
    [every('2026-01-01', 28, 23, 33, 28, 28), 'Fourweekly 28'],
    // The last Friday of each month
    [every('2026-01-30', 28, 28, 28, 35, 28), 'Monthly 30'],
    [every('2026-01-01', 90, 91), 'Quarterly 91'],
    [every('2025-01-01', 365), 'Yearly 365'],
    // Two charges a month apart may be a coincidence.
    [every('2026-01-01', 30), undefined],
    [every('2026-01-01', 20, 20, 20), undefined],
    // The median is a month, but too few of the gaps are.
    [every('2026-01-01', 30, 2, 30, 80, 30), undefined],
    [every('2025-12-01', 35, 35), 'Monthly 30'],
    // The change to winter time makes it an hour more than 35 days.
    [every('2025-10-01', 35, 35), undefined],
  ]
  for (const [rows, expected] of cases) {
    const [charge] = detectRecurring(rows)
    equal(charge && `${charge.cadence} ${charge.periodDays}`, expected, rows.map(({ date }) => date).join())
  }
  // 8.5 days lie between a week and two weeks and belong to neither.
  equal(cadenceBand(8.5), null)
  // The gaps of 14 and 15 days would fit, but the days drift from the 15th to the 13th and from
  // the 30th to the 27th, so these are not two fixed days of a month.
  equal(isSemimonthly(['2026-01-01', '2026-01-15', '2026-01-30', '2026-02-13', '2026-02-27']), false)
})

test('only a bill repeats every two months or twice a year', () => {
  const cadenceOf = (rows: Rows) => detectRecurring(rows)[0]?.cadence
  const water = { name: 'Water', parentName: 'Bills & Utilities' }
  const filed = (rows: Rows, category: object | null) =>
    rows.map((row) => ({ ...row, category }) as LedgerRow)
  // The halfyearly rows are only two charges with one gap. For a bill that is enough, as it is for
  // a yearly charge.
  const [twoMonths, halfYear] = [every('2026-01-10', 59, 61, 61), every('2025-12-10', 182)]
  deepEqual(
    [twoMonths, halfYear].map((rows) => cadenceOf(filed(rows, water))),
    ['Bimonthly', 'Halfyearly'],
  )
  // The hairdresser, and the fee of a cash machine
  for (const category of [
    { name: 'Hair & Beauty', parentName: 'Personal Care' },
    { name: 'Bank Fees', parentName: 'Fees & Charges' },
  ])
    deepEqual(
      [twoMonths, halfYear].map((rows) => cadenceOf(filed(rows, category))),
      [undefined, undefined],
    )
})

test('a charge costs what its newest one did, and only a bill may vary', () => {
  const days = ['2026-01-05', '2026-02-05', '2026-03-05', '2026-04-05', '2026-05-05']
  // A category left out arrives in charges as undefined and becomes Shopping there; null passes
  // through.
  const monthly = (prices: number[], category?: string | null) =>
    detectRecurring(
      charges(
        prices.map((price, index) => [days[index], price]),
        category,
      ),
    ).map(({ chargeAmount, steps }) => [chargeAmount, steps?.map(({ price }) => price)])
  deepEqual(monthly([10, 10, 10, 20, 20]), [[20, [10, 20]]])
  // A single charge at a new price already makes a step when it is the newest.
  deepEqual(monthly([9.99, 9.99, 9.99, 9.99, 11.99]), [[11.99, [9.99, 11.99]]])
  // The first one was for joining.
  deepEqual(monthly([10, 30, 30, 30]), [[30, [30]]])
  // A power bill may cost something else each time. It has no steps then, and its amount is simply
  // the last one, 130. The same prices under Shopping are no charge at all.
  deepEqual(monthly([40, 95, 60, 130], 'Gas & Electric'), [[130, undefined]])
  deepEqual(monthly([40, 95, 60, 130]), [])
  // Even a steady price on steady days does not make coffee a recurring charge, but a row without
  // a category can be one.
  deepEqual(monthly([5, 5, 5, 5], 'Coffee Shops'), [])
  deepEqual(monthly([5, 5, 5, 5], null), [[5, [5]]])
  equal(median([]), 0)
})

test('a merchant with two prices can be two charges', () => {
  // Taken as one series, the gaps would be 9, 22, 9, 19 and 9 days, which fit no cadence. Only
  // when split by price do both turn out monthly.
  const rows = ['2026-01', '2026-02', '2026-03'].flatMap((month) =>
    charges([
      [`${month}-01`, 30],
      [`${month}-10`, 120],
    ]),
  )
  // Both charges have the same key, so a key alone does not identify a charge. The larger monthly
  // amount comes first.
  deepEqual(
    detectRecurring(rows).map((charge) => [
      charge.key,
      charge.cadence,
      charge.monthlyAmount,
      charge.lastDate,
    ]),
    [
      ['moonreel', 'Monthly', 120, '2026-03-10'],
      ['moonreel', 'Monthly', 30, '2026-03-01'],
    ],
  )
})

test('a merchant is known by what its statement lines have in common', () => {
  for (const [text, key] of [
    ['SQ *BLUE DOOR #1204', 'blue door'],
    ['sq * Blue Door', 'blue door'],
    ['MOONREEL.COM  8665550172', 'moonreel'],
    ['moonreel.com', 'moonreel'],
    ['moonreel.community', 'moonreel.community'],
    ['SPA 12 * 99', 'spa 12'],
    ['#1204', ''],
    ['*FRAIS DE TENUE DE COMPTE', 'frais de tenue de compte'],
    ['Zelle Payment To Landlord JPM99b8c1', 'zelle payment to landlord'],
    ['ACH Rent 99b8x REF2X7', 'ach rent'],
    ['PURCHASE AUTHORIZED ON 07/13 MOONREEL 1204', 'moonreel'],
    ['MOONREEL          \t ON 04 JUL BCC', 'moonreel'],
    // What mixes letters and digits can be all of a name, and short or with one digit it is part of one.
    ['Forever21', 'forever21'],
    ['Studio 54b Route66', 'studio 54b'],
    ['Bar Room7', 'bar room7'],
  ])
    equal(recurringMerchantKey(text), key)
  const rows = every('2026-01-01', 31, 28)
  // A merchant of null and an empty one both have to fall back to the name of the row.
  const named = (name: string, index: number) => ({ ...rows[index], merchant: index ? '' : null, name })
  const [charge] = detectRecurring(['MOONREEL 1204', 'MOONREEL 1205', 'Moonreel #9'].map(named))
  deepEqual([charge.merchant, charge.key, charge.rows.length], ['Moonreel #9', 'moonreel', 3])
  // These names leave an empty key. Rows that share only that are not taken for one merchant.
  deepEqual(detectRecurring(['#1', '#2', '#3'].map(named)), [])
})

test('a charge runs until its next one is long overdue', () => {
  // The last charge is on March 1st. With a period of 30 days, it still counts as running 53 days
  // later and no longer after 54.
  const monthly = detectRecurring(every('2026-01-01', 31, 28))
  equal(activeCharges(monthly, addDays('2026-03-01', 53)).length, 1)
  equal(activeCharges(monthly, addDays('2026-03-01', 54)).length, 0)
})

test('a year of the ledger shows renewals that come once in it', () => {
  // The first renewal is almost two years before the day asked about, so more than twelve months
  // must be read to find the gap of 365 days.
  for (const date of ['2024-07-10', '2025-07-10']) storeRow({ date, merchant: 'Domain Renewal', amount: -20 })
  for (const date of ['2026-03-05', '2026-04-05', '2026-05-05']) {
    storeRow({ date, merchant: 'Gym', category: 'Gym & Fitness' })
    storeRow({ date, merchant: 'Payroll', amount: 3000, type: 'income' })
    storeRow({ date, merchant: 'Corner Shop', category: 'Groceries' })
  }
  storeRow({ date: '2026-06-11', merchant: 'Gym', amount: -500 })
  // Payroll and groceries come just as regularly as the gym, but income and everyday shopping are
  // not recurring charges.
  deepEqual(
    recurringCharges('2026-06-10').map(({ key, cadence }) => `${key} ${cadence}`),
    ['gym Monthly', 'domain renewal Yearly'],
  )
})
