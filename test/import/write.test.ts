/*
 * Follows files from their text into the ledger and back out through the export. Most tests import
 * a few lines into an emptied ledger, then compare the counts that the import reports with the
 * rows it stored. They cover duplicates, categories and rules, rows that bank sync already holds,
 * the sample, splits, and accounts in other currencies. The ledger is one database shared by all
 * the tests, so each begins by emptying it, and within a test the order of imports matters.
 */
import { deepEqual, equal, throws } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { otherCurrencyAccounts, setAccountsCurrency } from '../../src/budget/ledger/account-currencies.ts'
import { listAccounts, setAccount } from '../../src/budget/ledger/accounts.ts'
import { createCategory, updateCategory } from '../../src/budget/ledger/category-changes.ts'
import { categoriesById, categoryIdsByName, flatCategories } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { splitTransaction, unsplitTransaction } from '../../src/budget/ledger/splits.ts'
import { refileTransactions } from '../../src/budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../../src/budget/ledger/transaction-row.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { createRule } from '../../src/categories/rule-saving.ts'
import { exportCsv } from '../../src/import/export.ts'
import type { ImportOptions } from '../../src/import/import-records.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importSample } from '../../src/import/sample.ts'
import { syncEntityHeader, syncHeader } from '../../src/import/table/own-tables.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

process.env.ORVEL_TODAY = '2026-09-30'
openFreshLedger()
beforeEach(emptyLedger)

/**
 * An unknown name gives undefined in spite of the "!". The test of a failed import relies on that.
 */
const idOf = (name: string) => categoryIdsByName().get(name)!
/**
 * File name and account stay the same from call to call, so a second call with equal lines meets
 * the rows of the first.
 */
const importLines = (lines: readonly string[], options?: ImportOptions) =>
  importCsv('bank.csv', lines.join('\n'), 'Everyday', options)
const importCount = () => ledgerDb().prepare('SELECT count(*) FROM imports').pluck().get()
const stored = () => ledgerDb().prepare('SELECT * FROM transactions ORDER BY id').all() as TransactionRow[]
/**
 * A row without a category looks up -1 and ends as null.
 */
const categoryName = ({ category_id }: TransactionRow) =>
  categoriesById().get(category_id ?? -1)?.name ?? null

/**
 * Splits at bare commas, so it suits only lines without quoted fields before the name.
 */
const namesIn = (lines: readonly string[]) => lines.slice(1).map((line) => line.split(',')[1])

/**
 * The two equal purchases are deliberate: they must both be stored, yet be known again when the
 * file returns.
 */
const statement = [
  'Date,Description,Amount',
  '2026-03-01,CORNER MARKET,-12.50',
  '2026-03-01,CORNER MARKET,-12.50',
  '2026-03-02,STARBUCKS 12,-4.10',
  '2026-03-03,ACME PAYROLL,2100.00',
  '2026-03-04,SOMEONE,50.00',
]

test('a file is written once, two equal purchases of one day included', () => {
  // The count of internal rows is taken out here and checked on its own below.
  const { internal, ...result } = importLines(statement)
  deepEqual(result, {
    file: 'bank.csv',
    inserted: 5,
    duplicates: 0,
    heldIn: [],
    skipped: 0,
    rejected: [],
    needsReview: 3,
    posted: 0,
    recategorised: 0,
    accounts: ['Everyday'],
    dateRange: { first: '2026-03-01', last: '2026-03-04' },
    month: '2026-03',
  })
  equal(internal, 0)
  // The three rows waiting for review are those that ended in Other, which is the needsReview of 3
  // above.
  deepEqual(
    stored().map((row) => [categoryName(row), row.type, row.needs_review, row.merchant_key]),
    [
      ['Other', 'expense', 1, 'corner market'],
      ['Other', 'expense', 1, 'corner market'],
      ['Coffee Shops', 'expense', 0, 'starbucks'],
      ['Wages', 'income', 0, 'acme'],
      ['Other', 'income', 1, 'someone'],
    ],
  )
  // The second import adds no row, yet it is recorded, hence two imports.
  const { inserted, duplicates } = importLines(statement)
  deepEqual([inserted, duplicates, importCount()], [0, 5, 2])
})

test('rows that only their kind or category names come in as the preview promises', () => {
  // Neither file has a column for a description, so the name must come from the category or the
  // transaction type.
  for (const [column, name] of [
    ['Category', 'Food'],
    ['TRANSACTION_TYPE', 'Pago Carrefour'],
  ]) {
    emptyLedger()
    const lines = [`Date,Amount,State,${column}`, `2026-03-01,-12.50,Completed,${name}`]
    // The parts of the array are worked out from left to right: the preview sees the ledger before
    // the import, and stored() after it.
    deepEqual(
      [analyzeCsv(lines.join('\n'), 'Everyday').usableRows, importLines(lines).inserted, stored()[0]?.name],
      [1, 1, name],
    )
  }
})

test('a file is known again after the country has changed, and with it the decimals of an amount', () => {
  importLines(statement)
  for (const [region, amount] of [
    ['KW', -1],
    ['US', -2],
  ] as const) {
    setCurrentRegion(region)
    // Each round adds one line of its own to the statement. The five older rows must be found as
    // duplicates although they were stored under another region, whose currency may have other
    // decimals: the Kuwaiti dinar has three, the dollar two.
    const { inserted, duplicates } = importLines([...statement, `2026-03-05,NEW IN ${region},${amount}.00`])
    deepEqual([inserted, duplicates], [1, 5])
  }
})

test('half a character in a category does not stand in the way of the next file', () => {
  // The first label ends in one half of a surrogate pair, which UTF-8 cannot hold. The second is
  // 400 code units long, and the "x" put before it shifts the pairs, so that a cut at an even
  // length would fall inside one.
  for (const [day, label] of ['Snacks \ud83c', '🍪'.repeat(200)].entries()) {
    // The second shop brings the same label again, when its category may already exist. Looking it
    // up must work as well as creating it.
    for (const shop of ['One', 'Two']) {
      const row = `2026-03-0${day + 1},${shop},-4.50,x${label}`
      equal(importLines(['Date,Description,Amount,Category', row]).inserted, 1)
    }
  }
})

test('rules come first, then the category of the file, then the history', () => {
  // Two earlier rows under Gifts are the history that later ZORBA rows can follow.
  for (let time = 0; time < 2; time++) addRow({ name: 'ZORBA', category_id: idOf('Gifts') })
  createRule({
    merchantName: 'acme',
    categoryId: idOf('Clothing'),
    renameMerchantTo: 'Toolbox',
    addTags: ['work'],
  })
  createRule({ merchantName: 'secret', setHidden: true })
  importLines([
    'Date,Description,Amount,Category',
    '2026-03-01,ACME 1,-1.00,Groceries',
    '2026-03-02,ZORBA,-2.00,Lebensmittel',
    '2026-03-03,ZORBA,-3.00,',
    '2026-03-04,SECRET,-4.00,',
    '2026-03-05,PIANO,-5.00,Zorbing',
    '2026-03-06,ZORBA,6.00,',
  ])
  // Leaves out the two rows of the history.
  const rows = stored().slice(2)
  // The rule for acme beats Groceries, and Lebensmittel is understood as Groceries and beats the
  // history. An empty category falls back to the history, so ZORBA goes to Gifts. SECRET has
  // neither and lands in Other, and the unknown Zorbing becomes a new category.
  deepEqual(rows.map(categoryName), ['Clothing', 'Groceries', 'Gifts', 'Other', 'Zorbing', 'Gifts'])
  // Renaming by a rule changes merchant, while merchant_raw keeps what the file said.
  deepEqual([rows[0].merchant, rows[0].merchant_raw, rows[0].tags], ['Toolbox', 'ACME 1', 'work'])
  // Hiding is stored as is_deleted. The 6.00 that came in stays an expense, since Gifts is a
  // category of spending.
  deepEqual([rows[3].is_deleted, rows[5].type], [1, 'expense'])
  const own = flatCategories().find(({ name }) => name === 'Zorbing')
  deepEqual([own?.parentName, own?.color], ['Other', '#0ea5e9'])
})

test('a row that was pending or waiting is brought up to date by its file', () => {
  // The first import leaves the row pending and without a category. The same row then returns as
  // settled and with a category, and must change the stored one instead of adding another.
  const lines = ['Date,Description,Amount,Category,Pending', '2026-03-01,ZORBA,-1.00,,Yes']
  importLines(lines)
  const { posted, recategorised, inserted } = importLines([
    lines[0],
    '2026-03-01,ZORBA,-1.00,Account Transfer,No',
  ])
  const [row] = stored()
  deepEqual(
    [posted, recategorised, inserted, row.pending, row.needs_review, row.type],
    [1, 1, 0, 0, 0, 'transfer'],
  )
})

test('money that comes back on a card is no income, also once its row is filed by hand', () => {
  // The account has to be a credit account before the import, because the type of a positive row
  // depends on it. In the first test the same SOMEONE with 50.00 became income.
  setAccount('Card', 'credit', 0)
  const lines = ['2026-03-01,STARBUCKS 12,-4.10', '2026-03-02,STARBUCKS 12,4.10', '2026-03-03,SOMEONE,50.00']
  importCsv('card.csv', ['Date,Description,Amount', ...lines].join('\n'), 'Card')
  deepEqual(
    stored().map(({ type }) => type),
    ['expense', 'expense', 'expense'],
  )
  // Filing by hand sets the category anew and must come to the same type.
  refileTransactions([{ id: stored()[2].id, categoryId: idOf('Groceries') }])
  equal(stored()[2].type, 'expense')
})

test('a failure takes back the whole import, its categories too', () => {
  // The trigger makes the record of the import fail, so whatever was written in the same
  // transaction has to be rolled back. It belongs to the connection that the tests share and must
  // be dropped before the next import.
  ledgerDb().exec(`
    CREATE TEMP TRIGGER full BEFORE INSERT ON imports BEGIN SELECT raise(ABORT, 'disk full'); END
  `)
  const lines = ['Date,Description,Amount,Category', '2026-03-01,PIANO,-5.00,Zorbing']
  throws(() => importLines(lines), /disk full/)
  ledgerDb().exec('DROP TRIGGER full')
  // No row, no account and no category Zorbing is left behind.
  deepEqual([stored().length, listAccounts().length, idOf('Zorbing')], [0, 0, undefined])

  // An amount of zero makes the row unusable, and with no other row the file is refused as a
  // whole.
  throws(
    () => importLines(['Date,Description,Amount', '2026-03-01,A,0.00']),
    /^Error: The one row under the header could not/,
  )
  throws(() => importLines(['Name,Colour', 'a,red']), /^Error: Could not find date, description and amount/)
  // A refused file leaves no record of an import either.
  equal(importCount(), 0)
})

test('what bank sync holds stays out, with the parts of its splits', () => {
  // Three synced rows with the days and amounts of A, B and C in the file below.
  for (const day of [1, 2, 3])
    addRow({ source: 'plaid', date: `2026-03-0${day}`, amount: -day, account: 'Checking' })
  const lines = [
    'Date,Description,Merchant,Amount,Category,Source,Pending,Split',
    '2026-03-01,A,,-1.00,,csv,No,parent:9',
    '2026-03-01,A,,-0.60,Gifts,split,No,part:9',
    '2026-03-02,B,,-2.00,,csv,No,',
    '2026-03-03,C,,-3.00,,csv,No,',
    '2026-03-04,D,,-4.00,,csv,No,',
  ]
  const { inserted, alreadySynced, duplicates } = importLines(lines)
  // The four left out are A, its part, B and C. The part of -0.60 equals no synced row and goes
  // with its parent; only D is new.
  deepEqual([inserted, alreadySynced, duplicates], [1, 4, 0])
  // Without that check the same four come in, while D is by now a duplicate.
  equal(importLines(lines, { skipFeedOverlap: false }).inserted, 4)
})

test('rows that bank sync holds stay out under whatever name the person puts the file', () => {
  const text = ['Date,Description,Amount', '2026-03-01,A,-1.00', '2026-03-02,B,-2.00']
  // Makes eight rows: A, B and six times C.
  for (let day = 3; day < 9; day++) text.push(`2026-03-0${day},C,-9.00`)
  for (const [file, offeredAccount, inserted] of [
    ['Activity_1234.csv', 'Activity_1234', 6],
    ['Activity_1234.csv', 'Blue card', 6],
    ['activity.csv', 'Card 1234', 6],
    ['activity.csv', 'Card 5678', 8],
  ] as const) {
    emptyLedger()
    // Only days 1 and 2 agree with the file. On day 8 the ledger has -8 and the file -9, so six of
    // the eight rows are new.
    for (const day of [1, 2, 8])
      addRow({ source: 'plaid', date: `2026-03-0${day}`, amount: -day, account: 'Harbor ····1234' })
    // The person chose "Green card", which says nothing of the account. The digits 1234 come from
    // the file name or from the account that was offered; with 5678 nothing is held back.
    equal(importCsv(file, text.join('\n'), 'Green card', { offeredAccount }).inserted, inserted, file)
  }
})

test('a file of the person stays, even when it is called like the sample', () => {
  // The first file carries the sample's name. The second import must not clear it away as if it
  // were the sample.
  for (const [day, file] of ['transactions-sample.csv', 'june.csv'].entries())
    importCsv(file, `Date,Description,Amount\n2026-03-0${day + 1},Shop ${day},-${day + 1}.00`, 'Everyday')
  equal(stored().length, 2)
})

test('the sample makes room for the first file of the person, and only when that is written', () => {
  importSample()
  addRow({ source: 'manual', name: 'KIOSK', account: 'Checking' })
  // An import that fails must not have removed the sample by then.
  throws(() => importLines(['Date,Description,Amount', '2026-03-01,A,0.00']), /^Error: The one row/)
  const page = [syncHeader, '2026-03-01,"Cafe","",-5.00,"Bank",No,"r1","",""'].join('\n')
  importCsv('plaid:c1', page, 'Bank', { source: 'plaid' })
  // These are the 142 rows of the sample, KIOSK and Cafe. A page from bank sync does not remove
  // the sample.
  equal(stored().length, 144)

  equal(importLines(statement).sampleRemoved, true)
  // The row added by hand and the synced one survive; only the sample's own rows go.
  deepEqual(new Set(stored().map(({ name }) => name)), new Set(['KIOSK', 'Cafe', ...namesIn(statement)]))
  deepEqual(
    listAccounts().map(({ name, has_balance }) => [name, has_balance]),
    [
      ['Checking', 0],
      ['Bank', 0],
      ['Everyday', 0],
    ],
  )
  // From now on the ledger is the person's own, also when the sample comes back beside it.
  importSample()
  equal(importLines([statement[0], '2026-04-01,LATER,-1.00']).sampleRemoved, undefined)
  // KIOSK and Cafe, the five rows of the statement, the sample once more, and LATER.
  equal(stored().length, 2 + 5 + 142 + 1)
})

test('a ledger comes back whole from its own export, and the export adds nothing to the ledger it came from', () => {
  // The name has a comma and quotes, and the merchant a leading minus and a carriage return, each
  // of which could break a CSV line or be changed on the way back.
  const parent = addRow({
    name: 'MARKET, "CORNER"',
    amount: -10,
    is_split_parent: 1,
    merchant: '-DISCOUNT\rB',
  })
  addRow({
    name: 'MARKET, "CORNER"',
    amount: -6,
    parent_transaction_id: parent,
    source: 'split',
    category_id: idOf('Gifts'),
  })
  // Two rows of the same day, name and amount, one of them hidden. The note "=1+1" must come back
  // as text, without a mark that the export may have put before it.
  addRow({ name: 'BY HAND', amount: 0.07, source: 'manual', account: '', notes: '=1+1', type: 'income' })
  addRow({ name: 'BY HAND', amount: 0.07, source: 'manual', account: '', is_deleted: 1 })
  // What a person types may have blanks around it, sound like a line of a statement, and wait for them.
  addRow({
    name: ' Opening balance ',
    amount: 3,
    source: 'manual',
    category_id: idOf('Gifts'),
    needs_review: 1,
  })
  const text = exportCsv()
  // Quotes are doubled, and an apostrophe stands before the leading minus, since a spreadsheet
  // could take such a cell for a formula.
  equal(text.split('\n')[1].startsWith('2026-03-05,"MARKET, ""CORNER""","\'-DISCOUNT\rB",-10,'), true)
  const before = stored()
  // Read into the ledger it came from, the export adds nothing and changes no field of any row.
  equal(importCsv('export.csv', text, 'Everyday', {}).inserted, 0)
  deepEqual(stored(), before)
  emptyLedger()
  equal(importCsv('export.csv', text, 'Everyday', {}).inserted, 5)
  // Leaves out the ids, which are given anew, and evens out what may differ: blanks around a name,
  // and an empty merchant, for which the name stands in.
  const kept = ({ date, name, merchant, amount, notes, type, is_deleted }: TransactionRow) => [
    ...[date, name.trim(), (merchant || name).trim(), amount, notes, type, is_deleted],
  ]
  const after = stored()
  deepEqual(after.map(kept).sort(), before.map(kept).sort())
  // The link is checked by the amounts, because the parent has a new id.
  const part = after.find(({ amount }) => amount === -6)!
  equal(part.parent_transaction_id, after.find(({ amount }) => amount === -10)!.id)
})

test('the export says what a row counts as, whatever it is stored as', () => {
  const { id } = createCategory({ name: 'Workshop' })
  // The type is the third column from the end. Counting from there keeps commas in earlier fields
  // from shifting it.
  const types = () =>
    exportCsv()
      .split('\n')
      .slice(1)
      .map((line) => line.split(',').at(-3))
  addRow({ category_id: id })
  // Stored as an expense, but its category makes it a transfer, and the export follows the
  // category.
  addRow({ category_id: idOf('Account Transfer'), amount: 10, type: 'expense' })
  deepEqual(types(), ['expense', 'transfer'])
  // Changing the category alone changes what its older rows are exported as.
  updateCategory(id, { treatAsIncome: true })
  deepEqual(types(), ['income', 'transfer'])
})

test('an account in another currency comes back in it from the export', () => {
  addRow({ name: 'LIDL', amount: -84, account: 'Euro' })
  addRow({ name: 'TARGET', amount: -20, account: 'Everyday' })
  setAccountsCurrency(['Euro'], 'EUR')
  const text = exportCsv()
  // The second round reads the same table with semicolons, as spreadsheets write it in some
  // countries.
  for (const each of [text, text.replaceAll(',', ';')]) {
    emptyLedger()
    // With the accounts gone too, the currency can only come from the file.
    ledgerDb().exec('DELETE FROM accounts')
    deepEqual(analyzeCsv(each, 'export.csv').currencySplit, [
      { account: 'Euro', currency: 'EUR', rows: 1 },
      { account: 'Everyday', currency: 'USD', rows: 1 },
    ])
    equal(importCsv('export.csv', each, 'Checking').inserted, 2)
    deepEqual([...otherCurrencyAccounts()], [['Euro', 'EUR']])
  }
})

test('the sample, which makes room for an export, leaves its accounts their currencies', () => {
  addRow({ name: 'LIDL', amount: -84, account: 'Checking' })
  setAccountsCurrency(['Checking'], 'EUR')
  const text = exportCsv()
  emptyLedger()
  ledgerDb().exec('DELETE FROM accounts')
  // The sample comes in before the export is read, so the import has to remove it and still leave
  // Checking in euros.
  importSample()
  deepEqual(analyzeCsv(text, 'export.csv').currencySplit, [{ account: 'Checking', currency: 'EUR', rows: 1 }])
  equal(importCsv('export.csv', text, 'Checking').sampleRemoved, true)
  deepEqual([...otherCurrencyAccounts()], [['Checking', 'EUR']])
})

test('a row that the ledger holds whole, or split in its own way, does not count twice with parts of an older export', () => {
  // The header and a single purchase of 12.50.
  importLines(statement.slice(0, 2))
  const [{ id }] = stored()
  const part = (amount: number, category: string) => ({ amount, categoryId: idOf(category), notes: null })
  // The parts, 10 and 2.50, add up to the whole purchase, and the export is taken in this state.
  splitTransaction(id, [part(10, 'Gifts'), part(2.5, 'Groceries')])
  const text = exportCsv()
  unsplitTransaction(id)
  // The first round keeps the row whole, the second splits it into 6 and 6.50. Both times the
  // parts of 10 and 2.50 in the export must stay out.
  for (const change of [() => {}, () => splitTransaction(id, [part(6, 'Gifts'), part(6.5, 'Clothing')])]) {
    change()
    const before = stored()
    importCsv('export.csv', text, 'Everyday')
    deepEqual(stored(), before)
  }
})

test('moves between accounts are found under a category that the import has just created', () => {
  // Pocket Money does not exist before this import. The -20 is filed under it and the 20 in the
  // other account has no category, so the two are paired only if the new category is already known
  // as a transfer.
  const { internal } = importLines([
    'Date,Description,Merchant,Amount,Category,Category Group,Account,Notes,Tags,Source,Pending,Split,Type,Review,Hidden',
    '2026-03-01,TO THE JAR,,-20,Pocket Money,Transfers,Everyday,,,csv,No,,transfer,No,No',
    '2026-03-02,FROM EVERYDAY,,20,,,Jar,,,csv,No,,income,No,No',
  ])
  equal(internal, 2)
})

test('an account that holds another currency keeps it, and the rows get one beside it', () => {
  importLines(statement)
  // Everyday holds dollars from the statement, whereas Other has no rows in this file.
  const choice = { currency: 'EUR', accounts: ['Everyday', 'Other'] }
  const { currencySet, accounts } = importLines(['Date,Description,Amount', '2026-03-09,LONDON,-9.00'], {
    accountCurrency: choice,
  })
  deepEqual(accounts, ['Everyday · EUR'])
  // Other gets the currency under its own name, while the rows meant for Everyday go to a new
  // account beside it.
  deepEqual(currencySet, { currency: 'EUR', accounts: ['Everyday · EUR', 'Other'], heldRows: false })
  deepEqual([...otherCurrencyAccounts().keys()].sort(), ['Everyday · EUR', 'Other'])

  // In its own currency the rows are among the older ones, and can no longer be told from them.
  const among = importLines(['Date,Description,Amount', '2026-03-10,PARIS,-9.00'], {
    accountCurrency: { currency: null, accounts: ['Everyday'] },
  })
  // heldRows is true because Everyday had rows before this import, unlike the account made for the
  // euros.
  deepEqual(among.currencySet, { currency: null, accounts: ['Everyday'], heldRows: true })
})

test('synced rows are taken as they come: equal ones, refunds and those called a balance', () => {
  const page = [
    syncHeader,
    '2026-03-01,"Balance","",-5.00,"Bank",No,"r1","",""',
    '2026-03-01,"Cafe","Cafe",-3.00,"Bank",No,"r2","FOOD_AND_DRINK",""',
    '2026-03-01,"Home Loan","",-900.00,"Bank",Yes,"r3","LOAN_PAYMENTS","LOAN_PAYMENTS_MORTGAGE_PAYMENT"',
  ]
  // With this source, a row called "Balance" is stored and not passed over as a line of a
  // statement.
  const sync = (lines: string[]) => importLines(lines, { source: 'plaid' }).inserted
  equal(sync(page), 3)
  // The same references come again, so nothing is added.
  equal(sync(page), 0)
  // Another page brings a second coffee of that day.
  equal(
    sync([syncEntityHeader, '2026-03-01,"Cafe","Cafe",-3.00,"Bank",No,"ent:7","r4","FOOD_AND_DRINK",""']),
    1,
  )
  // The second coffee has the day, name and amount of the first and is told apart by its
  // reference. Its merchant key is the entity id, where the other rows have a key made from the
  // name. The mortgage payment counts as an expense.
  deepEqual(
    stored().map((row) => [row.amount, row.type, row.source_ref, row.merchant_key]),
    [
      [-5, 'expense', 'r1', 'balance'],
      [-3, 'expense', 'r2', 'cafe'],
      [-900, 'expense', 'r3', 'home loan'],
      [-3, 'expense', 'r4', 'ent:7'],
    ],
  )
})
