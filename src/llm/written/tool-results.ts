import type { ledgerSummary } from '../../budget/figures/ledger-summary.ts'
import type { spendingByCategory } from '../../budget/figures/spending.ts'
import type {
  readLargestPurchases,
  readMatches,
  readNetWorth,
  readRecurringCharges,
} from '../host/ledger-tools.ts'

/** What the look-ups of the chat model give, by the names that it calls them by. */
export type ToolResults = {
  getLargestTransactions: ReturnType<typeof readLargestPurchases>
  listRecurringCharges: ReturnType<typeof readRecurringCharges>
  getSpendingByCategory: ReturnType<typeof spendingByCategory>
  searchTransactions: ReturnType<typeof readMatches>
  getLedgerSummary: ReturnType<typeof ledgerSummary>
  getNetWorth: ReturnType<typeof readNetWorth>
}

export type ToolName = keyof ToolResults

/** For each look-up, what is made of its result and the question. */
export type ToolTellers<Told> = {
  [Name in ToolName]: (result: ToolResults[Name], question: string) => Told
}

/** Whether a result lists more than one row. */
export function listsSeveralRows(result: object): boolean {
  const { transactions, recurring, matches, accounts } = result as Record<string, unknown>
  return [transactions, recurring, matches, accounts].some((each) => Array.isArray(each) && each.length > 1)
}
