/*
 * Checks how dates in cells are read into the form year-month-day, in many scripts, languages and
 * calendars, and which texts must be refused. parseDate reads a single cell and takes the order of
 * day and month as an option; detectDateOrder finds that order from a whole column and falls back
 * on the region. isDateLike has to agree with parseDate on the cells tested for both.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { detectDateOrder, isDateLike, parseDate } from '../../../src/import/table/cell-dates.ts'
import { readOlder } from '../../../src/import/table/older-reading.ts'

// The region is shared, and the test of the column orders changes it in a loop. If that loop stops
// at a failure, the region of the failed case would otherwise carry over into the next test.
afterEach(() => setCurrentRegion('US'))

test('a date is read however the bank writes it', () => {
  // Years of other calendars are converted: R6 is 2018 + 6 = 2024, H31 is 1988 + 31 = 2019, the
  // Thai year 2567 is 2567 - 543 = 2024, and 113 of the Republic is 113 + 1911 = 2024. A bare 67
  // is taken as 2567 cut short, not as 2067.
  for (const [cell, date] of [
    ['2024-03-05', '2024-03-05'],
    ['2024-03-05T10:20:00Z', '2024-03-05'],
    ['2024-03-05 10:20:30.123 +0000', '2024-03-05'],
    ['20240305', '2024-03-05'],
    ['2024/3/5', '2024-03-05'],
    ['2024.03.05.', '2024-03-05'],
    ['2024. 3. 5.', '2024-03-05'],
    ['2024年3月5日', '2024-03-05'],
    ['2024년 3월 5일 10:20', '2024-03-05'],
    ['２０２４／０３／０５', '2024-03-05'],
    ['R6.3.5', '2024-03-05'],
    ['H31.4.30', '2019-04-30'],
    ['令和8年7月1日', '2026-07-01'],
    ['令和元年5月1日(水)', '2019-05-01'],
    ['05.03.24', '2024-03-05'],
    ['05.03.2024.', '2024-03-05'],
    ['5. 3. 2024', '2024-03-05'],
    ['31.12.2024, 10:20', '2024-12-31'],
    ['12/31/2024 3:15 p.m.', '2024-12-31'],
    ['05/03/2024 3:15 p. m.', '2024-05-03'],
    ['March 5, 2024 at 3:15\u202fPM', '2024-03-05'],
    ['5.3.2024 klo 12.34', '2024-03-05'],
    ['5 бер. 2024 р., 12:34', '2024-03-05'],
    ['05/03/67', '2024-05-03'],
    ['09/16/2020 as of 09/15/2020', '2020-09-16'],
    ['5 March 2024', '2024-03-05'],
    ['05-Mar-24', '2024-03-05'],
    ['05MAR2024', '2024-03-05'],
    ['Tue, March 5, 2024', '2024-03-05'],
    ['5. März 2024', '2024-03-05'],
    ['05/ENE/2024', '2024-01-05'],
    ['5 de septiembre de 2024', '2024-09-05'],
    ["5 Mar '24", '2024-03-05'],
    ['2024:03:05 10:20:30', '2024-03-05'],
    ['05.03.202410:20', '2024-03-05'],
    ['05-MAR-24 10.20.30.000000 AM', '2024-03-05'],
    ['05/03/2024 15:20 IST', '2024-05-03'],
    ['Di., 05.03.2024', '2024-03-05'],
    ['5 Mart 2024 Salı', '2024-03-05'],
    ['5 มี.ค. 2567', '2024-03-05'],
    ['5 كانون الثاني 2024', '2024-01-05'],
    ['5. srpnja 2024', '2024-07-05'],
    ['ngày 5 tháng 3 năm 2024', '2024-03-05'],
    ['民國113年3月5日', '2024-03-05'],
    ['1445/08/24', '2024-03-05'],
    ['١٤٤٥/٠٨/٢٤ هـ', '2024-03-05'],
  ]) {
    equal(parseDate(cell), date, cell)
    equal(isDateLike(cell), true, cell)
  }
})

test('day and month change places only where both are numbers', () => {
  // With slashes the month comes first unless the second argument says otherwise. With points the
  // day comes first without being told.
  equal(parseDate('03/05/2024'), '2024-03-05')
  equal(parseDate('03/05/2024', true), '2024-05-03')
  equal(parseDate('03.05.2024'), '2024-05-03')
})

test('no day is made up', () => {
  // Some of these days do not exist, such as 30 February or a month 13. Others lie outside the
  // accepted years, where 1969-12-31 and 2101-01-01 are both refused. The rest lack a part of the
  // date or have other words or numbers around it.
  for (const cell of [
    ...[
      '2024-02-30',
      '31.02.2024',
      '13/13/2024',
      '12345678',
      '1969-12-31',
      '2101-01-01',
      '03 Dec 3019',
      '12:30',
      '12.50',
    ],
    ...['30/13/1445', 'Mar 12 Bus', 'Di 12.50', 'CAFE 5 MAY 12'],
    ...['Total 12', 'May 2024', 'SHOP 12, 2024', '05.03.2024 POS 12,50', '', ' '],
  ]) {
    equal(parseDate(cell), null, cell)
    equal(isDateLike(cell), false, cell)
  }
})

test('a text that begins with a date is no date', () => {
  // The first is a text and the second a reference number, and both would be lost as names or
  // codes if the leading date were enough.
  equal(isDateLike('2024-03-05 Transfer to savings'), false)
  equal(isDateLike('2024-03-05-00017'), false)
})

test('a date column proves its order, or follows the country', () => {
  // A 13 in the first or second place proves the order. Where one column has both, the proofs
  // cancel each other and the region decides, as it does for 01/02/2024. Times behind the date and
  // empty cells do not disturb the result.
  for (const [cells, order, dayFirst, region = 'US'] of [
    [['13/01/2024', '02/01/2024'], 'dmy', true],
    [['13/01/2024 10:20'], 'dmy', true],
    [['5. 3. 2024'], 'dmy', true],
    [['01/13/2024'], 'mdy', false],
    [['01/02/2024'], 'ambiguous', false],
    [['01/02/2024'], 'ambiguous', true, 'GB'],
    [['01/02/2024'], 'ambiguous', false, 'JP'],
    [['13/01/2024', '01/13/2024'], 'ambiguous', true, 'GB'],
    [['2024-01-02', ''], 'iso', false],
    [['5 March 2024'], 'none', false],
  ] as const) {
    setCurrentRegion(region)
    deepEqual(detectDateOrder(cells), { order, dayFirst }, cells.join())
  }
})

test('the older reading knows months in English only, and no year, month and day in words', () => {
  // The same text is asked before, during and after the older reading, so an answer remembered
  // from one reading and given in the other would fail.
  equal(isDateLike('5 mai 2024'), true)
  for (const [cell, date] of [
    ['5 mai 2024', null],
    ['2024年3月5日', null],
    ['5 May 2024', '2024-05-05'],
  ]) {
    equal(
      readOlder(() => parseDate(cell!)),
      date,
    )
  }
  // A time behind the date hides it from the older reading, while the current one proves 'dmy'
  // from the same cell.
  equal(readOlder(() => detectDateOrder(['13/01/2024 10:20'])).order, 'none')
  equal(isDateLike('5 mai 2024'), true)
})
