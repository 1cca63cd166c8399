/*
 * Stores charges of several merchants and checks which of them count as coming back monthly. One
 * test holds all cases side by side, because the full list is compared: a merchant that slips in
 * wrongly fails it as surely as one that is missing. Today is fixed, since a charge dated later
 * must not count.
 */
import { deepEqual } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthlyRepeats } from '../../../src/budget/figures/monthly-repeats.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'
import { type StoredRow, storeRow } from './stored-rows.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

function storeCharges(merchant: string, dates: string[], row: StoredRow = {}) {
  for (const date of dates) storeRow({ merchant, date, ...row })
}

test('what comes about a month apart, from the first time to the last, repeats', () => {
  deepEqual(monthlyRepeats(), [])
  // Both spellings are one merchant, with gaps of 30 days, and the amount reported is the latest,
  // 12.5.
  storeCharges('MOONREEL #12', ['2026-01-05', '2026-02-04'], { amount: -10 })
  storeCharges('Moonreel', ['2026-03-06'], { amount: -12.5 })
  // Twenty days apart is the shortest gap that passes here; nineteen is too short.
  storeCharges('Twenty Days', ['2026-01-01', '2026-01-21'])
  storeCharges('Nineteen Days', ['2026-01-01', '2026-01-20'])
  // The gap from February 1 to March 14 is 41 days, and that one is enough to drop the merchant.
  storeCharges('Once Late', ['2026-01-01', '2026-02-01', '2026-03-14', '2026-04-14'])
  storeCharges('Once', ['2026-01-01'])
  storeCharges('Given Back', ['2026-01-01'])
  storeCharges('Given Back', ['2026-02-01'], { amount: 10 })
  storeCharges('Late Fee', ['2026-01-01', '2026-02-01'])
  storeCharges('City Hall', ['2026-01-01', '2026-02-01'], { category: 'Taxes & Government' })
  storeCharges('Bank', ['2026-01-01', '2026-02-01'], { category: 'Bank Fees' })
  storeCharges('Noodle Bar', ['2026-01-01', '2026-02-01'], { category: 'Restaurants & Bars' })
  storeCharges('Payroll', ['2026-01-01', '2026-02-01'], { type: 'income', amount: 900 })
  storeCharges('Not Yet', ['2026-05-12', '2026-06-11'])
  deepEqual(monthlyRepeats(), [
    { merchant: 'Moonreel', amount: 12.5, count: 3, lastDate: '2026-03-06' },
    { merchant: 'Twenty Days', amount: 10, count: 2, lastDate: '2026-01-21' },
  ])
  // The filter is given the tidied name; had it been given the stored one, MOONREEL #12 would have
  // passed.
  deepEqual(
    monthlyRepeats((merchant) => merchant !== 'Moonreel').map(({ merchant }) => merchant),
    ['Twenty Days'],
  )
})
