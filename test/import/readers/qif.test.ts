/*
 * QIF texts are written inline, read through one helper and compared as CSV rows. The tests follow
 * an entry from its section and account through date, amount, names, category and memo. Day and
 * month order is settled from the dates of the whole file, so most entries use 1/15, which can
 * only be month first.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readQif } from '../../../src/import/readers/qif.ts'

/**
 * Asserts that the file was recognised, then drops the heading line and the empty part after the
 * last line break. What remains in rows is one text per transaction.
 */
async function read(text: string, encoding: BufferEncoding = 'utf8') {
  const output = await readQif(Buffer.from(text, encoding), 'statement.qif')
  ok(output)
  return { ...output, rows: output.csv.split('\n').slice(1, -1) }
}

test('each account section names the rows after it; lists and trades give none', async () => {
  // The text starts with a byte order mark and ends with a Ctrl-Z, and neither may reach a row.
  // The Savings transfer has no closing caret, so the next section ends it, and the last entry is
  // ended by the file itself.
  const file = await read(`\ufeff!Option:AutoSwitch
!Type:Cat
NFood
DFood and drink
^
!Account
NChecking
TBank
^
!Type:Bank
D3/15/2024
U1.00
T-1,234.56
PGrocer "Best"
MWeekly
LFood
SFood
$-1,000.00
MFirst part
^
D4/ 2/2024
T5
L[Savings]
!Account
NSavings
^
!Type:Oth A
D4/3/2024
U-7.5
MInterest
^
Dsoon
T1
^
!Type:Invst
D4/3/2024
NBuy
T10
^
!Type:Girokonto
D4/5/2024
T2
PUnder a name of its own
\x1a`)
  // T wins over U, but U alone is enough, as in -7.50. The split lines give no row of their own,
  // and their memo does not replace Weekly.
  deepEqual(file.rows, [
    '2024-03-15,"Grocer ""Best""","Grocer ""Best""",-1234.56,Checking,,,Weekly',
    '2024-04-02,Transfer [Savings],,5.00,Checking,,,',
    '2024-04-03,Interest,,-7.50,Savings,,,',
    '2024-04-05,Under a name of its own,Under a name of its own,2.00,Savings,,,',
  ])
  equal(file.account, 'Checking')
  // The trade is reported as an investment and is not counted among unreadable entries; the one
  // counted has the date "soon".
  deepEqual(file.warnings, ['investments', '1 QIF entry was left out because it could not be read.'])
})

test('all dates of a file together tell the order of day and month', async () => {
  // Each case lists the dates as written, then the expected ones; fewer results mean entries left
  // out. 03/04 becomes 4 March beside 03/15 but 3 April beside 15/03. When nothing decides, as
  // with 01/02/2024, the order stays as written. An apostrophe puts the year after 2000, so '98 is
  // 2098, while 104 counts from 1900 and gives 2004.
  for (const [written, ...days] of [
    ['03/04/2024 03/15/2024', '2024-03-04', '2024-03-15'],
    ['03/04/2024 15/03/2024', '2024-04-03', '2024-03-15'],
    ['01.02.24 3.4.99', '2024-02-01', '1999-04-03'],
    ['01/02/2024 3-4-24', '01/02/2024', '03/04/2024'],
    // A single order can read the second date, whatever the others say.
    ['15/03/2024 03/16/2024', '2024-03-15', '2024-03-16'],
    ['98-12-31 03-01-15', '1998-12-31', '2003-01-15'],
    ['30/02/05 03/04/05', '03/04/2005'],
    ["12/25'98 1/5'4 1/5/104", '2098-12-25', '2004-01-05', '2004-01-05'],
    ['2024-3-5 20240306 2024/03/07', '2024-03-05', '2024-03-06', '2024-03-07'],
    ['31/04/2024 02/30/2024 0/1/2024 1/2'],
  ]) {
    // Each date grows into a whole entry, and the spaces between dates are then removed so that
    // they do not end up before the next D.
    const { rows } = await read(
      `!type:bank\n${written.replace(/\S+/g, (date) => `D${date}\nT1\nPA\n^\n`).replaceAll(' ', '')}`,
    )
    deepEqual(
      rows.map((row) => row.split(',')[0]),
      days,
      written,
    )
  }
})

test('what the person filed an entry under and wrote beside it stays', async () => {
  const entry = (...fields: string[]) => ['D1/15/98', 'T-5', ...fields, '^'].join('\n')
  // The part after the slash does not reach the category, so Food:Groceries/Joint gives
  // Food:Groceries. The two extra columns appear for the whole file once an entry fills them.
  const { csv, rows } = await read(
    [
      '!Type:Bank',
      entry('PGrocer', 'MCake for Ann', 'LFood:Groceries/Joint'),
      entry('PCARD PAYMENT', 'MGrocer'),
    ].join('\n'),
  )
  equal(csv.split('\n')[0], 'Date,Description,Merchant,Amount,Account,Source Ref,Category,Notes')
  deepEqual(rows, [
    '1998-01-15,Grocer,Grocer,-5.00,,,Food:Groceries,Cake for Ann',
    // The memo is in the description already.
    '1998-01-15,CARD PAYMENT Grocer,Grocer,-5.00,,,,',
  ])
})

test('names keep their national letters', async () => {
  // Written in Latin-1, the bytes of ä and ü are not valid UTF-8 here, so the reader has to fall
  // back to another encoding.
  const file = await read(
    '!Type:CCard\r\nD15.03.24\r\nT-1.234,56\r\nPB\xe4ckerei M\xfcller\r\n^\r\n',
    'latin1',
  )
  deepEqual(file.rows, ['2024-03-15,Bäckerei Müller,Bäckerei Müller,-1234.56,,'])
})

test("money moved to an account of one's own says so, an opening balance does not", async () => {
  const entry = (...fields: string[]) => ['D1/15/98', 'T-5', ...fields, '^'].join('\n')
  const { rows } = await read(
    ['!Type:Bank', entry('POpening Balance', 'L[Checking]'), entry('PHoliday fund', 'L[Savings]')]
      .concat(entry('PTransfer to card', 'L[Card]'), entry('L[Savings]'), entry('N1002'), entry('CX'))
      .join('\n'),
  )
  // Cuts each row down to description and merchant, between the date and the amount. "Transfer to
  // card" already speaks of a transfer, so nothing is added to it, and an entry with neither
  // payee, number nor category is called Transaction.
  deepEqual(
    rows.map((row) => row.slice('1998-01-15,'.length, row.indexOf('-5.00') - 1)),
    [
      'Opening Balance,Opening Balance',
      '"Holiday fund, Transfer [Savings]",Holiday fund',
      'Transfer to card,Transfer to card',
      'Transfer [Savings],',
      'Check 1002,',
      'Transaction,',
    ],
  )
})

test('the first entry of an account is its opening balance only when it names the account itself', async () => {
  // Columns are payee, bracketed category, and the result without and with an account named Bank.
  // "Start" filed under [Bank] counts as an opening balance only inside Bank itself, whereas the
  // words "Opening Balance" suffice without a name.
  for (const [payee, category, unnamed, named] of [
    ['Fund', 'Savings', '"Fund, Transfer [Savings]",Fund', '"Fund, Transfer [Savings]",Fund'],
    ['Opening Balance', 'Bank', 'Opening Balance,Opening Balance', 'Opening Balance,Opening Balance'],
    ['Start', 'Bank', '"Start, Transfer [Bank]",Start', 'Start,Start'],
  ]) {
    const entry = `!Type:Bank\nD1/15/98\nT-5\nP${payee}\nL[${category}]\n^`
    deepEqual((await read(entry)).rows, [`1998-01-15,${unnamed},-5.00,,`])
    deepEqual((await read(`!Account\nNBank\n^\n${entry}`)).rows, [`1998-01-15,${named},-5.00,Bank,`])
  }
})

test('amounts are read as each country groups them', async () => {
  // 5,00,000 is the Indian grouping of 500000. An amount that cannot be read gives no row, hence
  // undefined.
  for (const [written, amount] of [
    ["-1'234.50", '-1234.50'],
    ['-1 234,50', '-1234.50'],
    ['-12,34,567.50', '-1234567.50'],
    ['5,00,000', '500000.00'],
    ['-$1,234.50', '-1234.50'],
    ['R$ 12,50', '12.50'],
    ['12 or 50', undefined],
  ]) {
    const { rows } = await read(`!Type:Bank\nD1/15/98\nT${written}\nPA\n^`)
    equal(rows[0]?.split(',')[3], amount, written)
  }
})
