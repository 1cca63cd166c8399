/*
 * Imports files by turns into one ledger and checks what the preview offers before each: the
 * account, how many rows are held already, how signs and days are read, and whether the rows
 * repeat those of another kind of file. The helper returns the offered account, the held rows and
 * the number inserted, so a test sees both the promise and the result. Each import is remembered
 * and shapes the next offer, so steps cannot change places. Tests that only ask the preview leave
 * the ledger as it is.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { ledgerDb } from '../../src/budget/ledger/ledger-file.ts'
import type { ImportOptions } from '../../src/import/import-records.ts'
import { analyzeCsv } from '../../src/import/preview.ts'
import { importSample } from '../../src/import/sample.ts'
import { importCsv } from '../../src/import/write.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()
beforeEach(emptyLedger)

/** Rows of one shop, one for each day of a month. */
const rows = (shop: string, month: string, ...days: number[]) =>
  days.map((day) => `2026-${month}-${String(day).padStart(2, '0')},${shop} ${day},-${day}.00`)
const table = (...lines: string[][]) => ['Date,Description,Amount', ...lines.flat()].join('\n')

/** Imports a file as the window does: under the account that is offered, unless another name is typed. */
function bring(name: string, text: string, typed?: string, options: ImportOptions = {}) {
  const { account, heldRows } = analyzeCsv(text, name, options)
  // The offer goes along even if another name is typed, so the import receives both and can tell a
  // changed name from an accepted one.
  const { inserted } = importCsv(name, text, typed ?? account, { ...options, offeredAccount: account })
  return [account, heldRows, inserted]
}

test('the same rows count once, whatever the file is called and wherever the person put them', () => {
  const june = table(rows('CAFE', '06', 1, 2, 2, 3))
  // The two equal rows of 2 June are two purchases, so four come in. With no row held, the count
  // is undefined and not 0.
  deepEqual(bring('activity.csv', june, 'Blue card'), ['Checking', undefined, 4])
  deepEqual(bring('activity (1).csv', june), ['Blue card', 4, 0])
  deepEqual(bring('download.csv', june), ['Blue card', 4, 0])
  // The next export reaches back into June.
  deepEqual(bring('export.csv', table(rows('CAFE', '06', 3, 2), rows('CAFE', '07', 1, 2, 3))), [
    ...['Blue card', 2, 3],
  ])
})

test('monthly files go to one account, and the last name that was typed for them holds', () => {
  const month = (of: string) => table(rows('CAFE', of, 1, 2, 3))
  equal(bring('Chase9876_Activity20260601_20260630.CSV', month('06'))[0], 'Chase 9876')
  equal(bring('Chase9876_Activity20260701_20260731.CSV', month('07'), 'Blue card')[0], 'Chase 9876')
  // July was offered the old name, as the offer comes before the typing. This file is the first to
  // follow it.
  equal(bring('Chase9876_Activity20260801_20260831.CSV', month('08'))[0], 'Blue card')
  // Another bank calls its files the same, but not their columns.
  const other = month('09').replace('Description', 'Details')
  equal(bring('Chase9876_Activity20260901_20260930.CSV', other)[0], 'Chase 9876 2')
})

test('two banks whose files have one name get an account each, whatever the months', () => {
  equal(bring('transactions.csv', table(rows('CAFE', '06', 1, 2)))[0], 'Checking')
  // The months do not overlap, so no shared row can help; one renamed column is the whole
  // difference between the banks.
  const other = (month: string) => table(rows('CAFE', month, 1, 2)).replace('Description', 'Details')
  equal(bring('transactions.csv', other('07'))[0], 'Checking 2')
  equal(bring('transactions.csv', other('08'))[0], 'Checking 2')
  // One more column is none of another bank.
  equal(bring('transactions.csv', other('09').replace('Amount', 'Amount,Currency'))[0], 'Checking 2')
})

test('a card that writes purchases positive does so in a file without a payment', () => {
  const card = (...lines: string[]) => ['Date,Description,Amount', ...lines].join('\n')
  const shops = ['2026-06-20,SAFEWAY,20.00', '2026-06-24,SHELL,30.00']
  const payment = '2026-06-10,AUTOPAY PAYMENT - THANK YOU,-210.00'
  bring('activity.csv', card(...shops, payment))
  const next = analyzeCsv(card(...shops, '2026-07-02,SHELL,31.00'), 'activity.csv')
  // Nothing in this file tells its signs. The two held rows can be found because it is read as the
  // last one was, with purchases turned to minus.
  deepEqual([next.cardSigned, next.heldRows], [true, 2])
  // The file of an account can have the same name and columns.
  for (const line of ['2026-08-02,SHELL,-31.00', '2026-08-02,ACME PAYROLL,2500.00']) {
    // A shop with a minus, or wages with a plus, contradicts the signs of a card, and then the
    // file counts for more than what was remembered.
    equal(analyzeCsv(card(line), 'activity.csv').cardSigned, false, line)
  }
})

test('signs that the person turned are turned in the next file of the account', () => {
  // Neither name says whether money was spent or received, so the preview leaves the signs alone
  // and gives no reason.
  const month = (of: string) => `Date,Description,Amount\n2026-${of}-03,ZORBA,20.00\n2026-${of}-05,AL,9.00`
  const { cardSigned, signs } = analyzeCsv(month('06'), 'activity.csv')
  deepEqual([cardSigned, signs], [false, { reason: null }])
  // The second flag marks the signs as the person's own choice, which the next preview then
  // reports as coming from the last file.
  bring('activity.csv', month('06'), undefined, { cardSigned: true, signsChosen: true })
  const next = analyzeCsv(month('07'), 'activity.csv')
  deepEqual([next.cardSigned, next.signs], [true, { reason: 'lastFile' }])
})

test('signs that the person turned stay, whatever the words of the next file say', () => {
  const month = (of: string, ...lines: string[]) =>
    ['Date,Description,Amount', ...lines.map((line, day) => `2026-${of}-0${day + 1},${line}`)].join('\n')
  // Three of these four shops have a plus, so the words speak for a card that writes purchases as
  // positive. The person's choice must outweigh that in July, though the words are the same.
  const shops = ['SAFEWAY,20.00', 'SHELL,30.00', 'STARBUCKS,5.00', 'TARGET,-7.00']
  equal(analyzeCsv(month('06', ...shops), 'activity.csv').cardSigned, true)
  bring('activity.csv', month('06', ...shops), undefined, { cardSigned: false, signsChosen: true })
  equal(analyzeCsv(month('07', ...shops), 'activity.csv').cardSigned, false)
  // A month in which nothing was turned keeps what June settled.
  bring('activity.csv', month('07', ...shops), undefined, { cardSigned: false })
  equal(analyzeCsv(month('08', ...shops), 'activity.csv').cardSigned, false)
})

test('days that can be read either way are read as in the last file of the account', () => {
  const month = (...days: string[]) => table(days.map((day) => `${day}/2026,CAFE ${day},-3.00`))
  // 25/06 can only have the day first, and so settles June. Both days of July fit either order and
  // are read month first until June is in. A file with another name gains nothing from it, and an
  // order given as an option wins.
  const [june, july] = [month('03/06', '11/06', '25/06'), month('02/07', '05/07')]
  equal(analyzeCsv(july, 'Giro.csv').dayFirst, false)
  bring('Giro.csv', june)
  equal(analyzeCsv(july, 'Giro.csv').dayFirst, true)
  equal(analyzeCsv(july, 'Other.csv').dayFirst, false)
  equal(analyzeCsv(july, 'Giro.csv', { dayFirst: false }).dayFirst, false)
})

test('a header that names the month due is that of the same card', () => {
  // The header changes with each month, from "Due in 7" to "Due in 8". Compared letter by letter,
  // it would pass for that of another bank and open a second account.
  const month = (of: string, due: string) =>
    table(rows('CAFE', of, 1, 2)).replace('Amount', `Amount,Due in ${due}`)
  equal(bring('card202607.csv', month('06', '7'))[0], 'card')
  equal(bring('card202608.csv', month('07', '8'))[0], 'card')
})

test('two people who pay the same fare keep an account each, and every row', () => {
  // One of four rows is the same in both files, name, day and amount. That is too little to make
  // them one account, and the shared fare must come in for both people.
  const fare = rows('METRO', '07', 2)
  deepEqual(bring('History.csv', table(fare, rows('CAFE', '07', 8, 12, 28))), ['Checking', undefined, 4])
  deepEqual(bring('History.csv', table(fare, rows('GYM', '07', 5, 10, 29))), ['Checking 2', undefined, 4])
})

test('two people who take the bus there and back keep every fare', () => {
  // Two equal fares on one day are a stronger likeness than one, and still no proof: two of five
  // rows agree, and all five come in each time.
  const bus = rows('METRO', '07', 2, 2)
  equal(bring('Anna.csv', table(bus, rows('CAFE', '07', 8, 12, 28)))[2], 5)
  deepEqual(bring('Ben.csv', table(bus, rows('GYM', '07', 5, 10, 29))), ['Ben', undefined, 5])
  // Their bank gives all files one name.
  deepEqual(bring('Anna.csv', table(bus, rows('GYM', '07', 8, 12, 28))), ['Anna 2', undefined, 5])
})

test('a few days of a card are read as its last file, where nothing in them tells', () => {
  const card = (...lines: string[]) => ['Date,Description,Amount', ...lines].join('\n')
  const shops = ['2026-06-20,SAFEWAY,20.00', '2026-06-21,SHELL,30.00', '2026-06-24,STARBUCKS,5.00']
  bring('activity.csv', card(...shops))
  // These cases are only analysed and not imported, so both are judged by the same last file. In
  // the second, one minus among positive amounts is not enough to turn the reading.
  for (const lines of [
    ['2026-07-02,ZORBA,31.00'],
    ['2026-07-02,ZORBA,31.00', '2026-07-03,HARBOR,9.00', '2026-07-05,COSTA,-12.00'],
  ]) {
    equal(analyzeCsv(card(...lines), 'activity.csv').cardSigned, true, lines.join())
  }
})

test('a bank that gives the files of all currencies one name has an account for each', () => {
  const file = (currency: string, month: string) =>
    table(rows(`SHOP ${currency}`, month, 1, 5).map((row) => `${row},${currency}`)).replace(
      'Amount',
      'Amount,Currency',
    )
  // The first currency gets the plain name and the second adds its code. No file for euros comes
  // in July, and August's still finds its account.
  for (const [currency, month, account] of [
    ['USD', '06', 'Checking'],
    ['EUR', '06', 'Checking · EUR'],
    ['USD', '07', 'Checking'],
    ['EUR', '08', 'Checking · EUR'],
  ]) {
    equal(bring(`statement_2026-${month}.csv`, file(currency, month))[0], account)
  }
})

test('two cards with files of one name get an account each', () => {
  equal(bring('activity.csv', table(rows('CAFE', '06', 1, 2, 3)))[0], 'Checking')
  // Name, columns and days are the same, but no row is, so this is another card.
  equal(bring('activity.csv', table(rows('METRO', '06', 1, 2, 3)))[0], 'Checking 2')
  // One subscription in common is no sign of one account.
  equal(bring('other.csv', table(rows('CAFE', '06', 1, 2), rows('GYM', '06', 1, 1, 2, 2, 2)))[0], 'other')
  // Two of these three rows are held in the second account, which outweighs that the first has the
  // same file name.
  equal(bring('activity.csv', table(rows('METRO', '06', 2, 3, 4)))[0], 'Checking 2')
  // Their rows can come by turns, and never on one day. What one month's file begins with can be of the last.
  emptyLedger()
  equal(bring('activity.csv', table(rows('CAFE', '06', 2, 9, 16, 23, 29)))[0], 'Checking')
  equal(bring('activity.csv', table(rows('METRO', '06', 1, 7, 14, 21, 28)))[0], 'Checking 2')
  // The purchase of 28 June is in neither account, so no shared row decides. What points to the
  // first account is the shop.
  equal(bring('activity.csv', table(rows('CAFE', '06', 28), rows('CAFE', '07', 2, 9)))[0], 'Checking')
})

test('rows that another kind of file brought in other words count once, unless the person wants them', () => {
  const june = ['01,SAFEWAY 1122 OAKLAND,-25.10', '02,ACME PAYROLL,2500.00', '04,SHELL OIL 57442,-40.20']
  // The first two rows keep day and amount and change their words; the third also comes two days
  // later.
  const other = ['01,POS SAFEWAY 11,-25.10', '02,ACME PAYRO PPD 1,2500.00', '06,SHELL OIL,-40.20']
  const dated = (list: string[]) => list.map((row) => `2026-06-${row}`)
  bring('Checking.csv', table(dated([...june, '06,NETFLIX,-15.49'])))
  const file = table(dated([...other, '06,NETFLIX,-15.49', '07,KIOSK,-3.00']))
  // Counts the three rows in other words. The subscription is written the same in both files, so
  // it is held as it stands: 3 and 1 make the 4 held rows below, and the kiosk is the one that is
  // new.
  equal(analyzeCsv(file, 'export.csv').feedOverlap?.matched, 3)
  deepEqual(bring('export.csv', file), ['Checking', 4, 1])
  // By now the kiosk is held too, so only the three reworded rows are left to come in.
  equal(bring('export.csv', file, undefined, { skipFeedOverlap: false })[2], 3)
})

test('the rows of another account are no other words for those of the first, however alike they are', () => {
  const file = (names: (at: number) => string, account = '') => {
    // Days and amounts are the same in every file that this builds, so the names are all that can
    // keep two files apart.
    const lines = rows('', '06', ...Array.from({ length: 9 }, (_, at) => at + 1)).map((row, at) =>
      row.replace(/,[^,]*/, `,${names(at)}`).concat(account && `,${account}`),
    )
    return table(lines).replace('Amount', account ? 'Amount,Account' : 'Amount')
  }
  const shops = ['SAFEWAY', 'SHELL', 'METRO']
  const shop = (branch: number) => (at: number) => `${shops[at % 3]} ${at + branch}`
  const holder = (name: string) => (at: number) => `CANTEEN ${name} ${'ABCDEFGHI'[at]}`
  for (const [what, first, second, typed] of [
    ['other branches', file(shop(10)), file(shop(20))],
    ['other people', file(holder('ANNA')), file(holder('BEN'))],
    ['an account that the person typed', file(shop(10)), file((at) => `POS ${shop(10)(at)}`), 'Ben'],
  ]) {
    // Emptied at the start of a case and not at its end: the check after the loop needs the rows
    // that the last case left under Ben.
    emptyLedger()
    equal(bring('anna.csv', first)[2], 9)
    // The third case has mere rewordings of the first file. A typed account of its own is what
    // makes all nine count.
    equal(bring('ben.csv', second, typed)[2], 9, what)
  }
  // In that account, the same payments in other words are no new ones.
  equal(
    bring(
      'again.csv',
      file((at) => `CARD ${shop(10)(at)}`),
      'Ben',
    )[2],
    0,
  )
})

test('where two accounts that files name hold the same payments, the person is asked', () => {
  const file = (account: string) =>
    table(rows('SAVED', '06', 1, 2, 3).map((row) => `${row},${account}`)).replace('Amount', 'Amount,Account')
  equal(bring('anna.csv', file('Anna'))[2], 3)
  // The preview reports the overlap and the import leaves the three rows out unless told
  // otherwise. Once they are in Ben's account they are simply held there, and there is nothing
  // left to ask.
  deepEqual(analyzeCsv(file('Ben'), 'ben.csv').feedOverlap, {
    ...{ matched: 3, account: 'Anna', from: '2026-06-01', to: '2026-06-03', isOfFile: true },
  })
  equal(bring('ben.csv', file('Ben'))[2], 0)
  equal(bring('ben.csv', file('Ben'), undefined, { skipFeedOverlap: false })[2], 3)
  equal(analyzeCsv(file('Ben'), 'ben.csv').feedOverlap, null)
})

test('of a card that hides some digits, all others count', () => {
  // One pair shows its first six digits, the other also its last four. The name takes the last
  // four where they can be seen, and the first six otherwise.
  for (const [first, second, names] of [
    ['4980-12**-****-****', '4980-34**-****-****', ['Account 4980-12····', 'Account 4980-34····']],
    ['4147 12** **** 4421', '4147 12** **** 9903', ['Account ····4421', 'Account ····9903']],
  ] as const) {
    emptyLedger()
    const bringCard = (card: string, month: string) =>
      bring(`${month}.csv`, `Card number,${card},\n${table(rows('CAFE', month, 1, 2))}`)[0]
    deepEqual([bringCard(first, '06'), bringCard(second, '07')], names)
    // The cards come in reverse order this time, so following the latest file would give the wrong
    // account.
    deepEqual([bringCard(second, '08'), bringCard(first, '09')], names.toReversed())
  }
})

test('an account is known by the number that its file states', () => {
  const below = (heading: string, month: string) => `${heading}\n${table(rows('CAFE', month, 1, 2, 3))}`
  // The name takes the last four digits of the number, and a bank code after a slash is part of
  // it. The IBAN and the Konto line end in the same digits and count as one account, while two
  // different numbers cancel each other out.
  for (const [heading, name] of [
    ['Account number: 1234 5678,,', 'Account ····5678'],
    ['Kontonummer,0012345,', 'Account ····2345'],
    ['Card number,XXXX-XXXX-XXXX-4421,', 'Account ····4421'],
    ['Livret A ****5678,,', 'Account ····5678'],
    ['Číslo účtu: 19-2000145399/0800,,', 'Account ····0800'],
    ['Número de cuenta: 1465 0100 0012345678,,', 'Account ····5678'],
    ['Card,4930 •••• •••• 4421,', 'Account ····4421'],
    ['Card number,4147 12** **** 4421,', 'Account ····4421'],
    ['Ms Yamada,4980-00**-****-****,', 'Account 4980-00····'],
    ['Customer of IBAN DE02 1203 0000 0000 2020 51 EUR,,\nKonto 0000202051,,', 'Account ····2051'],
    // The day of the statement, a balance, and a list of accounts name none.
    ['Account statement 20260630,,', 'Checking'],
    ['Account statement 20260601-20260630,,', 'Checking'],
    ['Kontoauszug Nr. 2026006,,', 'Checking'],
    ['Account balance 1500000,,', 'Checking'],
    ['Account 12345678,,\nAccount 87654321,,', 'Checking'],
  ]) {
    emptyLedger()
    equal(bring('june.csv', below(heading, '06'), 'Daily')[0], name, heading)
    // The first file was put under Daily, so finding that name again from a file called otherwise
    // shows that the number was remembered. Where no number was found, there is nothing to look
    // for.
    if (name !== 'Checking') equal(bring('another name.csv', below(heading, '07'))[0], 'Daily', heading)
  }
  const statement = table(rows('CAFE', '08', 1, 2))
  equal(
    bring('a.ofx', statement, undefined, { statedAccount: 'de02 1203 0000 0000 2020 51' })[0],
    'Account ····2051',
  )
  // This number is too short to name an account, yet both rows are still found to be held.
  equal(bring('b.ofx', statement, undefined, { statedAccount: 'no. 7' })[1], 2)
})

test('a table and a statement of one account meet by the digits in the name of the table', () => {
  const month = (of: string) => table(rows('CAFE', of, 1, 2))
  // Ends in the same 9876 as the name of the table. The months differ, so no shared row could link
  // the two files; the second pair shows that the link also works when the statement comes first.
  const statement = { statedAccount: '000123459876' }
  equal(bring('Chase9876_Activity.csv', month('06'))[0], 'Chase 9876')
  equal(bring('Chase9876_Activity.qfx', month('07'), undefined, statement)[0], 'Chase 9876')
  const ofCard = (of: string) => table(rows('GYM', of, 1, 2))
  equal(bring('a.qfx', ofCard('07'), undefined, { statedAccount: '000123454410' })[0], 'Account ····4410')
  equal(bring('Card4410.csv', ofCard('08'))[0], 'Account ····4410')
})

test('a file with several currencies keeps one name for all its accounts', () => {
  const text = [
    'Date,Description,Amount,Currency',
    ...['2026-06-01,CAFE,-3.00,EUR', '2026-06-02,METRO,-2.00,EUR', '2026-06-02,METRO,-2.00,USD'],
    '2026-06-03,SHOP,-9.00,USD',
  ].join('\n')
  // The two METRO rows differ in nothing but their currency, and both come in. The typed name is
  // the common part, to which each account adds its code, so the next offer is the plain Travel.
  deepEqual(bring('activity.csv', text, 'Travel'), ['Checking', undefined, 4])
  deepEqual(bring('again.csv', text), ['Travel', 4, 0])
  deepEqual(analyzeCsv(text, 'again.csv').accounts, ['Travel · EUR', 'Travel · USD'])
})

test('rows that name their account keep it, and the sample stands in no way', () => {
  process.env.ORVEL_TODAY = '2026-09-30'
  importSample()
  const mine = table(rows('CAFE', '09', 1, 2, 5, 6))
  deepEqual(bring('Checking.csv', mine), ['Checking', undefined, 4])
  const named = [
    'Date,Description,Amount,Account',
    '2026-09-01,CAFE 1,-1.00,Card',
    '2026-09-02,CAFE 2,-2.00,',
  ]
  const { accounts, account } = analyzeCsv(named.join('\n'), 'all.csv')
  // The second row has no account in its cell and falls under the name that is offered. Importing
  // as Rest replaces that name for this row alone; the first keeps Card.
  deepEqual([accounts, account], [['Card', 'Credit card'], 'Credit card'])
  importCsv('all.csv', named.join('\n'), 'Rest')
  const landed = ledgerDb().prepare(
    "SELECT account FROM transactions WHERE account <> 'Checking' ORDER BY id",
  )
  deepEqual(landed.pluck().all(), ['Card', 'Rest'])
})
