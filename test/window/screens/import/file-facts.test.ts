/*
 * Checks the decisions around importing a file that need no window: the accounts its rows land in,
 * the options it is read with, and the sentences shown about it. Notes travel as a code, with or
 * without a bar and JSON values behind it, and resolveReadNote turns them into text. The currency
 * helpers produce such notes, so some cases here pass through both modules.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import type { CurrencyCard } from '../../../../src/import/currency-card.ts'
import type { OpenedFile, RefusedFile } from '../../../../src/import/import-records.ts'
import {
  accountNamer,
  isStatementFile,
  type ReadingChoices,
  readingOptions,
  refusalText,
  targetAccounts,
} from '../../../../src/window/screens/import/file-facts.ts'
import {
  currencyNoteKey,
  importAccountCurrency,
  unnamedCurrencyNote,
} from '../../../../src/window/screens/import/import-currency.ts'
import { resolveReadNote } from '../../../../src/window/screens/import/read-notes.ts'

/**
 * A plain CSV file without options; a case names just what differs from it.
 */
const file = (changes: Partial<OpenedFile> = {}): OpenedFile => ({
  ...{ name: 'My bank.2026.csv', text: '', format: 'csv', warnings: [], options: {} },
  ...changes,
})

test('a typed name takes the place of the proposed one, also before a currency', () => {
  const landing = (typed: string, accounts: string[]) =>
    targetAccounts(accounts, accountNamer(typed, 'bank'), 'bank')
  // The blanks around Daily go, and "bank" gives way to it with or without a currency behind it.
  // "banks" merely begins alike and is left alone. The renamed "bank" then meets the Daily already
  // there, and the two are listed once.
  deepEqual(landing(' Daily ', ['bank · EUR', 'bank', 'banks', 'Daily']), ['Daily · EUR', 'Daily', 'banks'])
  deepEqual(landing('  ', []), ['Imported'])
})

test('what the person chose goes before what the file brings', () => {
  const brought = file({ options: { fileTitle: 'bank', cardSigned: false, mapping: { date: 0, amount: 2 } } })
  const choices: ReadingChoices = {
    ...{ mapping: { date: 1 }, categoryMap: { Taxi: '' } },
    ...{ dayFirst: false, cardSigned: true },
  }
  // The mapping is merged column by column: the chosen date 1 replaces 0, while amount 2 from the
  // file stays. cardSigned turns from false to true, so the person's answer wins whatever the file
  // said.
  deepEqual(readingOptions(brought, choices), {
    ...{ fileTitle: 'bank', mapping: { date: 1, amount: 2 } },
    ...{ dayFirst: false, cardSigned: true, categoryMap: { Taxi: '' } },
  })
  // A workbook is a table of the bank's own making, and so is a statement whose columns nobody knows.
  const known = { mapping: { date: 0 } }
  deepEqual(
    [
      file({ format: 'ofx', options: known }),
      file({ format: 'xlsx', options: known }),
      file({ format: 'ofx' }),
    ].map(isStatementFile),
    [true, false, false],
  )
})

test('a file that is not read has its reason told', () => {
  const refused = (refusal: Partial<RefusedFile>) =>
    refusalText({ name: 'a.pdf', text: '', refused: 'declined', ...refusal })
  // A message that is known decides the text, ahead of the general reason "declined".
  match(refused({ message: 'pdfLocked' }), /^This PDF is locked/)
  match(refused({ refused: 'pdf' }), /PDF a\.pdf/)
  match(refused({ refused: 'excel' }), /workbook a\.pdf/)
  match(refused({}), /^Orvel cannot read a\.pdf/)
})

test('a note is a sentence, whatever its code brings', () => {
  // Values go in as they are: "$&" is no replacement pattern here, and a "{other}" inside a value
  // is not filled in. Broken JSON leaves the placeholder standing, and "#1" becomes "column 1".
  // "toString" is no code, although plain objects inherit a property of that name, so it is shown
  // unchanged, as is a sentence with a bar in it.
  for (const [note, sentence] of [
    ['summaryLines|{"n":1}', /^1 line of this file is its own/],
    ['summaryLines|{"n":2}', /^2 lines of this file are its own/],
    ['twoDates|{"used":"$& {other}","other":"Posted"}', /uses "\$& \{other\}"; "Posted" differs/],
    ['twoDates|{"used', /uses "\{used\}"/],
    ['toString', /^toString$/],
    ['twoDates|{"used":"#1","other":"Valued"}', /uses "column 1"; "Valued" differs/],
    ['Nothing | here.', /^Nothing \| here\.$/],
  ] as const)
    match(resolveReadNote(note), sentence)
})

test('a currency is noted only beside another of the ledger', () => {
  equal(currencyNoteKey('USD', 'USD'), null)
  // A file without a currency of its own gets no note, even when a reason is passed along.
  equal(currencyNoteKey('', 'USD', 'dates'), null)
  match(resolveReadNote(currencyNoteKey('EUR', 'USD')!), /^The amounts in this file are in EUR, .+ in USD\./)
  match(resolveReadNote(currencyNoteKey('CAD', 'USD', 'country')!), /bare dollar sign .+ likely in CAD/)
})

test('the preview is written in the currency that its accounts will have', () => {
  const facts = { file: 'EUR', by: 'stated', home: 'USD', accounts: ['bank'] } as const
  const asked = (kind: 'ledger' | 'account'): CurrencyCard => ({ ...facts, kind, accounts: ['bank'] })
  // null means that the preview stays in the currency of the ledger. An unanswered card shows the
  // file's EUR, the answer "home" goes back to null, and a remembered GBP goes before the EUR of
  // the file.
  for (const [card, answer, currency] of [
    [asked('ledger'), null, 'EUR'],
    // The ledger is in euros by now.
    [asked('ledger'), 'file', null],
    [asked('ledger'), 'home', null],
    [asked('account'), 'file', 'EUR'],
    [asked('account'), 'home', null],
    [{ ...facts, kind: 'remembered', accounts: ['bank'], currency: 'GBP', differs: true }, null, 'GBP'],
    [{ kind: 'none' }, null, null],
  ] satisfies [CurrencyCard, 'file' | 'home' | null, string | null][])
    equal(importAccountCurrency(card, answer), currency)
})

test('cents tell that an unnamed currency is not one without them', () => {
  const row = {
    date: '',
    name: '',
    merchant: '',
    category: '',
    account: '',
    filed: { category: null, source: 'review' },
  } as const
  // Keeps the code in front of the bar, since the values behind it do not matter here.
  const note = (decimals: number, ...amounts: number[]) =>
    unnamedCurrencyNote(
      amounts.map((amount) => ({ ...row, amount })),
      { currency: 'JPY', decimals },
    ).split('|')[0]
  // The yen has no decimals, yet two of these three amounts do, so the file can hardly be in yen.
  // One such amount among three is not enough for that note.
  equal(note(0, -10.83, -5.5, -1850), 'noCurrencyDecimals')
  // Interest can have them.
  equal(note(0, -1083, -550, 0.45), 'noCurrency')
  // With two decimals in the currency, cents are to be expected and say nothing against it.
  equal(note(2, -10.83, -5.5), 'noCurrency')
})
