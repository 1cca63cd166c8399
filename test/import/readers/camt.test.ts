/*
 * Feeds hand-built XML bank messages to `readCamt` and checks the CSV rows, the metadata and the
 * warnings that come back. The small builders nest: `entry` and `balance` give fragments,
 * `statement` wraps them in a message, and `read` turns the text into a buffer and cuts the CSV
 * into rows. The tests share no state, so each one states its whole input. They cover signs, the
 * text of a row, batches, entries left out, the kind of message, and input that breaks off.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readCamt } from '../../../src/import/readers/camt.ts'

/**
 * Asserts that the reader claimed the text, then drops the CSV's heading line and the empty string
 * after its last line break. A file without transactions therefore gives an empty `rows`. The one
 * test that expects null calls `readCamt` directly.
 */
async function read(text: string) {
  const output = await readCamt(Buffer.from(text), 'statement.xml')
  ok(output)
  return { ...output, rows: output.csv.split('\n').slice(1, -1) }
}

function statement(content: string): string {
  return `<Document><BkToCstmrStmt><Stmt>${content}</Stmt></BkToCstmrStmt></Document>`
}

/**
 * The two dates differ on purpose. Rows are expected on 2024-01-02, the value date, and not on the
 * booking date of 2024-01-03. The time 23:30-05:00 is already 3 January in UTC, so a reader that
 * converted the zone would also give the wrong day.
 */
function entry(amount: string, more = '', indicator = 'DBIT'): string {
  return `<Ntry><Amt Ccy="EUR">${amount}</Amt><CdtDbtInd>${indicator}</CdtDbtInd><Sts>BOOK</Sts>
    <BookgDt><Dt>2024-01-03</Dt></BookgDt><ValDt><DtTm>2024-01-02T23:30:00-05:00</DtTm></ValDt>${more}</Ntry>`
}

function balance(kind: string, amount: string, indicator = 'CRDT'): string {
  return `<Bal><Tp><CdOrPrtry><Cd>${kind}</Cd></CdOrPrtry></Tp><Amt>${amount}</Amt><CdtDbtInd>${indicator}</CdtDbtInd></Bal>`
}

// The commented-out `<Stmt>`, the byte order mark and the DOCTYPE must not disturb the reading.
// The balances agree with the entry, 10.00 - 25.50 = -15.50 with DBIT marking the closing one as
// negative, which is why no warning is expected.
test('a statement gives its rows, whatever prefix its elements have', async () => {
  const text = `\ufeff<?xml version='1.0'?><!-- <Stmt> --><!DOCTYPE a [<!ENTITY x "xx">]>
    ${statement(`<Acct><Id><IBAN>NL01</IBAN></Id></Acct>
      ${balance('PRCD', '10.00')}${balance('CLBD', '15.50', 'DBIT')}
      ${entry(
        '25.50',
        `<AcctSvcrRef>R1</AcctSvcrRef><NtryDtls><TxDtls><RltdPties><Cdtr><Pty><Nm>Caf&#xE9; &amp;lt; Co</Nm></Pty></Cdtr>
         <Dbtr><Nm>Me</Nm></Dbtr></RltdPties><RmtInf><Ustrd>Lunch &x;</Ustrd><Ustrd><![CDATA[<two>]]></Ustrd></RmtInf></TxDtls></NtryDtls>`,
      )}`)}`
  // Entities are decoded once: `&amp;lt;` becomes `&lt;` and goes no further. The unknown `&x;`
  // stays as written even though the DOCTYPE declares it, and CDATA keeps its angle brackets.
  const expected = ['2024-01-02,Lunch &x; <two>,Café &lt; Co,-25.50,,R1']
  // The second version puts `ns2:` into each start and end tag whose name begins with a capital.
  // The lookahead leaves `<?xml`, `<!DOCTYPE` and the lower-case `<two>` alone, so both versions
  // must give the same row.
  for (const version of [text, text.replace(/<(\/?)(?=[A-Z])/g, '<$1ns2:')]) {
    const file = await read(version)
    deepEqual(file.rows, expected)
    deepEqual([file.format, file.account, file.currency, file.warnings], ['camt053', 'NL01', 'EUR', []])
  }
})

test('a written minus turns the indicator round', async () => {
  // DBIT makes an amount negative, so a written minus under DBIT gives a positive one: -25.00
  // becomes 25.00. Whole amounts are padded to two decimals, a third decimal is kept, and zero
  // must not come out as -0.00.
  for (const [amount, indicator, expected] of [
    ['25', 'DBIT', '-25.00'],
    ['-25.00', 'DBIT', '25.00'],
    ['-0.125', 'CRDT', '-0.125'],
    ['0.00', 'DBIT', '0.00'],
  ]) {
    const { rows } = await read(statement(entry(amount, '', indicator)))
    equal(rows[0].split(',')[3], expected)
  }
})

test('a row is told by the text of the payer and the other party', async () => {
  const parties = '<RltdPties><Dbtr><Nm>Me</Nm></Dbtr><Cdtr><Nm>Shop</Nm></Cdtr></RltdPties>'
  const structured = (...texts: string[]) =>
    `<RmtInf><Strd><CdtrRefInf><Ref>42</Ref></CdtrRefInf>${texts.map((text) => `<AddtlRmtInf>${text}</AddtlRmtInf>`).join('')}</Strd></RmtInf>`
  // Remittance text made of bank codes such as `?REJECT?0` is passed over for the creditor
  // reference, giving `Ref. 42`. In the reversal the money comes in, yet the other party is still
  // the creditor, because the debtor is the account holder as in the payment itself.
  for (const [more, indicator, expected] of [
    [`<TxDtls>${parties}${structured('Bread')}</TxDtls>`, 'DBIT', 'Bread,Shop,-1.00'],
    [`<TxDtls>${parties}${structured('?REJECT?0', '?ERROR?000')}</TxDtls>`, 'DBIT', 'Ref. 42,Shop,-1.00'],
    // Money that comes back from the shop.
    [`<RvslInd>true</RvslInd><TxDtls>${parties}</TxDtls>`, 'CRDT', 'Shop,Shop,1.00'],
  ]) {
    const { rows } = await read(statement(entry('1', more, indicator)))
    equal(rows[0], `2024-01-02,${expected},,`)
  }
})

test('every file in a file is read', async () => {
  const { rows } = await read(statement(entry('1')) + statement(entry('2')))
  equal(rows.length, 2)
})

/**
 * Without an amount the `Amt` element is left out altogether instead of being written empty, which
 * gives the batch whose parts cannot be added up.
 */
function payment(name: string, amount = ''): string {
  return `<TxDtls>${amount && `<Amt>${amount}</Amt>`}<RltdPties><Cdtr><Nm>${name}</Nm></Cdtr></RltdPties></TxDtls>`
}

test('a batch becomes its payments where they add up to it, else one row that is nobody’s alone', async () => {
  const batch = (payments: string) =>
    statement(
      entry('30', `<NtryRef>R</NtryRef><AddtlNtryInf>Payroll</AddtlNtryInf><NtryDtls>${payments}</NtryDtls>`),
    )
  // 10.10 + 19.9 = 30.00, the amount of the entry, so the batch is split and the entry's reference
  // is numbered R/1 and R/2. The name `not provided` is a filler and leaves the merchant column
  // blank.
  deepEqual((await read(batch(payment('Ann', '10.10') + payment('not provided', '19.9')))).rows, [
    '2024-01-02,Payroll,Ann,-10.10,,R/1',
    '2024-01-02,Payroll,,-19.90,,R/2',
  ])
  // The first pair adds up to 29.90 instead of 30, and the second has no amounts. Either way one
  // row of 30.00 keeps the plain reference, and neither Ann nor Ben is named as its merchant.
  for (const payments of [payment('Ann', '10') + payment('Ben', '19.90'), payment('Ann') + payment('Ben')]) {
    deepEqual((await read(batch(payments))).rows, ['2024-01-02,Payroll,,-30.00,,R'])
  }
})

test('what is not booked or cannot be read is left out and told', async () => {
  // Puts the status in a nested `Cd` element, where the other entries have it as plain text, so
  // both ways of writing it are covered.
  const pending = entry('5').replace('BOOK', '<Cd>PDNG</Cd>')
  const undated = '<Ntry><Amt>1</Amt><CdtDbtInd>DBIT</CdtDbtInd></Ntry>'
  const balances = balance('OPBD', '0') + balance('CLBD', '9')
  const unbalanced =
    "One statement's balances do not add up (opening balance plus the transactions is not the closing balance), so a transaction may be missing from the file. The rows are imported as written."
  // Only the last warning is compared, so a case does not rule out an earlier one. In the third
  // case 0 plus no transactions is not 9, which is told although there is no row at all.
  for (const [content, warning] of [
    // Banks differ in whether the balance holds pending entries.
    [
      balances + pending,
      '1 pending entry is left out: it is not booked yet, and the next statement carries it once booked.',
    ],
    [undated + undated, '2 CAMT entries were left out because they could not be read.'],
    [balances, unbalanced],
    [entry('5').replace('BOOK', 'INFO'), 'This CAMT file holds no transactions, only balances.'],
  ]) {
    const { rows, warnings } = await read(statement(content))
    deepEqual([rows, warnings.at(-1)], [[], warning])
  }
})

test('reports and notifications are told from statements, and all from other messages', async () => {
  for (const [message, part, format] of [
    ['BkToCstmrAcctRptV01', 'Rpt', 'camt052'],
    ['BkToCstmrDbtCdtNtfctn', 'Ntfctn', 'camt054'],
  ]) {
    const file = await read(`<${message}><${part}>${entry('1')}</${part}></${message}>`)
    deepEqual([file.format, file.rows.length], [format, 1])
  }
  // The name of the format inside a comment is no proof of it, and a bare `Stmt` without a message
  // element around it is not enough either: the reader answers null.
  const other = '<!-- urn:iso:std:iso:20022:tech:xsd:camt.053 --><Document><Stmt/></Document>'
  equal(await readCamt(Buffer.from(other), 'a.xml'), null)
})

test('a cut or hostile message still gives what it holds', async () => {
  // Cuts the text at `</Stmt>`, which leaves a complete first entry inside elements that are never
  // closed.
  const start = statement(entry('1')).replace(/<\/Stmt>.*/s, '')
  // The long repeats make a reader that searches to the end again from each opening very slow, so
  // they test the running time as well as the row.
  for (const rest of ['<Ntry><Amt', '<a>'.repeat(200_000), '<a b="'.repeat(200_000)]) {
    equal((await read(start + rest)).rows.length, 1)
  }
  // What never ends hides nothing behind it.
  for (const unended of ['<!--', '<![CDATA[', '<?', '<!a [']) {
    // Two rows show that the entry after the unended markup is still found. A reader that took
    // everything behind `<!--` as comment would give one.
    equal((await read(start + unended.repeat(200_000) + entry('2'))).rows.length, 2, unended)
  }
})
