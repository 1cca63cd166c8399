/*
 * Checks two steps in reading dates: bringing them into one written form, and spotting a word that
 * stands where a month should. The first must leave numbers and phrases alone that only look like
 * dates. The second must stay silent when the ledger or plain English explains the word.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { normalizeDateWords } from '../../../src/llm/reader/date-words.ts'
import { readUnknownMonthWord } from '../../../src/llm/reader/unknown-months.ts'

test('dates are written in one way, and all else stays as it is', () => {
  // An ISO date stays as it is inside quotes or after "at". In "in march 3 purchases" the 3 counts
  // purchases, so it must not be joined to the month as a day.
  for (const [text, written] of [
    ['2026-03-05', 'march 5, 2026'],
    ['the 3rd of march', 'march 3'],
    ['between march 3 and march 9', 'from march 3 to march 9'],
    ['period starting on march 3 and ending march 9', 'from march 3 to march 9'],
    ['from march until may', 'from march to may'],
    ['"2026-03-05"', '"2026-03-05"'],
    ['at 2026-03-05', 'at 2026-03-05'],
    ['until february', 'until february'],
    ['the beginning of may', 'the beginning of may'],
    ['between groceries and rent', 'between groceries and rent'],
    ['my card ending 4242', 'my card ending 4242'],
    ['in march 3 purchases', 'in march 3 purchases'],
    ['over 12.50', 'over 12.50'],
  ]) {
    equal(normalizeDateWords(text), written)
    // Normalising a text that is already normalised must change nothing, so a second pass does no
    // harm.
    equal(normalizeDateWords(written), written, 'twice')
  }
})

test('a word in the place of a month is asked about only when nothing explains it', () => {
  const context = {
    screenMonth: '2026-06',
    months: [],
    categories: ['Pottery'],
    accounts: ['Checking'],
    accountKinds: {},
    merchants: ['Nordholm'],
  }
  // Pottery is explained by a category and Nordholm by a merchant of this context. Groceries and
  // honeymoon are in neither list, yet they give null as ordinary words, while "Smarch" in the
  // same place is asked about.
  for (const [question, word] of [
    ['spent in Foo 2026', 'Foo'],
    ['from Foo to May', 'Foo'],
    ['groceries from march to Blarch', 'Blarch'],
    ['Smarch 2026', 'Smarch'],
    ['from march to now', null],
    ['top merchants 2026', null],
    ['pottery 2025', null],
    ['Nordholm 2025', null],
    ['groceries 2025', null],
    ['honeymoon 2025', null],
  ] as const) {
    equal(readUnknownMonthWord(question, context), word, question)
  }
})
