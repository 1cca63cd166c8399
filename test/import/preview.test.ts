/*
 * Checks what analyzeCsv tells about a table before anything is imported: which rows are usable,
 * how dates, amounts and categories were read, and which doubts remain. Lines are joined into one
 * text and analysed under the account name Everyday, and most assertions then look at warnings,
 * notes or row counts. Notes are compared as whole lists in many tests, so a sample table must
 * raise no doubt besides the one it is made for. Some tests fill the ledger first, because exports
 * and the overlap with bank sync depend on its rows.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { categoryIdsByName } from '../../src/budget/ledger/category-list.ts'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { exportCsv } from '../../src/import/export.ts'
import type { ImportOptions } from '../../src/import/import-records.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'
import { addRow } from '../budget/ledger/add-row.ts'

openFreshLedger()
beforeEach(emptyLedger)

const preview = (lines: string[], options?: ImportOptions) =>
  analyzeCsv(lines.join('\n'), 'Everyday', options)
/**
 * The list is undefined for a table without rows, as the first test shows, and empty when there is
 * nothing to point out. Callers that work on the list itself therefore assert that it exists.
 */
const notes = (lines: string[], options?: ImportOptions) => preview(lines, options).notes

test('a table that cannot be read is answered with the reason', () => {
  // A header alone still gets a format, but no notes, since there is no row to judge.
  const early = preview(['Date,Description,Amount'])
  deepEqual(
    [early.warnings, early.format, early.notes],
    [['That file has no rows under its header.'], 'generic', undefined],
  )

  const columns = preview(['Name,Colour', 'Ann,red', 'Bob,blue'])
  // The first warning counts the unreadable rows and is matched on its own below; the rest name
  // one missing column each.
  deepEqual(columns.warnings.slice(1), [
    'No date column was found. Pick it below.',
    'No amount column was found. Pick it below.',
  ])
  match(columns.warnings[0], /^None of the 2 rows/)

  const wide = preview([Array(1200).fill('x').join(','), Array(1200).fill('1').join(',')])
  match(wide.warnings[0], /^This table has more than 1,000 columns/)

  // Date, description and amount are all readable here, so it is the maturity and interest columns
  // that make this a list of deposits with no usable row.
  const deposits = preview([
    'Date,Description,Amount,Maturity date,Interest rate',
    '2026-01-01,Deposit,100.00,2027-01-01,2',
  ])
  equal(deposits.usableRows, 0)
  match(deposits.warnings[0], /^This file lists deposits/)
})

test('whole amounts leave no doubt about their marks', () => {
  setCurrentRegion('JP')
  // A comma before three digits could be a decimal mark or a thousands mark. Under the Japanese
  // region "6,820" must raise no such doubt.
  deepEqual(notes(['利用日,利用先,利用金額', '2026/07/05,しまむら,"6,820"', '2026/08/05,西友,"4,210"']), [])
})

test('what a preview says stands in the language of the window', () => {
  process.env.ORVEL_UI_LANG = 'ja'
  const { warnings } = preview(['日付;内容;金額', '2026/07/01;西友;-500', 'なし;駅;-90'])
  // The variable is removed before the assertion, so a failed comparison cannot leave the later
  // tests in Japanese.
  delete process.env.ORVEL_UI_LANG
  deepEqual(warnings, [
    '1行を除外します：3行目（「なし」は日付ではありません）。',
    'セミコロン区切りのファイルとして読みました。',
  ])
})

test('a preview tells how the file was read and what is left out of it', () => {
  const unread = Array.from({ length: 30 }, (_, index) => `${index + 1}.01.2026;Shop;x;Food`)
  const read = Array.from({ length: 30 }, () => '03.02.2026;Shop;-1,50;Food')
  const analysis = preview([
    'Account 12 34',
    'Datum;Text;Betrag;Kategorie',
    ...unread,
    '01.02.2026;Corner Bakery;-1.012,509;Lebensmittel',
    '02.02.2026;Tooth fairy;5,00;Wunder',
    ...read,
  ])
  const { totalRows, usableRows, skippedRows, dateRange, delimiter, categoryPlan, rejected } = analysis
  // The 62 rows are 30 unreadable ones, two single ones and 30 readable ones; the title and the
  // header are not counted.
  deepEqual([totalRows, usableRows, skippedRows, delimiter], [62, 32, 30, ';'])
  // The unreadable rows are dated from 1 January on, yet the range starts in February: rows that
  // are left out do not widen it.
  deepEqual(dateRange, { first: '2026-02-01', last: '2026-02-03' })
  // The list of rejected rows stops at 25 although 30 were skipped, so the full count has to be
  // taken from skippedRows.
  deepEqual(
    [rejected.length, rejected[0]],
    [25, { line: 3, reason: '"x" is not an amount', text: '1.01.2026;Shop;x;Food' }],
  )
  // Only the first three bad lines are spelled out. The one rounded amount is -1.012,509, which
  // becomes -1012.51.
  deepEqual(analysis.warnings, [
    '30 rows are left out: line 3 ("x" is not an amount), line 4 ("x" is not an amount), line 5 ("x" is not an amount), and more.',
    'amountsRounded|{"n":1,"currency":"USD"}',
    'headingLines|{"n":1,"line":2}',
    'Read as semicolon-separated, with a decimal comma.',
  ])
  // Ids are looked up in the ledger by name, so the expectation does not depend on how categories
  // are numbered.
  const known = (leaf: string) => ({ outcome: 'orvel', id: categoryIdsByName().get(leaf), leaf })
  // Food stands in 60 lines but counts 30, because rejected rows are left out. Wunder matches no
  // known category, so it stays the person's own, without an id, and its single row of 5,00 is
  // placed under Income.
  deepEqual(categoryPlan, [
    { label: 'Food', rows: 30, ...known('Other Food & Dining') },
    { label: 'Lebensmittel', rows: 1, ...known('Groceries') },
    { label: 'Wunder', rows: 1, outcome: 'own', id: null, leaf: null, group: 'Income' },
  ])
  deepEqual(analysis.preview[0], {
    date: '2026-02-01',
    name: 'Corner Bakery',
    merchant: 'Corner Bakery',
    amount: -1012.51,
    category: 'Groceries',
    account: 'Everyday',
    filed: { category: 'Groceries', source: 'file' },
  })
})

test('a running balance proves the signs, or shows that they are turned', () => {
  const rows = (sign: number) =>
    ['Date,Description,Amount,Balance'].concat(
      [100, 90, 70, 95, 60].map((balance, day, all) => {
        // Each amount is the step from the balance before: 100, -10, -20, 25 and -35. With sign -1
        // all of them are turned while the balances stay as they are.
        const amount = (day === 0 ? 100 : balance - all[day - 1]) * sign
        return `2026-01-0${day + 1},Shop ${day},${amount.toFixed(2)},${balance.toFixed(2)}`
      }),
    )
  deepEqual(notes(rows(1)), [])
  // Four and not five, because the first row has no earlier balance to be checked against.
  deepEqual(notes(rows(-1)), ['balanceBroken|{"n":"4"}'])
})

test('a running balance also proves the signs where it is owed, or printed once a day', () => {
  // In the first table a purchase raises what is owed, from 104.50 by 20.00 to 124.50, and a
  // payment lowers it. The second runs from new to old and prints a balance only on the first line
  // of each day, so the amounts of a day must be added up: 60.00 - 10.00 + 100.00 = 150.00.
  for (const lines of [
    [
      'Date,Description,Amount,Balance owed',
      '2026-01-01,Shop,4.50,104.50',
      '2026-01-02,Grocer,20.00,124.50',
      '2026-01-03,Payment received,-100.00,24.50',
      '2026-01-04,Cafe,5.50,30.00',
    ],
    [
      'Date,Description,Amount,Balance',
      '2026-01-03,Shop,-10.00,150.00',
      '2026-01-03,Shop,100.00,',
      '2026-01-02,Shop,-20.00,60.00',
      '2026-01-02,Shop,-10.00,',
      '2026-01-01,Shop,-5.50,90.00',
      '2026-01-01,Shop,-4.50,',
    ],
  ]) {
    deepEqual(notes(lines), [], lines[0])
  }
})

test('the balances that a statement prints are held against its rows', () => {
  const rows = (closing: string) => [
    'Date,Description,Amount',
    '2026-01-01,Opening balance,100.00',
    '2026-01-02,Shop,-30.00',
    '2026-01-03,Deposit,10.00',
    `2026-01-04,Closing balance,${closing}`,
  ]
  // Notes on signs are filtered out, because three small amounts may raise them and this test is
  // about the balances alone.
  const told = (closing: string) => notes(rows(closing))!.filter((note) => !note.startsWith('sign'))
  // 100.00 - 30.00 + 10.00 is 80.00, so the closing line agrees. With 85.00 below, the same rows
  // leave the statement unbalanced.
  deepEqual(told('80.00'), ['summaryLines|{"n":"2"}'])
  deepEqual(told('85.00'), ['summaryLines|{"n":"2"}', 'statementUnbalanced|{"n":"1"}'])

  const amongBalances = [
    'Date,Description,Paid out,Paid in,Balance',
    '2026-01-01,Balance brought forward,,,100.00',
    '2026-01-02,Shop,30.00,,70.00',
    '2026-01-03,Balance carried forward,,,70.00',
  ]
  // Here the two summary lines carry a figure in the balance column only. They are still counted
  // as summaries, and 100.00 - 30.00 = 70.00 leaves nothing to report.
  deepEqual(notes(amongBalances), ['summaryLines|{"n":"2"}'])

  // Without column names it has none itself; a spreadsheet program fills it up.
  const payments = [
    '02/07/2026;-30,00;Carte;;LE FOURNIL;;0;Divers',
    '03/07/2026;900,00;Virement;;ACME SAS;;0;Divers',
  ]
  const balance = '31/07/2026;1234,56;;02348 012345L'
  // The balance line has four fields where a payment has eight, and the second case pads it to
  // eight with empty ones. Its width therefore cannot be what gives it away. Alone in a file, it
  // must not pass for a transaction either.
  for (const [lines, usable] of [
    [[...payments, balance], 2],
    [[...payments, `${balance};;;;`], 2],
    [[balance], 0],
  ] as const)
    equal(preview([...lines]).usableRows, usable)
})

test('what nothing in the file proves is said', () => {
  // Rows are passed without a date, which is added from their position, so a table can hold nine
  // rows at most before the day gets a third digit.
  const table = (header: string, ...rows: string[]) => [
    header,
    ...rows.map((row, day) => `2026-01-0${day + 1},${row}`),
  ]
  // The sign cases turn on small differences: three negative amounts out of four raise no doubt,
  // but a negative salary or card payment among them does, and so does an even split unless the
  // header says "Paid in / out". The later cases each add one doubt: no decimals at all, three
  // digits after the point, an unknown status, a second column of amounts each a tenth larger, or
  // a second date.
  for (const [lines, expected] of [
    [table('Date,Description,Amount', 'Bakery,1.50', 'Grocer,2.50'), ['signUncertain']],
    [table('Date,Description,Amount', 'Bakery,-1.50', 'Grocer,-2.50', 'Cinema,-2.50', 'Florist,3.50'), []],
    [table('Date,Description,Amount', 'Gehalt,1500.00'), []],
    [table('Date,Description,Amount', 'Florist,1.50', 'Bakery,-1.50'), ['signAsWritten']],
    [table('Date,Description,Paid in / out', 'Florist,1.50', 'Bakery,-1.50'), []],
    [
      table('Date,Description,Amount', 'Bakery,-1.50', 'SALARY,-2.50', 'Cinema,-2.50', 'Florist,3.50'),
      ['signAsWritten'],
    ],
    [
      table(
        'Date,Description,Amount',
        'Bakery,1.50',
        'Bakery,-1.50',
        'Grocer,-2.50',
        'PAYMENT - THANK YOU,-3.50',
      ),
      ['signAsWritten'],
    ],
    [
      table('Date,Description,Amount', 'Bakery,-1200', 'Grocer,-3400', 'Cinema,-5600', 'Florist,7'),
      ['amountsWhole'],
    ],
    [
      table('Date,Description,Amount', 'Bakery,-1.234', 'Grocer,-5.678', 'Cinema,-1.111', 'Florist,1.222'),
      ['decimalUnproved'],
    ],
    [
      table(
        'Date,Description,Amount,Status',
        'Bakery,-1.50,Posted',
        'Grocer,-2.50,Posted',
        'Cinema,-2.50,Hold-review',
        'Florist,1.50,Posted',
      ),
      ['statusUnknown|{"n":"1","status":"hold-review"}'],
    ],
    [
      table(
        'Date,Description,Amount,Zorb',
        'Bakery,-1.50,-1.65',
        'Grocer,-2.50,-2.75',
        'Cinema,-3.50,-3.85',
        'Florist,4.50,4.95',
      ),
      ['understudyAmounts|{"used":"Amount","other":"Zorb"}'],
    ],
    [
      table(
        'Date,Description,Amount,Value date',
        'Bakery,-1.50,2026-01-02',
        'Grocer,-2.50,2026-01-02',
        'Cinema,-2.50,2026-01-04',
        'Florist,1.50,2026-01-04',
      ),
      ['twoDates|{"used":"Date","other":"Value date"}'],
    ],
  ] as const) {
    deepEqual(notes([...lines]), expected, lines.join('\n'))
  }
})

test('a file that only the newer rules can read is pointed out, unless it proves the reading or the person chose', () => {
  // Without balances the slice is empty, so neither the header nor the rows get an extra column.
  const table = (balances: string[]) => [
    `Data;Descrizione;Dare;Avere${balances.length > 0 ? ';Saldo' : ''}`,
    ...['02/01/2026;Bar;4,50;', '03/01/2026;Stipendio;;2100,00', '04/01/2026;Affitto;800,00;'].map(
      (row, at) => [row, ...balances.slice(at, at + 1)].join(';'),
    ),
  ]
  // From an assumed 1000,00 before the first row: minus 4,50, plus 2100,00, minus 800,00.
  const proving = ['995,50', '3095,50', '2295,50']
  // With balances the wider reading is still recorded, as proved, but no longer raises a note. As
  // soon as the person maps a column there is no reading check at all.
  for (const [lines, options, found, readingCheck] of [
    [table([]), {}, ['readingWidenedColumns'], { widened: 'Columns', proved: false }],
    [table(proving), {}, [], { widened: 'Columns', proved: true }],
    [table([]), { mapping: { description: 1 } }, [], undefined],
    // The amounts have the signs that the words say.
    [
      ['Datum;Text;Umsatztyp;Betrag', '02.01.26;Bar;Ausgang;-4,50', '03.01.26;Lohn;Eingang;9,00'],
      {},
      [],
      undefined,
    ],
  ] as const) {
    const analysis = preview([...lines], options)
    deepEqual([analysis.notes, analysis.readingCheck], [found, readingCheck], lines[0])
  }
})

test('the amounts of our own tables are beyond doubt', () => {
  const rows = ['A,,-1.234', 'B,,-5.678', 'C,,-1.111', 'D,,1.222'].map((row) => `2026-01-02,${row},,`)
  // Amounts with three digits after the point raise decimalUnproved in another table; under this
  // header they raise nothing.
  deepEqual(notes(['Date,Description,Merchant,Amount,Account,Source Ref', ...rows]), [])

  addRow({ amount: 1234 })
  addRow({ amount: 5678 })
  // Whole positive amounts would otherwise leave signs and decimals open, so the export must be
  // recognised as such.
  deepEqual(notes(exportCsv().split('\n')), [])
})

test('every row of our own export is a transaction, whatever it is called', () => {
  // Two of these names are read as balance lines in a bank's file, and the third holds semicolons
  // that must not be taken for the separator.
  for (const name of ['Opening balance', 'Balance', 'Total; paid; twice']) addRow({ name, amount: -3 })
  const { usableRows, rejected, notes } = preview(exportCsv().split('\n'))
  // The three rows are in the ledger already and still count as usable.
  deepEqual([usableRows, rejected, notes], [3, [], []])
})

test('rows above the header that look like transactions, and lists of pending ones, are pointed out', () => {
  const table = ['Date,Description,Amount', '2026-01-02,Shop,-3.00', '2026-01-03,Shop,-4.00']
  // The line above the header is reported as rejected with its own line number, not silently
  // skipped.
  deepEqual(preview(['2025-12-31,Early shop,-5.00', ...table]).rejected, [
    { line: 1, reason: "above the table's header", text: '2025-12-31,Early shop,-5.00' },
  ])
  equal(notes(table, { fileTitle: 'Pending transactions.csv' })![0], 'pendingCounted|{"n":"2"}')
})

test('rows that bank sync holds already are found', () => {
  for (const [date, amount] of [
    ['2026-01-01', -1],
    ['2026-01-03', -2],
    ['2026-01-05', -3],
    ['2026-02-05', -4],
  ] as const) {
    addRow({ source: 'plaid', account: 'Checking 4421', date, amount })
  }
  // The first three rows lie zero to two days from a synced row of the same amount and match. The
  // fourth is 27 days away from its own and does not.
  const { feedOverlap } = preview([
    'Date,Description,Amount',
    '2026-01-02,A,-1.00',
    '2026-01-03,B,-2.00',
    '2026-01-07,C,-3.00',
    '2026-01-09,D,-4.00',
  ])
  // The range is given in the dates of the file, 2 to 7 January, not in those of the synced rows,
  // which start on the 1st.
  deepEqual(feedOverlap, { matched: 3, account: 'Checking 4421', from: '2026-01-02', to: '2026-01-07' })
})
