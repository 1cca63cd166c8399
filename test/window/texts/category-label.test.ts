/*
 * Checks categoryLabel under both window languages, switching the language that the whole module
 * shares before each comparison.
 */
import { equal } from 'node:assert/strict'
import { after, test } from 'node:test'
import { categoryLabel } from '../../../src/window/texts/category-label.ts'
import { setUiLanguage } from '../../../src/window/texts/ui-language.ts'

after(() => setUiLanguage('en'))

test('built-in categories are called by the language of the window, all others by their own name', () => {
  // Only the exact spelling is translated: "coffee shops" stays as it is. "toString" guards
  // against finding what every object inherits, and null gives an empty label.
  for (const [name, english, japanese] of [
    ['Coffee Shops', 'Coffee Shops', 'カフェ'],
    ['Food & Dining', 'Food & Dining', '食費'],
    ['coffee shops', 'coffee shops', 'coffee shops'],
    ['Pets', 'Pets', 'Pets'],
    ['toString', 'toString', 'toString'],
    ['', '', ''],
    [null, '', ''],
  ] as const) {
    setUiLanguage('en')
    equal(categoryLabel(name), english)
    setUiLanguage('ja')
    equal(categoryLabel(name), japanese)
  }
})
