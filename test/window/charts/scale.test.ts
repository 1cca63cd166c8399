/*
 * Checks how a chart's axis of amounts is divided: one function rounds up to a unit, the other
 * lists the multiples of such a unit from zero.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { chartTicks, niceUnit } from '../../../src/window/charts/scale.ts'

// Zero and amounts below it have no power of ten to go by, and get 1.
test('a unit is the next of 1, 2, 5 and 10 times a power of ten', () => {
  for (const [amount, unit] of [
    [0, 1],
    [-40, 1],
    [0.07, 0.1],
    [1, 1],
    [22.7, 50],
    [650, 1000],
    [5_000_001, 10_000_000],
  ])
    equal(niceUnit(amount), unit)
  // Each of them is its own unit, which a product of floating numbers would miss.
  for (let exponent = -4; exponent < 13; exponent++) {
    for (const step of [1, 2, 5])
      equal(niceUnit(Number(`${step}e${exponent}`)), Number(`${step}e${exponent}`))
  }
})

// For 2600 the step is 1000, so the last tick is 2000 and the largest value lies above it.
test('an axis has about four round steps, of which the last may lie below the largest value', () => {
  for (const [largest, ticks] of [
    [0, [0]],
    [-5, [0]],
    [0.5, [0, 0.5]],
    [100, [0, 50, 100]],
    [130, [0, 50, 100]],
    [2600, [0, 1000, 2000]],
  ] as const)
    deepEqual(chartTicks(largest), ticks)
})
