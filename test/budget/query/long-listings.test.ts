/*
 * Checks what happens to a listing of 700 transactions when 500 are shown by default. The rows are
 * stored once, when the module loads, and both tests only read them. The first test takes a query
 * with a raised limit as its measure and compares the shortened and picked lists with it; the
 * second looks at the answer text.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { inLedgerTransaction } from '../../../src/budget/ledger/ledger-file.ts'
import { answerQueryWithClaims } from '../../../src/budget/query/answer.ts'
import { runLedgerQuery } from '../../../src/budget/query/run.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { storeRow } from '../figures/stored-rows.ts'
import { openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-30'
openFreshLedger()
const count = 700
inLedgerTransaction(() => {
  for (let row = 0; row < count; row++) {
    // Days run from 10 to 26, so they need no padding. The amounts go through 350 values and then
    // repeat: rows 0 and 350 both cost 1. With such ties, a list is only stable if equal rows are
    // ordered the same way whatever the limit.
    storeRow({
      date: `2026-0${4 + (row % 3)}-${10 + (row % 17)}`,
      name: `Shop ${(row * 7) % 40}`,
      // Some amounts come twice, also around the place where a list ends.
      amount: -1 - ((row * 11) % 350),
      type: 'expense',
      category: 'Groceries',
    })
  }
})

const list: Partial<Worksheet> = { metric: 'debit', groupBy: 'transaction', period: { kind: 'all' } }

test('a long list shows the first rows of its order, and its figures cover all of them', () => {
  for (const sort of ['amount', 'date', 'name'] as const) {
    for (const sortAsc of [undefined, true]) {
      const order = { ...list, sort, sortAsc }
      // A limit equal to the number of rows lifts the cut and gives the full order to compare
      // with.
      const all = runLedgerQuery(worksheetOf({ ...order, limit: count }))
      const shown = runLedgerQuery(worksheetOf(order))
      equal(all.rows.length, count)
      deepEqual(shown.rows, all.rows.slice(0, 500))
      equal(shown.total, all.total)
      // Four rows from index 498 straddle the cut at 500, so a pick has to work on the full list.
      const picked = runLedgerQuery(worksheetOf({ ...order, pick: { start: 498, count: 4 } }))
      deepEqual(picked.rows, all.rows.slice(498, 502))
    }
  }
})

test('a long list says where the other rows are', () => {
  const answer = answerQueryWithClaims(worksheetOf(list))
  equal(answer.error, undefined)
  match(answer.text!, /^700 debits/)
  // 700 rows less the 500 shown leave 200, told in a line of its own after the table.
  match(answer.tables!, /\|\n\n200 more are on the Transactions screen\.$/)
})
