/*
 * Tests answers that are cached until the ledger changes, and the values that tell whether it has.
 * A small cached query with a counter shows when the database is really read. The day is fixed
 * through the environment, because it is part of what makes up a moment.
 */
import { deepEqual, equal, notEqual, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import Database from 'better-sqlite3'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import {
  atOneMoment,
  keptForLedger,
  ledgerMoment,
  ledgerRevision,
} from '../../../src/budget/ledger/kept-answers.ts'
import { inLedgerTransaction, ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { setSetting } from '../../../src/budget/ledger/settings.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { emptyLedger, openFreshLedger } from '../fresh-ledger.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
beforeEach(emptyLedger)

/**
 * Grows only when the wrapped function runs, not when a kept answer is returned.
 */
let reads = 0
const balanceOf = keptForLedger((name: string): number | null => {
  reads++
  const balance = ledgerDb().prepare('SELECT balance FROM accounts WHERE name = ?').pluck().get(name)
  return (balance as number | undefined) ?? null
})

test('an answer is kept until the ledger changes, and each argument has its own', () => {
  setAccount('Cash', 'checking', 5)
  reads = 0
  // Four calls cost two reads, one for each name. The null for the unknown account is kept like
  // any other answer.
  deepEqual(
    [balanceOf('Cash'), balanceOf('None'), balanceOf('Cash'), balanceOf('None'), reads],
    [5, null, 5, null, 2],
  )
  setAccount('Cash', 'checking', 6)
  deepEqual([balanceOf('Cash'), reads], [6, 3])
})

test('what was read of a change that is taken back is forgotten', () => {
  setAccount('Cash', 'checking', 5)
  throws(() =>
    inLedgerTransaction(() => {
      setAccount('Cash', 'checking', 6)
      // This reads and keeps the 6 inside the transaction, so the check after the rollback would
      // fail if that answer survived.
      equal(balanceOf('Cash'), 6)
      throw new Error('taken back')
    }),
  )
  equal(balanceOf('Cash'), 5)
})

test('after what was read at one moment a change is seen again, also when the reading failed', () => {
  setAccount('Cash', 'checking', 5)
  equal(
    atOneMoment(() => balanceOf('Cash')),
    5,
  )
  // If a failed reading left the moment open, the change below would go unseen and the answer
  // would still be 5.
  throws(() =>
    atOneMoment(() => {
      throw new Error('failed')
    }),
  )
  setAccount('Cash', 'checking', 6)
  equal(balanceOf('Cash'), 6)
})

test('settings are no change; the country, the day and another program are', () => {
  const moment = ledgerMoment()
  setSetting('a', '1')
  setSetting('a', '2')
  equal(ledgerMoment(), moment)

  setCurrentRegion('SE')
  notEqual(ledgerMoment(), moment)
  setCurrentRegion('US')
  process.env.ORVEL_TODAY = '2026-06-11'
  notEqual(ledgerMoment(), moment)
  process.env.ORVEL_TODAY = '2026-06-10'
  // With the country and the day set back, the moment equals the first one, so it depends on their
  // values and not on how often they were changed.
  equal(ledgerMoment(), moment)

  const revision = ledgerRevision()
  // A second connection stands in for another program, whose writes do not pass through the ledger
  // functions of this process.
  const other = new Database(ledgerDb().name)
  other.exec(`INSERT INTO accounts (name, kind, as_of) VALUES ('Theirs', 'checking', '2026-06-10')`)
  other.close()
  equal(ledgerRevision() > revision, true)
})
