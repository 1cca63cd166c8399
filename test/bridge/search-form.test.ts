/*
 * Checks that two spellings of a text meet in one search form, and that different words stay
 * apart.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { searchForm } from '../../src/bridge/search-form.ts'

test('a text is found however its letters, dashes, quotation marks and blanks are written', () => {
  for (const [written, typed] of [
    ['CRÈME  BRÛLÉE', 'creme brulee'],
    ['Łódź Ørsted Straße İstanbul', 'lodz orsted strasse istanbul'],
    ['Joe’s – “Diner”', 'joe\'s - "diner"'],
    ['ＪＲ東日本　Ｓｕｉｃａ', 'jr東日本 suica'],
    ['ｶﾞｿﾘﾝ', 'がそりん'],
    ['セブン－イレブン', 'せぶんいれぶん'],
    ['キャッシュカ－ド', 'ｷﾔﾂｼﾕｶ-ﾄﾞ'],
    ['ПЯТЁРОЧКА', 'пятерочка'],
  ]) {
    // Both sides are converted, so the test does not fix what the form itself looks like.
    equal(searchForm(written), searchForm(typed), written)
  }
  // These are letters of their own.
  for (const [one, other] of ['ガス|カス', 'ビール|ビル', '각|가'].map((pair) => pair.split('|'))) {
    // Voicing marks, long vowels and final consonants must survive.
    equal(searchForm(one) === searchForm(other), false, one)
  }
})
