/*
 * Imports several files one after another and checks which account each is given and how many of
 * its rows are new. The preview proposes an account from the file name, the rows and what the
 * ledger already holds, and the import then writes under that name, as long as the person types no
 * other. The order of the files is part of each test, since every import changes what the next
 * preview can recognise. Two mistakes are guarded against: counting rows twice, and merging two
 * accounts that merely look alike.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

/** Imports a file as the window does, and gives its account and how many rows were new. */
function bring(name: string, rows: readonly string[], typed?: string) {
  const text = ['Date,Description,Amount', ...rows].join('\n')
  const { account } = analyzeCsv(text, name)
  // A typed name differs from the offered one, which tells the import that the person decided.
  // Without one, both are the same.
  return [account, importCsv(name, text, typed ?? account, { offeredAccount: account }).inserted]
}

/**
 * The digit is put behind a 1, so day 3 of month 07 gives "2026-07-13,CAFE 3,-3.00". The numbers
 * have to be single digits.
 */
const days = (month: string, ...numbers: number[]) =>
  numbers.map((day) => `2026-${month}-1${day},CAFE ${day},-${day}.00`)

test('a file for months that went to two accounts brings none of them again', () => {
  deepEqual(bring('card.csv', days('07', 1, 2, 3)), ['card', 3])
  deepEqual(bring('card.csv', days('08', 1, 2), 'Blue card'), ['card', 2])
  const quarter = [...days('07', 1, 2, 3), ...days('08', 1, 2), ...days('09', 1)]
  // Five of the six rows are held, three in "card" and two in "Blue card". Looking in the offered
  // account alone would bring the two of August a second time.
  deepEqual(bring('quarter.csv', quarter), ['card', 1])
  // Unless the person says where they belong.
  deepEqual(bring('quarter.csv', quarter, 'Red card'), ['card', 6])
})

test('two accounts that pay the same fees keep them all, though their files tell no number', () => {
  // Three fees are the same for both accounts, down to day and amount, and the own rows come after
  // them.
  const month = (...own: string[]) => [
    ...['2026-07-01,MONTHLY FEE,-5.00', '2026-07-01,CARD FEE,-2.00', '2026-07-28,TEXT MESSAGES,-1.00'],
    ...own.map((row) => `2026-07-${row},-9.00`),
  ]
  const everyday = month('02,CAFE', '09,METRO', '15,BAKERY', '23,CINEMA')
  deepEqual(bring('one.csv', everyday), ['one', 7])
  // All five rows are new, although the three fees already stand in the other account. Taking them
  // for duplicates would leave this one short.
  deepEqual(bring('two.csv', month('11,INTEREST', '20,GYM')), ['two', 5])
  // The rows lead back to the account "two" in spite of the new file name, and there everything is
  // known.
  deepEqual(bring('two again.csv', month('11,INTEREST', '20,GYM')), ['two', 0])
  deepEqual(bring('one again.csv', everyday), ['one', 0])
})

test('an account that has the other half of a move is another one, however few days tell', () => {
  const checking = (month: string) => [
    `2026-${month}-02,RENT,-900.00`,
    `2026-${month}-16,Online Banking transfer to SAV 8821,-400.00`,
  ]
  const savings = (month: string) => [`2026-${month}-17,Online Banking transfer from CHK 3316,400.00`]
  equal(bring('stmt.csv', checking('07'))[0], 'Checking')
  // The 400.00 that arrives here on the 17th left the first account on the 16th. Both halves
  // cannot belong to one account, so a second one is opened. In August each file finds its own
  // again.
  equal(bring('stmt (1).csv', savings('07'))[0], 'Checking 2')
  equal(bring('stmt (2).csv', checking('08'))[0], 'Checking')
  equal(bring('stmt (3).csv', savings('08'))[0], 'Checking 2')
})

test('where one bank calls all files the same, moves, thanks and columns without names tell the accounts', () => {
  // Gives one half of a move; the amount carries the sign, so "to" goes with a negative one and
  // "from" with a positive one.
  const move = (month: string, to: string, amount: number) =>
    `2026-${month}-16,Transfer ${to} xx4021 app,${amount}.00`
  const everyday = ['2026-07-02,RENT,-900.00', move('07', 'to', -400)]
  const card = ['2026-08-03,CAFE,-9.00', '2026-08-24,Payment Received Thank You,9.00']
  equal(bring('CSVData.csv', everyday)[0], 'Checking')
  equal(bring('CSVData.csv', [move('07', 'from', 400), '2026-07-31,BONUS INTEREST,3.00'])[0], 'Checking 2')
  // Begins anew, so that the thanks for a payment have to tell the card without a matching half in
  // the ledger.
  emptyLedger()
  equal(bring('CSVData.csv', [move('07', 'from', 300), '2026-07-20,WATER,-90.00'])[0], 'Checking')
  equal(bring('CSVData.csv', card)[0], 'Credit card')

  emptyLedger()
  // Like bring, but the file has no header line, so the columns can be known only by what is in
  // them.
  const bare = (name: string, rows: readonly string[]) => {
    const { account } = analyzeCsv(rows.join('\n'), name)
    return [account, importCsv(name, rows.join('\n'), account, { offeredAccount: account }).inserted]
  }
  // The files of July end with an empty cell and a masked number, those of August with the empty
  // cell alone. The same name and the same cafes do not make them one account.
  const rows = (month: string, end = '') =>
    [1, 2, 3].map((day) => `2026-${month}-0${day},CAFE ${day},${day}.00,${end}`)
  deepEqual(bare('bank.csv', rows('07', ',4500********1234')), ['bank', 3])
  deepEqual(bare('bank.csv', rows('08')), ['bank 2', 3])
})

test('rows count once, though only the longer file shows which column names them', () => {
  const header = 'Date,Description,Sub-description,Amount'
  const shops = ['CAFE LUNA', 'HILL MARKET', 'CITY CINEMA', 'BOOK CORNER']
  // The description is the same for all shops and the sub-description tells them apart. With two
  // shops in a file there is too little to see that.
  const rows = shops.map((shop, at) => `2026-07-0${at + 1},Point of sale purchase,${shop},-${at + 5}.00`)
  const wages = '2026-07-01,Payroll dep.,ACME LTD,900.00'
  const bringTable = (name: string, lines: readonly string[]) => {
    const text = [header, wages, ...lines].join('\n')
    const { account } = analyzeCsv(text, name)
    return [account, importCsv(name, text, account, { offeredAccount: account }).inserted]
  }
  // Tried in both orders: the longer file after the shorter adds the two missing shops, and the
  // shorter after the longer adds none. What makes two rows equal must therefore not hang on which
  // column gave the name.
  for (const [first, second, added] of [
    [rows.slice(0, 2), rows, 2],
    [rows, rows.slice(0, 2), 0],
  ] as const) {
    emptyLedger()
    // One more than the shops, for the row with the wages.
    deepEqual(bringTable('first.csv', first), ['first', first.length + 1])
    deepEqual(bringTable('second.csv', second), ['first', added])
  }
})

test('rows that one file leaves without an account and another gives one count once', () => {
  deepEqual(bring('activity.csv', days('07', 1, 2, 3)), ['Checking', 3])
  const named = [...days('07', 1, 2, 3), ...days('08', 1)].map((row) => `${row},Sam's card`)
  const text = ['Date,Description,Amount,Account', ...named].join('\n')
  const { account } = analyzeCsv(text, 'activity.xlsx')
  const { inserted, duplicates, heldIn } = importCsv('activity.xlsx', text, account, {
    offeredAccount: account,
  })
  // The three rows of July are found in Checking, though the new file puts them under another
  // name, and the result says where they are held. The row of August is the new one.
  deepEqual([inserted, duplicates, heldIn], [1, 3, ['Checking']])
})

test('nobody gets wages on a card: where one bank calls all files the same, it is another account', () => {
  const checking = (month: string) => [
    `2026-${month}-15,ACME PAYROLL,2400.00`,
    `2026-${month}-16,RENT,-900.00`,
  ]
  const card = (month: string) => [
    `2026-${month}-03,AUTOMATIC PAYMENT - THANK YOU,200.00`,
    `2026-${month}-04,CAFE,-9.00`,
  ]
  equal(bring('download.csv', checking('07'))[0], 'Checking')
  // Thanks for a payment are the mark of a card, while the ledger so far has an account that
  // receives wages. In the next month both kinds return to their own account.
  equal(bring('download (1).csv', card('07'))[0], 'Credit card')
  equal(bring('download (2).csv', checking('08'))[0], 'Checking')
  equal(bring('download (3).csv', card('08'))[0], 'Credit card')
})

test('two people whose bank calls all files the same are told apart by their bills', () => {
  // Rent, days and wording agree for both people, while wages, power and shop differ: 2400 and 51
  // against 1900 and 73.
  const month = (of: string, wages: number, power: number, shop: string) => [
    `2026-${of}-01,RENT,-600.00`,
    `2026-${of}-05,POWER,-${power}.00`,
    `2026-${of}-12,${shop},-${of}.00`,
    `2026-${of}-28,ACME PAYROLL,${wages}.00`,
  ]
  for (const each of ['06', '07', '08', '09']) {
    // All four rows must be new every month, the shared rent included, which would be lost if the
    // files fell into one account.
    deepEqual(bring('statement.csv', month(each, 2400, 51, 'CAFE')), ['Checking', 4])
    deepEqual(bring('statement (1).csv', month(each, 1900, 73, 'BAKERY')), ['Checking 2', 4])
  }
})

test('the file of a quiet account can begin with the one row with which the last one ended', () => {
  const saved = (month: string, interest: string) => [
    `2026-${month}-02,SAVED,150.00`,
    `2026-${month}-28,INTEREST,${interest}`,
  ]
  deepEqual(bring('june.csv', saved('06', '1.20')), ['Checking', 2])
  // The first row is the interest of June, already held, so two of three are new. The monthly
  // saving that follows fits the same account.
  deepEqual(bring('export.csv', [saved('06', '1.20')[1], ...saved('07', '1.25')]), ['Checking', 2])
  // All accounts of a bank can pay one fee on that day.
  const everyday = ['2026-07-28,INTEREST,1.25', '2026-07-30,CAFE,-4.00', '2026-08-03,GYM,-30.00']
  // Here too one row is held already, the interest of 28 July, but nothing else fits, so the file
  // gets an account of its own with all three rows.
  deepEqual(bring('other.csv', everyday), ['other', 3])
})

test('an account keeps its name in the ledger when the bank gives it another one', () => {
  const named = (account: string, rows: readonly string[]) => {
    const text = ['Date,Description,Amount,Account', ...rows.map((row) => `${row},${account}`)].join('\n')
    const { account: offeredAccount, accounts, newRows } = analyzeCsv(text, 'all.csv')
    // Also holds the preview to its word: the number of new rows it announces is the number that
    // the import writes.
    equal(importCsv('all.csv', text, offeredAccount, { offeredAccount }).inserted, newRows)
    return [...accounts, newRows]
  }
  deepEqual(named('Checking', days('07', 1, 2, 3)), ['Checking', 3])
  deepEqual(named('Bills', [...days('07', 1, 2, 3), ...days('08', 1)]), ['Checking', 1])
  // No row of September is in the ledger, so the rows cannot lead to Checking. The name "Bills"
  // must have been remembered from the import before.
  deepEqual(named('Bills', days('09', 1)), ['Checking', 1])
})

test('numbers that a spreadsheet has cut short name no account', () => {
  const rows = days('07', 1, 2).map((row, at) => `${row},${['3.34456E+11', '4421'][at]}`)
  const { accounts, notes } = analyzeCsv(
    ['Date,Description,Amount,Account number', ...rows].join('\n'),
    'all.csv',
  )
  // A number in the form 3.34456E+11 has lost its last digits and could stand for many accounts.
  // Its row goes to the default name, and a note tells the person why; the whole number 4421 is
  // used as it is.
  deepEqual(accounts, ['4421', 'Checking'])
  deepEqual(notes?.slice(0, 1), ['accountsCutShort|{"number":"3.34456E+11"}'])
})

test('a file of another bank whose number ends alike is none of what bank sync holds', () => {
  const fares = [1, 2, 3, 4, 5, 6].map((day) => `2026-07-0${day},METRO,-2.90`)
  // Ten rows as sync would leave them, each with a reference of its own taken from its place in
  // the list.
  for (const [at, row] of [...fares, ...days('07', 1, 2, 3, 4)].entries()) {
    const [date, name, amount] = row.split(',')
    addRow({
      source: 'plaid',
      account: 'Harbor ····1234',
      date,
      name,
      amount: Number(amount),
      source_ref: `${at}`,
    })
  }
  const other = [...fares, ...days('07', 5, 6, 7, 8)]
  // Six of ten rows agree and the last digits as well, yet the other four are unknown to the
  // synced account. The file must stay apart and bring all ten.
  deepEqual(bring('Summit 1234.csv', other), ['Summit 1234', 10])
  deepEqual(bring('Harbor 1234.csv', [...fares, ...days('07', 1, 2, 3, 4)]), ['Harbor ····1234', 0])
})

test('who imports rows again that they have hidden is told so', () => {
  bring('card.csv', days('07', 1, 2, 3))
  ledgerDb().exec("UPDATE transactions SET is_deleted = 1 WHERE name <> 'CAFE 1'")
  const text = ['Date,Description,Amount', ...days('07', 1, 2, 3)].join('\n')
  const { newRows, hiddenRows } = analyzeCsv(text, 'card.csv')
  // Hidden rows still count as held and do not come back as new. The two that were hidden are
  // counted apart, so the person can learn why nothing appears.
  deepEqual([newRows, hiddenRows], [0, 2])
})
