/*
 * Puts texts of about 32,000 characters into each column in turn, and hands these imports to a
 * timing check beside one with plain words.
 */
import { ok } from 'node:assert/strict'
import { test } from 'node:test'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { keepsPace } from '../keeps-pace.ts'

openFreshLedger()

test('a cell that holds a book keeps nobody waiting, whatever its column and its characters', async () => {
  const importBook = ([piece, place]: [piece: string, place: number]) => {
    const book = `x${piece.repeat(32_000 / piece.length)}!`
    // Every third of the 40 rows has the book, 14 in all. The other 26 stay readable even where it
    // spoils the date or amount.
    const rows = Array.from({ length: 40 }, (_, row) => {
      const cells = ['2026-01-05', `Shop ${row}`, `-${row}.50`, 'Food', 'Main']
      return (row % 3 === 0 ? cells.with(place, `"${book}"`) : cells).join()
    })
    const text = `Date,Description,Amount,Category,Account\n${rows.join('\n')}`
    emptyLedger()
    ok(analyzeCsv(text, 'Main').usableRows > 0)
    // In the last column the book is an account name, which must be cut.
    ok(importCsv('book.csv', text, 'Main').accounts.every((name) => name.length <= 300))
  }
  const books = ['#', 'a', '1', '-', '. ', ' ', 'ä:', `${'X'.repeat(400)}a `].flatMap((piece) =>
    [0, 1, 2, 3, 4].map((place): [string, number] => [piece, place]),
  )
  // A pattern that tries each letter anew takes minutes.
  await keepsPace(importBook, ['Once upon a time ', 1], books)
})
