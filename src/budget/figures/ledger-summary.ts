import { inLedgerCurrency, ledgerCurrency } from '../ledger/account-currencies.ts'
import { activeBalanceAccounts } from '../ledger/accounts.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'

export type LedgerSummary = {
  transactions: number
  /** Null in a ledger without rows, as is the last one. */
  firstDate: string | null
  lastDate: string | null
  /** Accounts in the ledger's currency whose balance is known. */
  accounts: number
  /** Categories that rows of spending are filed under. */
  categories: number
}

/** What the ledger holds. It is read again after every write, so the database does the counting, in one pass. */
export function ledgerSummary(): LedgerSummary {
  // Asked for by themselves, the first and the last day come from the index of dates and cost the pass nothing.
  const { categories, ...rows } = ledgerDb()
    .prepare(
      `SELECT count(*) AS transactions,
              (SELECT min(date) FROM transactions WHERE is_deleted = 0) AS firstDate,
              (SELECT max(date) FROM transactions WHERE is_deleted = 0) AS lastDate,
              count(DISTINCT category_id) FILTER (
                WHERE is_internal = 0 AND is_split_parent = 0 AND type != 'income' AND ${inLedgerCurrency}
              ) AS categories
       FROM transactions WHERE is_deleted = 0`,
    )
    .get(ledgerCurrency()) as Omit<LedgerSummary, 'accounts'>
  return { ...rows, accounts: activeBalanceAccounts().length, categories }
}
