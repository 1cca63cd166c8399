import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  calendarWeeks,
  fullDayLabel,
  isDay,
  moveDay,
  moveMonth,
} from '../../../src/window/controls/calendar-days.ts'

test('a calendar shows six weeks from a Sunday, whatever the clocks do', () => {
  for (const [month, first, last] of [
    ['2026-02', '2026-02-01', '2026-03-14'],
    ['2026-03', '2026-03-01', '2026-04-11'],
    ['2026-08', '2026-07-26', '2026-09-05'],
    ['2027-01', '2026-12-27', '2027-02-06'],
  ]) {
    const days = calendarWeeks(month).flat()
    deepEqual([days.length, new Set(days).size, days[0], days.at(-1)], [42, 42, first, last], month)
  }
})

test('days and months move over the ends of months and years', () => {
  deepEqual(
    [moveDay('2026-02-28', 1), moveDay('2028-03-01', -1), moveDay('2026-12-31', 7)],
    ['2026-03-01', '2028-02-29', '2027-01-07'],
  )
  deepEqual([moveMonth('2026-12', 1), moveMonth('2026-01', -1)], ['2027-01', '2025-12'])
})

test('what is no day has no label', () => {
  equal(fullDayLabel('2026-03-01'), 'Mar 1, 2026')
  for (const text of ['', '2026-03', '2026-13-01', 'soon', '2026-03-01T10:00']) {
    deepEqual([isDay(text), fullDayLabel(text)], [false, ''], text)
  }
})
