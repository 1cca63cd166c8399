/*
 * Checks the figures of a month's briefing against charges stored in a real ledger: comparisons
 * with earlier months, repeated charges and their prices, doubled charges and plans. Each test
 * fills an emptied ledger, sets the day if it matters, and reads the briefing. Some tests store
 * more charges between two readings, so the order of their lines counts.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthBriefing } from '../../../src/budget/figures/briefing.ts'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { idOf, type StoredRow, storeRow } from './stored-rows.ts'

openFreshLedger()
// The tests share one ledger and one process, so the day and the rows are put back before each of
// them.
beforeEach(() => {
  process.env.ORVEL_TODAY = '2026-06-10'
  emptyLedger()
})

function storeCharges(
  merchant: string,
  category: string,
  charges: Record<string, number>,
  row: StoredRow = {},
) {
  // Amounts are given as positive and stored as negative. Dates are the keys, so one call holds
  // one charge a day; `row` comes last and can replace a field, such as the account.
  for (const [date, amount] of Object.entries(charges)) {
    storeRow({ merchant, name: merchant, category, date, amount: -amount, type: 'expense', ...row })
  }
}

const briefingOf = (month: string) => monthBriefing(month, null)

test('a running month is set against the same days of the month before, a finished one against all of it', () => {
  storeCharges('Market', 'Groceries', {
    '2026-04-01': 50,
    '2026-04-29': 10,
    '2026-05-04': 70,
    '2026-05-30': 30,
  })
  storeCharges('Market', 'Groceries', { '2026-06-02': 90 })
  storeCharges('Airline', 'Flights', { '2026-05-06': 400 })
  const [running, finished] = ['2026-06', '2026-05'].map(briefingOf)
  // May has 70 + 30 + 400 = 500 in all, and 470 by the 10th. April has 60 and 50, so the typical
  // month lies halfway: 280 and 260.
  equal(running.previous?.spent, 500)
  equal(running.previous?.spentSameDay, 470)
  deepEqual(running.typical, { months: 2, spent: 280, spentSameDay: 260 })
  // The larger change comes first, whichever way it goes: 400 less for travel, then 20 more for
  // food.
  deepEqual(
    running.movers.map(({ name, now, before, merchants }) => [name, now, before, merchants[0].merchant]),
    [
      ['Travel', 0, 400, 'Airline'],
      ['Food & Dining', 90, 70, 'Market'],
    ],
  )
  // May is over, so April counts whole, with the 10 of the 29th.
  equal(finished.previous?.spentSameDay, 60)
  equal(finished.day, 31)
})

test('a change is no news while a bill is a few days late, a file is missing or the ledger has just begun', () => {
  const kindsOf = (month = '2026-06') => briefingOf(month).notices.map(({ kind }) => kind)
  process.env.ORVEL_TODAY = '2026-06-20'
  storeCharges('Landlord', 'Rent/Mortgage', { '2026-04-01': 900, '2026-05-01': 900, '2026-06-01': 900 })
  storeCharges('Shops', 'Clothing', { '2026-04-15': 600, '2026-05-15': 600 }, { account: 'Card' })
  // Nothing of the card is known for June.
  deepEqual(kindsOf(), [])
  // A charge on the 18th shows that the card is known beyond the 15th. The missing 600 is now a
  // real drop: 905 against 1500.
  storeCharges('Cafe', 'Coffee Shops', { '2026-06-18': 5 }, { account: 'Card' })
  deepEqual(kindsOf(), ['delta'])

  emptyLedger()
  process.env.ORVEL_TODAY = '2026-06-02'
  // By the 2nd, June has 930 and May only 30, but merely because the rent came a few days sooner.
  storeCharges('Landlord', 'Rent/Mortgage', { '2026-04-03': 900, '2026-05-04': 900, '2026-06-01': 900 })
  storeCharges('Cafe', 'Coffee Shops', { '2026-04-01': 30, '2026-05-01': 30, '2026-06-02': 30 })
  deepEqual(kindsOf(), [])

  emptyLedger()
  // May is three times April, yet the ledger starts on 20 April, so April is not a whole month to
  // compare with.
  storeCharges('Market', 'Groceries', { '2026-04-20': 200, '2026-05-10': 600 })
  deepEqual(kindsOf('2026-05'), [])
})

test('rent that comes on the 30th in place of the 1st makes no month dear, and none cheap', () => {
  // Counted by calendar month, March and June have no rent and May has two. The groceries are 650
  // in each month, so only the rent could make a difference.
  const days = ['2026-02-27', '2026-04-01', '2026-05-01', '2026-05-29', '2026-07-01']
  storeCharges('Landlord', 'Rent/Mortgage', Object.fromEntries(days.map((day) => [day, 900])))
  for (const month of [1, 2, 3, 4, 5, 6, 7]) {
    storeCharges('Market', 'Groceries', { [`2026-0${month}-05`]: 600, [`2026-0${month}-25`]: 50 })
  }
  for (const today of ['2026-04-08', '2026-05-30', '2026-06-20', '2026-07-31']) {
    process.env.ORVEL_TODAY = today
    const kinds = briefingOf(today.slice(0, 7)).notices.map(({ kind }) => kind)
    deepEqual(
      kinds.filter((kind) => kind === 'delta'),
      [],
      today,
    )
  }
})

test('a one-off charge is no bill, and none that comes again', () => {
  storeCharges('Insurer', 'Insurance', { '2026-06-03': 400 })
  // Tuition was paid half a year earlier too, so it is not a single charge, though larger than the
  // 200 of the shop.
  storeCharges('School', 'Tuition', { '2025-12-04': 290, '2026-06-04': 300 })
  storeCharges('Shop', 'Electronics', { '2026-06-05': 200 })
  equal(briefingOf('2026-06').largestOnce?.merchant, 'Shop')
  equal(briefingOf('2026-06').largest?.merchant, 'Insurer')
})

test('a price has moved when it was steady before and has not come back', () => {
  // Each case holds the charges of January to June, then the amount and the steps expected. A
  // single 12 that falls back to 10 leaves one step; amounts that keep wavering give no steps.
  const cases: [amounts: number[], amount: number, steps: string[] | undefined][] = [
    [[10, 10, 10, 10, 12, 12], 12, ['10 2026-01-05', '12 2026-05-05']],
    [[10, 10, 10, 10, 10, 12], 12, ['10 2026-01-05', '12 2026-06-05']],
    [[10, 10, 10, 10, 12, 10], 10, ['10 2026-01-05']],
    // Topped up as needed.
    [[30, 40, 30, 35, 30, 35], 35, undefined],
    [[50, 51, 49, 50, 52, 55], 55, undefined],
  ]
  for (const [amounts, ...expected] of cases) {
    emptyLedger()
    amounts.forEach((amount, at) => {
      storeCharges('SQ *STREAMLY', 'Streaming', { [`2026-0${at + 1}-05`]: amount })
    })
    // The raw name `SQ *STREAMLY` comes out as `Streamly`.
    deepEqual(
      briefingOf('2026-06').streams.map(({ merchant, amount, steps }) => {
        return [merchant, amount, steps?.map(({ price, since }) => `${price} ${since}`)]
      }),
      [['Streamly', ...expected]],
      String(amounts),
    )
  }
})

test('what a shop sells is no price of its subscription', () => {
  const months = [...'56789'].map((month) => `2025-0${month}`).concat('2025-10', '2025-11', '2025-12')
  // Thirteen months with a steady 15 on the 3rd and one purchase that differs in day and price.
  // The remainder keeps the day between 10 and 26: place 12 gives 84 % 17 = 16, the 26th.
  for (const [place, month] of [...months, '2026-01', '2026-02', '2026-03', '2026-04', '2026-05'].entries()) {
    storeCharges('Brightcart', 'Other Shopping', {
      [`${month}-03`]: 15,
      [`${month}-${10 + ((place * 7) % 17)}`]: 22 + place * place,
    })
  }
  // The 240 must neither become the price of the stream nor count as a rise from 15.
  storeCharges('Brightcart', 'Other Shopping', { '2026-06-03': 15, '2026-06-08': 240 })
  const { streams, notices } = briefingOf('2026-06')
  deepEqual(
    streams.map(({ merchant, amount, steps }) => [merchant, amount, steps?.length]),
    [['Brightcart', 15, 1]],
  )
  equal(
    notices.find(({ kind }) => kind === 'price'),
    undefined,
  )
})

test('two charges repeat when they are about the same', () => {
  // From 15 to 16 is about 7% and passes, to 18 is 20% and does not. A year apart, 5% passes and
  // about 17% does not.
  const cases: [charges: Record<string, number>, cadence: string | null][] = [
    [{ '2026-05-01': 15, '2026-06-01': 16 }, 'monthly'],
    [{ '2026-05-01': 15, '2026-06-01': 18 }, null],
    [{ '2025-06-01': 120, '2026-06-01': 126 }, 'yearly'],
    [{ '2025-06-01': 120, '2026-06-01': 140 }, null],
    // It went on without it.
    [{ '2026-01-01': 15, '2026-02-01': 15 }, null],
  ]
  for (const [charges, cadence] of cases) {
    emptyLedger()
    storeCharges('Books', 'Other Shopping', charges)
    // Shows that the ledger goes on into June, so that a charge last seen in February counts as
    // ended.
    storeCharges('Market', 'Groceries', { '2026-06-09': 20 })
    const streams = briefingOf('2026-06').streams
    deepEqual(
      streams.map((stream) => stream.cadence),
      cadence === null ? [] : [cadence],
      JSON.stringify(charges),
    )
  }
})

test('a charge is doubled when the same card pays an unusual price again within three days', () => {
  // Adds to the charges already stored; called without dates, it only reads the briefing again.
  const doubled = (...dates: string[]) => {
    storeCharges('Diner', 'Restaurants & Bars', Object.fromEntries(dates.map((date) => [`2026-${date}`, 12])))
    return briefingOf('2026-06').duplicates.map(({ dates }) => dates.map((date) => date.slice(5)).join())
  }
  // Four days apart is too far. The charge on the 9th then makes a pair with the 7th.
  deepEqual(doubled('06-03', '06-07'), [])
  deepEqual(doubled('06-09'), ['06-07,06-09'])
  // A positive amount is money coming back, which settles the pair.
  storeRow({ merchant: 'Diner', name: 'Diner', date: '2026-06-10', amount: 12, type: 'expense' })
  deepEqual(doubled(), [], 'it has come back')

  emptyLedger()
  // The middle charge belongs to two pairs, and a pair that began in May is told in June.
  deepEqual(doubled('05-31', '06-01', '06-02'), ['05-31,06-01', '06-01,06-02'])
  deepEqual(doubled('04-02'), [], 'a usual price')

  emptyLedger()
  storeCharges('Gym', 'Gym & Fitness', { '2026-06-01': 30 })
  // The same price a day later, but charged to another account.
  storeCharges('Gym', 'Gym & Fitness', { '2026-06-02': 30 }, { account: 'Card' })
  deepEqual(briefingOf('2026-06').duplicates, [])
})

test('a group with a plan of its own stands for the categories in it', () => {
  storeCharges('Market', 'Groceries', { '2026-06-02': 90 })
  storeCharges('Cafe', 'Coffee Shops', { '2026-06-02': 40 })
  storeCharges('Cinema', 'Entertainment', { '2026-06-02': 20 })
  setPlanned('2026-06', idOf('Food & Dining'), { plannedAmount: 100 })
  setPlanned('2026-06', idOf('Coffee Shops'), { plannedAmount: 50 })
  setPlanned('2026-06', idOf('Entertainment'), { plannedAmount: 60 })
  // The 50 for coffee lies within the 100 of its group, so 100 + 60 are planned. The group's
  // spending is 90 + 40 = 130; coffee is not listed by itself, and entertainment stays below its
  // 60.
  deepEqual(briefingOf('2026-06').plan, {
    planned: 160,
    over: [{ name: 'Food & Dining', planned: 100, spent: 130 }],
  })
})
