/*
 * Checks how a short follow-up such as "the month before" is read against the period of the answer
 * it follows. Helpers build a told answer from a compact string and turn the period that was found
 * back into such a string, so the tables compare plain text. The expected times depend on a fixed
 * today, which is set after the imports have been evaluated and before the lookups run.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { monthsFromTo } from '../../../src/bridge/days.ts'
import type { QueryEntities } from '../../../src/budget/query/query-records.ts'
import type { Period, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { comparisonAfter } from '../../../src/llm/worksheet/edit-rules/comparisons.ts'
import { timeAfter } from '../../../src/llm/worksheet/times-after.ts'
import type { Told } from '../../../src/llm/worksheet/told.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { namesContext } from '../reader/names-context.ts'
import { periodText } from '../reader/period-text.ts'

// A Thursday.
process.env.ORVEL_TODAY = '2026-06-18'
/**
 * The known months end with the month of the fixed today. An expected time may still reach outside
 * them, as 2024-01..2024-12 does further down.
 */
const plan = { ...namesContext, months: monthsFromTo('2024-11', '2026-06').reverse() }

/** An answer about "2026-05", "2026-01..2026-03" or "2026-05-01..2026-05-07". */
function told(time: string, fields: Partial<Worksheet> = {}, entities?: QueryEntities): Told {
  return { query: worksheetOf({ period: periodOf(time), ...fields }), entities, earlier: [] }
}

/**
 * The shape of the string picks the kind: "2026-05" has 7 characters, so a longer start such as
 * "2026-05-01" holds a day and makes a range. "all" also has no second part, so it has to be
 * caught before the month branch.
 */
function periodOf(time: string): Period {
  const [from, to] = time.split('..')
  if (time === 'all') return { kind: 'all' }
  return to === undefined
    ? { kind: 'month', month: from }
    : { kind: from.length > 7 ? 'range' : 'months', from, to }
}

/**
 * Words that did not tell the time come back as rest and are put after a plus sign. An empty rest
 * is filtered out, so an expected period without a plus also proves that the whole text was used
 * up.
 */
function meant(text: string, answer: Told): string {
  const found = timeAfter(text, answer, plan)
  return found ? [periodText(found.period), found.rest.trim()].filter(Boolean).join(' + ') : 'none'
}

// A step has the size of what was told: after January to March, "the second" is April to June,
// while "the third" would begin after today and gives none. "Last year" cuts a period still
// running at the same day, so January to June 2026 becomes 2025-01-01..2025-06-18.
test('a follow-up means the time that lies beside the one that was told', () => {
  for (const [time, text, period] of [
    ['2026-05', 'the month before that', '2026-04'],
    ['2026-01', 'before that', '2025-12'],
    ['2025-12', 'the one after', '2026-01'],
    ['2026-05', 'the two months before', '2026-03..2026-04'],
    ['2026-05', 'the year before', '2025-05'],
    ['2026-05', 'the same month last year', '2025-05'],
    ['2025-05', 'same month last year', '2024-05'],
    ['2025-06', 'this june', '2026-06'],
    ['2025-06', 'march', '2025-03'],
    ['2026-05', 'in the same time', '2026-05'],
    ['2026-05', 'since then', '2026-05..2026-06'],
    ['2026-01..2026-03', 'in the second so far', '2026-04..2026-06'],
    ['2026-01..2026-03', 'the third', 'none'],
    ['2026-04..2026-06', 'the same quarter last year', '2025-04..2025-06'],
    ['2026-01..2026-06', 'before that', '2025-01..2025-12'],
    ['2026-01..2026-06', 'the same time last year', '2025-01-01..2025-06-18'],
    ['2026-05-01..2026-05-07', 'the second', '2026-05-08..2026-05-14'],
    ['2026-06-15..2026-06-18', 'the week before', '2026-06-08..2026-06-14'],
    ['2026-03-01..2026-03-01', 'the day before that', '2026-02-28..2026-02-28'],
    ['2026-04-04..2026-04-04', 'the 21st', '2026-04-21..2026-04-21'],
    // These tell their own time.
    ['2026-03', 'the day before yesterday', '2026-06-16..2026-06-16'],
    ['2026-03', 'at the same point last month', '2026-05-01..2026-05-18'],
    ['2026-03', 'this year so far', '2026-01..2026-06'],
    // And these none.
    ['all', 'the month before', 'none'],
    ['2026-05', 'in total', 'none'],
    ['2026-05', 'per month', 'none'],
  ]) {
    equal(meant(text, told(time)), period, `${time}: ${text}`)
  }
})

// A year in the text wins over the told one: after 2025-03, "in april 2026" gives 2026-04.
test('a month by its name lies in the year that was told', () => {
  for (const [time, text, period] of [
    ['2025-01..2025-12', 'in may', '2025-05'],
    ['2025-03', 'april', '2025-04'],
    ['2024-12', 'january', '2025-01'],
    // Whoever says "December" in June means the last one, and so the last January.
    ['2025-12', 'january', '2026-01'],
    ['2025-12', 'march', '2026-03'],
    ['2026-05', 'in december', '2025-12'],
    ['2025-03', 'in april 2026', '2026-04'],
  ]) {
    equal(meant(text, told(time)), period, `${time}: ${text}`)
  }
})

test('behind a ranking, that month or that day is the one that was told', () => {
  // The period is the whole year, but the ranking named October, so "that month" means 2025-10.
  // "The year before" still counts from the period and gives 2024.
  const dearestMonth = told(
    '2025-01..2025-12',
    { groupBy: 'month', aggregate: 'max' },
    { months: ['2025-10'] },
  )
  // The entities hold just a day here; "that month" has to be derived from it, 2026-03-04 giving
  // 2026-03.
  const purchase = told(
    '2026-01..2026-06',
    { groupBy: 'transaction', aggregate: 'max' },
    { day: '2026-03-04' },
  )
  for (const [answer, text, period] of [
    [dearestMonth, 'at costco that month', '2025-10 + at costco'],
    [dearestMonth, 'the month before', '2025-09'],
    [dearestMonth, 'the year before', '2024-01..2024-12'],
    [purchase, 'on that day', '2026-03-04..2026-03-04'],
    [purchase, 'that month', '2026-03'],
    // The next rows, and no time.
    [purchase, 'the two after that', 'none'],
    [purchase, 'the one before', 'none'],
  ] satisfies [Told, string, string][]) {
    equal(meant(text, answer), period, text)
  }
})

test('a figure is set against the time that a follow-up tells', () => {
  const compared = (text: string, time: string) => {
    // A null result passes through && unchanged and is compared as null. Where there is no
    // compareWith, the filter leaves the kind alone, as in "average".
    const found = comparisonAfter(text, told(time), plan)
    return (
      found && [found.compare, found.compareWith && periodText(found.compareWith)].filter(Boolean).join(' ')
    )
  }
  // The last four rows stay null because a comparing word is not enough: a shop, an amount, a
  // plain change of month and a question for reasons must not become a comparison of two times.
  for (const [time, text, other] of [
    ['2026-05', 'vs last year', 'previous 2025-05'],
    ['2026-01..2026-06', 'less than last year then?', 'previous 2025-01-01..2025-06-18'],
    ['2026-05', 'was it lower in march', 'previous 2026-03'],
    ['2026-05', 'is that more than the month before', 'previous 2026-04'],
    ['2026-01..2026-03', 'how does that compare to the second quarter so far', 'previous 2026-04..2026-06'],
    ['2026-05', 'more than usual', 'average'],
    ['2026-05', 'more than costco', null],
    ['2026-05', 'is that more than $50', null],
    ['2026-05', 'and in april', null],
    ['2026-05', 'why was april higher', null],
  ] satisfies [string, string, string | null][]) {
    equal(compared(text, time), other, `${time}: ${text}`)
  }
})
