import { setAccount } from '../budget/ledger/accounts.ts'
import { inLedgerTransaction } from '../budget/ledger/ledger-file.ts'
import { currentRegion, isUsRegion, regionByCode } from '../budget/money/regions.ts'
import type { ImportResult } from './import-records.ts'
import { csvCell } from './readers/statement-csv.ts'
import {
  sampleAccounts,
  sampleCategories,
  sampleCurrencyScale,
  sampleDescriptions,
  sampleFileName,
  sampleMerchantsByCountry,
  sampleText,
  wholeUnitCurrencies,
} from './sample-tables.ts'
import { splitCsv } from './table/split-csv.ts'
import { importCsv } from './write.ts'

/** Brings in the sample as somebody in the ledger's country would know it, all of it or nothing. */
export function importSample(): ImportResult {
  const { code, currency } = currentRegion()
  const text = localizeSampleCsv(sampleText(), code)
  const [checking, savings, card] = sampleAccounts
  return inLedgerTransaction(() => {
    const result = importCsv(sampleFileName, text, checking)
    setAccount(checking, 'checking', sampleAmount(4820.55, currency))
    setAccount(savings, 'savings', sampleAmount(11500, currency))
    setAccount(card, 'credit', sampleAmount(1250.3, currency), sampleAmount(8000, currency))
    return result
  })
}

/**
 * The sample with the merchants, the categories and the money of a country. That of the US is the text as it stands,
 * and its rows are filed as those of any bank file.
 */
export function localizeSampleCsv(text: string, regionCode: string): string {
  const region = regionByCode(regionCode)
  if (region === null || isUsRegion(region.code)) return text
  const [headers = [], ...rows] = splitCsv(text)
  const columnOf = (name: string) => headers.findIndex((header) => header.trim().toLowerCase() === name)
  const [date, description, amount] = ['date', 'description', 'amount'].map(columnOf)
  if (Math.min(date, description, amount) < 0) return text
  const account = columnOf('account')

  const localLines = sampleMerchantsByCountry(region.code)
  const lines = rows.map((row) => {
    const line = row[description]?.trim() ?? ''
    const place = sampleDescriptions.indexOf(line)
    const dollars = Number(row[amount] ?? 0)
    return [
      row[date],
      csvCell(localLines[place] ?? line),
      sampleAmountText(sampleAmount(dollars, region.currency), region.currency),
      csvCell(row[account] ?? ''),
      csvCell(sampleCategories[place]?.[1] ?? ''),
    ].join(',')
  })
  return ['Date,Description,Amount,Account,Category', ...lines, ''].join('\n')
}

/** A dollar amount of the sample as a plausible one in another currency, rounded as prices are there. */
export function sampleAmount(dollars: number, currency: string): number {
  const cents = Math.abs(dollars) * 100 * (sampleCurrencyScale.get(currency) ?? 1)
  const step = stepInCents(cents, currency)
  // What a multiplication adds far behind the point must not decide over a half.
  const rounded = (Math.round(Number((cents / step).toPrecision(12))) * step) / 100
  return dollars < 0 ? -rounded : rounded
}

function stepInCents(cents: number, currency: string): number {
  if (!wholeUnitCurrencies.has(currency)) return 1
  if (cents >= 100_000_00) return 100_00
  return cents >= 10_000_00 ? 10_00 : 1_00
}

/** An amount of the sample as a cell of its table. */
export function sampleAmountText(amount: number, currency: string): string {
  return amount.toFixed(wholeUnitCurrencies.has(currency) ? 0 : 2)
}
