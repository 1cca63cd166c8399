/*
 * Checks how the columns of a table are assigned to fields such as date, description, merchant and
 * money. Headers are scored first, and the values below them can then take a field away from a
 * column or decide between two candidates. What the person picked is passed in as fixed and stays
 * as it is. Further tests cover the older reading of headers, the program that wrote the file, and
 * mappings in which one column serves twice.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import test from 'node:test'
import { emptyMapping, mapColumns, mappingCollides } from '../../../src/import/table/column-mapping.ts'
import { scoreHeader } from '../../../src/import/table/header-scores.ts'
import { readOlder } from '../../../src/import/table/older-reading.ts'
import type { ColumnMapping } from '../../../src/import/table/table-records.ts'
import { tableOf } from './table-of.ts'

/** The fields that found a column, each with the header of it. */
function found(table: string, fixed: Partial<ColumnMapping> = {}): Record<string, string> {
  const rows = tableOf(table)
  const { mapping } = mapColumns(rows[0], fixed, rows)
  // A field without a column has -1 and is dropped, so a case also fails when a field turns up
  // that it does not list.
  const columns = Object.entries(mapping).filter(([, col]) => col >= 0)
  return Object.fromEntries(columns.map(([field, col]) => [field, rows[0][col]]))
}

test('headers find their fields', () => {
  for (const [headers, fields] of [
    ['Date | Payee | Amount', { date: 'Date', description: 'Payee', amount: 'Amount' }],
    ['Value date | Value', { date: 'Value date', amount: 'Value' }],
    ['Datum | Amount (in) | Amount (out)', { date: 'Datum', credit: 'Amount (in)', debit: 'Amount (out)' }],
    ['Avsändare | Belopp', { merchant: 'Avsändare', amount: 'Belopp' }],
    ['Päivämäärä | Määrä', { date: 'Päivämäärä', amount: 'Määrä' }],
    ['Transaction ID | Amount', { amount: 'Amount' }],
    ['Source fee amount | Source amount (after fees)', { amount: 'Source amount (after fees)' }],
    ['City/State | Appears on your statement as', { description: 'Appears on your statement as' }],
    ['In | Out', { credit: 'In', debit: 'Out' }],
    [
      'transaction_date | merchant_name | memo',
      { date: 'transaction_date', description: 'memo', merchant: 'merchant_name' },
    ],
    ['Date | Name | Description', { date: 'Date', merchant: 'Name', description: 'Description' }],
    ['Debit amount | Credit amount', { debit: 'Debit amount', credit: 'Credit amount' }],
    ['Sollbetrag | Habenbetrag', { debit: 'Sollbetrag', credit: 'Habenbetrag' }],
    ['Counterparty account | Account', { account: 'Account', merchant: 'Counterparty account' }],
    ['Buchungstag | Empf\ufffdnger', { date: 'Buchungstag', merchant: 'Empf\ufffdnger' }],
    ['Beguenstigter/Zahlungspflichtiger', { merchant: 'Beguenstigter/Zahlungspflichtiger' }],
  ] as const) {
    deepEqual(found(headers), fields, headers)
  }
})

test('what the person picked stays, also when it is no column', () => {
  // The first column is taken by the pick, so the date finds none, and the amount stays empty
  // although a header names it.
  deepEqual(found('Date | Text | Amount', { amount: -1, description: 0 }), { description: 'Date' })
})

test('values keep a column from fields that it cannot hold', () => {
  // The balance gives itself away by its run: -8.00 and a payment of 9.00 make 1.00. A description
  // loses its place when it says CARD in all three rows or is blank in two of three. A name that
  // stands in three of four rows keeps its place, because it still differs between rows.
  for (const [what, table, fields] of [
    [
      'an empty date column, and a reference headed as an amount',
      'Date | Booking date | Text | Value | Amount\n | 02.01.2024 | Shop | 0012345678901 | -1,50',
      { date: 'Booking date', description: 'Text', amount: 'Amount' },
    ],
    [
      'a balance that is headed as an amount',
      'Date | Text | Paid out | Paid in | Balance amount\n1.1.2024 | Shop | 1.50 | | -8.00\n2.1.2024 | Pay | | 9.00 | 1.00',
      { date: 'Date', description: 'Text', debit: 'Paid out', credit: 'Paid in' },
    ],
    [
      'a description that is the same throughout',
      'Date | Description | Details | Amount\n1.1.2024 | CARD | A | 1\n2.1.2024 | CARD | B | 2\n3.1.2024 | CARD | C | 3',
      { date: 'Date', description: 'Details', amount: 'Amount' },
    ],
    [
      'a description that most rows leave blank',
      'Date | Description | Details | Amount\n1.1.2024 | | A | 1\n2.1.2024 | | B | 2\n3.1.2024 | X | C | 3',
      { date: 'Date', description: 'Details', amount: 'Amount' },
    ],
    [
      'a group that only says which way the money went',
      'Fecha | Concepto | Importe | Grupo\n1.1.2024 | A | -1 | 0002 - Débitos\n2.1.2024 | B | 2 | 0001 - Créditos',
      { date: 'Fecha', description: 'Concepto', amount: 'Importe' },
    ],
    [
      'a name that comes again and again, beside a text that does not',
      'Date | Name | Memo | Amount\n1.1.2024 | Ann | tea | 1\n2.1.2024 | Ann | rent | 2\n3.1.2024 | Ann | film | 3\n4.1.2024 | Bob | x | 1',
      { date: 'Date', description: 'Name', amount: 'Amount' },
    ],
  ] as const) {
    deepEqual(found(table), fields, what)
  }
})

test('of two columns with one name, zeros give way to the money', () => {
  const rows = tableOf('Date | Amount | Amount\n1.1.2024 | 0.00 | 1.50')
  // The number of the column is checked and not its header, as both candidates are called Amount.
  equal(mapColumns(rows[0], {}, rows).mapping.amount, 2)
})

test('one text throughout is a description when there is no other', () => {
  const rows = '1.1.2024 | CARD | 1\n2.1.2024 | CARD | 2\n3.1.2024 | CARD | 3'
  // The sameness that costs a description its place above counts only against a rival, and this
  // table has no other text.
  equal(found(`Date | Description | Amount\n${rows}`).description, 'Description')
})

test('of a text cut short and the whole one, the whole one counts', () => {
  // In the first row the short text is the beginning of the long one, and in the second they are
  // equal, so the longer column loses nothing and says more.
  const rows = ['CARTE 02/07 LE F | CARTE 02/07 LE FOURNIL', 'CHEQUE 12 | CHEQUE 12']
  const table = rows.map((texts) => `1.7.2026 | ${texts} | -1`).join('\n')
  equal(
    found(`Date | Libellé | Détail de l'écriture | Montant\n${table}`).description,
    "Détail de l'écriture",
  )
})

test('a second description names the merchant', () => {
  const { description, merchant } = found(
    'Date | Description 1 | Description 2 | Amount\n1.1.2024 | CARD 1 | Shop | 1',
  )
  deepEqual([description, merchant], ['Description 1', 'Description 2'])
  // The cards among the accounts of a file leave it blank.
  const cards = ['CAFE', 'CINEMA', 'MARKET', 'TAILOR'].map((shop) => `1.1.2024 | ${shop} |  | 1`).join('\n')
  // The second text is blank in four of five rows and still names the merchant, whereas a first
  // description that is mostly blank gives way to another column.
  equal(
    found(`Date | Description 1 | Description 2 | Amount\n1.1.2024 | CARD 1 | Shop | 1\n${cards}`).merchant,
    'Description 2',
  )
  // Nor does the number of the payment, of which each row has its own.
  const numbered = ['CAFE', 'CINEMA', 'MARKET'].map((shop, at) => `1.1.2024 | ${shop} | No. 99${at} | 1`)
  equal(found(`Date | Text1 | Text2 | Amount\n${numbered.join('\n')}`).merchant, undefined)
})

test('the older reading knows fewer headers', () => {
  // The current reading has to know the header, or the zero from the older one would prove
  // nothing.
  ok(scoreHeader('Funds out', 'debit') > 0)
  equal(
    readOlder(() => scoreHeader('Funds out', 'debit')),
    0,
  )
  equal(
    readOlder(() => scoreHeader('Amount (out)', 'debit')),
    0,
  )
  // The score is compared exactly, so a change to the weights of headers has to be carried over to
  // this number.
  equal(scoreHeader('Amount (out)', 'debit'), 2900)
})

test('the columns tell which program wrote the file', () => {
  // The headers alone decide, without any rows. A table with none of the telling combinations
  // falls back to 'generic'.
  for (const [headers, format] of [
    ['Date | Merchant | Category | Source | Pending', 'orvel'],
    ['Date (UTC) | Description | Amount', 'mercury'],
    ['Account Mask | Parent Category | Type', 'copilot'],
    ['Date | Description | Amount', 'generic'],
  ]) {
    equal(mapColumns(tableOf(headers)[0], {}, tableOf(headers)).format, format)
  }
})

test('columns collide when one holds two of date, description and money', () => {
  // Without an amount the debit is the money, and it shares column 0 with the date. In the next
  // check an amount in column 2 takes over, so the debit no longer counts. In an empty mapping,
  // fields that lack a column must not be taken as sharing one.
  equal(mappingCollides({ ...emptyMapping(), date: 0, description: 1, debit: 0 }), true)
  equal(mappingCollides({ ...emptyMapping(), date: 0, description: 1, amount: 2, debit: 0 }), false)
  equal(mappingCollides(emptyMapping()), false)
})
