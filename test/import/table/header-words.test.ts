import { deepEqual, equal, ok } from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { test } from 'node:test'
import { mapColumns } from '../../../src/import/table/column-mapping.ts'
import { normalizeHeader } from '../../../src/import/table/fold-text.ts'
import { headerFieldIndex, scoreHeader } from '../../../src/import/table/header-scores.ts'
import { headerWordGroups } from '../../../src/import/table/header-words.ts'
import {
  newerDateAmountWords,
  newerDebitCreditHeaders,
  newerRegionalHeaderWords,
} from '../../../src/import/table/older-reading.ts'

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
  test(`the columns of a ${name}`, () => {
    const marked = header
      .split(' | ')
      .map((cell) => new RegExp(`^(?:(${fields.join('|')}):)?(.*)$`).exec(cell)!)
    const headers = marked.map(([, , text]) => text)
    const cells = row.split(/ \|(?: |$)/)
    equal(cells.length, headers.length)
    const { mapping } = mapColumns(headers, {}, [headers, cells])
    deepEqual(
      fields.map((field) => [field, headers[mapping[field]]]),
      fields.map((field) => [field, marked.find(([, wanted]) => wanted === field)?.[2]]),
    )
  })
}

test('no header word fits another field as well as its own', () => {
  const lists = headerWordGroups.flat()
  for (const { field, words } of lists) {
    for (const word of words) {
      const others = lists.filter((list) => list.field !== field && !list.words.includes(word))
      const better = others.find((other) => scoreHeader(word, other.field) >= scoreHeader(word, field))
      equal(better?.field, undefined, `${word} (${field})`)
    }
  }
})

test('the words that only the newer reading knows stand in the lists', () => {
  for (const word of [...newerDateAmountWords, ...newerRegionalHeaderWords, ...newerDebitCreditHeaders]) {
    ok(headerFieldIndex.has(normalizeHeader(word)), word)
  }
})
