/*
 * Pins down which stretch of time a question means, with today fixed to June 18, 2026, so that
 * relative words have one right answer. Each question passes through normalizeDateWords and then
 * readPeriod, and the period is shortened to text such as '2026-03' or '2026-03-01..2026-05-15'
 * for the tables. Imports are evaluated before the date is set, so the code under test has to look
 * up today when it is called. The last test also changes the stored region, which decides the
 * order of day and month.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { monthsFromTo } from '../../../src/bridge/days.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { normalizeDateWords } from '../../../src/llm/reader/date-words.ts'
import { readPeriod } from '../../../src/llm/reader/period.ts'
import { periodText } from './period-text.ts'

// A Thursday.
process.env.ORVEL_TODAY = '2026-06-18'
/**
 * Twenty months, newest first as in the names fixture. The oldest one matters: 'until february'
 * has no start of its own and so begins at 2024-11.
 */
const context = { screenMonth: '2026-06', months: monthsFromTo('2024-11', '2026-06').reverse() }

/**
 * Tests about a shorter or different ledger pass their own context as the second argument.
 */
function read(question: string, seen = context) {
  // Only the period is turned into text. The other fields are passed on untouched, so a deepEqual
  // on the whole result also fails on an unexpected field, even one that is present but undefined.
  const { period, ...reading } = readPeriod(normalizeDateWords(question), seen)
  return { period: periodText(period), ...reading }
}

// A bare month is the latest one that has begun, so 'gifts in december' is 2025-12, but 'will i
// spend more in october' looks ahead to 2026-10. Weekdays count from Thursday, June 18: 'on
// friday' is June 12 and 'next friday' June 19. 'in the past month' is thirty days, May 20 to June
// 18, with both ends included. A day that does not exist is pulled back, so April 31 ends the
// range on April 30. Ranges stay in whole months unless a day is involved: 'since the start of
// may' gives months, 'since march 3' gives days up to today.
test('the time that a question names is the one that a person means', () => {
  for (const [question, period] of [
    ['groceries in march', '2026-03'],
    ['gifts in december', '2025-12'],
    ['march last year', '2025-03'],
    ['last year in march', '2025-03'],
    ['how much in 2025 did i spend on gifts in december', '2025-12'],
    ['this month last year', '2025-06'],
    ['my most expensive month last year', '2025-01..2025-12'],
    ['march of 2025', '2025-03'],
    ['the biggest purchase of the year', '2026-01..2026-06'],
    ['the biggest purchase at costco of the year', '2026-01..2026-06'],
    ['the biggest purchase of the year 2025', '2025-01..2025-12'],
    ['from november to february', '2025-11..2026-02'],
    ['food and dining from january to february', '2026-01..2026-02'],
    ['bills due from june 20 to january 3', '2026-06-20..2027-01-03'],
    ['from april to august', '2026-04..2026-08'],
    ['in the stretch beginning on march 1 and running through may 15', '2026-03-01..2026-05-15'],
    ['as of may 10', '2026-05-01..2026-05-10'],
    ['for the last full month', '2026-05'],
    ["in '25", '2025-01..2025-12'],
    ['in may and april', '2026-04..2026-05'],
    ['between september 5 and september 16 last year', '2025-09-05..2025-09-16'],
    ['from april 1 to april 31', '2026-04-01..2026-04-30'],
    ['december 20 to january 5', '2025-12-20..2026-01-05'],
    ['in march 3 purchases', '2026-03'],
    ['the last two months', '2026-05..2026-06'],
    ['in the past 3 months', '2026-04..2026-06'],
    ['in the past month', '2026-05-20..2026-06-18'],
    ['in the past year', '2025-07..2026-06'],
    ['two months ago', '2026-04'],
    ['the month before last', '2026-04'],
    ['the month before march', '2026-02'],
    ['this quarter', '2026-04..2026-06'],
    ['last quarter', '2026-01..2026-03'],
    ['the last quarter of 2025', '2025-10..2025-12'],
    ['in q4', '2025-10..2025-12'],
    ['the first half of 2025', '2025-01..2025-06'],
    ['last summer', '2025-06..2025-08'],
    ['in 2024 and 2025', '2024-01..2025-12'],
    ['charged me in q1', '2026-01..2026-03'],
    ['in total last year', '2025-01..2025-12'],
    ['so far in 2025', '2025-01..2025-12'],
    ['year to date', '2026-01..2026-06'],
    ['since 2025', '2025-01..2026-06'],
    ['since the start of may', '2026-05..2026-06'],
    ['since march 3', '2026-03-03..2026-06-18'],
    ['after march 15', '2026-03-16..2026-06-18'],
    ['before 2026', '2024-11..2025-12'],
    ['until february', '2024-11..2026-02'],
    ['from february to now', '2026-02..2026-06'],
    ['from the start of the year until march', '2026-01..2026-03'],
    ['purchases from march', '2026-03'],
    ['from last month', '2026-05'],
    ['yesterday', '2026-06-17..2026-06-17'],
    ['last week', '2026-06-08..2026-06-14'],
    ['this week', '2026-06-15..2026-06-18'],
    ['the previous week', '2026-06-08..2026-06-14'],
    ['the previous quarter', '2026-01..2026-03'],
    ['by month before february 2026', '2024-11..2026-01'],
    ['at least $20 until the end of march', '2024-11..2026-03'],
    ['money gone through last month', '2026-05'],
    // Where a shop was cut from "went to Costco today".
    ['went to        today', '2026-06-18..2026-06-18'],
    ['on friday', '2026-06-12..2026-06-12'],
    ['at the weekend', '2026-06-13..2026-06-14'],
    ['next friday', '2026-06-19..2026-06-19'],
    ['on the 25th', '2026-05-25..2026-05-25'],
    ['the first week of may', '2026-05-01..2026-05-07'],
    ['between the 10th and the 20th of april', '2026-04-10..2026-04-20'],
    ['10-20 april groceries', '2026-04-10..2026-04-20'],
    ['before the 10th', '2026-06-01..2026-06-09'],
    ['the 5th of last month', '2026-05-05..2026-05-05'],
    ['on this day last year', '2025-06-18..2025-06-18'],
    ['march two years ago', '2024-03'],
    ['quarter to date', '2026-04..2026-06'],
    ['the week before christmas', '2025-12-18..2025-12-24'],
    ['from the 1st to the 15th', '2026-06-01..2026-06-15'],
    ['until may 15 how much did i spend in may', '2026-05-01..2026-05-15'],
    ['what had i spent by may 15', '2026-05-01..2026-05-15'],
    ['mid march', '2026-03-11..2026-03-20'],
    ['late april', '2026-04-21..2026-04-30'],
    ['at the end of may', '2026-05-21..2026-05-31'],
    ['what was left at the end of may', '2026-05'],
    ['until the end of may', '2024-11..2026-05'],
    ['at the end of last month', '2026-05-21..2026-05-31'],
    ['half a year ago', '2025-12'],
    ['the first three months of the year', '2026-01..2026-03'],
    ['the last two months of 2025', '2025-11..2025-12'],
    ['the last 3 full months', '2026-03..2026-05'],
    ['half a year of coffee', '2026-01..2026-06'],
    ['winter 2025', '2025-12..2026-02'],
    ["on new year's eve", '2025-12-31..2025-12-31'],
    ['the weekend of june 6', '2026-06-06..2026-06-07'],
    ['calendar week 20', '2026-05-11..2026-05-17'],
    ["may '25", '2025-05'],
    ['in april 26', '2026-04'],
    ['march a year ago', '2025-03'],
    ['may/june', '2026-05..2026-06'],
    ['next month', '2026-07'],
    ['will i spend more in october', '2026-10'],
    ['did i ever spend more in march', '2026-03'],
    ['have i ever been there', 'all'],
  ]) {
    const reading = read(question)
    // Compares two fields and no more, so a row here may also carry months or a reading without
    // failing. Those are tested further down.
    deepEqual([reading.period, reading.explicit], [period, true], question)
  }
})

// Here the period falls back to the month on screen and explicit is false, which tells a caller
// that the time was assumed. The traps are 'may' as a verb or a street, amounts that look like
// years, such as $2025, and weekdays in the plural, which name a habit and no day.
test('what only looks like a time names none', () => {
  for (const question of [
    'may i see my spending',
    'how does apr work?',
    'over $2025 on rent',
    'spent 2000 at the cinema',
    'at may street kitchen',
    'what does netflix cost today',
    'how much do i spend on fridays',
  ]) {
    deepEqual(read(question), { period: '2026-06', explicit: false }, question)
  }
  // Ranking months makes no sense within one month, so the fallback is the whole ledger instead of
  // the screen month. It still counts as assumed.
  deepEqual(read('which month was the dearest'), { period: 'all', explicit: false })
  equal(
    read('how much do i spend per week').reading,
    'Orvel groups by month, category, merchant or account, not by week or day.',
  )
  // Asking for a grouping by year widens the period in the same way, and the reading tells the
  // user that this grouping does not exist.
  deepEqual(read('what did i spend by year'), {
    ...{ period: 'all', explicit: false },
    reading: 'Orvel groups by month, category, merchant or account, not by year or quarter.',
  })
})

// The period alone would be wrong for a list with gaps: 'march and may' spans 2026-03..2026-05,
// and only the months field shows that April was not asked for. In 'january to march and may' the
// range is written out and joined with the single month. One year at the end holds for the whole
// list, as in 'march, april and june 2025'.
test('a list keeps the months that it leaves out apart', () => {
  for (const [question, period, months] of [
    ['march and may', '2026-03..2026-05', ['2026-03', '2026-05']],
    ['in march and then in may', '2026-03..2026-05', ['2026-03', '2026-05']],
    ['this month and last month', '2026-05..2026-06', ['2026-05', '2026-06']],
    ['march, april and june 2025', '2025-03..2025-06', ['2025-03', '2025-04', '2025-06']],
    ['january to march and may', '2026-01..2026-05', ['2026-01', '2026-02', '2026-03', '2026-05']],
    ['jan feb mar', '2026-01..2026-03', ['2026-01', '2026-02', '2026-03']],
    ['may vs april vs march', '2026-03..2026-05', ['2026-03', '2026-04', '2026-05']],
    ['december and june', '2025-12..2026-06', ['2025-12', '2026-06']],
  ] as const) {
    // The months come oldest first, whatever the order in the question: 'may vs april vs march'
    // starts with 2026-03.
    deepEqual(read(question), { period, explicit: true, months }, question)
  }
})

// With March 2026 on screen, June has not come yet, so it means 2025-06. A ledger that already
// holds 2026-06 wins over that rule. 'since june' keeps 2025-06 even then, because its range ends
// at the screen month and 2026-06 would lie behind that end.
test('a month without a year is its last one, or the one that the ledger holds', () => {
  const march = { screenMonth: '2026-03', months: [] }
  equal(read('in june', march).period, '2025-06')
  equal(read('in june', { ...march, months: ['2026-06'] }).period, '2026-06')
  equal(read('since june', { ...march, months: ['2026-06'] }).period, '2025-06..2026-03')
})

// This ledger starts in April 2025, so 'how much in 2025' covers nine months and the answer has to
// say so. A range that runs backwards is swapped, not refused, and the swap is told as well.
test('an answer says how a time was read where that was a choice', () => {
  const short = { screenMonth: '2026-06', months: monthsFromTo('2025-04', '2026-06') }
  for (const [question, period, reading] of [
    [
      'from may 2026 to march 2025',
      '2025-03..2026-05',
      'May 2026 to March 2025 runs backwards, so it was read as March 2025 to May 2026.',
    ],
    [
      '2026-04-10 to 2026-04-01',
      '2026-04-01..2026-04-10',
      'April 10, 2026 to April 1, 2026 runs backwards, so it was read as April 1, 2026 to April 10, 2026.',
    ],
    [
      'how much in 2025',
      '2025-04..2025-12',
      'Your ledger holds 2025 from April 2025 to December 2025, so that is what 2025 covers here.',
    ],
  ]) {
    // The whole result is compared, so the wording of the reading is fixed to the letter.
    deepEqual(read(question, short), { period, explicit: true, reading }, question)
  }
})

// '3/4/2026' is March 4 for US and April 3 for DE. '25/4/2026' is April 25 even for US, since
// there is no month 25. A year given at the end of a range holds for its start too: '8.8. to
// 15.8.2025' begins in August 2025.
test('a date in digits is read in the order of the country, unless it proves its own', () => {
  for (const [region, question, period] of [
    ['US', 'on 3/4/2026', '2026-03-04..2026-03-04'],
    ['DE', 'on 3/4/2026', '2026-04-03..2026-04-03'],
    ['US', 'on 25/4/2026', '2026-04-25..2026-04-25'],
    ['JP', 'from 5/3 to 5/6', '2026-05-03..2026-05-06'],
    ['DE', 'since 7.2.', '2026-02-07..2026-06-18'],
    ['DE', 'from 8.8. to 15.8.2025', '2025-08-08..2025-08-15'],
    ['DE', 'groceries 1.4.-15.4.', '2026-04-01..2026-04-15'],
    ['DE', '10.-20. april', '2026-04-10..2026-04-20'],
    ['US', '4/1-4/15 groceries', '2026-04-01..2026-04-15'],
    ['US', 'groceries 5/1 to 5/15', '2026-05-01..2026-05-15'],
    ['US', 'in 5/2026', '2026-05'],
    ['JP', '2026年5月', '2026-05'],
    ['JP', 'on 5月12日', '2026-05-12..2026-05-12'],
    ['DE', 'on 3 march', '2026-03-03..2026-03-03'],
  ]) {
    setCurrentRegion(region)
    equal(read(question).period, period, `${question} (${region})`)
  }
  // The last row leaves DE behind. Without this, a test added below would read '3/4' with the day
  // first.
  setCurrentRegion('US')
})
