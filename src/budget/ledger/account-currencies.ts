import { type CurrencyStyle, foreignMoneyStyle } from '../money/money-style.ts'
import { currentRegion } from '../money/regions.ts'
import { todayIso } from '../money/today.ts'
import { inLedgerTransaction, ledgerDb } from './ledger-file.ts'

export type AccountCurrencyStatus = {
  name: string
  exists: boolean
  /** Null for an account in the ledger's own currency. */
  currency: string | null
  /** Whether the person or an import has decided on the currency. */
  chosen: boolean
}

/** The currency that the ledger's sums are in. */
export function ledgerCurrency(): string {
  return currentRegion().currency
}

const isOtherCurrency = "currency <> '' AND upper(currency) <> ?"

/**
 * The condition on `transactions` that amounts can be added up: the account is kept in the ledger's currency, which is
 * the parameter that this takes.
 */
export const inLedgerCurrency = `account NOT IN (SELECT name FROM accounts WHERE ${isOtherCurrency})`

/** The accounts kept in another currency than the ledger's, each with its code. Nothing is ever converted. */
export function otherCurrencyAccounts(): Map<string, string> {
  const accounts = ledgerDb()
    .prepare<[string], [string, string]>(
      `SELECT name, upper(currency) FROM accounts WHERE ${isOtherCurrency}`,
    )
    .raw()
    .all(ledgerCurrency())
  return new Map(accounts)
}

/** The ledger's currency, then every other one in the order of the codes. */
export function currenciesInPlay(): string[] {
  return [ledgerCurrency(), ...otherCurrencies()]
}

function otherCurrencies(): string[] {
  return [...new Set(otherCurrencyAccounts().values())].sort()
}

/** How money of any currency is written in this ledger, so that no two of its currencies look alike. */
export function moneyStyleForCurrency(currency: string): CurrencyStyle {
  return foreignMoneyStyle(currency, currenciesInPlay())
}

/** The money style of each other currency, by code. */
export function otherCurrencyStyles(): Record<string, CurrencyStyle> {
  const currencies = otherCurrencies()
  return Object.fromEntries(currencies.map((code) => [code, foreignMoneyStyle(code, currencies)]))
}

/** What is known of the currency of each named account, in the order of the names. */
export function accountCurrencyStatus(names: readonly string[]): AccountCurrencyStatus[] {
  const currencies = otherCurrencyAccounts()
  const chosenOf = ledgerDb().prepare('SELECT currency_chosen FROM accounts WHERE name = ?').pluck()
  return names.map((name) => {
    const chosen = chosenOf.get(name)
    return {
      name,
      exists: chosen !== undefined,
      currency: currencies.get(name) ?? null,
      chosen: chosen === 1,
    }
  })
}

/** Decides the currency of accounts, all or none; null is the ledger's. Accounts without a record get one. */
export function setAccountsCurrency(names: readonly string[], currency: string | null): void {
  const code = currency?.toUpperCase() ?? null
  const stored = code === ledgerCurrency() ? null : code
  inLedgerTransaction(() => {
    const choose = ledgerDb().prepare(
      `INSERT INTO accounts (name, kind, balance, as_of, has_balance, currency, currency_chosen)
       VALUES (?, 'unknown', 0, ?, 0, ?, 1)
       ON CONFLICT (name) DO UPDATE SET currency = excluded.currency, currency_chosen = 1`,
    )
    for (const name of names) choose.run(name, todayIso(), stored)
  })
}
