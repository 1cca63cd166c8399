import { inLedgerTransaction } from '../budget/ledger/ledger-file.ts'
import { readJsonSetting, setSetting } from '../budget/ledger/settings.ts'
import { recordExchange } from './connections.ts'
import type { SyncApi } from './sync-api.ts'
import type { BankConnection, ExchangeAnswer } from './sync-records.ts'

/** An exchange whose connection the ledger does not hold yet. With its key alone, the server tells what came of it. */
export type PendingExchange = {
  key: string
  /** When it was made, in milliseconds since 1970. */
  at: number
}

type PendingExchangeStore = {
  read(): PendingExchange | null
  write(pending: PendingExchange): void
  clear(): void
}

const pendingKey = 'connected.pendingExchange'
const exchangeAttempts = 4
const exchangeRetryDelays = [2000, 5000, 10_000]
/** The server forgets a key after a day. */
const exchangeLifetimeMs = 23 * 60 * 60_000

/** Keeps the one exchange that is not recorded yet, in the ledger, so that it outlives the process. */
export const pendingExchangeStore: PendingExchangeStore = {
  read() {
    const { key, at } = readJsonSetting<Partial<PendingExchange> | null>(pendingKey, null) ?? {}
    const isWhole = typeof key === 'string' && /^[A-Za-z0-9-]{16,64}$/.test(key) && Number.isFinite(at)
    return isWhole ? { key, at: at! } : null
  },
  write: (pending) => setSetting(pendingKey, JSON.stringify(pending)),
  clear: () => setSetting(pendingKey, ''),
}

type ExchangeServices = {
  store: PendingExchangeStore
  send: SyncApi['exchange']
  newKey: () => string
  now: () => number
  sleep: (ms: number) => Promise<unknown>
}

/**
 * Makes a connection of what the link page gave. Every attempt bears the same key, so that the server makes one
 * connection however often it is asked. The key stays stored until the connection is recorded, or was surely not made.
 */
export async function exchangeWithRetries(
  { store, send, newKey, now, sleep }: ExchangeServices,
  publicToken: string,
): Promise<ExchangeAnswer> {
  const key = newKey()
  store.write({ key, at: now() })
  let mayBeMade = false
  for (let attempt = 1; ; attempt++) {
    try {
      return await send(publicToken, key)
    } catch (error) {
      const isBusy = mayBeMade && statusOf(error) === 409
      if (!isBusy && !isTransportFailure(error)) {
        if (!(mayBeMade && isPassing(error))) store.clear()
        throw error
      }
      mayBeMade = true
      if (attempt === exchangeAttempts) throw error
      await sleep(exchangeRetryDelays[attempt - 1])
    }
  }
}

/** Whether an answer may have been lost on its way, so that what was asked may be done. */
function isTransportFailure(error: unknown): boolean {
  const { reason } = (error ?? {}) as { reason?: unknown }
  return reason === 'request_timeout' || reason === 'offline' || statusOf(error) === null
}

/** Whether the server refused to answer now, and says nothing of the exchange. */
function isPassing(error: unknown): boolean {
  const status = statusOf(error) ?? 0
  return [401, 409, 429].includes(status) || status >= 500
}

function statusOf(error: unknown): number | null {
  const { status } = (error ?? {}) as { status?: unknown }
  return typeof status === 'number' ? status : null
}

/** Records the new connection, after which there is nothing to ask the server any more: both or neither. */
export function commitExchange(answer: ExchangeAnswer): BankConnection {
  return inLedgerTransaction(() => {
    const connection = recordExchange(answer)
    pendingExchangeStore.clear()
    return connection
  })
}

type RecoveryServices = Pick<ExchangeServices, 'store' | 'send' | 'now'> & {
  /** Whether the ledger holds this connection. */
  known: (connectionId: string) => boolean
  /** Records the connection and clears the store, in one transaction. */
  record: (answer: ExchangeAnswer) => void
}

type RecoveryOutcome = 'later' | 'none' | 'expired' | 'gone' | 'unknown' | 'known' | 'recorded'

/** Asks the server once what became of the exchange that is stored, and records its connection when there is one. */
export async function recoverLostExchange({
  store,
  send,
  now,
  known,
  record,
}: RecoveryServices): Promise<RecoveryOutcome> {
  const pending = store.read()
  if (!pending) return 'none'
  if (Math.abs(now() - pending.at) > exchangeLifetimeMs) {
    store.clear()
    return 'expired'
  }
  let answer: ExchangeAnswer
  try {
    answer = await send(null, pending.key)
  } catch (error) {
    if (isTransportFailure(error) || isPassing(error)) return 'later'
    store.clear()
    return statusOf(error) === 410 ? 'gone' : 'unknown'
  }
  if (known(answer.connectionId)) {
    store.clear()
    return 'known'
  }
  record(answer)
  return 'recorded'
}
