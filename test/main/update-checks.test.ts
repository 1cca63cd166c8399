/*
 * Checks for updates against a local HTTP server whose answer each test sets, and reads the
 * resulting record. The first tests cover what one check makes of an answer, of silence and of the
 * switch; the last one replaces the clock and the fetch to count when checks happen. The server's
 * address goes into the environment before any check runs, and the record in the shared state is
 * cleared before each test.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { once } from 'node:events'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import path from 'node:path'
import { after, beforeEach, test } from 'node:test'
import {
  checkWhenDue,
  setUpdateChecks,
  sharedUpdateCheck,
  startUpdateChecks,
} from '../../src/main/update-checks.ts'
import { setDataFolder } from '../../src/state/data-folder.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { temporaryFolder } from '../temporary-folder.ts'

/** What the maker's server answers, and the paths it was asked for. */
let answer: { status?: number; body?: string } | 'nothing'
let asked: string[] = []
const server = http.createServer((request, response) => {
  // The path is noted before the answer is chosen, so a request that is left hanging counts as
  // well.
  asked.push(request.url!)
  if (answer !== 'nothing') response.writeHead(answer.status ?? 200).end(answer.body)
})
// Port 0 lets the system pick a free one, which is known only once the server listens.
await once(server.listen(0, '127.0.0.1'), 'listening')
const host = `127.0.0.1:${(server.address() as AddressInfo).port}`
process.env.ORVEL_LOCAL_API = `http://${host}`
setInterfaceLanguage('en')
// Closing alone waits for open connections, and the request that is never answered would keep one.
after(() => server.close().closeAllConnections())

const unreached = `Could not reach ${host}. Check your internet connection and try again.`

const version = (newest: string, url = 'https://example.org/get') => ({
  body: JSON.stringify({ version: newest, url }),
})
const offered = {
  url: 'https://example.org/get',
  notes: null,
  installed: false,
  downloading: false,
  progress: null,
}

beforeEach(() => {
  llmState.change({ appVersion: '1.0.0', update: undefined })
  answer = version('1.0.0')
  asked = []
})

test('the server tells of a newer version, or the record says why it is not known', async () => {
  answer = version('1.1.0')
  // Two calls made together share one request and get the very same record object.
  const [first, second] = await Promise.all([sharedUpdateCheck(), sharedUpdateCheck()])
  deepEqual(asked, ['/api/local/version'])
  equal(first, second)
  deepEqual(first.available, { version: '1.1.0', ...offered })
  equal(llmState.read().update, first)

  // The last body would be valid JSON with a newer version, as leading spaces are allowed; a
  // million of them make it too long to be accepted. The second is turned down for its plain http
  // link.
  for (const [given, error] of [
    [{ status: 503 }, 'The version check answered 503.'],
    [version('1.2.0', 'http://example.org/get'), 'The version check answered something unexpected.'],
    [{ body: 'Welcome!' }, unreached],
    [
      { body: ' '.repeat(1_000_000) + version('1.2.0').body },
      'The version check answered something unexpected.',
    ],
  ] as const) {
    answer = given
    const record = await sharedUpdateCheck()
    equal(record.error?.en, error)
    // A check that fails keeps the offer found earlier: 1.1.0 stays, and the 1.2.0 of a refused
    // answer is not taken over.
    equal(record.available?.version, '1.1.0')
  }
  answer = version('1.0.0')
  const { available, error } = await sharedUpdateCheck()
  deepEqual([available, error], [null, null])
})

test('a server that never answers is given up after 6 seconds', async (t) => {
  answer = 'nothing'
  const time = new AbortController()
  // The test holds the signal itself and need not wait for 6 seconds. The length is checked from
  // the argument that was passed.
  const limit = t.mock.method(AbortSignal, 'timeout', () => time.signal).mock
  // Aborting only once the request has arrived makes sure that a running request is given up, not
  // one that was never sent.
  server.once('request', () => time.abort())
  equal((await sharedUpdateCheck()).error?.en, unreached)
  deepEqual(limit.calls[0].arguments, [6000])
})

test('switched off, nothing is asked, and an answer that comes late offers nothing', async () => {
  answer = version('1.1.0')
  // Not awaited, so the switch is turned off while the check is under way. Its answer of 1.1.0
  // must then be dropped.
  const late = sharedUpdateCheck()
  deepEqual(setUpdateChecks(false), {
    current: '1.0.0',
    available: null,
    checkedAt: null,
    enabled: false,
    error: null,
  })
  const { available, checkedAt } = await late
  deepEqual([available, checkedAt], [null, null])
  asked = []
  await sharedUpdateCheck()
  deepEqual(asked, [])

  equal(setUpdateChecks(true).enabled, true)
  equal((await sharedUpdateCheck()).available?.version, '1.1.0')
  equal(asked.length, 1)
})

test('a choice that cannot be saved holds, and the record says for how long', (t) => {
  t.after(() => setDataFolder(temporaryFolder()))
  // This folder is never made, so the choice cannot be written to it.
  setDataFolder(path.join(temporaryFolder(), 'nowhere'))
  for (const on of [false, true]) {
    const { enabled, error } = setUpdateChecks(on)
    equal(enabled, on)
    match(error!.en, /^This holds only until you quit/)
  }
  // Switching on does not ask the server by itself.
  deepEqual(asked, [])
})

test('checks come soon after the start, every 6 hours, and when a window gains focus after a longer sleep', async (t) => {
  const hour = 3_600_000
  // The date is replaced along with the timers, as the age of the last check depends on it.
  // setImmediate stays real, and the helper below waits on it.
  t.mock.timers.enable({ apis: ['setTimeout', 'setInterval', 'Date'], now: Date.parse('2026-03-01') })
  const count = t.mock.method(globalThis, 'fetch', async () => new Response('', { status: 503 })).mock
  /** How many requests an event makes. */
  const requests = async (event: () => void) => {
    const before = count.callCount()
    event()
    await new Promise(setImmediate)
    return count.callCount() - before
  }
  startUpdateChecks({ isPackaged: false, loadUpdater: () => Promise.reject() })
  equal(await requests(checkWhenDue), 1)
  // The check just made is too recent for another, although it failed with 503.
  equal(await requests(checkWhenDue), 0)
  // The window had the focus as it opened.
  equal(await requests(() => t.mock.timers.tick(8000)), 0)
  equal(await requests(() => t.mock.timers.tick(6 * hour)), 1)
  equal(await requests(checkWhenDue), 0)
  // This moves the clock without running timers. The last check now lies hours in the future, and
  // a check must still be due instead of waiting until the clock catches up.
  t.mock.timers.setTime(Date.now() - 7 * hour)
  equal(await requests(checkWhenDue), 1)
  setUpdateChecks(false)
  equal(await requests(() => t.mock.timers.tick(7 * hour)), 0)
  equal(await requests(checkWhenDue), 0)
  setUpdateChecks(true)
  // A check asked for directly does not put off the due one. The clock has moved 7 hours since the
  // last due check, so the next focus asks once.
  await sharedUpdateCheck()
  equal(await requests(checkWhenDue), 1)
})
