import { randomUUID } from 'node:crypto'
import { setTimeout as delay } from 'node:timers/promises'
import { ledgerOpenState } from '../budget/ledger/ledger-file.ts'
import { removeSampleBesideBank } from '../import/sample-removal.ts'
import { setConnectedMode } from '../state/mode-file.ts'
import { connectionWithId } from './connections.ts'
import { commitExchange, exchangeWithRetries, pendingExchangeStore, recoverLostExchange } from './exchange.ts'
import type { Sightings } from './server-status.ts'
import type { SyncApi } from './sync-api.ts'
import type { BankConnection, ExchangeAnswer } from './sync-records.ts'

type NewConnectionServices = {
  api: Pick<SyncApi, 'exchange' | 'disconnect' | 'hasAccount'>
  sightings: Sightings
  forgetStatus: () => void
  /** Called when a bank came in that nobody waits for. */
  ledgerChanged: () => void
  sleep?: (ms: number) => Promise<unknown>
}

/** Makes connections of what the link page gives and brings them into the ledger, those too whose answer was lost. */
export function createNewConnections({
  api,
  sightings,
  forgetStatus,
  ledgerChanged,
  sleep = delay,
}: NewConnectionServices) {
  const exchange = {
    store: pendingExchangeStore,
    send: api.exchange,
    newKey: () => `pl-${randomUUID()}`,
    now: Date.now,
    sleep,
  }
  let exchangesInFlight = 0
  let turn: Promise<unknown> = Promise.resolve()
  let asking: Promise<void> | null = null

  /** The ledger remembers one exchange, so each waits until the one before it is settled. */
  function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const result = turn.then(work)
    turn = result.catch(() => {})
    return result
  }

  async function exchangeAndRecord(publicToken: string): Promise<BankConnection> {
    // An older one that is still open would be forgotten.
    await askAfterLost()
    const answer = await exchangeWithRetries(exchange, publicToken)
    forgetStatus()
    try {
      return recordBank(answer)
    } catch (error) {
      await withdraw(answer)
      throw error
    }
  }

  /** Ends a connection that the ledger could not take. While that fails, it is asked after like a lost one. */
  async function withdraw({ connectionId }: ExchangeAnswer) {
    try {
      if (typeof connectionId !== 'string') throw new Error('The answer does not name the connection.')
      // One that is linked anew can have its old id, and the ledger still holds it.
      if (!connectionWithId(connectionId)) await api.disconnect(connectionId)
      pendingExchangeStore.clear()
    } catch (error) {
      console.error('removing the unrecorded Item failed', error)
    }
    forgetStatus()
  }

  async function askAfterLost() {
    let release = () => {}
    try {
      const isWritable = ledgerOpenState()?.readOnly === false
      if (!isWritable || !pendingExchangeStore.read() || !(await api.hasAccount())) return
      release = sightings.hold()
      const outcome = await recoverLostExchange({
        ...exchange,
        known: (id) => connectionWithId(id) !== null,
        record: recordBank,
      })
      if (outcome === 'recorded') {
        forgetStatus()
        ledgerChanged()
      }
      if (outcome !== 'none' && outcome !== 'later') {
        console.log(`[sync] an exchange whose answer was lost: ${outcome}`)
      }
    } catch (error) {
      console.error('[sync] asking after a lost exchange failed', error)
    } finally {
      release()
    }
  }

  return {
    /** Exchanges the link page's token for a connection, and records it. */
    async connect(publicToken: string): Promise<BankConnection> {
      exchangesInFlight++
      try {
        return await inTurn(() => exchangeAndRecord(publicToken))
      } finally {
        exchangesInFlight--
      }
    },
    /** Records the bank whose link was interrupted, if there is one. What fails is logged. */
    async checkLostExchange(): Promise<void> {
      if (exchangesInFlight > 0) return
      asking ??= inTurn(askAfterLost).finally(() => {
        asking = null
      })
      return asking
    },
  }
}

function recordBank(answer: ExchangeAnswer): BankConnection {
  const connection = commitExchange(answer)
  try {
    removeSampleBesideBank()
  } catch (error) {
    // The next start does it.
    console.error('removing the sample beside a bank failed', error)
  }
  setConnectedMode(true)
  return connection
}
