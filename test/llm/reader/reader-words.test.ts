/*
 * Pins down the word-level helpers beneath the question reader: patterns built from a wording, the
 * test for words that belong to questions, and the distance between two spellings. Near misses
 * stand beside the matches, so a pattern that grows too wide fails as surely as one that grows too
 * narrow.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { referentWordsPattern } from '../../../src/llm/reader/follow-up-words.ts'
import { transpositionDistance } from '../../../src/llm/reader/letter-distance.ts'
import { againstUsualPattern, isReaderWord } from '../../../src/llm/reader/reader-words.ts'
import { whole, words } from '../../../src/llm/reader/wording.ts'

test('a wording matches with and without its parts, in whole words only', () => {
  const wording = whole('(and|so)? how many times did (i|we) go (there|in)?')
  for (const [text, matches] of [
    ['how many times did i go', true],
    ['So  how many times did we go there', true],
    ['howmany times did i go', false],
    ['how many times did i go home', false],
  ] as const) {
    equal(wording.test(text), matches, text)
  }
  // "coffee" holds the letters of "fee" but not as a word of its own, while the comma after "fee"
  // ends a word as a space does.
  deepEqual(
    ['a fee, please', 'coffee'].map((text) => words('fees?').test(text)),
    [true, false],
  )
})

test('patterns tell the wordings that belong to them from their neighbours', () => {
  for (const [pattern, matching, others] of [
    [
      referentWordsPattern,
      ['those two merchants', 'the biggest one', 'how much for that?'],
      ['the biggest one in May', 'that month last year', 'for items'],
    ],
    [
      againstUsualPattern,
      ['more than usual', 'is this month typical', 'vs. the average month'],
      ['flower shop'],
    ],
  ] as const) {
    for (const text of matching) equal(pattern.test(text), true, text)
    for (const text of others) equal(pattern.test(text), false, text)
  }
})

test('the words of questions are no names, those of the money of the country included', () => {
  deepEqual(['Target', '21st', 'dollars', 'Walmart', 'krona'].map(isReaderWord), [
    true,
    true,
    true,
    false,
    false,
  ])
  // The region is shared state that outlives this test, so it is put back to US, where "krona" was
  // no reader word a moment ago.
  setCurrentRegion('SE')
  equal(isReaderWord('krona'), true)
  setCurrentRegion('US')
})

test('two swapped neighbours are one slip of the hand', () => {
  // Counted letter by letter "mrach" would be two changes away; the swap of "r" and "a" counts as
  // one.
  equal(transpositionDistance('mrach', 'march'), 1)
  equal(transpositionDistance('kitten', 'sitting'), 3)
})
