import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { parsePdfStatementText } from '../../../src/import/readers/pdf-statement.ts'

/** The rows as "date amount description". */
const rowsOf = (text: string) =>
  parsePdfStatementText(text).rows.map(({ date, amount, description }) => `${date} ${amount} ${description}`)

test('statements of many banks come out row by row', () => {
  for (const [text, ...rows] of [
    [
      `Kontoauszug vom 15.12.2023 bis 14.01.2024
       Buchung Valuta Text Betrag
       Alter Kontostand 1.000,00
       28.12. 27.12. Kartenzahlung Bäckerei Lindner 4,50-
       Auental DE
       02.01. 02.01. Gehalt 2.000,00+
       Neuer Kontostand 2.995,50`,
      '2023-12-27 -4.50 Kartenzahlung Bäckerei Lindner Auental DE',
      '2024-01-02 2000.00 Gehalt',
    ],
    // The day is printed once, and two shops have names like those of balances.
    [
      `Statement 1 March 2024 to 31 March 2024
       Date   Details   Paid out   Paid in   Balance
       4 March   TOTAL FILLING STATION   40.00 DR
       NEW BALANCE LEEDS   85.00 DR   875.00
       5 March   Anna   20.00 CR   895.00
       31 March   Total   125.00 DR   20.00 CR`,
      '2024-03-04 -40.00 TOTAL FILLING STATION',
      '2024-03-04 -85.00 NEW BALANCE LEEDS',
      '2024-03-05 20.00 Anna',
    ],
    // The amount stands in the last line of a text that begins with the day.
    [
      `1 June to 30 June 2026
       Date   Payment type and details   Paid out   Paid in   Balance
       31 May 26   BALANCE BROUGHT FORWARD   500.00
       02 Jun 26   VIS   HILL STORES
       LONDON   25.00 DR   475.00
       05 Jun 26   CR   ACME LTD   2,000.00 CR   2,475.00
       07 Jun 26   VIS   CORNER BAKERY
       LEEDS   5.00 DR
       SO   LANDLORD   900.00 DR   1,570.00
       30 Jun 26   BALANCE CARRIED FORWARD   1,570.00`,
      '2026-06-02 -25.00 VIS HILL STORES LONDON',
      '2026-06-05 2000.00 CR ACME LTD',
      '2026-06-07 -5.00 VIS CORNER BAKERY LEEDS',
      '2026-06-07 -900.00 SO LANDLORD',
    ],
    // So it does where others of the same day name it again.
    [
      `June 1, 2026 - June 30, 2026
       Date   Description   Additions   Subtractions   Balance
       6/1   Purchase authorized on 05/30 Hill Stores
       Oakland CA Card 1234   25.00 DR   975.00
       6/3   Payroll   2,500.00 CR
       6/3   Check   1,200.00 DR   2,275.00`,
      '2026-06-01 -25.00 Purchase authorized on 05/30 Hill Stores Oakland CA Card 1234',
      '2026-06-03 2500.00 Payroll',
      '2026-06-03 -1200.00 Check',
    ],
    // No day above the twelfth: the month is the number that stays.
    [
      `Date   Description   Amount
       03/04/2024   Elm Power   -12.50
       03/05/2024   Payroll   1,200.00
       03/11/2024   Diner   -8.00`,
      '2024-03-04 -12.50 Elm Power',
      '2024-03-05 1200.00 Payroll',
      '2024-03-11 -8.00 Diner',
    ],
    // The text comes first; below, the last figure is the balance, though no heading says so.
    [
      `Ein Text   04.03.2024   -12,50€
       Noch einer   25.03.2024   +2.000,00€`,
      '2024-03-04 -12.50 Ein Text',
      '2024-03-25 2000.00 Noch einer',
    ],
    [
      `4.3.2024   Platba   12,50-   987,50
       25.3.2024   Ana   2 000,00   2 987,50`,
      '2024-03-04 -12.50 Platba',
      '2024-03-25 2000.00 Ana',
    ],
    // Deposits and withdrawals are listed apart, without signs.
    [
      `March 1, 2024 through March 31, 2024
       DEPOSITS AND ADDITIONS
       DATE DESCRIPTION AMOUNT
       03/20   Oakridge   $1,250.00
       ELECTRONIC WITHDRAWALS
       DATE DESCRIPTION AMOUNT
       03/22   Elm   $120.45`,
      '2024-03-20 1250.00 Oakridge',
      '2024-03-22 -120.45 Elm',
    ],
    [
      `期間 2024年3月1日～2024年3月31日
       日付   摘要   お支払金額   お預り金額   差引残高
       2024年3月4日   みどりパン   500 DR   9,500
       2024年3月5 日   給与   200,000 CR   209,500`,
      '2024-03-04 -500.00 みどりパン',
      '2024-03-05 200000.00 給与',
    ],
    // Dinars have three decimals.
    [
      `Currency KWD
       05/03/2024   Linden Stores   12.500 DR
       16/03/2024   Salary   1,200.255 CR`,
      '2024-03-05 -12.50 Linden Stores',
      '2024-03-16 1200.2550 Salary',
    ],
    // The balances of each day are listed too, and a day below ten has one digit.
    [
      `March 2024, printed 04/01/2024
       Date   Description   Amount
       3/4   Elm   -5.00
       3/15   Oakridge   20.00
       Date   Balance   Date   Balance
       3/4   95.00   3/15   115.00`,
      '2024-03-04 -5.00 Elm',
      '2024-03-15 20.00 Oakridge',
    ],
    // Beside an amount, a number without decimals names a document. The balance is spelt out.
    [
      `Data   Histórico   Documento   Valor   Saldo
       01/03/2024   Padaria   4.471   13,40 D
       02/03/2024   Pix   30.101   50,00 D   1.140,78 C
       03/03/2024   S A L D O   1.140,78 C`,
      '2024-03-01 -13.40 Padaria 4.471',
      '2024-03-02 -50.00 Pix 30.101',
    ],
    // The value date comes last.
    [
      `Datum   Text   Betrag   Saldo   Valuta
       04.03.2024   Linde   -12,50   987,50   05.03.2024
       25.03.2024   Anna   2.000,00   2.987,50   25.03.2024`,
      '2024-03-05 -12.50 Linde',
      '2024-03-25 2000.00 Anna',
    ],
    // A day stands above its transactions.
    [
      `Monday 4 March 2024
       Elm   -£12.50
       Oak   -£4.00
       Friday 15 March 2024
       Anna   +£20.00`,
      '2024-03-04 -12.50 Elm',
      '2024-03-04 -4.00 Oak',
      '2024-03-15 20.00 Anna',
    ],
    // A reference comes first, and it is no number of a security.
    [
      `FT24064X1Y28   2024-03-04 10:12:33   Elm   -5.00
       FT24075B2Z31   2024-03-15 09:00:01   Anna   20.00`,
      '2024-03-04 -5.00 Elm',
      '2024-03-15 20.00 Anna',
    ],
    // Two equal purchases below a heading are no running title, and an amount may have slipped to the next line.
    [
      `Datum   Text   Betrag
       04.03.2024   Kaffee   -2,80
       04.03.2024   Kaffee   -2,80
       05.03.2024   Ein langer Text
       -1.234,56
       Seite 1 von 1`,
      '2024-03-04 -2.80 Kaffee',
      '2024-03-04 -2.80 Kaffee',
      '2024-03-05 -1234.56 Ein langer Text',
    ],
    // The day of the statement is written in full, those of the rows are not.
    [
      `30 June 2024
       Date   Details   Amount
       03 Jun 24   TESCO   -12.50
       04 Jun 24   Anna   20.00`,
      '2024-06-03 -12.50 TESCO',
      '2024-06-04 20.00 Anna',
    ],
  ]) {
    deepEqual(rowsOf(text), rows)
  }
})

test('dates that could be read both ways are read as the country writes them', () => {
  const dateOf = (text: string, monthFirst: boolean) =>
    parsePdfStatementText(text, [], monthFirst).rows.map(({ date }) => date)
  const short = '04/03/2024 Elm -5.00'
  deepEqual([dateOf(short, false), dateOf(short, true)], [['2024-03-04'], ['2024-04-03']])
  // Months apart in one reading, days in the other.
  deepEqual(dateOf('04/03/2024 Elm -5.00\n09/03/2024 Oak -5.00', true), ['2024-03-04', '2024-03-09'])
  deepEqual(dateOf('24/03/05 Elm -5.00', true), ['2024-03-05'])
})

test('a day without its year gets that of the statement, whatever else is dated', () => {
  const datesOf = (text: string) => parsePdfStatementText(text, [], true).rows.map(({ date }) => date)
  for (const [text, ...dates] of [
    // An offer ends next year.
    [
      'February 28 - March 27, 2024\nOffer ends 06/30/2025\n02/29 Elm -5.00\n03/05 Oak -5.00',
      '2024-02-29',
      '2024-03-05',
    ],
    [
      'Closing date 03/27/2024\nOffer ends 06/30/2025\n03/05 Elm -5.00\n03/20 Oak -5.00',
      '2024-03-05',
      '2024-03-20',
    ],
    // The insurance is paid for another year.
    [
      'Alter Kontostand vom 29.02.2024 90,00 H\n04.03. Elm 5,00 S\nBeitrag 01.01.2023 - 31.12.2023\n15.03. Oak 5,00 S\nBeitrag 01.04.2024 - 31.03.2025\nNeuer Kontostand vom 28.03.2024 80,00 H',
      ...['2024-03-04', '2024-03-15'],
    ],
    // Only the opening balance has its day in full.
    [
      'Balance brought forward from 28th Feb 2024 90.00\n4th Mar Elm 5.00 DR\n25th Mar Oak 5.00 DR',
      '2024-03-04',
      '2024-03-25',
    ],
    // A whole year, and a month.
    [
      'Stand 31.12.2023\n05.02. Elm -5,00\n05.07. Oak -5,00\n28.12. Ash -5,00',
      '2023-02-05',
      '2023-07-05',
      '2023-12-28',
    ],
    ['Statement for March 2024\n03/04 Elm -5.00\n03/20 Oak -5.00', '2024-03-04', '2024-03-20'],
  ]) {
    deepEqual(datesOf(text), dates)
  }
})

test('a card writes purchases plain, and payments with a minus or apart', () => {
  const card = (lines: string) =>
    rowsOf(`Credit card statement\nCredit limit £3,000.00\nDate Description Amount\n${lines}`)
  deepEqual(
    card('14/01/2024 Harbour Foods 12.50\n20/01/2024 Thanks -200.00\n21/01/2024 Balance Bikes 30.00'),
    ['2024-01-14 -12.50 Harbour Foods', '2024-01-20 200.00 Thanks', '2024-01-21 -30.00 Balance Bikes'],
  )
  // Others write it behind the amount, or in brackets.
  for (const payment of ['200.00-', '(200.00)']) {
    deepEqual(
      card(`14/01/2024 Harbour Foods 12.50\n15/01/2024 Elm 8.00\n20/01/2024 Direct debit ${payment}`),
      ['2024-01-14 -12.50 Harbour Foods', '2024-01-15 -8.00 Elm', '2024-01-20 200.00 Direct debit'],
    )
  }
  deepEqual(
    card('Payments and credits\n20/01/2024 Thanks 200.00\nPurchases\n14/01/2024 Harbour Foods 12.50'),
    ['2024-01-20 200.00 Thanks', '2024-01-14 -12.50 Harbour Foods'],
  )
  // More payments than purchases, and nothing but a return.
  deepEqual(
    card(
      'Payments\n20/01/2024 ABC -200.00\n21/01/2024 ABC -50.00\nPurchases\n14/01/2024 Harbour Foods 12.50',
    ),
    ['2024-01-20 200.00 ABC', '2024-01-21 50.00 ABC', '2024-01-14 -12.50 Harbour Foods'],
  )
  deepEqual(card('Payments and credits\n20/01/2024 Harbour Foods -12.50'), ['2024-01-20 12.50 Harbour Foods'])
  // Others write the purchases with a minus.
  deepEqual(card('14/01/2024 Harbour Foods -12.50\n15/01/2024 Elm -8.00\n20/01/2024 ABC 200.00'), [
    ...['2024-01-14 -12.50 Harbour Foods', '2024-01-15 -8.00 Elm', '2024-01-20 200.00 ABC'],
  ])
  // The points of a purchase beside its amount make no table of points.
  deepEqual(card('Date Description Reward Points Amount\n14/01/2024 Harbour Foods 12   1,340.00'), [
    '2024-01-14 -1340.00 Harbour Foods 12',
  ])
  // A card that belongs to an account does not turn the signs of its statement.
  for (const elm of ['-5.00', '5.00-']) {
    deepEqual(rowsOf(`Visa 1234\n01/03/2024 Elm ${elm}\n15/03/2024 Anna 9.00\n16/03/2024 Ben 9.00`), [
      '2024-03-01 -5.00 Elm',
      '2024-03-15 9.00 Anna',
      '2024-03-16 9.00 Ben',
    ])
  }
})

test('balances give the signs that nothing else shows', () => {
  const statement = (closing: string, ...amounts: string[]) =>
    rowsOf(
      `Saldo anterior 100,00\n${amounts.map((amount, index) => `1${index}/03/2024 Xyz ${amount}`).join('\n')}\nSaldo final ${closing}`,
    )
  deepEqual(statement('65,00', '30,00', '5,00'), ['2024-03-10 -30.00 Xyz', '2024-03-11 -5.00 Xyz'])
  // Either of the two could be the one that came in.
  deepEqual(statement('100,00', '10,00', '10,00'), [])
})

test('what is missing or does not agree is said', () => {
  const warningsOf = (text: string) => parsePdfStatementText(text).warnings
  const running = (balance: string) =>
    `Date Text Amount Balance\n01/03/2024 A -5.00 95.00\n14/03/2024 B -5.00 ${balance}\n15/03/2024 C -5.00 85.00`
  deepEqual(warningsOf(running('90.00')), [])
  match(warningsOf(running('91.00'))[0], /^2 rows do not agree/)
  match(
    warningsOf('Opening balance 100.00\n14/03/2024 Elm -5.00\nClosing balance 90.00')[0],
    /^One statement's balances do not add up/,
  )
  const unsigned = parsePdfStatementText('14/03/2024 Xyz 5.00\n15/03/2024 Refund 7.00')
  equal(unsigned.rows.length, 1)
  deepEqual(unsigned.skipped, [{ line: 1, reason: 'whether 5.00 is money in or out could not be read' }])
  match(unsigned.warnings[0], /^This statement prints no running balance/)
  match(unsigned.warnings[1], /^1 line of the statement is left out/)
  match(warningsOf('31/02/2024 Elm -5.00')[1], /its date could not be read/)
  match(
    warningsOf('14/03/2024 Elm 5.00 DR\n14/03/2024 Oak 5.00 DR\nYesterday Anna 9.00 CR')[1],
    /its date could/,
  )
})

test('a statement of securities has no rows', () => {
  const { investment, rows } = parsePdfStatementText(
    'Depotauszug\n01.03.2024 Kauf 10 Stück ISIN DE0001234567 1.000,00-\n05.03.2024 Verkauf 5 Stück 600,00',
  )
  deepEqual([investment, rows], [true, []])
})
