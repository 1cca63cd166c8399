/*
 * Places single texts at chosen coordinates and checks the lines that pdfPagesToText makes of
 * them. The cases build their texts with at and compare the lines that come back, where three
 * blanks part columns and DR or CR marks money out or in. A larger y is higher on the page. The
 * last test reads places, which describes the lines by their position.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { test } from 'node:test'
import { pdfPagesToText } from '../../../src/import/readers/pdf-page-text.ts'
import type { TextItem } from '../../../src/import/readers/pdf-text-items.ts'

/** A text of size 10 whose letters are 5 wide; a negative x is where it ends. */
function at(x: number, y: number, str: string, size = 10): TextItem {
  // The width ignores size, so at(-200, 80, '12.50') is 25 wide and starts at 175. Zero is not
  // negative and counts as a left edge.
  const width = str.length * 5
  return { str, x: x < 0 ? -x - width : x, y, width, height: size, fontSize: size }
}
const linesOf = (...items: TextItem[]) => pdfPagesToText([items]).text.split('\n')

test('texts of one height form a line, with blanks as wide as the gaps', () => {
  deepEqual(
    linesOf(at(30, 699, 'b'), at(0, 700, 'a'), at(0, 680, 'Big', 60), at(0, 660, 'c'), at(0, 640, 'd')),
    ['a   b', 'c', 'd'],
  )
  // wo ends at 10, so a gap of 1 joins rd to it, while the gap from 21 to 26 gives one blank.
  // Below, Shop 12 ends at 35, and a gap of 8 already gives three.
  equal(linesOf(at(0, 0, 'wo'), at(11, 0, 'rd'), at(26, 0, 'next'))[0], 'word next')
  // Its number is no thousands of the amount.
  equal(linesOf(at(0, 0, 'Shop 12'), at(43, 0, '345,67'))[0], 'Shop 12   345,67')
})

test('an amount gets the direction of its column', () => {
  const heads = [
    at(0, 100, 'Date'),
    at(-200, 100, 'Paid out'),
    at(-260, 100, 'Paid in'),
    at(-320, 100, 'Balance'),
  ]
  const row = (...items: TextItem[]) => linesOf(...heads, ...items)[1]
  equal(row(at(-200, 80, '12.50'), at(-320, 80, '100.00')), '12.50 DR   100.00')
  equal(row(at(-260, 80, '£12.50'), at(-320, 80, '-100.00')), '£12.50 CR   -100.00')
  // A figure halfway between the two tells nothing.
  equal(row(at(-230, 80, '12.50')), '12.50')
  equal(
    row(at(0, 80, 'Shop'), at(-200, 80, '12.50'), at(-320, 80, '100.00'), at(340, 80, 'Ref')),
    'Shop   Ref   12.50 DR   100.00',
  )
  // A cheque has a number.
  equal(row(at(100, 80, '1043'), at(-200, 80, '12.50')), '1043   12.50 DR')
})

test('columns for money out and in are known by the headings of banks everywhere', () => {
  const banks = readFileSync(new URL('../table/bank-headers.txt', import.meta.url), 'utf8').split('\n\n')
  const sides = banks.flatMap((bank) => {
    const [name, header] = bank.split('\n')
    // The pattern takes what follows the label up to the last non-blank before the next bar; a
    // bank that lacks either side is skipped.
    const [out, in_] = ['debit', 'credit'].map((side) => new RegExp(`${side}:([^|]*\\S)`).exec(header)?.[1])
    return out && in_ ? [{ name, out, in_ }] : []
  })
  // Without this, a changed file that yields no pairs would let the loop pass with nothing tested.
  ok(sides.length > 20)
  for (const { name, out, in_ } of sides) {
    const heads = [at(-300, 100, out), at(-600, 100, in_)]
    deepEqual([name, linesOf(...heads, at(-300, 80, '12.50')).at(-1)], [name, '12.50 DR'])
    deepEqual([name, linesOf(...heads, at(-600, 80, '12.50')).at(-1)], [name, '12.50 CR'])
  }
})

test('headings may stand in two lines, or at the left of their columns', () => {
  const wrapped = [at(-200, 100, 'Money'), at(-260, 100, 'Money'), at(-200, 90, 'out'), at(-260, 90, 'in')]
  equal(linesOf(...wrapped, at(-260, 70, '5.00')).at(-1), '5.00 CR')
  // Soll ends at 120 and Haben at 225, so 5,00 ending at 190 is nearer to the right edge of Haben.
  // It still counts as Soll, whose column runs from 100 to where Haben begins at 200. 9,00 falls
  // under Saldo and gets no mark.
  const left = [at(100, 100, 'Soll'), at(200, 100, 'Haben'), at(300, 100, 'Saldo')]
  equal(linesOf(...left, at(-190, 80, '5,00'), at(-390, 80, '9,00')).at(-1), '5,00 DR   9,00')
})

test('a debit listed above a credit heads no columns', () => {
  const lines = linesOf(at(0, 100, 'Lastschrift Strom'), at(0, 80, 'Gutschrift Anna'), at(-200, 60, '5,00'))
  equal(lines.at(-1), '5,00')
})

test('columns end where a table with one amount begins', () => {
  const two = [at(0, 100, 'Date'), at(-200, 100, 'Debit'), at(-260, 100, 'Credit'), at(-200, 90, '5.00')]
  // Amount ends at 200, just where Debit did. Were the earlier columns still in force, 7.00 would
  // come out as 7.00 DR.
  const one = [at(0, 60, 'Date'), at(-200, 60, 'Amount'), at(-200, 50, '7.00')]
  deepEqual(linesOf(...two, ...one).slice(1), ['5.00 DR', 'Date   Amount', '7.00'])
})

test('two lists side by side are read one below the other', () => {
  const list = (x: number, ...texts: string[]) => texts.map((text, index) => at(x + index * 60, 0, text))
  const line = (y: number, ...items: TextItem[]) => items.map((item) => ({ ...item, y }))
  deepEqual(
    linesOf(
      ...line(50, ...list(0, 'Date', 'Check', 'Amount'), ...list(200, 'Date', 'Check', 'Amount')),
      ...line(30, ...list(0, '03/04', '1043', '150.00'), ...list(200, '03/19', '1045', '20.00')),
    ).slice(-2),
    ['03/04   1043   150.00', '03/19   1045   20.00'],
  )
})

test('a date that a narrow column broke is whole again', () => {
  const broken = (x: number, ...pieces: string[]) =>
    pieces.map((piece, index) => at(x, 80 - index * 10, piece))
  deepEqual(
    linesOf(...broken(0, '04-Mar-', '2024'), ...broken(60, '11', 'Mar', '2024'), at(100, 80, 'Elm')),
    ['04-Mar-2024   11 Mar 2024   Elm'],
  )
  // The rest of the row can stand at its middle, and the day of the week says nothing more.
  const elm = [at(60, 80, 'Elm'), at(-300, 80, '12.50')]
  for (const [above, below, date] of [
    ['04-Mar-', '2024', '04-Mar-2024'],
    ['04', 'Mar', '04 Mar'],
    ['Mon', '04 Mar', '04 Mar'],
    ['04 Mar', 'lun.', '04 Mar'],
  ])
    deepEqual(linesOf(at(0, 85, above), ...elm, at(0, 74, below)), [`${date}   Elm   12.50`])
  // Two whole dates stay two.
  deepEqual(linesOf(...broken(0, '04.03.2024', '05.03.2024')), ['04.03.2024', '05.03.2024'])
})

test('figures behind the balance are no amounts', () => {
  const heads = [
    at(0, 100, 'Date'),
    at(-200, 100, 'Amount'),
    at(-300, 100, 'Balance'),
    at(-400, 100, 'Fees due'),
  ]
  // 2.50 ends at 400 under Fees due, right of Balance at 300, and is dropped from the line
  // altogether.
  const row = [at(0, 80, '04 Mar'), at(-200, 80, '12.50'), at(-300, 80, '87.50'), at(-400, 80, '2.50')]
  equal(linesOf(...heads, ...row)[1], '04 Mar   12.50   87.50')
})

test('a day that looks like an amount is none, be it the only figure with a point', () => {
  // With -1250, the day is the one figure of its row that has a decimal separator, yet the amount
  // must still be the one ending at 300.
  for (const amount of ['-1250', '-12,50']) {
    const row = (y: number, day: string) => [
      ...[at(0, y, day), at(80, y, 'Linden'), at(-300, y, amount), at(320, y, 'Ref 7')],
    ]
    const lines = linesOf(at(0, 100, 'Datum'), ...row(80, '03.04'), ...row(60, '05.04'))
    deepEqual(lines.slice(1), [`03.04   Linden   Ref 7   ${amount}`, `05.04   Linden   Ref 7   ${amount}`])
  }
})

test('a text whose row stands at its middle goes below it', () => {
  const row = (y: number, text: string) => [
    at(80, y + 10, `${text} 1`),
    ...[at(0, y, '04.03.2024'), at(80, y, `${text} 2`), at(-300, y, '-12,50')],
    at(80, y - 10, `${text} 3`),
  ]
  // a 1 is printed above its row but written after it. Left in page order, b 1 would follow a 3
  // and look like a continuation of the first payment.
  deepEqual(linesOf(at(0, 120, 'Datum'), ...row(80, 'a'), ...row(40, 'b')), [
    'Datum',
    ...['04.03.2024   a 2   -12,50', 'a 1', 'a 3'],
    ...['04.03.2024   b 2   -12,50', 'b 1', 'b 3'],
  ])
})

test('the place of a line tells what its words do not', () => {
  const { places } = pdfPagesToText([
    [
      ...[at(0, 50, '04.03.2024'), at(80, 50, 'Linden'), at(-300, 50, '-12,50')],
      at(80, 40, 'Kauf 03.03 12.14'),
      at(0, 30, 'Gebühren des Monats'),
    ],
  ])
  // One entry stands for each line, from top to bottom. The second line starts at 80, right under
  // Linden; the third starts at the margin.
  deepEqual(places, [
    { ends: 'amount', isApart: false, isText: false },
    // The figure at its end is no amount.
    { ends: 'words', isApart: false, isText: true },
    // It does not continue the text of the row.
    { ends: 'words', isApart: true, isText: false },
  ])
  // A bank that continues its texts at the margin does so below most rows.
  const rows = [80, 50].flatMap((y) => [
    ...[at(0, y, '04.03.2024'), at(80, y, 'Kauf'), at(-300, y, '-12,50')],
    at(0, y - 10, 'Linden'),
  ])
  // Linden stands at the margin like the fees above, but here under both rows, so it counts as
  // continuing them.
  equal(
    pdfPagesToText([rows]).places.some(({ isApart }) => isApart),
    false,
  )
})
