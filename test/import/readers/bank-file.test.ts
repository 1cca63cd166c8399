/*
 * Checks how the bytes of a bank file become text to import or a refusal. readBankFile asks the
 * readers in a shared list; what none of them knows is passed on as a plain table. Several tests
 * add a stub reader to that list to control the answer, and the list is cut back after each test.
 * Two further tests cover helpers on their own: telling file kinds apart by their bytes, and
 * turning a reader's English sentence into a note key with parameters.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import { fileTooLarge, largestBankFile } from '../../../src/bridge/file-size.ts'
import {
  readBankFile,
  registerReader,
  statementMapping,
  statementReaders,
} from '../../../src/import/readers/bank-file.ts'
import { sniffFileKind } from '../../../src/import/readers/file-kind.ts'
import { needsCsvAnalysis, type ReaderOutput } from '../../../src/import/readers/reader-output.ts'
import { warningKey } from '../../../src/import/readers/warning-keys.ts'

/**
 * Latin-1 writes each character up to \xff as exactly one byte, so the signatures below arrive
 * unchanged. UTF-8 would turn \xd0 into two bytes.
 */
const bytesOf = (text: string) => new Uint8Array(Buffer.from(text, 'latin1'))
const decode = (bytes: Uint8Array) => new TextDecoder().decode(bytes)
const read = (text: string, name = 'bank.csv') => readBankFile(name, bytesOf(text), decode)

/**
 * Counted while the file loads, before any test adds a reader, so cutting the list to this length
 * removes what was appended since.
 */
const ownReaders = statementReaders.length
afterEach(() => {
  statementReaders.length = ownReaders
})

/**
 * The stub ignores its input and answers any file, which is why tests that use it pass just '?' as
 * content.
 */
function answerWith(output: Partial<ReaderOutput>) {
  registerReader(() => ({ format: 'coda', csv: 'Date\n', warnings: [], ...output }))
}

test('a statement is known by its content, not its name', async () => {
  const file = await read(
    '<OFX><BANKMSGSRSV1><STMTTRNRS><STMTRS><CURDEF>EUR<BANKACCTFROM><ACCTID>12-345</BANKACCTFROM><BANKTRANLIST>' +
      '<STMTTRN><TRNTYPE>DEBIT<DTPOSTED>20240301<TRNAMT>-5.00<FITID>1<NAME>Shop</STMTTRN>' +
      '</BANKTRANLIST></STMTRS></STMTTRNRS></BANKMSGSRSV1></OFX>',
  )
  // The name ends in .csv, yet the content decides and the format is ofx. Account and currency are
  // taken from the statement too.
  equal(file.refused, undefined)
  equal(file.format, 'ofx')
  match(file.text, /2024-03-01,Shop,.*-5\.00/)
  deepEqual(file.options, { cardSigned: false, mapping: statementMapping })
  equal(file.account, '12-345')
  equal(file.currency, 'EUR')
})

test('a text that no reader knows is a table', async () => {
  const text = 'Date;Amount\n01.03.2024;5,00\n'
  // The text comes back unchanged, and the file name is passed on as a title for the later
  // analysis.
  deepEqual(await read(text), {
    name: 'bank.csv',
    text,
    format: 'csv',
    warnings: [],
    options: { fileTitle: 'bank.csv' },
  })
  equal((await read('')).refused, undefined)
})

test('a table from a workbook keeps its titles and never shows its mark', async () => {
  answerWith({ format: 'xlsx', warnings: [needsCsvAnalysis], sheet: 'March' })
  const file = await read('?')
  // The marker needsCsvAnalysis is taken out of the warnings, and the sheet name becomes
  // sheetTitle. Testing refused first also narrows the type, since options and warnings are read
  // only from an accepted file.
  deepEqual(
    [file.refused, file.refused === undefined && [file.options, file.warnings]],
    [undefined, [{ fileTitle: 'bank.csv', sheetTitle: 'March' }, []]],
  )
})

test('what a file says of its account and currency counts only when it says something', async () => {
  answerWith({ account: ' 0000000000 ', currency: 'eur', institution: '  ' })
  const file = await read('?')
  // Comparing the keys shows that account, currency and institution are left out entirely, not set
  // to blank values.
  deepEqual(Object.keys(file), ['name', 'text', 'format', 'warnings', 'options'])
})

test('a file with nothing to import is declined with its reason', async () => {
  answerWith({ csv: '\n', warnings: [needsCsvAnalysis, 'This workbook has no rows to import.'] })
  // The message comes from the sentence after the marker, already turned into its key.
  deepEqual(await read('?'), { name: 'bank.csv', text: '', refused: 'declined', message: 'workbookEmpty' })
})

test('a reader that fails leaves the file to the next', async (context) => {
  // The mock keeps the expected error out of the test output and counts it. One call shows that
  // the broken reader was really tried before the next one answered.
  const errors = context.mock.method(console, 'error', () => {})
  registerReader(() => {
    throw new Error('broken')
  })
  answerWith({ format: 'fnb' })
  equal((await read('?')).refused, undefined)
  equal(errors.mock.callCount(), 1)
})

test('a file too large is refused before any reader sees it', async () => {
  answerWith({})
  // One byte over the limit. The stub would accept any file, so the refusal must come before it is
  // asked.
  const file = await readBankFile('big.csv', new Uint8Array(largestBankFile + 1), decode)
  deepEqual(file, { name: 'big.csv', text: '', refused: 'declined', message: fileTooLarge })
})

test('a file that unpacks to too much text is refused as well', async () => {
  // The input is a single byte, so only the size of the text that the reader returns can cause
  // this refusal.
  answerWith({ format: 'xlsx', csv: 'x'.repeat(largestBankFile + 1) })
  deepEqual(await read('?'), { name: 'bank.csv', text: '', refused: 'declined', message: fileTooLarge })
})

test('what no reader knows is told apart by its bytes', () => {
  const zip = 'PK\x03\x04........'
  // Null means the bytes may still be text: zero bytes between letters are UTF-16, and PK without
  // the two bytes after it is no archive. A zip counts as excel only when it holds the entry
  // [Content_Types].xml.
  for (const [content, kind] of [
    ['\xd0\xcf\x11\xe0\xa1\xb1', 'excel'],
    [`${zip}[Content_Types].xml`, 'excel'],
    [`${zip}photo.jpg`, 'binary'],
    ['%PDF-1.7', 'pdf'],
    ['GIF89a\x00\x01', 'binary'],
    ['\x01\x02\x03text', 'binary'],
    ['D\0a\0t\0e\0;\0A\0', null],
    ['\xff\xfe\x00\x04', null],
    ['Date;Amount\r\n', null],
    ['PK', null],
    ['', null],
  ] as const)
    equal(sniffFileKind(bytesOf(content)), kind, JSON.stringify(content))
})

test("a reader's sentence becomes a note of the window with its parameters", () => {
  // Counts become strings, with "One" read as "1", and quotes inside a sheet name are kept and
  // escaped as JSON. The last two are keys already and pass through unchanged.
  for (const [warning, key] of [
    ["One statement's balances do not add up: 1.00.", 'statementUnbalanced|{"n":"1"}'],
    ["2 statements' balances do not add up.", 'statementUnbalanced|{"n":"2"}'],
    ['3 CAMT entries were left out because they have no date.', 'statementUnread|{"n":"3"}'],
    ["1 row's sign disagrees with its transaction type.", 'statementSignsMixed|{"n":"1"}'],
    ["4 rows' signs disagree with their transaction type.", 'statementSignsMixed|{"n":"4"}'],
    [
      'This file holds statements in EUR and USD. Nothing is converted.',
      'statementCurrencies|{"list":"EUR and USD"}',
    ],
    [
      'This workbook has 2 sheets with transactions; Orvel read the sheet "My "new" list". Save another sheet as CSV to import it.',
      'workbookSheets|{"n":"2","sheet":"My \\"new\\" list"}',
    ],
    ['investments', 'investments'],
    [fileTooLarge, fileTooLarge],
  ])
    equal(warningKey(warning), key)
})
