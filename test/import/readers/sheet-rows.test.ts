/*
 * Small grids of texts and figures, with merged ranges, go through sheetRows, and the resulting
 * rows are compared. The cases turn on which columns are merged: that decides whether neighbouring
 * rows are one transaction or several.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { sheetRows } from '../../../src/import/readers/sheet-rows.ts'

/** Numbers are figures. A merged range is written by its first and last cell, each as row and column. */
function rowsOf(cells: (string | number)[][], ...merges: [number, number, number, number][]): string[][] {
  return sheetRows({
    name: '',
    rows: cells.map((row) => row.map((cell) => ({ text: String(cell), number: typeof cell === 'number' }))),
    merges: merges.map(([top, left, bottom, right]) => ({
      s: { r: top, c: left },
      e: { r: bottom, c: right },
    })),
  })
}

test('blank rows and blank ends are gone, and the table begins at its first column', () => {
  // Column 0 is blank in every row, so the table starts at column 1, while the gap between a and b
  // stays to keep the columns aligned.
  deepEqual(
    rowsOf([
      ['', '', ''],
      ['', 'a', '', 'b', ''],
      ['', '', 'c'],
    ]),
    [
      ['a', '', 'b'],
      ['', 'c'],
    ],
  )
})

test('a text that runs on beside its amount is one transaction', () => {
  // Date, amount and balance are merged over rows 0 and 1 but the description is not, so its two
  // lines are joined with a space.
  deepEqual(
    rowsOf(
      [
        ['1 May', 'Rent', -900, '1.100,00'],
        ['', 'for May', '', ''],
        ['2 May', 'Shop', -5, '1.095,00'],
      ],
      [0, 2, 1, 2],
      [0, 3, 1, 3],
      [0, 0, 1, 0],
    ),
    [
      ['1 May', 'Rent for May', '-900', '1.100,00'],
      ['2 May', 'Shop', '-5', '1.095,00'],
    ],
  )
})

test('a date or a balance written across several transactions leaves them apart', () => {
  // The amounts are not merged here, so three rows remain, and the merged date and balance are
  // repeated in each.
  deepEqual(
    rowsOf(
      [
        ['1 May', 'Rent', -900, '', 1100],
        ['', 'Wages', '', 2000, ''],
        ['', 'Shop', -5, '', ''],
      ],
      [0, 0, 2, 0],
      [0, 4, 2, 4],
    ),
    [
      ['1 May', 'Rent', '-900', '', '1100'],
      ['1 May', 'Wages', '', '2000', '1100'],
      ['1 May', 'Shop', '-5', '', '1100'],
    ],
  )
})

test('a transaction written two rows high counts once', () => {
  const merges = [0, 1, 2].map((column): [number, number, number, number] => [0, column, 1, column])
  deepEqual(
    rowsOf(
      [
        ['1 May', 'Rent', 'minus 900'],
        ['', '', ''],
      ],
      ...merges,
    ),
    [['1 May', 'Rent', 'minus 900']],
  )
})
