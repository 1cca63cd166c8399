/*
 * Runs printed statements through both steps of reading a PDF: read turns a drawn page into
 * positioned texts, pdfPagesToText makes lines and places of them, and parsePdfStatementText makes
 * rows and warnings of those. The offset at which a word is typed in a template is therefore its
 * position on the page, and shifting it by a few blanks can move an amount into another column.
 */
import { deepEqual, match } from 'node:assert/strict'
import { test } from 'node:test'
import { pdfPagesToText } from '../../../src/import/readers/pdf-page-text.ts'
import { parsePdfStatementText } from '../../../src/import/readers/pdf-statement.ts'

/** Reads a page whose texts stand where they do here; two blanks part them. */
function read(page: string) {
  // The first line of each template is empty and matches nothing, so it only moves the rest down
  // by one step.
  const items = page.split('\n').flatMap((line, row) =>
    Array.from(line.matchAll(/\S+(?: \S+)*/g), ({ 0: str, index }) => {
      // One typed character is 6 units wide, so a text at offset 13 begins at 78. Lines lie 13
      // apart, more than the height of 9, and a blank line doubles that gap.
      return { str, x: index * 6, y: 800 - row * 13, width: str.length * 6, height: 9, fontSize: 9 }
    }),
  )
  const { text, places } = pdfPagesToText([items])
  const { rows, warnings } = parsePdfStatementText(text, places)
  return { rows: rows.map(({ date, amount, description }) => `${date} ${amount} ${description}`), warnings }
}

test('the amount of a row may stand below the line with its day', () => {
  const { rows } = read(`
Your Statement                               1 June to 30 June 2026
Date         Payment type and details              Paid out      Paid in      Balance
31 May 26    BALANCE BROUGHT FORWARD                                           500.00
02 Jun 26    VIS  HILL STORES
                  LONDON                              25.00                    475.00
05 Jun 26    CR   ACME LTD                                       2,000.00    2,475.00
07 Jun 26    VIS  CORNER BAKERY
                  LEEDS                                5.00
             SO   LANDLORD                           900.00                  1,570.00
30 Jun 26    BALANCE CARRIED FORWARD                                         1,570.00`)
  // LANDLORD has no day of its own and takes that of 7 June. The balances brought and carried
  // forward yield no rows. 2,475.00 less 5.00 and 900.00 is the printed 1,570.00.
  deepEqual(rows, [
    '2026-06-02 -25.00 VIS HILL STORES LONDON',
    '2026-06-05 2000.00 CR ACME LTD',
    '2026-06-07 -5.00 VIS CORNER BAKERY LEEDS',
    '2026-06-07 -900.00 SO LANDLORD',
  ])
})

test('a long text may push the amount onto a line of its own', () => {
  const { rows } = read(`
Account statement                      1 March 2024 to 31 March 2024
Date         Description               Amount        Balance
4 Mar        Harbour Foods             -12.50         987.50
5 Mar        Everything for a long summer by the sea
             10.02.24 USD 85.00        -80.00         907.50
6 Mar        Everything for a long winter in the hills
                                       -20.00         887.50
7 Mar        Linden Ltd               1,000.00      1,887.50`)
  // USD 85.00 stays in the description because -80.00 stands in the amount column, and 987.50 less
  // 80.00 is the printed 907.50. On 6 March the amount has no text beside it and belongs to the
  // line above.
  deepEqual(rows, [
    '2024-03-04 -12.50 Harbour Foods',
    '2024-03-05 -80.00 Everything for a long summer by the sea 10.02.24 USD 85.00',
    '2024-03-06 -20.00 Everything for a long winter in the hills',
    '2024-03-07 1000.00 Linden Ltd',
  ])
})

test('what a card prints below its purchases is none', () => {
  const { rows, warnings } = read(`
Credit card statement                                 Statement date 27 March 2024
Date         Description                                     Amount
01 March     PAYMENT RECEIVED - THANK YOU                  150.00CR
04 March     HARBOUR FOODS LONDON                             12.50
09 March     AMAZON                                           42.00
             Interest at 1.9%                                  1.20
             J SMITH: total new spend                         55.70
             Minimum payment                                  25.00
             Your credit limit                             3,000.00
             Something else                                    9.99`)
  // Plain figures become money out, and CR turns one into money in. Interest has no day and takes
  // 9 March. The total of 55.70 is 12.50, 42.00 and 1.20 together, so a row for it would count
  // them twice.
  deepEqual(rows, [
    '2024-03-01 150.00 PAYMENT RECEIVED - THANK YOU',
    '2024-03-04 -12.50 HARBOUR FOODS LONDON',
    '2024-03-09 -42.00 AMAZON',
    '2024-03-09 -1.20 Interest at 1.9%',
  ])
  // Four lines yield no row, but the count is 1: the total, the minimum payment and the credit
  // limit are known to be no purchases.
  match(warnings.join(), /^1 PDF line was left out because its date could not be read/)
})

test('what is not booked stays out, and is told', () => {
  const { rows, warnings } = read(`
Account statement                             1 March 2024 to 31 March 2024
Pending from 1 March 2024 to 31 March 2024
Start date     Description             Money out      Money in
30 Mar 2024    Bakery                       4.00
Account transactions from 1 March 2024 to 31 March 2024
Date           Description             Money out      Money in     Balance
4 Mar 2024     Harbour Foods               12.50                    987.50
15 Mar 2024    Linden Ltd                             2,000.00    2,987.50
Reverted from 1 March 2024 to 31 March 2024
Start date     Description             Money out      Money in
20 Mar 2024    Taxi                        33.00`)
  deepEqual(rows, ['2024-03-04 -12.50 Harbour Foods', '2024-03-15 2000.00 Linden Ltd'])
  // Taxi under Reverted is left out too but not counted here, so the number covers the pending
  // section alone.
  match(warnings.join(), /^1 pending entry is left out/)
})

test('a column of short days may stand between the amounts and the balance', () => {
  const { rows } = read(`
Statement From - To    FEB 29/24 - MAR 28/24
Description            Withdrawals      Deposits     Date      Balance
STARTING BALANCE                                     FEB29    1,000.00
HARBOUR FOODS                12.50                   MAR04      987.50
ACME PAY                                2,000.00     MAR15    2,987.50`)
  deepEqual(rows, ['2024-03-04 -12.50 HARBOUR FOODS', '2024-03-15 2000.00 ACME PAY'])
})

test('a text that ends like an amount or a day leaves both columns alone', () => {
  const { rows, warnings } = read(`
Statement                                     1 March 2024 to 31 March 2024
Date         Description              Value date      Amount      Balance
             Opening balance                                     1,000.00
4 Mar        Invoice 12.50            4 Mar           -80.00
4 Mar        Voucher 50 EUR           4 Mar           -20.00       900.00
5 Mar        1043                     5 Mar          -100.00       800.00
5 Mar        Summer camp 2024-07-01   5 Mar          -300.00       500.00
             Closing balance                                       500.00`)
  // Taking 2024-07-01 for the day would move the last row from March to July, and taking 12.50 for
  // the amount would lose the -80.00.
  deepEqual(rows, [
    '2024-03-04 -80.00 Invoice 12.50',
    '2024-03-04 -20.00 Voucher 50 EUR',
    '2024-03-05 -100.00 1043',
    '2024-03-05 -300.00 Summer camp 2024-07-01',
  ])
  // The first row prints no balance, so 900.00 can only be checked over two rows: 1,000.00 less
  // 80.00 and 20.00. A misread amount would break that sum.
  deepEqual(warnings, [])
})

test('the title of a section is no part of the text below it', () => {
  const { rows } = read(`
Credit card statement                           March 1 - March 31, 2024
Date         Description                            Amount
             Payments and credits
15 March     ABC                                    200.00

             Purchases
4 March      Harbour Foods                           12.50
9 March      Amazon                                  42.00`)
  // The titles stay out of the descriptions but still count: ABC and its unsigned 200.00 show no
  // direction, so money in rests on Payments and credits, while the plain amounts under Purchases
  // become negative.
  deepEqual(rows, ['2024-03-15 200.00 ABC', '2024-03-04 -12.50 Harbour Foods', '2024-03-09 -42.00 Amazon'])
})
