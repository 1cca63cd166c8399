/*
 * Runs OFX texts, some with end tags and some without, through `readOfx` and checks rows, account,
 * currency and warnings. `entry` builds a single transaction, and the tests wrap it in one or more
 * statements. Much of the file is about signs, where the transaction types may turn or sign a
 * whole statement but not single rows. The rest covers several accounts and currencies, entries
 * that would otherwise vanish, investments, and the time that broken input takes.
 */
import { deepEqual, equal, match, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readOfx } from '../../../src/import/readers/ofx.ts'
import { keepsPace } from '../../keeps-pace.ts'

const header = 'Date,Description,Merchant,Amount,Account,Source Ref'

/**
 * Takes the heading and the empty last piece off while checking both, so a changed column order
 * fails in each test that reads a file.
 */
async function read(text: string) {
  const output = await readOfx(Buffer.from(text), 'statement.csv')
  ok(output)
  const lines = output.csv.split('\n')
  equal(lines.shift(), header)
  equal(lines.pop(), '')
  return { ...output, rows: lines }
}

test('a statement without end tags gives its rows, account, bank and currency', async () => {
  // Tags stay open, as the older SGML form allows, so a value ends at the next tag. The `ACCTID`
  // 999 inside `BANKACCTTO` is the other side's account and must not replace 0012-34. The posting
  // day of zeros gives way to `DTUSER`.
  const file = await read(`

OFXHEADER:100
DATA:OFXSGML

<OFX><SIGNONMSGSRSV1><SONRS><FI><ORG>Lakeside Bank
<FID>12</FI></SONRS></SIGNONMSGSRSV1>
<STMTRS>
<CURDEF>EUR
<BANKACCTFROM><BANKID>77<ACCTID>0012-34</BANKACCTFROM>
<BANKTRANLIST>
	<STMTTRN>
	<TRNTYPE>DEBIT
	<DTPOSTED>20240331235959.000[-5:EST]
	<TRNAMT>-1.234,50
	<FITID>A1
	<NAME>AT&amp;amp;T, M&uuml;nch&#101;n
	<BANKACCTTO><ACCTID>999</BANKACCTTO>
	<MEMO>Phone
	</STMTTRN>
	<STMTTRN>
	<TRNTYPE>CREDIT
	<DTPOSTED>00000000
	<DTUSER>2024-04-02
	<TRNAMT>+7
	<FITID>A1
	<NAME></NAME>
	<MEMO><![CDATA[Refund <second> part]]>
<STMTTRN><TRNTYPE>CHECK<DTPOSTED>20240403<TRNAMT>-5.00
<LEDGERBAL><BALAMT>100
</STMTRS></OFX>`)
  // The day is taken as written, with no shift for the time zone. `&amp;amp;` comes out as a plain
  // `&` here. The two entries that share the id A1 both stay, and an entry without name or memo is
  // told by its type.
  deepEqual(file.rows, [
    '2024-03-31,"AT&T, München","AT&T, München",-1234.50,,A1',
    '2024-04-02,Refund <second> part,,7.00,,A1',
    '2024-04-03,CHECK,,-5.00,,',
  ])
  deepEqual([file.account, file.institution, file.currency], ['0012-34', 'Lakeside Bank', 'EUR'])
  deepEqual(file.warnings, [])
})

function entry(type: string, amount: string): string {
  return `<STMTTRN><TRNTYPE>${type}</TRNTYPE><DTPOSTED>20240105</DTPOSTED><TRNAMT>${amount}</TRNAMT></STMTTRN>`
}

test('transaction types turn a file round, or sign it, only when all of it speaks for that', async () => {
  const turned = /opposite sign of their transaction types/
  const unchecked = /as the OFX format writes them, but no transaction type/
  // A file is turned round when debits are positive and credits negative, and then untyped rows
  // turn as well: OTHER 5.00 becomes -5.00. If no amount has a minus, the types sign the rows and
  // OTHER stays 5.00. One minus, as in OTHER -5.00, shows that signs are written, so the amounts
  // stay and the 2 rows at odds are told. A lone positive debit is too little to act on.
  for (const [entries, amounts, warning] of [
    ['DEBIT 12.00, debit 3.00, CREDIT -40.00, OTHER 5.00, FEE 0.00', '-12.00 -3.00 40.00 -5.00 0.00', turned],
    ['DEBIT 12.00, DEBIT -3.00, OTHER 5.00', '12.00 -3.00 5.00', /^1 row's sign disagrees/],
    ['DEBIT 12.00', '12.00', /^1 row's sign disagrees/],
    ['DEBIT 12.00, FEE 3.00, CREDIT 40.00, OTHER 5.00', '-12.00 -3.00 40.00 5.00', /^signFromFlag$/],
    ['DEBIT 12.00, FEE 3.00, CREDIT 40.00, OTHER -5.00', '12.00 3.00 40.00 -5.00', /^2 rows' signs disagree/],
    ['XFER -12.00, PAYMENT 3.00', '-12.00 3.00', unchecked],
    // A loan: the bank charges interest and names it like interest that it pays.
    ['INT -12.00, INT -11.00, PAYMENT 300.00', '-12.00 -11.00 300.00', /^2 rows' signs disagree/],
    ['DEBIT -12.00, CREDIT 3.00', '-12.00 3.00', null],
  ] as const) {
    const written = entries.split(', ').map((text) => entry(...(text.split(' ') as [string, string])))
    const file = await read(`<OFX><CCSTMTRS>${written.join('')}</CCSTMTRS>`)
    equal(file.rows.map((row) => row.split(',')[3]).join(' '), amounts)
    // Each case allows one warning at most, so a decision about signs is not told twice.
    equal(file.warnings.length, warning ? 1 : 0, entries)
    if (warning) match(file.warnings[0], warning)
  }
})

test('a card that writes purchases positive is turned round beside an account that does not', async () => {
  const statement = (account: string, ...entries: string[]) =>
    `<STMTRS><ACCTID>${account}</ACCTID>${entries.join('')}</STMTRS>`
  const account = statement('11', entry('DEBIT', '-12.00'), entry('CREDIT', '40.00'))
  // Only this statement is turned, its OTHER entry included. The account before it keeps its
  // signs, so the decision is made for each statement and not for the whole file.
  const card = statement('22', entry('DEBIT', '5.00'), entry('CREDIT', '-9.00'), entry('OTHER', '3.00'))
  const { rows, warnings } = await read(`<OFX>${account}${card}</OFX>`)
  deepEqual(
    rows.map((row) => row.split(',')[3]),
    ['-12.00', '40.00', '-5.00', '9.00', '-3.00'],
  )
  equal(warnings.length, 1)
  match(warnings[0], /opposite sign of their transaction types/)
})

// The same number twice is still one account, and `000` counts as no number, so both leave the
// column blank.
test('rows name their account only where the file holds several', async () => {
  const statement = (account: string, currency: string) =>
    `<STMTRS><CURDEF>${currency}<ACCTID>${account}<BANKTRANLIST>${entry('DEBIT', '-1')}</STMTRS>`
  const accounts = async (text: string) => (await read(`<OFX>${text}`)).rows.map((row) => row.split(',')[4])
  deepEqual(await accounts(statement('11', 'EUR') + statement('22', 'EUR')), ['11', '22'])
  deepEqual(await accounts(statement('11', 'EUR') + statement('11', 'EUR')), ['', ''])
  deepEqual(await accounts(statement('000', 'EUR') + statement('22', 'EUR')), ['', ''])

  // The file's currency is that of the first account, and `accountCurrencies` holds the pairs, so
  // the dollars of account 22 are not taken for euros.
  const { currency, accountCurrencies, warnings } = await read(
    `<OFX>${statement('11', 'EUR')}${statement('22', 'USD')}`,
  )
  equal(currency, 'EUR')
  deepEqual(accountCurrencies, [
    ['11', 'EUR'],
    ['22', 'USD'],
  ])
  match(warnings[0], /^This file holds statements in EUR and USD\. Nothing is converted/)
})

test('an account is in the currency that all its entries name', async () => {
  // Adds a currency to each entry just before its end tag, and `$&` puts the matched tag back.
  const inCurrency = (...codes: string[]) =>
    codes.map((code) => entry('DEBIT', '-1').replace('</STMTTRN>', `<CURRENCY><CURSYM>${code}</CURRENCY>$&`))
  const currencyOf = async (...entries: string[]) =>
    (await read(`<OFX><STMTRS><CURDEF>EUR<ACCTID>11${entries.join('')}</STMTRS>`)).currency
  // `USD` wins over the statement's `EUR` only when each entry names it. Two different codes, or
  // one entry without a code, leave the currency at `EUR`.
  equal(await currencyOf(...inCurrency('USD', 'USD')), 'USD')
  equal(await currencyOf(...inCurrency('USD', 'GBP')), 'EUR')
  equal(await currencyOf(...inCurrency('USD'), entry('DEBIT', '-1')), 'EUR')
})

test('no transaction is lost without a word', async () => {
  // Entries before and after the statement count like those inside it. The two left out are the
  // one with the amount `n/a` and the last tag, which opens an entry with nothing in it.
  const file = await read(
    `<OFX>${entry('DEBIT', '-1')}<STMTRS>${entry('DEBIT', '-2')}</STMTRS>${entry('DEBIT', '-3')}${entry('DEBIT', 'n/a')}<STMTTRN>`,
  )
  deepEqual(
    file.rows.map((row) => row.split(',')[3]),
    ['-1.00', '-2.00', '-3.00'],
  )
  deepEqual(file.warnings, ['2 OFX entries were left out because they could not be read.'])
})

test('an investment account gives its cash lines alone', async () => {
  // The stock purchase has a total but no `STMTTRN`, so it gives no row, and the warning
  // `investments` tells of that. The cash line inside `INVBANKTRAN` is an ordinary entry.
  const file = await read(`<?xml version="1.0"?><?OFX OFXHEADER="200"?><OFX><INVSTMTRS><ACCTID>9</ACCTID>
    <BUYSTOCK><INVTRAN><FITID>1</FITID></INVTRAN><TOTAL>-50.00</TOTAL></BUYSTOCK>
    <INVBANKTRAN>${entry('CREDIT', '80')}</INVBANKTRAN></INVSTMTRS></OFX>`)
  deepEqual(file.rows, ['2024-01-05,CREDIT,,80.00,,'])
  deepEqual(file.warnings, ['investments'])
})

test('a broken file is read in one pass', async () => {
  // Each piece is repeated 400,000 times behind an opened tag. The first makes complete tags and
  // is passed apart from the others, which never finish a section, a tag, an attribute list or a
  // character reference.
  const [plain, ...broken] = ['NAME>Shop\n<', '<![CDATA[', 'A', '<A ', '<NAME> ', ' ', '&#1'].map((piece) =>
    piece.repeat(400_000),
  )
  await keepsPace((text) => read(`<OFX><STMTTRN><NAME><${text}`), plain, broken)
})
