import { ledgerCurrency, otherCurrencyAccounts } from '../budget/ledger/account-currencies.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { BankTable } from './bank-table.ts'
import { exportCurrencyHeader } from './export.ts'
import type { CheckedRow, ImportOptions } from './import-records.ts'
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
  const currencies = new Map<string, string>()
  for (const { row, cells } of rows) {
    const currency = currencyFromCell(cellAt(cells, column))
    if (currency !== null) currencies.set(row.account, currency)
  }
  const kept = otherCurrencyAccounts()
  const holdsRows = ledgerDb().prepare('SELECT 1 FROM transactions WHERE account = ?').pluck()
  for (const account of currencies.keys()) {
    if (holdsRows.get(account)) currencies.set(account, kept.get(account) ?? ledgerCurrency())
  }
  return { ...options, accountCurrencies: [...currencies] }
}
