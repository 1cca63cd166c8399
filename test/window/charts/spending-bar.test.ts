/*
 * Checks the numbers behind the spending bar: its parts in percent, and the left edges of the
 * labels under it.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { layoutSpendingBar, placeBarLabels } from '../../../src/window/charts/spending-bar.ts'

// Spending 400 against 100 makes 400 the full width, so 25 is blue and 75 red, with a tick at 25.
test('the bar is filled up to the plan, and red beyond it', () => {
  for (const [spent, planned, blueW, redW, tick, end] of [
    [0, 200, 0, 0, null, 'plan'],
    [50, 200, 25, 0, null, 'plan'],
    [200, 200, 100, 0, null, 'plan'],
    [400, 100, 25, 75, 25, 'spent'],
    [0.2, 0.5, 20, 0, 50, null],
  ] as const) {
    const ticks = tick === null ? [] : [{ kind: 'plan', at: tick }]
    deepEqual(layoutSpendingBar(spent, planned, true), { blueW, redW, ticks, end })
  }
  deepEqual(layoutSpendingBar(50, 0, false), { blueW: 0, redW: 0, ticks: [], end: null })
})

test('a label stands under its mark, beside it, or nowhere', () => {
  // An 80 wide label is centred, so 150 gives 110. At 20 it goes 6 right of the mark, at 210 to
  // the left (210 - 6 - 80).
  const plan = (anchor: number, endWidth = 60) =>
    placeBarLabels(300, endWidth, [{ id: 'plan', anchor, width: 80, priority: 2 }]).plan
  deepEqual([plan(150), plan(20), plan(210), plan(30, 180)], [110, 26, 124, null])
  // The more important one is placed first, whatever the order.
  const labels = [
    { id: 'lesser', anchor: 100, width: 80, priority: 1 },
    { id: 'plan', anchor: 110, width: 80, priority: 2 },
  ]
  deepEqual(placeBarLabels(300, 0, labels), { plan: 70, lesser: null })
})
