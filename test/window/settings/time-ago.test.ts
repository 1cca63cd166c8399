/*
 * Pins how timeAgo rounds an elapsed time and picks its unit.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { timeAgo } from '../../../src/window/settings/time-ago.ts'

test('elapsed time is told in its largest whole unit', () => {
  const minute = 60_000
  // A negative time reads as now. 59.5 minutes become an hour, never "60 minutes".
  for (const [elapsed, text] of [
    [-5 * minute, 'just now'],
    [0.4 * minute, 'just now'],
    [1 * minute, '1 minute ago'],
    [1.5 * minute, '2 minutes ago'],
    [59.5 * minute, '1 hour ago'],
    [36 * 60 * minute, '2 days ago'],
  ] as const) {
    equal(timeAgo(0, elapsed), text)
  }
})
