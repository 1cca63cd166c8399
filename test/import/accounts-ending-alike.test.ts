import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import { setSetting } from '../../src/budget/ledger/settings.ts'
import { separateJoinedAccounts } from '../../src/import/joined-accounts.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { readBankFile } from '../../src/import/readers/bank-file.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

type Row = readonly [day: string, name: string, amount: string]
type Account = readonly [number: string, rows: readonly Row[]]

/** A month of an account: what all accounts of the bank pay, and one purchase at a shop of its own. */
const month = (of: string, shop: string): Row[] => [
  [`2026-${of}-01`, 'MONTHLY FEE', '-5.00'],
  [`2026-${of}-01`, 'CARD FEE', '-2.50'],
  [`2026-${of}-09`, shop, '-9.00'],
  [`2026-${of}-28`, 'TEXT MESSAGES', '-1.00'],
]

const compact = (day: string) => day.replaceAll('-', '')
const table = (rows: readonly Row[], end = '') => rows.map((row) => row.join() + end)

/** The ways in which a file tells the number of each account. The first ones can have only one. */
const formats: Record<string, (...accounts: Account[]) => string> = {
  'above the table': ([number, rows]) =>
    [`Account number: ${number},,`, 'Date,Description,Amount', ...table(rows)].join('\n'),
  'before each row': (...accounts) =>
    accounts.flatMap(([number, rows]) => rows.map((row) => `${number},${row}`)).join('\n'),
  'in a column': (...accounts) =>
    [
      'Date,Description,Amount,Account number',
      ...accounts.flatMap(([number, rows]) => table(rows, `,${number}`)),
    ].join('\n'),
  QIF: (...accounts) =>
    accounts
      .flatMap(([number, rows]) => [
        `!Account\nN${number}\n^\n!Type:Bank`,
        ...rows.map(([day, name, amount]) => `D${day}\nP${name}\nT${amount}\n^`),
      ])
      .join('\n'),
  MT940: (...accounts) =>
    accounts
      .flatMap(([number, rows]) => [
        `:20:1\n:25:${number}\n:60F:C260601USD0,`,
        ...rows.map(
          ([day, name, amount]) =>
            `:61:${compact(day).slice(2)}D${amount.slice(1).replace('.', ',')}NMSC\n:86:${name}`,
        ),
      ])
      .join('\n'),
  OFX: (...accounts) =>
    `<OFX>${accounts
      .map(([number, rows]) => {
        const entries = rows.map(
          ([day, name, amount]) =>
            `<STMTTRN><DTPOSTED>${compact(day)}<TRNAMT>${amount}<NAME>${name}</STMTTRN>`,
        )
        return `<STMTRS><CURDEF>USD<ACCTID>${number}<BANKTRANLIST>${entries.join('')}</BANKTRANLIST></STMTRS>`
      })
      .join('')}</OFX>`,
}

/** Imports a file as the window does. Gives how many of its rows were new, as the preview promised. */
async function bring(text: string, typed?: string): Promise<number> {
  const file = await readBankFile('file.txt', Buffer.from(text), (bytes) => Buffer.from(bytes).toString())
  const options = {
    ...('options' in file && file.options),
    ...('account' in file && { statedAccount: file.account }),
  }
  const { account, newRows } = analyzeCsv(file.text, file.name, options)
  const { inserted } = importCsv(file.name, file.text, typed ?? account, {
    ...options,
    offeredAccount: account,
  })
  if (typed === undefined) equal(newRows, inserted)
  return inserted
}

const accounts = () =>
  Object.fromEntries(
    ledgerDb().prepare('SELECT account, count(*) FROM transactions GROUP BY account').raw().all() as [
      string,
      number,
    ][],
  )

const [one, other] = ['HU42117730161111101800000000', 'HU74117730162222201600000000']

test('two accounts that end alike keep every row, whichever way they come in', async () => {
  for (const [first, write] of Object.entries(formats)) {
    for (const [second, writeNext] of Object.entries(formats)) {
      emptyLedger()
      const steps = [
        write([one, month('06', 'CAFE')]),
        write([other, month('06', 'GYM')]),
        // Each reaches back, and brings equal rows of a new month.
        writeNext([other, [...month('06', 'GYM'), ...month('07', 'GYM')]]),
        writeNext([one, [...month('06', 'CAFE'), ...month('07', 'CAFE')]]),
      ]
      const inserted = []
      for (const step of steps) inserted.push(await bring(step))
      deepEqual(inserted, [4, 4, 4, 4], `${first}, then ${second}`)
      deepEqual(Object.values(accounts()), [8, 8], `${first}, then ${second}`)
      if (second === 'above the table') continue
      const both = writeNext([one, month('08', 'CAFE')], [other, month('08', 'GYM')])
      equal(await bring(both), 8, `${first}, then ${second}`)
      deepEqual(Object.values(accounts()), [12, 12], `${first}, then ${second}`)
    }
  }
})

test('an account is called by as many digits as tell it from the others', async () => {
  for (const [numbers, names] of [
    [
      ['000123451234', '000987651234'],
      ['Account ····1234', 'Account ····87651234'],
    ],
    // Zeros tell nothing.
    [
      [one, other],
      ['Account ····101800000000', 'Account ····201600000000'],
    ],
    [
      ['2000145399/0800', '2000267403/0800'],
      ['Account ····0800', 'Account ····74030800'],
    ],
  ]) {
    emptyLedger()
    for (const [at, number] of numbers.entries())
      await bring(formats['above the table']([number, month('06', ['CAFE', 'GYM'][at])]))
    deepEqual(Object.keys(accounts()), names)
  }
})

test('two accounts that an earlier version joined come apart, and nothing that is there comes again', async () => {
  const joined = 'Account ····0000'
  // Of the equal rows of the second file it left out all.
  for (const [date, name, amount] of [...month('06', 'CAFE'), month('06', 'GYM')[2]]) {
    const fingerprint = `${date}|${name.toLowerCase()}|${amount}|${joined.toLowerCase()}`
    addRow({ date, name, amount: Number(amount), account: joined, fingerprint })
  }
  const file = { account: joined, currencies: { [joined]: 'USD' } }
  setSetting('import.accounts', JSON.stringify({ [`number ${one}`]: file, [`number ${other}`]: file }))
  separateJoinedAccounts()

  const { OFX: write } = formats
  equal(await bring(write([one, [...month('06', 'CAFE'), ...month('07', 'CAFE')]])), 4)
  equal(await bring(write([other, [...month('06', 'GYM'), ...month('07', 'GYM')]])), 4)
  separateJoinedAccounts()
  equal(await bring(write([one, month('08', 'CAFE')], [other, month('08', 'GYM')])), 8)
  deepEqual(accounts(), { [joined]: 13, 'Account ····201600000000': 8 })
})

test('two accounts that the person keeps under one name keep their equal rows', async () => {
  const write = formats['above the table']
  equal(await bring(write([one, month('06', 'CAFE')]), 'Home'), 4)
  equal(await bring(write([other, month('06', 'GYM')]), 'Home'), 4)
  equal(await bring(write([other, [...month('06', 'GYM'), ...month('07', 'GYM')]])), 4)
  equal(await bring(write([one, [...month('06', 'CAFE'), ...month('07', 'CAFE')]])), 4)
  deepEqual(accounts(), { Home: 16 })
})

test('an account goes on under the new number that its bank gives it', async () => {
  for (const format of ['above the table', 'in a column', 'OFX']) {
    emptyLedger()
    const write = formats[format]
    const june = [3, 4, 5, 6, 7].map((day): Row => [`2026-06-0${day}`, `CAFE ${day}`, `-${day}.00`])
    await bring(write(['4147120000004421', june]))
    equal(await bring(write(['4147120000009903', [...june, ...month('07', 'CAFE')]])), 4, format)
    equal(await bring(write(['4147120000009903', month('08', 'CAFE')])), 4, format)
    deepEqual(Object.values(accounts()), [13], format)
  }
})

test('two children who save the same have an account each', async () => {
  const saved = (...months: number[]) =>
    months.flatMap((of): Row[] => [
      [`2026-0${of}-02`, 'POCKET MONEY', '25.00'],
      [`2026-0${of}-28`, 'INTEREST', `0.${10 + of}`],
    ])
  for (const format of ['above the table', 'in a column']) {
    emptyLedger()
    const write = formats[format]
    for (const months of [[1, 2, 3, 4, 5], [5, 6], [7]]) {
      const steps = [one, other].map((number) => write([number, saved(...months)]))
      for (const step of steps) await bring(step)
    }
    deepEqual(Object.values(accounts()), [14, 14], format)
  }
})

test('where checking and savings have one number, their rows tell them apart', async () => {
  const { OFX: write } = formats
  for (const each of ['06', '07', '08']) {
    const saved: Row[] = [
      [`2026-${each}-01`, 'SAVED', '50.00'],
      [`2026-${each}-28`, 'INTEREST', '1.10'],
    ]
    equal(await bring(write(['12345678', month(each, 'CAFE')])), 4)
    equal(await bring(write(['12345678', saved])), 2)
  }
  deepEqual(accounts(), { 'Account ····5678': 12, 'Account ····12345678': 6 })
})
