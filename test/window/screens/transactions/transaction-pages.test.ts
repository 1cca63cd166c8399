/*
 * Checks the reading of transactions in chunks, against a made-up source that repeats a row, and
 * the merging of a fresh list with the one before it.
 */
import { deepEqual, equal, notEqual } from 'node:assert/strict'
import { test } from 'node:test'
import type { TransactionPage } from '../../../../src/budget/ledger/transaction-list.ts'
import type { TransactionRecord } from '../../../../src/budget/ledger/transaction-row.ts'
import {
  fetchTransactionPages,
  keepUnchangedRows,
} from '../../../../src/window/screens/transactions/transaction-pages.ts'

const rowOf = (id: number, display = 'Larkspur Market') => ({ id, display }) as TransactionRecord
const idsFrom = (first: number, count: number) => Array.from({ length: count }, (_, index) => first + index)

test('rows are read 5,000 at a time, up to the limit or the last row, and none twice', async () => {
  // The limit decides the size asked for, not the total: with 5,200 rows and a limit of 10,000 the
  // second read still asks for 5,000. With 300 rows the first read has them all, so no second one
  // follows.
  for (const [limit, total, reads] of [
    [500, 12_000, [[0, 500]]],
    [
      5500,
      12_000,
      [
        [0, 5000],
        [5000, 500],
      ],
    ],
    [
      10_000,
      5200,
      [
        [0, 5000],
        [5000, 5000],
      ],
    ],
    [20_000, 300, [[0, 5000]]],
  ] as const) {
    const asked: [number, number][] = []
    const page = await fetchTransactionPages({ account: 'Card' }, limit, async (filter) => {
      const [offset, count] = [filter.offset!, filter.limit!]
      asked.push([offset, count])
      // A row was added meanwhile: the last one of the chunk before comes again.
      const ids = idsFrom(offset === 0 ? 0 : offset - 1, Math.min(count, total - offset))
      // The offset is passed back as the sum, so the check below can tell that the sum was taken
      // from the last read.
      return { transactions: ids.map((id) => rowOf(id)), total, sumOut: offset } as TransactionPage
    })
    deepEqual(asked, reads)
    equal(new Set(page.rows.map(({ id }) => id)).size, page.rows.length)
    deepEqual([page.total, page.sumOut], [total, reads.at(-1)![0]])
  }
})

test('rows that did not change stay the same objects, wherever they are listed now', () => {
  const before = { rows: [rowOf(1), rowOf(2), rowOf(3)], total: 3, sumOut: 9, sumIn: 0 }
  const after = keepUnchangedRows(before, {
    rows: [rowOf(2), rowOf(3, 'Renamed')],
    total: 2,
    sumOut: 6,
    sumIn: 0,
  })
  // Compared by identity: row 2 has moved from second to first place and is still the same object,
  // while the renamed row 3 is a new one.
  equal(after.rows[0], before.rows[1])
  notEqual(after.rows[1], before.rows[2])
  deepEqual([after.rows[1].display, after.total], ['Renamed', 2])
})
