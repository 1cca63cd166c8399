/*
 * Checks the English labels for months and for days in a table.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { formatMonthLabel, listedDayLabel } from '../../../src/budget/money/day-labels.ts'

test('a month is labelled in English', () => {
  equal(formatMonthLabel('2026-01'), 'January 2026')
  equal(formatMonthLabel('2026-12-24', { short: true }), 'Dec 2026')
  equal(formatMonthLabel('2026-01', { withYear: false }), 'January')
  equal(formatMonthLabel('2026-13', { short: true, withYear: false }), '2026-13')
})

test('a day in a table has its year only where that is not the running one', () => {
  // Fixes the running year at 2026, so the two labels below do not depend on when the test runs.
  process.env.ORVEL_TODAY = '2026-06-18'
  equal(listedDayLabel('2026-06-04'), 'Jun 4')
  equal(listedDayLabel('2025-12-31'), 'Dec 31, 2025')
})
