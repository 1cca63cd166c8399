/*
 * Feeds pages of bank transactions into the ledger and checks that each real purchase ends up as
 * one row, with the person's changes kept. The send helper completes short records, applies them
 * through a linked connection and returns the counts, while rowOf and visible show what the ledger
 * then holds. Most cases turn on which existing row a transaction takes over: its pending
 * forerunner, a row from an earlier link or file, or one from a second connection to the same
 * account. Every test starts with an empty ledger and one linked bank, and its pages build on each
 * other in order.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { flowRows } from '../../src/budget/figures/ledger-rows.ts'
import { flowsOf } from '../../src/budget/figures/spending.ts'
import { flatCategories } from '../../src/budget/ledger/category-list.ts'
import { recordDroppedPending } from '../../src/budget/ledger/pending-marks.ts'
import { setTransactionsHidden, splitChildren } from '../../src/budget/ledger/row-operations.ts'
import { splitTransaction } from '../../src/budget/ledger/splits.ts'
import { purgeTransactionRows, updateTransaction } from '../../src/budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../../src/budget/ledger/transaction-row.ts'
import {
  connectionWithId,
  recordExchange,
  removeConnection,
  renameAccount,
} from '../../src/connected/connections.ts'
import { applySyncPage } from '../../src/connected/sync-page.ts'
import type { ServerTransaction } from '../../src/connected/sync-records.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

const db = openFreshLedger()
beforeEach(() => {
  emptyLedger()
  // Connections are deleted here too, so that ids and account names of one test do not meet those
  // of the next. The link must come after this.
  db.exec('DELETE FROM connected_items')
  link('harbor')
})

/**
 * Bank name and mask make the account names, such as Harbor ····1 for checking. Two links with the
 * same name therefore share their accounts, which the joint account tests rely on.
 */
function link(id: string, name = 'Harbor') {
  const accounts = [
    { account_id: 'checking', mask: '1', type: 'depository' },
    { account_id: 'card', mask: '2', type: 'credit' },
  ]
  recordExchange({ connectionId: id, institution: { name }, accounts })
}

type Sent = Partial<ServerTransaction> & { transaction_id: string }

/** Applies a page and gives its counts without the zeros. */
function send(added: Sent[], { modified = [] as Sent[], removed = [] as string[], by = 'harbor' } = {}) {
  // The sent fields are spread last and win over the defaults, so records without details are
  // equal purchases of 4.50 on the same day that differ only in their id.
  const whole = (sent: Sent): ServerTransaction => ({
    ...{ account_id: 'checking', date: '2026-03-02', name: 'COFFEE BAR 12', merchant_name: 'Coffee Bar' },
    ...{ amount: 4.5, pending: false, ...sent },
  })
  // The connection is looked up anew for each page, so a rename or relink just before is taken
  // into account. The id must be linked.
  const { imported, ...counts } = applySyncPage(connectionWithId(by)!, {
    ...{ added: added.map(whole), modified: modified.map(whole), next_cursor: '1', has_more: false },
    removed: removed.map((transaction_id) => ({ transaction_id })),
  })
  // Zero counts are left out, so an empty object means that the page had no counted effect.
  return Object.fromEntries(
    Object.entries({ added: imported?.inserted ?? 0, ...counts }).filter(([, count]) => count > 0),
  )
}

/**
 * Deleted rows are found as well. Once a row is taken over, its old reference finds nothing, so
 * tests read an id or a copy beforehand.
 */
const rowOf = (reference: string) =>
  db.prepare('SELECT * FROM transactions WHERE source_ref = ?').get(reference) as TransactionRow
const categoryId = (name: string) => flatCategories().find((category) => category.name === name)!.id
/** What counts, without the wholes of splits. */
const visible = () =>
  db
    .prepare('SELECT amount FROM transactions WHERE is_deleted = 0 AND is_split_parent = 0 ORDER BY amount')
    .pluck()
    .all()

test('a purchase stays what the person made of it when the bank books it', () => {
  const pending = { pending: true, merchant_name: 'COFFEE' }
  send([
    { transaction_id: 'own', ...pending },
    { transaction_id: 'plain', ...pending },
  ])
  const [own, plain] = [rowOf('own'), rowOf('plain')]
  const filed = { merchant: 'Breakfast', categoryId: categoryId('Gifts'), notes: 'with Ann' }
  updateTransaction(own.id, filed)

  const booked = { date: '2026-03-04', name: 'COFFEE BAR 12 SEATTLE', amount: 5.25, merchant_entity_id: 'e1' }
  deepEqual(
    send([
      { transaction_id: 'own2', pending_transaction_id: 'own', ...booked },
      { transaction_id: 'plain2', pending_transaction_id: 'plain', ...booked },
    ]),
    { relinked: 2 },
  )
  // What the booking brings: date, text, amount and merchant identity. The bank's 5.25 is stored
  // as -5.25.
  const follows = {
    ...{ date: '2026-03-04', name: 'COFFEE BAR 12 SEATTLE', amount: -5.25, pending: 0 },
    ...{
      merchant_raw: 'Coffee Bar',
      merchant_entity: 'ent:e1',
      merchant_key: 'ent:e1',
      key_source: 'entity',
    },
  }
  const { categoryId: category_id, ...kept } = filed
  // Comparing with the whole earlier row shows that the id and all other columns stay. The
  // person's fields are spread last because they must outlast the booking, while the untouched row
  // below takes the bank's merchant.
  deepEqual({ ...rowOf('own2') }, { ...own, ...follows, source_ref: 'own2', ...kept, category_id })
  deepEqual({ ...rowOf('plain2') }, { ...plain, ...follows, source_ref: 'plain2', merchant: 'Coffee Bar' })

  // One whose merchant the bank does not know goes by its text.
  const nameless = { merchant_name: null, amount: 8 }
  // With no merchant name, the row follows the text, so the booked text replaces that of the
  // pending charge.
  send([{ transaction_id: 'text', name: 'CARD PURCHASE', pending: true, ...nameless }])
  send([{ transaction_id: 'text2', pending_transaction_id: 'text', name: 'CORNER SHOP', ...nameless }])
  equal(rowOf('text2').merchant, 'CORNER SHOP')
})

test('a split holds until the amount changes, and then says why it went', () => {
  send([{ transaction_id: 'p', pending: true, amount: 40 }])
  // The category from before the split is remembered because the row has to get it back when the
  // split goes.
  const { id, category_id: filed } = rowOf('p')
  updateTransaction(id, { notes: 'Dinner' })
  const [gifts, dining] = [categoryId('Gifts'), categoryId('Groceries')]
  splitTransaction(id, [
    { amount: 10, categoryId: gifts },
    { amount: 30, categoryId: dining },
  ])
  // The amount is still 40, so the parts of 10 and 30 hold. They take on the new date, booked
  // state and account of their whole.
  send([
    { transaction_id: 'b', pending_transaction_id: 'p', amount: 40, date: '2026-03-05', account_id: 'card' },
  ])
  deepEqual(
    splitChildren(id).map((part) => [part.amount, part.date, part.pending, part.account]),
    [
      [-10, '2026-03-05', 0, 'Harbor ····2'],
      [-30, '2026-03-05', 0, 'Harbor ····2'],
    ],
  )
  // Parts that add up to 40 cannot stand for 41.5. They go, the whole counts again as -41.5, and
  // the row is marked for review with a line below the person's own note.
  send([], { modified: [{ transaction_id: 'b', amount: 41.5 }] })
  const row = rowOf('b')
  deepEqual([visible(), row.category_id, row.needs_review], [[-41.5], filed, 1])
  equal(
    row.notes,
    'Dinner\nThe bank changed this amount from 40 to 41.5 after it was split, so the split was removed. Split it again if you still want to.',
  )
})

test('a purchase that the bank removes before it books it is shown again, unless the person hid it', () => {
  send(['plain', 'hidden', 'split'].map((transaction_id) => ({ transaction_id, pending: true, amount: 9 })))
  setTransactionsHidden([rowOf('hidden').id], true)
  const parts = [1, 3, 5].map((amount) => ({ amount, categoryId: null }))
  const { children } = splitTransaction(rowOf('split').id, parts)
  // One part of the split is hidden too. The person's choice has to survive the removal and return
  // of the whole.
  setTransactionsHidden([children[0].id], true)

  // The count is 2 for plain and split: the hidden row was already out of sight, and the unknown
  // id changes nothing.
  deepEqual(send([], { removed: ['plain', 'hidden', 'split', 'never seen'] }), { removed: 2 })
  deepEqual(visible(), [])
  const booked = ['plain', 'hidden', 'split'].map((id) => ({
    ...{ transaction_id: `${id}2`, pending_transaction_id: id, amount: 9 },
  }))
  // All three rows are taken over but only two come back. The split returns with its parts of 5
  // and 3, while the hidden part of 1 stays away.
  deepEqual(send(booked), { relinked: 3, revived: 2 })
  deepEqual(visible(), [-9, -5, -3])
})

test('each purchase is there once, however it comes', () => {
  const [one, two] = [{ transaction_id: 'a' }, { transaction_id: 'b' }]
  deepEqual(send([one]), { added: 1 })
  // The same id sent again as added changes its row instead of making a second one.
  deepEqual(send([one]), { modified: 1 })
  // An equal one of the same day is another.
  deepEqual(send([two]), { added: 1 })
  deepEqual(visible(), [-4.5, -4.5])

  // Within one page: pending and booked, added and changed, added and removed.
  const [pending, booked] = [
    { transaction_id: 'p', pending: true },
    { transaction_id: 'q', pending_transaction_id: 'p' },
  ]
  const changed = { transaction_id: 'c', amount: 7 }
  const page = { modified: [changed], removed: ['p', 'r'] }
  // The booked record stands before its pending one in the list and they still become one row.
  // With c and r that makes 3 added. Only r counts as removed, as p lives on in q, and c ends at
  // its changed amount of 7.
  deepEqual(send([booked, pending, { transaction_id: 'c' }, { transaction_id: 'r', amount: 1 }], page), {
    ...{ added: 3, removed: 1 },
  })
  deepEqual(visible(), [-7, -4.5, -4.5, -4.5])

  // One that was deleted for good comes back only when the bank speaks of it again.
  purgeTransactionRows([rowOf('a').id])
  // A page that does not mention the purged purchase must not restore it, and a transaction with
  // amount 0 adds nothing itself.
  deepEqual(send([{ transaction_id: 'nothing', amount: 0 }]), {})
  deepEqual(visible(), [-7, -4.5, -4.5])
  // This change has no row left to act on, so it is added as new.
  deepEqual(send([], { modified: [one] }), { added: 1 })
  deepEqual(visible(), [-7, -4.5, -4.5, -4.5])
})

test('a transaction that no ledger can hold keeps nothing else out', (t) => {
  const log = t.mock.method(console, 'error', () => {})
  const odd = [
    { transaction_id: 'far', date: '9999-12-31' },
    { transaction_id: 'endless', amount: 1e14 },
  ]
  // The unusable records stand on both sides of the good one, so neither a stop at the first nor a
  // rollback at the last would go unnoticed.
  deepEqual(send([odd[0], { transaction_id: 'a' }, odd[1]]), { added: 1 })
  deepEqual(send(odd), {})
  // Two pages with two such records each lead to two log calls in all, not four.
  deepEqual([visible(), log.mock.callCount()], [[-4.5], 2])
})

test('money moved between own accounts is paired anew after a change', () => {
  const transfer = { personal_finance_category: 'TRANSFER_OUT', name: 'TRANSFER TO CARD' }
  const moved = { transaction_id: 'out', amount: 100, ...transfer }
  // 100 and 100.5 do not match, so the two sides are not yet taken for one transfer.
  send([moved, { transaction_id: 'in', account_id: 'card', amount: -100.5, name: 'RECEIVED' }])
  equal(rowOf('in').is_internal, 0)
  // The page mentions only the outgoing side, yet the incoming row must become internal too, so
  // pairing reaches beyond the rows of the page.
  send([], { modified: [{ ...moved, amount: 100.5 }] })
  equal(rowOf('in').is_internal, 1)
})

test('a bank that is linked again takes over its rows, each once', () => {
  const purchases = ['a', 'b', 'hidden', 'dropped'].map((transaction_id) => ({ transaction_id }))
  send(purchases)
  updateTransaction(rowOf('b').id, { merchant: 'Breakfast' })
  setTransactionsHidden([rowOf('hidden').id], true)
  // Turned back to pending first, so that the removal is that of a pending charge. The record made
  // below marks it as dropped, unlike the row that the person hid.
  send([], { modified: [{ transaction_id: 'dropped', pending: true }] })
  send([], { removed: ['dropped'] })
  // The id is read now because the reference changes once the new link takes the row over.
  const { id: droppedId } = rowOf('dropped')
  const dropped = { connection_id: 'harbor', name: '', amount: -4.5, date: '2026-03-02', account: '' }
  recordDroppedPending([{ ref: 'dropped', ...dropped, dropped_at: '' }])
  addRow({ source: 'csv', account: 'Harbor ····1', date: '2026-03-01', name: 'coffee bar 12', amount: -4.5 })
  removeConnection('harbor')
  // The bank is known by another name now.
  link('again', 'Harbor Credit Union')

  // The two that are to be seen first, then the two that were hidden. The fifth is new.
  deepEqual(send([{ transaction_id: '1' }], { by: 'again' }), { relinked: 1 })
  // Here 2 takes the row named Breakfast and 3 takes the one the person hid. That one stays
  // hidden, so the visible count remains three: two from the bank and one from the file.
  deepEqual(send([{ transaction_id: '2' }, { transaction_id: '3' }], { by: 'again' }), { relinked: 2 })
  deepEqual(visible(), [-4.5, -4.5, -4.5])
  // The dropped charge is the last earlier row of that day. Unlike the hidden one it is shown
  // again, as the person never chose to hide it.
  deepEqual(send([{ transaction_id: '4' }], { by: 'again' }), { relinked: 1, revived: 1 })
  equal(rowOf('4').id, droppedId)
  deepEqual(send([{ transaction_id: '5' }], { by: 'again' }), { added: 1 })
  // The date leads to the row from the file, which now belongs to the bank and changes its source.
  deepEqual(send([{ transaction_id: '6', date: '2026-03-01' }], { by: 'again' }), { relinked: 1 })
  equal(rowOf('6').source, 'plaid')
  equal(rowOf('2').merchant, 'Breakfast')
  deepEqual(visible(), Array(5).fill(-4.5))

  // What the connection has sent itself is no earlier row, nor is a pending one that the bank took back.
  const takenBack = { source: 'plaid', source_ref: 'old', is_deleted: 1, pending: 1 } as const
  addRow({ ...takenBack, account: 'Harbor ····1', date: '2026-03-05', name: 'COFFEE BAR 12', amount: -4.5 })
  // The creation time is set far back so that the row is clearly older than this link, and its age
  // cannot be why it is passed over.
  db.exec("UPDATE transactions SET created_at = '2020-01-01 00:00:00' WHERE source_ref = 'old'")
  for (const transaction_id of ['7', '8']) {
    // The second purchase equals the first, which this same connection has just sent, so it must
    // get a row of its own.
    deepEqual(send([{ transaction_id, date: '2026-03-05' }], { by: 'again' }), { added: 1 })
  }
})

test('a bank that is linked again finds the accounts that the person has renamed', () => {
  send([{ transaction_id: 'one' }, { transaction_id: 'two', account_id: 'card' }])
  renameAccount('Harbor ····1', 'Everyday')
  // Renamed twice, so the next link has to arrive at the latest name and not at the one in
  // between.
  renameAccount('Everyday', 'Household')
  removeConnection('harbor')
  link('again')
  deepEqual(connectionWithId('again')!.accounts, { checking: 'Household', card: 'Harbor ····2' })
  const sent = [{ transaction_id: 'new one' }, { transaction_id: 'new two', account_id: 'card' }]
  deepEqual(send(sent, { by: 'again' }), { relinked: 2 })
})

test('a joint account that comes through two connections holds each purchase once', () => {
  send([{ transaction_id: 'a1' }])
  link('partner')
  const byPartner = { by: 'partner' }
  // Both connections lead to Harbor ····1, so this equal purchase is taken as the one already
  // there.
  send([{ transaction_id: 'b1' }], byPartner)
  // An equal purchase of the same day reaches one of them first, then the other.
  send([{ transaction_id: 'a2' }])
  deepEqual(visible(), [-4.5, -4.5])
  send([{ transaction_id: 'b2' }], byPartner)
  send([{ transaction_id: 'b3', amount: 20, pending: true }], byPartner)
  send([{ transaction_id: 'a3', amount: 20, pending: true }])
  deepEqual(visible(), [-20, -4.5, -4.5])

  // Each books it in its own time, with a tip.
  send([{ transaction_id: 'a4', pending_transaction_id: 'a3', amount: 24 }], { removed: ['a3'] })
  deepEqual(visible(), [-24, -4.5, -4.5])
  // The partner repeats the older pending state. It must not set the booked amount of 24 back to
  // 20.
  send([], { modified: [{ transaction_id: 'b3', amount: 20, pending: true }], ...byPartner })
  deepEqual(visible(), [-24, -4.5, -4.5])
  // The partner's pending id ends here and its booked one follows. Neither may remove or double
  // the row that the first connection has booked.
  send([], { removed: ['b3'], ...byPartner })
  send([{ transaction_id: 'b4', pending_transaction_id: 'b3', amount: 24 }], byPartner)
  deepEqual(visible(), [-24, -4.5, -4.5])

  // One of them tells of a purchase only when it is booked.
  send([{ transaction_id: 'a5', amount: 30, pending: true }])
  // The pending 30 and the booked 36 cannot be matched by amount. They come together when the
  // first connection books its own at 36, and the row with the person's edit has to be the one
  // that stays.
  send([{ transaction_id: 'b5', amount: 36 }], byPartner)
  updateTransaction(rowOf('b5').id, { merchant: 'Dinner' })
  send([{ transaction_id: 'a6', pending_transaction_id: 'a5', amount: 36 }], { removed: ['a5'] })
  deepEqual(visible(), [-36, -24, -4.5, -4.5])
  equal(rowOf('b5').merchant, 'Dinner')
  send([], { removed: ['a6'] })
  send([], { removed: ['b5'], ...byPartner })

  // It goes when neither sends it any more.
  send([], { removed: ['a2'] })
  deepEqual(visible(), [-24, -4.5, -4.5])
  send([], { removed: ['b2'], ...byPartner })
  deepEqual(visible(), [-24, -4.5])
  // An unlinked connection no longer holds rows in place. The removal of a4 is now enough,
  // although b4 was never removed.
  removeConnection('partner')
  send([], { removed: ['a4'] })
  deepEqual(visible(), [-4.5])
})

test('the slower connection of a joint account brings nothing back, and nothing twice', () => {
  link('partner')
  const byPartner = { by: 'partner' }
  send([{ transaction_id: 'a1', pending: true }])
  setTransactionsHidden([rowOf('a1').id], true)
  // The partner's copy of a purchase that the person has hidden must not bring it back into view.
  send([{ transaction_id: 'b1', pending: true }], byPartner)
  deepEqual(visible(), [])

  send([{ transaction_id: 'a2', amount: 20 }])
  // The first connection is replaced before the slower one reports. The row then passes to c2, and
  // b2 must still find it there.
  removeConnection('harbor')
  link('harbor again')
  send([{ transaction_id: 'c2', amount: 20 }], { by: 'harbor again' })
  send([{ transaction_id: 'b2', amount: 20 }], byPartner)
  deepEqual(visible(), [-20])
})

test('rows of an account that was opened after the link move there when the bank is linked again', () => {
  // This account id is not among those that link names, so its rows land under the general name
  // Bank.
  const onNewAccount = { account_id: 'new', amount: 20 }
  send([{ transaction_id: 'a', ...onNewAccount }])
  removeConnection('harbor')
  // A purchase of another bank, on an account that is unknown too, is none of these.
  link('elsewhere')
  send([{ transaction_id: 'b', ...onNewAccount }], { by: 'elsewhere' })
  const accounts = [{ account_id: 'new', mask: '3' }]
  recordExchange({ connectionId: 'again', institution: { name: 'Harbor' }, accounts })
  // The row of the first link moves to the account that is now known. The next equal purchase is
  // added, because the row left under Bank came through another connection.
  deepEqual(send([{ transaction_id: 'c', ...onNewAccount }], { by: 'again' }), { relinked: 1 })
  deepEqual(send([{ transaction_id: 'd', ...onNewAccount }], { by: 'again' }), { added: 1 })
  deepEqual([rowOf('b').account, rowOf('c').account, visible()], ['Bank', 'Harbor ····3', [-20, -20, -20]])

  // Each stands for one transaction, after another link too.
  removeConnection('again')
  recordExchange({ connectionId: 'third', institution: { name: 'Harbor' }, accounts })
  for (const transaction_id of ['e', 'f']) {
    // The rows of c and d are both earlier ones for the third link. Each can be taken once, so two
    // equal purchases need both.
    deepEqual(send([{ transaction_id, ...onNewAccount }], { by: 'third' }), { relinked: 1 })
  }
})

test('what a loan costs is counted once, where it is paid from', () => {
  // The account type is what sets the loan apart from checking.
  const accounts = [
    { account_id: 'checking', mask: '1', type: 'depository' },
    { account_id: 'loan', mask: '2', type: 'loan' },
  ]
  recordExchange({ connectionId: 'pier', institution: { name: 'Pier' }, accounts })
  const mortgage = {
    personal_finance_category: 'LOAN_PAYMENTS',
    personal_finance_category_detailed: 'LOAN_PAYMENTS_MORTGAGE_PAYMENT',
  }
  const onLoan = { account_id: 'loan', merchant_name: null }
  // The payment appears on both accounts, as 1800 out of checking and -1800 on the loan. The
  // interest is a cost within the loan that the payment already covers.
  send(
    [
      { transaction_id: 'paid', name: 'PIER MORTGAGE', merchant_name: null, amount: 1800, ...mortgage },
      { transaction_id: 'received', name: 'PAYMENT RECEIVED', amount: -1800, ...onLoan, ...mortgage },
      {
        ...{ transaction_id: 'interest', name: 'INTEREST CHARGE', amount: 700, ...onLoan },
        personal_finance_category: 'BANK_FEES',
      },
      // From a line of credit something can be bought.
      {
        ...{ transaction_id: 'bought', name: 'ROOFER', amount: 50, ...onLoan },
        personal_finance_category: 'HOME_IMPROVEMENT',
      },
    ],
    { by: 'pier' },
  )
  const { spend, expenses, refundCredit, income } = flowsOf(flowRows('2026-03-01', '2026-03-31'))
  // 1800 paid plus 50 bought makes 1850. The 700 of interest is left out, and the received side
  // counts neither as a refund nor as income.
  deepEqual([spend, expenses, refundCredit, income], [1850, 1850, 0, 0])
})
