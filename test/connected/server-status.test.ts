/*
 * Checks how the app reads, shares and judges the server's list of bank connections. A cache hands
 * one answer to several callers, sightings remember how long an unknown connection has been
 * listed, and findGoneConnections decides which banks of the ledger have vanished. Time comes from
 * variables that the tests move by hand, backwards too, so limits are met to the millisecond
 * without waiting. Steps within a test build on the state left by those before.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { test } from 'node:test'
import { recordExchange, removeConnection } from '../../src/connected/connections.ts'
import {
  createSightings,
  createStatusCache,
  findGoneConnections,
  readServerStatus,
} from '../../src/connected/server-status.ts'
import type {
  BankConnection,
  ServerConnectionStatus,
  ServerStatus,
} from '../../src/connected/sync-records.ts'
import { openFreshLedger } from '../budget/fresh-ledger.ts'

const minute = 60_000
const listed = (id: string, connection_status = 'active'): ServerConnectionStatus => ({
  id,
  connection_status,
})

test('a status is shared, kept for as long as asked, and never kept past a change at the server', async () => {
  let time = 1000
  // Holds one open promise for each request to the server, so a test settles them in the order it
  // likes and counts requests by the length.
  const reads: PromiseWithResolvers<ServerStatus>[] = []
  const cache = createStatusCache(
    () => {
      reads.push(Promise.withResolvers())
      return reads.at(-1)!.promise
    },
    () => time,
  )
  const answers = ['a', 'b', 'c', 'd'].map((id) => ({ connections: [listed(id)] }))

  // The second call finds the first still under way and joins it, so one request serves both.
  const shared = [cache.read(0), cache.read(30_000)]
  reads[0].resolve(answers[0])
  deepEqual(await Promise.all(shared), [answers[0], answers[0]])
  // At 29,999 ms the answer is still younger than the 30,000 asked for.
  time += 29_999
  equal(await cache.read(30_000), answers[0])
  equal(reads.length, 1)

  // This request starts before forget and ends after it. The next read must not join it, so it
  // opens a third request, reads[2].
  const overtaken = cache.read(0)
  cache.forget()
  const next = cache.read(30_000)
  reads[2].resolve(answers[2])
  equal(await next, answers[2])
  // The late answer still reaches its own caller, but must not replace the newer one in the cache.
  reads[1].resolve(answers[1])
  equal(await overtaken, answers[1])
  equal(await cache.read(30_000), answers[2])

  // The kept answer now lies in the future, which makes its age meaningless, so a fourth request
  // goes out. Both callers share it and its failure.
  time -= 10 * minute
  const failed = [cache.read(30_000), cache.read(0)]
  reads[3].reject(new Error('down'))
  for (const read of failed) await rejects(read, /down/)
  equal(reads.length, 4)
})

test('a connection that the ledger lacks is listed once it was seen for two minutes', () => {
  let time = 0
  const sightings = createSightings(() => time)
  const see = (...connections: ServerConnectionStatus[]) => {
    sightings.observe(['known'], connections)
    return sightings.list().map(({ id }) => id)
  }
  const all = [
    listed('known'),
    listed('new'),
    listed('broken', 'needs_update'),
    listed('old', 'disconnected'),
  ]
  deepEqual(see(...all), [])
  // One millisecond short of two minutes, at 119,999, nothing is listed. At 120,000 the unknown
  // ones are, except the disconnected one.
  time += 2 * minute - 1
  deepEqual(see(...all), [])
  time += 1
  deepEqual(see(...all), ['new', 'broken'])
  deepEqual(see(listed('broken')), ['broken'])

  // The clock goes back.
  time -= 10 * minute
  deepEqual(see(listed('broken')), [])
  time += 2 * minute
  deepEqual(see(listed('broken')), ['broken'])

  // Two holds overlap. Releasing the first twice counts once, so the second still keeps the list
  // empty after two minutes. Once that is released, the two minutes start over.
  const releases = [sightings.hold(), sightings.hold()]
  deepEqual(see(listed('broken')), [])
  releases[0]()
  releases[0]()
  time += 2 * minute
  deepEqual(see(listed('broken')), [])
  releases[1]()
  deepEqual(see(listed('broken')), [])
  time += 2 * minute
  deepEqual(see(listed('broken')), ['broken'])
})

test('a status that cannot be read fails; a good one is held against the banks of the ledger', async () => {
  openFreshLedger()
  for (const answer of [
    null,
    {},
    { connections: {} },
    { connections: [null] },
    { connections: [{ id: 1 }] },
  ]) {
    const status = async () => answer as ServerStatus
    await rejects(readServerStatus({ status }, createSightings()), /could not be read/)
  }
  let time = 0
  const sightings = createSightings(() => time)
  const status = async () => ({
    connections: [listed('harbor'), { ...listed('pier'), institution_name: 'Pier' }],
  })
  recordExchange({ connectionId: 'harbor', accounts: [] })
  // The loop assigns the outer time, which the sightings read as their clock. The two reads are
  // thus two minutes apart, enough for pier to be listed.
  for (time of [0, 2 * minute]) await readServerStatus({ status }, sightings)
  deepEqual(sightings.list(), [{ id: 'pier', institution: 'Pier' }])
  removeConnection('harbor')
})

test('a bank is gone when the server says so, or keeps silent about it alone for ten minutes', () => {
  const banks = ['a', 'b', 'c'].map((connection_id) => ({ connection_id }) as BankConnection)
  // Kept across all rows of the table, so their order matters: an absence noted at minute 1 makes
  // c gone at minute 11, but not at 10.
  const absentSince = new Map<string, number>()
  for (const [time, statuses, gone, connections = banks] of [
    [
      0,
      [listed('a', 'disconnected'), listed('b', 'pending_removal'), listed('c', 'needs_update')],
      ['a', 'b'],
    ],
    [1, [listed('a'), listed('b')], []],
    [10, [listed('a'), listed('b')], []],
    [11, [listed('a'), listed('b')], ['c']],
    // One answer that lists it, or that lacks others too, begins the time anew.
    [12, [listed('a')], []],
    [13, [listed('a'), listed('b')], []],
    [22, [listed('a'), listed('b')], []],
    [23, [listed('a'), listed('b'), listed('c')], []],
    [24, [listed('a'), listed('b')], []],
    // The clock goes back.
    [2, [listed('a'), listed('b')], []],
    [12, [listed('a'), listed('b')], ['c']],
    // An only bank.
    [40, [listed('other')], [], [banks[2]]],
    [60, [listed('other')], [], [banks[2]]],
  ] as [number, ServerConnectionStatus[], string[], BankConnection[]?][]) {
    const found = findGoneConnections(connections, statuses, time * minute, absentSince)
    // The time is compared along with the result so that a failure shows which row of the table it
    // came from.
    deepEqual([time, found.map(({ connection_id }) => connection_id)], [time, gone])
  }
})
