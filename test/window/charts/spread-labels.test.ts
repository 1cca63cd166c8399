/*
 * Checks that labels 10 high are pushed apart between 0 and 100.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { spreadLabels } from '../../../src/window/charts/spread-labels.ts'

test('labels move apart within their bounds, and are given back in their order', () => {
  const spread = (...tops: number[]) =>
    spreadLabels(
      tops.map((top) => ({ top, height: 10 })),
      0,
      100,
    )
  // In the last case 95 is held at 90 by the lower bound, which pushes 93 up to 80; the results
  // keep the order of the input.
  for (const [wanted, given] of [
    [
      [20, 50],
      [20, 50],
    ],
    [
      [50, 20, 55],
      [50, 20, 60],
    ],
    // Of two that want the same place, the first stands first.
    [
      [20, 20, 20],
      [20, 30, 40],
    ],
    [
      [-8, 95, 93],
      [0, 90, 80],
    ],
  ])
    deepEqual(spread(...wanted), given)
})
