/*
 * Checks the calendar arithmetic on days and months written as text, and what counts as today.
 * Today comes from ORVEL_TODAY if that has the form of a day, and otherwise from the clock in the
 * local time zone. Tests set both variables and the mocked clock for the whole process, so
 * afterEach() has to undo them.
 */
import { equal } from 'node:assert/strict'
import { afterEach, mock, test } from 'node:test'
import {
  addDays,
  addMonths,
  calendarDate,
  currentMonth,
  daysBetween,
  daysSince,
  formatMonthLabel,
  monthEnd,
  monthEndOrToday,
  todayDate,
  todayIso,
} from '../../../src/budget/money/days.ts'

afterEach(() => {
  delete process.env.ORVEL_TODAY
  delete process.env.TZ
  mock.timers.reset()
})

test('today is the day on this machine, unless a text in the form of a day fixes it', () => {
  process.env.ORVEL_TODAY = '2026-02-14'
  equal(todayIso(), '2026-02-14')
  equal(currentMonth(), '2026-02')
  // A fixed day becomes noon in local time; the month index 1 is February.
  equal(todayDate().getTime(), new Date(2026, 1, 14, 12).getTime())

  const now = new Date('2026-03-08T23:30Z')
  mock.timers.enable({ apis: ['Date'], now })
  process.env.TZ = 'Europe/Berlin'
  process.env.ORVEL_TODAY = '14.2.2026'
  // Half past eleven at night in UTC is already 00:30 on 9 March in Berlin, so a day cut from the
  // UTC time would be one short. The text with dots is ignored.
  equal(todayIso(), '2026-03-09')
  equal(todayDate().getTime(), now.getTime())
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
  for (const end of ['2024-02-29', '2000-02-29', '2100-02-28', '2026-02-28', '2026-12-31', '2026-04-30']) {
    equal(monthEnd(end.slice(0, 7)), end)
  }
})

test('figures to date end today while the month runs', () => {
  // A month that has not begun ends on its last day as well, not on today.
  for (const [today, end] of [
    ['2026-02-28', '2026-03-31'],
    ['2026-03-01', '2026-03-01'],
    ['2026-03-15', '2026-03-15'],
    ['2026-03-31', '2026-03-31'],
    ['2026-04-01', '2026-03-31'],
  ]) {
    equal(monthEndOrToday('2026-03', today), end)
  }
})

test('days are counted from the first to the second', () => {
  equal(daysBetween('2026-03-01', '2026-02-27'), -2)
  equal(daysBetween('2024-02-28', '2024-03-01'), 2)
  // The hour does not count: from the 1st to the 8th is 7 days, though little more than six pass
  // before midnight.
  equal(daysSince('2026-03-01T23:00:00Z', '2026-03-08'), 7)
})

test('no clock change moves a day', () => {
  // There, 29 March 2026 lasts 23 hours and 25 October 25.
  process.env.TZ = 'Europe/Berlin'
  equal(addDays('2026-03-30', -1), '2026-03-29')
  equal(addDays('2026-10-25', 1), '2026-10-26')
  // Dividing the 23 hours of that day by 24 and rounding down would give 0.
  equal(daysBetween('2026-03-29', '2026-03-30'), 1)
  equal(addDays('2024-02-28', 1), '2024-02-29')
  equal(addDays('2026-01-01', -1), '2025-12-31')
})

test('a month is labelled in English', () => {
  equal(formatMonthLabel('2026-01'), 'January 2026')
  equal(formatMonthLabel('2026-12-24', { short: true }), 'Dec 2026')
  equal(formatMonthLabel('2026-01', { withYear: false }), 'January')
  // There is no month 13, so the text comes back as it was.
  equal(formatMonthLabel('2026-13', { short: true, withYear: false }), '2026-13')
})

test('only real days are days', () => {
  equal(calendarDate(2024, 2, 29), '2024-02-29')
  equal(calendarDate(2023, 2, 29), null)
  equal(calendarDate(2024, 13, 1), null)
  equal(calendarDate(Number.NaN, 1, 1), null)
})
