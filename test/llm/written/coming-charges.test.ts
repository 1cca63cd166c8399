/*
 * Checks that a charge is foretold from its dates only when the distances between them repeat.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { nextByRhythm } from '../../../src/llm/written/coming-charges.ts'

test('what comes every few months is due when its rhythm says so', () => {
  // In the first row the dates are out of order. Sorted, they lie about six months apart, and six
  // months after February 2 is August 2.
  for (const [days, today, due] of [
    [['2025-08-04', '2025-02-03', '2026-02-02'], '2026-06-18', 'August 2, 2026: it has come every 6 months'],
    // Twice is no rhythm yet, and neither are distances that differ.
    [['2025-08-04', '2026-02-02'], '2026-06-18', null],
    [['2025-02-03', '2025-05-04', '2026-02-02'], '2026-06-18', null],
    // It has stopped.
    [['2024-02-03', '2024-08-04', '2025-02-03'], '2026-06-18', null],
  ] as const) {
    const rows = days.map((date) => ({ date, amount: 640 }))
    // Without a rhythm the optional call ends the chain, so told is undefined.
    const told = nextByRhythm('Mutual is due', rows, today)?.().text
    equal(due === null ? told === undefined : told?.includes(due), true, days.join())
  }
})
