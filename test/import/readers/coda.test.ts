/*
 * Builds CODA lines column by column and checks what `readCoda` makes of them. A file is put
 * together in order: header, opening balance, movements with their further lines, then the closing
 * balance and the totals. Amounts are given to the builders in thousandths, so 12_500 means 12.50.
 * The tests cover the joining of lines into rows, structured texts, the check against the totals,
 * and movements that cannot be read.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readCoda } from '../../../src/import/readers/coda.ts'

/**
 * Drops the sign and fills 15 columns, since the line carries the sign as a separate digit, 1 for
 * negative and 0 otherwise.
 */
const thousandths = (amount: number) => String(Math.abs(amount)).padStart(15, '0')
const sign = (amount: number) => (amount < 0 ? '1' : '0')

const header = '0000002012472505        00265207  ANNA'

function opening(amount: number): string {
  return `12001${'BE01'.padEnd(34)}EUR${sign(amount)}${thousandths(amount)}`
}

type Part = { detail?: string; reference?: string; structured?: boolean; text?: string; valueDay?: string }

/**
 * The columns are fixed, so the padding matters: the amount starts at column 33, the value day at
 * 48 and the text at 63, with the booking day behind it from column 116. A reference over 21
 * characters or a text over 53 would push the rest along, since `padEnd` does not cut.
 */
function movement(sequence: number, amount: number, part: Part = {}): string {
  const { detail = '0000', reference = '', structured = false, text = '', valueDay = '020124' } = part
  const start = `21${String(sequence).padStart(4, '0')}${detail}${reference.padEnd(21)}${sign(amount)}`
  return `${start}${thousandths(amount)}${valueDay}00150000${structured ? 1 : 0}${text.padEnd(53)}030124`
}

/**
 * Columns are counted from 1, so text for column 11 follows right behind the ten characters
 * written first. Number keys are walked in ascending order, which lets each text be padded to its
 * place from the left.
 */
function more(record: string, sequence: number, columns: Record<number, string>): string {
  let line = `${record}${String(sequence).padStart(4, '0')}0000`
  for (const [column, text] of Object.entries(columns)) line = line.padEnd(Number(column) - 1) + text
  return line
}

function closing(amount: number, debits: number, credits: number): string[] {
  return [
    `8${''.padEnd(40)}${sign(amount)}${thousandths(amount)}`,
    `9${''.padEnd(21)}${thousandths(debits)}${thousandths(credits)}`,
  ]
}

async function read(...lines: string[]) {
  const output = await readCoda(Buffer.from(lines.join('\n')), 'a.txt')
  ok(output)
  return { ...output, rows: output.csv.split('\n').slice(1, -1) }
}

// The first text fills its 53 columns, final space included, so `May` joins on directly. The line
// with sequence 9 belongs to no movement here and is ignored. The movement with detail 0001 is
// part of the one before it and gives no row, and its 10.00 is not counted again: 100.00 - 12.50 +
// 5.00 - 30.00 = 62.50. The value day 000000 falls back to the booking day, 3 January.
test('each movement becomes a row, told by its further lines; its details do not', async () => {
  const file = await read(
    header,
    opening(100_000),
    movement(1, -12_500, { reference: 'R1', text: 'Invoice for the garden, which was dug and planted in ' }),
    more('22', 1, { 11: 'May', 64: 'MY-REF' }),
    more('22', 9, { 11: 'of another' }),
    more('23', 1, { 48: 'Green  Gardens' }),
    movement(2, 5000, { structured: true, text: '101123456789012', valueDay: '000000' }),
    more('31', 2, { 40: '1001Anna' }),
    movement(3, -30_000, { reference: 'R3' }),
    movement(3, -10_000, { detail: '0001', text: 'one of a batch' }),
    more('31', 3, { 40: '1001Someone in the batch' }),
    movement(4, 0, { structured: true, text: '107 12 Fee 1234567890123' }),
    ...closing(62_500, 42_500, 5000),
  )
  deepEqual(file.rows, [
    '2024-01-02,"Invoice for the garden, which was dug and planted in May",Green Gardens,-12.50,,R1',
    '2024-01-03,+++123/4567/89012+++,Anna,5.00,,',
    '2024-01-02,Ref. R3,,-30.00,,R3',
    '2024-01-02,Fee,,0.00,,',
  ])
  deepEqual([file.account, file.currency, file.warnings], ['BE01', 'EUR', []])
})

test('a direct debit and a card payment are told by their text, not their numbers', async () => {
  const debit = `1270201241${'10BE59ZZZ0123456789'.padEnd(37)}${'MANDATE-42'.padEnd(35)}Energy for January`
  const card = '113670305XXXXXXX12310123450001230201241234' + '5CORNER BAKERY   GHENT'
  for (const [text, description] of [
    [debit, 'Energy for January'],
    [card, 'CORNER BAKERY GHENT'],
  ]) {
    // A structured text is longer than the movement's field, so it goes on at column 11 of the
    // next line. The cut falls inside `BAKERY`, which must come out whole again.
    const { rows } = await read(
      header,
      opening(0),
      movement(1, -1000, { structured: true, text: text.slice(0, 53) }),
      more('22', 1, { 11: text.slice(53) }),
    )
    equal(rows[0], `2024-01-02,${description},,-1.00,,`)
  }
})

test('every file in a file is held against its own totals', async () => {
  const first = [header, opening(0), movement(1, 1000), ...closing(1000, 0, 1000)]
  const second = [header, opening(1000), movement(1, -400), ...closing(600, 400, 0)]
  deepEqual((await read(...first, ...second)).warnings, [])
  // The right end is a balance of 6 tenths, 600, with debits of 400. The first wrong end has false
  // debits and a true balance, the second the reverse, and each must be noticed by itself. The
  // slice keeps the header, the opening and the movement.
  for (const wrong of [closing(600, 500, 0), closing(700, 400, 0)]) {
    const { warnings } = await read(...first, ...second.slice(0, 3), ...wrong)
    equal(warnings.length, 1)
    ok(warnings[0].startsWith("One statement's balances do not add up"))
  }
})

test('a movement without a day or an amount is left out and told', async () => {
  // 31 February is no day, and the slice at 115 ends the line just before the booking day that
  // could stand in for it. The second movement has a space inside its amount. The line with `Anna`
  // goes with the movement it belongs to and is not counted, hence 2.
  const { rows, warnings } = await read(
    header,
    opening(0),
    movement(1, 1, { valueDay: '310224' }).slice(0, 115),
    more('23', 1, { 48: 'Anna' }),
    movement(2, 1).replace('000000000000001', '0000000000 0001'),
  )
  deepEqual([rows, warnings], [[], ['2 CODA lines were left out because they could not be read.']])
})
