import type { TransactionType } from '../budget/ledger/transaction-row.ts'
import { categoryKind, typeOfKind } from '../budget/names/taxonomy.ts'
import type { ImportFiling } from './filing.ts'
import type { ImportRow } from './import-records.ts'
import type { ExportFormat } from './table/table-records.ts'

type CategoryNames = { name: string; parentName: string | null }

/** Whether a new row is money spent, earned or only moved. `accountKind` is that of the account it lands in. */
export function importedRowType(
  row: ImportRow,
  filing: Pick<ImportFiling, 'reward' | 'stated'>,
  category: CategoryNames | undefined,
  accountKind: string | null,
  format: ExportFormat,
): TransactionType {
  const fileSays = format === 'orvel' || (format === 'copilot' && row.type !== 'expense') ? row.type : null
  if (fileSays) return fileSays
  if (filing.reward) return 'income'
  const feedSays = typeFromPfc(row.pfc, row.amount)
  // The bank's service calls a mortgage a transfer too. Where the row has a category, that decides.
  if (feedSays && (feedSays !== 'transfer' || !category || typeIn(category) === 'transfer')) return feedSays
  return transactionTypeFromCategory(category, row.amount, accountKind, filing.stated)
}

/** The type that a bank feed's category code tells, or null. */
function typeFromPfc(code: string | null, amount: number): TransactionType | null {
  if (code === 'TRANSFER_IN' || code === 'TRANSFER_OUT' || code === 'LOAN_PAYMENTS') return 'transfer'
  return code === 'INCOME' && amount > 0 ? 'income' : null
}

/**
 * The type that a category gives a row. Money in under a category that was stated is a refund; unstated, it was earned.
 * On a credit card it is a refund where its words name something bought, else it may have paid the card.
 */
export function transactionTypeFromCategory(
  category: CategoryNames | undefined,
  amount: number,
  accountKind: string | null,
  stated: boolean,
): TransactionType {
  const type = category && typeIn(category)
  if (type === 'transfer') return 'transfer'
  if (amount <= 0) return 'expense'
  if (type === 'income') return 'income'
  if (category && stated) return 'expense'
  if (accountKind !== 'credit') return 'income'
  return category && category.name !== 'Other' ? 'expense' : 'transfer'
}

function typeIn(category: CategoryNames): TransactionType {
  return typeOfKind(categoryKind(category))
}
