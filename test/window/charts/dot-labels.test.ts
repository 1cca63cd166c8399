/*
 * Checks where the words around the spending dots are put, by laying out a month and then placing
 * its labels, without drawing anything.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { placeDotLabels } from '../../../src/window/charts/dot-labels.ts'
import { layoutSpendingDots, type SpendingDotsInput } from '../../../src/window/charts/spending-dots.ts'

/**
 * Fixed widths instead of measured ones, so the results hang on no font.
 */
const widths = { oneDot: 60, plan: 90, today: 30, one: 6, end: 12 }
const labels = (changes: Partial<SpendingDotsInput>) =>
  placeDotLabels(
    layoutSpendingDots({
      ...{ width: 620, days: 31, running: true, thisDays: [], lastDays: null, plan: null },
      ...changes,
    }),
    widths,
  )
/**
 * Running totals that grow evenly and reach `most` on the last day: 3 days up to 100 give 33.3,
 * 66.7 and 100.
 */
const rising = (days: number, most: number) =>
  Array.from({ length: days }, (_, day) => [(most * (day + 1)) / days])

test('the numbers under the columns make room for today', () => {
  // Near either end of the month today's number pushes out the one it would touch: the 1 on day 1,
  // the last day on day 30.
  for (const [today, one, todays, end] of [
    [1, undefined, 'start', 'middle'],
    [3, 'middle', 'middle', 'middle'],
    [30, 'middle', 'middle', undefined],
    [31, 'middle', 'end', undefined],
  ]) {
    const placed = labels({ thisDays: rising(Number(today), 100) })
    deepEqual([placed.one?.anchor, placed.today?.anchor, placed.end?.anchor], [one, todays, end])
  }
})

test('the plan is named where no dot is in the way, or not at all', () => {
  const full = (days: number, amount: number) => Array.from({ length: days }, () => [amount])
  const side = (thisDays: number[][], plan: number) => labels({ thisDays, plan }).plan?.anchor
  // Low dots at the start leave room there, six high days push the name to the other end, and a
  // month of high days leaves no place.
  deepEqual(
    [side(rising(31, 1000), 500), side(full(6, 1000), 500), side(full(31, 1000), 500)],
    ['start', 'end', undefined],
  )
})

test('rows that stay empty are cut off, down to the words above the dots', () => {
  const top = (changes: Partial<SpendingDotsInput>) => Math.round(labels(changes).oneDot.y0)
  const plan = labels({ plan: 1000 }).plan!
  deepEqual(Math.round(plan.y0), top({ plan: 1000 }))
  // Beside low dots the words come further down than above high ones.
  deepEqual([top({ thisDays: [[1100]] }), top({ thisDays: rising(31, 1100) }), top({})], [108, 93, 183])
})
