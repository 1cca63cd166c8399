/*
 * Checks the three steps that make header texts comparable: folding letters, stripping what
 * surrounds a name, and looking for whole words.
 */
import { equal } from 'node:assert/strict'
import test from 'node:test'
import { foldText, headerHolds, normalizeHeader } from '../../../src/import/table/fold-text.ts'

test('accents and capitals go, the letters of other scripts stay whole', () => {
  // The letters ø, Ł and ß have no accent that Unicode could split off, so they need replacements
  // of their own. The marks in ド must survive, or it would turn into another letter.
  for (const [text, folded] of [
    [' Buchungsdatum ÄÖÜß ', 'buchungsdatum aouss'],
    ['Beløb ŁÓDŹ', 'belob lodz'],
    ['カード 거래일자 วันที่', 'カード 거래일자 วันที่'],
  ]) {
    equal(foldText(text), folded)
  }
})

test('a header is compared without what only surrounds its name', () => {
  // A currency in brackets goes only while a name remains: "(EUR)" alone stays as it is.
  for (const [header, name] of [
    ['Betrag (EUR)', 'betrag'],
    ['Amount in USD', 'amount'],
    ['金額（円）', '金額'],
    ['お引き出し', '引き出し'],
    ['(EUR)', '(eur)'],
    ['Tranzakció összege', 'tranzakcio osszege'],
  ]) {
    equal(normalizeHeader(header), name)
  }
})

test('a word counts only as a whole one', () => {
  // Hyphens and underscores part words just as spaces do, so "saldo" is found in "saldo_final".
  for (const [text, word, holds] of [
    ['account status', 'status', true],
    ['statuses', 'status', false],
    ['counter-party name', 'counter party', true],
    ['saldo_final', 'saldo', true],
    ['', 'saldo', false],
  ] as const) {
    equal(headerHolds(text, [word]), holds, `${text}: ${word}`)
  }
})
