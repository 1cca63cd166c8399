/*
 * Runs the sync checker and its schedule against fake banks, a fake server and a clock moved by
 * hand. Each test describes its banks in one record, and the fakes read their answers from it.
 * Calls, log lines and notices to the window all land in one list, seen, so that their order can
 * be compared. The schedule tests use mocked timers on top and note the seconds in which a check
 * began.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, mock, type TestContext, test } from 'node:test'
import { createSyncChecker, scheduleSyncChecks } from '../../src/connected/checks.ts'
import type { ReconcileResult } from '../../src/connected/pending-rows.ts'
import type {
  BankConnection,
  PullResult,
  ServerConnectionStatus,
  ServerStatus,
} from '../../src/connected/sync-records.ts'

const minute = 60_000

type Bank = Partial<BankConnection> & {
  /** What the server says of it; nothing when it is missing. */
  status?: string
  updates?: boolean
  /**
   * Only the counts that matter to a test; pullItem fills in zeros for the others.
   */
  pull?: Partial<PullResult>
  pullError?: Error
  /** The last pull failed. */
  failed?: boolean
  pending?: ReconcileResult
  hidden?: number
}

/**
 * Keyed by connection id, in the order in which the checker gets them.
 */
let banks: Record<string, Bank>
let isRegistered: boolean
let askStatus: () => Promise<ServerStatus>
let time: number
/** What was asked of the services and what the checker told, in order. */
let seen: string[]

// The status function reads banks when it is called, so a test can replace the record afterwards.
// The clock does not start at 0, because 0 is what lastCheck and lastSuccess give when there has
// been none.
beforeEach(() => {
  banks = {}
  isRegistered = true
  askStatus = async () => ({ connections: statuses() })
  time = 100 * minute
  seen = []
})

const statuses = (): ServerConnectionStatus[] =>
  Object.entries(banks).flatMap(([id, { status = 'active', updates = false }]) =>
    status ? [{ id, connection_status: status, updates_available: updates }] : [],
  )

const makeChecker = () =>
  createSyncChecker({
    // By default a bank has been pulled before and completely, so without news there is no reason
    // to pull it. A null for last_pulled_at stays null, as defaults only replace undefined.
    listItems: () =>
      Object.entries(banks).map(([id, { last_pulled_at = '2026-01-01', pull_incomplete = false }]) => ({
        ...{ connection_id: id, institution: id, accounts: {}, cursor: null, created_at: '2026-01-01' },
        ...{ last_pulled_at, pull_incomplete },
      })),
    hasAccount: async () => isRegistered,
    status: () => {
      seen.push('status')
      return askStatus()
    },
    async pullItem({ connection_id: id }) {
      seen.push(`pull ${id}`)
      const { pull, pullError } = banks[id]
      // Noted before the throw, so that isFailing tells how the latest pull went, whether it
      // failed or worked.
      banks[id].failed = pullError !== undefined
      if (pullError) throw pullError
      return {
        ...{ connection_id: id, pages: 1, added: 0, modified: 0, relinked: 0, removed: 0, needsReview: 0 },
        ...pull,
      }
    },
    isFailing: ({ connection_id: id }) => banks[id].failed === true,
    async reconcile({ connection_id: id }) {
      seen.push(`ask ${id}`)
      return banks[id].pending ?? { status: 'none' }
    },
    hideGone({ connection_id: id }, others) {
      seen.push(`hide ${id} beside ${others.map((each) => each.connection_id)}`)
      return banks[id].hidden ?? 0
    },
    now: () => time,
    warn: (line) => seen.push(line),
  })
const changed = () => void seen.push('changed')

test('a check pulls what has news and can be pulled, and asks about pending rows', async () => {
  banks = {
    quiet: {},
    news: { updates: true, pull: { added: 3, removed: 1 } },
    again: { updates: true },
    fresh: { last_pulled_at: null, pull: { relinked: 1 } },
    halfway: { pull_incomplete: true, pull: { added: 2 } },
    locked: { status: 'needs_update', updates: true, last_pulled_at: null },
    left: { status: 'disconnected', updates: true, hidden: 2 },
  }
  // Pulled are news, again, fresh and halfway; added is 3 + 2. The locked bank is left alone
  // despite its updates, and the disconnected one only has its rows hidden. A pull that brings
  // nothing, as for "again", sends no notice, while a single relinked row does.
  deepEqual(await makeChecker().check(changed), { pulled: 4, added: 5 })
  deepEqual(seen, [
    ...['status', 'hide left beside quiet,news,again,fresh,halfway,locked', 'changed'],
    ...['pull news', 'changed', 'pull again', 'pull fresh', 'changed', 'pull halfway', 'changed'],
    ...['ask quiet', 'ask news', 'ask again', 'ask fresh', 'ask halfway'],
  ])
})

test('what fails is logged and stops nothing else', async () => {
  const partial = { added: 5, modified: 0, relinked: 0, removed: 0 }
  banks = {
    one: { updates: true, pullError: new Error('Down.') },
    two: { updates: true, pullError: Object.assign(new Error('Lost.'), { partial }) },
    three: { updates: true, pending: { status: 'unavailable', error: 'no answer' } },
  }
  // Only the third pull counts as done. The 5 rows that the second got before it failed are not in
  // the sum, and all three banks are still asked about pending rows.
  deepEqual(await makeChecker().check(changed), { pulled: 1, added: 0 })
  deepEqual(seen, [
    ...['status', 'pull one', 'changed', '[sync] one: Down.', 'pull two', 'changed', '[sync] two: Lost.'],
    'pull three',
    ...['ask one', 'ask two', 'ask three', '[sync] pending check three: no answer'],
  ])

  seen = []
  askStatus = () => Promise.reject(new Error('Offline.'))
  const checker = makeChecker()
  deepEqual(await checker.check(changed), { pulled: 0, added: 0 })
  deepEqual(seen, ['status', '[sync] status: Offline.', 'changed'])
  // A failed request counts as a check but not as a success, so lastSuccess stays at 0.
  deepEqual([checker.lastCheck(), checker.lastSuccess(), checker.isAnswered()], [time, 0, false])
})

test('the window hears when a bank or the server begins to fail, and when that is over', async () => {
  const checker = makeChecker()
  // Empties the list first, so each call counts the notices of one check only. The pulls here
  // bring no rows, which leaves the turn between failing and working as the only cause for a
  // notice.
  const countChanges = async () => {
    seen = []
    await checker.check(changed)
    return seen.filter((line) => line === 'changed').length
  }
  banks = { harbor: { updates: true, pullError: new Error('Down.') } }
  // The first failure is told and the second, being the same state, is not. The three steps below
  // follow the same pattern.
  deepEqual([await countChanges(), await countChanges()], [1, 0])
  banks.harbor.pullError = undefined
  deepEqual([await countChanges(), await countChanges()], [1, 0])
  const answer = askStatus
  askStatus = () => Promise.reject(new Error('Offline.'))
  deepEqual([await countChanges(), await countChanges()], [1, 0])
  askStatus = answer
  deepEqual([await countChanges(), await countChanges()], [1, 0])
})

test('without a bank or without credentials no request is made', async () => {
  const checker = makeChecker()
  await checker.check(changed)
  banks = { harbor: { updates: true } }
  isRegistered = false
  deepEqual(await checker.check(changed), { pulled: 0, added: 0 })
  // Neither attempt counts as a check: nothing was asked, no notice was sent and lastCheck is
  // still 0.
  deepEqual([seen, checker.lastCheck(), checker.running()], [[], 0, false])
})

test('one check runs at a time, until it has taken a quarter of an hour', async () => {
  banks = { harbor: {} }
  // Holds the answers back, so the test decides when each check gets its status and can end.
  const waiting: ((status: ServerStatus) => void)[] = []
  askStatus = () => new Promise((resolve) => waiting.push(resolve))
  const checker = makeChecker()
  const skipped = { pulled: 0, added: 0, skipped: 'running' }

  const first = checker.check(changed)
  deepEqual(await checker.check(changed), skipped)
  // One millisecond short of the limit the old check still blocks a new one.
  time += 15 * minute - 1
  deepEqual(await checker.check(changed), skipped)
  time += 1
  const second = checker.check(changed)
  deepEqual(seen, ['status', '[sync] a check started 15 min ago never finished; starting a new one'])
  // Lets the second check get as far as its status request; until then waiting[1] does not exist.
  await new Promise(setImmediate)
  waiting[0]({ connections: [] })
  await first
  // The old check has ended late, and must not have cleared the mark of the newer one that is
  // still running.
  deepEqual(await checker.check(changed), skipped)
  waiting[1]({ connections: [] })
  await second
  equal(checker.running(), false)
})

/** Starts the timers on the test's own clock, with triggers that are pulled by hand. */
function startSchedule(t: TestContext) {
  // Has to come before the schedule sets its timers. setImmediate stays real, because run needs it
  // to let a check finish.
  mock.timers.enable({ apis: ['setTimeout', 'setInterval'] })
  t.after(() => mock.timers.reset())
  // Empty until scheduleSyncChecks hands over its listeners, which then take their place.
  const triggers = { focus: () => {}, power: () => {} }
  scheduleSyncChecks(
    {
      checker: makeChecker(),
      checkLostExchange: async () => void seen.push('recover'),
      onFocus: (listener) => {
        triggers.focus = listener
      },
      onPower: (listener) => {
        triggers.power = listener
      },
      now: () => time,
    },
    changed,
  )
  return {
    triggers,
    /** Lets seconds pass, and gives those in which a check began. */
    async run(seconds: number) {
      // Moves the clock before the timers, so that a timer's callback reads the new time. The
      // seconds count from the start of this run, not from the start of the schedule.
      const asked: number[] = []
      for (let second = 1; second <= seconds; second++) {
        time += 1000
        mock.timers.tick(1000)
        await new Promise(setImmediate)
        if (seen.includes('status')) {
          // The lost exchange has to be looked for before the server is asked for its status.
          equal(seen[0], 'recover')
          asked.push(second)
        }
        seen = []
      }
      return asked
    },
  }
}

test('checks run soon after the start, then every ten minutes, or every two while the server is silent', async (t) => {
  banks = { harbor: {} }
  const { run } = startSchedule(t)
  // At minute 10 only 9:56 have passed since the check at second 4, so the next falls on minute
  // 11.
  deepEqual(await run(25 * 60), [4, 11 * 60, 21 * 60])
  const answer = askStatus
  askStatus = () => Promise.reject(new Error('Offline.'))
  // This run starts at minute 25, so its minute 6 is ten minutes after the last check at 21. That
  // one fails, and the next follow two minutes apart.
  deepEqual(await run(12 * 60), [6 * 60, 8 * 60, 10 * 60, 12 * 60])
  askStatus = answer
  // The retry after two minutes gets an answer, and from there the wait is ten minutes again.
  deepEqual(await run(12 * 60), [2 * 60, 12 * 60])
})

test('coming back to the machine checks, unless a check has just begun', async (t) => {
  banks = { harbor: {} }
  const { triggers, run } = startSchedule(t)
  deepEqual(await run(30), [4])
  triggers.focus()
  triggers.power()
  // The last check began 26 seconds before, so neither trigger starts another.
  deepEqual(await run(40), [])
  triggers.focus()
  // 66 seconds after the last check, focus starts one at once.
  deepEqual(await run(65), [1])
  triggers.power()
  triggers.power()
  // The power trigger waits five seconds, and pulling it twice still gives one check.
  deepEqual(await run(35), [5])
})

test('a tick that comes late finds that the machine slept, and lets the network come back first', async (t) => {
  banks = { harbor: {} }
  const { run } = startSchedule(t)
  deepEqual(await run(70), [4])
  time += 60 * minute
  // Only the clock jumps, not the timers. The next minute tick comes 50 seconds into this run and
  // notices the gap, and the check follows five seconds later.
  deepEqual(await run(100), [55])
  // The clock is set back.
  time -= 24 * 60 * minute
  // A jump backwards has to be noticed too, since the last check now lies a day ahead. The tick
  // comes after 10 seconds and the check after 15.
  deepEqual(await run(30), [15])
})
