/*
 * Checks the geometry of the dotted meters: how many dots a runway gets, and which are lit, unlit
 * or lit in part.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  meterDots,
  monthRow,
  runwayLength,
  smallRow,
} from '../../../../src/window/screens/habits/meter-dots.ts'

test('a runway has a year of dots, or as many as it covers, two years at most', () => {
  // 12.1 months need a thirteenth dot, a target of 15 lengthens the row even when the months are
  // below zero, and 30 months stop at 24 dots.
  for (const [months, target, length] of [
    [3.4, 6, 12],
    [12.1, 6, 13],
    [-2, 15, 15],
    [30, 6, 24],
  ]) {
    equal(runwayLength(months, target), length)
  }
})

test('dots are lit up to the value, the one it falls on in part', () => {
  const lit = (...[row, count, value]: Parameters<typeof meterDots>) => {
    const { on, off, part } = meterDots(row, count, value)
    return [on.length, off.length, part && [part.x, Math.round(part.width * 10) / 10]]
  }
  // Three full months, and 0.4 of the fourth dot, which begins at 8 + 3 × 22 − 6.
  deepEqual(lit(monthRow, 12, 3.4), [3, 9, [68, 4.8]])
  // A value past the end lights the whole row, and one below zero lights nothing; neither has a
  // partial dot.
  deepEqual(lit(monthRow, 24, 30), [24, 0, null])
  deepEqual(lit(monthRow, 12, -0.5), [0, 12, null])
  // 45.5 percent of twenty dots.
  deepEqual(lit(smallRow, 20, 9.1), [9, 11, [100, 0.7]])
})
