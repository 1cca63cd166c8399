/*
 * Checks how a question that sets one time against another is split into a subject and a
 * comparator. Questions mostly go through the date normaliser first, then through the comparison
 * reader, and the two periods are printed as one string for the tables. Today and the month on
 * screen are both fixed in June 2026, and the expected periods depend on them. Further tests cover
 * what is no comparison, the mode of comparing, the direction of a ranking, and environment
 * switches that restore older readings.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { monthsFromTo } from '../../../src/bridge/days.ts'
import { readCompareMode, readComparisonPeriods } from '../../../src/llm/reader/comparison.ts'
import { normalizeDateWords } from '../../../src/llm/reader/date-words.ts'
import { yearOfBareMonth } from '../../../src/llm/reader/month-words.ts'
import { monthRankDirection } from '../../../src/llm/reader/ranking.ts'
import { periodText } from './period-text.ts'

// Every "this", "last" and "ago" below is counted from this Thursday, so changing it changes most
// expected periods.
process.env.ORVEL_TODAY = '2026-06-18'
const context = { screenMonth: '2026-06', months: monthsFromTo('2024-01', '2026-06').reverse() }

/**
 * Gives "subject | comparator", or null when the reader finds no comparison. Normalising comes
 * first because the reader is meant to see dates in their one written form.
 */
function sidesOf(question: string): string | null {
  const sides = readComparisonPeriods(normalizeDateWords(question), context)
  return sides && `${periodText(sides.subject)} | ${periodText(sides.comparator)}`
}

test('each side of a comparison is the time that it names', () => {
  // With "vs" the side named first is the subject, but "from april to may" and "the difference
  // between may and april" make the second one the subject. A year at the end reaches back over
  // months in calendar order, so "march vs april 2025" is 2025 twice. "Last month" is May when set
  // against March, but April when May itself is the subject, which keeps May from meeting itself.
  // Weeks run from Monday to Sunday, and this week stops at today, the 18th.
  for (const [question, sides] of [
    ['march vs april', '2026-03 | 2026-04'],
    ['did i spend more in may than in april', '2026-05 | 2026-04'],
    ['groceries in april vs groceries in may', '2026-04 | 2026-05'],
    ['compare groceries this month to last month', '2026-06 | 2026-05'],
    ['compare january to march with april to june', '2026-01..2026-03 | 2026-04..2026-06'],
    ['is april or may higher', '2026-04 | 2026-05'],
    // This summer has hardly begun.
    ['was gas higher in winter or summer', '2025-12..2026-02 | 2025-06..2025-08'],
    ['is this more than in may at the same time', '2026-06 | 2026-05-01..2026-05-18'],
    ['groceries this month compared to this time last year', '2026-06 | 2025-06-01..2025-06-18'],
    ['groceries in april compared to the same time last year', '2026-04 | 2025-04'],
    ['q1 vs q2', '2026-01..2026-03 | 2026-04..2026-06'],
    ['q1 vs q2 2025', '2025-01..2025-03 | 2025-04..2025-06'],
    ['2024 vs 2025', '2024-01..2024-12 | 2025-01..2025-12'],
    ['was 2025 higher than 2024', '2025-01..2025-12 | 2024-01..2024-12'],
    ['last week compared to the week before', '2026-06-08..2026-06-14 | 2026-06-01..2026-06-07'],
    ['this quarter or last quarter', '2026-04..2026-06 | 2026-01..2026-03'],
    ['this week vs last week', '2026-06-15..2026-06-18 | 2026-06-08..2026-06-14'],
    ['last week vs the previous week', '2026-06-08..2026-06-14 | 2026-06-01..2026-06-07'],
    ['this may vs last may', '2026-05 | 2025-05'],
    ['compare this june to last june', '2026-06 | 2025-06'],
    ['june vs june 2025', '2026-06 | 2025-06'],
    ['march vs april 2025', '2025-03 | 2025-04'],
    ['is may higher than last year', '2026-05 | 2025-05'],
    // Half a year is set against as much of the last one.
    ['this year vs last year', '2026-01..2026-06 | 2025-01-01..2025-06-18'],
    ['may vs last month', '2026-05 | 2026-04'],
    ['compare march to the previous month', '2026-03 | 2026-02'],
    ['compare march to february', '2026-03 | 2026-02'],
    ['march vs the same month last year', '2026-03 | 2025-03'],
    ['compare april with a year ago', '2026-04 | 2025-04'],
    ['this year vs the same period last year', '2026-01..2026-06 | 2025-01-01..2025-06-18'],
    ['two months ago vs now', '2026-04 | 2026-06'],
    ['did we spend less this month than last', '2026-06 | 2026-05'],
    ['what changed from april to may', '2026-05 | 2026-04'],
    ['the difference between groceries in may and in april', '2026-04 | 2026-05'],
    ['q4 2025 vs the previous quarter', '2025-10..2025-12 | 2025-07..2025-09'],
    ['compare november with q2 2025', '2025-11 | 2025-04..2025-06'],
    // Both runs end today by themselves, and would count some days twice.
    ['last 3 months vs previous 3 months', '2026-04..2026-06 | 2026-01..2026-03'],
    ['last 6 months vs the previous 6 months', '2026-01..2026-06 | 2025-07..2025-12'],
    ['last 30 days vs the previous 30 days', '2026-05-20..2026-06-18 | 2026-04-20..2026-05-19'],
    ['compared to last month, how is march', '2026-03 | 2026-05'],
    // Out of the calendar's order each month has a year of its own, unlike "march vs april 2025".
    ['compare may with january 2025', '2026-05 | 2025-01'],
  ]) {
    equal(sidesOf(question), sides, question)
  }
})

test('the other time is counted from the one named first, and not from today', () => {
  // The comparator moves with the subject: "the three months before" March to May are December to
  // February, across the turn of the year. "The week before" is always seven days ending the day
  // before the subject starts, so the eight days of May 3 to 10 are set against April 26 to May 2.
  // The halves of May are 15 and 16 days long.
  for (const [question, sides] of [
    ['march to may vs the three months before', '2026-03..2026-05 | 2025-12..2026-02'],
    ['q4 2025 vs the three months before', '2025-10..2025-12 | 2025-07..2025-09'],
    ['april vs the month after', '2026-04 | 2026-05'],
    ['compared to the month before, how was april', '2026-04 | 2026-03'],
    ['may 3 to 10 vs the week before', '2026-05-03..2026-05-10 | 2026-04-26..2026-05-02'],
    ['may 3 to 10 vs the same days in april', '2026-05-03..2026-05-10 | 2026-04-03..2026-04-10'],
    ['the first half of may vs the second half', '2026-05-01..2026-05-15 | 2026-05-16..2026-05-31'],
    ['may 3 to 10 vs last year', '2026-05-03..2026-05-10 | 2025-05-03..2025-05-10'],
    ['january to may compared with last year', '2026-01..2026-05 | 2025-01..2025-05'],
    ['march to may vs the same months last year', '2026-03..2026-05 | 2025-03..2025-05'],
    ['q1 2025 vs last year', '2025-01..2025-03 | 2024-01..2024-03'],
    ['less this month than last year so far', '2026-06 | 2025-06-01..2025-06-18'],
    ['this year vs this time last year', '2026-01..2026-06 | 2025-01-01..2025-06-18'],
  ]) {
    equal(sidesOf(question), sides, question)
  }
  // With March on screen, "this year" ends there.
  const march = { ...context, screenMonth: '2026-03' }
  const other = readComparisonPeriods('this year vs last year', march)?.comparator
  // March is over by today's date, so last year is given in whole months. With June on screen the
  // same question cuts last year at 2025-06-18, because June is still running.
  equal(other && periodText(other), '2025-01..2025-03')
})

test('where only the other side is named, the time on screen is set against it', () => {
  // The missing side is normally the month on screen, 2026-06. Against a year it widens to the
  // year so far, so "rent vs last year" takes January to June and not June alone.
  for (const [question, sides] of [
    ['is rent higher than in march', '2026-06 | 2026-03'],
    ['is my spending up from last month', '2026-06 | 2026-05'],
    ['am i spending more than at this point last month', '2026-06 | 2026-05-01..2026-05-18'],
    ['less than last year so far', '2026-01-01..2026-06-18 | 2025-01-01..2025-06-18'],
    ['what grew since march', '2026-06 | 2026-03'],
    ['rent vs last year', '2026-01..2026-06 | 2025-01-01..2025-06-18'],
  ]) {
    equal(sidesOf(question), sides, question)
    // The flag tells a caller that the subject was filled in and not named. Here the question goes
    // in without normalising, so these wordings must be understood as typed too.
    equal(readComparisonPeriods(question, context)?.subjectDefaulted, true, question)
  }
})

test('what sets no two times against each other is no comparison of them', () => {
  // Some of these come close to a comparison. "From march to may" after "compare my spending" is
  // one span, though "what changed from april to may" has two sides. Coffee and gas in the same
  // May are two things, not two times, and three months in a list have no two sides. "Since march"
  // compares after "what grew" but not after "add up everything".
  for (const question of [
    'spent more than $500 in march',
    'more than usual in march',
    'income vs expenses in march',
    'more on coffee or on gas since march',
    'did i spend more in march than i earned',
    'did i spend more on coffee than on gas in may',
    'coffee in may vs gas in may',
    'compare coffee and gas in may',
    'compare april, may and june',
    'compare my spending from march to may',
    'add up everything since march',
  ]) {
    equal(sidesOf(question), null, question)
  }
})

test('lists stay lists, and a month against itself is told', () => {
  // The period for January and March runs through February, so only `subjectMonths` tells that
  // February was not named. The strict comparison also rules out extra fields such as
  // `subjectDefaulted`.
  deepEqual(readComparisonPeriods('january and march vs april and june', context), {
    subject: { kind: 'months', from: '2026-01', to: '2026-03' },
    comparator: { kind: 'months', from: '2026-04', to: '2026-06' },
    subjectMonths: ['2026-01', '2026-03'],
    comparatorMonths: ['2026-04', '2026-06'],
  })
  // The same month on both sides does not give null here, as it does for coffee and gas in May:
  // the result carries a sentence that says what is being compared.
  equal(readComparisonPeriods('march vs march', context)?.reading, 'Comparing March 2026 with itself.')
})

test('the kind of comparison and the end of a ranking are read from their words', () => {
  // "Flower" contains "lower", so the comparing words must be found as whole words and not as
  // parts of others.
  deepEqual(['higher than usual', 'flower shop in march', 'what changed'].map(readCompareMode), [
    'average',
    'none',
    'previous',
  ])
  // "Worst" depends on the figure: the month with the most spending, hence max, but the one with
  // the least income, hence min. "Best" alone gives null, because without a figure it has no clear
  // end, and "longest" ranks no amount.
  deepEqual(
    ['cheapest', 'worst', 'worst for income', 'best for income', 'best', 'longest'].map((word) =>
      monthRankDirection(`Which month was ${word}?`),
    ),
    ['min', 'max', 'min', 'max', null, null],
  )
})

test('a switch in the environment brings back how months were read before', (t) => {
  // All three are set together, so the results below do not show which switch governs which
  // reading.
  const switches = ['ORVEL_BARE_MONTH_OLD', 'ORVEL_CMP_SCREEN_YEAR', 'ORVEL_MONTH_RANK_SHORT']
  // The hook runs even when an assertion fails, so no switch leaks into other tests of this
  // process. The names are deleted because assigning undefined to an environment variable would
  // store the text "undefined".
  t.after(() => {
    for (const name of switches) delete process.env[name]
  })
  const march = { ...context, screenMonth: '2026-03' }
  // Called once before and once after the switches are set, so the three functions must read the
  // environment on each call and not when their modules load.
  const read = () => {
    const sides = readComparisonPeriods('november vs december', march)
    return [
      yearOfBareMonth(5, '2026-03', ['2026-06']),
      sides && periodText(sides.subject),
      monthRankDirection('which month was the dearest'),
    ]
  }
  // Month numbers count from 0, so 5 is June. Seen from March 2026 with 2026-06 in the ledger,
  // June belongs to 2026, while a bare November, with no such help, falls back to 2025.
  deepEqual(read(), [2026, '2025-11', 'max'])
  for (const name of switches) process.env[name] = '1'
  // With the switches on, both years flip: June goes back to 2025 and November forward to 2026.
  // "Dearest" no longer gives a direction.
  deepEqual(read(), [2025, '2026-11', null])
})
