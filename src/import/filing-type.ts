import type { TransactionType } from '../budget/ledger/transaction-row.ts'
import { typeOfKind } from '../budget/names/taxonomy.ts'
import type { Category } from './file-categories.ts'
import type { ImportFiling } from './filing.ts'
import type { FilingContext } from './filing-context.ts'
import type { ImportRow } from './import-records.ts'

/** Whether a new row is money spent, earned or only moved. */
export function importedRowType(
  row: ImportRow,
  filing: Pick<ImportFiling, 'categoryId' | 'reward' | 'stated'>,
  { format, categories, cardAccounts, meanings }: FilingContext,
): TransactionType {
  const fileSays = format === 'orvel' || (format === 'copilot' && row.type !== 'expense') ? row.type : null
  if (fileSays) return fileSays
  if (filing.reward) return 'income'
  const feedSays = typeFromPfc(row.pfc, row.amount)
  const category = categories.byId.get(filing.categoryId ?? -1)
  const type = category && typeInCategory(category)
  // The bank's service calls a mortgage a transfer too. Where the row has a category, that decides.
  if (feedSays && (feedSays !== 'transfer' || !type || type === 'transfer')) return feedSays
  if (type && (filing.stated || type === 'transfer' || row.amount <= 0)) return type
  // What comes in on a credit card and does not pay it was spent there before. The other export names its income.
  if (row.amount <= 0 || cardAccounts.has(row.account) || format === 'copilot') return 'expense'
  return meanings.get(row) === 'refund' ? 'expense' : 'income'
}

/** The type that a bank feed's category code tells, or null. */
function typeFromPfc(code: string | null, amount: number): TransactionType | null {
  if (code === 'TRANSFER_IN' || code === 'TRANSFER_OUT' || code === 'LOAN_PAYMENTS') return 'transfer'
  return code === 'INCOME' && amount > 0 ? 'income' : null
}

/**
 * The type of a row whose category is no guess: money that comes in where money is spent is a refund, and what goes out
 * where it is earned takes from that.
 */
export function typeInCategory(category: Category): TransactionType {
  return typeOfKind(category.storedKind)
}
