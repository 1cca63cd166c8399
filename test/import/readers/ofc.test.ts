/*
 * Passes OFC statements to `readOfc` and checks the rows and the keys of the warnings. The first
 * test follows one statement in full, with unclosed tags and comma decimals. The second puts
 * entries beside opening and closing balances to see when signs are kept, turned or doubted.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readOfc } from '../../../src/import/readers/ofc.ts'
import { warningKey } from '../../../src/import/readers/warning-keys.ts'

/**
 * Encoding as latin1 makes `\xe3` a single byte, as the code page 1252 named in the file has it.
 * The default UTF-8 would write two.
 */
async function read(text: string) {
  const output = await readOfc(Buffer.from(text, 'latin1'), 'statement.ofc')
  ok(output)
  return { ...output, rows: output.csv.split('\n').slice(1, -1), keys: output.warnings.map(warningKey) }
}

test('a statement in an old code page gives its rows', async () => {
  // 1000.00 - 100.00 - 3.50 = 896.50, so no warning is due. The second entry has no memo and is
  // told by its cheque number.
  const file = await read(`<OFC>
<DTD>2
<CPAGE>1252
<ACCTSTMT>
<ACCTFROM><BANKID>1<ACCTID>123-4</ACCTFROM>
<STMTRS>
<BALANCE>1.000,00
<LEDGER>896,50
<STMTTRN><TRNTYPE>1<DTPOSTED>20010105<TRNAMT>-100,00<FITID>a<MEMO>Padaria S\xe3o Jo\xe3o
<STMTTRN><TRNTYPE>1<DTPOSTED>20010106<TRNAMT>-3,50<FITID>b<CHKNUM>1002
</STMTRS>
</ACCTSTMT>
</OFC>`)
  deepEqual(file.rows, [
    '2001-01-05,Padaria São João,Padaria São João,-100.00,,a',
    '2001-01-06,1002,,-3.50,,b',
  ])
  equal(file.account, '123-4')
  deepEqual(file.keys, [])
})

test('rows are held against the balances and the transaction types', async () => {
  const entry = (type: number, amount: string) =>
    `<STMTTRN><TRNTYPE>${type}<DTPOSTED>20240101<TRNAMT>${amount}<NAME>Shop</STMTTRN>`
  const purchases = entry(1, '10.00') + entry(1, '0.10')
  // The first case adds up as written, 5.00 + 10.10 = 15.10, but its type 1 entries carry no
  // minus, which gives the key for turned signs. The second has no opening balance and cannot be
  // checked. In the third 5 - 2 is 3 and not 4, and `repeat(2)` shows that the key counts
  // statements. Type 7 says nothing of the direction, so the sign stays as written.
  for (const [statements, ...keys] of [
    [`<ACCTSTMT><OPENBAL>5.00<LEDGER>15.10${purchases}`, 'statementSignsTurned'],
    [`<ACCTSTMT><LEDGER>15.10${entry(1, '-1')}`, 'pdfUnchecked'],
    [`<ACCTSTMT><BALANCE>5<LEDGER>4${entry(1, '-2')}`, 'statementUnbalanced|{"n":"1"}'],
    [`<ACCTSTMT><BALANCE>5<LEDGER>4${entry(1, '-2')}`.repeat(2), 'statementUnbalanced|{"n":"2"}'],
    [`<BALANCE>5<LEDGER>3${entry(1, '-2')}${entry(2, '?')}`, 'statementUnread|{"n":"1"}'],
    [`<BALANCE>5<LEDGER>3${entry(7, '-2')}`, 'signAsWritten'],
  ]) {
    deepEqual((await read(`<?xml version="1.0"?>\n<OFC>${statements}</OFC>`)).keys, keys)
  }
  // No balances here: the types alone turn both purchases negative.
  const turned = await read(`<OFC>${purchases}`)
  deepEqual(
    turned.rows.map((row) => row.split(',')[3]),
    ['-10.00', '-0.10'],
  )
})
