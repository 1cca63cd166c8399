import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { nextAfter } from '../../../src/budget/figures/cadences.ts'

test('a bill comes again on its own day of the month, also behind a shorter one', () => {
  for (const [date, cadence, lastDate, periodDays, next] of [
    ['2026-07-01', 'Monthly', '2026-07-01', 30, '2026-08-01'],
    ['2026-01-31', 'Monthly', '2026-01-31', 30, '2026-02-28'],
    ['2026-02-28', 'monthly', '2026-01-31', 30, '2026-03-31'],
    ['2026-03-15', 'Quarterly', '2026-03-15', 91, '2026-06-15'],
    ['2024-02-29', 'Yearly', '2024-02-29', 365, '2025-02-28'],
    ['2026-01-30', 'Biweekly', '2026-01-30', 14, '2026-02-13'],
  ] as const)
    equal(
      nextAfter(date, { cadence, lastDate, otherDate: lastDate, periodDays }),
      next,
      `${cadence} after ${date}`,
    )
})

test('a bill that comes twice a month keeps its two days', () => {
  for (const [otherDate, lastDate, ...next] of [
    ['2026-01-01', '2026-01-15', '2026-02-01', '2026-02-15', '2026-03-01', '2026-03-15'],
    ['2026-01-15', '2026-02-01', '2026-02-15', '2026-03-01'],
    ['2026-01-15', '2026-01-31', '2026-02-15', '2026-02-28', '2026-03-15', '2026-03-31'],
  ]) {
    let date = lastDate
    const rhythm = { cadence: 'Semimonthly', lastDate, otherDate, periodDays: 15 }
    deepEqual(
      next.map(() => (date = nextAfter(date, rhythm))),
      next,
    )
  }
})
