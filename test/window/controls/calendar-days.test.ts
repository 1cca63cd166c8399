/*
 * Lays the weeks of a month end to end and checks that they make 42 different days, from the
 * expected Sunday to the expected Saturday.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { calendarWeeks } from '../../../src/window/controls/calendar-days.ts'

test('a calendar shows six weeks from a Sunday, whatever the clocks do', () => {
  for (const [month, first, last] of [
    ['2026-02', '2026-02-01', '2026-03-14'],
    ['2026-03', '2026-03-01', '2026-04-11'],
    ['2026-08', '2026-07-26', '2026-09-05'],
    ['2027-01', '2026-12-27', '2027-02-06'],
  ]) {
    // A day that came twice would make the set smaller than 42.
    const days = calendarWeeks(month).flat()
    deepEqual([days.length, new Set(days).size, days[0], days.at(-1)], [42, 42, first, last], month)
  }
})
