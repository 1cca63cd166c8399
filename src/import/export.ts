import { ledgerCurrency, otherCurrencyAccounts } from '../budget/ledger/account-currencies.ts'
import { categoriesById } from '../budget/ledger/category-list.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { countedType } from '../budget/ledger/row-type.ts'
import { isThrough } from '../budget/ledger/through-account.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { addFormulaGuard } from './formula-guard.ts'
import { csvCell } from './readers/statement-csv.ts'

type ExportedRow = TransactionRow & { category: string | null; category_group: string | null }

const yesOrNo = (flag: number) => (flag === 1 ? 'Yes' : 'No')

/** The columns of our own export, which the import knows by them. */
const exportColumns: readonly (readonly [header: string, value: (row: ExportedRow) => string])[] = [
  ['Date', (row) => row.date],
  ['Description', (row) => addFormulaGuard(row.name)],
  ['Merchant', (row) => addFormulaGuard(row.merchant ?? '')],
  ['Amount', (row) => amountText(row.amount)],
  ['Category', (row) => addFormulaGuard(row.category ?? '')],
  ['Category Group', (row) => addFormulaGuard(row.category_group ?? '')],
  ['Account', (row) => addFormulaGuard(row.account)],
  ['Notes', (row) => addFormulaGuard(row.notes ?? '')],
  ['Tags', (row) => addFormulaGuard(row.tags ?? '')],
  ['Source', (row) => row.source],
  ['Pending', (row) => yesOrNo(row.pending)],
  ['Split', splitText],
  ['Type', (row) => countedType(row, categoriesById().get(row.category_id ?? 0)) ?? ''],
  ['Review', (row) => yesOrNo(row.needs_review)],
  ['Hidden', (row) => yesOrNo(row.is_deleted)],
]

/** The first line of our own export. */
const exportHeader = exportColumns.map(([header]) => header).join(',')
/** A column behind these in a ledger where accounts are kept in other currencies. */
export const exportCurrencyHeader = 'Currency'
/** The last column where a bank account paid for payments of a wallet: read back without it, they would count twice. */
const exportThroughHeader = 'Source Ref'

/** Whether a text is our own export as it was written. */
export function isExportAsWritten(text: string): boolean {
  if (!text.startsWith(exportHeader)) return false
  const [rest, ...more] = text.slice(exportHeader.length, text.indexOf('\n')).split(',')
  return (
    rest === '' && more.every((header) => header === exportCurrencyHeader || header === exportThroughHeader)
  )
}

/** The whole ledger as one table, hidden rows and the parts of splits included. */
export function exportCsv(): string {
  const rows = ledgerDb()
    .prepare(
      `SELECT t.*, c.name AS category, parent.name AS category_group FROM transactions t
       LEFT JOIN categories c ON c.id = t.category_id LEFT JOIN categories parent ON parent.id = c.parent_id
       ORDER BY t.date DESC, t.id`,
    )
    .iterate() as Iterable<ExportedRow>
  const currencies = otherCurrencyAccounts()
  const isMixed = currencies.size > 0
  const lines = [isMixed ? `${exportHeader},${exportCurrencyHeader}` : exportHeader]
  const through = [exportThroughHeader]
  for (const row of rows) {
    const values = exportColumns.map(([, value]) => value(row))
    if (isMixed) values.push(currencies.get(row.account) ?? ledgerCurrency())
    lines.push(values.map(csvCell).join(','))
    through.push(isThrough(row.source_ref) ? csvCell(addFormulaGuard(row.source_ref!)) : '')
  }
  const hasWallets = through.some((cell, at) => at > 0 && cell !== '')
  return (hasWallets ? lines.map((line, at) => `${line},${through[at]}`) : lines).join('\n')
}

/** The shortest number that reads back the same, without an exponent. */
function amountText(amount: number): string {
  const text = String(amount)
  return text.includes('e') ? amount.toFixed(20).replace(/\.?0+$/, '') : text
}

function splitText(row: ExportedRow): string {
  if (row.is_split_parent === 1) return `parent:${row.id}`
  return row.parent_transaction_id === null ? '' : `part:${row.parent_transaction_id}`
}
