/*
 * Tests how the pages of a bank are pulled into the ledger, first through random changes and
 * breakdowns and then case by case. Each test gives `createPulls` a `syncPage` of its own and
 * looks at the rows, the stored cursor and the result. The rule behind them is that a page and its
 * cursor are kept together or not at all, so a later pull can ask again from the same place. The
 * bank 'harbor' is linked anew before each test, while the database handle is shared by all.
 */
import { deepEqual, equal, match, rejects } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { setTransactionsHidden } from '../../src/budget/ledger/row-operations.ts'
import { wipeLedger } from '../../src/budget/ledger/start-fresh.ts'
import { updateTransaction } from '../../src/budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../../src/budget/ledger/transaction-row.ts'
import { connectionWithId, recordExchange, removeConnection } from '../../src/connected/connections.ts'
import { createPulls } from '../../src/connected/pull.ts'
import type { PullResult, ServerAccount, SyncPage } from '../../src/connected/sync-records.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { createBank, seededRandom } from './bank-model.ts'

process.env.ORVEL_TODAY = '2026-06-20'
const db = openFreshLedger()
// Nothing here outlives the process.
db.pragma('synchronous = OFF')
const accounts: ServerAccount[] = [
  { account_id: 'checking', mask: '1', type: 'depository' },
  { account_id: 'card', mask: '2', type: 'credit' },
]
const harbor = { connection_id: 'harbor' }
beforeEach(() => {
  emptyLedger()
  db.exec('DELETE FROM connected_items')
  recordExchange({ connectionId: 'harbor', institution: { name: 'Harbor' }, accounts })
})

/**
 * With no values this is an empty last page. Given values win, wrong ones included.
 */
const page = (values: object = {}): SyncPage => ({
  ...{ added: [], modified: [], removed: [], next_cursor: 'next', has_more: false, ...values },
})

test('whatever fails on the way, the ledger ends with the rows of the bank and what the person made of them', async () => {
  // A fixed seed, so that a failing step comes back in each run.
  const random = seededRandom(7)
  const oneOf = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)]
  const bank = createBank({ pageSize: 4 })
  let failures = 0
  // Reads `failures` at each call: 0.3 breaks about three calls in ten, and 0 breaks none, as no
  // random number is below it.
  const fail = () => {
    if (random() < failures) throw new Error('Down.')
  }
  const { pullItem } = createPulls({
    async syncPage(id, cursor) {
      // Failing before the bank is asked and failing after it has answered differ: in the second
      // case the bank has given a page that the ledger never sees.
      fail()
      const answer = await bank.syncPage(id, cursor)
      fail()
      return answer
    },
  })
  /** What the person gave, and whether they hid the row, by the bank's id of the purchase. */
  const given = new Map<string, { merchant: string; notes: string; is_deleted: number }>()

  const changeBank = () => {
    const transaction = oneOf([...bank.transactions.values()])
    const chance = random()
    // Also the way in while the bank is empty and `oneOf` gives undefined. Later, a pending charge
    // is booked for a chance from 0.4 to 0.8. Below 0.9 what remains is modified, and the rest is
    // removed.
    if (!transaction || chance < 0.4) {
      bank.add({
        ...{ account_id: oneOf(['checking', 'card']), date: oneOf(['2026-03-02', '2026-03-03']) },
        ...{ amount: oneOf([4.5, 4.5, 12, -30]), pending: random() < 0.6 },
      })
    } else if (transaction.pending && chance < 0.8) {
      // One booking in three changes amount, name and merchant at once, so the booked charge has
      // to be matched by more than its looks.
      const tip = oneOf([{}, {}, { amount: 5.25, name: 'COFFEE BAR 12 SEATTLE', merchant_name: 'Coffee' }])
      const booked = bank.book(transaction, tip, random() < 0.5)
      // What the person said belongs to the purchase, so it moves on to the id of the booked
      // transaction.
      const own = given.get(transaction.transaction_id)
      if (own) given.set(booked.transaction_id, own)
    } else if (chance < 0.9) bank.modify(transaction, { amount: oneOf([4.5, 8]), date: '2026-03-04' })
    else bank.remove(transaction)
  }
  // Needs each transaction of the bank to have its row, so it is called just after a pull that
  // went through and was compared.
  const changeLedger = () => {
    const { transaction_id: reference } = oneOf([...bank.transactions.values()]) ?? {}
    if (!reference) return
    const id = db.prepare('SELECT id FROM transactions WHERE source_ref = ?').pluck().get(reference) as number
    const own = { merchant: `Name ${given.size}`, notes: `Note ${given.size}` }
    updateTransaction(id, own)
    const isHidden = random() < 0.3
    setTransactionsHidden([id], isHidden)
    given.set(reference, { ...own, is_deleted: Number(isHidden) })
  }
  // The rows the ledger should have, one line of text each. The bank counts spending as positive,
  // the ledger as negative. Joining turns undefined and null alike into nothing, so a missing note
  // matches an empty column.
  const rowsOfBank = () =>
    [...bank.transactions.values()].map(({ transaction_id: id, account_id, date, name, amount, pending }) => {
      const { merchant, notes, is_deleted = 0 } = given.get(id) ?? {}
      const account = account_id === 'card' ? 'Harbor ····2' : 'Harbor ····1'
      return [id, account, date, name, -amount, Number(pending), is_deleted, notes, merchant].join('|')
    })
  const rowsOfLedger = () =>
    (db.prepare('SELECT * FROM transactions').all() as TransactionRow[])
      // What the bank removed is hidden, as is what the person hid.
      .filter(({ source_ref, is_deleted }) => is_deleted === 0 || bank.transactions.has(source_ref!))
      .map((row) => {
        // Without a name from the person the merchant is the ledger's own choice, which this test
        // leaves out of the comparison.
        const merchant = given.has(row.source_ref!) ? row.merchant : undefined
        const values = [row.source_ref, row.account, row.date, row.name, row.amount, row.pending]
        return [...values, row.is_deleted, row.notes, merchant].join('|')
      })

  // A failing write stands for a stop of the process at that moment: what is not committed is gone.
  const writes = [
    'INSERT ON imports',
    'UPDATE OF is_deleted ON transactions',
    'UPDATE OF cursor ON connected_items',
  ]
  let pulls = 0
  for (let step = 0; step < 120; step++) {
    for (let change = 0; change < 4; change++) changeBank()
    failures = 0.3
    // One kind of write is made to fail, and on half of the steps the trigger is dropped again, so
    // that just the line can break.
    db.exec(`CREATE TEMP TRIGGER stop BEFORE ${oneOf(writes)} BEGIN SELECT RAISE(ABORT, 'Stopped.'); END`)
    if (random() < 0.5) db.exec('DROP TRIGGER stop')
    // An error other than the two made here fails the match, and with it the test.
    await pullItem(harbor).catch((error) => match(error.message, /^(Down|Stopped)\.$/))
    db.exec('DROP TRIGGER IF EXISTS stop')
    // Half of the time nothing is mended or compared, so changes and broken pulls pile up before
    // the next check.
    if (random() < 0.5) continue
    failures = 0
    pulls += (await pullItem(harbor)).pages
    deepEqual(rowsOfLedger().sort(), rowsOfBank().sort())
    changeLedger()
  }
  // Makes sure that the loop compared after real work and did not pass on empty pulls.
  equal(pulls > 50, true)
})

test('pulls of a bank wait for one another, and each begins where the last one ended', async () => {
  const asked: (string | null)[] = []
  // The test holds the answers and gives them by hand, which fixes the order in which the three
  // pulls can move.
  const answers: { resolve: (page: SyncPage) => void; reject: (error: unknown) => void }[] = []
  const { pullItem } = createPulls({
    syncPage(_id, cursor) {
      asked.push(cursor)
      return new Promise((resolve, reject) => answers.push({ resolve, reject }))
    },
  })
  // Lets the promise steps that are already due run to their end before the next look.
  const turn = () => new Promise((resolve) => setImmediate(resolve))
  const [first, second, third] = [pullItem(harbor), pullItem(harbor), pullItem(harbor)]
  await turn()
  deepEqual(asked, [null])
  answers[0].resolve(page({ next_cursor: 'a', has_more: true }))
  await turn()
  equal(connectionWithId('harbor')?.pull_incomplete, true)
  answers[1].reject('Down.')
  // The error carries what was done before it: one page was applied, and that page stays.
  await rejects(first, { message: 'Down.', partial: { ...nothing, pages: 1 } })
  await turn()
  // The second pull starts at 'a', the cursor of the last page that was kept, not at the
  // beginning.
  deepEqual(asked, [null, 'a', 'a'])
  // The bank is disconnected while its page is on the way.
  removeConnection('harbor')
  answers[2].resolve(page())
  // The page that arrives is dropped, and the third pull ends without asking, so there are still
  // three questions.
  deepEqual([await second, await third], [nothing, nothing])
  equal(asked.length, 3)
})

/**
 * The result of a pull that applied no page.
 */
const nothing: PullResult = {
  ...{ connection_id: 'harbor', pages: 0, added: 0, modified: 0, relinked: 0, removed: 0, needsReview: 0 },
}

test('a page is not applied once the connection has moved on', async () => {
  const transaction = {
    transaction_id: 't',
    account_id: 'checking',
    date: '2026-03-02',
    name: 'SHOP',
    amount: 1,
  }
  // Both happen while the page is under way. It was asked for from the old cursor, so applying it
  // would mix it with whatever moved the cursor on, or add rows for a connection that is gone.
  for (const moveOn of ["UPDATE connected_items SET cursor = 'x'", 'DELETE FROM connected_items']) {
    const { pullItem } = createPulls({
      async syncPage() {
        db.exec(moveOn)
        return page({ added: [transaction] })
      },
    })
    deepEqual(await pullItem(harbor), nothing)
    equal(db.prepare('SELECT count(*) FROM transactions').pluck().get(), 0)
  }
})

test('a page that is not what it should be changes nothing and is asked for again', async () => {
  const good = { transaction_id: 't', account_id: 'checking', date: '2026-03-02', name: ' ', amount: 1 }
  let answer: unknown
  const asked: (string | null)[] = []
  const { pullItem } = createPulls({
    async syncPage(_id, cursor) {
      asked.push(cursor)
      return answer as SyncPage
    },
  })
  // The loop assigns the outer `answer`, which `syncPage` reads. In the last four a sound
  // transaction stands beside a bad one, and the whole page has to fall. 2026-02-30 has the form
  // of a date but is no day.
  for (answer of [
    null,
    { error: 'x' },
    page({ next_cursor: 1 }),
    page({ removed: ['t'] }),
    ...[{ transaction_id: '' }, { date: '2026-02-30' }, { amount: '1' }, { account_id: null }].map((bad) =>
      page({ added: [good, { ...good, transaction_id: 'u', ...bad }] }),
    ),
  ]) {
    await rejects(pullItem(harbor), /could not be read/)
  }
  answer = page({ added: [good] })
  equal((await pullItem(harbor)).added, 1)
  // The set holds null alone, so not one of the refused pages moved the cursor.
  deepEqual(new Set(asked), new Set([null]))
  // The ledger keeps no row without a text.
  equal(db.prepare('SELECT name FROM transactions').pluck().get(), 'Unnamed transaction')
})

test('a pull reads 200 pages at most and leaves the rest to the next one', async () => {
  let count = 0
  const { pullItem } = createPulls({
    // Pages 1 to 200 say that there is more, and the 201st ends it. The first pull stops at its
    // limit and marks the connection incomplete. The next one reads the single page left and
    // clears the mark.
    syncPage: async () => page({ next_cursor: `${++count}`, has_more: count < 201 }),
  })
  equal((await pullItem(harbor)).pages, 200)
  equal(connectionWithId('harbor')?.pull_incomplete, true)
  equal((await pullItem(harbor)).pages, 1)
  equal(connectionWithId('harbor')?.pull_incomplete, false)
})

test('the accounts of a bank are there again after a fresh start, each of its kind', async () => {
  wipeLedger()
  // Choosing a currency for an account tells nothing of its kind.
  setAccountsCurrency(['Harbor ····2'], null)
  const payment = {
    transaction_id: 't',
    account_id: 'card',
    date: '2026-03-02',
    name: 'THANK YOU',
    amount: -90,
  }
  // One account without a balance, one with, and one that was not there when the bank was linked.
  const balances = [
    accounts[0],
    { ...accounts[1], balance_current: 12.5 },
    { account_id: 'new', balance_current: 1 },
  ]
  const { pullItem } = createPulls({ syncPage: async () => page({ added: [payment], accounts: balances }) })
  await pullItem(harbor)
  // A `has_balance` of 0 tells that the 0 beside it is no known balance. The account 'new' gets no
  // line.
  deepEqual(
    db.prepare('SELECT name, kind, balance, has_balance, as_of FROM accounts ORDER BY name').raw().all(),
    [
      ['Harbor ····1', 'checking', 0, 0, '2026-06-20'],
      ['Harbor ····2', 'credit', 12.5, 1, '2026-06-20'],
    ],
  )
  // What comes in on a card was paid off, not earned.
  equal(db.prepare('SELECT type FROM transactions').pluck().get(), 'transfer')
})
