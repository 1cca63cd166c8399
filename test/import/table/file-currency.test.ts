/*
 * Checks how a currency is told from a single cell, from a list of amount texts and from a whole
 * table. The first two tests compare plain inputs with results. The third builds rows from a
 * compact text with tableOf, has analyseTable analyse them and hands the outcome to
 * detectFileCurrency, with further clues where a case has them. The region is state shared by the
 * whole program, so it is set before each test and again for each table.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { analyseTable } from '../../../src/import/table/analyse-table.ts'
import {
  currencyFromAmounts,
  currencyFromCell,
  isPointsUnit,
} from '../../../src/import/table/currency-cells.ts'
import { type CurrencyClues, detectFileCurrency } from '../../../src/import/table/file-currency.ts'
import { tableOf } from './table-of.ts'

// The last table below leaves the region at CA, so a test that relied on US without this would
// depend on the order of the tests.
beforeEach(() => {
  setCurrentRegion('US')
})

// Capitals do not matter for usd, but they do for the forint: Ft is HUF and FT is nothing. The
// plain word "all" must not pass for the code ALL either.
test('a cell names a currency, or reward points', () => {
  for (const [cell, currency] of [
    ['usd', 'USD'],
    [' € ', 'EUR'],
    ['Pound Sterling', 'GBP'],
    ['Ft', 'HUF'],
    ['FT', null],
    ['all', null],
    // No region of the ledger has these, and they are money all the same.
    ['GEL', 'GEL'],
    ['LTL', 'LTL'],
    ['XAU', null],
    ['AVI', null],
  ] as const) {
    equal(currencyFromCell(cell), currency, cell)
  }
  // AVI gave no currency above, yet it is a unit of points. Avis merely begins with the same
  // letters and must stay out.
  deepEqual(['AVI', 'points', 'GEL', 'EUR', 'Avis'].map(isPointsUnit), [true, true, false, false, false])
})

// In the first case 12.00 and -3 are passed over, and $ 4.00 wins over the later €5. The result is
// the bare sign, as many currencies share the $, whereas R$ is enough for BRL.
test('the first amount with a currency tells it', () => {
  for (const [texts, currency] of [
    [['12.00', '-3', '$ 4.00', '€5'], '$'],
    [['R$ 1.234,56'], 'BRL'],
    [['1 234,56 zł '], 'PLN'],
    [['12,00 eur'], 'EUR'],
    [['1,200円'], 'JPY'],
    [['12.00', ''], null],
  ] as const) {
    equal(currencyFromAmounts(texts), currency, texts.join())
  }
})

/**
 * The years come first here and no sign or code appears, so this table by itself tells no currency
 * and leaves the answer to the clues.
 */
const plain = 'Date|Text|Amount \n 2024-05-01|Tea|-3.00 \n 2024-05-02|Pay|90.00'
/**
 * The 14 cannot be a month, so 05/14/2024 proves that the month comes first.
 */
const monthFirst = 'Date|Text|Amount \n 05/14/2024|Tea|-3.00 \n 05/02/2024|Pay|90.00'
const iban = 'DE89370400440532013000'

// In the case of purchases abroad GBP fills two rows of three, but just those rows have a value
// under Utl. belopp. The row without one tells the currency of the account, SEK. The rates work
// alike: the purchase at 1.0 is in EUR, so the account is too.
test('the currency of a file, and how it was found', () => {
  const cases: [what: string, table: string, found: string, clues?: CurrencyClues, region?: string][] = [
    ['a column', 'Date|Text|Amount|Ccy \n 2024-05-01|Tea|-3|EUR \n 2024-05-02|Pay|9|EUR', 'EUR stated'],
    [
      'a column of purchases, most of them abroad',
      'Datum|Text|Valuta|Utl. belopp|Belopp \n 2024-05-01|Te|SEK||-3 \n 2024-05-02|Inn|GBP|2|-9 \n 2024-05-03|Inn|GBP|3|-13',
      'SEK stated',
    ],
    ['a column beyond the header', 'Date|Text|Amount \n 2024-05-01|Tea|-3|EUR', 'EUR stated'],
    [
      'the account’s column beside that of the purchase',
      'Datum|Text|Originalwährung|Betrag|Buchungswährung \n 1.5.2024|Tee|USD|-3|EUR \n 2.5.2024|Tee|USD|-9|EUR',
      'EUR stated',
    ],
    [
      'the purchases at a rate of 1',
      'Date|Text|Amount|Original currency|Rate \n 2024-05-01|Tea|-3|USD|1.08 \n 2024-05-02|Tea|-9|EUR|1.0',
      'EUR stated',
    ],
    ['a code in a header', 'Datum|Text|Betrag (EUR) \n 1.5.2024|Tee|-3', 'EUR stated'],
    ['a sign in a header', 'Data|Texto|Valor (R$) \n 2024-05-01|Chá|-3', 'BRL stated'],
    [
      'the header of the amounts that are read',
      'Datum|Text|Betrag (EUR)|Betrag (CHF) \n 1.5.2024|Tee|-3|-4',
      'EUR stated',
    ],
    ['a small code in a header', 'Date|Text|Amount (in usd) \n 2024-05-01|Tea|-3', 'USD stated'],
    ['the ledger’s own rupee', 'Date|Text|Amount (₹) \n 2024-05-01|Tea|-3', 'PKR stated', {}, 'PK'],
    ['an account number above', plain, 'EUR stated', { heading: `Account ${iban} Giro` }],
    ['two countries above', plain, 'none', { heading: `${iban} GB29NWBK60161331926819` }],
    ['a word above', plain, 'GBP stated', { heading: 'Balances in pounds' }],
    ['a note among the rows', plain, 'CHF stated', { notes: 'All amounts in CHF' }],
    ['the name of the file', plain, 'GBP stated', { fileTitle: 'export_GBP_2024.csv' }],
    ['a name that the amounts deny', plain, 'none', { fileTitle: 'GBP.csv', seen: '$', tellingSeen: '$' }],
    ['an account name', `Account|${plain.replaceAll('\n', '\n EUR wallet|')}`, 'EUR stated'],
    ['a script', plain.replaceAll('Tea', '커피'), 'KRW script'],
    [
      'a script that the amounts deny',
      plain.replaceAll('Tea', '커피'),
      'none',
      { seen: '$', tellingSeen: '$' },
    ],
    ['the month first', monthFirst, 'USD dates', {}, 'DE'],
    ['the month first in Canada', monthFirst, 'none', {}, 'CA'],
    [
      'the country',
      'Date|Country|Amount \n 2024-05-01|Canada|$3 \n 2024-05-02|CAN|$4',
      'CAD country',
      { seen: '$' },
    ],
    ['the own country', 'Date|Country|Amount \n 2024-05-01|Canada|$3', 'none', { seen: '$' }, 'CA'],
  ]
  for (const [what, text, found, clues, region = 'US'] of cases) {
    // This has to come before the table is analysed, because the same month-first dates mean USD
    // in DE and nothing in CA.
    setCurrentRegion(region)
    const rows = tableOf(text)
    const table = { ...analyseTable(rows[0], rows), headers: rows[0], rows }
    const { fileCurrency, fileCurrencyBy } = detectFileCurrency(table, clues)
    // One string checks both the currency and the way it was found, as in "KRW script".
    equal(fileCurrency === null ? 'none' : `${fileCurrency} ${fileCurrencyBy}`, found, what)
  }
})
