import { monthOf } from '../bridge/days.ts'
import { lastBankDay } from '../budget/figures/whole-months.ts'
import { activeBalanceAccounts } from '../budget/ledger/accounts.ts'
import { hasRows, ledgerMonths, type RowCounts, rowCounts } from '../budget/ledger/row-operations.ts'
import { type CurrencyStyle, moneyStyle } from '../budget/money/money-style.ts'
import { holdsSample } from '../import/sample-removal.ts'
import { lastViewedMonth, otherCurrenciesEntry } from './fragments.ts'

/** What the window reads first. Hidden rows are in none of its counts. */
export type LedgerStatus = RowCounts & {
  /** No row at all, hidden ones included. */
  isEmpty: boolean
  /** Whether its rows, but for what was typed beside them, are made up. */
  isSample: boolean
  /** Every month that holds rows, newest first. */
  months: readonly string[]
  /** The newest one with rows from a bank; null without any. */
  newestFromBank: string | null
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
  const bankDay = lastBankDay()
  return {
    ...rowCounts(),
    isEmpty: !hasRows(),
    isSample: holdsSample(),
    months: ledgerMonths(),
    newestFromBank: bankDay && monthOf(bankDay),
    accounts: activeBalanceAccounts().length,
    lastViewedMonth: lastViewedMonth(),
    currency: moneyStyle(),
    ...otherCurrenciesEntry(),
  }
}
