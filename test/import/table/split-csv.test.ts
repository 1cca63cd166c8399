/*
 * Checks how text is cut into rows of cells: splitCsv follows the quotes strictly, splitForeignCsv
 * copes with a quote left open, and the helpers guess the delimiter, cut a sample and find the
 * usual row width.
 */
import { deepEqual, equal } from 'node:assert/strict'
import test from 'node:test'
import { guessDelimiter, modalRowWidth, sniffSample } from '../../../src/import/table/delimiter.ts'
import { splitCsv, splitForeignCsv } from '../../../src/import/table/split-csv.ts'

test('cells are split as quotes and line ends ask', () => {
  // The byte order mark is dropped, and so are rows whose cells are all blank. A quote counts only
  // at the start of a cell, and one that is never closed runs to the end of the text.
  for (const [text, rows] of [
    [
      '\ufeffa,b\r\nc,d\re,f\n',
      [
        ['a', 'b'],
        ['c', 'd'],
        ['e', 'f'],
      ],
    ],
    ['a,"b, ""c""\nd", e ', [['a', 'b, "c"\nd', ' e ']]],
    ['  "a"b,c"d"', [['ab', 'c"d"']]],
    [',,\n\n  \n"",a', [['', 'a']]],
    ['a,"b\nc,d', [['a', 'b\nc,d']]],
    ['', []],
  ] as const) {
    deepEqual(splitCsv(text), rows, text)
  }
  deepEqual(splitCsv('a,b;"c;d"', ';'), [['a,b', 'c;d']])
})

test('a quote that a bank never closed costs no row', () => {
  // The stray quote stays in its cell as a character, while the proper quotes around "c" and "d"
  // still keep their line break.
  const expected = [
    ['1', '"12 inch'],
    ['2', 'b'],
    ['3', 'c\nd'],
  ]
  deepEqual(splitForeignCsv('1,"12 inch\n2,"b"\n3,"c\nd"', ','), expected)
  deepEqual(splitForeignCsv('2,"b"\n1,"12 inch\n3,c', ','), [
    ['2', 'b'],
    ['1', '"12 inch'],
    ['3', 'c'],
  ])
})

test('the delimiter is the one that cuts the rows alike', () => {
  // Semicolons inside quotes do not count, and a single column falls back to the comma.
  for (const [text, delimiter] of [
    ['Datum;Betrag\n01.02.2024;-12,50\n02.02.2024;-3,50', ';'],
    ['Date,Text\n1,"a;b;c"\n2,"a;b"', ','],
    ['a\tb, c\n1\t2', '\t'],
    ['\ufeffa|b|c\n1|2|3', '|'],
    ['one column\n1', ','],
  ]) {
    equal(guessDelimiter(text), delimiter, text)
  }
})

test('the sample ends with a whole line where there is one', () => {
  // With its line end this line has 65,531 characters. Five more reach the limit of 65,536 exactly
  // and a sixth exceeds it, so the unfinished line goes.
  const line = `${'x'.repeat(65_530)}\n`
  equal(sniffSample(`${line}12345`), `${line}12345`)
  equal(sniffSample(`${line}123456`), line.trimEnd())
  // The only line end is at the very start, and cutting there would leave nothing, so the sample
  // is cut at the limit.
  equal(sniffSample(`\n${'x'.repeat(70_000)}`).length, 65_536)
})

test('of widths that are as common the larger counts, and a single cell is no width', () => {
  const rowsOf = (...widths: number[]) => widths.map((width) => Array.from({ length: width }, () => 'x'))
  // Widths 5 and 3 occur twice each, so 5 wins. Width 1 occurs three times but is ignored.
  deepEqual(modalRowWidth(rowsOf(5, 5, 3, 3, 1, 1, 1)), { width: 5, rows: 2 })
  deepEqual(modalRowWidth(rowsOf(1, 1)), { width: 0, rows: 0 })
})
