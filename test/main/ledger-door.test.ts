/*
 * Calls the ledger's methods through the door that the page uses and compares the answers with
 * what is stored. Most calls go through callFromPage, which sends arguments and answers across as
 * JSON; callLedgerDoor takes loose names and arguments for calls that the types would refuse. The
 * tests share one open database, emptied before each of them, so a limit or trigger set on the
 * connection has to be lifted again by the test that set it.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerRows } from '../../src/budget/figures/ledger-rows.ts'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { getTransaction, splitChildren } from '../../src/budget/ledger/row-operations.ts'
import type { AddedTransaction } from '../../src/categories/transaction-edits.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'
import { callFromPage, callLedgerDoor } from './page-door.ts'

// The briefing that is asked for without a month must count the March purchase, so today is held
// inside that month.
process.env.ORVEL_TODAY = '2026-03-20'
const db = openFreshLedger()
beforeEach(emptyLedger)

/**
 * An unknown name gives undefined, and JSON then drops the field from the call. A misspelt
 * category would therefore turn an addition into one without a category.
 */
const idOf = (category: string) => categoryIdsByName().get(category)!
/**
 * A table name cannot be bound as a parameter, so it is put into the SQL text; pass fixed names.
 */
const countIn = (table: string) => db.prepare(`SELECT count(*) FROM ${table}`).pluck().get()
const purchase: AddedTransaction = { date: '2026-03-05', name: 'Market', amount: -12.5, account: 'Everyday' }

/** 100 that left one account and reached another; only the first row says that it is a transfer. */
function addTransfer(): [number, number] {
  const left = callFromPage('addTransaction', {
    ...purchase,
    amount: -100,
    categoryId: idOf('Account Transfer'),
  })
  // Without a category, this row can be known as a transfer only by its match with the row that
  // left: -100 from Everyday against 100 into Savings.
  const arrived = callFromPage('addTransaction', { ...purchase, amount: 100, account: 'Savings' })
  return [left, arrived]
}
/**
 * Gives 1 or 0 for a stored row and undefined for one that has been purged.
 */
const isInternal = (id: number) => getTransaction(id)?.is_internal

test('every read gives a plain answer, also where the page leaves out what it can', () => {
  callFromPage('setAccountCurrency', ['Konto'], 'sek')
  const id = callFromPage('addTransaction', { ...purchase, categoryId: idOf('Groceries') })
  addRow({ account: 'Konto', date: '2026-02-11' })
  equal(callFromPage('transactions').total, 2)
  equal(callFromPage('transactions', { month: '2026-03' }).transactions[0].display, 'Market')
  deepEqual(
    callFromPage('transaction', id),
    callFromPage('transactions', { month: '2026-03' }).transactions[0],
  )
  equal(callFromPage('transaction', 99_999), null)
  // The currency was given as "sek" and comes back in capitals.
  equal(callFromPage('status').otherCurrencies?.SEK.currency, 'SEK')
  // JSON turns undefined inside a list of arguments into null, so the method receives null here
  // and has to answer as fully as it does for true.
  equal(callFromPage('categories', undefined).length, callFromPage('categories', true).length)
  equal(callFromPage('flatCategories').length, countIn('categories'))
  deepEqual(callFromPage('categoryUsage', idOf('Groceries')), {
    transactions: 1,
    rules: 0,
    budgetLines: 0,
    children: 0,
  })
  // Everyday has a transaction too but is not listed: Konto is here because its currency was set,
  // not because a row names it.
  deepEqual(
    callFromPage('accounts').map(({ name, currency }) => [name, currency]),
    [['Konto', 'SEK']],
  )
  deepEqual(
    callFromPage('regions')
      .slice(0, 2)
      .map(({ region }) => region),
    ['US', 'CA'],
  )
  equal(callFromPage('briefing')?.spent, 12.5)
  equal(callFromPage('briefing', '2025-03'), null)
  throws(() => callFromPage('briefing', null, 'May'), /"May" is not a month/)
  // A method without an answer gives undefined, which JSON cannot carry; callFromPage leaves out
  // its comparison in that case.
  equal(callFromPage('rememberMonth', '2026-02'), undefined)
  equal(callFromPage('status').lastViewedMonth, '2026-02')
})

test('only the methods of the table can be called, and an error keeps nothing but its message', (t) => {
  // The first three names exist on any plain object through its prototype, so a bare lookup in the
  // table would find something for them. They must be refused in the same words as a name that is
  // nowhere.
  for (const name of ['constructor', 'toString', '__proto__', 'ledger', '']) {
    throws(() => callLedgerDoor(name), new Error(`No budget method called ${name}`))
  }
  // What no person can cause is logged, and no reason in the words of a program reaches them.
  const log = t.mock.method(console, 'error', () => {})
  // One call names a category that does not exist, the other comes without its arguments.
  for (const fault of [
    () => callFromPage('addTransaction', { ...purchase, categoryId: 99_999 }),
    () => callLedgerDoor('editTransaction'),
  ]) {
    throws(fault, (error: Error) => {
      // No enumerable field, such as a database error code, may travel along, and the class must
      // be Error itself, not a subclass.
      deepEqual(Object.keys(error), [])
      return error.constructor === Error && /^Orvel Local could not do this/.test(error.message)
    })
  }
  equal(log.mock.callCount(), 2)
})

test('a write refreshes the ledger line and raises no revision; a read does neither', () => {
  const { ledgerRevision } = llmState.read()
  callFromPage('addTransaction', purchase)
  equal(llmState.read().ledger?.transactions, 1)
  equal(llmState.read().ledgerRevision, ledgerRevision)
  // This row goes in without passing the door. The line still says 1 after the status is read,
  // although the table now holds 2, which shows that the read did not refresh it.
  addRow()
  callFromPage('status')
  equal(llmState.read().ledger?.transactions, 1)
})

test('an added transaction is one made by hand, whatever the call says of it', () => {
  // All four extra fields name real columns, so copying the call straight into the row would store
  // them. The type must come out as expense for the -12.5, not as the transfer that is claimed.
  const forged = { ...purchase, source: 'plaid', type: 'transfer', fingerprint: 'x', is_deleted: 1 }
  const row = getTransaction(callFromPage('addTransaction', forged))!
  deepEqual([row.source, row.type, row.fingerprint, row.is_deleted], ['manual', 'expense', null, 0])
})

test('what no sum or list could read never reaches a row', (t) => {
  t.mock.method(console, 'error', () => {})
  const id = callFromPage('addTransaction', purchase)
  const stored = getTransaction(id)
  for (const wrong of [
    { amount: '12,50' },
    { amount: Number.NaN },
    { amount: -1e308 },
    { notes: 'x'.repeat(32_768) },
    { amount: null },
    { date: '2026-02-30' },
    { date: '2026-13-01' },
    { date: 'yesterday' },
    { date: null },
    { account: null },
    { categoryId: 'Groceries' },
    { pending: 'yes' },
    { tags: [{}] },
  ]) {
    // Names the failing case in the report. NaN is written as null here and in the call as well,
    // so that case reaches the ledger just like the null amount.
    const text = JSON.stringify(wrong)
    // The wrong field is laid over a complete purchase, so it alone can be the reason for the
    // refusal. The same field is then tried as an edit of a good row.
    throws(() => callFromPage('addTransaction', { ...purchase, ...wrong } as never), Error, text)
    throws(() => callFromPage('editTransaction', id, wrong as never), Error, text)
  }
  throws(() => callFromPage('editTransaction', id, { type: 'gift' } as never), /"gift" is not one of expense/)
  throws(() => callFromPage('setAccount', 'Everyday', 'checking', 'much' as never), /not a number/)
  throws(() => callFromPage('setAccountCurrency', 'Everyday' as never, 'SEK'), /not a list/)
  throws(() => callFromPage('setAccountCurrency', ['Everyday'], 'kronor'), /code of a currency/)
  throws(() => callFromPage('setAccountCurrency', [null as never], 'SEK'), /needs a name/)
  throws(() => callFromPage('setAccount', ' ', 'checking', 5), /needs a name/)
  // 2000 lines of 21 characters make more than 42,000, so the limit that refuses a text of 32,768
  // must not apply to the content of a file. The account name below, at that length, is refused.
  const file = `Date,Description,Amount\n${'2026-03-05,Market,-5\n'.repeat(2000)}`
  equal(callFromPage('analyzeCsv', file, 'march.csv').usableRows, 2000)
  throws(() => callFromPage('importCsv', 'march.csv', file, 'x'.repeat(32_768)), /too long/)
  for (const method of [
    'markReviewed',
    'deleteTransactions',
    'restoreTransactions',
    'purgeTransactions',
  ] as const) {
    throws(() => callFromPage(method, { id } as never), /not a list/)
  }
  // These arguments have the right shape but one value of the wrong kind. Each refusal has to
  // contain "is not", which tells it apart from the general message for unexpected faults.
  for (const call of [
    ['saveGoal', { name: 'Trip', targetAmount: 500, targetDate: 'Name' }],
    ['saveGoal', { name: 'Trip', targetAmount: 500, isActive: ' ' }],
    ['saveGoal', { name: 5, targetAmount: 500 }],
    ['transactions', { limit: '%' }],
    ['transactions', { categoryIds: 'all' }],
    ['splitTransaction', id, [{ amount: '-12.5' }, { amount: 0 }]],
    ['createRule', { merchantName: 'Market', categoryId: idOf('Groceries'), setHidden: 'no' }],
    ['updateCategory', idOf('Groceries'), { isArchived: 'no' }],
    ['setPlanned', '2026-03', idOf('Groceries'), { rolloverEnabled: 'no' }],
    ['rememberMonth', 'May'],
  ] as [string, ...unknown[]][]) {
    throws(() => callLedgerDoor(...call), / is not /, JSON.stringify(call))
  }
  // The single transaction is the good one from the start. Together with the unchanged row below,
  // this shows that no refused call wrote a part of its work before it failed.
  deepEqual(['transactions', 'goals', 'rules', 'budget_categories'].map(countIn), [1, 0, 0, 0])
  deepEqual(getTransaction(id), stored)
  deepEqual(callFromPage('accounts'), [])
})

test('saving a note on a refund leaves it a refund; another category can make it income', () => {
  const categoryId = idOf('Groceries')
  // A positive amount with the type expense is a refund: 30 that came back for groceries.
  const id = addRow({ amount: 30, type: 'expense', category_id: categoryId, needs_review: 1 })
  const typeAfter = (changes: object) => {
    callFromPage('editTransaction', id, changes)
    return ledgerRows()[0].type
  }
  // The page sends the category along even when only the note is new. Working the type out from
  // the sign of the 30 would make this income.
  equal(typeAfter({ categoryId, notes: 'returned', merchant: 'Market' }), 'expense')
  equal(typeAfter({ categoryId: null }), 'expense')
  equal(typeAfter({ categoryId: idOf('Wages') }), 'income')
  equal(typeAfter({ categoryId: idOf('Account Transfer') }), 'transfer')
  // An edit of a row that does not exist answers null and does not throw.
  equal(callFromPage('editTransaction', 999, { notes: 'gone' }), null)
})

test('moves between accounts are found anew after every write that can change them', () => {
  const [left, arrived] = addTransfer()
  const marks = () => [isInternal(left), isInternal(arrived)]
  deepEqual(marks(), [1, 1])
  // The steps build on one another, so their order matters: each starts from the marks that the
  // one before left. The first number is the row that left, the second the row that arrived. The
  // first keeps its 1 through its own category even when its partner no longer matches, while the
  // second has nothing but the match and falls to 0.
  for (const [write, expected] of [
    [() => callFromPage('deleteTransactions', [left]), [1, 0]],
    [() => callFromPage('restoreTransactions', [left]), [1, 1]],
    [() => callFromPage('editTransaction', left, { categoryId: idOf('Groceries') }), [0, 0]],
    [() => callFromPage('editTransaction', left, { categoryId: idOf('Account Transfer') }), [1, 1]],
    [() => callFromPage('setAccountCurrency', ['Savings'], 'SEK'), [1, 0]],
    [() => callFromPage('setAccountCurrency', ['Savings'], null), [1, 1]],
    [() => callFromPage('setAccountCurrency', ['Savings'], 'SEK'), [1, 0]],
    // In Sweden both accounts are kept in the same currency.
    [() => callFromPage('setRegion', 'SE'), [1, 1]],
    [() => callFromPage('purgeTransactions', [left]), [undefined, 0]],
  ] as const) {
    write()
    deepEqual(marks(), expected, String(write))
  }
})

test('a category that goes takes the marks of its transfers with it', () => {
  const own = callFromPage('createCategory', { name: 'Own moves', parentId: idOf('Transfers') }).id
  const [left, arrived] = addTransfer()
  // The new category sits under Transfers, so the pair still counts as a transfer after this edit.
  callFromPage('editTransaction', left, { categoryId: own })
  equal(isInternal(arrived), 1)
  // The merge moves the row into Groceries without an edit of the row itself, so the merge has to
  // look for the transfers anew.
  callFromPage('mergeCategories', own, idOf('Groceries'))
  deepEqual([isInternal(left), isInternal(arrived)], [0, 0])
})

test('a split and its undoing answer with the rows as they are stored', () => {
  const [id, arrived] = addTransfer()
  // The parts are given without a sign. The stored children take the sign of their parent: 60 and
  // 40 of -100 become -60 and -40.
  const parts = [60, 40].map((amount) => ({ amount, categoryId: idOf('Groceries') }))
  const { parent, children } = callFromPage('splitTransaction', id, parts)
  deepEqual([parent, ...children], [getTransaction(id), ...splitChildren(id)])
  deepEqual(
    children.map(({ amount }) => amount),
    [-60, -40],
  )
  // The split row no longer matches the 100 that arrived, so that row loses its mark until the
  // split is undone.
  equal(isInternal(arrived), 0)
  deepEqual(callFromPage('unsplitTransaction', id), getTransaction(id))
  equal(isInternal(arrived), 1)
})

test('an addition that fails half-way leaves nothing to be added twice', () => {
  callFromPage('addTransaction', { ...purchase, amount: -100, categoryId: idOf('Account Transfer') })
  // An insert passes this trigger and an update does not. The new row is therefore already in the
  // table when marking the pair fails, and a count of 1 afterwards proves that the insert was
  // taken back.
  db.exec(`CREATE TEMP TRIGGER full_disk BEFORE UPDATE ON main.transactions
           BEGIN SELECT raise(ABORT, 'the disk is full'); END`)
  try {
    throws(
      () => callFromPage('addTransaction', { ...purchase, amount: 100, account: 'Savings' }),
      /could not do this/,
    )
  } finally {
    // The tests share this connection, so a trigger left behind would break the updates of those
    // that follow.
    db.exec('DROP TRIGGER full_disk')
  }
  equal(countIn('transactions'), 1)
})

test('an import that finds the disk full says so, and leaves no trace', () => {
  // Every row brings its own category, so an import that stops half-way would leave categories
  // behind as well as transactions.
  const rows = Array.from({ length: 2000 }, (_, row) => `2026-03-01,Shop ${row},-${row + 1}.50,Own ${row}`)
  const file = ['a.csv', `Date,Description,Amount,Category\n${rows.join('\n')}`, 'Everyday'] as const
  const categories = countIn('categories')
  // Holds the database at its present number of pages. It cannot grow, so SQLite reports a full
  // disk as soon as the free space inside it is used up.
  db.pragma(`max_page_count = ${db.pragma('page_count', { simple: true })}`)
  throws(() => callFromPage('importCsv', ...file), /^Error: The disk is full, so nothing was saved\./)
  deepEqual(['transactions', 'imports', 'accounts'].map(countIn), [0, 0, 0])
  equal(countIn('categories'), categories)

  db.pragma('max_page_count = 1000000')
  // All 2000 rows go in at the second attempt, so nothing of the failed one counts as already
  // imported.
  equal(callFromPage('importCsv', ...file).inserted, 2000)
})

test('what is refused is told in the language of the window', (context) => {
  context.after(() => delete process.env.ORVEL_UI_LANG)
  const id = callFromPage('addTransaction', purchase)
  const groceries = idOf('Groceries')
  // The refusals below need these: Pets is a name already taken and a group with a child, and
  // Savings is an account that Everyday cannot be renamed to.
  const group = callFromPage('createCategory', { name: 'Pets' }).id
  callFromPage('createCategory', { name: 'Vet', parentId: group })
  callFromPage('setAccount', 'Savings', 'savings', 5)
  process.env.ORVEL_UI_LANG = 'ja'
  // Two parts of 5 make 10, which does not cover the 12.5 of the purchase; a single part is
  // refused as well.
  const refusedCalls: [string, ...unknown[]][] = [
    ['addTransaction', { ...purchase, amount: 1e15 }],
    ['addTransaction', { ...purchase, name: 'x'.repeat(32_768) }],
    ['splitTransaction', id, [{ amount: 5, categoryId: groceries }]],
    ['splitTransaction', id, Array(2).fill({ amount: 5, categoryId: groceries })],
    ['unsplitTransaction', id],
    ['createCategory', { name: ' ' }],
    ['createCategory', { name: 'Pets' }],
    ['updateCategory', groceries, { name: 'Food' }],
    ['updateCategory', group, { parentId: group }],
    ['mergeCategories', group, groceries],
    ['deleteCategory', idOf('Other')],
    ['createRule', { merchantName: '!', categoryId: groceries }],
    ['createRule', { merchantName: 'Market' }],
    ['setAccount', ' ', 'checking', 5],
    ['renameAccount', 'Everyday', 'Savings'],
    ['saveGoal', { name: 'Trip', targetAmount: 0 }],
    ['setIncome', '2026-03', -5],
    ['importCsv', 'march.csv', 'a,b\n1,2', 'Everyday'],
    ['setRegion', 'zz'],
  ]
  for (const call of refusedCalls) {
    // Asks for hiragana and a Japanese full stop at the end, so an English message that slips
    // through fails. The label is cut because one of the names has 32,768 characters.
    throws(() => callLedgerDoor(...call), /[ぁ-ん].*。$/, JSON.stringify(call).slice(0, 80))
  }
})
