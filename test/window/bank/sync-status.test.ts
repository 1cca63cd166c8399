/*
 * Checks how the window words the age of a pull and sums up the state of the banks, with fixed
 * times and made-up lists instead of a server.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { BankConnection } from '../../../src/connected/sync-records.ts'
import { formatAgo, healthTone, repeatedNames, syncHealth } from '../../../src/window/bank/sync-status.ts'

test('the time since a pull is told in its largest whole unit, and as a day once that is a week', () => {
  const pulled = '2026-03-02T23:30:00.000Z'
  const minute = 60
  const hour = 60 * minute
  // Rounding decides the unit too: 89 seconds are 1.48 minutes and give 1, 90 give 2, and 59.5
  // minutes round to 60 and so become an hour. A pull that seems to lie in the future counts as
  // just now.
  for (const [seconds, text] of [
    [-hour, 'just now'],
    [59, 'just now'],
    [89, '1 min ago'],
    [90, '2 min ago'],
    [59.5 * minute, '1 h ago'],
    [23.5 * hour, 'yesterday'],
    [36 * hour, '2 days ago'],
    [6.5 * 24 * hour, 'Mar 2'],
  ] as const) {
    equal(formatAgo(pulled, Date.parse(pulled) + seconds * 1000), text)
  }
  deepEqual([formatAgo(null), formatAgo('soon')], ['never', 'never'])
})

test('a bank that the server does not mention is well, and one that asks for a sign-in needs the person', () => {
  const [harbor, lakeside] = ['harbor', 'lakeside'].map(
    (connection_id) => ({ connection_id }) as BankConnection,
  )
  const health = (status?: string, stalled: string[] = [], ended: string[] = []) =>
    syncHealth({
      banks: [harbor, lakeside],
      connections: status ? [{ id: 'lakeside', connection_status: status }] : [],
      stalled,
      ended,
    })
  deepEqual(health(), { needsSignIn: [], ended: [], stalled: [], live: true })
  deepEqual(health('needs_update'), { needsSignIn: [lakeside], ended: [], stalled: [], live: false })
  // Lakeside is stalled as well, but is listed only under the sign-in it needs; Harbor, with no
  // other trouble, stays under stalled.
  deepEqual(health('needs_update', ['harbor', 'lakeside']), {
    ...{ needsSignIn: [lakeside], ended: [], stalled: [harbor], live: false },
  })
  // An ended connection likewise hides that the bank is stalled.
  deepEqual(health('disconnected', ['lakeside'], ['lakeside']), {
    ...{ needsSignIn: [], ended: [lakeside], stalled: [], live: false },
  })
  const none = syncHealth({ banks: [], connections: [], stalled: [], ended: [] })
  deepEqual(
    [
      health('active'),
      health('needs_update'),
      health('disconnected', [], ['lakeside']),
      health('another word'),
      health('active', ['harbor']),
      none,
    ].map(healthTone),
    [...['pos', 'amber', 'amber', 'muted', 'amber', 'muted']],
  )
})

test('equal names are found whatever their capitals, and told as they were first written', () => {
  // Blanks at the ends do not count, two empty names are no repetition, and `toString`, written
  // once, must not seem to have been seen before.
  deepEqual(repeatedNames(['Meadow', ' Harbor', 'toString', '', 'HARBOR ', ' ']), ['Harbor'])
})
