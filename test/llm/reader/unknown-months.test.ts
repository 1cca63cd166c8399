/*
 * Covers words that stand where a date belongs without being one, so that the person can be asked
 * about them.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isDateWordsOnly } from '../../../src/llm/reader/month-words.ts'
import { readUnknownMonthWord, readUnknownYear } from '../../../src/llm/reader/unknown-months.ts'
import { namesContext } from './names-context.ts'

test('what stands where a compared month or a year should is asked about', () => {
  // The word comes back as it was typed, "Smarch" or "smarch". An unfamiliar word after "in" is
  // not enough, or Paris would be taken for a month, and neither a known category or shop nor
  // "usual" counts as a misspelt one.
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
  equal(readUnknownYear('how was June 20266?'), '20266')
  // A number after a month is not necessarily a year: "500 or more" is an amount.
  equal(readUnknownYear('anything in May 500 or more'), null)
})

test('a phrase of date words names nothing else', () => {
  // One word that is no date word is enough to refuse the phrase, as "street" does after "may".
  deepEqual(['end of march 2026', 'may street', ''].map(isDateWordsOnly), [true, false, false])
})
