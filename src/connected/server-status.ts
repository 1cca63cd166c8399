import { listItems } from './connections.ts'
import type { SyncApi } from './sync-api.ts'
import type { BankConnection, ServerConnectionStatus, ServerStatus } from './sync-records.ts'

/** The age at which a status still serves the window. */
export const statusMaxAgeMs = 30_000

const liveStatuses = ['active', 'needs_update']
const sightingMinMs = 2 * 60_000
const goneStatuses = ['disconnected', 'pending_removal']
const goneAbsenceMs = 10 * 60_000

type SyncStatusCache = {
  /** The server's status, at most this old. A read on its way is shared, whatever the age. */
  read(maxAgeMs: number): Promise<ServerStatus>
  /** For each change at the server: what was read before it counts no more. */
  forget(): void
}

/** Keeps what the server said last of its connections, for everyone who asks. */
export function createStatusCache(
  ask: () => Promise<ServerStatus>,
  now: () => number = Date.now,
): SyncStatusCache {
  let last: { status: ServerStatus; at: number } | null = null
  let reading: Promise<ServerStatus> | null = null
  return {
    async read(maxAgeMs) {
      const age = last ? now() - last.at : -1
      if (last && age >= 0 && age < maxAgeMs) return last.status
      if (reading) return reading
      const read = ask()
      reading = read
      try {
        const status = await read
        // Forgotten meanwhile, it is handed out and not kept.
        if (reading === read) last = { status, at: now() }
        return status
      } finally {
        if (reading === read) reading = null
      }
    },
    forget() {
      last = null
      reading = null
    },
  }
}

/** A connection that the server keeps for this device and the ledger lacks. */
export type UnrecordedConnection = { id: string; institution: string | null }

export type Sightings = {
  /** Sees nothing until the release is called: while a bank is linked or removed, server and ledger disagree. */
  hold(): () => void
  observe(ledgerIds: readonly string[], connections: readonly ServerConnectionStatus[]): void
  /** What was seen for long enough to be no passing disagreement. */
  list(): UnrecordedConnection[]
}

/** Watches for connections that the server keeps and the ledger does not know. */
export function createSightings(now: () => number = Date.now): Sightings {
  let holds = 0
  let seen = new Map<string, { first: number; last: number; institution: string | null }>()
  return {
    hold() {
      let isHeld = true
      holds++
      seen.clear()
      return () => {
        if (!isHeld) return
        isHeld = false
        holds--
        seen.clear()
      }
    },
    observe(ledgerIds, connections) {
      const time = now()
      const before = seen
      seen = new Map()
      if (holds > 0) return
      for (const { id, institution_name, connection_status } of connections) {
        if (ledgerIds.includes(id) || !liveStatuses.includes(connection_status)) continue
        // One from the future was seen before the clock went back.
        const first = Math.min(before.get(id)?.first ?? time, time)
        seen.set(id, { first, last: time, institution: institution_name ?? null })
      }
    },
    list: () =>
      [...seen]
        .filter(([, { first, last }]) => last - first >= sightingMinMs)
        .map(([id, { institution }]) => ({ id, institution })),
  }
}

/** Asks the server for its status, and shows the sightings which of its connections the ledger knows. */
export async function readServerStatus(
  { status }: Pick<SyncApi, 'status'>,
  sightings: Sightings,
): Promise<ServerStatus> {
  const answer = await status()
  if (!isServerStatus(answer)) throw new Error('Orvel sent a bank status that could not be read.')
  try {
    // Read now: a bank may have been linked while the answer was on its way.
    const ledgerIds = listItems().map(({ connection_id }) => connection_id)
    sightings.observe(ledgerIds, answer.connections)
  } catch (error) {
    console.error("[sync] reading the ledger's banks beside the status failed", error)
  }
  return answer
}

function isServerStatus(answer: unknown): answer is ServerStatus {
  const { connections } = (answer ?? {}) as Record<string, unknown>
  return (
    Array.isArray(connections) &&
    connections.every((each) =>
      [each?.id, each?.connection_status, each?.institution_name ?? ''].every(
        (text) => typeof text === 'string',
      ),
    )
  )
}

/**
 * The ledger's connections that the server has ended. One that is merely missing from the answer counts once it has
 * been missing for a while, from answers that list every other bank: a server can forget to list some.
 */
export function findGoneConnections(
  connections: readonly BankConnection[],
  statuses: readonly ServerConnectionStatus[],
  now: number,
  /** When each connection was first found missing; kept up to date here. */
  absentSince: Map<string, number>,
): BankConnection[] {
  const statusOf = new Map(statuses.map(({ id, connection_status }) => [id, connection_status]))
  const missing = connections.filter(({ connection_id }) => !statusOf.has(connection_id))
  // What a single missing bank says is believed only beside another bank that is there.
  const isBelievable = missing.length === 1 && connections.length > 1
  return connections.filter(({ connection_id: id }) => {
    const status = statusOf.get(id)
    if (status !== undefined || !isBelievable) {
      absentSince.delete(id)
      return status !== undefined && goneStatuses.includes(status)
    }
    const since = absentSince.get(id)
    if (since === undefined || since > now) absentSince.set(id, now)
    return now - (absentSince.get(id) ?? now) >= goneAbsenceMs
  })
}
