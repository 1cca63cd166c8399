/*
 * Checks how months are found in a question, with their year and the side of a comparison on which
 * they stand. It also covers misspelled months, numbers that are no valid year, and words that
 * stand where a month is expected. Slips are accepted with care, since a wrong guess would answer
 * for a month nobody asked about.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  monthMentions,
  readUnknownMonthWord,
  readUnknownYear,
} from '../../../src/llm/reader/month-mentions.ts'
import { isDateWordsOnly, misspelledMonthIndex } from '../../../src/llm/reader/month-words.ts'
import { namesContext } from './names-context.ts'

/**
 * The month on screen, from which bare and relative months get their year: "june" becomes 2025-06,
 * because June 2026 is still ahead.
 */
const march = '2026-03'

test('each month of a question is found, with the side on which it stands', () => {
  // A year is handed on to the next month, so "aprill" after "may 2025" is April 2025. In "from
  // january to february" the earlier month is the one compared against, so January carries the
  // "vs".
  for (const [question, months] of [
    ['compare may 2025 with aprill', ['2025-05', 'vs 2025-04']],
    ['more than last month', ['vs 2026-02']],
    ['compare March with the month before', ['2026-03', 'vs 2026-02']],
    ['the month before last', ['2026-01']],
    ['what changed from january to february', ['vs 2026-01', '2026-02']],
    ['why was march last year so high', ['2025-03']],
    ['2026-03-05 and june', ['2026-03', '2025-06']],
  ] as const) {
    const found = monthMentions(question, march).map(({ month, comparator }) =>
      comparator ? `vs ${month}` : month,
    )
    deepEqual(found, months, question)
  }
})

test('a number behind a month that is neither day nor year is told', () => {
  // The first mention is read without a check, so a text in which no month is found would throw
  // here and not merely fail the comparison.
  const badYears = ['march 202', 'march 45', 'march 5', 'march 2025'].map(
    (text) => monthMentions(text, march)[0].badYear,
  )
  // 5 can be a day and 2025 a year, so they leave `badYear` undefined; 45 and 202 can be neither,
  // and are returned as the text that was typed.
  deepEqual(badYears, ['202', '45', undefined, undefined])
})

test('a slip is a month only when it can be no other word', () => {
  // The index counts from 0, so "febuary" gives 1. "Mai", "deck" and "nova" are close to May,
  // December and November but could be meant as they stand.
  const months = ['febuary', 'octobr', 'mrach', 'mai', 'deck', 'nova', 'smarch', 'total'].map(
    misspelledMonthIndex,
  )
  deepEqual(months, [1, 9, 2, null, null, null, null, null])
})

test('what stands where a compared month or a year should is asked about', () => {
  // The place alone does not decide: "in smarch" and "in Paris" have the same form, yet only the
  // word that resembles a month is asked about.
  for (const [question, word] of [
    ['Compare Smarch with May', 'Smarch'],
    ['compare may with smarch 2025', 'smarch'],
    ['why is May higher than Smarch?', 'Smarch'],
    ['how much was rent in smarch?', 'smarch'],
    ['how much was dinner in Paris?', null],
    ['compare groceries with May', null],
    ['compare May with Costco', null],
    ['is May higher than usual?', null],
  ] as const) {
    equal(readUnknownMonthWord(question, namesContext), word, question)
  }
  equal(readUnknownYear('how was June 20266?', namesContext), '20266')
  // Here 500 is an amount, as "or more" shows, although it stands right behind a month.
  equal(readUnknownYear('anything in May 500 or more', namesContext), null)
})

test('a phrase of date words names nothing else', () => {
  // One word that is no date is enough to refuse the phrase, as "street" does after "may".
  deepEqual(['end of march 2026', 'may street', ''].map(isDateWordsOnly), [true, false, false])
})
