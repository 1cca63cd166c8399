import { ok } from 'node:assert/strict'
import { test } from 'node:test'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importCsv } from '../../src/import/write.ts'
import { openFreshLedger } from '../budget/fresh-ledger.ts'
import { processorTime } from '../processor-time.ts'

openFreshLedger()

test('a cell that holds a book keeps nobody waiting, whatever its column and its characters', () => {
  const began = processorTime()
  for (const piece of ['#', 'a', '1', '-', '. ', ' ', 'ä:']) {
    const book = `x${piece.repeat(32_000 / piece.length)}!`
    for (let place = 0; place < 5; place++) {
      const rows = Array.from({ length: 40 }, (_, row) => {
        const cells = ['2026-01-05', `Shop ${row}`, `-${row}.50`, 'Food', 'Main']
        return (row % 3 === 0 ? cells.with(place, `"${book}"`) : cells).join()
      })
      const text = `Date,Description,Amount,Category,Account\n${rows.join('\n')}`
      ok(analyzeCsv(text, 'Main').usableRows > 0)
      ok(importCsv('book.csv', text, 'Main').accounts.every((name) => name.length <= 300))
    }
  }
  // A second or two is usual; one pattern that tries each letter anew takes minutes.
  ok(processorTime() - began < 20_000)
})
