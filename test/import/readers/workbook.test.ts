/*
 * Workbooks are built in memory with the xlsx library, written in several formats and read back
 * through readWorkbook or visibleSheets. Where the library cannot write the case needed, the bytes
 * or the XML inside the archive are changed afterwards. The checks cover the choice of sheet,
 * dates and amounts as text, damaged files, and limits that must stop a small file from growing
 * huge in memory.
 */
import { deepEqual, equal, match, rejects, throws } from 'node:assert/strict'
import { test } from 'node:test'
import { type BookType, CFB, utils, type WorkBook, write } from '@e965/xlsx'
import { needsCsvAnalysis } from '../../../src/import/readers/reader-output.ts'
import { plainNumberText } from '../../../src/import/readers/sheet-cell.ts'
import { unzip } from '../../../src/import/readers/unzip.ts'
import { readWorkbook } from '../../../src/import/readers/workbook.ts'
import { visibleSheets } from '../../../src/import/readers/workbook-file.ts'
import { countDatedAmountRows, csvLine } from '../../../src/import/readers/workbook-text.ts'

const number = (v: number, z = '#,##0.00') => ({ t: 'n' as const, v, z })
/**
 * The serial of 1 March 2024 in the 1900 date system.
 */
const march = 45352

/** A workbook as a bank sends it: a cover, the transactions and a longer hidden sheet. */
function statementBook(date1904 = false): WorkBook {
  // The 1904 system starts 1462 days later, so the same day is 45352 - 1462 = 43890 there. Both
  // books must therefore give identical dates.
  const day = (serial: number, z = 'dd/mm/yyyy') => number(serial - (date1904 ? 1462 : 0), z)
  // The odd values are deliberate cases: 0.5 as a time is noon, 2.75 carries a time that the date
  // drops, and 0.1 + 0.2 must come out as 0.3.
  const transactions = [
    ['Pohyby na účtu'],
    ['Datum', 'Popis', 'Částka', 'Čas'],
    [day(march), 'Dvořák, "U lípy"', number(-12.5), number(0.5, 'hh:mm')],
    [day(march + 1, 'd-mmm-yy'), 'Żabka', number(1234567.891, '#,##0.00 "Kč"')],
    [day(march + 2.75, 'yyyy-mm-dd hh:mm'), '5%', number(0.1 + 0.2, '0.00 USD')],
  ]
  const book = utils.book_new()
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Výpis']]), 'Cover')
  utils.book_append_sheet(book, utils.aoa_to_sheet(transactions), 'Březen')
  // Nine dated rows against three: this sheet would be chosen if hidden sheets were counted.
  utils.book_append_sheet(book, utils.aoa_to_sheet(Array(9).fill([day(march), number(5)])), 'Old')
  // The flags belong to the sheets by position, so they must follow the order in which the sheets
  // were appended.
  book.Workbook = { WBProps: { date1904 }, Sheets: [{ Hidden: 0 }, { Hidden: 0 }, { Hidden: 1 }] }
  return book
}

const file = (book: WorkBook, bookType: BookType): Uint8Array => write(book, { type: 'buffer', bookType })

/** The archive with one of its files written anew. */
function edited(archive: Uint8Array, name: string, edit: (text: string) => string): Uint8Array {
  const files = CFB.read(archive, { type: 'buffer' })
  const entry = CFB.find(files, `/${name}`)
  // The content passes through a UTF-8 string, so this suits only the text files of an archive.
  entry.content = Buffer.from(edit(Buffer.from(entry.content).toString()))
  return CFB.write(files, { type: 'buffer', fileType: 'zip' })
}

test('every kind of workbook gives the same table, in both date systems', async () => {
  for (const [bookType, format, name] of [
    ['xlsx', 'xlsx', 'bank.xlsx'],
    ['biff8', 'xls', 'bank.xls'],
    ['xlml', 'xls-html', 'bank.xls'],
  ] as const)
    for (const date1904 of [false, true])
      deepEqual(
        await readWorkbook(file(statementBook(date1904), bookType), name),
        {
          format,
          sheet: 'Březen',
          warnings: [needsCsvAnalysis],
          csv:
            'Pohyby na účtu\nDatum,Popis,Částka,Čas\n2024-03-01,"Dvořák, ""U lípy""",-12.5,12:00:00\n' +
            '2024-03-02,Żabka,1234567.891\n2024-03-03,5%,0.3\n',
        },
        `${bookType}, 1904: ${date1904}`,
      )
})

test('the letters of an older Excel file are in the code page that it names', async () => {
  const book = utils.book_new()
  utils.book_append_sheet(book, utils.aoa_to_sheet([['Q', 1]]), 'S')
  const bytes = Buffer.from(file(book, 'biff5'))
  // Finds the code page record by its type 0x42 and its length of 2; the value itself starts four
  // bytes in.
  const codePage = bytes.indexOf(Uint8Array.of(0x42, 0, 2, 0))
  // The cell's text is stored as a two-byte length of 1 and then Q, so the letter sits at offset
  // 2.
  const letter = bytes.indexOf(Uint8Array.of(1, 0, 'Q'.charCodeAt(0)))
  equal(codePage > 0 && letter > 0, true)
  bytes.writeUInt16LE(1250, codePage + 4)
  // 0xE8 is č in code page 1250 but è in 1252, so the result proves that the record was used.
  bytes[letter + 2] = 0xe8
  equal((await readWorkbook(bytes, 'bank.xls'))?.csv, 'č,1\n')
})

test('the sheet with the most transactions is read, and the others are named', async () => {
  const book = statementBook()
  // With Old shown, its nine transactions beat the three of Březen. The message about it comes
  // second, after needsCsvAnalysis.
  book.Workbook!.Sheets![2].Hidden = 0
  const output = await readWorkbook(file(book, 'xlsx'), 'bank.xlsx')
  equal(output?.sheet, 'Old')
  match(
    output?.warnings[1] ?? '',
    /^This workbook has 2 sheets with transactions; Orvel read the sheet "Old"\./,
  )
})

test('an OpenDocument file keeps its hidden sheets hidden, and amounts that have no text', async () => {
  const book = utils.book_new()
  const row = [number(march, 'dd/mm/yyyy'), 'Dvořák', number(-12.5)]
  utils.book_append_sheet(book, utils.aoa_to_sheet([row]), 'New')
  utils.book_append_sheet(book, utils.aoa_to_sheet([row, row]), 'Old')
  const hidden =
    '<style:style style:name="away" style:family="table"><style:table-properties table:display="false"/></style:style>'
  // The replacements add a style that is not displayed, give it to Old, and strip the amount's
  // visible text so that only its office:value is left. Old has two rows against one, so it would
  // win if it were not hidden.
  const bytes = edited(file(book, 'ods'), 'content.xml', (xml) =>
    xml
      .replace('<office:automatic-styles>', `$&${hidden}`)
      .replace('table:name="Old" table:style-name="ta1"', 'table:name="Old" table:style-name="away"')
      .replace(/(office:value="-12.5"[^>]*)><text:p>[^<]*<\/text:p><\/table:table-cell>/, '$1/>'),
  )
  deepEqual(await readWorkbook(bytes, 'bank.ods'), {
    format: 'ods',
    sheet: 'New',
    warnings: [needsCsvAnalysis],
    csv: '2024-03-01,Dvořák,-12.5\n',
  })
})

test('the size that a sheet states does not cut its rows', async () => {
  // The stated range ends at row 2, though the transactions run to row 5.
  const bytes = edited(file(statementBook(), 'xlsx'), 'xl/worksheets/sheet2.xml', (xml) =>
    xml.replace(/<dimension ref="[^"]*"/, '<dimension ref="A1:B2"'),
  )
  match((await readWorkbook(bytes, 'bank.xlsx'))?.csv ?? '', /2024-03-03,5%,0\.3\n$/)
})

test('an archive is never unpacked past its limit', () => {
  // A million blanks pack into very few bytes, so the archive's own size says nothing about the
  // unpacked one. The limit is inclusive: exactly 1,000,000 passes and one less throws.
  const bytes = edited(file(statementBook(), 'xlsx'), 'xl/workbook.xml', () => ' '.repeat(1_000_000))
  const unpack = (limit: number) => unzip(bytes, (name) => name === 'xl/workbook.xml', limit)
  throws(() => unpack(999_999))
  equal(unpack(1_000_000).get('xl/workbook.xml')?.length, 1_000_000)
})

test('a cell far to the right of all others is refused before it fills the memory', async () => {
  // A single cell with a large index makes a row that wide, since the gap is filled up. 16384 is
  // Excel's last column and is still accepted.
  const far = (column: number) =>
    new TextEncoder().encode(
      `<?xml version="1.0"?><Workbook><Worksheet ss:Name="a"><Table><Row><Cell><Data ss:Type="String">a</Data></Cell><Cell ss:Index="${column}"><Data ss:Type="String">b</Data></Cell></Row></Table></Worksheet></Workbook>`,
    )
  await rejects(visibleSheets(far(99999999), 'xls-html'), /too many columns/)
  equal((await visibleSheets(far(16384), 'xls-html'))[0].rows[0].length, 16384)

  const book = utils.book_new()
  utils.book_append_sheet(book, utils.aoa_to_sheet([['a', 'b']]), 'S')
  // Only the first cell is repeated, so a count of 3 gives three a and one b, four cells in all.
  const repeated = (count: number) =>
    edited(file(book, 'ods'), 'content.xml', (xml) =>
      xml.replace('<table:table-cell ', `$&table:number-columns-repeated="${count}" `),
    )
  await rejects(visibleSheets(repeated(99999999), 'ods'), /repeats its cells too often/)
  equal((await visibleSheets(repeated(3), 'ods'))[0].rows[0].length, 4)
})

test('a row far below all others, and rows that stand for millions, are refused at once', async () => {
  const book = utils.book_new()
  utils.book_append_sheet(book, utils.aoa_to_sheet([['a', 'b']]), 'S')
  // Moves the second cell to a distant row; 1048576 is Excel's last row and must still be
  // readable.
  const below = (row: number) =>
    edited(file(book, 'xlsx'), 'xl/worksheets/sheet1.xml', (xml) => xml.replace('r="B1"', `r="B${row}"`))
  await rejects(visibleSheets(below(999999999), 'xlsx'), /too many rows/)
  equal((await visibleSheets(below(1048576), 'xlsx'))[0].rows.length, 1048576)

  const repeated = (count: number, cells: string) =>
    edited(file(book, 'ods'), 'content.xml', (xml) =>
      xml.replace(
        '</table:table>',
        `<table:table-row table:number-rows-repeated="${count}">${cells}</table:table-row>$&`,
      ),
    )
  const text = '<table:table-cell><text:p>c</text:p></table:table-cell>'
  // The same count is refused for rows with text but accepted below for blank ones, which are
  // dropped and leave the one real row.
  await rejects(visibleSheets(repeated(1048570, text), 'ods'), /repeats its cells too often/)
  equal((await visibleSheets(repeated(20, text), 'ods'))[0].rows.length, 21)
  // Every sheet is filled up with blank rows.
  equal((await visibleSheets(repeated(1048570, '<table:table-cell/>'), 'ods'))[0].rows.length, 1)
})

test('a workbook without rows, and one that is damaged, say so', async () => {
  const empty = utils.book_new()
  utils.book_append_sheet(empty, utils.aoa_to_sheet([[]]), 'Sheet')
  // Cutting 100 bytes off the end damages the archive's directory, and 600 bytes of the older
  // format hold little more than its 512-byte header. The xlsx bytes are named .xls, so the
  // content decides the kind.
  for (const [bytes, warning] of [
    [file(empty, 'xlsx'), /^needs-csv-analysis,This workbook has no rows to import\.$/],
    [file(statementBook(), 'xlsx').slice(0, -100), /^This workbook could not be read\./],
    [file(statementBook(), 'biff8').slice(0, 600), /^This file could not be read as an Excel workbook\./],
  ] as const) {
    const output = await readWorkbook(bytes, 'bank.xls')
    equal(output?.csv, '')
    match(String(output?.warnings), warning)
  }
})

test('a web page named .xls is read as it shows, its end tags there or not', async () => {
  // The two tables become one. A colspan leaves an empty cell, a rowspan repeats its date on the
  // next row, a line break turns into a space, and the commented-out row does not appear.
  const html = `<html><style>td { color: red }</style>
    <table><tr><th>Datum</th><th>Text</th><th colspan="2">Betrag</th><th>Art</th></tr></table>
    <TABLE><tr><td>01.02.2024<td>M&uuml;ller &amp; S&#246;hne<br>Miete<td align="right">-1.234,50&nbsp;&euro;<td><td>x
    <!-- <tr><td>nothing --><tr><td rowspan="2">02.02.2024<td>Laden</td><td>5,00<tr><td>Caf&eacute;<td>6,00</table>`
  const bytes = new TextEncoder().encode(html)
  deepEqual(await readWorkbook(bytes, 'Umsatz.XLS'), {
    format: 'xls-html',
    sheet: '',
    warnings: [needsCsvAnalysis],
    csv:
      'Datum,Text,Betrag,,Art\n01.02.2024,Müller & Söhne Miete,"-1.234,50 €",,x\n' +
      '02.02.2024,Laden,"5,00"\n02.02.2024,Café,"6,00"\n',
  })
  // The same bytes under an .html name are not taken for a workbook.
  equal(await readWorkbook(bytes, 'Umsatz.html'), null)
})

test('numbers, lines and transactions of a sheet as text', () => {
  // Tiny remainders of arithmetic vanish without leaving a minus, yet 1e-7 is kept and written out
  // in full. Infinity has no text.
  for (const [value, text] of [
    [1234.5, '1234.5'],
    [0.1 + 0.2, '0.3'],
    [100, '100'],
    [1e-12, '0'],
    [-0.00000000001, '0'],
    [1e-7, '0.0000001'],
    [2.5e21, '2.5e+21'],
    [Number.POSITIVE_INFINITY, ''],
  ] as const)
    equal(plainNumberText(value), text)

  equal(csvLine(['a', 'b"c', ' d', 'e f', 'g,h']), 'a,"b""c"," d",e f,"g,h"')

  const rows = [
    ['2024-03-01', '12.50'],
    ['01/03/2024', 'EUR 1.200,50'],
    ['2024.3.1', '(5)'],
    ['2024-03-01', '2024-03-02'],
    ['2024-03-01', 'Rent'],
    ['Total', '12.50'],
  ]
  // Each row is counted alone to show its own share. It needs a date and an amount beside it, so
  // two dates, a date with a word, or an amount without a date count as 0.
  deepEqual(
    rows.map((row) => countDatedAmountRows([row])),
    [1, 1, 1, 0, 0, 0],
  )
})
