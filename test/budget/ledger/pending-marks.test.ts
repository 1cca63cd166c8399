/*
 * Checks the marks a ledger keeps about pending bank charges: the last check of a connection, the
 * charges it dropped, and which connection an account belongs to. The tests share one ledger that
 * is not emptied in between, so their order matters. The dropped list stored by one test is what
 * the next one matches against its rows.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import {
  accountConnections,
  type DroppedPendingRow,
  droppedPendingRowIds,
  readDroppedPending,
  readPendingChecks,
  readPendingOwners,
  recordDroppedPending,
  setPendingCheck,
} from '../../../src/budget/ledger/pending-marks.ts'
import { setSetting } from '../../../src/budget/ledger/settings.ts'
import { openFreshLedger } from '../fresh-ledger.ts'

const db = openFreshLedger()

const dropped = (ref: string, amount: number): DroppedPendingRow => ({
  ref,
  connection_id: 'c',
  name: 'Shop',
  amount,
  date: '2026-01-01',
  account: '',
  dropped_at: '2026-01-02T00:00:00.000Z',
})

test('each connection has its own last check', () => {
  const [bad, good] = [
    { at: '2026-01-01T00:00:00.000Z', ok: false },
    { at: '2026-01-02T00:00:00.000Z', ok: true },
  ]
  setPendingCheck('a', bad)
  setPendingCheck('b', bad)
  setPendingCheck('a', good)
  deepEqual(readPendingChecks(), { a: good, b: bad })
})

test('a charge dropped again moves to the end', () => {
  recordDroppedPending([dropped('x', -1), dropped('y', -2)])
  recordDroppedPending([dropped('x', -3)])
  deepEqual(readDroppedPending(), [dropped('y', -2), dropped('x', -3)])
})

test('only hidden rows of a bank count as dropped by it', () => {
  // The list still holds x and y from the test before. Row 2 is visible, row 3 came from a file
  // and z was never dropped, which leaves row 1.
  db.exec(`
    INSERT INTO transactions (id, date, name, amount, account, source, source_ref, is_deleted) VALUES
      (1, '2026-01-01', 'X', -1, 'A', 'plaid', 'x', 1), (2, '2026-01-01', 'Y', -1, 'A', 'plaid', 'y', 0),
      (3, '2026-01-01', 'X', -1, 'A', 'csv', 'x', 1), (4, '2026-01-01', 'Z', -1, 'A', 'plaid', 'z', 1)
  `)
  deepEqual(droppedPendingRowIds(), [1])
})

test('stored marks of another shape read as none', () => {
  for (const text of ['["a"]', 'null', '', '5']) {
    setSetting('connected_pending_owner', text)
    deepEqual(readPendingOwners(), {})
  }
  // Row 1 is still hidden here, so the empty id list comes from the unreadable marks alone.
  setSetting('connected_pending_dropped', '{"x":1}')
  deepEqual([readDroppedPending(), droppedPendingRowIds()], [[], []])
})

test('an account belongs to the connection that names it last', () => {
  const add = db.prepare(
    "INSERT INTO connected_items (connection_id, institution, accounts, created_at) VALUES (?, 'Bank', ?, '2026-01-01')",
  )
  add.run('z', '{"1":"Checking","2":"Savings"}')
  // Cut-off JSON must add no accounts and must not stop the connections after it from being read.
  add.run('broken', '{"1":')
  add.run('a', '{"9":"Checking"}')
  deepEqual(
    [...accountConnections()],
    [
      ['Checking', 'a'],
      ['Savings', 'z'],
    ],
  )
})
