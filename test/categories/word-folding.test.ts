/*
 * Checks the folded form of words, which serves for comparing and need not be a real word, as
 * "grocerie" shows.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { foldWord } from '../../src/categories/word-folding.ts'

test('words that a bank writes in its own way fold alike', () => {
  for (const [text, folded] of [
    ['Café & Bars', 'cafe and bar'],
    ['eating_out', 'eating out'],
    ['GROCERIES', 'grocerie'],
    ['bus gas glass fees', 'bus gas glass fee'],
    ['Straße', 'strasse'],
    ['Ørsted Æblevej Łódź Þór', 'orsted aeblevej lodz thor'],
    ['İstanbul ılıca', 'istanbul ilica'],
    ['ｆｕｅｌ', 'fuel'],
    ['ｶﾌｪ', 'カフェ'.normalize('NFKD')],
    ['&&', 'and and'],
    ['-- /*', ''],
  ] as const) {
    // A plural s goes, as in "fees", but "bus", "gas" and "glass" keep theirs.
    equal(foldWord(text), folded, text)
  }
})
