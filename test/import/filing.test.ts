/*
 * Checks under which category, group and type an import files each row, when the bank's label, the
 * shop's name, the sign of the amount, earlier filing and the person's own choice may disagree.
 * Most tests send a small table through importCsv and read the stored rows back, while some ask
 * analyzeCsv for the plan that a person would see first. The ledger is emptied before each test,
 * and again within a test where rows left from one import would disturb the next check.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerRows } from '../../src/budget/figures/ledger-rows.ts'
import { createCategory, mergeCategories, updateCategory } from '../../src/budget/ledger/category-changes.ts'
import { categoriesById, categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../../src/budget/ledger/transaction-row.ts'
import type { ImportOptions } from '../../src/import/import-records.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

/**
 * The ids are looked up at each call, so categories made or merged during a test count. A name
 * that does not exist gives undefined despite the exclamation mark.
 */
const idOf = (name: string) => categoryIdsByName().get(name)!
const header = 'Date,Description,Amount,Category'
/**
 * Gives each row the next day of September, so the first is 2026-09-01. That lets filed sort by
 * date and return rows in the order they were written, for up to 30 rows.
 */
const dated = (rows: readonly string[]) =>
  rows.map((row, at) => `2026-09-${String(at + 1).padStart(2, '0')},${row}`)

/** Imports rows of a table, and gives where each of them went. */
function filed(rows: readonly string[], options?: ImportOptions) {
  importCsv('bank.csv', [header, ...dated(rows)].join('\n'), 'Everyday', options)
  // Reads the whole table, not just what this import added, so a second call without emptying the
  // ledger also returns the older rows.
  const stored = ledgerDb().prepare('SELECT * FROM transactions ORDER BY date').all() as TransactionRow[]
  return stored.map((row) => ({
    category: categoriesById().get(row.category_id ?? -1)?.name,
    group: categoriesById().get(row.category_id ?? -1)?.parentName,
    type: row.type,
    waits: row.needs_review === 1,
  }))
}
const plan = (rows: readonly string[]) =>
  analyzeCsv([header, ...dated(rows)].join('\n'), 'Everyday').categoryPlan

test("the shop's name tells more than the bank's label for a whole group", () => {
  // "Food & Drink" covers a whole group, so a known coffee shop narrows it to Coffee Shops, while
  // ZORBA tells nothing and falls to Other Food & Dining. "Groceries" is a single category and
  // holds even for the coffee shop.
  const rows = filed([
    'STARBUCKS 2291,-5.60,Food & Drink',
    'ZORBA,-20.00,Food & Drink',
    'COSTCO WHSE #0123,-30.00,Shopping',
    'GEICO AUTO,-90.00,Automotive',
    'NETFLIX.COM,-15.49,Bills & Utilities',
    'NETFLIX.COM,15.49,Bills & Utilities',
    'VINTAGE BOOK STORE CAFE,-12.00,Entertainment',
    'UBER TRIP,-14.00,Travel',
    'STARBUCKS 2291,-5.60,Groceries',
    'STARBUCKS 2291,-5.60,Other Food & Dining',
  ])
  deepEqual(
    rows.map(({ category }) => category),
    [
      ...['Coffee Shops', 'Other Food & Dining', 'Groceries', 'Insurance', 'Streaming', 'Streaming'],
      // A mere word in a name does not.
      ...['Other Entertainment', 'Ride Share', 'Groceries'],
      // Its very name was meant.
      'Other Food & Dining',
    ],
  )
  // A label for a group is enough to settle a row, so even ZORBA does not wait for the person.
  equal(
    rows.some(({ waits }) => waits),
    false,
  )
})

test('a card and the rent are bills to a bank, and more than that to the ledger', () => {
  deepEqual(
    filed([
      'AMERICAN EXPRESS DIRECT DEBIT,-212.40,Bills',
      'HARRIS LETTINGS RENT,-950.00,Bills',
      'LB LEWISHAM,-168.00,Bills',
      'AMERICAN EXPRESS DIRECT DEBIT,-98.10,Finances',
    ]).map(({ category }) => category),
    ['Credit Card Payment', 'Rent/Mortgage', 'Other Bills', 'Credit Card Payment'],
  )
})

test('a label so wide that it tells nothing leaves the shop to its name, or to the person', () => {
  // ZORBA ends in Other both times, but waits only under "Merchandise". The label "Other" is the
  // name of the category itself, so it counts as an answer.
  deepEqual(
    filed([
      'SAFEWAY,-30.00,Merchandise',
      'ZORBA,-20.00,Merchandise',
      'SAFEWAY,-30.00,Other',
      'ZORBA,-20.00,Other',
    ]).map(({ category, waits }) => [category, waits]),
    [
      ['Groceries', false],
      ['Other', true],
      ['Groceries', false],
      ['Other', false],
    ],
  )
})

test('one label that nobody knows, beside all that comes in and goes out, is no category', () => {
  const rows = (label: string) => [
    ...['ACME PAYROLL,2400.00,', 'SAFEWAY,-30.00,', 'ZORBA,-20.00,', 'NETFLIX,-15.00,'].map(
      (row) => row + label,
    ),
  ]
  for (const label of ['Category Pending', 'Transaktion']) {
    // Both labels come with the same four rows, so without this filed would also read what the
    // first round left behind.
    emptyLedger()
    deepEqual(
      filed(rows(label)).map(({ category }) => category),
      ['Wages', 'Groceries', 'Other', 'Streaming'],
    )
  }
  emptyLedger()
  // Without the payroll row the label stands beside money out alone. It then becomes a category of
  // its own, which holds even for shops that are known by name.
  deepEqual(
    filed(rows('Boat').slice(1)).map(({ category }) => category),
    ['Boat', 'Boat', 'Boat'],
  )
})

test('what a person picked for a label holds, whatever the shop is called', () => {
  // The map goes from the label as the file writes it to the id of a category. Without it this row
  // would go to Coffee Shops, as in the first test.
  const options = { categoryMap: { 'Food & Drink': idOf('Other Food & Dining') } }
  equal(filed(['STARBUCKS 2291,-5.60,Food & Drink'], options)[0].category, 'Other Food & Dining')
})

test('a label that only says how one paid is no category', () => {
  const statement = [
    'STARBUCKS 2291,-5.60,Card Purchase',
    'J SMITH RENT,-800.00,Funds Transfer',
    'ZORBA,-9.00,Platba',
    'ZORBA,-9.00,General',
    "ZORBA,-9.00,A categoriser - sortie d'argent",
    'J SMITH RENT,-800.00,Virements émis',
    'INTEREST PAID,7.70,INT',
    'SAFEWAY,-9.00,Groceries',
  ]
  // Labels for a way of paying stay out of the plan, so the person is not asked to match them with
  // a category.
  deepEqual(
    plan(statement).map(({ label }) => label),
    ['Groceries'],
  )
  // With the label ignored, only the name is left. RENT and INTEREST are enough to file a row,
  // while ZORBA goes to Other and waits.
  deepEqual(
    filed(statement).map(({ category, type, waits }) => [category, type, waits]),
    [
      ['Coffee Shops', 'expense', false],
      ['Rent/Mortgage', 'expense', false],
      ['Other', 'expense', true],
      ['Other', 'expense', true],
      ['Other', 'expense', true],
      ['Rent/Mortgage', 'expense', false],
      ['Interest & Dividends', 'income', false],
      ['Groceries', 'expense', false],
    ],
  )
})

test('what a card calls all purchases is no category, unless it names others too', () => {
  equal(filed(['STARBUCKS 2291,-5.60,ショッピング'])[0].category, 'Coffee Shops')
  emptyLedger()
  // The same label now stands beside 食費, so the file does tell kinds of spending apart. The label
  // counts, and ZORBA goes to Other Shopping.
  const categories = filed(['ZORBA,-5.60,ショッピング', 'SAFEWAY,-9.00,食費']).map(({ category }) => category)
  deepEqual(categories, ['Other Shopping', 'Groceries'])
})

test('a transfer between own accounts stays one beside real categories, and a way of paying that the ledger has a category for', () => {
  createCategory({ name: 'Card purchase' })
  // The sign matters where the name tells little: under "Transfers" the same payee is Other for
  // -50.00 but Other Transfer for 24.30. RENT in the name outweighs the label.
  deepEqual(
    filed([
      'TO SAVINGS,-800.00,Transfer',
      'BIZUM A LUCIA,-18.50,Transfer',
      'R PATEL RENT,-700.00,Transfers',
      'TOM BAKER,-50.00,Transfers',
      'TOM BAKER,24.30,Transfers',
      'HOLIDAY POT,-20.00,Savings',
      'ZORBA,-9.00,Uncategorized',
    ]).map(({ category }) => category),
    ['Other Transfer', 'Other', 'Rent/Mortgage', 'Other', 'Other Transfer', 'Account Transfer', 'Other'],
  )
  emptyLedger()
  createCategory({ name: 'Card purchase' })
  // A category with this name exists now, so the label counts although it was dropped in the test
  // of payment labels. The match ignores the capital P.
  equal(filed(['ZORBA,-9.00,Card Purchase'])[0].category, 'Card purchase')
})

test('a transfer to an office or a phone, or from a company, is none between own accounts', () => {
  // Eight digits pass for an account number, while 0712345678 is taken for a phone, so only the
  // first row is an Account Transfer.
  deepEqual(
    filed([
      'TRANSFER TO 12345678,-500.00,',
      'TRANSFER TO 0712345678,-35.00,',
      'OUTGOING TRANSFER INCOME TAX,-120.00,',
      'INCOMING TRANSFER ACME TECHNOLOGY LTD,900.00,',
    ]).map(({ category }) => category),
    ['Account Transfer', 'Other', 'Other', 'Other Income'],
  )
})

test('a label that stands beside money out alone is no income, unless it says so by name', () => {
  // An unknown label beside money out gets a category under Other, even "Pension". "Wages" and
  // "Salary" name income outright, so they stay under Income even for -9.00.
  deepEqual(
    filed([
      'AUCKLAND COUNCIL,-950.00,Rates',
      'ZORBA,-9.00,Pension',
      'SOMEONE,-9.00,Wages',
      'ACME,-9.00,Salary',
      'ACME,900.00,Salary',
    ]).map(({ category, group }) => `${group}: ${category}`),
    ['Other: Rates', 'Other: Pension', 'Income: Wages', 'Income: Wages', 'Income: Wages'],
  )
})

test('wages and pensions are income, whatever the bank calls the trade of those who pay them', () => {
  // Money in is not enough to leave Groceries: 12.00 from the shop stays an expense, as a refund
  // would, while the payroll row becomes Wages.
  const rows = [
    'KROGER PAYROLL,1400.00,Groceries',
    'SSA TREAS 310 XXSOC SEC,1900.00,Government',
    'KROGER 00012,-62.00,Groceries',
    'KROGER 00012,-48.00,Groceries',
    'KROGER 00012,12.00,Groceries',
  ]
  deepEqual(
    filed(rows).map(({ category, type }) => [category, type]),
    [
      ['Wages', 'income'],
      ['Other Income', 'income'],
      ['Groceries', 'expense'],
      ['Groceries', 'expense'],
      ['Groceries', 'expense'],
    ],
  )
  emptyLedger()
  // A choice of the person outweighs even the word PAYROLL, so the first row stays in Groceries.
  equal(filed(rows, { categoryMap: { Groceries: idOf('Groceries') } })[0].category, 'Groceries')
})

test('a refund is no income: the row says so itself, or the person who files it', () => {
  // Two questions are checked apart: the type, and whether a person must look. The word REFUND
  // makes a row an expense, but with an unknown payee it still waits. A bare 5.00 from a known
  // shop becomes income and waits, while a label for shopping settles it.
  deepEqual(
    filed([
      'TARGET 00012,-100.00,',
      'TARGET 00012 REFUND,40.00,',
      'SAFEWAY,5.00,',
      'SOMEONE REFUND,5.00,',
      'TARGET 00012,5.00,Shopping',
    ]).map(({ type, waits }) => [type, waits]),
    [
      ['expense', false],
      ['expense', false],
      ['income', true],
      ['expense', true],
      ['expense', false],
    ],
  )
})

test('purchases stay spending where their label came first with money back', () => {
  const groups = (rows: string[]) => filed(rows).map(({ group, type }) => `${group}: ${type}`)
  deepEqual(groups(['ZORBA REFUND,10.00,Zorbing']), ['Other: expense'])
  emptyLedger()
  // Nothing tells that this was spent before.
  deepEqual(groups(['ZORBA,10.00,Zorbing']), ['Income: income'])
  // Zorbing sits under Income since the import before, so these purchases may not go there. ZORBA
  // is left without a category, which prints as null, and the other row is filed by its shop. The
  // older row is still in the table, hence the slice.
  deepEqual(groups(['ZORBA,-200.00,Zorbing', 'SAFEWAY,-30.00,Zorbing']).slice(-2), [
    'null: expense',
    'Food & Dining: expense',
  ])
})

test('accounts that name each other moved money, one that is called like a shop does not', () => {
  // The first two rows name each other's account as payee. No row belongs to an account called
  // Amazon, so the third is an ordinary purchase.
  const rows = ['Savings,-300.00,Checking', 'Checking,300.00,Savings', 'Amazon,-20.00,Checking']
  importCsv(
    'all.csv',
    ['Date,Payee,Amount,Account', ...rows.map((row) => `2026-09-01,${row}`)].join('\n'),
    'A',
  )
  // All rows share one date, so only the id keeps them in the order of the file.
  const names = ledgerDb().prepare('SELECT type FROM transactions ORDER BY id').pluck().all()
  deepEqual(names, ['transfer', 'transfer', 'expense'])
})

test('of two categories with one name the import takes the one that was picked', () => {
  const car = createCategory({ name: 'Car' }).id
  const own = createCategory({ name: 'Insurance', parentId: car }).id
  const rows = ['GEICO,-80.00,Insurance']
  deepEqual(
    plan(rows).map(({ id, outcome }) => [id, outcome]),
    [[idOf('Insurance'), 'orvel']],
  )
  const { categoryChoices } = analyzeCsv([header, ...dated(rows)].join('\n'), 'Everyday')
  // Both categories are offered, and only their group tells them apart.
  deepEqual(
    categoryChoices.filter(({ name }) => name === 'Insurance').map(({ group }) => group),
    ['Bills & Utilities', 'Car'],
  )
  // The choice is kept as an id, since the name alone would fit both categories.
  equal(filed(rows, { categoryMap: { Insurance: own } })[0].group, 'Car')
})

test('what would be filed under a merged category goes to the one that it joined', () => {
  // The first category is merged into the second. Ids must be looked up before the merge that
  // removes their name.
  mergeCategories(idOf('Parking'), idOf('Public Transit'))
  mergeCategories(idOf('Groceries'), createCategory({ name: 'Household' }).id)
  // Parking is reached in three ways, by the shop, by its own name and by a German label, and each
  // must follow the merge. The last row is narrowed to Groceries first and so ends in Household.
  const rows = [
    'SPOTHERO,-9.00,',
    'ZORBA,-9.00,Parking',
    'ZORBA,-9.00,Parkgebühren',
    'SAFEWAY,-9.00,Food & Drink',
  ]
  deepEqual(
    filed(rows).map(({ category }) => category),
    ['Public Transit', 'Public Transit', 'Public Transit', 'Household'],
  )
  deepEqual(
    plan(['ZORBA,-9.00,Parkgebühren']).map(({ id, outcome }) => [id, outcome]),
    [[idOf('Public Transit'), 'orvel']],
  )
})

test('a label with the name of a group goes to what else the group holds', () => {
  equal(filed(['SOMEONE,-80.00,Debt Payments'])[0].category, 'Other Debt Payment')
})

test('how a merchant was filed before does not turn wages into shopping, nor money out into income', () => {
  const rows = (...list: string[]) => ['Date,Merchant,Description,Amount', ...dated(list)].join('\n')
  const names = () =>
    ledgerDb()
      .prepare('SELECT c.name FROM transactions t LEFT JOIN categories c ON c.id = category_id ORDER BY t.id')
      .pluck()
      .all()
  // Files each merchant twice, so that there is a habit which the second file can go against.
  importCsv('a.csv', rows('LIDL,a,-5.00', 'LIDL,b,-6.00', 'ACME,Salary 1,9.00', 'ACME,Salary 2,9.00'), 'Giro')
  importCsv('b.csv', rows('LIDL,Salary May,2000.00', 'ACME,Canteen,-7.00', 'LIDL,c,-7.00'), 'Giro')
  // The first four names belong to the first file. Of the second, the salary becomes Wages
  // although its merchant was filed as a shop, and the canteen is not put under Wages although its
  // merchant paid them.
  deepEqual(names().slice(4), ['Wages', 'Other', 'Groceries'])
})

test('any shop can stand behind a payment service, so it has no habit', () => {
  const rows = ['PayPal Europe S.a.r.l.,-5.00,Streaming', 'PayPal Europe S.a.r.l.,-6.00,Streaming']
  filed(rows)
  // Two earlier rows under Streaming would make a habit for an ordinary merchant. Here the third
  // row, which has the latest date and no label, must wait instead.
  deepEqual(filed([...rows, 'PayPal Europe S.a.r.l.,-70.00,']).at(-1)?.waits, true)
})

test('all under a category that the person treats as income is income, until they take that back', () => {
  const files = [['ETSY PAYOUT,200.00,Zorbing', 'CLAY,-50.00,Zorbing'], ['ETSY PAYOUT 2,300.00,Zorbing']]
  const types = () => ledgerRows().map(({ type }) => type)
  filed(files[0])
  // The label came with money in and money out, so it started as spending, and even the 200.00
  // counts as an expense.
  deepEqual(types(), ['expense', 'expense'])
  const zorbing = idOf('Zorbing')
  updateCategory(zorbing, { treatAsIncome: true })
  deepEqual(types(), ['income', 'income'])
  filed(files[1])
  deepEqual(types(), ['income', 'income', 'income'])
  updateCategory(zorbing, { treatAsIncome: false })
  // Taking the mark back also reaches the row that was imported while it was set. Moving the
  // category under Income then has the same effect as the mark.
  deepEqual(types(), ['expense', 'expense', 'expense'])
  updateCategory(zorbing, { parentId: idOf('Income') })
  deepEqual(types(), ['income', 'income', 'income'])
})

test('what a file marks as neither earned nor spent only moved', () => {
  // Some files write spending without a minus and leave the direction to the Type column. Both
  // ways are tried, and the transfer keeps the sign it was written with: 100 or -100.
  for (const [sign, amount] of [
    ['', 100],
    ['-', -100],
  ] as const) {
    emptyLedger()
    const rows = [`Expense,Food,Safeway,${sign}45.10`, 'Income,Salary,Acme,2200', `Transfer,Cash,,${sign}100`]
    const text = ['Date,Type,Category,Payee,Amount', ...dated(rows)].join('\n')
    // "Cash" is missing from the plan because it stands only on the transfer row, which needs no
    // category from the person.
    deepEqual(
      analyzeCsv(text, 'budget.csv').categoryPlan.map(({ label }) => label),
      ['Food', 'Salary'],
    )
    importCsv('budget.csv', text, 'Everyday')
    // The transfer is the last row and so has the latest date, which puts it first here.
    const [moved] = ledgerDb()
      .prepare('SELECT amount, type, category_id, needs_review FROM transactions ORDER BY date DESC')
      .all()
    deepEqual(moved, { amount, type: 'transfer', category_id: idOf('Account Transfer'), needs_review: 0 })
  }
})
