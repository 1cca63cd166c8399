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

test('rows that one file leaves without an account and another gives one count once', () => {
  deepEqual(bring('activity.csv', days('07', 1, 2, 3)), ['activity', 3])
  const named = [...days('07', 1, 2, 3), ...days('08', 1)].map((row) => `${row},Sam's card`)
  const text = ['Date,Description,Amount,Account', ...named].join('\n')
  const { account } = analyzeCsv(text, 'activity.xlsx')
  const { inserted, duplicates } = importCsv('activity.xlsx', text, account, { offeredAccount: account })
  deepEqual([inserted, duplicates], [1, 3])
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
