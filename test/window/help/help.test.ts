/*
 * Checks the search, the snippets and the choice of the active section in Help as plain functions,
 * without a window. Each test runs a table of cases, and the searches share one small index built
 * by hand, so that scores can be worked out on paper.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { activeHeading } from '../../../src/window/help/active-heading.ts'
import type { HelpEntry } from '../../../src/window/help/help-docs.ts'
import { buildHelpSearch, searchHelp } from '../../../src/window/help/search.ts'
import { helpSnippet } from '../../../src/window/help/snippet.ts'
import { parseHelpQuery } from '../../../src/window/help/words.ts'

/**
 * All entries share the page title Guide, which is why the query "guide" finds all five, even the
 * one without text.
 */
const entry = (href: string, section: string, text: string): HelpEntry => ({
  page: 'Guide',
  section,
  href,
  anchor: section,
  text,
})
const search = buildHelpSearch({
  index: [
    entry('use', 'Make a budget', 'A budget is what you mean to spend.'),
    entry('use', 'Years', 'Two budgets, one sample.'),
    entry('terms', 'Budget and data', ''),
    entry('use', 'Try it', 'The sample data shows a café.'),
    entry('use', 'Your data', 'It stays here.'),
  ],
  weights: { terms: 0.5 },
})

test('the best place comes first: whole words before begun ones, titles before text, every word there', () => {
  // For each word the best place counts: 5 for a whole word in a title, 3 in the text, and 1.8 or
  // 1 for a word only begun. The words add up, so "sample data" gives Try it 3 + 3 = 6. The weight
  // of terms halves its sum: "DATA budget" gives (5 + 5) × 0.5 = 5. A space after "budget" ends
  // the word, so Years, which only has "budgets", drops out.
  const cases: [query: string, ...found: [section: string, score: number][]][] = [
    ['budg', ['Make a budget', 1.8], ['Years', 1], ['Budget and data', 0.9]],
    ['budget', ['Make a budget', 5], ['Budget and data', 2.5], ['Years', 1]],
    ['budget ', ['Make a budget', 5], ['Budget and data', 2.5]],
    ['sample data', ['Try it', 6]],
    ['data', ['Your data', 5], ['Try it', 3], ['Budget and data', 2.5]],
    ['DATA budget', ['Budget and data', 5]],
    [
      'guide guide',
      ['Make a budget', 10],
      ['Years', 10],
      ['Try it', 10],
      ['Your data', 10],
      ['Budget and data', 5],
    ],
    ['CAFE', ['Try it', 3]],
    ['cafe\u0301.', ['Try it', 3]],
    ['dämonen'],
    [' . '],
    [''],
  ]
  for (const [query, ...expected] of cases) {
    const found = searchHelp(search, query)
    deepEqual(
      found.map(({ entry: { section }, score }) => [section, score]),
      expected,
      query,
    )
  }
  equal(searchHelp(search, 'guide', 2).length, 2)
})

test('a snippet stands around the first hit and cuts no word', () => {
  // Puts marked pieces in brackets, so that a snippet can be compared as one string.
  const written = (text: string, query: string, width?: number) =>
    helpSnippet(text, parseHelpQuery(query), width)
      .map((piece) => (piece.isMarked ? `[${piece.text}]` : piece.text))
      .join('')
  // The ellipsis is not part of the width. At 10, "one two" fits and "one two three", with 13
  // characters, does not. A first word that is too long by itself is cut at the width, unless it
  // is a hit.
  const cases: [text: string, query: string, width: number, snippet: string][] = [
    ['Short and whole.', 'none', 40, 'Short and whole.'],
    ['one two three four', 'none', 10, 'one two…'],
    ['onetwothreefour', 'none', 10, 'onetwothre…'],
    ['Budgets and budget', 'budget', 40, '[Budgets] and [budget]'],
    ['zero one two three four five six seven', 'four', 15, '…[four] five six…'],
    ['zero one two three four five six seven', 'four', 28, '…three [four] five six seven'],
    // A word longer than the room for it, and one at the very end.
    ['a b unbelievable c', 'un', 4, '…[unbelievable]…'],
    ['a b c unbelievable', 'un', 4, '…[unbelievable]'],
    ['Un café, deux cafe\u0301s', 'cafe', 40, 'Un [café], deux [cafe\u0301s]'],
  ]
  for (const [text, query, width, snippet] of cases) equal(written(text, query, width), snippet)

  // There are 300 characters before the hit and more after it, so both ends are cut at the default
  // width. The limit of 114 includes four characters for the brackets and ellipses.
  const long = `${'word '.repeat(60)}hit ${'word '.repeat(140)}`
  const shown = written(long, 'hit')
  ok(/^…(word )+\[hit\]( word)+…$/.test(shown), shown)
  ok(shown.indexOf('[') <= 28 && shown.length <= 114, shown)
})

test('the section being read is the last that came up, and at the end of a page the one gone to', () => {
  // Here s1 at 90 has come up and s2 at 130 has not. The goal s3 still lies below and wins; the
  // goal s0 has been passed, so s1 stays. With nothing come up and no goal, the result is empty.
  const tops = [-500, 90, 130, 400].map((top, at) => ({ id: `s${at}`, top }))
  for (const [headings, goal, active] of [
    [tops, '', 's1'],
    [tops, 's3', 's3'],
    [tops, 's0', 's1'],
    [tops.slice(2), '', ''],
    [[], 's1', ''],
  ] as const) {
    equal(activeHeading(headings, goal), active)
  }
})
