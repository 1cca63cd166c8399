/*
 * Checks how unsigned amounts get a direction from words such as debit and credit. flagDirection
 * judges a single cell, and flagColumn looks for a column of such cells in a table whose amounts
 * are already mapped.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { emptyMapping } from '../../../src/import/table/column-mapping.ts'
import { readOlder } from '../../../src/import/table/older-reading.ts'
import { flagColumn, flagDirection } from '../../../src/import/table/sign-flags.ts'
import { tableOf } from './table-of.ts'

test('a flag cell says whether money came in or went out', () => {
  // A word followed by its own initial, like "Soll S", still names one side. "Debit/Credit" names
  // both and "Debit card" a way to pay, so neither gives a direction.
  for (const [cell, direction] of [
    ['D', 'out'],
    ['Cr.', 'in'],
    ['Haben', 'in'],
    ['Kiadás', 'out'],
    ['借', 'out'],
    ['贷', 'in'],
    ['お支払', 'out'],
    ['預入', 'in'],
    ['Χρέωση', 'out'],
    ['Debit/D', 'out'],
    ['Soll S', 'out'],
    ['Debit/Credit', null],
    ['Debit card', null],
    ['', null],
  ] as const) {
    equal(flagDirection(cell), direction, cell)
  }
  // Of these four the older reading knows only the plain letter.
  deepEqual(
    readOlder(() => ['D', '借', 'Χρέωση', 'Debit/D'].map(flagDirection)),
    ['out', null, null, null],
  )
})

test('the flag column tells money in from money out beside the amounts', () => {
  // A col of -1 means that no flag column was found. The field unmarked holds the direction of the
  // rows whose flag is blank.
  const none = { col: -1, unmarked: null }
  // One flag alone is enough, unless an amount such as -6 already has a sign. Where only CR
  // appears, the blank rows are money out. "Transfer" is accepted beside Expense and Income, but
  // beside Debit and Credit it rules the column out.
  const cases: [what: string, table: string, flag: ReturnType<typeof flagColumn>][] = [
    ['two flags', 'Day|Amount|Side \n 1|5|D \n 2|6|C', { col: 2, unmarked: null }],
    ['one flag', 'Day|Amount|Side \n 1|5|DR \n 2|6|DR', { col: 2, unmarked: null }],
    ['one flag beside signs', 'Day|Amount|Side \n 1|5|DR \n 2|-6|DR', none],
    ['two words for one side', 'Day|Amount|Side \n 1|5|DR \n 2|6|Debit', none],
    ['only money in is marked', 'Day|Amount|Side \n 1|5| \n 2|6|CR \n 3|7|', { col: 2, unmarked: 'out' }],
    [
      'moves beside what was earned and spent',
      'Day|Amount|Kind \n 1|5|Expense \n 2|6|Income \n 3|7|Transfer',
      { col: 2, unmarked: null },
    ],
    [
      'transfers beside other ways to pay',
      'Day|Amount|Kind \n 1|5|Debit \n 2|6|Credit \n 3|7|Transfer',
      none,
    ],
    ['a status', 'Day|Amount|Status \n 1|5|in \n 2|6|out', none],
  ]
  for (const [what, text, flag] of cases) {
    const rows = tableOf(text)
    const table = { headers: rows[0], rows, mapping: { ...emptyMapping(), date: 0 } }
    deepEqual(flagColumn({ ...table, mapping: { ...table.mapping, amount: 1 } }), flag, what)
    // The same rows without a mapped amount must give no flag column.
    deepEqual(flagColumn(table), none, 'no money column')
  }
})
