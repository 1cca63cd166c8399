import { moneyStyle } from '../../budget/money/money-style.ts'
import { currentRegion, englishRegionName, regionByCode, regionTable } from '../../budget/money/regions.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { wordFile } from '../../budget/names/word-files.ts'
import type { CurrencyEvidence } from '../import-records.ts'
import { bookedCurrency } from './booked-currency.ts'
import { cellAt, filledCells, mostly, sampleRows } from './column-cells.ts'
import { accountCurrencyFromHeaders, knownCodes, onlyOne } from './currency-cells.ts'
import { currencyList } from './currency-columns.ts'
import { currencyWord, headingCurrency, ibanCurrencies, titleCurrency } from './currency-in-text.ts'
import { dollarDateRegions, scriptCurrencies } from './currency-words.ts'
import type { AnalysedTable, MappedTable, MoneyTable } from './table-records.ts'

/** What tells a file's currency beside its rows. */
export type CurrencyClues = {
  /** The lines above the table. */
  heading?: string
  /** The name of the file. */
  fileTitle?: string
  /** What the notes, balances and totals among the rows say, a line each. */
  notes?: string
  /** The sign or code that `currencyFromAmounts` found in the amounts. */
  seen?: string | null
  /** The same, but null for the ledger's own sign where other currencies share it: it says nothing then. */
  tellingSeen?: string | null
}

type FileCurrency = { fileCurrency: string | null; fileCurrencyBy?: CurrencyEvidence }

/** The one currency of a file, and how it was found. It is never one that the amounts contradict. */
export function detectFileCurrency(
  table: AnalysedTable,
  { heading = '', fileTitle = '', notes = '', seen = null, tellingSeen = null }: CurrencyClues = {},
): FileCurrency {
  const stated =
    statedCurrency(table, heading) ??
    headingCurrency(notes) ??
    (seen === null || seen === '$' ? titleCurrency(fileTitle) : null)
  if (stated !== null && isWrittenAs(stated, seen)) return { fileCurrency: stated, fileCurrencyBy: 'stated' }

  const guess =
    (tellingSeen === null ? guessFromTexts(table) : null) ?? (seen === '$' ? guessFromCountries(table) : null)
  return guess !== null && isWrittenAs(guess.fileCurrency, seen) ? guess : { fileCurrency: null }
}

/** Whether amounts that show this sign or code can be of a currency. */
function isWrittenAs(currency: string, seen: string | null): boolean {
  if (seen === null || seen === currency) return true
  return regionTable.some((region) => region.currency === currency && moneyStyle(region.code).symbol === seen)
}

/** The currency that a table states in a column, a header, the lines above it or the names of its accounts. */
function statedCurrency(table: MoneyTable, heading: string): string | null {
  const { headers, rows, mapping } = table
  return (
    bookedCurrency(table) ??
    accountCurrencyFromHeaders(table) ??
    onlyOne(headers.flatMap(knownCodes)) ??
    headingCurrency(heading) ??
    onlyOne(filledCells(sampleRows(rows), mapping.account).flatMap(ibanCurrencies)) ??
    accountNameCurrency(table) ??
    currencyList(table)[0] ??
    null
  )
}

/** The currency that the names of accounts, products or cards tell, as "EUR account". */
function accountNameCurrency({ headers, rows, mapping }: MappedTable): string | null {
  const sample = sampleRows(rows)
  const products = headers.flatMap((header, col) =>
    headerSays(header, 'account', 'card', 'product') ? [col] : [],
  )
  for (const col of [mapping.account, ...products]) {
    const named = filledCells(sample, col).map(currencyWord)
    const currency = onlyOne(named.filter((word) => word !== null))
    if (currency !== null && mostly(named, 0.9, (word) => word !== null)) return currency
  }
  return null
}

/** A currency by the script of the texts, or by dates with the month first, which hardly anyone else writes. */
function guessFromTexts({ headers, rows, mapping, dateOrder }: AnalysedTable) {
  const { description, merchant } = mapping
  const texts = sampleRows(rows)
    .map((row) => `${cellAt(row, description)} ${cellAt(row, merchant)}`.trim())
    .filter((text) => text !== '')
  const script = scriptCurrencies.find(
    ([, letters]) =>
      headers.some((header) => letters.test(header)) || mostly(texts, 0.2, (text) => letters.test(text)),
  )
  if (script) return { fileCurrency: script[0], fileCurrencyBy: 'script' } as const
  const abroad = !dollarDateRegions.includes(currentRegion().code)
  return dateOrder === 'mdy' && abroad ? ({ fileCurrency: 'USD', fileCurrencyBy: 'dates' } as const) : null
}

/** The dollar of the country where nearly all purchases were made, when it is not the ledger's own. */
function guessFromCountries({ headers, rows }: MappedTable) {
  const col = headers.findIndex((header) => headerSays(header, 'country'))
  const countries = filledCells(sampleRows(rows), col).map(countryCode)
  const country = countries.find((code) => code !== null && mostly(countries, 0.8, (other) => other === code))
  const currency = regionByCode(country)?.currency
  if (!currency?.endsWith('D') || currency === currentRegion().currency) return null
  return { fileCurrency: currency, fileCurrencyBy: 'country' } as const
}

/** The region that a cell names by two or three capitals or by its English name. */
function countryCode(cell: string): string | null {
  const code = wordFile('bank-codes/countries').get(cell)?.[0] ?? cell
  if (/^[A-Z]{2}$/.test(code)) return regionByCode(code)?.code ?? null
  return regionsByName.get(cell.toLowerCase()) ?? null
}

const regionsByName = new Map(regionTable.map(({ code }) => [englishRegionName(code).toLowerCase(), code]))
