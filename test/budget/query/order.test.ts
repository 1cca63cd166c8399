/*
 * Checks how finished rows are sorted, picked, totalled and described, and which entities a result
 * names. The rows and results are built by hand and handed straight to the functions, so no test
 * here stores a transaction. What matters throughout is the order of the rows, since picks, ranks
 * and notes all refer to places in it.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { queryEntities } from '../../../src/budget/query/entities.ts'
import { pickNote, pickSlice, shapeResult, sortListing, sortWord } from '../../../src/budget/query/order.ts'
import type { QueryResult, ResultRow } from '../../../src/budget/query/query-records.ts'
import type { Pick, Worksheet } from '../../../src/budget/query/worksheet.ts'
import { openFreshLedger } from '../fresh-ledger.ts'
import { worksheetOf } from './worksheets.ts'

openFreshLedger()

/**
 * Rows keep the order in which the labels are written. Labels must differ, as they are object
 * keys, and one that is a plain whole number would move to the front.
 */
function rowsOf(amounts: Record<string, number>): ResultRow[] {
  return Object.entries(amounts).map(([label, amount]) => ({ label, amount, count: 1 }))
}

/**
 * The total is taken as given and not added up from the rows, and empty stays false even for an
 * empty list.
 */
function resultOf(query: Worksheet, rows: ResultRow[], total = 0): QueryResult {
  return { query, periodLabel: '', total, rows, empty: false }
}

test('a listing is sorted as asked', () => {
  const listed = (fields: Partial<Worksheet>) => {
    const rows = rowsOf({
      '2026-06-01 Zoo': 5,
      '2026-06-02 apple': -30,
      '2026-06-03 Zoo': 5,
      '2026-06-02 Bar': 9,
    })
    // The array is sorted in place. Each label is then cut down to the last digit of its day and
    // the first letter of its name, so "2026-06-01 Zoo" reads 1Z.
    sortListing(rows, worksheetOf(fields))
    return rows.map(({ label }) => `${label.slice(9, 10)}${label.slice(11, 12)}`).join(' ')
  }
  equal(listed({ sort: 'date' }), '3Z 2B 2a 1Z')
  equal(listed({ sort: 'date', sortAsc: true }), '1Z 2a 2B 3Z')
  // Size counts without its sign, so -30 stands before 9. The two rows of 5 stay in date order.
  equal(listed({ sort: 'amount' }), '2a 2B 1Z 3Z')
  // Capitals make no difference, or apple would come after Zoo. Within one name the newer row
  // comes first.
  equal(listed({ sort: 'name' }), '2a 2B 3Z 1Z')
  // For names, sortAsc turns the usual A to Z around, so true gives Z to A.
  equal(listed({ sort: 'name', sortAsc: true }), '1Z 3Z 2B 2a')
})

test('months stand in time order unless asked otherwise', () => {
  // An unset sortAsc is not the same as false: months sorted by date run from the oldest when it
  // is unset and from the newest when it is false.
  const cases: [Worksheet['sort'], boolean | undefined, string][] = [
    ['amount', undefined, 'biggest'],
    ['amount', true, 'smallest'],
    ['date', undefined, 'oldest'],
    ['date', false, 'newest'],
    ['name', undefined, 'oldest'],
    ['name', true, 'newest'],
  ]
  for (const [sort, sortAsc, word] of cases) equal(sortWord({ ...worksheetOf(), sort, sortAsc }), word)
})

test('a pick takes its rows and says which', () => {
  // Each case holds the pick, the length of the list, the places expected and the note. The start
  // counts from 0, and with fromEnd it counts back from the last row: start 1 and count 2 of 8
  // skip row 8 and give 6 and 7, still in list order. A pick that runs over the end is cut short,
  // and one that starts beyond it gives no rows and a note that says so.
  const cases: [Pick, number, string, string][] = [
    [
      { start: 2, count: 3 },
      12,
      '3 4 5',
      'Rows 3 to 5 of 12, in the order listed (by amount, largest first).',
    ],
    [
      { start: 0, count: 1, fromEnd: true },
      8,
      '8',
      'The last row of 8, in the order listed (by amount, largest first).',
    ],
    [
      { start: 1, count: 2, fromEnd: true },
      8,
      '6 7',
      'Rows 6 to 7 of 8, in the order listed (by amount, largest first).',
    ],
    [{ start: 9, count: 1 }, 8, '', 'The list has 8 rows, so there is no row 10.'],
    [{ start: 3, count: 1, byRank: true }, 10, '4', 'Number 4 of 10 by amount, after the 3 largest.'],
    [{ start: 1, count: 5, byRank: true }, 3, '2 3', 'Numbers 2 to 3 of 3 by amount, after the largest.'],
  ]
  for (const [pick, count, places, note] of cases) {
    // The rows are their own places from 1 upwards, so the joined values can be read as row
    // numbers.
    const rows = Array.from({ length: count }, (_, at) => at + 1)
    equal(pickSlice(rows, pick).join(' '), places)
    equal(pickNote(pick, count, worksheetOf({ groupBy: 'merchant' })), note)
  }
  // Keeps just the words in brackets, which tell the order of the list.
  const order = (fields: Partial<Worksheet>) =>
    pickNote({ start: 0, count: 2 }, 5, worksheetOf(fields)).replace(/.*\((.*)\)\./, '$1')
  equal(order({ groupBy: 'month', sort: 'date' }), 'in time order')
  equal(order({ groupBy: 'transaction', sort: 'date' }), 'by date, newest first')
  equal(order({ metric: 'recurring' }), 'as shown')
})

test('the largest balances count what is owed against the rest', () => {
  const rows = rowsOf({ Checking: 900, Savings: 400, 'Car loan': 5000 })
  // The flag is set by position, so it has to come before any call that might reorder the shared
  // array. It makes the total 900 + 400 - 5000 = -3700.
  rows[2].owed = true
  const shaped = (fields: Partial<Worksheet>) => {
    const worksheet = worksheetOf({ metric: 'balance', ...fields })
    const { rows: shown, total, wholeTotal, note } = shapeResult(worksheet, resultOf(worksheet, rows, -3700))
    return [shown.map(({ label }) => label).join(), total, wholeTotal, note]
  }
  // The loan ranks first by its size but is subtracted in the sum: 900 - 5000 = -4100. The total
  // of all three stays in wholeTotal.
  deepEqual(shaped({ ranked: true, limit: 2 }), [
    'Car loan,Checking',
    -4100,
    -3700,
    'The 2 largest of 3, by amount.',
  ])
  // Nothing is left out here, so there is neither a wholeTotal nor a note.
  deepEqual(shaped({ sort: 'name' }), ['Car loan,Checking,Savings', -3700, undefined, undefined])
  deepEqual(shaped({ pick: { start: 1, count: 1 }, sortAsc: false }), [
    ...['Checking', 900, -3700, 'Row 2 of 3, in the order listed (by amount, largest first).'],
  ])
  // The ranking cuts the list to two before the pick is made, so the last row is Checking and not
  // Savings.
  deepEqual(shaped({ ranked: true, limit: 2, pick: { start: 0, count: 1, fromEnd: true } }).slice(0, 2), [
    ...['Checking', 900],
  ])
})

test('a result names what it is about', () => {
  const named = (fields: Partial<Worksheet>, rows: ResultRow[]) => {
    const worksheet = worksheetOf({ period: { kind: 'all' }, ...fields })
    return queryEntities(worksheet, resultOf(worksheet, rows))
  }
  // A transaction label starts with its date, which is taken off to get the merchant.
  deepEqual(named({ groupBy: 'transaction' }, rowsOf({ '2026-06-01 Zoo': 5, '2026-06-02 Bar': 3 })), {
    merchants: ['Zoo', 'Bar'],
  })
  // Months are named by their key. The label is the same for both here, so reading it instead
  // would fail the test.
  const months = ['2026-05', '2026-03'].map((key) => ({ key, label: 'a month', amount: 5, count: 1 }))
  deepEqual(named({ groupBy: 'month', ranked: true }, months), {
    months: ['2026-05', '2026-03'],
    top: { kind: 'month', name: '2026-05' },
    set: { kind: 'month', names: ['2026-05', '2026-03'] },
  })
  const categories = [{ key: '7', label: 'Groceries', amount: 5, count: 1 }]
  // Categories are named by their label and not by the key 7, and the category of the scope
  // follows those of the rows.
  deepEqual(named({ groupBy: 'category', scope: { kind: 'category', name: 'Food & Dining' } }, categories), {
    categories: ['Groceries', 'Food & Dining'],
    top: { kind: 'category', name: 'Groceries' },
  })
  deepEqual(named({ metric: 'remaining' }, categories), { set: { kind: 'category', names: ['Groceries'] } })
  const scope = { kind: 'merchant', name: 'fee', keyword: true } as const
  // A keyword such as "fee" is a search word and no merchant, so only the month is named.
  deepEqual(named({ scope, period: { kind: 'month', month: '2026-06' } }, []), { months: ['2026-06'] })
})
