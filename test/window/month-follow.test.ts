/*
 * Checks which month is shown when the newest one changes, and which months can be chosen.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { followNewest, monthChoices } from '../../src/window/month-follow.ts'

test('who looks at the newest month goes on with it, and who looks at another stays', () => {
  // The columns are the month on screen, the newest before, the newest now, and the month
  // expected.
  for (const [shown, before, newest, then] of [
    ['2026-06', '2026-06', '2026-07', '2026-07'],
    ['2026-06', '2026-06', '2026-06', '2026-06'],
    ['2026-05', '2026-06', '2026-07', '2026-05'],
    // The running month, opened before it had rows
    ['2026-08', '2026-07', '2026-07', '2026-08'],
    ['2026-08', '2026-07', '2026-09', '2026-09'],
  ]) {
    equal(followNewest(shown, before, newest), then, `${shown}, ${before} to ${newest}`)
  }
})

test('the running month can be opened before it has rows, and the one on screen when it has lost them', () => {
  deepEqual(monthChoices(['2026-06', '2026-04'], '2026-08-03', '2026-06'), ['2026-08', '2026-06', '2026-04'])
  // August is both in the list and the running month, yet appears once. May has no rows and is
  // added because it is on screen.
  deepEqual(monthChoices(['2026-09', '2026-08'], '2026-08-03', '2026-05'), ['2026-09', '2026-08', '2026-05'])
})
