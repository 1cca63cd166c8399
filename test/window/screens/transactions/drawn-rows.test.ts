/*
 * Checks which places of a long list get drawn for a range in view and a focused row.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { drawnRows } from '../../../../src/window/screens/transactions/drawn-rows.ts'

test('rows are drawn around what is in view, and the focused one always', () => {
  // A view of 1000 to 1030 gives 980 to 1049, with spare rows on both sides. Scrolled beyond the
  // end of 60 rows, the range moves back to 10 to 59 instead of coming out empty.
  for (const [what, count, first, last, focused, spans] of [
    ['the beginning of a long list', 3000, -10, 30, 0, [[0, 49]]],
    [
      'the middle, the focus far above',
      3000,
      1000,
      1030,
      4,
      [
        [4, 4],
        [980, 1049],
      ],
    ],
    [
      'the middle, the focus far below',
      3000,
      1000,
      1030,
      2999,
      [
        [980, 1049],
        [2999, 2999],
      ],
    ],
    ['a list shorter than the window', 3, -10, 30, 1, [[0, 2]]],
    [
      'a list that became shorter than what was scrolled by',
      60,
      2000,
      2030,
      0,
      [
        [0, 0],
        [10, 59],
      ],
    ],
  ] as const) {
    const places = drawnRows(count, first, last, [focused])
    const found: [number, number][] = []
    // Folds the places into runs: 4, 980, 981 becomes 4 to 4 and 980 to 981. A place that comes
    // twice starts a new run and fails the comparison.
    for (const place of places) {
      const span = found.at(-1)
      if (span?.[1] === place - 1) span[1] = place
      else found.push([place, place])
    }
    deepEqual(found, spans, what)
  }
})
