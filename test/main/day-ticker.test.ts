/*
 * Drives a day ticker with a made-up day and state, and compares the whole list of changes that it
 * wrote.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { createDayTicker } from '../../src/main/day-ticker.ts'

test('the state is written only when the day moves, and at each change of the ledger', () => {
  let state: { today?: string; ledgerRevision?: number } = {}
  const writes: object[] = []
  let day = '2026-02-28'
  const ticker = createDayTicker(
    () => state,
    (change) => {
      writes.push(change)
      // Merged back, so that the second tick finds its day already stored and writes nothing, and
      // the later revision becomes 2.
      state = { ...state, ...change }
    },
    () => day,
  )
  ticker.tick()
  ticker.tick()
  ticker.ledgerChanged()
  day = '2026-03-01'
  ticker.tick()
  ticker.ledgerChanged()
  deepEqual(writes, [
    { today: '2026-02-28' },
    { ledgerRevision: 1 },
    { today: '2026-03-01' },
    { ledgerRevision: 2 },
  ])
})
