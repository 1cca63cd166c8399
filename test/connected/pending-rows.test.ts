/*
 * Follows pending charges that a bank may have dropped without a word: asking the bank about them,
 * hiding those that are gone, and telling of those that stay. Rows come in through real sync pages
 * made by `send`, and `server` stands in for the bank's answer and keeps the questions. What
 * `visible` lists afterwards shows which rows were hidden. Day and clock are fixed, because the
 * age of a row and the hours since the last question decide most outcomes.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { addDays } from '../../src/bridge/days.ts'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { readDroppedPending } from '../../src/budget/ledger/pending-marks.ts'
import { connectionWithId, recordExchange, removeConnection } from '../../src/connected/connections.ts'
import { hideGone, reconcile, stalePendingRows } from '../../src/connected/pending-rows.ts'
import { applySyncPage } from '../../src/connected/sync-page.ts'
import type { ServerTransaction } from '../../src/connected/sync-records.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

process.env.TZ = 'America/New_York'
process.env.ORVEL_TODAY = '2026-06-20'
openFreshLedger()
beforeEach(() => {
  emptyLedger()
  ledgerDb().exec('DELETE FROM connected_items')
})

const hour = 60 * 60_000
/**
 * Noon in New York on the day set above, so the clock and the day agree.
 */
const now = new Date('2026-06-20T16:00:00Z')
const later = (hours: number) => new Date(now.getTime() + hours * hour)

/** Links a bank with one account of these last digits. */
function link(id: string, mask: string) {
  return recordExchange({
    connectionId: id,
    institution: { name: 'Harbor' },
    accounts: [{ account_id: `${id}-account`, type: 'depository', mask }],
  })
}

/**
 * Applies one page to the connection as the ledger has it now. Unless told otherwise, a row is
 * pending, dated 2026-06-10, and costs 5 plus its place in the list, so the first costs 5 and the
 * second 6.
 */
function send(id: string, added: Partial<ServerTransaction>[], removed: string[] = []) {
  const whole = added.map((each, index) => ({
    ...{ transaction_id: `t${index}`, account_id: `${id}-account`, date: '2026-06-10', amount: 5 + index },
    ...{ name: `SHOP ${each.transaction_id}`, pending: true, ...each },
  }))
  return applySyncPage(connectionWithId(id)!, {
    ...{ added: whole, modified: [], removed: removed.map((transaction_id) => ({ transaction_id })) },
    ...{ next_cursor: 'c1', has_more: false },
  })
}

/**
 * Sorted by reference, so the lists expected below are in alphabetical order, not in the order of
 * arrival.
 */
const visible = () =>
  ledgerDb()
    .prepare('SELECT source_ref FROM transactions WHERE is_deleted = 0 ORDER BY source_ref')
    .pluck()
    .all()

/** The server, which keeps what it is asked and gives this answer. */
function server(answer: unknown) {
  const questions: [ids: readonly string[], since: string][] = []
  const pendingCheck = async (_id: string, ids: readonly string[], since: string) => {
    questions.push([ids, since])
    // An error plays a failed call. Anything else is handed over as it is, also when it has the
    // wrong shape.
    if (answer instanceof Error) throw answer
    return answer as { gone: unknown }
  }
  return { questions, pendingCheck }
}

test('the bank is asked about its old pending rows, and those it dropped are hidden until they come again', async () => {
  const bank = link('harbor', '1234')
  link('pier', '99')
  send('pier', [{ transaction_id: 'elsewhere' }])
  send('harbor', [
    { transaction_id: 'b', date: '2026-06-15', merchant_name: 'Corner Shop' },
    { transaction_id: 'a', date: '2026-06-14' },
    // On an account that was opened after the link.
    { transaction_id: 'c', account_id: 'new' },
    { transaction_id: 'young', date: '2026-06-16' },
    { transaction_id: 'booked', pending: false },
  ])
  // Of these just 'b' counts, and once: the others are a repeat, a number, and ids that the bank
  // was not asked about.
  const { questions, pendingCheck } = server({ gone: ['b', 'b', 7, 'young', 'elsewhere', 'unknown'] })
  const dropped = {
    ...{ ref: 'b', connection_id: 'harbor', name: 'Corner Shop', amount: -5, date: '2026-06-15' },
    ...{ account: 'Harbor ····1234', dropped_at: now.toISOString() },
  }
  deepEqual(await reconcile(bank, pendingCheck, now), { status: 'checked', asked: 3, dropped: [dropped] })
  // Oldest first, and the date is that of the oldest row. On June 20 a charge of June 15 is old
  // enough to ask about, and 'young' of June 16 is not.
  deepEqual(questions, [[['c', 'a', 'b'], '2026-06-10']])
  deepEqual(visible(), ['a', 'booked', 'c', 'elsewhere', 'young'])
  deepEqual(readDroppedPending(), [dropped])

  // The booked charge names 'b' as its pending one, which also takes 'b' off the list of dropped
  // charges.
  send('harbor', [{ transaction_id: 'b2', pending_transaction_id: 'b', pending: false }])
  deepEqual(visible(), ['a', 'b2', 'booked', 'c', 'elsewhere', 'young'])
  deepEqual(readDroppedPending(), [])
})

test('a bank is asked once a day, whatever came of it', async () => {
  const bank = link('harbor', '1234')
  // With no pending row there is no question, and this does not use up the day: the first line of
  // the table, at the same hour, does ask.
  deepEqual(await reconcile(bank, server(null).pendingCheck, now), { status: 'none' })
  send('harbor', [{ transaction_id: 'a' }])
  // The day counts from the last question, even a failed one: asked at 0 hours, the bank is left
  // alone at 23.9 and asked again at 24. A `gone` that is no list is no answer. At 10 hours the
  // last question, at 72, lies in the future and does not hold the next one back.
  for (const [hours, answer, outcome] of [
    [0, null, { status: 'unavailable', error: 'no answer' }],
    [23.9, { gone: [] }, { status: 'recent' }],
    [24, { gone: 'a' }, { status: 'unavailable', error: 'no answer' }],
    [48, new Error('Down.'), { status: 'unavailable', error: 'Down.' }],
    [72, { gone: [] }, { status: 'checked', asked: 1, dropped: [] }],
    [73, { gone: [] }, { status: 'recent' }],
    // The clock went back.
    [10, { gone: [] }, { status: 'checked', asked: 1, dropped: [] }],
  ] as const) {
    deepEqual(await reconcile(bank, server(answer).pendingCheck, later(hours)), outcome)
  }
  deepEqual(visible(), ['a'])
})

test('what was booked or removed while the question was under way is left alone', async () => {
  const bank = link('harbor', '1234')
  send('harbor', [{ transaction_id: 'a' }, { transaction_id: 'b' }, { transaction_id: 'c' }])
  // The page arrives between question and answer, so the answer speaks of rows as they were
  // before. The rows have to be looked at again before any is hidden.
  const pendingCheck = async () => {
    send('harbor', [{ transaction_id: 'a', pending: false }], ['b'])
    return { gone: ['a', 'b', 'c'] }
  }
  const outcome = await reconcile(bank, pendingCheck, now)
  deepEqual(outcome.status === 'checked' && outcome.dropped.map(({ ref }) => ref), ['c'])
  deepEqual(visible(), ['a'])
})

test('one question holds the 200 oldest rows', async () => {
  const bank = link('harbor', '1234')
  const days = Array.from({ length: 250 }, (_, index) => addDays('2025-06-01', index))
  // Sent newest first, so the order of the question cannot come from the order of arrival.
  send('harbor', days.map((date) => ({ transaction_id: `t-${date}`, date })).reverse())
  const { questions, pendingCheck } = server({ gone: [] })
  await reconcile(bank, pendingCheck, now)
  deepEqual(questions, [[days.slice(0, 200).map((date) => `t-${date}`), days[0]]])
})

test('a gone bank takes its pending rows with it, and none of another bank', () => {
  const gone = link('harbor', '1234')
  const other = link('pier', '99')
  const [own, shared] = ['Harbor ····1234', 'Harbor ····99']
  // The leaving bank is given a second account whose name the other bank uses too. A row there
  // without a known sender could belong to either.
  const both = { ...gone, accounts: { ...gone.accounts, second: shared } }
  setAccountsCurrency([own], 'EUR')
  send('harbor', [{ transaction_id: 'sent' }, { transaction_id: 'booked', pending: false }])
  send('pier', [{ transaction_id: 'theirs' }])
  // Rows from before it was kept which bank sends what.
  for (const [source_ref, account] of [
    ['old', own],
    ['unclear', shared],
  ]) {
    addRow({ source: 'plaid', source_ref, account, pending: 1 })
  }
  removeConnection('harbor')
  // The connection is already removed, so everything about it comes from the object taken earlier.
  const dropped = hideGone(both, [other], now)
  deepEqual(
    dropped.map(({ ref, currency }) => [ref, currency]),
    [
      ['old', 'EUR'],
      ['sent', 'EUR'],
    ],
  )
  // 'old' went because its account belongs to the gone bank alone. 'unclear' stays for the doubt,
  // and 'booked' because it is not pending.
  deepEqual(visible(), ['booked', 'theirs', 'unclear'])
  // A second call finds nothing more to hide and leaves the kept list as it was.
  deepEqual([readDroppedPending(), hideGone(both, [other], now)], [dropped, []])
})

test('a charge of a joint account goes once neither connection sends it any more', async () => {
  for (const settle of ['ask', 'disconnect', 'gone at the server'] as const) {
    emptyLedger()
    // The same name and last digits make both links one account in the ledger.
    const [hers, his] = [link('hers', '1234'), link('his', '1234')]
    send('hers', [{ transaction_id: 'a', name: 'SHOP' }])
    const { questions, pendingCheck } = server({ gone: ['a', 'b'] })
    deepEqual(await reconcile(his, pendingCheck, now), { status: 'none' })
    send('his', [{ transaction_id: 'b', name: 'SHOP' }])
    // Same account, day, name and amount: the charge 'b' of the second connection is taken for 'a'
    // and adds no row.
    deepEqual(visible(), ['a'])

    const counts: number[] = []
    for (const [bank, others] of [
      [hers, [his]],
      [his, []],
    ] as const) {
      if (settle === 'disconnect') removeConnection(bank.connection_id)
      if (settle !== 'ask') counts.push(hideGone(bank, others, now).length)
      else {
        const outcome = await reconcile(bank, pendingCheck, now)
        // The -1 can never match the expected counts, so an outcome other than 'checked' fails the
        // test.
        counts.push(outcome.status === 'checked' ? outcome.dropped.length : -1)
      }
    }
    // The first connection hides nothing, as the other one still sends the charge. When that one
    // drops it too, the row goes.
    deepEqual([settle, counts, visible()], [settle, [0, 1], []])
    if (settle === 'ask') deepEqual(questions.flat(2), ['a', '2026-06-10', 'b', '2026-06-10'])
  }
})

test('a charge that stays pending is told of, unless its bank was asked lately', async () => {
  const stale = (at = now) => stalePendingRows('2026-06-01', '2026-06-20', at)
  equal(stale(), null)
  const bank = link('harbor', '1234')
  send('harbor', [
    { transaction_id: 'a', date: '2026-06-15' },
    { transaction_id: 'b', date: '2026-06-02' },
    { transaction_id: 'refund', date: '2026-06-12', amount: -20 },
    { transaction_id: 'young', date: '2026-06-16' },
    { transaction_id: 'may', date: '2026-05-31' },
  ])
  addRow({ date: '2026-06-03', pending: 1, account: 'Wallet' })
  // Counted are 'a' and 'b'. The refund is money coming in, 'young' is four days old, 'may' lies
  // before the range, and the row in Wallet came from no bank.
  deepEqual(stale(), { count: 2, days: 5 })
  await reconcile(bank, server(null).pendingCheck, now)
  // A question without a usable answer does not quiet the notice.
  deepEqual(stale(later(1)), { count: 2, days: 5 })
  await reconcile(bank, server({ gone: [] }).pendingCheck, later(24))
  // An answered question quiets it for 48 hours, counted from the question at 24.
  equal(stale(later(24 + 47)), null)
  deepEqual(stale(later(24 + 48)), { count: 2, days: 5 })
})
