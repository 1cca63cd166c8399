/*
 * Runs `readFnb` on small statements whose lines begin with a record number: 2 for the account, 3
 * for the period, 5 for headings and transactions. Days often come without a year, so much of the
 * checking is about how the period supplies it. Warnings are compared by their key through
 * `warningKey`, not by their wording. The rest covers running balances, refusals with a reason,
 * and tables that are not of this kind.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readFnb } from '../../../src/import/readers/fnb.ts'
import { warningKey } from '../../../src/import/readers/warning-keys.ts'

async function read(lines: string[]) {
  const output = await readFnb(Buffer.from(lines.join('\r\n')), 'statement.csv')
  ok(output)
  return { ...output, rows: output.csv.split('\n').slice(1, -1), keys: output.warnings.map(warningKey) }
}

const headings = "5,'Nommer','Datum','Beskrywing 1','Beskrywing 2','Bedrag','Saldo'"

// The period runs from 20 December 2023 to 19 January 2024. 23 January lies a little behind it and
// is still taken as 2024, while 15 March is near neither end and is counted as unread. The totals
// line has no day and is not counted. Quoted fields may hold commas, doubled quotes and even a
// lone apostrophe as in `O'Brien`.
test('a statement over the turn of the year dates its rows from its period', async () => {
  const file = await read([
    "2,62001,'A PERSON','CHEQUE'",
    "3,231,'20 Desember 2023','2024/01/19',100.00,40.00",
    headings,
    "5,1,'20 Des','POS','O'Brien, ''Sons''',-50.00,50.00",
    "5,2,5 Jan,'Boys' Club',,-5.00,45.00",
    '5,3,23 Jan,Posted late,,-5.00,40.00',
    '5,4,15 Mrt,Neither year,,-5.00,35.00',
    '5,,,Totaal,,,',
    '6,END',
  ])
  deepEqual(file.rows, [
    `2023-12-20,"POS O'Brien, 'Sons'","O'Brien, 'Sons'",-50.00,,62001:231:1`,
    "2024-01-05,Boys' Club,Boys' Club,-5.00,,62001:231:2",
    '2024-01-23,Posted late,Posted late,-5.00,,62001:231:3',
  ])
  equal(file.account, '62001')
  deepEqual(file.keys, ['yearFromPeriod', 'statementUnread|{"n":"1"}'])
})

test('the year next to the period counts where no year within it fits', async () => {
  // 15 March lies once within the third period, in 2023, but twice within the fourth, in 2022 and
  // 2023, so no year is chosen there. 29 February does not exist in 2023 and gives no row either.
  for (const [first, last, day, expected] of [
    ['2024/01/01', '2024/01/31', '30 Dec', '2023-12-30'],
    ['2024/01/01', '2024/12/31', '30 Dec', '2024-12-30'],
    ['2022/12/15', '2024/01/05', '15 Mar', '2023-03-15'],
    ['2022/01/01', '2024/01/05', '15 Mar', undefined],
    ['2023/02/01', '2023/03/31', '29 Feb', undefined],
  ]) {
    // A day that gets no year leaves `rows` empty, so the optional chaining yields the `undefined`
    // that the table expects.
    const { rows } = await read([`3,1,${first},${last}`, headings, `5,1,${day},Shop,,-1.00,1.00`])
    equal(rows[0]?.slice(0, 10), expected, `${day} in ${first} to ${last}`)
  }
})

test('running balances check the rows in either direction', async () => {
  const statement = (...rows: string[]) => [
    '2,1',
    headings,
    ...rows.map((row) => `5,1,2024/05/03,Shop,,${row}`),
  ]
  // Read downwards, 9 - 2 = 7 and 7 + 3 = 10. The second case has the same rows newest first and
  // adds up from the bottom. A last balance of 11.00 fits neither direction, and a missing balance
  // leaves nothing to check, which gives another key.
  for (const [rows, ...keys] of [
    [['-1.00,9.00', '-2.00,7.00', '3.00,10.00']],
    [['3.00,10.00', '-2.00,7.00', '-1.00,9.00']],
    [['-1.00,9.00', '-2.00,7.00', '3.00,11.00'], 'statementUnbalanced|{"n":"1"}'],
    [['-1.00,9.00', '-2.00,'], 'signAsWritten'],
  ] as [string[], ...string[]][]) {
    deepEqual((await read(statement(...rows))).keys, keys, rows.join(' '))
  }
})

test('a file that gives no row is refused with its reason', async () => {
  // Without a record 3 there is no period to take a year from, so the answer is an empty CSV with
  // a reason, not null.
  const undated = await read(['2,1', headings, '5,1,3 Mei,Shop,,-1.00,1.00'])
  equal(undated.csv, '')
  ok(undated.warnings[0].startsWith('This FNB file gives its dates no year'))
  const empty = await read(['2,1', '3,1', headings])
  deepEqual([empty.csv, empty.warnings], ['', ['This FNB file holds no transactions.']])
})

// Null means that the file is left unclaimed. Some of these share the leading 2, 3 and 5 or the
// headings with a real statement, which is not enough.
test('other tables of numbers are not claimed', async () => {
  for (const text of [
    '2,a\n3,b\n5,date,total',
    'date,amount\n2,1\n3,1',
    '5,date,amount\n5,1 May 2024,1\n5,x',
    '',
  ]) {
    equal(await readFnb(Buffer.from(text), 'table.csv'), null)
  }
})
