/*
 * Runs the monthly forecast on small ledgers and checks its totals, its list of bills to come, its
 * advice and its surplus. A test stores rows, then names a day as today; the result holds three
 * past months, the current one at index 3 and three to come. Totals come from detected bills plus
 * a typical flexible amount, so most expected figures can be added up by hand from the stored
 * rows. The ledger and the environment variables are shared, which is why the ledger is emptied
 * before each test and today is set anew for each forecast.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { forecastMonths, forecastSurplus } from '../../../src/budget/figures/forecast.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { type StoredRow, storeRow } from './stored-rows.ts'

// Berlin changes its clocks in March and October, so local days are not all 24 hours long;
// counting days by hours would show up here.
process.env.TZ = 'Europe/Berlin'
openFreshLedger()
beforeEach(emptyLedger)

const rent = { category: 'Rent/Mortgage', merchant: 'Larkspur', amount: -1000 }
const food = { category: 'Groceries', merchant: 'Corner Shop' }
const wages = { category: 'Wages', type: 'income', merchant: 'Payroll' } as const

function forecast(today: string, planned = 0) {
  // Today is set before each forecast, so one ledger can be looked at from several days, even from
  // before its last rows.
  process.env.ORVEL_TODAY = today
  return forecastMonths(planned)
}

/**
 * Stores one row for each date. An amount that is undefined or 0 leaves the one in the row
 * standing. Since dates are keys, two charges on the same day need two calls.
 */
function store(row: StoredRow, amounts: Record<string, number | undefined>) {
  for (const [date, amount] of Object.entries(amounts)) storeRow({ ...row, date, ...(amount && { amount }) })
}

const onDays = (...days: string[]) => Object.fromEntries(days.map((day) => [day, undefined]))

test('a month ends at what is spent, what is due and the rest of a typical month', () => {
  // This row starts the ledger in February, so that March lies wholly within it.
  storeRow({ date: '2026-02-20' })
  store(rent, onDays('2026-03-05', '2026-04-05', '2026-05-05', '2026-06-05'))
  store(food, { '2026-03-20': -300, '2026-04-11': -150, '2026-05-02': -240, '2026-06-08': -90.4 })
  store({ ...food, category: 'Clothing' }, { '2026-05-03': -20, '2026-05-04': 50 })
  // Dated a day after today, this must not count. June has spent 1000 + 90.40 + 30.25 = 1120.65,
  // and with 140 of flex to come ends at 1261.
  storeRow({ date: '2026-06-11', category: 'Groceries', amount: -999 })
  storeRow({ category: 'Gym & Fitness', merchant: 'Ironwood', amount: -30.25, date: '2026-06-10' })
  store(
    { category: 'Gym & Fitness', merchant: 'Ironwood', amount: -30.25 },
    onDays('2026-04-11', '2026-05-11'),
  )
  store(wages, { '2026-04-01': 1900, '2026-05-01': 1900, '2026-06-01': 1900 })

  const { months, typicalMonth, upcoming, recurring, ...rest } = forecast('2026-06-10')
  // The typical month is 1030 of bills and 210 of flex, which the forecast months below repeat.
  equal(typicalMonth.total, 1240)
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
      ['2026-07-11', 'Ironwood', 30.25],
    ],
  )
  deepEqual(
    recurring.map(({ key, cadence, occurrences, firstDate }) => [key, cadence, occurrences, firstDate]),
    [
      ['larkspur', 'Monthly', 4, '2026-03-05'],
      ['ironwood', 'Monthly', 3, '2026-04-11'],
    ],
  )
  // The remaining fields are compared as a whole, so a field added to the result has to be added
  // here too. The surplus is 1900 - 1240 = 660, and 660 / 1900 gives the rate of 0.347.
  deepEqual(rest, {
    method:
      'Bills we have detected (2 recurring, dated below) plus your typical flexible spending, the median of the last three months with those bills taken out.',
    budgetTotal: null,
    avgIncome: 1900,
    billsMonthly: 1030,
    isFirstEstimate: false,
    action: {
      tone: 'pos',
      text: 'Upcoming months project about $660 a month of headroom under your typical income.',
    },
    surplus: {
      monthlySurplus: 660,
      avgIncome: 1900,
      forecastAvgSpend: 1240,
      loans: 0,
      savingsRate: 0.347,
      meaningful: true,
    },
  })
})

test('a long month has its rent once and its half-monthly bill twice', () => {
  store(rent, onDays('2026-04-01', '2026-05-01', '2026-06-01', '2026-07-01'))
  const cleaner = { category: 'Other Services', merchant: 'Mara', amount: -60 }
  // Counted in steps of 15 days, August would hold three of these charges, on the 1st, 16th and
  // 31st; by its two days it holds two, 120 beside the rent of 1000.
  store(cleaner, onDays('2026-05-01', '2026-05-15', '2026-06-01', '2026-06-15', '2026-07-01', '2026-07-15'))
  const billsOf = (today: string) => forecast(today).months.map(({ bills }) => bills)
  deepEqual(
    forecast('2026-07-20').upcoming.map(({ date, merchant }) => [date, merchant]),
    [
      ['2026-08-01', 'Larkspur'],
      ['2026-08-01', 'Mara'],
      ['2026-08-15', 'Mara'],
    ],
  )
  deepEqual(billsOf('2026-07-20').slice(3), [0, 1120, 1120, 1120])
  // Seen from 10 July, the stored charge of the 15th still lies ahead, so 60 is left for July.
  deepEqual(billsOf('2026-07-10').slice(3, 5), [60, 1120])
})

test('February has its rent too, also the one of a 31st', () => {
  const billsOf = (today: string) => forecast(today).months.map(({ bills }) => bills)
  store(rent, onDays('2025-09-01', '2025-10-01', '2025-11-01'))
  // The last month of the forecast is a February.
  deepEqual(billsOf('2025-11-10').slice(3), [0, 1000, 1000, 1000])
  store(rent, onDays('2025-12-01'))
  deepEqual(billsOf('2025-12-10').slice(3), [0, 1000, 1000, 1000])
  // The rent of the 1st has to go before one at the end of the month is stored, or the two would
  // mix under the same merchant.
  emptyLedger()
  store(rent, onDays('2025-11-30', '2025-12-31', '2026-01-31'))
  // The rent is due on the 31st, which February has not; it still counts there once, and once in
  // each month after.
  deepEqual(billsOf('2026-02-10').slice(3), [1000, 1000, 1000, 1000])
})

test('a bill that is due today or a little late is still to come, and one long overdue is none', () => {
  store(rent, onDays('2026-03-12', '2026-04-11', '2026-05-11'))
  // The account goes on.
  store({ amount: -1 }, onDays('2026-06-10', '2026-06-12', '2026-06-20', '2026-07-10'))
  // The next rent is due on 11 June. On the 12th it is a day late and moves to today; by the 20th
  // it is given up for June and 11 July comes next; on 10 July, 60 days after the last payment, it
  // is no longer foreseen.
  deepEqual(
    ['2026-06-10', '2026-06-12', '2026-06-20', '2026-07-10'].map((today) => {
      const { upcoming, months } = forecast(today)
      return [upcoming[0]?.date, months[3].bills]
    }),
    [
      ['2026-06-11', 1000],
      ['2026-06-12', 1000],
      ['2026-07-11', 0],
      [undefined, 0],
    ],
  )
})

test('a rent that a weekend moved into this month is due once more at its end', () => {
  store(rent, onDays('2026-03-30', '2026-04-30', '2026-06-01'))
  const { months, upcoming } = forecast('2026-06-15')
  // June holds two rents: the one of 30 May, paid on 1 June, and its own on the 30th. The payment
  // already made must not be taken for the one still due.
  deepEqual([upcoming[0].date, months[3].bills, months[4].bills], ['2026-06-30', 1000, 1000])
})

test('what a shop sells beside a subscription is no bill', () => {
  const shop = { category: 'Other Shopping', merchant: 'Brightcart', amount: -15 }
  store(shop, onDays('2026-03-01', '2026-04-01', '2026-05-01', '2026-06-01'))
  // Without the subscription, the shop takes 250 in each month: 80 + 170, then 250, then 45 + 205.
  // That is the flex expected below, beside a bill of 15.
  store(shop, {
    '2026-03-06': -80,
    '2026-03-19': -170,
    '2026-04-21': -250,
    '2026-05-03': -45,
    '2026-05-11': -205,
  })
  const { months, recurring } = forecast('2026-06-03')
  deepEqual([recurring[0].chargeAmount, months[4].bills, months[4].flex], [15, 15, 250])
})

test('a bill of each quarter or year is foreseen, though half a year does not show its rhythm', () => {
  store(food, { '2026-03-01': -300, '2026-04-05': -300, '2026-05-20': -300, '2026-06-10': -1 })
  store(
    { category: 'Water', merchant: 'Springs', amount: -150 },
    onDays('2025-10-10', '2026-01-10', '2026-04-10'),
  )
  // Two charges a year apart are enough for a yearly bill, and the later price, 900, is the one
  // foreseen for August.
  store({ category: 'Insurance', merchant: 'Firm Ground' }, { '2024-08-20': -880, '2025-08-20': -900 })
  const { months, upcoming } = forecast('2026-06-10')
  deepEqual(
    months.slice(3).map(({ bills }) => bills),
    [0, 150, 900, 0],
  )
  // The list of bills ends sooner than the months do: the insurance of 20 August is in the bills
  // of its month, but not here.
  deepEqual(
    upcoming.map(({ date, merchant }) => [date, merchant]),
    [['2026-07-10', 'Springs']],
  )
  // The month of the insurance is not a typical one.
  equal(forecast('2026-07-12').typicalMonth.bills, 150)
})

test('days whose bank file is not imported yet are still to come, with their bills', () => {
  store(rent, onDays('2026-03-02', '2026-04-02', '2026-05-02'))
  store(food, { '2026-03-01': -300, '2026-04-05': -300, '2026-05-31': -300 })
  // The type is narrowed by hand because past months have null for bills and flex; index 3 is the
  // current month.
  const current = (today: string) => {
    const { total, bills, flex } = forecast(today).months[3] as { total: number; bills: number; flex: number }
    return [total, bills, flex]
  }
  // The last row is of 31 May, so all of June counts as still to come: the rent of the 2nd, though
  // 18 days late, and the full flex of 300.
  deepEqual(current('2026-06-20'), [1300, 1000, 300])
  // The account has gone on without the rent, and ten days are left.
  storeRow({ ...food, date: '2026-06-20', amount: -200 })
  // The 200 spent and 10 of 30 days of the 300 make 300.
  deepEqual(current('2026-06-20'), [300, 0, 100])
})

test('a young ledger has a first estimate, in which the rent comes once', () => {
  // Gives the totals of this month and the next, and the days that the method text says are
  // covered. If that sentence changes its wording, the days become undefined and the comparison
  // fails.
  const totals = (today: string) => {
    const { months, method, isFirstEstimate } = forecast(today)
    const days = /covers only (\d+) days? so far, so this is a first estimate\.$/.exec(method)?.[1]
    return [months[3].total, months[4].total, isFirstEstimate ? days : null]
  }
  const lunch = { category: 'Restaurants & Bars', merchant: 'Noodle Bar' }
  store(rent, { '2026-08-01': -1902 })
  deepEqual(totals('2026-08-01'), [1902, 1902, '1'])
  // The lunches are 2 a day; the shop is visited once and counts once.
  store(lunch, { '2026-08-04': -8, '2026-08-10': -12 })
  store(food, { '2026-08-05': -80 })
  // Spent so far is 1902 + 20 + 80 = 2002. The 21 days left at 2 a day add 42, which makes 2044;
  // September has the rent, the 80 and 30 days at 2, which makes 2042.
  deepEqual(totals('2026-08-10'), [2044, 2042, '10'])

  // These bring August to 4407. The last row is of the 30th, so 30 days are covered on the 31st:
  // the count ends at the last row, not at today.
  store(lunch, { '2026-08-20': -25, '2026-08-30': -2380 })
  // On its last day the month ends at what it has spent.
  deepEqual(totals('2026-08-31'), [4407, 4407, '30'])
  // August is whole, and September's rent just paid.
  store(rent, { '2026-09-01': -1902 })
  // September has paid its 1902, and the other 2505 of August are expected again, so the rent is
  // not added twice.
  deepEqual(totals('2026-09-01'), [4407, 4407, '32'])
  const { surplus, action } = forecast('2026-09-01')
  deepEqual([surplus.meaningful, action], [false, null])
})

test('a young ledger waits for the rent that is paid at the end of a month', () => {
  const totals = (today: string) => {
    const { months } = forecast(today)
    return [months[3].total, months[4].total]
  }
  store(food, { '2026-05-01': -300, '2026-06-01': -300 })
  // Seen once, on 30 May, the rent is awaited in June as well: on the 29th, 300 is spent and 1000
  // still to come.
  store(rent, onDays('2026-05-30'))
  deepEqual(totals('2026-06-29'), [1300, 1300])
  // Now that it is paid, the total has to stay at 1300.
  store(rent, onDays('2026-06-29'))
  deepEqual(totals('2026-06-30'), [1300, 1300])
})

test('while no month is whole, a typical one costs what one has cost already', () => {
  // The ledger starts after the 1st of May and stops before the last day of June, so it covers
  // neither month in full. All 1240 over its 49 days, times 30, is the 759 named below.
  store(food, { '2026-05-12': -40, '2026-06-29': -200 })
  store(rent, onDays('2026-06-01'))
  // By the day, with May's few purchases, it would be 759.
  for (const today of ['2026-06-30', '2026-07-01']) equal(forecast(today).months[4].total, 1200)
})

test('with none whole, a bill seen twice in a longer ledger counts for a month', () => {
  store(rent, onDays('2026-07-05', '2026-08-05'))
  store(food, { '2026-07-04': -1, '2026-08-07': -1 })
  // 2,002 in 35 days.
  const { months } = forecast('2026-08-07')
  // That is 57.20 a day, or 1716 for 30 days, although the ledger holds two rents of 1000.
  equal(months[4].total, 1716)
})

test('a tax refund and a bonus make no typical income', () => {
  store(food, { '2026-03-01': -300, '2026-04-05': -300, '2026-05-05': -300, '2026-06-02': -1 })
  store(wages, { '2026-03-27': 2000, '2026-04-27': 2000, '2026-05-27': 2000 })
  // Left in, these two would make March 2900 and April 5000, and neither the mean nor the median
  // of the three months would be 2000.
  store({ ...wages, category: 'Other Income', merchant: 'IRS TAX REFUND' }, { '2026-03-10': 900 })
  store({ ...wages, merchant: 'Payroll Bonus' }, { '2026-04-10': 3000 })
  equal(forecast('2026-06-10').avgIncome, 2000)
})

test('headroom is promised after two whole months', () => {
  // The ledger begins on the last day of March, so April and May are its whole months, with 300
  // and 400 spent. Their average of 350 leaves 200 of an income of 550.
  store(food, { '2026-03-31': -5, '2026-04-02': -300, '2026-05-02': -400, '2026-06-02': -80 })
  store(wages, { '2026-04-01': 550, '2026-05-01': 550 })
  equal(
    forecast('2026-06-10').action?.text,
    'Upcoming months project about $200 a month of headroom under your typical income.',
  )
  // On this day May is not over yet, and April alone is too little for advice.
  equal(forecast('2026-05-31').action, null)
  // What pays off a loan is no spending, and no room either.
  const loan = { category: 'Car Payment', merchant: 'Oxbow', amount: -150 }
  store(loan, onDays('2026-04-03', '2026-05-03', '2026-06-03'))
  const { action, surplus } = forecast('2026-06-10')
  equal(action?.text, 'Upcoming months project about $50 a month of headroom under your typical income.')
  // The loan stays out of the spending but is taken off the surplus: 550 - 350 - 150 = 50.
  deepEqual([surplus.forecastAvgSpend, surplus.loans, surplus.monthlySurplus], [350, 150, 50])
})

test('the next bill comes at the last price, and only one that varies at its usual one', () => {
  const nextPrice = (amounts: number[], category: string) => {
    // This helper runs twice in one test, and the prices of the first run would otherwise count in
    // the second.
    emptyLedger()
    const days = ['2026-04-05', '2026-05-05', '2026-06-05']
    store(
      { category, merchant: 'Moonreel' },
      Object.fromEntries(days.map((day, index) => [day, -amounts[index]])),
    )
    // What came back is no price.
    storeRow({ category, merchant: 'Moonreel', date: '2026-06-06', amount: 15 })
    const { upcoming, recurring, billsMonthly } = forecast('2026-06-10')
    return [upcoming[0].amount, recurring[0].monthlyAmount, billsMonthly]
  }
  // An average would give 16.32 and the middle price 15.49; the bill is foreseen at the new 17.99,
  // which the monthly sum rounds to 18.
  deepEqual(nextPrice([15.49, 15.49, 17.99], 'Streaming'), [17.99, 17.99, 18])
  deepEqual(nextPrice([40, 95, 60], 'Gas & Electric'), [60, 60, 60])
})

test('a charge counts for the bill of its merchant that has the nearest price', () => {
  const insurer = { category: 'Insurance', merchant: 'Firm Ground' }
  for (const month of ['2026-02', '2026-03', '2026-04', '2026-05']) {
    store(insurer, { [`${month}-01`]: -80, [`${month}-20`]: -95 })
  }
  store(insurer, { '2026-06-01': -80 })
  // The loan is listed with the bills, and is no spending.
  store(
    { category: 'Car Payment', merchant: 'Oxbow', amount: -290 },
    onDays('2026-03-18', '2026-04-18', '2026-05-18'),
  )
  // Nobody has filed these: paid, they are not in the month either.
  store({ merchant: 'Tallow', amount: -33 }, onDays('2026-03-19', '2026-04-19', '2026-05-19'))
  const { months, upcoming } = forecast('2026-06-10')
  // The 80 paid on 1 June settles the cheaper bill, so the 95 of the 20th is still due: 80 + 95 =
  // 175. Neither the loan nor the unfiled charge is in these sums.
  deepEqual([months[3].total, months[3].bills, months[4].bills], [175, 95, 175])
  deepEqual(
    upcoming.map(({ amount }) => amount),
    [290, 33, 95, 80],
  )
})

test('the advice holds the month against its plan, else those to come against the income', () => {
  const spend = (amount: number) => store(food, { '2026-06-03': -amount })
  const advice = (today: string, planned = 0) => forecast(today, planned).action
  equal(advice('2026-06-20'), null)
  spend(2150)
  // 2150 against a plan of 2000 is 150 too much, spread over the ten days after the 20th.
  deepEqual(advice('2026-06-20', 2000), {
    tone: 'neg',
    text: 'On pace to finish about $150 over plan. Trimming $15 a day in flexible spending closes the gap.',
  })
  // No day is left after the 30th, so the gap is divided by one, not by zero.
  equal(
    advice('2026-06-30', 2000)?.text,
    'On pace to finish about $150 over plan. Trimming $150 a day in flexible spending closes the gap.',
  )
  deepEqual(advice('2026-06-20', 2250), {
    tone: 'pos',
    text: 'On pace to finish about $100 under plan this month.',
  })
  store(food, { '2026-04-03': -3200, '2026-05-03': -3200 })
  // Without a plan the months to come are held against the income: 3200 - 3000 = 200.
  store(wages, { '2026-05-01': 3000 })
  deepEqual(advice('2026-06-20'), {
    tone: 'amber',
    text: 'Upcoming months project about $200 a month above your typical income.',
  })
  process.env.ORVEL_UI_LANG = 'ja'
  equal(advice('2026-06-20')?.text, '今後の月の支出は、ふだんの収入より月あたり約$200多くなる見込みです。')
  // The variable outlives this test, so it is set back for those that follow.
  process.env.ORVEL_UI_LANG = 'en'
})

test('the surplus is held against the income, and never more than all of it', () => {
  const of = (income: number, spend: number[]) => {
    const { monthlySurplus, savingsRate } = forecastSurplus(income, spend, 3, 1)
    return [monthlySurplus, savingsRate]
  }
  // The middle of the three months is 2100, which leaves 900 of 3000, a rate of 0.3.
  deepEqual(of(3000, [2000, 2100, 2200]), [900, 0.3])
  // -400 of an income of 100 would be a rate of -4; it stops at -1.
  deepEqual(of(100, [500]), [-400, -1])
  // Without income there is nothing to divide by, and the rate is 0.
  deepEqual(of(0, [500]), [-500, 0])
  deepEqual(of(100, []), [100, 1])
  equal(forecastSurplus(100, [], 3, 1).meaningful, false)
})
