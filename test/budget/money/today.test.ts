/*
 * Checks the day that counts as today and the month arithmetic built on it. Today comes from an
 * environment variable if that holds a day in ISO form, else from the clock in the local time
 * zone. Both belong to the whole process, so they are restored after each test.
 */
import { equal } from 'node:assert/strict'
import { afterEach, mock, test } from 'node:test'
import {
  currentMonth,
  daysSince,
  lastDayBeside,
  monthEndOrToday,
  todayDate,
  todayIso,
} from '../../../src/budget/money/today.ts'

afterEach(() => {
  delete process.env.ORVEL_TODAY
  delete process.env.TZ
  mock.timers.reset()
})

test('today is the day on this machine, unless a text in the form of a day fixes it', () => {
  process.env.ORVEL_TODAY = '2026-02-14'
  equal(todayIso(), '2026-02-14')
  equal(currentMonth(), '2026-02')
  equal(todayDate().getTime(), new Date(2026, 1, 14, 12).getTime())

  // Half past eleven at night in UTC is already 00:30 on March 9 in Berlin. The text '14.2.2026'
  // is not in the form of a day and is passed over.
  const now = new Date('2026-03-08T23:30Z')
  mock.timers.enable({ apis: ['Date'], now })
  process.env.TZ = 'Europe/Berlin'
  process.env.ORVEL_TODAY = '14.2.2026'
  equal(todayIso(), '2026-03-09')
  equal(todayDate().getTime(), now.getTime())
})

test('figures to date end today while the month runs', () => {
  // Today is the end only if it lies within March; a day before or after the month gives March 31.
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

test('the days since a moment are counted to today', () => {
  equal(daysSince('2026-03-01T23:00:00Z', '2026-03-08'), 7)
})

test('a month stands beside the same days of another while one of the two runs', () => {
  // February has no 30th, so its last day stands in. With neither month running, January is taken
  // whole.
  for (const [month, other, day] of [
    ['2026-03', '2026-02', '2026-02-28'],
    ['2026-02', '2026-03', '2026-03-30'],
    ['2026-02', '2026-01', '2026-01-31'],
  ]) {
    equal(lastDayBeside(month, other, '2026-03-30'), day)
  }
})
