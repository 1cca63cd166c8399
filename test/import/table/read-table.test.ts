/*
 * Follows a text through readTable: finding the header, splitting off the lines above, joining
 * broken headers and rows, and completing dates and amounts. Most tests give a short text and
 * compare the rows, whose first entry is the header even where the file has none. lineInFile leads
 * from a counted row back to its line in the file. The reading of dates depends on the region and
 * on ORVEL_TODAY, so the tests concerned set these before they read.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import test from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { statementCsv } from '../../../src/import/readers/statement-csv.ts'
import { findHeaderRow } from '../../../src/import/table/header-row.ts'
import { readOlder } from '../../../src/import/table/older-reading.ts'
import { lineInFile, readTable, tableSizeProblem } from '../../../src/import/table/read-table.ts'
import { setInterfaceLanguage } from '../../../src/state/language.ts'
import { keepsPace } from '../../keeps-pace.ts'
import { tableOf } from './table-of.ts'

// The size problems are matched by their English wording further down.
setInterfaceLanguage('en')

test('the header is found below whatever a bank writes above it', () => {
  // The index counts rows from 0, and -1 means that there is no header. In the list of accounts,
  // Konto is row 0 and its three accounts follow, so the real header is row 4, although the first
  // one looks like a header too.
  for (const [what, table, index] of [
    ['at the top', 'Date | Text | Amount\n2024-01-02 | Shop | -1.50', 0],
    ['with nothing under it', 'Date | Text | Amount', 0],
    [
      'below account details',
      'Account: | 12-34\nBalance | 6,666.66\nDatum | Tekst | Beløb\n02.01.2024 | Netto | -1,50',
      2,
    ],
    [
      'below a list of balances with names of its own',
      `Account | Balance date | Amount\n1234 | 31.01.2024 | 100.00
       Date | Text | Paid out | Paid in\n01.01.2024 | A | 1.00 |\n02.01.2024 | B | 2.00 |`,
      2,
    ],
    [
      'below a list of accounts',
      `Konto | Stand vom | Saldo\nGiro | 31.01.2024 | 100,00\nSpar | 31.01.2024 | 200,00\nKarte | 31.01.2024 | 0,00
       Datum | Text | Betrag\n01.01.2024 | A | -1,00`,
      4,
    ],
    [
      'in a language without words here',
      'Ripoti ya benki\nTarehe | Maelezo | Kiasi\n01/02/2024 | Duka | -12.50',
      1,
    ],
    ['nowhere', '01/02/2024 | Shop | -12.50\n02/02/2024 | Bar | -3.50\n03/02/2024 | Bar | -3.50', -1],
    ['nowhere, behind a title', 'My transactions\n01/02/2024 | Shop | -12.50\n02/02/2024 | Bar | -3.50', -1],
  ] as const) {
    equal(findHeaderRow(tableOf(table)), index, what)
  }
})

test('transactions that stand as labelled lines are a table below these labels', () => {
  // The labels turn into the header, and each group of lines into one row. The comma in "TESCO,
  // LEWISHAM" must not cut the value, and the account line, which stands apart from the groups,
  // becomes the heading.
  const lines = 'Account: XXXX 1234\n\nDate: 03/07/2026\nDescription: TESCO, LEWISHAM\nAmount: -12.50\n\n'
  const { rows, heading } = readTable(`${lines}Date: 02/07/2026\nDescription: ACME LTD\nAmount: 900.00\n`)
  deepEqual(rows, [
    ['Date', 'Description', 'Amount'],
    ['03/07/2026', 'TESCO, LEWISHAM', '-12.50'],
    ['02/07/2026', 'ACME LTD', '900.00'],
  ])
  equal(heading, 'Account: XXXX 1234')
  // Those of a table's heading are none.
  const above = 'Date: 03/07/2026\nAmount: 900.00\n'
  deepEqual(readTable(`${above}Date,Text,Amount\n02/07/2026,TESCO,-1.00\n`).rows[1], [
    '02/07/2026',
    'TESCO',
    '-1.00',
  ])
})

test('the lines above the table are kept apart', () => {
  const table = readTable('Konto;DE12\nStand;1.234,56 €\n\nDatum;Text;Betrag\n02.01.2024;Bäcker;-1,50\n')
  deepEqual(table, {
    delimiter: ';',
    rows: [
      ['Datum', 'Text', 'Betrag'],
      ['02.01.2024', 'Bäcker', '-1,50'],
    ],
    above: [
      ['Konto', 'DE12'],
      ['Stand', '1.234,56 €'],
    ],
    preamble: 2,
    blankLines: [2, 4],
    headerless: false,
    heading: 'Konto DE12\nStand 1.234,56 €',
  })
  // A person who opens the file sees the blank line too.
  deepEqual(
    [1, 2, 3, 4].map((count) => lineInFile(table, count)),
    [1, 2, 4, 5],
  )
})

test('texts below the transactions join them, and the lines behind keep their numbers', () => {
  const lines =
    'Date,Text,Amount\n2026-05-01,CARD,-5\n,Shop,\n,in town,\n2026-05-02,CARD,-6\n,Bar,\n2026-05-03,FEE,-1'
  // A row with nothing but a text continues the transaction above it, so "CARD", "Shop" and "in
  // town" become a single cell.
  const table = readTable(`Account,1234\n${lines}`)
  deepEqual(
    table.rows.slice(1).map((row) => row[1]),
    ['CARD Shop in town', 'CARD Bar', 'FEE'],
  )
  deepEqual(
    [3, 4, 5].map((count) => lineInFile(table, count)),
    [3, 6, 8],
  )
  // A single one can be a remark.
  equal(readTable(lines.replace('\n,Bar,', '')).rows.length, 6)
})

test('a table without column names gets a blank header', () => {
  // The closing comma of each line makes a fourth column, so the blank header needs four cells.
  // With that header the two transactions make three rows.
  const table = readTable('Export\n27 Feb 2024,Shop,7.80,\n28 Feb 2024,Bar,3.10,\n')
  equal(table.headerless, true)
  equal(table.preamble, 1)
  deepEqual(table.rows[0], ['', '', '', ''])
  equal(table.rows.length, 3)
  // The line above has a day and an amount as well, and a single row little to tell the delimiter by.
  const { rows, heading } = readTable(
    'Livret;****5678;04/10/2026;5 234,56\n17/07/2026;;VIR RECU;200,00\n17/08/2026;;VIR RECU;200,00\n',
  )
  equal(heading, 'Livret ****5678 04/10/2026 5 234,56')
  deepEqual(rows[1], ['17/07/2026', '', 'VIR RECU', '200,00'])
  // The first line is the wider one here, five cells against three, and must stay a transaction
  // instead of becoming a line above the table.
  equal(readTable('17/07/2026;200,00;VIR RECU;;0\n31/07/2026;1234,56;\n').rows[1].length, 5)
  // Saved by a spreadsheet program, the rows are as wide as the line above.
  const padded = readTable('Livret;;****5678;04/10/2026;5 234,56\n17/07/2026;;VIR RECU;200;\n')
  // The row splits into five cells because of its last semicolon. The empty fifth is dropped, as
  // only the line above has a value there.
  deepEqual(padded.rows[1], ['17/07/2026', '', 'VIR RECU', '200'])
})

test('a header over two rows becomes one', () => {
  // Where both rows name a column the lower name wins: "Uttag" replaces "Belopp". "Datum" and
  // "Text" have nothing below them and stay.
  const { rows } = readTable(
    'Datum;Text;Belopp;\n;;Uttag;Insättning\n2024-01-02;ICA;12,50;\n2024-01-03;Lön;;100,00',
  )
  deepEqual(rows[0], ['Datum', 'Text', 'Uttag', 'Insättning'])
  equal(rows.length, 3)
})

test('a header over three rows becomes one, wherever its names are broken', () => {
  // The parts of a name are joined from top to bottom. A line that only numbers the columns, like
  // 1,2,3, adds nothing to the names.
  for (const [lines, ...names] of [
    [
      'Date of,Date,Amount in\nTransaction,Processed,account\n,,currency',
      ...['Date of Transaction', 'Date Processed', 'Amount in account currency'],
    ],
    ['Transaction,Posting,Billed\nDate,Date,Amount', 'Transaction Date', 'Posting Date', 'Amount'],
    ['Datum,Opis,Iznos\n1,2,3', 'Datum', 'Opis', 'Iznos'],
  ]) {
    // The whole header comes again between the two transactions, as on a new page, and none of its
    // lines may remain as a row.
    const table = readTable(`${lines}\n02/01/2026,03/01/2026,12.50\n${lines}\n04/01/2026,05/01/2026,2.50`)
    deepEqual(table.rows[0], names)
    equal(table.rows.filter((row) => /\d{4}/.test(row[0])).length, 2)
    equal(lineInFile(table, table.preamble + 2), lines.split('\n').length + 1)
  }
})

test('a header repeated on every page is read once', () => {
  // The repeated header differs in capitals and has a space before "Text", so comparing the exact
  // cells would miss it.
  const { rows } = readTable('Date,Text,Amount\n2024-01-02,A,1.00\nDATE, Text,Amount\n2024-01-03,B,2.00')
  deepEqual(
    rows.map((row) => row[1]),
    ['Text', 'A', 'B'],
  )
})

test('a date is whole, however its bank parts or shortens it', () => {
  // Two-digit years are weighed against a fixed day, so that the results do not change with the
  // calendar.
  process.env.ORVEL_TODAY = '2026-10-04'
  // A 31 can only be a day, so 26/07/31 settles that the year comes first for the whole column.
  // The header matters too: 260701 is a day below 利用日 but stays a number below "Nummer". In Japan
  // 080701 becomes 2026-07-01, as 2026 is year 8 of the era Reiwa. In 1072026 the day has lost its
  // zero, so seven digits have to do.
  for (const [text, dates, region = 'US'] of [
    ['操作日(年),操作日(月),操作日(日),摘要,金額\n2026,7,1,A,5', ['2026-7-1']],
    ['利用日,利用先,金額\n260701,A,5\n260731,B,6', ['2026-07-01', '2026-07-31']],
    ['Datum,Text,Betrag\n26/07/18,A,5\n26/07/31,B,6', ['2026-07-18', '2026-07-31']],
    // Both numbers can be the year.
    ['日付,摘要,金額\n26/07/18,A,5', ['2026-07-18'], 'JP'],
    ['日付,摘要,金額\n080701,A,5\n080731,B,6', ['2026-07-01', '2026-07-31'], 'JP'],
    ['日付,摘要,金額\n8/7/1,A,5\n8/7/31,B,6', ['2026-7-1', '2026-7-31'], 'JP'],
    ['日付,摘要,金額\n26/7/1,A,5\n26/7/25,B,6', ['2026-7-1', '2026-7-25'], 'JP'],
    // Abroad the year comes last.
    ['日付,摘要,金額\n08/07/25,A,5\n08/08/26,B,6', ['08/07/25', '08/08/26'], 'JP'],
    ['Datum,Text,Betrag\n26/07/18,A,5', ['26/07/18'], 'DE'],
    ['Date,Text,Amount\n01/07/26,A,5\n31/07/26,B,6', ['01/07/26', '31/07/26'], 'JP'],
    ['Nummer,Text,Betrag\n260701,A,5', ['260701']],
    ['Date,Text,Amount\n28062026,A,5\n1072026,B,6', ['28/06/2026', '1/07/2026']],
    ['Date,Text,Amount\n310726,A,5', ['31/07/26']],
    ['交易日期,摘要,金額\n1150731,A,5', ['115/07/31']],
    ['交易时间,摘要,金额\n20260731235959,A,5', ['2026-07-31']],
  ] as const) {
    // With a single row, 26/07/18 is open to two readings: JP takes the year from the front, while
    // DE leaves the text as it is.
    setCurrentRegion(region)
    const { rows } = readTable(text)
    deepEqual(
      rows.slice(1).map((row) => row[0]),
      dates,
      text,
    )
  }
  setCurrentRegion('US')
})

test('a day without its year gets the one that the file tells, or the last that has come', () => {
  // Seen from this day, 28/12 last came in 2026 and 2 January in 2027. A full date in the file
  // goes first: 30/12 beside 02/01/2025 belongs to 2024, the nearest such day before it.
  process.env.ORVEL_TODAY = '2027-01-20'
  for (const [text, ...dates] of [
    ["Periode : 01/05/2024 - 31/05/2024\nTanggal,Keterangan,Jumlah\n'28/05,A,5", '2024-05-28'],
    ['Data,Descrição,Valor\n28/12,A,5\n02 JAN,B,6', '2026-12-28', '2027-01-02'],
    ['Data compra,Data,Valor\n30/12,02/01/2025,5', '2024-12-30'],
    ['Año,Día/Mes,Monto,Saldo\n2021,30/06,5,5', '2021'],
    // Nothing but their order says that these are days.
    ['Dec 28,Coffee,-4.50\nJan 3,Fuel,-40.10', '2026-12-28', '2027-01-03'],
    ['Datum,Rate,Betrag\n01.12.2026,03/12,5', '01.12.2026'],
  ]) {
    deepEqual(
      readTable(text)
        .rows.slice(1)
        .map((row) => row[0]),
      dates,
    )
  }
  // The loop compares first cells only. Here 03/12 must stay as written, because the table already
  // has a column of full dates.
  deepEqual(readTable('Datum,Rate,Betrag\n01.12.2026,03/12,5').rows[1][1], '03/12')
  // The year comes from the column beside it, which itself stays unchanged.
  deepEqual(readTable('Año,Día/Mes,Monto,Saldo\n2021,30/06,5,5').rows[1][1], '2021-06-30')
})

test('a line that names a card is neither a header nor a row', () => {
  // The first card line becomes the heading and the second vanishes from between the rows. What is
  // left is a blank header and three transactions, four rows in all.
  const { headerless, heading, rows } = readTable(
    '佐藤 様,4980-01**-****-****,ＮＬ\n2026/07/02,西友,648\n2026/07/05,駅,90\n佐藤 様,4980-02**-****-****,家族\n2026/07/09,薬局,100',
  )
  deepEqual([headerless, heading, rows.length], [true, '佐藤 様 4980-01**-****-**** ＮＬ', 4])
})

test('a number written as a formula keeps its zeros', () => {
  // Spreadsheets read ="00123" as a text, which is how a file keeps them from dropping the zeros.
  const text = 'Date,Ref,Amount\n2024-01-02,="00123",1.00'
  equal(readTable(text).rows[1][1], '00123')
  // The older reading must go on giving the cell as it was written.
  equal(readOlder(() => readTable(text)).rows[1][1], '="00123"')
})

test('an amount that a spreadsheet shortened is spelled out while no digit is lost', () => {
  const { rows } = readTable('Tanggal;Jumlah\n2024-01-02;2,5E+08\n2024-01-03;-3E+06\n2024-01-04;-400')
  deepEqual(
    rows.slice(1).map((row) => row[1]),
    ['250000000', '-3000000', '-400'],
  )
  // Six digits may be all that is left of a longer number, and 123457000000 would make up the
  // rest, so the text stays.
  equal(readTable('Date,Amount\n2024-01-02,1.23457E+11').rows[1][1], '1.23457E+11')
})

test('a table that the application wrote is not guessed at', () => {
  const row = { date: '2024-01-02', merchant: '', amount: '-1.00', account: '', sourceRef: '' }
  // Each description holds eleven semicolons while a row needs just five commas, so a guess by
  // counting signs could choose the wrong delimiter.
  const text = statementCsv([1, 2, 3].map((n) => ({ ...row, description: `a;b;c;d;e;f;g;h;i;j;k;${n}` })))
  const table = readTable(text)
  equal(table.delimiter, ',')
  deepEqual(table.rows[1], ['2024-01-02', 'a;b;c;d;e;f;g;h;i;j;k;1', '', '-1.00', '', ''])
})

test('a hostile text is cut short and refused, not read for minutes', async () => {
  // The first text is a single line of 2,001 cells, the second has 510,000 rows, so each breaks
  // one limit.
  for (const [text, problem] of [
    ['Date,Amount,'.repeat(1000), /more than 1,000 columns/],
    ['a;b\n'.repeat(510_000), /more than 500,000 rows/],
  ] as const) {
    match(tableSizeProblem(readTable(text)) ?? '', problem)
  }
  // Each part is repeated to about two million characters. The ordinary rows are the measure for
  // the others, which are made of delimiters, spaces, digits and quotes in awkward orders.
  const [plain, ...texts] = ['Shop,5\n', ',', '"', '"\n""', ' ', '"" ', '1', '=""'].map((part) =>
    part.repeat(2_000_000 / part.length),
  )
  // Reading once more for every quote would take hours.
  await keepsPace(readTable, plain, texts)
  // An empty text has no size problem.
  equal(tableSizeProblem(readTable('')), null)
})

test('a short note below a table with two days is no trouble', () => {
  const rows = ['1,2026-06-01,2026-06-01,Grocer,-5.00', '2,2026-06-02,2026-06-02,Baker,-6.00']
  // The last line has as many commas as a short row and puts words where a transaction date
  // belongs. The dates above must come through all the same.
  const table = readTable(
    ['No.,Value Date,Transaction Date,Details,Amount', ...rows, 'Legend', '1,,VAT: tax'].join('\n'),
  )
  deepEqual(
    table.rows.slice(1, 3).map(([, , day]) => day),
    ['2026-06-01', '2026-06-02'],
  )
})

test('columns that are parted by three signs are columns', () => {
  // Splitting at the bar alone would leave a tilde on the cells, as in "Kind~".
  const table = readTable('Kind~|~Date~|~Details~|~Amount\nHome~|~2026-06-01~|~Grocer~|~5.00')
  deepEqual(table.rows[1], ['Home', '2026-06-01', 'Grocer', '5.00'])
})
