/*
 * Drives the update checks with a fake updater and a mocked `fetch`, and reads the outcome from
 * `llmState`. The fake has two inputs, `check` for what the next check does and `events` for what
 * the updater reports, and one output, the `log` of calls made to it. The tests depend on their
 * order: the first one hands the fake to `startUpdateChecks`, and the later ones go on using it.
 * Checks that a test switches off must be switched on again before the next check is expected to
 * run.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import { beforeEach, mock, test } from 'node:test'
import { downloadPageUrl } from '../../src/bridge/build-settings.ts'
import { toldError } from '../../src/bridge/told-error.ts'
import { restartToApply } from '../../src/main/auto-updater.ts'
import { warnOfFailedUpdate } from '../../src/main/failed-update-warning.ts'
import { setUpdateChecks, sharedUpdateCheck, startUpdateChecks } from '../../src/main/update-checks.ts'
import type { Updater } from '../../src/platform/desktop.ts'
import { setDataFolder } from '../../src/state/data-folder.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const newest = { version: '1.2.0', url: 'https://example.org/get' }
const fetches = mock.method(globalThis, 'fetch', async () => Response.json(newest)).mock

const told = (en: string) => ({ en, ja: `${en}（日本語）` })

/** What was asked of the updater. */
let log: string[] = []
/** What its next check does. */
let check = async () => {}
/**
 * The fake updater registers its listeners here, so a test plays the updater by emitting on it.
 */
const events = new EventEmitter()
/** The version that did not start here. */
let failed: string | null = null
const updater: Updater = {
  failed: () => failed,
  setAutomatic: (on) => void log.push(`automatic ${on}`),
  // `check` runs before the handle is returned, so an event it emits arrives while the caller has
  // nothing to cancel yet.
  async check() {
    await check()
    return { ended: Promise.resolve(), cancel: () => void log.push('cancelled') }
  },
  quitAndInstall: () => void log.push('restart'),
  on: (event: string, listener: (value: never) => void) => void events.on(event, listener as () => void),
}
/**
 * Boils the state down to the offered build and the English error. Without a build, the first
 * entry is whatever empty value the state holds. `update` must be set by then, because the `!`
 * does not guard against a missing one.
 */
const shown = () => {
  const { available: build, error } = llmState.read().update!
  return [
    build && [build.version, build.downloading, build.progress, build.installed],
    error ? error.en : null,
  ]
}

test('an updater that cannot start says so, and the server is asked in its place', async () => {
  startUpdateChecks({ isPackaged: true, loadUpdater: () => Promise.reject(toldError(told('No key.'))) })
  // `startUpdateChecks` is not awaited, so one turn of the event loop gives the rejected loader
  // time to reach the state.
  await new Promise(setImmediate)
  deepEqual(shown(), [null, 'The updater could not start: No key.'])
  equal((await sharedUpdateCheck()).available?.version, '1.2.0')

  // This start stays in force for the rest of the tests, as no later one calls
  // `startUpdateChecks`.
  startUpdateChecks({ isPackaged: true, loadUpdater: async () => updater })
  await new Promise(setImmediate)
  deepEqual(log, ['automatic true'])
})

beforeEach(() => {
  log = []
  check = async () => {}
  llmState.change({ appVersion: '1.0.0', update: undefined })
  fetches.resetCalls()
})

test('a newer build is fetched step by step, and stays on offer whatever comes after', async () => {
  check = async () => void events.emit('found', '1.1.0')
  await sharedUpdateCheck()
  // The updater found a build by itself, so the server was not asked.
  equal(fetches.callCount(), 0)
  deepEqual(shown(), [['1.1.0', true, 0, false], null])
  equal(llmState.read().update?.available?.url, downloadPageUrl)

  // The `Set` compares by identity. 41.2, 41.9 and 41 all come to 41 percent, so the state must
  // keep the same `update` object and not a new equal one for each event.
  const records = new Set()
  for (const percent of [41.2, 41.9, 41]) {
    events.emit('progress', percent)
    records.add(llmState.read().update)
  }
  equal(records.size, 1)
  deepEqual(shown(), [['1.1.0', true, 41, false], null])

  // A failed download ends the progress but keeps the build on offer.
  events.emit('error', toldError(told('The disk is full.')))
  deepEqual(shown(), [['1.1.0', false, null, false], 'The update could not be fetched: The disk is full.'])

  // Once the build is downloaded, a late "progress" or "found" must not turn it back into a
  // running download.
  events.emit('downloaded', '1.1.0')
  events.emit('progress', 99)
  events.emit('found', '1.1.0')
  deepEqual(shown(), [['1.1.0', false, 100, true], null])
  equal(setUpdateChecks(false).available?.installed, true)
  restartToApply()
  equal(log.at(-1), 'restart')
  setUpdateChecks(true)
  await sharedUpdateCheck()
})

test('a check that the updater fails goes to the server, and its reason stays', async () => {
  check = async () => {
    events.emit('error', toldError(told('Not signed.')))
    throw new Error('Not signed.')
  }
  // `beforeEach` does not run between the two rounds, so the 503 meets a state that already offers
  // 1.2.0 and must leave it there.
  for (const status of [200, 503]) {
    fetches.mockImplementationOnce(async () => Response.json(newest, { status }))
    await sharedUpdateCheck()
    deepEqual(shown(), [['1.2.0', false, null, false], 'The update could not be fetched: Not signed.'])
  }
  // A check that goes well clears the reason left by the failed ones.
  check = async () => {}
  equal((await sharedUpdateCheck()).error, null)
})

test('switching the checks off ends the download, also one that only begins', async () => {
  const download = async () => void events.emit('found', '1.1.0')
  check = download
  await sharedUpdateCheck()
  deepEqual(setUpdateChecks(false).available, null)
  deepEqual(log, ['automatic false', 'cancelled'])

  setUpdateChecks(true)
  await sharedUpdateCheck()
  // The check is held open by `promise` while the checks are switched off. The log is emptied
  // again after that, so its one entry must come from the handle that the late check returns: it
  // is cancelled as soon as it exists.
  log = []
  const { promise, resolve } = Promise.withResolvers<void>()
  check = () => promise.then(download)
  const late = sharedUpdateCheck()
  setUpdateChecks(false)
  log = []
  resolve()
  await late
  deepEqual(log, ['cancelled'])
  // With the checks off, an error from the updater is not shown either.
  events.emit('error', new Error('Offline.'))
  deepEqual(shown(), [null, null])
})

test('a check that hangs is shared for two minutes, then no longer in the way', async (t) => {
  setUpdateChecks(true)
  await sharedUpdateCheck()
  // Only `Date` is mocked, so the age of the hanging check is set by hand while promises settle as
  // usual. At 119,999 ms the same promise is handed out, at 120,000 ms a new check starts.
  t.mock.timers.enable({ apis: ['Date'], now: 0 })
  check = () => new Promise(() => {})
  const hanging = sharedUpdateCheck()
  t.mock.timers.setTime(119_999)
  equal(sharedUpdateCheck(), hanging)
  t.mock.timers.setTime(120_000)
  check = async () => {}
  equal((await sharedUpdateCheck()).checkedAt, 120_000)
})

test('a version that did not start here is offered no more, and the person is told once', async (t) => {
  t.after(() => {
    failed = null
  })
  setDataFolder(temporaryFolder())
  // The failed version is the very one the server offers, so it must be held back both when the
  // updater finds nothing and when its check is rejected.
  failed = newest.version
  const why = 'Version 1.2.0 did not start on this machine, so 1.0.0 stays until the next.'
  for (const ask of [async () => {}, () => Promise.reject(new Error('The feed is gone.'))]) {
    check = ask
    llmState.change({ update: undefined })
    await sharedUpdateCheck()
    deepEqual(shown(), [null, why])
  }
  const boxes: string[] = []
  // The second round runs in Japanese with the same data folder. Had the person been told again,
  // `boxes` would hold a second text.
  for (const language of ['en', 'ja'] as const) {
    setInterfaceLanguage(language)
    const window = new EventEmitter()
    const warned = warnOfFailedUpdate(
      window,
      { showMessage: async ({ detail }) => boxes.push(detail) },
      Promise.resolve(),
    )
    // An `EventEmitter` does not repeat past events, so "loaded" is emitted after
    // `warnOfFailedUpdate` has been called with the window.
    window.emit('loaded')
    await warned
  }
  deepEqual(boxes, [why])
  setInterfaceLanguage('en')

  // A newer one takes its place.
  check = async () => void events.emit('found', '1.3.0')
  await sharedUpdateCheck()
  deepEqual(shown(), [['1.3.0', true, 0, false], null])
})
