/*
 * Plays random histories of a bank against the real pull, check and reconcile code, then compares
 * the ledger with the bank. For sixty steps charges are added, booked, forgotten or brought back
 * while calls fail at random. Then failures stop, and a few daily checks must bring the ledger
 * level with the bank. The seed decides the random choices and is part of the final comparison, so
 * a failure names its run.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { addDays } from '../../src/bridge/days.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { createSyncChecker } from '../../src/connected/checks.ts'
import { listItems, recordExchange } from '../../src/connected/connections.ts'
import { reconcile } from '../../src/connected/pending-rows.ts'
import { createPulls } from '../../src/connected/pull.ts'
import type { ServerTransaction } from '../../src/connected/sync-records.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { createBank, seededRandom } from './bank-model.ts'

test('whatever the bank does and whatever fails, good checks end with exactly its transactions', async () => {
  openFreshLedger()
  for (let seed = 1; seed <= 6; seed++) {
    emptyLedger()
    await liveThrough(seed)
  }
})

async function liveThrough(seed: number) {
  const random = seededRandom(seed)
  const oneOf = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)]
  const bank = createBank()
  recordExchange({ connectionId: 'harbor', accounts: [{ account_id: 'checking', name: 'Checking' }] })
  let failures = 0.25
  // Reads failures at each call, so setting it to 0 later stops the errors in stubs that were
  // already handed over.
  const fail = () => {
    if (random() < failures) throw new Error('Down.')
  }
  const { pullItem, isFailing } = createPulls({
    async syncPage(id, cursor) {
      fail()
      return bank.syncPage(id, cursor)
    },
  })
  const checker = createSyncChecker({
    listItems,
    hasAccount: async () => true,
    async status() {
      fail()
      // Updates are always announced, so the checker is never told that there is nothing to pull.
      return { connections: [{ id: 'harbor', connection_status: 'active', updates_available: true }] }
    },
    pullItem,
    isFailing,
    reconcile: (connection) =>
      reconcile(connection, async (_id, ids) => {
        fail()
        // The bank's own map answers which ids are gone. It is the one way to learn of charges
        // deleted without notice.
        return { gone: ids.filter((id) => !bank.transactions.has(id)) }
      }),
    hideGone: () => 0,
    warn: () => {},
  })

  let day = '2026-03-01'
  const nextDay = () => {
    day = addDays(day, 1)
    process.env.ORVEL_TODAY = day
  }
  const dropped: ServerTransaction[] = []
  for (let step = 0; step < 60; step++) {
    // With no pending charge the list is empty and this is undefined, which makes the step add one
    // instead.
    const pending = oneOf([...bank.transactions.values()].filter((each) => each.pending))
    const chance = random()
    if (chance < 0.4 || !pending) bank.add({ date: day, amount: oneOf([3, 4.5]), pending: random() < 0.8 })
    else if (chance < 0.7) bank.book(pending, {}, random() < 0.5)
    else if (chance < 0.9) {
      // The bank forgets the charge, and tells nobody.
      bank.transactions.delete(pending.transaction_id)
      dropped.push(pending)
    } else if (dropped.length > 0) bank.modify(dropped.pop()!, { pending: random() < 0.5 })
    // About four bank steps in ten are followed by a check and four in ten by a new day, so
    // changes pile up between checks.
    if (random() < 0.4) await checker.check(() => {})
    if (random() < 0.4) nextDay()
  }
  failures = 0
  for (let count = 0; count < 8; count++) {
    nextDay()
    await checker.check(() => {})
  }
  const rows = ledgerDb()
    .prepare('SELECT date, amount, pending FROM transactions WHERE is_deleted = 0')
    .raw()
    .all()
  // The bank counts spending as positive and the ledger as negative: 4.5 there is -4.5 here.
  // Pending becomes 0 or 1 as in the table.
  const expected = [...bank.transactions.values()].map((each) => [
    each.date,
    -each.amount,
    Number(each.pending),
  ])
  // Rows are sorted as text because neither side promises an order. Equal charges stay separate
  // entries, so a doubled row shows.
  deepEqual([seed, rows.map(String).sort()], [seed, expected.map(String).sort()])
}
