import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { formatMonthLabel } from '../../../src/budget/money/day-labels.ts'

test('a month is labelled in English', () => {
  equal(formatMonthLabel('2026-01'), 'January 2026')
  equal(formatMonthLabel('2026-12-24', { short: true }), 'Dec 2026')
  equal(formatMonthLabel('2026-01', { withYear: false }), 'January')
  equal(formatMonthLabel('2026-13', { short: true, withYear: false }), '2026-13')
})
