/*
 * Checks that an exchange is not lost when its answer fails to arrive. exchangeWithRetries stores
 * a key and sends it with the token, and recoverLostExchange later asks with the stored key alone.
 * Both are given a scripted server, a fixed clock and, where needed, a sleep that only notes its
 * length, so no test waits. The store is the real one, kept in the ledger's settings, which are
 * emptied before each test but not between the cases of one test.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setSetting } from '../../src/budget/ledger/settings.ts'
import {
  exchangeWithRetries,
  type PendingExchange,
  recoverLostExchange,
  pendingExchangeStore as store,
} from '../../src/connected/exchange.ts'
import { SyncApiError } from '../../src/connected/sync-http.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

const hour = 60 * 60_000
/**
 * It has to pass the store's own check to be read back: 19 characters here, where the last test
 * has 15 and 65 refused.
 */
const key = 'pl-0123456789abcdef'
const answer = { connectionId: 'c1', accounts: [] }

/** What the server does with one attempt. */
type Outcome = 'answers' | 'times out' | 'is offline' | 'drops' | number

/** A server that does one thing after the other, and notes what it was sent. */
function scriptedServer(outcomes: readonly Outcome[]) {
  // Every call adds its arguments here, and push returns the new length, so the length minus one
  // is the place of this call's outcome. A call beyond the script finds undefined and throws.
  const seen: (string | null | undefined)[][] = []
  return {
    seen,
    async send(...sent: (string | null | undefined)[]) {
      const outcome = outcomes[seen.push(sent) - 1]
      if (outcome === 'answers') return answer
      const told = { en: String(outcome), ja: String(outcome) }
      if (outcome === 'times out') throw new SyncApiError(told, 'request_timeout')
      if (outcome === 'is offline') throw new SyncApiError(told, 'offline', 502)
      // A plain Error carries neither code nor status, unlike the other failures, and still has to
      // count as an attempt that may have been made.
      if (outcome === 'drops') throw new Error(outcome)
      throw new SyncApiError(told, undefined, outcome)
    },
  }
}

test('an exchange is asked for again while it may have been made, and remembered for as long', async () => {
  // The key is kept after an answer too, since clearing it is left to the recording. A 409 is
  // tried again only after an attempt with an unknown end; as the first reply it ends the exchange
  // and clears the key. A 422 clears it even after a timeout.
  for (const [outcomes, isKept] of [
    [['answers'], true],
    [['times out', 409, 'answers'], true],
    [['drops', 'is offline', 'times out', 'drops'], true],
    [['times out', 409, 409, 409], true],
    // What the server says now tells nothing of the attempt before.
    [['times out', 401], true],
    [['drops', 429], true],
    [['is offline', 503], true],
    [['times out', 422], false],
    [[409], false],
    [[401], false],
    [[500], false],
  ] as [Outcome[], boolean][]) {
    const { seen, send } = scriptedServer(outcomes)
    const waits: number[] = []
    const services = {
      ...{ store, send, newKey: () => key, now: () => 5 },
      sleep: async (ms: number) => waits.push(ms),
    }
    const exchange = exchangeWithRetries(services, 'token')
    const last = outcomes.at(-1)!
    // When the attempts run out, the caller gets the error of the last one, not of the first.
    if (last === 'answers') deepEqual(await exchange, answer)
    else await rejects(exchange, { message: String(last) })
    const name = outcomes.join()
    deepEqual(
      seen,
      outcomes.map(() => ['token', key]),
      name,
    )
    // There is one wait between two attempts, so three attempts wait 2000 and 5000 ms, and the
    // fourth is the last.
    deepEqual(waits, [2000, 5000, 10_000].slice(0, outcomes.length - 1), name)
    // A key kept by one case is still stored when the next begins, so null after "times out, 422"
    // means that it was really cleared.
    deepEqual(store.read(), isKept ? { key, at: 5 } : null, name)
  }
})

test('a lost exchange is asked after with its key alone, until the server has said what came of it', async () => {
  const now = 100 * hour
  // The age counts in both directions: 22 hours is still asked about, while 24 hours ago and 24
  // hours ahead both expire. Of the replies, only 410 and 422 settle the matter and drop the key;
  // the other failures leave it for later.
  for (const [at, outcome, expected, isKept] of [
    [now - 22 * hour, 'answers', 'recorded', true],
    [now - 24 * hour, 'answers', 'expired', false],
    [now + 24 * hour, 'answers', 'expired', false],
    [now, 'times out', 'later', true],
    [now, 401, 'later', true],
    [now, 409, 'later', true],
    [now, 429, 'later', true],
    [now, 503, 'later', true],
    [now, 410, 'gone', false],
    [now, 422, 'unknown', false],
  ] as [number, Outcome, string, boolean][]) {
    store.write({ key, at })
    const { seen, send } = scriptedServer([outcome])
    const recorded: unknown[] = []
    const services = { store, send, now: () => now, record: (made: unknown) => void recorded.push(made) }
    const name = `${outcome} ${at}`
    equal(await recoverLostExchange({ ...services, known: () => false }), expected, name)
    deepEqual(recorded, expected === 'recorded' ? [answer] : [], name)
    // An expired exchange is dropped without a request. Otherwise one request goes out, with null
    // in place of the token.
    deepEqual(seen, expected === 'expired' ? [] : [[null, key]], name)
    // Recording clears it, in its own transaction.
    equal(store.read() !== null, isKept, name)
  }
  // A connection that is known already must not be recorded again, so record rejects if it is
  // called. The key is dropped all the same, and the second call finds none.
  store.write({ key, at: now })
  const { send } = scriptedServer(['answers'])
  const services = { store, send, now: () => now, record: () => Promise.reject(), known: () => true }
  equal(await recoverLostExchange(services), 'known')
  equal(await recoverLostExchange(services), 'none')
})

test('a stored exchange that could not be one of ours is none', () => {
  // Writes the setting directly, past store.write, to bring in values of a wrong shape.
  const write = (pending: unknown) => setSetting('connected.pendingExchange', JSON.stringify(pending))
  for (const [pending, isOne] of [
    [{ key: 'a'.repeat(16), at: 1 }, true],
    [{ key: 'a'.repeat(15), at: 1 }, false],
    [{ key: 'a'.repeat(65), at: 1 }, false],
    [{ key: `${'a'.repeat(16)}_`, at: 1 }, false],
    [{ key: 'a'.repeat(16), at: '1' }, false],
    ['text', false],
    [null, false],
  ] as [PendingExchange | unknown, boolean][]) {
    write(pending)
    equal(store.read() !== null, isOne, JSON.stringify(pending))
  }
  // Text that is not JSON reads as no exchange instead of throwing.
  setSetting('connected.pendingExchange', '{')
  equal(store.read(), null)
})
