import { otherCurrencyAccounts } from '../budget/ledger/account-currencies.ts'
import type { ImportOptions } from './import-records.ts'
import type { TableAnalysis } from './table/table-records.ts'

const separator = ' · '

/** The account that holds one of the currencies of a file. */
export function splitAccountName(account: string, currency: string): string {
  return `${account}${separator}${currency}`
}

/** Whether an account has no name of its own, be it that a currency stands behind it. */
export function isNameless(account: string): boolean {
  return account === '' || account.startsWith(separator)
}

/** The currency at the end of such a name; empty when there is none. */
export function splitAccountCurrency(account: string): string {
  const end = account.lastIndexOf(separator)
  return end < 0 ? '' : account.slice(end + separator.length)
}

/** The name without the currency at its end. */
export function accountWithoutCurrency(account: string): string {
  return account.replace(/ · [A-Z]{3}$/, '')
}

/** Tells the currency of each account of a file that has several; null for any other file. */
export function currencyByAccount(
  { currencySplit }: TableAnalysis,
  { accountCurrencies }: ImportOptions,
): ((account: string) => string | undefined) | null {
  const stated = new Map(accountCurrencies)
  if (stated.size === 0 && !currencySplit) return null
  // One that the person has under another name has its currency there.
  const kept = otherCurrencyAccounts()
  return (account) => stated.get(account) ?? (splitAccountCurrency(account) || kept.get(account))
}
