/*
 * Gives `readMt940` SWIFT-style statements and compares rows, account, currency and warnings.
 * `read` takes a whole text, while `rowOf` puts the opening tags before a single entry and insists
 * on exactly one row. Large tables then go through the ways banks write the entry line `:61:` and
 * the information in `:86:`. The last tests cover files without transactions, other texts and a
 * file that is too long.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readMt940 } from '../../../src/import/readers/mt940.ts'

async function read(text: string) {
  const output = await readMt940(Buffer.from(text), 'statement.txt')
  ok(output)
  return { ...output, rows: output.csv.split('\n').slice(1, -1) }
}

/** The row of one entry. */
async function rowOf(...lines: string[]) {
  // The tags `:20:` and `:25:` come first so that the entry stands in a statement. The joined
  // lines serve as the failure message, since many table cases run through here.
  const { rows } = await read([':20:A', ':25:123', ...lines].join('\n'))
  equal(rows.length, 1, lines.join('\n'))
  return rows[0]
}

test('messages in envelopes, for two accounts, become one table', async () => {
  // The first message adds up, 100.00 - 25.50 = 74.50. The second opens at -0.10, and with 1.00
  // more makes 0.90 and not 0.89, so one statement is told. Its `:20:` stands directly behind
  // `{4:` with no line break. The `:86:` after the closing balance speaks of the whole day and
  // must not be added to the refund.
  const file = await read(
    `{1:F01BANKXX00}{2:O940BANKXX}{3:{108:X}}{4:
:20:START
:25:DE12 3456
:28C:1/1
:60F:C240101EUR100,00
:61:2401020103D25,50NTRFNONREF//B-1
:86:166?00SEPA-UEBERWEISUNG?20SVWZ+Rechnung 4711?32Muster GmbH
:62F:C240103EUR74,50
-}{5:{CHK:1}}
BANKXX
{1:F01BANKXX00}{2:O940BANKXX}{4::20:START
:25:DE99
:60F:D240101USD0,10
:61:240104CR1,NTRFNONREF//B-2
:86:Refund
:62F:C240104USD0,89
:86:Sums of the day
-}`.replaceAll('\n', '\r\n'),
  )
  // The reference is what follows `//`, and spaces are taken out of the account number. Rows name
  // their account because the file holds two.
  deepEqual(file.rows, [
    '2024-01-02,Rechnung 4711,Muster GmbH,-25.50,DE123456,B-1',
    '2024-01-04,Refund,,1.00,DE99,B-2',
  ])
  deepEqual([file.account, file.currency], ['DE123456', 'EUR'])
  deepEqual(file.warnings, [
    "One statement's balances do not add up (opening balance plus the transactions is not the closing balance), so a transaction may be missing from the file. The rows are imported as written.",
    'This file holds statements in EUR and USD. Nothing is converted: the figures land as they are.',
  ])
})

test('the mark gives the sign, and the value date the day', async () => {
  // An R before the mark reverses it: RD is money coming back, RC money taken back. In DR the R
  // stands behind the mark and changes nothing. When the value date does not exist, the four
  // digits after it give the day: 240230 with 0301 becomes 2024-03-01, and 231232 with 0102 moves
  // on into 2024.
  for (const [line, expected] of [
    ['240229C1234,N', '2024-02-29,1234.00'],
    ['240229RD1,5N', '2024-02-29,1.50'],
    ['240229RC1,5N', '2024-02-29,-1.50'],
    ['240229DR0001,50N', '2024-02-29,-1.50'],
    ['260702    D65,00NOVBNL47', '2026-07-02,-65.00'],
    ['9912310102D1,00N', '1999-12-31,-1.00'],
    // Interest is counted up to 30 February.
    ['2402300301D1,00N', '2024-03-01,-1.00'],
    ['2312320102D1,00N', '2024-01-02,-1.00'],
  ]) {
    const [date, , , amount] = (await rowOf(`:61:${line}MSCNONREF`)).split(',')
    equal(`${date},${amount}`, expected, line)
  }
})

test('an entry that cannot be read is counted and takes its text along', async () => {
  // The faults are a 29 February in 2023, a thousands point in the amount, an unknown mark and an
  // empty line. `Milk` belongs to the faulty entry, so it must not be added to the text of
  // `Bread`.
  for (const line of ['230229D1,00NMSC', '240102D1.234,50NMSC', '240102X1,00NMSC', '']) {
    const file = await read(`:20:A\n:25:1\n:61:240101D1,00NMSC\n:86:Bread\n:61:${line}\n:86:Milk`)
    deepEqual(file.rows, ['2024-01-01,Bread,,-1.00,,'], line)
    deepEqual(file.warnings, ['1 MT940 line was left out because it could not be read.'])
  }
})

test('a row is told by the information, in each of its forms, or by what else there is', async () => {
  // Each case gives the lines after the entry and the expected description and merchant. The sign
  // before the subfield numbers may be `?`, `~` or `>`. Payment references such as `EREF+` are
  // left out of the text, and where no text remains the other party's name stands in both columns.
  for (const [information, expected] of [
    // A full subfield is cut inside a word, a short one ends a line.
    [':86:166?20Zahlung fuer Rechnu?21ng 4711', 'Zahlung fuer Rechnung 4711,'],
    [':86:166?20Miete Mai?21Wohnung 3?32Anna?33Berg', 'Miete Mai Wohnung 3,Anna Berg'],
    [':86:166?00LOHN?20EREF+X1?21SVWZ+Mai IBAN: DE12\n345678901234567890?22 BIC ABCDEFGH', 'Mai,'],
    [':86:166?00LASTSCHRIFT?20EREF+X1?21ABWE+Shop am Eck', 'Shop am Eck,Shop am Eck'],
    [':86:020~00KARTA~20Zakupy~32SKLEP', 'Zakupy,SKLEP'],
    [':86:020>00KARTA>20Zakupy>32SKLEP', 'Zakupy,SKLEP'],
    [':86:/TRTP/SEPA/NAME/ACME B\nV/REMI/USTD//Invoice 12/', 'Invoice 12,ACME BV'],
    [':86:/CNTP/NL1/BANKNL/J JANSEN/UTRECHT/REMI//EREF/1', 'J JANSEN,J JANSEN'],
    [':86:020?00SAMMLER?200904059001', 'SAMMLER 0904059001,'],
    // A line shorter than another was not cut.
    [':86:166?20Abrechnung?21siehe Anlage 4', 'Abrechnung siehe Anlage 4,'],
    [':86:SEPA  NAAM: J JANSEN OMSCHRIJVING: HUUR MEI KENMERK: 1', 'HUUR MEI,J JANSEN'],
    [':86:PRZELEW; OD: JAN NOWAK; TYT.: CZYNSZ; TNR: 1', 'CZYNSZ,JAN NOWAK'],
    [':NS:01Beitrag\n02Mai\n15Sportverein\n17LASTSCHRIFT', 'Beitrag Mai,Sportverein'],
    [':NS:15Sportverein', 'Sportverein,Sportverein'],
    // A time that was cut where it looks like a field.
    [':86:Paid 2024-01-02 16\n:20:37 Market', 'Paid 2024-01-02 16 :20:37 Market,'],
    [':86:First\n\n:86:second', 'First second,'],
    // Behind the references stands the other party, named again before the text, or a kind.
    ['j jansen\n:86:NL47BANK9999999999 j jansen\nRent', 'Rent,j jansen'],
    ['j jansen', 'j jansen,j jansen'],
    ['TRANSFER\n:86:Rent', 'Rent,'],
    ['TRANSFER', 'TRANSFER,'],
    ['', 'Ref. C-1,'],
  ]) {
    // `C-1` is the reference on the entry line. It becomes the description only in the last case,
    // where nothing else tells the row, and the reference column stays empty as no `//` follows.
    const row = await rowOf(':61:2401020102D1,00NTRFC-1', ...information.split('\n'))
    equal(row, `2024-01-02,${expected},-1.00,,`)
  }
  // The import leaves out a row without a text.
  equal(await rowOf(':61:240102D1,00NINTNONREF'), '2024-01-02,Interest,,-1.00,,')
  // With no information at all, the type code on the entry line gives the text: interest, a cheque
  // with its number, or plain `Transaction` for a code without a name.
  equal(await rowOf(':61:240102D1,00NCHK100123'), '2024-01-02,Cheque 100123,,-1.00,,')
  equal(await rowOf(':61:240102D1,00S051'), '2024-01-02,Transaction,,-1.00,,')
})

test('the account is the same with its currency behind it', async () => {
  const { account } = await read(':20:A\n:25:NL91ABNA0417164300 EUR\n:61:240102D1,00NMSC')
  equal(account, 'NL91ABNA0417164300')
})

test('balances alone are no transactions, and other texts no statement', async () => {
  const file = await read(':20:A\n:25:1\n:60F:C240101EUR1,00\n:62F:C240101EUR1,00')
  deepEqual([file.rows, file.warnings], [[], ['This MT940 file holds no transactions, only balances.']])
  // The tags are there but not at the start of a line, so the text is not taken for a statement.
  equal(await readMt940(Buffer.from('Date,Text\n2024-01-01,:20: :61:'), 'a.sta'), null)
})

test('a file with more lines than could be kept is refused with the reason', async () => {
  // The lines are valid entries, so the refusal comes from their number alone. Nothing is kept in
  // part: the CSV is empty and one warning says why.
  const { csv, warnings } = await read(`:20:A\n:25:1\n${':61:240102D1,\n'.repeat(2_000_001)}`)
  deepEqual([csv, warnings.length], ['', 1])
})
