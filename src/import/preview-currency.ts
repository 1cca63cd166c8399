import { ledgerCurrency } from '../budget/ledger/account-currencies.ts'
import { moneyStyle } from '../budget/money/money-style.ts'
import { regionTable } from '../budget/money/regions.ts'
import type { BankTable } from './bank-table.ts'
import { fileCurrencyForCard } from './currency-card.ts'
import type { CurrencyEvidence, CurrencySplitEntry, ImportOptions } from './import-records.ts'
import { currencyByAccount } from './split-accounts.ts'
import { cellAt, moneyColumns } from './table/column-cells.ts'
import { currencyFromAmounts } from './table/currency-cells.ts'
import { detectFileCurrency } from './table/file-currency.ts'
import type { TableAnalysis } from './table/table-records.ts'
import type { TableRows } from './table-rows.ts'

type PreviewCurrency = {
  /** The sign or code in the amounts, where it tells anything beside the ledger's own. */
  currencySeen: string | null
  fileCurrency: string | null
  fileCurrencyBy?: CurrencyEvidence
}

/** The currency that a file is in, as far as it shows. */
export function previewCurrency(
  { table, headers, analysis }: BankTable,
  rows: TableRows,
  { fileTitle }: ImportOptions,
): PreviewCurrency {
  const seen = currencyFromAmounts(moneyTexts(table.rows, analysis))
  const currencySeen = seen === moneyStyle().symbol && isShared(seen) ? null : seen
  if (analysis.currencyCols.length > 0) {
    const filled = analysis.currencyCols.find(({ col }) =>
      rows.usable.some(({ cells }) => cellAt(cells, col) !== ''),
    )
    const fileCurrency = analysis.currencySplit?.list[0] ?? filled?.currency ?? null
    return { currencySeen, fileCurrency, ...(fileCurrency && { fileCurrencyBy: 'stated' }) }
  }
  const clues = {
    heading: table.heading,
    fileTitle,
    notes: rows.remarks.join('\n'),
    seen,
    tellingSeen: currencySeen,
  }
  return { currencySeen, ...detectFileCurrency({ ...analysis, headers, rows: table.rows }, clues) }
}

/** The currency that a file states to be in; null for one that states none or has several. */
export function statedFileCurrency(
  { analysis }: BankTable,
  found: PreviewCurrency,
  { statedCurrency, accountCurrencies }: ImportOptions,
): string | null {
  if (analysis.currencySplit || accountCurrencies?.length) return null
  const file = fileCurrencyForCard({ statementCurrency: statedCurrency, ...found })
  return file?.by === 'stated' ? file.currency : null
}

function* moneyTexts(rows: readonly string[][], { mapping }: TableAnalysis): Iterable<string> {
  const columns = moneyColumns(mapping)
  for (let at = 1; at < rows.length; at++) for (const column of columns) yield cellAt(rows[at], column)
}

function isShared(symbol: string): boolean {
  const currencies = regionTable
    .filter(({ code }) => moneyStyle(code).symbol === symbol)
    .map(({ currency }) => currency)
  return new Set(currencies).size > 1
}

/** The accounts that a file with several currencies lands in, in the order in which they come; null for any other. */
export function currencySplitEntries(
  { usable }: TableRows,
  analysis: TableAnalysis,
  options: ImportOptions,
): CurrencySplitEntry[] | null {
  const currencyOf = currencyByAccount(analysis, options)
  if (!currencyOf) return null
  const entries = new Map<string, CurrencySplitEntry>()
  for (const { row } of usable) {
    const { account } = row
    const entry = entries.get(account)
    if (entry) entry.rows++
    else entries.set(account, { account, currency: currencyOf(account) ?? ledgerCurrency(), rows: 1 })
  }
  return [...entries.values()]
}
