import { deepEqual, equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { rowMeaning } from '../../src/budget/names/row-meaning.ts'
import type { ImportRow } from '../../src/import/import-records.ts'
import { namePayees } from '../../src/import/payee.ts'
import { meaningOfRow } from '../../src/import/row-meanings.ts'

// Each line: country, account or card, amount, what the row is ("-" for a purchase or what no word tells), who was paid
// ("-" for nobody; a town may follow), and the statement line, whose columns " | " parts.
const folder = path.join(import.meta.dirname, 'bank-lines')
const lines = fs
  .readdirSync(folder)
  .flatMap((file) => fs.readFileSync(path.join(folder, file), 'utf8').trim().split('\n'))

const ways = new Set(['purchase', 'debit-order', 'payment', 'tax', 'loan'])

test('the line of a bank says what the row is and who was paid', () => {
  const wrong = lines.flatMap((line) => {
    const [country, kind, amount, meaning, payee, text] = line.split('\t')
    setCurrentRegion(country)
    const [name, ...texts] = text.split(' | ')
    const fields = { name, merchant: name, texts, rawType: '', rawCategory: '', rawGroup: '' }
    const row = { ...fields, amount: Number(amount) } as ImportRow
    const said = meaningOfRow(row, kind === 'card') ?? '-'
    namePayees([row])
    const isRight = (ways.has(said) ? '-' : said) === meaning
    const isNamed = payee === '-' || `${row.merchant} `.toLowerCase().startsWith(`${payee} `.toLowerCase())
    return isRight && isNamed ? [] : `${line}\n  gave ${said}, ${row.merchant}`
  })
  setCurrentRegion('US')
  deepEqual(wrong, [])
})

test('a phrase goes on in the next line of its cell', () => {
  setCurrentRegion('FR')
  equal(rowMeaning(['COTISATION\nOFFRE CARTE'], -7.5), 'fee')
  setCurrentRegion('US')
})
