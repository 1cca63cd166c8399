/*
 * Checks the sample ledger in its forms for the countries: the tables of merchants and currencies,
 * the filing of the rows, their dates, the balances and the rounding. The tables are compared by
 * place, so a line of a country belongs to the description and category at the same index. Most
 * checks go through importSample with a region set beforehand, the others call the functions that
 * change the text or the amounts directly. The day that counts as today comes from an environment
 * variable, set anew before each test because the dates of the sample follow it.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { listAccounts } from '../../src/budget/ledger/accounts.ts'
import { regionTable, setCurrentRegion } from '../../src/budget/money/regions.ts'
import { importSample, localizeSampleCsv, moveSample } from '../../src/import/sample.ts'
import { sampleAmount, sampleAmountText } from '../../src/import/sample-amounts.ts'
import {
  sampleCategories,
  sampleCurrencyScale,
  sampleDescriptions,
  sampleMerchantsByCountry,
  sampleText,
} from '../../src/import/sample-tables.ts'
import { emptyLedger, openFreshLedger } from '../budget/fresh-ledger.ts'

const db = openFreshLedger()
beforeEach(() => {
  process.env.ORVEL_TODAY = '2026-09-30'
  emptyLedger()
})

const localRegions = regionTable.filter(({ code }) => code !== 'US')

test('every country has a line of its own for each one of the sample', () => {
  for (const { code, currency } of localRegions) {
    // One line too few or in the wrong place would shift the categories, as the lists are matched
    // by index.
    const lines = sampleMerchantsByCountry(code)
    equal(lines.length, sampleDescriptions.length, code)
    // Two equal lines in one country could not be told apart when their category is looked up.
    equal(new Set(lines).size, lines.length, code)
    // Finds lines with a space at either end, two spaces in a row or no text at all. Comparing
    // with an empty list shows the faulty lines when it fails.
    deepEqual(
      lines.filter((line) => !/^\S+( \S+)*$/u.test(line)),
      [],
      code,
    )
    equal(sampleCurrencyScale.has(currency), true, currency)
  }
  // No two countries may share a whole list, which would mean that one was copied.
  const lists = localRegions.map(({ code }) => sampleMerchantsByCountry(code).join())
  equal(new Set(lists).size, lists.length)
})

test('the sample is filed in each country as its lines say', () => {
  // One for each script and way of writing money, and lines with a quote in them.
  for (const code of ['JP', 'KR', 'CN', 'TH', 'IL', 'GR', 'UA', 'TR', 'DE', 'TN', 'KW', 'IN', 'ID', 'CO']) {
    emptyLedger()
    setCurrentRegion(code)
    const { inserted, skipped, needsReview, accounts, dateRange } = importSample()
    // Nothing waits for review, because the localized text brings its category along in a column
    // of its own.
    deepEqual({ inserted, skipped, needsReview }, { inserted: 142, skipped: 0, needsReview: 0 }, code)
    deepEqual(accounts, [code === 'JP' ? '普通預金' : 'Checking', 'Visa 4421'].sort(), code)
    deepEqual(dateRange, { first: '2026-06-01', last: '2026-09-24' })

    const lines = sampleMerchantsByCountry(code)
    const expected = sampleCategories.map(([, category], place) => `${lines[place]}: ${category}`)
    deepEqual(filedLines(), expected.sort(), code)
    // An account names a currency when it differs from that of the ledger. The sample is converted
    // to the money of the region, so none does.
    equal(
      listAccounts().every(({ currency }) => currency === undefined),
      true,
      code,
    )
  }
})

test('in the US the sample is the text that ships, filed by the rules for any bank file', () => {
  equal(localizeSampleCsv(sampleText(), 'US'), sampleText())
  equal(importSample().inserted, 142)
  // The pairs that should be filed but are not. A description filed differently shows up here with
  // the category it was meant to have.
  const elsewhere = sampleCategories
    .map((pair) => pair.join(': '))
    .filter((line) => !filedLines().includes(line))
  // No word tells what it was for: it waits for the person.
  deepEqual(elsewhere, ['VENMO PAYMENT: Other Transfer'])
})

test('the sample ends in the present month, and today', () => {
  // In September the sample keeps its own months, with days after the 10th included. In December
  // it moves on by three months. In January it is cut at the 12th, which leaves 128 of the 142
  // rows. For March it moves back, over the turn of the year.
  for (const [today, inserted, first, last] of [
    ['2026-09-10', 142, '2026-06-01', '2026-09-24'],
    ['2026-12-31', 142, '2026-09-01', '2026-12-24'],
    ['2027-01-12', 128, '2026-10-01', '2027-01-12'],
    ['2026-03-31', 142, '2025-12-01', '2026-03-24'],
  ] as const) {
    emptyLedger()
    process.env.ORVEL_TODAY = today
    const result = importSample()
    deepEqual([result.inserted, result.dateRange], [inserted, { first, last }], today)
  }
  // The last month, September, becomes March, so all dates move by six months. 30 August would be
  // 30 February and is set to the 28th; 9 September would be 9 March, after today, and is dropped.
  // The line break at the end remains.
  const lines = ['Date,Description', '2026-07-31,A', '2026-08-30,B', '2026-09-01,C', '2026-09-09,D', '']
  equal(
    moveSample(lines.join('\n'), '2027-03-05'),
    ['Date,Description', '2027-01-31,A', '2027-02-28,B', '2027-03-01,C', ''].join('\n'),
  )
})

test('the accounts have balances in the money of the country', () => {
  setCurrentRegion('JP')
  importSample()
  deepEqual(
    listAccounts().map(({ name, kind, balance, credit_limit }) => [name, kind, balance, credit_limit]),
    [
      ['普通預金', 'checking', 482100, null],
      ['Visa 4421', 'credit', 125000, 800000],
      ['貯蓄口座', 'savings', 1150000, null],
    ],
  )
})

test('an amount is rounded as prices are in its currency', () => {
  // The dollars are multiplied and then rounded: 66.56 × 800 is 53248 and becomes 53250 won,
  // 114.34 × 4000 is 457360 and becomes 457400 rupiah. Yen, won and rupiah are written without
  // decimals. A currency that is not in the table leaves the amount as it is.
  for (const [dollars, currency, cell] of [
    [-15.49, 'JPY', '-1549'],
    [-66.56, 'KRW', '-53250'],
    [20, 'KRW', '16000'],
    [-114.34, 'IDR', '-457400'],
    [150000, 'IDR', '600000000'],
    [2150, 'JPY', '215000'],
    [-82.4, 'EUR', '-74.16'],
    // Half a cent goes up, whatever the multiplication leaves behind the point.
    [-2.99, 'JOD', '-1.50'],
    [1.15, 'CAD', '1.50'],
    [4310, 'TND', '3017.00'],
    [-4.5, 'XXX', '-4.50'],
  ] as const) {
    equal(sampleAmountText(sampleAmount(dollars, currency), currency), cell)
  }
})

test('a line that is none of the sample keeps its text and has no category', () => {
  const text = 'Date,Description,Amount,Account\n2026-06-01,"Eggs, ""fresh""",-10.00,Checking\n'
  // The amount is still converted, 10.00 × 0.7, and the quotes inside the text are written as they
  // were read. The category column is added with an empty cell.
  equal(
    localizeSampleCsv(text, 'TN'),
    'Date,Description,Amount,Account,Category\n2026-06-01,"Eggs, ""fresh""",-7.00,Checking,\n',
  )
  // A code without a table of its own gives the text back unchanged, even one that looks like a
  // path.
  for (const code of ['US', 'ZZ', '../DE']) equal(localizeSampleCsv(text, code), text)
  // Without the expected columns there is nothing to convert, so the text is not touched.
  equal(localizeSampleCsv('Day,Text\n1,2\n', 'TN'), 'Day,Text\n1,2\n')
})

/** Every statement line of the ledger with its category. */
function filedLines(): string[] {
  // A merchant that occurs several times counts once, and rows without a category fall out through
  // the join. The sorting is done here and not in SQL, so that it agrees with the sort of the
  // expected lists.
  return db
    .prepare<[], string>(
      `SELECT DISTINCT t.name || ': ' || c.name FROM transactions t JOIN categories c ON c.id = t.category_id`,
    )
    .pluck()
    .all()
    .sort()
}
