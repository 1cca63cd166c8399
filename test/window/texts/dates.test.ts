/*
 * Pins the labels for months, days and spans in both window languages, for malformed keys and
 * under far-apart time zones. The tests change two things the whole process shares, the language
 * and TZ, so both are put back after each one.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import {
  dateSpanLabel,
  dayLabel,
  englishMonthLabel,
  fullDayLabel,
  uiMonthLabel,
  uiMonthName,
  weekdayInitials,
} from '../../../src/window/texts/dates.ts'
import { setUiLanguage } from '../../../src/window/texts/ui-language.ts'

const machineZone = process.env.TZ

afterEach(() => {
  setUiLanguage('en')
  // Assigning undefined to an environment variable would store the word "undefined", hence the
  // fallback.
  process.env.TZ = machineZone ?? 'UTC'
})

test('months and days are written in the language of the window', () => {
  // A function, so that the same calls run again after the language has changed.
  const labels = () => [
    uiMonthLabel('2026-03'),
    uiMonthLabel('2026-03', true),
    uiMonthName('2026-12'),
    uiMonthName('2026-12', true),
    dayLabel('2026-03-01'),
    weekdayInitials().join(''),
    dateSpanLabel('2026-01-04', '2026-03-01'),
    dateSpanLabel('2025-12-30', '2026-01-04'),
    dateSpanLabel('2026-01-04', '2026-01-04'),
    englishMonthLabel('2026-03'),
  ]
  // A span names its year once when both ends share it, and a span of one day is written as that
  // day.
  deepEqual(labels(), [
    ...['March 2026', 'Mar 2026', 'December', 'Dec', 'Mar 1', 'SMTWTFS'],
    ...['Jan 4 – Mar 1, 2026', 'Dec 30, 2025 – Jan 4, 2026', 'Jan 4, 2026', 'March 2026'],
  ])
  setUiLanguage('ja')
  // englishMonthLabel stays English whatever the window speaks.
  deepEqual(labels(), [
    ...['2026年3月', '2026年3月', '12月', '12月', '3月1日', '日月火水木金土'],
    ...['2026年1月4日〜3月1日', '2025年12月30日〜2026年1月4日', '2026年1月4日', 'March 2026'],
  ])
})

test('what is no month or day is shown as it is', () => {
  for (const key of ['2026-13', '2026-00', '2026', 'soon', '']) {
    deepEqual([uiMonthLabel(key), uiMonthName(key), englishMonthLabel(key)], [key, key, key])
  }
  for (const day of ['2026-13-01', 'soon', '']) equal(dayLabel(day), day)
})

test('what is no day has no full label', () => {
  equal(fullDayLabel('2026-03-01'), 'Mar 1, 2026')
  // The shape is not enough: February 30 is refused as well.
  for (const text of ['', '2026-03', '2026-02-30', 'soon']) equal(fullDayLabel(text), '', text)
})

test('no time zone moves a date', () => {
  for (const zone of ['Pacific/Kiritimati', 'Pacific/Pago_Pago', 'America/Santiago']) {
    process.env.TZ = zone
    // The day is taken as written. As an instant this is 10:59 UTC on March 2, which is already
    // March 3 in Kiritimati.
    equal(dayLabel('2026-03-01T23:59:59.999-11:00'), 'Mar 1', zone)
    equal(uiMonthLabel('2026-03'), 'March 2026', zone)
    equal(weekdayInitials().join(''), 'SMTWTFS', zone)
  }
})
