/*
 * Checks the whole analysis of a table: which column holds what, how dates, decimal marks and
 * signs are to be read, which rows are moves between own accounts, and whether the file splits by
 * currency. Small tables are written as text with bars between the cells and go through one helper
 * to the analysis, whose findings are then compared field by field. What the table leaves open is
 * settled by the options, the region and the current day, so the tests set these before they
 * analyse.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { analyseTable } from '../../../src/import/table/analyse-table.ts'
import type { TableAnalysis, TableOptions } from '../../../src/import/table/table-records.ts'
import { tableOf } from './table-of.ts'

// The region is shared by the whole module, and some tests switch it to GB or DE. Setting it
// before each test keeps the results independent of the order in which they run.
beforeEach(() => {
  setCurrentRegion('US')
})

/**
 * The first row serves as the header and stays in the rows as well, so row numbers count from the
 * header as 0. A first row of nothing but empty cells marks the table as one without headers.
 */
function analysed(text: string, options?: TableOptions): TableAnalysis {
  const rows = tableOf(text)
  return analyseTable(
    rows[0],
    rows,
    options,
    rows[0].every((cell) => cell === ''),
  )
}

test('an amount column is weighed against a debit and a credit column', () => {
  const cases: [
    what: string,
    table: string,
    amount: number,
    debit: number,
    credit: number,
    picked?: object,
  ][] = [
    [
      'only the sides are filled',
      'Date|Text|Amount|Debit|Credit \n 1.5.24|Tea||3| \n 2.5.24|Pay|||9',
      -1,
      3,
      4,
    ],
    [
      'only the amount is filled',
      'Date|Text|Amount|Debit|Credit \n 1.5.24|Tea|-3|| \n 2.5.24|Pay|9||',
      2,
      -1,
      -1,
    ],
    [
      'a bare amount repeats',
      'Date|Text|Amount|Debit|Credit \n 1.5.24|Tea|3|3| \n 2.5.24|Pay|9||9',
      -1,
      3,
      4,
    ],
    [
      'the person picked the amount',
      'Date|Text|Amount|Debit|Credit \n 1.5.24|Tea||3| \n 2.5.24|Pay|||9',
      ...([2, -1, -1, { amount: 2 }] as const),
    ],
    [
      'the person picked no amount, beside currencies',
      'Date|Text|EUR|USD \n 1.5.24|Tea|3| \n 2.5.24|Pay||9',
      ...([-1, -1, -1, { amount: -1 }] as const),
    ],
    ['no header names the money', 'Date|Text|Ammo \n 1.5.24|Tea|-3 \n 2.5.24|Pay|9', 2, -1, -1],
    ['no header at all', '||| \n 1.5.24|Tea|-3|97 \n 2.5.24|Pay|9|106 \n 3.5.24|Rent|-6|100', 2, -1, -1],
  ]
  // A column of -1 stands for a field that found none. Cases without a picked mapping pass
  // undefined, which leaves the choice to the analysis.
  for (const [what, text, amount, debit, credit, mapping] of cases) {
    const found = analysed(text, { mapping }).mapping
    deepEqual([found.date, found.amount, found.debit, found.credit], [0, amount, debit, credit], what)
  }
})

test('days that could be read both ways are those that have come, or as other dates of the file say', () => {
  const daysFirst = (today: string, ...lines: string[]) => {
    // The day has to be set before the analysis runs, since dates that lie ahead of it speak
    // against a reading.
    process.env.ORVEL_TODAY = today
    return analysed(['Date|Value date|Text|Amount', ...lines].join('\n')).dayFirst
  }
  // Days first, these are 3, 5 and 7 April; months first, they are 4 March, 4 May and 4 July. On 8
  // April two of the latter lie ahead, on 20 June still one, so days first wins. On 20 July they
  // have all come, and the US order applies.
  const april = ['03/04/2026||Tea|-3', '05/04/2026||Bus|-2', '07/04/2026||Bar|-9']
  equal(daysFirst('2026-04-08', ...april), true)
  equal(daysFirst('2026-06-20', ...april), true)
  // On the fourth of each month, up to now.
  equal(daysFirst('2026-07-20', ...april), false)
  // The added row has 13/04/2026 as its value date, and 13 can only be a day. Its booking date,
  // read months first, would also be 4 August and lie ahead.
  equal(daysFirst('2026-07-20', ...april, '08/04/2026|13/04/2026|Tea|-3'), true)
  const rows = tableOf('Date|Text|Amount\n03/04/2026|Tea|-3')
  // The table alone would be read months first on this day, as 4 March has come. The period above
  // it ends on 30/04/2026, where 30 cannot be a month, and that carries over to the dates of the
  // rows.
  equal(analyseTable(rows[0], rows, {}, false, 'From 01/04/2026 to 30/04/2026').dayFirst, true)
})

test('the order of day and month, where the dates leave it open', () => {
  const dates = (header: string) => analysed(`${header}|Text|Amount \n 01/02/2024|Tea|-3.00`)
  // A German header outweighs the US region, while an English one leaves the choice to the region.
  // The order is still reported as ambiguous, because no date proves it.
  deepEqual([dates('Datum').dateOrder, dates('Datum').dayFirst], ['ambiguous', true])
  equal(dates('Booking date').dayFirst, false)
  setCurrentRegion('GB')
  equal(dates('Booking date').dayFirst, true)
  // What the person picked wins over the region, which is still GB here.
  equal(analysed('Date|Text|Amount \n 01/02/2024|Tea|-3', { dayFirst: false }).dayFirst, false)
})

test('the decimal mark comes from the amounts, else the balances, else the ledger’s country', () => {
  // '-3,50' has two digits behind its comma and so proves it as the decimal mark, which makes
  // '-1.200' twelve hundred. In the next table the amount proves nothing, and the balance
  // '3.100,50' has to.
  equal(analysed('Date|Text|Amount \n 1.5.24|Tea|-3,50 \n 2.5.24|Rent|-1.200').decimal, ',')
  equal(analysed('Date|Text|Amount|Balance \n 1.5.24|Tea|-1.200|3.100,50').decimal, ',')
  equal(analysed('Date|Text|Amount \n 1.5.24|Tea|-1.200').decimal, '.')
  setCurrentRegion('DE')
  equal(analysed('Date|Text|Amount \n 1.5.24|Tea|-1.200').decimal, ',')
  // What the application wrote has a point, also where its amounts look like thousands.
  equal(
    analysed('Date|Description|Merchant|Amount|Account|Source Ref \n 2024-05-01|Tea||-1.200||').decimal,
    '.',
  )
})

test('how signs are written', () => {
  // The credits carry a minus just as the debit does, so the letter has to decide and overrides
  // the sign. The column that serves as the flag is then not offered as the type as well.
  const flagged = analysed('Date|Text|Amount|Type \n 1.5.24|Tea|-3|D \n 2.5.24|Pay|-9|C \n 3.5.24|Pay|-8|C')
  deepEqual(flagged.flag, { col: 3, unmarked: null, overridesSign: true })
  equal(flagged.mapping.type, -1)
  // A few days of a card whose purchases are debits without a minus.
  const paid = analysed('Date|Type|Text|Amount \n 2024-05-01|CREDIT|PAYMENT RECEIVED|-900')
  deepEqual([paid.flag.col, paid.cardSigned], [-1, true])
  // There the column tells the kind of card.
  const bought = analysed('Date|Type|Text|Amount \n 2024-05-01|Credit|Tea|-3 \n 2024-05-02|Credit|Shoes|-8')
  deepEqual([bought.flag.col, bought.cardSigned], [-1, false])
  // In both tables tea and rent were spent and the last row came back. If the spending stands
  // there without a minus, the column has to be negated; if it has one, it is taken as written.
  // With a single sign throughout there is nothing to compare, and the answer is null.
  equal(analysed('Date|Text|Debit \n 1.5.24|Tea|3 \n 2.5.24|Rent|8 \n 3.5.24|Back|-2').loneSigned, 'negate')
  equal(
    analysed('Date|Text|Debit \n 1.5.24|Tea|-3 \n 2.5.24|Rent|-8 \n 3.5.24|Back|2').loneSigned,
    'asWritten',
  )
  equal(analysed('Date|Text|Debit \n 1.5.24|Tea|3 \n 2.5.24|Rent|8').loneSigned, null)
  const purchases = 'Date|Text|Amount \n 1.5.24|Tea|3 \n 2.5.24|Shoes|8'
  const ofCard = { fileTitle: 'Visa.csv' }
  // Positive amounts alone do not make a card; the title of the file tips the balance here. An
  // explicit choice of the person overrules the title, as the next check shows.
  deepEqual([analysed(purchases).cardSigned, analysed(purchases, ofCard).cardSigned], [false, true])
  equal(analysed(purchases, { ...ofCard, cardSigned: false }).cardSigned, false)
  // An own export of nothing but refunds.
  const refunds = 'Date|Merchant|Category|Amount|Source|Pending \n 2024-05-01|Shoe shop|Shoes|8.00|csv|no'
  equal(analysed(refunds, ofCard).cardSigned, false)
})

test('moves between accounts of the person are told from what was spent and earned', () => {
  // The numbers are places in the rows with the header as 0, so 3 is the third transaction.
  // Transfer means a move where it stands beside both expense and income, but not beside the kinds
  // of a bank, where rent may be paid by transfer.
  const cases: [what: string, table: string, moved: number[]][] = [
    [
      'a budget',
      'Date|Text|Amount|Kind \n 1.5.24|A|3|Expense \n 2.5.24|B|9|Income \n 3.5.24|C|5|Transfer',
      [3],
    ],
    [
      'a budget with signs',
      'Date|Text|Amount|Type \n 1.5.24|A|-3|Expense \n 2.5.24|B|9|Income \n 3.5.24|C|-5|Transfer',
      [3],
    ],
    ['a wallet', 'Date|Text|Amount|Way \n 1.5.24|A|3|OUT \n 2.5.24|B|9|IN \n 3.5.24|C|5|NEUTRAL', [3]],
    ['a column for it', '日付|内容|金額|振替 \n 2024/5/1|駅|-3|0 \n 2024/5/2|ATM|-9|1', [2]],
    ['the kinds of a bank', 'Date|Text|Amount|Type \n 1.5.24|A|-3|Purchase \n 2.5.24|Rent|-9|Transfer', []],
    ['a column of texts', 'Date|Text|Amount|Transfer \n 1.5.24|A|-3|to Ann \n 2.5.24|Rent|-9|', []],
  ]
  for (const [what, text, moved] of cases) {
    const rows = tableOf(text)
    const found = analyseTable(rows[0], rows).movedRows
    // The analysis hands back the rows themselves and not their numbers, so the expected numbers
    // are turned into rows first.
    deepEqual(
      moved.map((at) => rows[at]),
      [...found],
      what,
    )
  }
})

test('our own export is read as it was written, also from a spreadsheet', () => {
  // The description is the same in each row, which costs the column its place in a table of
  // unknown origin, and the amounts are all positive. Neither may count here, since the headers
  // show that the application wrote the file.
  const found = analysed(`Date|Description|Merchant|Amount|Category|Tags|Source|Pending
    1/5/2026|Balance|Tea house|8.00|Other|an outing with Ann|csv|No
    1/6/2026|Balance|Shoe shop|9.00|Other|an outing with Ben|csv|No
    1/7/2026|Balance|Florist|7.00|Other|an outing with Cem|csv|No`)
  deepEqual([found.mapping.description, found.mapping.merchant, found.textCols], [1, 2, []])
  deepEqual([found.onlyTransactions, found.cardSigned], [true, false])
})

test('a table without a name for its transactions takes the text that changes from row to row', () => {
  const text = `Date|Paid with|Shop|Amount
    1.5.24|Blue card of Ann|Tea house|-3
    2.5.24|Blue card of Ann|Shoe shop|-8
    3.5.24|Old card of Ann B.|Florist|-2
    4.5.24|Blue card of Ann|Bakery|-2`
  const found = analysed(text, { mapping: { category: -1 } })
  // The shop differs in all four rows, while 'Paid with' has two values in four, so the shop gives
  // the name and the other column stays a text.
  deepEqual([found.mapping.description, found.nameFromValues, found.textCols], [2, true, [1]])
  const picked = analysed(text, { mapping: { description: -1 } })
  // Having picked no description, the person gets no name from the values either, and both columns
  // are kept as texts.
  deepEqual([picked.mapping.description, picked.nameFromValues, picked.textCols], [-1, false, [1, 2]])
})

test('a file that mixes currencies is split by them', () => {
  // The column is -1 where the currencies are the headers of separate amount columns, and the list
  // is sorted by code. No split is made where a row marked USD has an amount in euros, since the
  // column then does not tell the currency of the amount.
  const cases: [what: string, table: string, split: TableAnalysis['currencySplit']][] = [
    [
      'a currency column',
      'Date|Text|Amount|Currency \n 1.5.24|Tea|-3|USD \n 2.5.24|Pay|9|EUR \n 3.5.24|Tea|-3|EUR',
      { col: 3, list: ['EUR', 'USD'] },
    ],
    [
      'amounts with the signs of their currencies',
      'Date|Text|Amount|Currency \n 1.5.24|Tea|-$3|USD \n 2.5.24|Pay|€9|EUR \n 3.5.24|Tea|-€3|EUR',
      { col: 3, list: ['EUR', 'USD'] },
    ],
    [
      'amounts all in the account’s currency',
      'Date|Text|Amount|Currency \n 1.5.24|Tea|-€3|USD \n 2.5.24|Pay|€9|EUR',
      null,
    ],
    [
      'what was paid stands beside what was booked',
      'Date|Text|Amount|Paid|Currency \n 1.5.24|Tea|-3|-4|USD \n 2.5.24|Pay|9|9|EUR \n 3.5.24|Tea|-5|-5|EUR',
      null,
    ],
    [
      'a fee and a balance in the currency of the row',
      'Date|Text|Currency|Gross|Fee|Net|Balance \n 1.5.24|Tea|EUR|-3|0|-3|-3 \n 2.5.24|Pay|USD|9|-1|8|8',
      { col: 2, list: ['EUR', 'USD'] },
    ],
    [
      'an amount column for each',
      'Date|Text|USD|EUR \n 1.5.24|Tea|-3| \n 2.5.24|Pay||9 \n 3.5.24|Tea||-3',
      { col: -1, list: ['EUR', 'USD'] },
    ],
    [
      'amounts that alone name them',
      'Date|Text|Amount \n 1.5.24|Tea|-$3 \n 2.5.24|Pay|€9 \n 3.5.24|Tea|-€3',
      { col: 2, list: ['EUR', 'USD'] },
    ],
    ['one currency', 'Date|Text|Amount|Currency \n 1.5.24|Tea|-3|EUR \n 2.5.24|Pay|9|EUR', null],
  ]
  for (const [what, text, split] of cases) {
    deepEqual(analysed(text).currencySplit, split, what)
    // The same tables are read again with splitting turned off, so the option has to win over
    // whatever the file shows.
    equal(analysed(text, { splitCurrencies: false }).currencySplit, null)
  }
  const points = analysed('Date|Text|Amount|Currency \n 1.5.24|Tea|-3|EUR \n 2.5.24|Bonus|90|Points')
  // Points are no currency, so the column is reported apart from the split.
  equal(points.pointsCol, 3)
})

test('a header of which only a part names another field can head what names a row', () => {
  const found = analysed('Datum | Partner | Buchungsinformation | Betrag\n1.6.2026 | Baker | Bread roll | 1')
  deepEqual([found.mapping.merchant, found.textCols], [1, [2]])
})
