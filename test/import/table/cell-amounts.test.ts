/*
 * Checks how the text of a cell becomes an amount: its sign, the currency beside it, and the
 * meaning of commas and points. parseAmount reads one cell, with or without a known decimal mark,
 * and detectDecimalMark finds that mark from many cells together. The remaining tests cover
 * telling names from other contents, seeing a written minus, and the older reading with its
 * smaller vocabulary.
 */
import { equal } from 'node:assert/strict'
import test from 'node:test'
import {
  detectDecimalMark,
  isNotText,
  isWrittenSigned,
  parseAmount,
} from '../../../src/import/table/cell-amounts.ts'
import { readOlder } from '../../../src/import/table/older-reading.ts'

test('an amount keeps the sign that its file gives it, wherever that stands', () => {
  // Brackets and a minus each turn the sign, so '(-12.50)' comes out as 12.5. The last case
  // matters because strict equality tells 0 from -0, so a sign put on a zero would fail.
  for (const [cell, amount] of [
    ['-12.50', -12.5],
    ['−12.50', -12.5],
    ['12.50-', -12.5],
    ['2.100,00+', 2100],
    ['(12.50)', -12.5],
    ['(-12.50)', 12.5],
    ['45.00 DR', -45],
    ['45.00 CR', 45],
    ['45.00DR', -45],
    ['1.234,56 D', -1234.56],
    ['45,00 H', 45],
    ['+£1,183.23 CR', 1183.23],
    ['€-5,00', -5],
    ['- $220.00', -220],
    ['12,50- EUR', -12.5],
    ['12,50 kr-', -12.5],
    ['12,50- kr', -12.5],
    ['($1,234.50)', -1234.5],
    ['$(20.00)', -20],
    ['(20,00) EUR', -20],
    ['▲1,980', -1980],
    ['￥△500', -500],
    ['-0.00', 0],
  ] as const) {
    equal(parseAmount(cell), amount, cell)
  }
})

test('a currency beside the number is passed over', () => {
  for (const [cell, amount] of [
    ['R$ 1.234,56', 1234.56],
    ['1 234,56 zł', 1234.56],
    ['CHF 1’234.50', 1234.5],
    ['USD12.50', 12.5],
    ['12,50 RON', 12.5],
    ['1234 kr.', 1234],
    ['12,000원', 12000],
    ['₹ -5', -5],
    ['￥１，２３４', 1234],
    ['-CN¥45.50', -45.5],
    ['١٬٢٣٤٫٥', 1234.5],
    ['-R 1 234.50', -1234.5],
    ['RM12.50', 12.5],
    ['12,50 Euro', 12.5],
  ] as const) {
    equal(parseAmount(cell), amount, cell)
  }
})

test('the decimal mark settles what a comma or a point means', () => {
  // After the cell come its values without a known mark, with a comma and with a point. '1,500' is
  // 1500 alone, 1.5 with a comma and 1500 with a point. Where the marks in the cell contradict the
  // known one, the result is null and not a guess.
  for (const [cell, alone, comma, point] of [
    ['1.234.567,89', 1234567.89, 1234567.89, null],
    ['1,234,567', 1234567, null, 1234567],
    ['1.234.567', 1234567, 1234567, null],
    ['1,500', 1500, 1.5, 1500],
    // What cannot group thousands is the decimal mark, whatever the other amounts have.
    ['1,5', 1.5, 1.5, 1.5],
    [',50', 0.5, 0.5, 0.5],
    ['0,125', 0.125, 0.125, 0.125],
    ['1 234,567', 1234.567, 1234.567, 1234.567],
  ] as const) {
    equal(parseAmount(cell), alone, cell)
    equal(parseAmount(cell, ','), comma, `${cell} with a comma`)
    equal(parseAmount(cell, '.'), point, `${cell} with a point`)
  }
})

test('what is no number gives no amount', () => {
  // A number inside a longer text must not pass as an amount, or room numbers and times would be
  // booked as money.
  for (const cell of [
    '',
    '-',
    '.',
    'nan',
    'Infinity',
    '-(12.50)',
    '12:30',
    'Room 12',
    '12 C',
    'R1001',
    '5%',
    '1e5',
  ]) {
    equal(parseAmount(cell), null, cell)
  }
})

test('the amounts prove their decimal mark, else the country tells it', () => {
  // The style is what the country uses, and it is asked where the cells leave the mark open. Cells
  // that contradict each other give null even with a style. Beside '420', '4,200' looks grouped,
  // so the decimal mark is a point; beside an ungrouped '1420', its comma is the decimal mark.
  const german = { decimal: ',', decimals: 2 }
  for (const [cells, style, mark] of [
    [['1.234,56 €', '12,30'], null, ','],
    [['12,30', '1,234.56'], german, null],
    [['100', '250'], german, ','],
    [['100', '250'], { decimal: ',', decimals: 3 }, null],
    [['100', '(1,234.50)'], german, '.'],
    // Whole yen: only the larger ones have a mark.
    [['420', '4,200'], german, '.'],
    [['1420', '4,200'], german, ','],
    [['100'], null, null],
  ] as const) {
    equal(detectDecimalMark(cells, style), mark, cells.join(' '))
  }
})

test('the older reading knows no units', () => {
  equal(
    readOlder(() => parseAmount('12,50 zł')),
    null,
  )
  // Reading the same cell again shows that the older reading ended with its callback.
  equal(parseAmount('12,50 zł'), 12.5)
})

test('a name is told from dates, numbers and codes', () => {
  for (const cell of ['', '-12,50 EUR', '5 March 2024', 'DE89 3704 0044 0532 0130 00', 'EUR', '12/7']) {
    equal(isNotText(cell), true, cell)
  }
  equal(isNotText('Backhaus 12'), false)
})

test('a written sign is seen before, around and behind the number', () => {
  for (const cell of ['-5', '−5', '(5)', '5-', '5.00 DR', '$-5', 'EUR - 5'])
    equal(isWrittenSigned(cell), true, cell)
  // A plus or a credit mark does not count as signed, and a minus between two digits belongs to
  // neither of them.
  for (const cell of ['5', '+5', '5 CR', '1-5', '$5']) equal(isWrittenSigned(cell), false, cell)
})
