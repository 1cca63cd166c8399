/*
 * Checks that columns are found by their headers, first for the banks listed in a text file and
 * then for the usual headers in the word files of every language. Both tests pass headers and a
 * sample row to mapColumns under several regions, since a file may come from a country other than
 * the ledger's. Between them, each word that only the newer reading knows must score for some
 * field. The region is shared state and is put back after each test.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { afterEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { wordFile, wordFilesIn } from '../../../src/budget/names/word-files.ts'
import { mapColumns } from '../../../src/import/table/column-mapping.ts'
import { scoreHeader } from '../../../src/import/table/header-scores.ts'
import {
  newerDateAmountWords,
  newerDebitCreditHeaders,
  newerRegionalHeaderWords,
} from '../../../src/import/table/older-reading.ts'

afterEach(() => setCurrentRegion('US'))

const fields = [
  ...(['date', 'description', 'merchant', 'amount', 'debit', 'credit', 'category', 'account'] as const),
  'status',
] as const

// For each bank a name, its header and a row. A header names the field that it must be found for: "date:Datum".
const banks = readFileSync(new URL('bank-headers.txt', import.meta.url), 'utf8')
  .trimEnd()
  .split('\n\n')

for (const bank of banks) {
  const [name, header, row] = bank.split('\n')
  test(`the columns of a ${name}, whatever the ledger's country`, () => {
    // "date:Datum" gives the field "date" and the header "Datum". A prefix that is no field stays
    // part of the header. The pattern matches any cell of a line, as its first group is optional.
    const marked = header
      .split(' | ')
      .map((cell) => new RegExp(`^(?:(${fields.join('|')}):)?(.*)$`).exec(cell)!)
    const headers = marked.map(([, , text]) => text)
    // The second alternative accepts a bar at the very end of the line, so "a | b |" yields a
    // third, empty cell.
    const cells = row.split(/ \|(?: |$)/)
    equal(cells.length, headers.length)
    for (const region of ['US', 'DE', 'SE', 'CZ', 'BR', 'JP']) {
      setCurrentRegion(region)
      const { mapping } = mapColumns(headers, {}, [headers, cells])
      // A field that was not found has a negative index, which reads as undefined, just like a
      // field that no header is marked for. So a column found without a mark fails as well.
      deepEqual(
        fields.map((field) => [field, headers[mapping[field]]]),
        fields.map((field) => [field, marked.find(([, wanted]) => wanted === field)?.[2]]),
        region,
      )
    }
  })
}

test('the words that only the newer reading knows are headers of money and days', () => {
  for (const word of [...newerDateAmountWords, ...newerRegionalHeaderWords, ...newerDebitCreditHeaders]) {
    const isKnown = (['date', 'amount', 'debit', 'credit', 'status'] as const).some(
      (field) => scoreHeader(word, field) > 0,
    )
    ok(isKnown, word)
  }
})

/**
 * The same purchase twice: once with separate columns for money out and in, once with a signed
 * amount. The balance has to stay last in both, as the test below cuts it off by its place.
 */
const tables = [
  {
    date: '02.03.2026',
    merchant: 'Shop',
    description: 'bread',
    debit: '4,20',
    credit: '',
    balance: '812,33',
  },
  { date: '02.03.2026', merchant: 'Shop', description: 'bread', amount: '-4,20', balance: '812,33' },
]
/**
 * The word files keep the headers for merchants under another key; the other fields use "h-" and
 * their own name.
 */
const linesOfFields: Record<string, string> = { merchant: 'h-payee' }

test('the usual headers of every language are found, in a ledger at home and abroad', () => {
  for (const file of wordFilesIn('bank-words')) {
    // Each line of a word file is read at three places, and each place is tried with both tables,
    // which makes six runs for a file.
    for (const [place, table] of [0, 1, 2].flatMap((each) => tables.map((table) => [each, table] as const))) {
      const columns = Object.keys(table)
      const headers = columns.map(
        (field) => wordFile(file).get(linesOfFields[field] ?? `h-${field}`)?.[place] ?? '',
      )
      // "Overseas" English has few words of its own.
      if (headers.includes('')) continue
      for (const region of ['US', 'DE']) {
        setCurrentRegion(region)
        const { mapping } = mapColumns(headers, {}, [headers, Object.values(table)])
        const found = (['date', 'merchant', 'description', 'amount', 'debit', 'credit'] as const).flatMap(
          (field) => (mapping[field] < 0 ? [] : `${field}: ${headers[mapping[field]]}`),
        )
        // The balance is dropped because it is not among the fields collected above. Both lists
        // are sorted before they are compared, since their orders differ.
        const wanted = columns.map((field, col) => `${field}: ${headers[col]}`).slice(0, -1)
        deepEqual(found.sort(), wanted.sort(), `${file} in ${region}`)
      }
    }
  }
})
