import { activeBalanceAccounts } from '../budget/ledger/accounts.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { ledgerMonths } from '../budget/ledger/row-operations.ts'
import { type CurrencyStyle, moneyStyle } from '../budget/money/money-style.ts'
import { lastViewedMonth, otherCurrenciesEntry } from './fragments.ts'

/** What the window reads first. Hidden rows are in none of its counts. */
export type LedgerStatus = {
  transactions: number
  /** Null in a ledger without rows, as is the last one. */
  firstDate: string | null
  lastDate: string | null
  /** Every month that holds rows, newest first. */
  months: string[]
  /** Accounts in the ledger's currency whose balance is known. */
  accounts: number
  needsReview: number
  uncategorized: number
  /** Moves between the person's own accounts. */
  internal: number
  /** The month to open on. */
  lastViewedMonth: string
  currency: CurrencyStyle
  /** The money style of each other currency that an account is kept in. Missing when there is none. */
  otherCurrencies?: Record<string, CurrencyStyle>
}

/** What the ledger holds. The window asks after every write, so all rows are counted in one pass. */
export function ledgerStatus(): LedgerStatus {
  const months = ledgerMonths()
  return {
    ...countRows(),
    months,
    accounts: activeBalanceAccounts().length,
    lastViewedMonth: lastViewedMonth(months),
    currency: moneyStyle(),
    ...otherCurrenciesEntry(),
  }
}

type RowCounts = Pick<
  LedgerStatus,
  'transactions' | 'firstDate' | 'lastDate' | 'needsReview' | 'uncategorized' | 'internal'
>

/** A split row is a transaction like any other, but what is to be done about it is done about its parts. */
function countRows(): RowCounts {
  return ledgerDb()
    .prepare<[], RowCounts>(
      `SELECT count(*) AS transactions,
              (SELECT min(date) FROM transactions WHERE is_deleted = 0) AS firstDate,
              (SELECT max(date) FROM transactions WHERE is_deleted = 0) AS lastDate,
              count(*) FILTER (WHERE is_split_parent = 0 AND needs_review = 1) AS needsReview,
              count(*) FILTER (WHERE is_split_parent = 0 AND is_internal = 0 AND category_id IS NULL)
                AS uncategorized,
              count(*) FILTER (WHERE is_split_parent = 0 AND is_internal = 1) AS internal
       FROM transactions WHERE is_deleted = 0`,
    )
    .get()!
}
