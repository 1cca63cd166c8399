import type { BankTable } from './bank-table.ts'
import { exportCurrencyHeader } from './export.ts'
import type { CheckedRow, ImportOptions } from './import-records.ts'
import { keptCurrencies } from './landing-accounts.ts'
import { cellAt } from './table/column-cells.ts'
import { currencyFromCell } from './table/currency-cells.ts'

/**
 * The options for a table with what it says about the currency of its accounts, if it is our own export of a ledger with
 * several. An account that holds rows already stays in its own.
 */
export function withExportedCurrencies(
  options: ImportOptions,
  { headers, analysis }: BankTable,
  rows: readonly CheckedRow[],
): ImportOptions {
  const column = analysis.format === 'orvel' ? headers.indexOf(exportCurrencyHeader) : -1
  if (column < 0) return options
  const kept = keptCurrencies()
  const currencies = new Map<string, string>()
  for (const { row, cells } of rows) {
    const currency = currencyFromCell(cellAt(cells, column))
    if (currency !== null) currencies.set(row.account, kept.get(row.account) ?? currency)
  }
  return { ...options, accountCurrencies: [...currencies] }
}
