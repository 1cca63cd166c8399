import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

/** Imports a file as the window does, and gives its account and how many rows were new. */
function bring(name: string, rows: readonly string[], typed?: string) {
  const text = ['Date,Description,Amount', ...rows].join('\n')
  const { account } = analyzeCsv(text, name)
  return [account, importCsv(name, text, typed ?? account, { offeredAccount: account }).inserted]
}

const days = (month: string, ...numbers: number[]) =>
  numbers.map((day) => `2026-${month}-1${day},CAFE ${day},-${day}.00`)

test('a file for months that went to two accounts brings none of them again', () => {
  deepEqual(bring('card.csv', days('07', 1, 2, 3)), ['card', 3])
  deepEqual(bring('card.csv', days('08', 1, 2), 'Blue card'), ['card', 2])
  const quarter = [...days('07', 1, 2, 3), ...days('08', 1, 2), ...days('09', 1)]
  deepEqual(bring('quarter.csv', quarter), ['card', 1])
  // Unless the person says where they belong.
  deepEqual(bring('quarter.csv', quarter, 'Red card'), ['card', 6])
})

test('two accounts that pay the same fees keep them all, though their files tell no number', () => {
  const month = (...own: string[]) => [
    ...['2026-07-01,MONTHLY FEE,-5.00', '2026-07-01,CARD FEE,-2.00', '2026-07-28,TEXT MESSAGES,-1.00'],
    ...own.map((row) => `2026-07-${row},-9.00`),
  ]
  const everyday = month('02,CAFE', '09,METRO', '15,BAKERY', '23,CINEMA')
  deepEqual(bring('one.csv', everyday), ['one', 7])
  deepEqual(bring('two.csv', month('11,INTEREST', '20,GYM')), ['two', 5])
  deepEqual(bring('two again.csv', month('11,INTEREST', '20,GYM')), ['two', 0])
  deepEqual(bring('one again.csv', everyday), ['one', 0])
})

test('an account that has the other half of a move is another one, however few days tell', () => {
  const checking = (month: string) => [
    `2026-${month}-02,RENT,-900.00`,
    `2026-${month}-16,Online Banking transfer to SAV 8821,-400.00`,
  ]
  const savings = (month: string) => [`2026-${month}-17,Online Banking transfer from CHK 3316,400.00`]
  equal(bring('stmt.csv', checking('07'))[0], 'stmt')
  equal(bring('stmt (1).csv', savings('07'))[0], 'stmt 2')
  equal(bring('stmt (2).csv', checking('08'))[0], 'stmt')
  equal(bring('stmt (3).csv', savings('08'))[0], 'stmt 2')
})

test('where one bank calls all files the same, moves, thanks and columns without names tell the accounts', () => {
  const move = (month: string, to: string, amount: number) =>
    `2026-${month}-16,Transfer ${to} xx4021 app,${amount}.00`
  const everyday = ['2026-07-02,RENT,-900.00', move('07', 'to', -400)]
  const card = ['2026-08-03,CAFE,-9.00', '2026-08-24,Payment Received Thank You,9.00']
  equal(bring('CSVData.csv', everyday)[0], 'CSVData')
  equal(bring('CSVData.csv', [move('07', 'from', 400), '2026-07-31,BONUS INTEREST,3.00'])[0], 'CSVData 2')
  emptyLedger()
  equal(bring('CSVData.csv', [move('07', 'from', 300), '2026-07-20,WATER,-90.00'])[0], 'CSVData')
  equal(bring('CSVData.csv', card)[0], 'CSVData 2')

  emptyLedger()
  const bare = (name: string, rows: readonly string[]) => {
    const { account } = analyzeCsv(rows.join('\n'), name)
    return [account, importCsv(name, rows.join('\n'), account, { offeredAccount: account }).inserted]
  }
  const rows = (month: string, end = '') =>
    [1, 2, 3].map((day) => `2026-${month}-0${day},CAFE ${day},${day}.00,${end}`)
  deepEqual(bare('bank.csv', rows('07', ',4500********1234')), ['bank', 3])
  deepEqual(bare('bank.csv', rows('08')), ['bank 2', 3])
})

test('rows count once, though only the longer file shows which column names them', () => {
  const header = 'Date,Description,Sub-description,Amount'
  const shops = ['CAFE LUNA', 'HILL MARKET', 'CITY CINEMA', 'BOOK CORNER']
  const rows = shops.map((shop, at) => `2026-07-0${at + 1},Point of sale purchase,${shop},-${at + 5}.00`)
  const wages = '2026-07-01,Payroll dep.,ACME LTD,900.00'
  const bringTable = (name: string, lines: readonly string[]) => {
    const text = [header, wages, ...lines].join('\n')
    const { account } = analyzeCsv(text, name)
    return [account, importCsv(name, text, account, { offeredAccount: account }).inserted]
  }
  for (const [first, second, added] of [
    [rows.slice(0, 2), rows, 2],
    [rows, rows.slice(0, 2), 0],
  ] as const) {
    emptyLedger()
    deepEqual(bringTable('first.csv', first), ['first', first.length + 1])
    deepEqual(bringTable('second.csv', second), ['first', added])
  }
})

test('rows that one file leaves without an account and another gives one count once', () => {
  deepEqual(bring('activity.csv', days('07', 1, 2, 3)), ['activity', 3])
  const named = [...days('07', 1, 2, 3), ...days('08', 1)].map((row) => `${row},Sam's card`)
  const text = ['Date,Description,Amount,Account', ...named].join('\n')
  const { account } = analyzeCsv(text, 'activity.xlsx')
  const { inserted, duplicates, heldIn } = importCsv('activity.xlsx', text, account, {
    offeredAccount: account,
  })
  deepEqual([inserted, duplicates, heldIn], [1, 3, ['activity']])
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
  equal(bring('download.csv', checking('07'))[0], 'download')
  equal(bring('download (1).csv', card('07'))[0], 'download 2')
  equal(bring('download (2).csv', checking('08'))[0], 'download')
  equal(bring('download (3).csv', card('08'))[0], 'download 2')
})
