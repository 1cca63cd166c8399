/*
 * Runs the bank sync against a local HTTP server and a real ledger in a temporary folder. A link
 * goes from `connectBank` to the fake desktop, which "opens" the address and hands the browser's
 * return to `takeLaunch`; the sync then asks the server and reports its phases to the fake window.
 * Tests steer this through `answers` and `comesBack`, and read it back from `asked`, `phases`, the
 * ledger and `llmState`. The server and the ledger are shared by all the tests, so `beforeEach`
 * empties what they gather and builds a new sync.
 */
import { deepEqual, equal, match, rejects } from 'node:assert/strict'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import { after, before, beforeEach, test } from 'node:test'
import { setTimeout as delay } from 'node:timers/promises'
import { ledgerDb, ledgerOpenState } from '../../src/budget/ledger/ledger-file.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import type { LinkPhaseMessage } from '../../src/connected/link.ts'
import { importSample } from '../../src/import/sample.ts'
import { type BankSync, createBankSync } from '../../src/main/bank-sync.ts'
import { createLedgerDoor } from '../../src/main/ledger-door.ts'
import { createKeychain } from '../../src/platform/keychain.ts'
import { setDataFolder } from '../../src/state/data-folder.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { isConnectedMode } from '../../src/state/mode-file.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { until } from '../patience.ts'
import { memoryKeyStore } from '../platform/memory-key-store.ts'
import { temporaryFolder } from '../temporary-folder.ts'

openFreshLedger()

/** What the server answers, by the last word of the path; a number is a refusal. */
const usualAnswers: Record<string, unknown> = {
  register: { userId: 'u1', token: 'secret' },
  status: { connections: [{ id: 'c1', connection_status: 'active' }] },
  'create-unified-link-token': { link_token: 'secret' },
  'exchange-unified-token': {
    connectionId: 'c1',
    institution: { name: 'Harbor' },
    accounts: [{ account_id: 'a', type: 'depository', mask: '1234' }],
  },
  sync: {
    ...{ added: [purchase('t1', false), purchase('t2', true)], modified: [], removed: [] },
    ...{ next_cursor: 'end', has_more: false },
  },
  reauth: { link_token: 'secret' },
  'reauth-done': { repaired: true },
  disconnect: { removed: true, institution: 'Harbor' },
}
/**
 * Each test gets a shallow copy of `usualAnswers`, so it can replace a whole answer, but changing
 * something inside one would leak into the next test.
 */
let answers: typeof usualAnswers
/** What the server was asked, in order. */
const asked: string[] = []
const server = http.createServer((request, response) => {
  const name = request.url!.split('/').at(-1)!
  asked.push(name)
  const answer = answers[name]
  // A number becomes the status, with a message built from the name, so `sync: 503` surfaces as
  // "sync failed." in the results. Any other value, `null` included, is sent as JSON with status
  // 200.
  response.writeHead(typeof answer === 'number' ? answer : 200, { 'content-type': 'application/json' })
  response.end(JSON.stringify(typeof answer === 'number' ? { message: `${name} failed.` } : answer))
})

/**
 * A function declaration is hoisted, which is why `usualAnswers` can call it further up while the
 * module loads.
 */
function purchase(transaction_id: string, pending: boolean) {
  return { transaction_id, account_id: 'a', date: '2026-03-02', name: 'COFFEE BAR', amount: 4.5, pending }
}

let bankSync: BankSync
let methods: BankSync['methods']
/** What the browser brings back from the link page. */
let comesBack: string
let phases: string[]

before(async () => {
  // Port 0 lets the system pick a free one. The address is known only once the server listens, so
  // the environment variable is set after that.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  process.env.ORVEL_LOCAL_API = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
after(() => server.close())
beforeEach(() => {
  emptyLedger()
  // The linked banks are cleared on their own here, as a bank left over from one test would make
  // the next one start out connected.
  ledgerDb().exec('DELETE FROM connected_items')
  const dataFolder = temporaryFolder()
  setDataFolder(dataFolder)
  answers = { ...usualAnswers }
  comesBack = 'public_token=secret&institution_name=Harbor'
  phases = []
  bankSync = createBankSync({
    dataFolder,
    desktop: {
      keychain: createKeychain(memoryKeyStore()),
      async openAddress(address) {
        match(address, /^http:\/\/127\.0\.0\.1:\d+\/orvel-local\/link\?token=secret(&update=1)?$/)
        // `setImmediate` lets `openAddress` finish first, as a real browser would come back later.
        // The launch arguments carry another flag before the link, so the link has to be picked
        // out from among them.
        setImmediate(() => bankSync.takeLaunch(['--flag', `orvel-local://link?${comesBack}`]))
      },
      onPower() {},
    },
    window: () => ({
      send(channel, text) {
        equal(channel, 'orvel:link')
        const { phase, institution, flow } = JSON.parse(text) as LinkPhaseMessage
        // A phase is noted as flow number, phase and, where there is one, institution, such as "1
        // pulling Harbor". `flat` drops the empty array that stands in for a missing institution.
        phases.push([flow, phase, institution ?? []].flat().join(' '))
      },
    }),
  })
  methods = bankSync.methods
  // `asked` is a constant that the server's handler pushes to, so it is emptied in place.
  asked.length = 0
})

const countRows = () =>
  ledgerDb().prepare('SELECT count(*) FROM transactions WHERE is_deleted = 0').pluck().get()

test('a bank is linked: its rows are there, the sample is not, and the window heard how far it was', async () => {
  importSample()
  const before = await methods.connectedStatus()
  // Without a linked bank, asking for the status sends no request.
  deepEqual([before.hasAccount, before.remote, before.error, asked], [false, null, null, []])

  const result = await methods.connectBank()
  deepEqual(result, {
    ...{ ok: true, institution: 'Harbor', accounts: ['Harbor ····1234'] },
    pull: {
      ...{ connection_id: 'c1', pages: 1, added: 2, modified: 0, relinked: 0, removed: 0 },
      needsReview: result.ok && result.pull.needsReview,
    },
  })
  deepEqual(phases, ['1 opening', '1 open', '1 returned Harbor', '1 pulling Harbor', '1 done'])
  // The two rows are the server's, one booked and one pending, so none of the sample's rows is
  // left.
  equal(countRows(), 2)
  deepEqual([llmState.read().connected, llmState.read().ledger?.transactions], [true, 2])

  // Two calls for the status lead to one request, so the second is served from the first one's
  // answer.
  asked.length = 0
  await methods.connectedStatus()
  const { connected, items, remote, unrecorded } = await methods.connectedStatus()
  deepEqual([connected, items.length, remote, unrecorded], [true, 1, usualAnswers.status, []])
  deepEqual(asked, ['status'])
})

test('a link that ends without a new bank is an answer, and changes nothing', async () => {
  // The last of these, "updated=1", is how a repaired sign-in comes back. For a new link it brings
  // no bank, so it counts as an exit.
  for (const [query, error, institution] of [
    ['exit=1&error=INSTITUTION_DOWN&institution_name=Harbor', 'INSTITUTION_DOWN', 'Harbor'],
    ['exit=1', null, null],
    ['updated=1', null, null],
  ]) {
    phases = []
    comesBack = query!
    deepEqual(await methods.connectBank(), { ok: false, exit: true, error, institution })
    deepEqual(
      phases.map((phase) => phase.split(' ')[1]),
      ['opening', 'open', 'done'],
    )
  }
  comesBack = 'nothing'
  // The link is not awaited yet, because "nothing" gives it no ending. It is the fourth flow of
  // this sync, hence "4 open".
  const link = methods.connectBank()
  await until(() => phases.includes('4 open'))
  // The pause lets the meaningless return arrive. The flow must still be open after it, which the
  // first `cancelConnect` shows by returning true; the second finds nothing to cancel.
  await delay(5)
  deepEqual([methods.cancelConnect(), methods.cancelConnect()], [true, false])
  deepEqual(await link, { ok: false, exit: true, error: 'cancelled', institution: null })
  equal(asked.includes('exchange-unified-token') || isConnectedMode(), false)
})

test('where no bank can be linked or ended, nothing opens and nobody is asked', async () => {
  setCurrentRegion('DE')
  await rejects(methods.connectBank(), {
    message: 'Bank sync is for US banks only for now, and this ledger is kept in EUR.',
    reason: 'bank_sync_region',
  })
  setCurrentRegion('US')
  // The flag is set on the open ledger that later tests use too, so `finally` has to take it back
  // even when an expectation fails.
  ledgerOpenState()!.readOnly = true
  try {
    await rejects(methods.connectBank(), { message: /cannot add a bank now/, reason: 'ledger_read_only' })
    await rejects(methods.disconnectBank('c1'), {
      message:
        'Your data is open read-only, so Orvel Local cannot disconnect a bank now. Quit Orvel Local and open it again.',
      reason: 'ledger_read_only',
    })
  } finally {
    ledgerOpenState()!.readOnly = false
  }
  deepEqual([phases, asked], [[], []])
})

test('a read-only ledger is not kept up to date, so nobody is asked', async (t) => {
  await methods.connectBank()
  asked.length = 0
  t.mock.timers.enable({ apis: ['setTimeout', 'setInterval', 'Date'], now: Date.now() })
  // The ledger is read-only just while `startChecks` is called and writable again before the clock
  // moves. Twenty minutes of ticks must still cause no request, so the decision falls at the
  // start.
  ledgerOpenState()!.readOnly = true
  bankSync.startChecks()
  ledgerOpenState()!.readOnly = false
  for (let minute = 0; minute < 20; minute++) t.mock.timers.tick(60_000)
  // The real timers are needed again for the pause below, which gives a request already on its way
  // time to reach the server.
  t.mock.timers.reset()
  await delay(50)
  deepEqual(asked, [])
})

test('a link that fails says why, and one whose first pull fails has still linked the bank', async (t) => {
  for (const level of ['log', 'error'] as const) t.mock.method(console, level, () => {})
  answers['exchange-unified-token'] = 422
  await rejects(methods.connectBank(), { message: 'exchange-unified-token failed.' })
  equal(phases.at(-1), '1 done')
  // `null` arrives as a successful answer with nothing in it, so the exchange fails on reading and
  // not on the status. The mode must stay unconnected in both cases.
  answers['exchange-unified-token'] = null
  await rejects(methods.connectBank(), { message: /new bank connection that could not be read/ })
  equal(isConnectedMode(), false)

  // Here the exchange succeeds and the first pull fails. The result is still `ok`, with the reason
  // under `pending`, and the bank is kept and listed as stalled.
  answers = { ...usualAnswers, sync: 503 }
  const result = await methods.connectBank()
  equal(result.ok && result.pull.pending, 'sync failed.')
  equal(isConnectedMode(), true)
  const { items, stalled } = await methods.connectedStatus()
  deepEqual([items[0].pull_incomplete, stalled], [true, ['c1']])
})

test('signing in again keeps the connection, and pulls it once the server has confirmed', async () => {
  await rejects(methods.signInAgain('c1'), { reason: 'unknown_item' })
  await methods.connectBank()
  const connection = (await methods.connectedStatus()).items[0]
  // Three endings of a sign-in: the person leaves, the server does not confirm the repair, and the
  // server confirms but the pull fails. Only the last is `ok`, and only there does the phase
  // "pulling" appear.
  for (const [query, changes, expected, ending] of [
    [
      'exit=1&error=timeout',
      {},
      { ok: false, exit: true, error: 'timeout', institution: 'Harbor' },
      ['done'],
    ],
    [
      'updated=1',
      { 'reauth-done': { repaired: false } },
      { ok: false, notRepaired: true, reason: 'unknown', institution: 'Harbor' },
      ['done'],
    ],
    [
      'updated=1',
      { sync: 503 },
      { ok: true, institution: 'Harbor', pull: { pending: 'sync failed.' } },
      ['pulling Harbor', 'done'],
    ],
  ] as const) {
    phases = []
    comesBack = query
    answers = { ...usualAnswers, ...changes }
    const { ledgerRevision = 0 } = llmState.read()
    deepEqual(await methods.signInAgain('c1'), expected)
    deepEqual(
      phases.map((phase) => phase.replace(/^\d+ /, '')),
      ['opening', 'signIn Harbor', ...ending],
    )
    // The revision goes up by one for an `ok` result even though its pull is still pending, and
    // stays as it was for the others.
    equal(llmState.read().ledgerRevision ?? 0, ledgerRevision + (expected.ok ? 1 : 0))
  }
  answers = { ...usualAnswers, 'reauth-done': 500 }
  await rejects(methods.signInAgain('c1'), { message: 'reauth-done failed.' })
  equal(phases.at(-1)?.endsWith('done'), true)
  const { items } = await methods.connectedStatus()
  // An unchanged cursor shows that the failed confirmation did not make the connection start over.
  deepEqual([items.length, items[0].cursor], [1, connection.cursor])
})

test('a bank that is disconnected leaves its booked rows; while the server refuses, all stays', async () => {
  await methods.connectBank()
  answers.disconnect = 500
  await rejects(methods.disconnectBank('c1'), { message: 'disconnect failed.' })
  // A refusal by the server leaves both the connection and its two rows in place.
  deepEqual([(await methods.connectedStatus()).items.length, countRows()], [1, 2])

  answers = { ...usualAnswers }
  deepEqual(await methods.disconnectBank('c1'), { removed: true, institution: 'Harbor', remaining: 0 })
  // Of the two rows, the pending one goes with the bank and the booked one stays, so 1 is left.
  deepEqual([isConnectedMode(), llmState.read().connected, countRows()], [false, false, 1])
  equal(llmState.read().ledger?.transactions, 1)
})

test('after Start fresh every bank sends everything again, and one that fails holds up no other', async (t) => {
  await methods.connectBank()
  // The second bank is written straight into the table, since the server's answers describe just
  // one connection.
  ledgerDb().exec(`INSERT INTO connected_items (connection_id, institution, accounts, created_at)
                   VALUES ('c2', 'Bay', '{"b":"Bay"}', '2026-01-01')`)
  const log = t.mock.method(console, 'error', () => {}).mock
  // `pullBanks` resolves this promise with the promise of the pull, so awaiting it waits until the
  // pull has ended and not just begun.
  const settled = Promise.withResolvers<void>()
  const door = createLedgerDoor({
    pullBanks: () => settled.resolve(bankSync.pullAfterStartFresh()),
    beginNewChat() {},
  })
  const { ledgerRevision = 0 } = llmState.read()
  // The trigger fails an update that stores a cursor for "c2". One that sets the cursor to null
  // still passes, so the reset itself is not disturbed.
  ledgerDb().exec(`CREATE TEMP TRIGGER full_disk BEFORE UPDATE ON main.connected_items
                   WHEN old.connection_id = 'c2' AND new.cursor IS NOT NULL BEGIN SELECT raise(ABORT, 'the disk is full'); END`)
  try {
    door('resetLedger')
    // The rows are gone as soon as the reset returns, before the pull has brought any back.
    equal(countRows(), 0)
    await settled.promise
  } finally {
    // The trigger belongs to the shared database connection, so it has to go even when a check
    // above fails.
    ledgerDb().exec('DROP TRIGGER full_disk')
  }
  // The two rows are back through "c1" although "c2" failed, the revision has gone up once for the
  // whole run, and the failure is logged once.
  deepEqual([countRows(), llmState.read().ledgerRevision], [2, ledgerRevision + 1])
  deepEqual(
    log.calls.map(({ arguments: [line] }) => line),
    ['pull after Start fresh failed'],
  )
})
