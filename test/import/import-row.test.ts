/*
 * Feeds short tables, written as lines of text, through the reading of an import: the text becomes
 * a table, the analysis finds its columns, and the rows come out as usable or as rejected with a
 * reason. No ledger is opened; the tests compare plain values. Language and region are state that
 * all tests here share. So the language is fixed before the first test, as the reasons are
 * compared word for word, and the test that changes the region sets it back.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { analyseBankTable } from '../../src/import/bank-table.ts'
import type { ImportOptions } from '../../src/import/import-records.ts'
import { noneReadableMessage, rejectReason } from '../../src/import/left-out-lines.ts'
import { readTable } from '../../src/import/table/read-table.ts'
import { readTableRows } from '../../src/import/table-rows.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'

setInterfaceLanguage('en')

/** Reads a table whose first line is its header. */
function read(lines: string[], options: ImportOptions = {}) {
  const table = readTable(lines.join('\n'))
  return readTableRows(table, analyseBankTable(table, 'Everyday', options).analysis, 'Everyday')
}

/** Why each row was left out. */
const reasons = (lines: string[]) => read(lines).rejected.map(({ line, reason }) => [line, reason])

test('a row is read with every field that the file has for it', () => {
  const { usable } = read([
    'Date,Description,Merchant,Amount,Category,Category Group,Account,Notes,Source,Pending,Split,Type,Review,Hidden',
    "2026-03-01,'=SUM(A1),Corner Bakery,-12.50,Bread,Food,Joint,'-note,csv,Yes,parent:7,Expense,No,Yes",
  ])
  // Description and notes lose the quote that guards a leading = or -. Yes and No become booleans,
  // and the cell parent:7 comes apart into a role and an id. What the table has no column for is
  // null.
  deepEqual(usable[0].row, {
    date: '2026-03-01',
    name: '=SUM(A1)',
    merchant: 'Corner Bakery',
    amount: -12.5,
    rawCategory: 'Bread',
    rawGroup: 'Food',
    rawType: 'Expense',
    account: 'Joint',
    notes: '-note',
    pending: true,
    split: { role: 'parent', id: '7' },
    rounded: false,
    type: 'expense',
    review: false,
    hidden: true,
    sourceRef: null,
    pfc: null,
    pfcDetail: null,
    entity: null,
  })
})

test('of two people in a row, the other one is named, whoever asked for the money', () => {
  // Ben Ray is in each payment, so he is the person whose file it is. In the charge he stands
  // under To although the money leaves him, and the merchant is still Cleo Fox. The transfer names
  // nobody, so its type has to serve.
  const { usable } = read([
    'Datetime,Type,Note,From,To,Amount (total),Destination',
    '2026-03-01T10:00:00,Payment,Rent,Ann Lee,Ben Ray,"+ $1,150.00",',
    '2026-03-02T10:00:00,Payment,Bagels,Ben Ray,Cleo Fox,- $3.00,',
    '2026-03-03T10:00:00,Charge,Utilities,Cleo Fox,Ben Ray,- $120.00,',
    '2026-03-04T10:00:00,Standard Transfer,,,,- $900.00,Visa Debit *8967',
  ])
  deepEqual(
    usable.map(({ row }) => [row.merchant, row.amount]),
    [
      ['Ann Lee', 1150],
      ['Cleo Fox', -3],
      ['Cleo Fox', -120],
      ['Standard Transfer', -900],
    ],
  )
})

test('what is no transaction is left out with its reason', () => {
  deepEqual(
    reasons([
      'Date,Description,Amount,Status',
      '2026-03-01,Bakery,-1.00,Booked',
      '2026-03-02,Bakery,-2.00,Cancelled',
      'soon,Bakery,-3.00,Booked',
      ',Bakery,-4.00,Booked',
      '2026-03-05,,-5.00,Booked',
      '2026-03-06,Bakery,five,Booked',
      '2026-03-07,Bakery,0.004,Booked',
      '2026-03-08,Opening balance,800.00,Booked',
      ',Thank you for your trust,,',
    ]),
    [
      [3, 'marked "Cancelled"'],
      [4, '"soon" is not a date'],
      [5, 'no date'],
      [6, 'no description'],
      [7, '"five" is not an amount'],
      [8, 'zero amount'],
    ],
  )
  // The second argument matters: with this one, a failed status gives null instead of a text.
  equal(rejectReason({ kind: 'status', status: 'Failed' }, 'mercury'), null)
})

test('a debit and a credit on one row leave their difference, in thousandths where the money has them', () => {
  const lines = [
    'Date,Description,Debit,Credit',
    '2026-03-01,A,12.505,2.000',
    '2026-03-02,B,1.000,',
    '2026-03-03,C,,3.000',
    // Proves the point.
    '2026-03-04,D,,4.50',
  ]
  // A function, because the lines must be read anew once the region has changed. 12.505 out and
  // 2.000 in leave 10.505 spent: -10.5 where money has cents, -10.505 where it has thousandths.
  const amounts = () => read(lines).usable.map(({ row }) => row.amount)
  deepEqual(amounts(), [-10.5, -1, 3, 4.5])
  setCurrentRegion('TN')
  deepEqual(amounts(), [-10.505, -1, 3, 4.5])
  // The region outlives this test, and the next ones read amounts too.
  setCurrentRegion('US')
})

test('a dash on the other side of a row is no amount', () => {
  // A dash, long or short, with or without a currency sign, counts as an empty cell. A word does
  // not: "five" beside 5.00 rejects the row, since half of it would be lost unseen. The last
  // amount has more digits than a JavaScript number holds exactly, and is refused rather than
  // rounded.
  const { usable, rejected } = read([
    'Date,Description,Debit,Credit',
    '2026-03-01,A,1.00,-',
    '2026-03-02,B,2.00,$ -',
    '2026-03-03,C,,3.00',
    '2026-03-04,D,–,4.00',
    '2026-03-05,E,five,5.00',
    '2026-03-06,F,99999999999999999.99,',
  ])
  deepEqual(
    usable.map(({ row }) => row.amount),
    [-1, -2, 3, 4],
  )
  deepEqual(
    rejected.map(({ reason }) => reason),
    ['"five" is not an amount', '"99999999999999999.99" is not an amount'],
  )
})

test('a row without a description is named by its other texts, or else by its kind', () => {
  const { usable } = read([
    'Date,Type,Description,Amount,Info,Transaction ID',
    '2026-03-01,Withdrawal,,-9.00,ann@example.com,4AB12345CD678900E',
    '2026-03-01,Card,Bakery,-1.00,Weekend bread,4AB12345CD678901E',
    '2026-03-02,Card,,-2.00,Corner shop,4AB12345CD678902E',
    '2026-03-03,Interest,,3.00,,4AB12345CD678903E',
    '2026-03-04,,,4.00,,4AB12345CD678904E',
    '2026-03-05,Card,Florist,-5.00,Roses for Ann,4AB12345CD678905E',
    '2026-03-06,Card,Cinema,-6.00,Two seats,4AB12345CD678906E',
  ])
  // The first row's other text is an e-mail address, which is no name, so its kind is used. The
  // third has a usable text and takes that before its kind. The fifth has neither, and its id is
  // all that is left.
  deepEqual(
    usable.map(({ row }) => row.name),
    ['Withdrawal', 'Bakery', 'Corner shop', 'Interest', '4AB12345CD678904E', 'Florist', 'Cinema'],
  )
})

test('the merchant is what names the shop, not its number or account', () => {
  // A labelled merchant is cut out of its text, and a phone or ticket number behind a name is
  // dropped. A description that is nothing but an account or card number gives way to the other
  // column. A short number such as 12 stays part of the name.
  for (const [name, info, merchant] of [
    ['PAYMENT; merchant name: Corner Bakery; ref 991', 'x', 'Corner Bakery'],
    ['HULU 877-8244858 CA', 'Weekend', 'HULU'],
    ['UNITED 0162345678901', 'DEBIT', 'UNITED'],
    ['DE89 3704 0044 0532 0130 00', 'Corner Bakery', 'Corner Bakery'],
    ['123 456 789 012', 'Corner Bakery', 'Corner Bakery'],
    ['4988-****-****-1234  Df', 'Corner Bakery', 'Corner Bakery'],
    ['Corner Bakery 12', 'Weekend bread', 'Corner Bakery 12'],
    ['Перевод Ивану на карту 4276 1234 5678', 'Долг за обед', 'Перевод Ивану на карту 4276 1234 5678'],
  ]) {
    const rows = [
      'Date,Description,Amount,Info',
      `2026-03-01,${name},-1.00,${info}`,
      '2026-03-02,Shop,-2.00,Other',
    ]
    // The description goes along as the message, so that a failure tells which case it was.
    equal(read(rows).usable[0].row.merchant, merchant, name)
  }
})

test('where a table names both sides of a payment, the merchant is the one that is not the person', () => {
  // Nothing says who the person is; that has to come from the rows, where Jana Berger pays in one
  // and is paid in the next. With her on both sides she is all there is to name, but with the
  // payer empty the purpose, Zinsen, is preferred to her.
  const { usable } = read([
    'Datum;Zahlungspflichtige*r;Zahlungsempfänger*in;Verwendungszweck;Betrag',
    '01.03.26;Jana Berger;Corner Bakery;Brot;-1,00',
    '02.03.26;Acme GmbH;Jana Berger;Gehalt;2,00',
    '03.03.26;Jana Berger;Jana Berger;Sparen;-3,00',
    '04.03.26;;Jana Berger;Zinsen;4,00',
  ])
  deepEqual(
    usable.map(({ row }) => row.merchant),
    ['Corner Bakery', 'Acme GmbH', 'Jana Berger', 'Zinsen'],
  )
})

test('of several columns for the other side, the first one filled names it', () => {
  const { usable } = read([
    'Date,Beneficiary,Payer,Counterparty name,Description,Amount',
    '2026-03-01,Corner Bakery,,,Weekend bread,-1.00',
    '2026-03-02,,,Acme Ltd,Invoice 7,2.00',
    '2026-03-03,Cinema,,,,-3.00',
    '2026-03-04,,,,Account fee,-4.00',
    '2026-03-05,USD 20.00 @ 1.38,,,Hotel Luna,-27.60',
  ])
  // Name and merchant fill in for each other: without a description the cinema is both, and
  // without another side the account fee is. Where both exist they stay apart, and the merchant
  // loses its legal form, Ltd.
  deepEqual(
    usable.map(({ row }) => [row.name, row.merchant]),
    [
      ['Weekend bread', 'Corner Bakery'],
      ['Invoice 7', 'Acme'],
      ['Cinema', 'Cinema'],
      ['Account fee', 'Account fee'],
      // An amount in another money is nobody.
      ['Hotel Luna', 'Hotel Luna'],
    ],
  )
})

test('a status of a row that never happened is known in other words and languages', () => {
  // The first row is completed and so not in the result. The reason quotes the cell as the file
  // has it, whatever the language of the interface.
  deepEqual(
    reasons([
      'Date,Description,Amount,상태',
      '2026-03-01,A,-1.00,완료',
      '2026-03-02,B,-2.00,취소',
      '2026-03-03,C,-3.00,Denied',
      '2026-03-04,D,-4.00,removed',
    ]),
    [
      [3, 'marked "취소"'],
      [4, 'marked "Denied"'],
      [5, 'marked "removed"'],
    ],
  )
})

test('each currency of a file lands in an account of its own', () => {
  const { usable } = read([
    'Date,Description,Amount,Currency,Account',
    '2026-03-01,A,-1.00,EUR,Visa',
    '2026-03-02,B,-2.00,usd,Visa',
    '2026-03-03,C,-3.00,EUR,',
  ])
  // The code is put in capitals, so usd and USD would share an account. An empty account cell
  // falls back on the name given for the import, and gets its currency too.
  deepEqual(
    usable.map(({ row }) => row.account),
    ['Visa · EUR', 'Visa · USD', 'Everyday · EUR'],
  )
})

test('a file without a single transaction says why', () => {
  const header = 'Date,Description,Amount'
  // Two rows fail for the same reason, which the message gives once. With the three lines below
  // that are no transactions, this makes the 6 rows it counts.
  const unread = ['soon,A,-1.00', 'soon,B,-1.00', '2026-03-01,C,0.00']
  const others = ['2026-03-01,Opening balance,5.00', ',Thank you,', ',Good bye,']
  equal(
    noneReadableMessage(read([header, ...unread, ...others])),
    `None of the 6 rows under the header could be read as a transaction ("soon" is not a date, zero amount; one line is the file's own balance or total; 2 lines have no date and no amount), so nothing can be imported from this file. Check the columns below, or export the file again from the bank.`,
  )
  equal(
    noneReadableMessage(read([header, '2026-03-01,A,0.00'])),
    'The one row under the header could not be read as a transaction (zero amount), so nothing can be imported from this file. Check the columns below, or export the file again from the bank.',
  )
  // One usable row is enough for null.
  equal(noneReadableMessage(read([header, ...unread, '2026-03-01,A,5.00'])), null)
})
