/*
 * Checks the arithmetic on days and months written as text, such as `2026-03-01` and `2026-03`.
 * The cases sit where it easily goes wrong: ends of years, leap days, clock changes and the last
 * month that four digits can write.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import {
  addDays,
  addMonths,
  calendarDate,
  daysBetween,
  isDay,
  monthEnd,
  monthsFromTo,
  sameDayIn,
} from '../../src/bridge/days.ts'

// The time zone belongs to the whole process, so it is taken back even after a test that failed.
afterEach(() => {
  delete process.env.TZ
})

test('months are counted across years', () => {
  for (const [month, count, result] of [
    ['2026-01', -1, '2025-12'],
    ['2025-12', 1, '2026-01'],
    ['2026-03', -15, '2024-12'],
    ['2026-03', 0, '2026-03'],
  ] as const) {
    equal(addMonths(month, count), result)
  }
})

test('a month ends on its last day, leap years counted', () => {
  // 2000 can be divided by 400 and has a leap day; 2100 only by 100, and has none.
  for (const end of ['2024-02-29', '2000-02-29', '2100-02-28', '2026-02-28', '2026-12-31', '2026-04-30']) {
    equal(monthEnd(end.slice(0, 7)), end)
  }
})

test('days are counted from the first to the second', () => {
  equal(daysBetween('2026-03-01', '2026-02-27'), -2)
  equal(daysBetween('2024-02-28', '2024-03-01'), 2)
})

test('no clock change moves a day', () => {
  // There, 29 March 2026 lasts 23 hours and 25 October 25.
  process.env.TZ = 'Europe/Berlin'
  // Taking 24 hours from midnight on 30 March would land at 23:00 on the 28th.
  equal(addDays('2026-03-30', -1), '2026-03-29')
  equal(addDays('2026-10-25', 1), '2026-10-26')
  equal(daysBetween('2026-03-29', '2026-03-30'), 1)
  equal(addDays('2024-02-28', 1), '2024-02-29')
  equal(addDays('2026-01-01', -1), '2025-12-31')
})

test('only real days are days', () => {
  equal(calendarDate(2024, 2, 29), '2024-02-29')
  equal(calendarDate(Number.NaN, 1, 1), null)
  for (const [value, is] of [
    ['2024-02-29', true],
    ['2023-02-29', false],
    ['2024-13-01', false],
    ['2024-02-9', false],
    ['2024-02-01T10:00', false],
    [20240201, false],
    [null, false],
  ]) {
    equal(isDay(value), is, String(value))
  }
})

test('months are listed from one to another, also at the end of time', () => {
  deepEqual(monthsFromTo('2025-12', '2026-02'), ['2025-12', '2026-01', '2026-02'])
  // A year later the text would be `10000-01`, which sorts before `9999-12`.
  deepEqual(monthsFromTo('9999-12', '9999-12'), ['9999-12'])
  deepEqual(monthsFromTo('2026-02', '2026-01'), [])
})

test('a month has the same day as another, or its last', () => {
  deepEqual(
    [sameDayIn('2026-02', '2026-03-31'), sameDayIn('2026-02', '2026-03-05')],
    ['2026-02-28', '2026-02-05'],
  )
})
