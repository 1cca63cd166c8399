import { errorMessage } from '../bridge/error-message.ts'
import type { ReconcileResult } from './pending-rows.ts'
import { findGoneConnections } from './server-status.ts'
import type { BankConnection, PullResult, ServerConnectionStatus, ServerStatus } from './sync-records.ts'

type SyncCheckResult = {
  /** The banks that were pulled without a failure, and the rows that came of it. */
  pulled: number
  added: number
  /** Nothing was done, as another check is under way. */
  skipped?: 'running'
}

type SyncCheckServices = {
  listItems: () => BankConnection[]
  hasAccount: () => Promise<boolean>
  /** Asks the server, or shares a question that is under way. */
  status: () => Promise<ServerStatus>
  pullItem: (connection: BankConnection) => Promise<PullResult>
  /** Whether the last pull of a bank failed. */
  isFailing: (connection: BankConnection) => boolean
  reconcile: (connection: BankConnection) => Promise<ReconcileResult>
  /** Gives how many rows it hid. */
  hideGone: (gone: BankConnection, others: readonly BankConnection[]) => number
  /** When each connection was first found missing at the server. */
  absentSince?: Map<string, number>
  now?: () => number
  watchdogMs?: number
  warn?: (line: string) => void
}

type SyncChecker = ReturnType<typeof createSyncChecker>

/** Brings the linked banks up to date, one check at a time. A check never raises: what fails in it is logged. */
export function createSyncChecker(services: SyncCheckServices) {
  const { absentSince = new Map(), now = Date.now, watchdogMs = 15 * 60_000, warn = console.warn } = services
  let startedAt: number | null = null
  let newest = 0
  let lastCheck = 0
  let lastSuccess = 0
  let isAnswered = true

  /** Does one thing for one bank, so that its failure stops nothing else. */
  async function attempt(what: string, work: () => unknown) {
    try {
      await work()
    } catch (error) {
      warn(`[sync] ${what}: ${errorMessage(error)}`)
    }
  }

  async function runCheck(changed: () => void, result: SyncCheckResult) {
    const connections = services.listItems()
    if (connections.length === 0 || !(await services.hasAccount())) return
    lastCheck = now()
    let statuses: readonly ServerConnectionStatus[] | undefined
    await attempt('status', async () => {
      statuses = (await services.status()).connections
    })
    if (isAnswered !== (statuses !== undefined)) {
      isAnswered = !isAnswered
      changed()
    }
    if (!statuses) return
    lastSuccess = now()

    const statusOf = new Map(statuses.map((each) => [each.id, each]))
    const gone = findGoneConnections(connections, statuses, now(), absentSince)
    const others = connections.filter((connection) => !gone.includes(connection))
    for (const connection of gone) {
      await attempt(`gone ${connection.institution}`, () => {
        if (services.hideGone(connection, others) > 0) changed()
      })
    }
    for (const connection of others) {
      if (!needsPull(connection, statusOf.get(connection.connection_id))) continue
      await attempt(connection.institution, async () => {
        const pull = await pullAndTell(connection, changed)
        result.pulled++
        result.added += pull.added
      })
    }
    // Read again: a pull can take minutes, and a bank can be linked or removed meanwhile.
    for (const connection of services.listItems()) {
      if (statusOf.get(connection.connection_id)?.connection_status !== 'active') continue
      await attempt(`pending check ${connection.institution}`, async () => {
        const outcome = await services.reconcile(connection)
        if (outcome.status === 'unavailable') throw new Error(outcome.error)
        if (outcome.status === 'checked' && outcome.dropped.length > 0) changed()
      })
    }
  }

  /** Pulls a bank, and tells of what changed also when the pull fails half way, and when the bank begins or ends to fail. */
  async function pullAndTell(connection: BankConnection, changed: () => void): Promise<PullResult> {
    const wasFailing = services.isFailing(connection)
    let pull: PullResult | undefined
    try {
      pull = await services.pullItem(connection)
      return pull
    } catch (error) {
      pull = (error as { partial?: PullResult }).partial
      throw error
    } finally {
      const hasNews = pull !== undefined && pull.added + pull.modified + pull.relinked + pull.removed > 0
      if (hasNews || services.isFailing(connection) !== wasFailing) changed()
    }
  }

  return {
    /** Runs a check. `changed` is called after each change of the ledger, and of what the window tells of the banks. */
    async check(changed: () => void): Promise<SyncCheckResult> {
      const result: SyncCheckResult = { pulled: 0, added: 0 }
      if (startedAt !== null) {
        const age = now() - startedAt
        if (age >= 0 && age < watchdogMs) return { ...result, skipped: 'running' }
        const minutes = Math.round(age / 60_000)
        warn(`[sync] a check started ${minutes} min ago never finished; starting a new one`)
      }
      startedAt = now()
      const number = ++newest
      try {
        await runCheck(changed, result)
      } catch (error) {
        warn(`[sync] ${errorMessage(error)}`)
      }
      // One that was overtaken leaves the mark of the newer one alone.
      if (number === newest) startedAt = null
      return result
    },
    /** Whether this long has passed since the server answered, and since a check began. */
    due(sinceAnswerMs: number, sinceCheckMs: number): boolean {
      const time = now()
      // The clock went back.
      if (lastSuccess > time || lastCheck > time) return true
      return time - lastSuccess >= sinceAnswerMs && time - lastCheck >= sinceCheckMs
    },
    /** When the server last answered a check; 0 before that. */
    lastSuccess: () => lastSuccess,
    /** When the last check began that had a bank to ask about; 0 before that. */
    lastCheck: () => lastCheck,
    running: () => startedAt !== null,
    /** Whether the server answered the last check that asked it. */
    isAnswered: () => isAnswered,
  }
}

/** Whether there is something to pull from a bank, and the bank lets it be pulled. */
function needsPull(connection: BankConnection, status: ServerConnectionStatus | undefined): boolean {
  if (status && status.connection_status !== 'active') return false
  return (
    status?.updates_available === true || connection.last_pulled_at === null || connection.pull_incomplete
  )
}

const firstCheckMs = 4000
const settleMs = 5000
const recentCheckMs = 60_000
const checkTickMs = 60_000
const wakeGapMs = 2 * 60_000
const statusDueMs = 10 * 60_000
const checkGapMs = 2 * 60_000

type SyncTriggers = {
  checker: SyncChecker
  /** Asks after a link whose answer was lost, before each check. Never raises. */
  checkLostExchange: () => Promise<void>
  /** Calls back each time a window gains the focus. */
  onFocus: (listener: () => void) => void
  /** Calls back each time the machine wakes and each time its screen is unlocked. */
  onPower: (listener: () => void) => void
  now?: () => number
}

/**
 * Checks the banks from now on: soon, then steadily, and when the person comes back. `changed` is called after each
 * change of the ledger.
 */
export function scheduleSyncChecks(
  { checker, checkLostExchange, onFocus, onPower, now = Date.now }: SyncTriggers,
  changed: () => void,
): void {
  async function checkAfterRecovery() {
    await checkLostExchange()
    await checker.check(changed)
  }
  function checkUnlessRecent() {
    const age = now() - checker.lastCheck()
    if (age < 0 || age >= recentCheckMs) checkAfterRecovery()
  }
  /** The network takes a moment to come back. */
  const checkOnceSettled = () => void setTimeout(checkUnlessRecent, settleMs).unref()

  // The window keeps the application running, not its timers.
  setTimeout(checkAfterRecovery, firstCheckMs).unref()
  onFocus(checkUnlessRecent)
  onPower(checkOnceSettled)
  let lastTick = now()
  setInterval(() => {
    const gap = now() - lastTick
    lastTick = now()
    // Not every machine tells that it slept.
    if (gap > wakeGapMs || gap < 0) checkOnceSettled()
    else if (checker.due(statusDueMs, checkGapMs)) checkAfterRecovery()
  }, checkTickMs).unref()
}
