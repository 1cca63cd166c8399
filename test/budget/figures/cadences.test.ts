/*
 * Checks which dates are foreseen for a repeating charge, given the dates on which it came before.
 * The helper has dueDays work out the days on which the charge is due, then walks forward by
 * handing nextAfter its own last result, so an error in one step carries into the following ones.
 * Short months, weekends and rhythms counted in weeks are the hard cases.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { addDays } from '../../../src/bridge/days.ts'
import { type Cadence, dueDays, nextAfter } from '../../../src/budget/figures/cadences.ts'

/** The next days of what came on these, in their order. */
function next(cadence: Cadence, dates: string[], count = 1, periodDays = 30): string[] {
  const rhythm = { cadence, periodDays, dueOn: dueDays(cadence, dates) }
  // The walk starts at the last date, so the dates must run oldest first and may not be empty.
  let date = dates.at(-1)!
  return Array.from({ length: count }, () => (date = nextAfter(date, rhythm)))
}

test('a bill comes again on its own day of the month, also behind a shorter one', () => {
  deepEqual(next('Monthly', ['2026-06-01', '2026-07-01']), ['2026-08-01'])
  // February cuts the 31st to the 28th, yet March is back on the 31st: the due day is kept apart
  // from the date just reached.
  deepEqual(next('Monthly', ['2025-12-31', '2026-01-31'], 2), ['2026-02-28', '2026-03-31'])
  deepEqual(next('Bimonthly', ['2026-01-15', '2026-03-15']), ['2026-05-15'])
  deepEqual(next('Halfyearly', ['2026-03-05']), ['2026-09-05'])
  deepEqual(next('Yearly', ['2024-02-29']), ['2025-02-28'])
  deepEqual(next('Biweekly', ['2026-01-30'], 2, 14), ['2026-02-13', '2026-02-27'])
})

test('a weekend moves one charge, and not the day on which the next is due', () => {
  // The 30th of May was a Saturday.
  deepEqual(next('Monthly', ['2026-03-30', '2026-04-30', '2026-06-01'], 2), ['2026-06-30', '2026-07-30'])
  // Paid on the Friday before
  deepEqual(next('Monthly', ['2026-04-01', '2026-05-01', '2026-06-01', '2026-06-30']), ['2026-08-01'])
  // By now it is another day.
  deepEqual(next('Monthly', ['2026-04-01', '2026-05-01', '2026-06-15']), ['2026-07-15'])
})

test('a bill that comes twice a month keeps its two days', () => {
  for (const [dates, ...days] of [
    [['2026-01-01', '2026-01-15'], '2026-02-01', '2026-02-15', '2026-03-01', '2026-03-15'],
    [['2026-01-15', '2026-02-01'], '2026-02-15', '2026-03-01'],
    [['2026-01-15', '2026-01-31'], '2026-02-15', '2026-02-28', '2026-03-15', '2026-03-31'],
    // One was left out.
    [['2026-01-01', '2026-02-01'], '2026-03-01'],
  ] as const)
    deepEqual(next('Semimonthly', [...dates], days.length, 15), days)
})

test('what goes by weeks drifts through the months', () => {
  // Six dates 28 days apart run from 9 January to 29 May; 28 days on is 26 June, with no fixed day
  // of the month.
  const dates = Array.from({ length: 6 }, (_, place) => addDays('2026-01-09', 28 * place))
  deepEqual(next('Fourweekly', dates, 2, 28), ['2026-06-26', '2026-07-24'])
})
