import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { reclassify } from '../budget/ledger/transfers.ts'
import { todayIso } from '../budget/money/today.ts'
import { type BankTable, missingColumns, readBankTable } from './bank-table.ts'
import { dateRangeOf } from './date-range.ts'
import { findFeedOverlap, syncedRows } from './feed-overlap.ts'
import type { ImportOptions, ImportResult, ImportRow } from './import-records.ts'
import { knownTable } from './known-table.ts'
import { accountRedirect, recordAccounts, setChosenCurrency, setSplitCurrencies } from './landing-accounts.ts'
import { nothingToImport } from './preview-warnings.ts'
import { createRowWriter } from './row-writer.ts'
import { mappingCollides } from './table/column-mapping.ts'
import { readTableRows } from './table-rows.ts'

/**
 * Writes the rows of a bank's table into the ledger, all of them or none. What the ledger holds already is not written
 * again. `account` is for the rows that name none.
 */
export function importCsv(
  fileName: string,
  text: string,
  account: string,
  options: ImportOptions = {},
): ImportResult {
  const isSync = options.source === 'plaid'
  const bankTable = knownTable(text, options) ?? readBankTable(text, account, options)
  refuseUnreadColumns(bankTable)
  const { table, headers, analysis } = bankTable
  const tableRows = readTableRows(table, analysis, account)
  const nothing = isSync ? null : nothingToImport(headers, tableRows)
  if (nothing !== null) throw new Error(nothing)

  return inLedgerTransaction(() => {
    const usable = tableRows.usable.map(({ row }) => row)
    const fresh = isSync || options.skipFeedOverlap === false ? usable : withoutSyncedRows(usable)
    const alreadySynced = usable.length - fresh.length
    const redirect = accountRedirect(options.accountCurrency)
    for (const row of fresh) row.account = redirect(row.account)

    const writer = createRowWriter(usable, analysis, account, options)
    // A part names its parent, which has to be there before it.
    for (const row of fresh) if (row.split?.role !== 'part') writer.write(row)
    for (const row of fresh) if (row.split?.role === 'part') writer.write(row)

    const { ids, dates, accounts: landed, ...counts } = writer.written
    ledgerDb()
      .prepare('INSERT INTO imports (file, rows, inserted, imported_at) VALUES (?, ?, ?, ?)')
      .run(fileName, table.rows.length - 1, ids.length, todayIso())
    const accounts = [...landed].sort()
    recordAccounts(accounts, analysis.cardSigned ? 'credit' : 'unknown')
    setSplitCurrencies(accounts, analysis)
    const choice = options.accountCurrency
    const currencySet = choice && {
      currency: choice.currency,
      accounts: setChosenCurrency(accounts, choice, redirect),
      firstId: ids[0] ?? null,
    }
    reclassify()
    return {
      file: fileName,
      inserted: ids.length,
      duplicates: fresh.length - ids.length,
      skipped: tableRows.skipped,
      rejected: tableRows.rejected,
      ...counts,
      internal: ids.length === 0 ? 0 : countInternal(ids[0]),
      accounts,
      dateRange: dateRangeOf(dates),
      ...(alreadySynced > 0 && { alreadySynced }),
      ...(currencySet && { currencySet }),
    }
  })
}

function refuseUnreadColumns({ headers, analysis: { mapping } }: BankTable): void {
  if (missingColumns(mapping).length > 0) {
    throw new Error(
      `Could not find date, description and amount columns in: ${headers.join(', ').slice(0, 500)}`,
    )
  }
  if (mappingCollides(mapping)) {
    throw new Error(
      'The columns could not be told apart, so nothing was imported. The file is not separated the way its header suggests.',
    )
  }
}

/** Leaves out what bank sync holds already, and the parts of what it holds. */
function withoutSyncedRows(rows: readonly ImportRow[]): readonly ImportRow[] {
  const found = findFeedOverlap(
    rows.filter(({ split }) => split?.role !== 'part'),
    syncedRows(),
  )
  if (!found) return rows
  const parents = new Set(
    [...found.matched].flatMap(({ split }) => (split?.role === 'parent' ? split.id : [])),
  )
  return rows.filter(
    (row) => !found.matched.has(row) && !(row.split?.role === 'part' && parents.has(row.split.parent)),
  )
}

/** How many rows are one's own transfers, from the first new one on: each new row has a higher id than those before. */
function countInternal(firstId: number): number {
  return ledgerDb()
    .prepare('SELECT count(*) FROM transactions WHERE is_internal = 1 AND id >= ?')
    .pluck()
    .get(firstId) as number
}
