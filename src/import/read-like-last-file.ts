import { accountsOfKind } from '../budget/ledger/accounts.ts'
import { keyOfRows } from './account-keys.ts'
import { analyseBankTable, type BankTable } from './bank-table.ts'
import { dateRangeOf } from './date-range.ts'
import type { FileAccount } from './file-accounts.ts'
import type { CheckedRow, ImportOptions } from './import-records.ts'
import { lastFileLike } from './last-files.ts'
import { isNameless } from './split-accounts.ts'
import { rowsFromFiles } from './stored-rows.ts'
import { mappingCollides } from './table/column-mapping.ts'
import type { TableRead } from './table/table-records.ts'
import { readTableRows } from './table-rows.ts'

// A longer file tells its signs itself.
const longestUntold = 200

/** Analyses a table. What it leaves open about its signs and days, the last file of its account tells. */
export function analyseLikeLastFile(table: TableRead, file: FileAccount, options: ImportOptions): BankTable {
  // Not under the offered name: one that says "card" would turn the signs that the last file kept.
  const analyse = (last = lastFileLike(file)) =>
    analyseBankTable(table, file.names[0], {
      ...options,
      lastCardSigned: last?.cardSigned ?? undefined,
      lastSignsChosen: last?.signsChosen,
      lastDayFirst: last?.dayFirst,
    })
  const bankTable = analyse()
  const { cardSigned, mapping } = bankTable.analysis
  if (cardSigned && options.cardSigned === undefined) {
    const begin = { ...table, rows: table.rows.slice(0, longestUntold) }
    if (holdsOtherWayRound(readTableRows(begin, bankTable.analysis).usable))
      return analyseBankTable(table, file.names[0], { ...options, cardSigned: false })
  }
  if (cardSigned || mapping.amount < 0 || mappingCollides(mapping) || table.rows.length > longestUntold)
    return bankTable

  const { usable } = readTableRows(table, bankTable.analysis)
  const [account, ...others] = new Set(usable.map(({ row }) => row.account))
  const isNamed = account !== undefined && others.length === 0 && !isNameless(account)
  const last = isNamed ? lastFileLike({ key: keyOfRows(account, table.rows[0]) }) : null
  if (areKnownPurchases(usable)) return analyse({ ...last, account: '', cardSigned: true })
  return last ? analyse(last) : bankTable
}

/** Whether earlier files brought all these rows with the other sign. A second time they would double the month. */
function holdsOtherWayRound(rows: readonly CheckedRow[]): boolean {
  const stored = rowsFromFiles(dateRangeOf(rows.map(({ row }) => row.date)))
  const keys = new Set(stored.map(({ date, name, amount }) => `${date} ${name} ${-amount}`))
  return (
    rows.length > 0 &&
    rows.every(({ row }) => keys.has(`${row.date} ${row.name.toLowerCase()} ${row.amount}`))
  )
}

/** Whether a card holds one of these rows as money out that the file writes without a minus. */
function areKnownPurchases(rows: readonly CheckedRow[]): boolean {
  const cards = accountsOfKind('credit')
  const bought = rowsFromFiles(dateRangeOf(rows.map(({ row }) => row.date))).filter(
    ({ account, amount }) => amount < 0 && cards.has(account),
  )
  const keys = new Set(bought.map(({ date, name, amount }) => `${date} ${name} ${-amount}`))
  return rows.some(({ row }) => keys.has(`${row.date} ${row.name.toLowerCase()} ${row.amount}`))
}
