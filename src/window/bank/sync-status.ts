import type { BankConnection, ServerConnectionStatus } from '../../connected/sync-records.ts'
import type { SyncStatus } from '../../main/bank-sync.ts'
import { dayLabel } from '../texts/dates.ts'
import { pluralize } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'

const cacheKey = 'orvel-local:bank-sync:last'

/** The status that was read last, so that a window that opens shows its banks at once. */
export function readCachedSyncStatus(): SyncStatus | null {
  try {
    return JSON.parse(localStorage.getItem(cacheKey) ?? 'null')
  } catch {
    return null
  }
}

export function writeCachedSyncStatus(status: SyncStatus): void {
  try {
    localStorage.setItem(cacheKey, JSON.stringify(status))
  } catch {
    // The next window then waits for its first answer.
  }
}

type SyncFacts = {
  banks: readonly BankConnection[]
  /** What the server says of its connections. */
  connections: readonly ServerConnectionStatus[]
  stalled: readonly string[]
  ended: readonly string[]
}

type SyncHealth = {
  /** The banks that a person must sign in to again. */
  needsSignIn: BankConnection[]
  /** Those whose connection has ended, so that they must be linked anew. */
  ended: BankConnection[]
  /** The others that nothing can be fetched from. */
  stalled: BankConnection[]
  /** There are banks, and nothing is known that would stop them. */
  live: boolean
}

/** How the banks do. One that the server does not mention counts as well, unless its id is `stalled` or `ended`. */
export function syncHealth({ banks, connections, ...ids }: SyncFacts): SyncHealth {
  const statuses = new Map(connections.map(({ id, connection_status }) => [id, connection_status]))
  const statusOf = ({ connection_id }: BankConnection) => statuses.get(connection_id) ?? 'active'
  const needsSignIn = banks.filter((bank) => statusOf(bank) === 'needs_update')
  const ended = banks.filter((bank) => ids.ended.includes(bank.connection_id))
  const stalled = banks.filter(
    (bank) =>
      ids.stalled.includes(bank.connection_id) && !needsSignIn.includes(bank) && !ended.includes(bank),
  )
  const isLive = (bank: BankConnection) =>
    statusOf(bank) === 'active' && !ended.includes(bank) && !stalled.includes(bank)
  return { needsSignIn, ended, stalled, live: banks.length > 0 && banks.every(isLive) }
}

/** The colour of a state: all is well, a person is needed, or nothing to say. */
export function healthTone({ live, needsSignIn, ended, stalled }: SyncHealth): 'pos' | 'amber' | 'muted' {
  return live ? 'pos' : needsSignIn.length + ended.length + stalled.length > 0 ? 'amber' : 'muted'
}

/** The names that stand in the list more than once, whatever their capitals, as they are first written. */
export function repeatedNames(names: readonly string[]): string[] {
  const spellings = Map.groupBy(
    names.map((name) => name.trim()).filter((name) => name !== ''),
    (name) => name.toLowerCase(),
  )
  return [...spellings.values()].filter((same) => same.length > 1).map(([first]) => first)
}

/** How long ago a bank was last pulled, and the day once that is a week. */
export function formatAgo(time: string | null, now = Date.now()): string {
  const { never, justNow, minutes, hours, yesterday, days } = uiTexts.common.sync.ago
  const at = time === null ? Number.NaN : Date.parse(time)
  if (time === null || Number.isNaN(at)) return never
  const s = Math.round((now - at) / 1000)
  if (s < 60) return justNow
  const m = Math.round(s / 60)
  if (m < 60) return pluralize(minutes, m)
  const h = Math.round(m / 60)
  if (h < 24) return pluralize(hours, h)
  const d = Math.round(h / 24)
  if (d === 1) return yesterday
  return d < 7 ? pluralize(days, d) : dayLabel(time)
}
