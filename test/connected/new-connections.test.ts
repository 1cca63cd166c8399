/*
 * Plays the linking of banks against a made-up server whose line can break, and checks that the
 * ledger ends with the same connections as the server. The server lives in memory and makes one
 * connection per key, while `start` builds the linking functions anew over the ledger as it
 * stands. A second `start` therefore acts as a process that begins again and knows just what the
 * ledger kept. The tests share one ledger, so connections are deleted before each of them.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { beforeEach, type TestContext, test } from 'node:test'
import { setTimeout as delay } from 'node:timers/promises'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { listItems } from '../../src/connected/connections.ts'
import { pendingExchangeStore } from '../../src/connected/exchange.ts'
import { createNewConnections } from '../../src/connected/new-connections.ts'
import { createSightings } from '../../src/connected/server-status.ts'
import { SyncApiError } from '../../src/connected/sync-http.ts'
import type { ExchangeAnswer } from '../../src/connected/sync-records.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { seededRandom } from './bank-model.ts'

openFreshLedger()
beforeEach(() => {
  emptyLedger()
  ledgerDb().exec('DELETE FROM connected_items')
})

const recorded = () => listItems().map(({ connection_id }) => connection_id)

const told = { en: '', ja: '' }

/** A server that makes one connection for each key, over a line where `fault` strikes before or after it has. */
function createServer(fault: () => 'lost request' | 'lost answer' | 'no answer' | 'busy' | null) {
  // Answers stay here by key, so asking again with a known key gives the first answer back and
  // makes no second connection.
  const made = new Map<string, ExchangeAnswer>()
  const connections = new Set<string>()
  let count = 0
  return {
    connections,
    async exchange(publicToken?: string | null, key?: string | null): Promise<ExchangeAnswer> {
      await null
      // Drawn once per exchange, so one call meets one trouble. Thrown here, before the key is
      // looked at, a lost request and a busy server leave nothing behind.
      const trouble = fault()
      if (trouble === 'lost request') throw new SyncApiError(told, 'request_timeout')
      if (trouble === 'busy') throw new SyncApiError(told, undefined, 503)
      // Without a public token the call makes nothing. It gives what the key made earlier, or ends
      // in the 404 below.
      if (publicToken && !made.has(key!)) {
        const connectionId = `c${++count}`
        connections.add(connectionId)
        made.set(key!, { connectionId, accounts: [{ account_id: connectionId, mask: String(count) }] })
      }
      // The connection exists by now, though the caller hears of an error and has no id for it.
      if (trouble === 'lost answer') throw new Error('The line broke.')
      // As if this process had ended meanwhile.
      if (trouble === 'no answer') return new Promise(() => {})
      const answer = made.get(key!)
      if (!answer) throw new SyncApiError(told, undefined, 404)
      return answer
    },
    async disconnect(connectionId: string) {
      connections.delete(connectionId)
      return { removed: true }
    },
    hasAccount: async () => true,
  }
}

/** A process on the ledger as it is. */
function start(api: ReturnType<typeof createServer>) {
  const sightings = createSightings()
  const forgetStatus = () => {}
  let changes = 0
  const ledgerChanged = () => changes++
  return {
    ...createNewConnections({ api, sightings, forgetStatus, ledgerChanged, sleep: async () => {} }),
    changes: () => changes,
  }
}

test('whatever breaks while banks are linked, the ledger ends with each connection of the server', async (t: TestContext) => {
  t.mock.method(console, 'log', () => {})
  // Each seed gives its own fixed run of faults, so the seed and run in the message are enough to
  // repeat a failure.
  for (let seed = 1; seed <= 150; seed++) {
    const random = seededRandom(seed)
    let isBroken = true
    const faults = ['lost request', 'lost answer', 'lost answer', 'no answer', 'busy', null, null] as const
    const server = createServer(() => (isBroken ? faults[Math.floor(random() * faults.length)] : null))
    for (let run = 0; run < 2; run++) {
      isBroken = true
      const { connect, checkLostExchange } = start(server)
      // Not awaited, because after 'no answer' this promise never settles. A rejection is expected
      // too, and is swallowed.
      connect('token').catch(() => {})
      if (random() < 0.5) checkLostExchange()
      await delay()
      isBroken = false
      // A new start on a line that works again has to find, through the ledger alone, what the
      // broken one left open.
      await start(server).checkLostExchange()
      // The second run still counts the connections of the first, as the ledger and the server are
      // renewed per seed and not per run.
      deepEqual(recorded().sort(), [...server.connections].sort(), `seed ${seed}, run ${run}`)
      equal(pendingExchangeStore.read(), null)
    }
    ledgerDb().exec('DELETE FROM connected_items')
  }
})

test('links that overlap, and one whose answer was lost before them, all come in', async (t) => {
  const log = t.mock.method(console, 'log', () => {}).mock
  let isBroken = true
  const server = createServer(() => (isBroken ? 'lost answer' : null))
  const { connect, checkLostExchange, changes } = start(server)
  await rejects(connect('first'), { message: 'The line broke.' })
  isBroken = false
  const links = Promise.all([connect('second'), connect('third')])
  // It gives way, and does not wait for them.
  await checkLostExchange()
  // Still empty: even 'c1', made by the link whose answer was lost, is not recorded before the two
  // open links are done.
  equal(recorded().length, 0)
  await links
  deepEqual(recorded(), ['c1', 'c2', 'c3'])
  equal(changes(), 1)
  deepEqual(log.calls[0].arguments, ['[sync] an exchange whose answer was lost: recorded'])
})

test('a connection that the ledger cannot take is ended at the server, or asked after until it is', async (t) => {
  const log = t.mock.method(console, 'error', () => {}).mock
  const server = createServer(() => null)
  const { connect, checkLostExchange } = start(server)
  ledgerDb().exec(`CREATE TEMP TRIGGER full_disk BEFORE INSERT ON main.connected_items
                   BEGIN SELECT raise(ABORT, 'the disk is full'); END`)
  try {
    await rejects(connect('token'), /disk is full/)
    // The connection was made, could not be written down, and was ended at the server, so there is
    // nothing left to ask after.
    deepEqual([server.connections.size, pendingExchangeStore.read()], [0, null])

    // Now ending it fails as well. The connection stays at the server, and the failure is logged
    // while the caller still gets the error of the disk.
    const offline = t.mock.method(server, 'disconnect', () => Promise.reject(new Error('Offline.')))
    await rejects(start(server).connect('token'), /disk is full/)
    offline.mock.restore()
    deepEqual(
      log.calls.map(({ arguments: [line] }) => line),
      ['removing the unrecorded Item failed'],
    )
  } finally {
    ledgerDb().exec('DROP TRIGGER full_disk')
  }
  equal(recorded().length, 0)
  // The functions of the first start find what the second one left open, since it is kept in the
  // ledger and not in the memory of either.
  await checkLostExchange()
  deepEqual(recorded(), [...server.connections])
})
