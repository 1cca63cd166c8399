/*
 * Checks the Markdown tables that resultTable draws below an answer. The rows are made by hand and
 * passed straight in, so the ledger is opened but holds no rows from these tests. Metric and
 * grouping choose the columns, and the metric also decides how a number is printed. Where one
 * sentence already says it, the table is an empty string.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import type { QueryResult } from '../../../src/budget/query/query-records.ts'
import { resultTable } from '../../../src/budget/query/tables.ts'
import type { Worksheet } from '../../../src/budget/query/worksheet.ts'
import { openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

process.env.ORVEL_TODAY = '2026-06-18'
openFreshLedger()

/**
 * Fills in the fields a test does not care about, so a row can be given by its label and a figure
 * or two.
 */
function table(query: Partial<Worksheet>, rows: Partial<QueryResult['rows'][number]>[], total = 0): string {
  const filled = rows.map((row) => ({ label: '', amount: 0, count: 1, ...row }))
  return resultTable({ query: worksheetOf(query), periodLabel: '', total, rows: filled, empty: false })
}

/**
 * A table starts with a blank line, which sets it off from the sentence above it.
 */
const lines = (...rows: string[]) => `\n\n${rows.join('\n')}`

test('a table has the columns of its kind, and a name cannot move them', () => {
  // An unchanged pipe would open another cell, and "](" would make a link. The pipe becomes a
  // slash, and a space breaks the link apart.
  const shops = [
    { label: 'A|B [x](http://y)', amount: 20 },
    { label: 'C', amount: 5 },
  ]
  equal(
    table({ groupBy: 'merchant' }, shops),
    lines('| Item | Amount |', '| --- | --- |', '| A/B [x] (http://y) | $20 |', '| C | $5 |'),
  )
  // The row is doubled because a single one would give no table. Counts are printed without a
  // dollar sign.
  equal(
    table({ groupBy: 'merchant', metric: 'count' }, [shops[1]].concat(shops[1])),
    lines('| Item | Transactions |', '| --- | --- |', '| C | 5 |', '| C | 5 |'),
  )
  // The label of a transaction holds date and merchant in one string, which the table splits into
  // two columns.
  equal(
    table({ groupBy: 'transaction' }, [
      { label: '2026-06-02 Corner Shop', amount: 7.5 },
      { label: '2026-06-01 Kiosk', amount: 2 },
    ]),
    lines(
      '| Date | Merchant | Amount |',
      '| --- | --- | --- |',
      '| Jun 2 | Corner Shop | $7.50 |',
      '| Jun 1 | Kiosk | $2 |',
    ),
  )
  // Spent is worked out from the other two: 100 - (-20) = 120 and 50 - 10 = 40. A negative rest is
  // shown as "over".
  equal(
    table({ metric: 'remaining', groupBy: 'category' }, [
      { label: 'Rent', planned: 100, delta: -20 },
      { label: 'Fun', planned: 50, delta: 10 },
    ]),
    lines(
      '| Category | Planned | Spent | Left |',
      '| --- | --- | --- | --- |',
      '| Rent | $100 | $120 | $20 over |',
      '| Fun | $50 | $40 | $10 |',
    ),
  )
})

test('only a card or a loan is owed: an overdrawn account keeps its minus', () => {
  // An owed amount is positive and gets the word "owed", while an overdrawn account has a negative
  // amount and no such flag.
  const visa = { label: 'Visa', amount: 300, owed: true }
  const checking = { label: 'Checking', amount: -200 }
  const head = ['| Account | Balance |', '| --- | --- |']
  const owed = '| Visa | $300 owed |'
  equal(
    table({ metric: 'balance' }, [visa, checking], -500),
    lines(...head, owed, '| Checking | -$200 |', '| Net worth | -$500 |'),
  )
  // With nothing but debts, the last line drops the minus of the total and says "Owed in all". The
  // mixed list above has a net worth instead.
  equal(
    table({ metric: 'balance' }, [visa, visa], -600),
    lines(...head, owed, owed, '| Owed in all | $600 |'),
  )
  // When the question names an account, the sum is not the net worth, so the last line reads
  // "Together".
  const scope = { kind: 'account', name: 'check' } as const
  equal(
    table({ metric: 'balance', scope }, [checking, checking], -400).split('\n').at(-1),
    '| Together | -$400 |',
  )
})

test('what one sentence says in full has no table', () => {
  equal(table({ groupBy: 'merchant' }, [{ label: 'C', amount: 5 }]), '')
  equal(table({ pick: { start: 0, count: 2 } }, [{ label: 'total', amount: 5 }]), '')
  equal(table({ groupBy: 'merchant', ranked: true }, []), '')
})
