/*
 * Imports bank files and checks which account each is offered: a new one, named by what the file
 * tells, or one that earlier files have filled. The helper does what the window does, analysing
 * the text first and passing the offered account and reading of signs on to the import. What each
 * import leaves in the ledger decides the next offer, so the order of calls within a test matters.
 * The ledger is emptied before each test, and also between cases that must not see each other.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { accountNames, listAccounts, setAccount } from '../../src/budget/ledger/accounts.ts'
import { setSetting } from '../../src/budget/ledger/settings.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

const columns = 'Date,Description,Amount'
const table = (rows: readonly string[], header = columns) => [header, ...rows].join('\n')
const shops = (month: string) =>
  ['CAFE LUNA,-4.20', 'HILL MARKET,-31.75', 'CITY CINEMA,-12.00'].map(
    (row, at) => `2026-${month}-1${at},${row}`,
  )
/**
 * This one line of income decides the kind of account: with it the file is taken for a checking
 * account, while the shops alone pass for a card.
 */
const wages = (month: string) => `2026-${month}-28,ACME PAYROLL,2400.00`

/** Imports a file as the window does. Gives the account that was offered, and how many rows were new. */
function bring(name: string, text: string): [string, number] {
  const { account, cardSigned } = analyzeCsv(text, name)
  return [account, importCsv(name, text, account, { offeredAccount: account, cardSigned }).inserted]
}

test('a new account is called as its file tells, and never by a word for a file', () => {
  const everyday = table([...shops('06'), wages('06')])
  const card = table([...shops('06'), '2026-06-20,AUTOPAY PAYMENT - THANK YOU,80.00'])
  // Dates, copy numbers and words for a file are left out of the name, and a long number keeps its
  // last four digits, so 3333011234567 gives 4567. If nothing is left, a bank above the table or
  // the kind of account gives the name.
  for (const [file, text, name] of [
    // The name of the file tells it.
    ['Chase9876_Activity20260601_20260630.CSV', everyday, 'Chase 9876'],
    ['CreditCardStatement_Jun2026.csv', card, 'Credit Card'],
    ['Anna joint.csv', everyday, 'Anna joint'],
    ['카카오뱅크_거래내역_3333011234567_20260601.csv', everyday, '카카오뱅크 4567'],
    // Only its bank, or the kind of account is known.
    ['Transactions (1).csv', `Discover Bank,,\n${everyday}`, 'Discover Bank'],
    ['Umsaetze.csv', everyday, 'Checking'],
    ['history_csv_20260701_101112.csv', everyday, 'Checking'],
    ['202606_meisai.csv', card, 'Credit card'],
    ['June.csv', `Regular Saver,,\n${everyday}`, 'Savings'],
    ['izvod_1234567.csv', everyday, 'Checking 4567'],
    // A number does.
    ['export.csv', `Discover Bank,,\nAccount number: 000123456789,,\n${everyday}`, 'Discover Bank ····6789'],
    ['export.csv', table([`${wages('06')},5301XXXXXXXX1234`], `${columns},Card number`), 'Account ····1234'],
  ]) {
    // Without this, a case could be offered the account of the one before it.
    emptyLedger()
    bring(file, text)
    deepEqual(accountNames(), [name], file)
  }
  emptyLedger()
  // The kind of account is named in the language of the interface, which is shared state. The
  // tests below expect English names, so it has to go back.
  setInterfaceLanguage('ja')
  equal(bring('ご利用明細.csv', card)[0], 'クレジットカード')
  equal(bring('明細.csv', table([wages('06'), '2026-06-02,RENT,-900.00']))[0], '普通預金')
  setInterfaceLanguage('en')
})

test('the next file finds its account, though nothing in its name stays', () => {
  // The names in a pair differ in their random id, month or date. Four new rows each time show
  // that the second file was added and not taken for the first.
  for (const [first, next] of [
    [
      'account_statement-9f8e7d6c-77aa-4b1b-9c11-aabbccddeeff.csv',
      'account_statement-4a1b2c3d-12ab-4cde-8f00-1a2b3c4d5e6f.csv',
    ],
    ['June.csv', 'July.csv'],
    ['2026-06.csv', '2026-07.csv'],
  ]) {
    emptyLedger()
    deepEqual(bring(first, table([...shops('06'), wages('06')])), ['Checking', 4])
    deepEqual(bring(next, table([...shops('07'), wages('07')])), ['Checking', 4])
  }
})

test('accounts that an earlier version called by their files keep their names, and the newest gets the next file', () => {
  const id = (end: string) => `account_statement-9f8e7d6c-77aa-4b1b-9c11-${end}`
  for (const [older, next] of [
    [['Transactions'], 'Transactions (3)'],
    // It had one for each month.
    [['June', 'July'], 'August'],
    [[id('aabbccddeeff'), id('1a2b3c4d5e6f')], id('0123456789ab')],
  ] as const) {
    emptyLedger()
    // Sets up what earlier imports would have left: a row with its fingerprint for each account,
    // and a note of the file under its name and columns, with the days it covered. The first
    // account gets June, the next one July.
    const files = older.map((account, at) => {
      const day = `2026-0${at + 6}-11`
      addRow({
        account,
        date: day,
        name: 'CAFE LUNA',
        amount: -4.2,
        fingerprint: `${day}|cafe luna|-4.20|${account}`,
      })
      return [
        `name ${account.toLowerCase()}, columns ${columns}`,
        { account, days: { first: day, last: day } },
      ]
    })
    setSetting('import.accounts', JSON.stringify(Object.fromEntries(files)))
    // Of June and July, the second has the later days, so August's three rows go there and no
    // account is added.
    deepEqual(bring(`${next}.csv`, table(shops('08'))), [older.at(-1), 3])
    deepEqual(accountNames(), older.toSorted())
  }
})

test('an account that was added by hand waits for its first file, and no other one takes it', () => {
  setAccount('Checking', 'checking', 500)
  // Other column names are all that marks this as another bank's file. It would be called Checking
  // as well, and gets a 2 because that name is taken.
  const other = (month: string) => table([wages(month)], 'Posted,Details,Amount')
  deepEqual(bring('download.csv', table([...shops('06'), wages('06')])), ['Checking', 4])
  deepEqual(bring('export.csv', other('06')), ['Checking 2', 1])
  deepEqual(bring('export.csv', other('07')), ['Checking 2', 1])
})

test('an account that began with purchases alone is no card once wages come', () => {
  const file = (rows: readonly string[]) => `Card number,XXXX-XXXX-XXXX-4421,\n${table(rows)}`
  bring('week.csv', file(shops('06')))
  // The card number names the account both times, so one account holds both files. Wages
  // contradict a card but do not prove another kind, hence unknown.
  equal(listAccounts()[0].kind, 'credit')
  deepEqual(bring('week.csv', file([wages('06')])), ['Account ····4421', 1])
  equal(listAccounts()[0].kind, 'unknown')
})

test('cards whose last four digits are the same have an account each', () => {
  const files = {
    above: (card: string, month: string) => `Card number,${card},\n${table(shops(month))}`,
    column: (card: string, month: string) =>
      table(
        shops(month).map((row) => `${row},${card}`),
        `${columns},Card number`,
      ),
  }
  // Only the first six digits differ. Both cards have the same shops on the same days, so if they
  // were taken for one, the second file would bring no new rows instead of 3.
  const cards = ['530112XXXXXX1234', '444455XXXXXX1234']
  for (const write of Object.values(files)) {
    emptyLedger()
    for (const month of ['06', '07'])
      for (const card of cards) equal(bring('card.csv', write(card, month))[1], 3)
    equal(accountNames().length, 2)
  }
})

test('the running balance tells accounts apart whose files have one name', () => {
  // Carries on from one file to the next, so the files must be written in the order of their days.
  // Checking goes from 2104.35 by -900 and -50.50 to 1153.85, and its next file starts from there.
  let held = { checking: 2104.35, savings: 880.12 }
  const file = (account: keyof typeof held, ...rows: [day: string, name: string, amount: number][]) =>
    table(
      rows.map(([day, name, amount]) => {
        held = { ...held, [account]: held[account] + amount }
        return `2026-${day},${name},${amount.toFixed(2)},${held[account].toFixed(2)}`
      }),
      `${columns},Balance`,
    )
  const add = (text: string) => bring('stmt.csv', text)
  deepEqual(add(file('checking', ['06-01', 'RENT', -900], ['06-12', 'SAVED', -50.5])), ['Checking', 2])
  deepEqual(add(file('savings', ['06-12', 'INTEREST', 1.1])), ['Checking 2', 1])
  // The same fee is charged to both accounts a day apart. The balance before it tells them apart:
  // 876.22 + 5 is the 881.22 where savings ended, and 1148.85 + 5 the 1153.85 of checking.
  deepEqual(add(file('savings', ['07-12', 'CARD FEE', -5])), ['Checking 2', 1])
  deepEqual(add(file('checking', ['07-13', 'CARD FEE', -5])), ['Checking', 1])
  // Whatever the file is called.
  deepEqual(bring('Anna.csv', file('savings', ['08-12', 'INTEREST', 1.2])), ['Checking 2', 1])
})

test('a purchase that two files of a card share comes in once, though only one of them tells its signs', () => {
  // The payment with a minus shows that this card writes purchases as positive. A later file with
  // one purchase shows nothing; read by itself it would be income, and not match the row already
  // held.
  const card = (...rows: string[]) => table(rows.map((row) => `2026-06-${row}`))
  const first = card(
    '02,SAFEWAY,20.10',
    '03,SHELL,31.00',
    '06,AUTOPAY PAYMENT - THANK YOU,-80.00',
    '07,ZORBA,9.50',
  )
  deepEqual(bring('export.csv', first), ['Credit card', 4])
  // An account of the same bank, which writes what it pays with a minus.
  bring('export.csv', table([wages('06'), '2026-06-02,RENT,-900.00', '2026-06-05,POWER,-61.00']))
  deepEqual(bring('export.csv', card('07,ZORBA,9.50')), ['Credit card', 0])
  // One of the two equal rows is the one known; the other is a second purchase.
  deepEqual(bring('export.csv', card('07,ZORBA,9.50', '07,ZORBA,9.50')), ['Credit card', 1])
})

test('where one bank calls all files the same, what is spent and what is saved lie apart', () => {
  // Both files have one name, the same columns and positive amounts. What is left to tell them
  // apart is the words: a transfer and interest are money coming in, the shops are money spent.
  const saved = (month: string) =>
    table([`2026-${month}-03,Transfer from checking,150.00`, `2026-${month}-28,INTEREST PAID,1.12`])
  const card = (month: string) =>
    table(
      ['SAFEWAY,41.10', 'SHELL,30.00', 'STARBUCKS,5.25', 'TARGET,18.00'].map(
        (row, at) => `2026-${month}-0${at + 4},${row}`,
      ),
    )
  for (const month of ['06', '07']) {
    deepEqual(bring('export.csv', saved(month)), ['Checking', 2])
    deepEqual(bring('export.csv', card(month)), ['Credit card', 4])
  }
})

test('a column "Account" that names shops gives the payees, not an account each', () => {
  // Each row has a different text under Account. Taken at its word, the column would give four
  // accounts with one row each.
  const rows = ['SAFEWAY', 'SHELL', 'STARBUCKS', 'TARGET'].map(
    (shop, at) => `2026-06-0${at + 1},Card,${shop},-${at + 5}.10`,
  )
  const { accounts, preview } = analyzeCsv(table(rows, 'Date,Type,Account,Amount'), 'export.csv')
  deepEqual(
    [accounts.length, preview.map(({ merchant }) => merchant)],
    [1, ['SAFEWAY', 'SHELL', 'STARBUCKS', 'TARGET']],
  )
})
