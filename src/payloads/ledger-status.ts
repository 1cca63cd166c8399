import { activeBalanceAccounts } from '../budget/ledger/accounts.ts'
import { hasRows, ledgerMonths, type RowCounts, rowCounts } from '../budget/ledger/row-operations.ts'
import { type CurrencyStyle, moneyStyle } from '../budget/money/money-style.ts'
import { lastViewedMonth, otherCurrenciesEntry } from './fragments.ts'

/** What the window reads first. Hidden rows are in none of its counts. */
export type LedgerStatus = RowCounts & {
  /** No row at all, hidden ones included. */
  isEmpty: boolean
  /** Every month that holds rows, newest first. */
  months: readonly string[]
  /** Accounts in the ledger's currency whose balance is known. */
  accounts: number
  /** The month to open on. */
  lastViewedMonth: string
  currency: CurrencyStyle
  /** The money style of each other currency that an account is kept in. Missing when there is none. */
  otherCurrencies?: Record<string, CurrencyStyle>
}

/** What the ledger holds. */
export function ledgerStatus(): LedgerStatus {
  return {
    ...rowCounts(),
    isEmpty: !hasRows(),
    months: ledgerMonths(),
    accounts: activeBalanceAccounts().length,
    lastViewedMonth: lastViewedMonth(),
    currency: moneyStyle(),
    ...otherCurrenciesEntry(),
  }
}
