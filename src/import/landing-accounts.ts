import {
  ledgerCurrency,
  otherCurrencyAccounts,
  setAccountsCurrency,
} from '../budget/ledger/account-currencies.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { todayIso } from '../budget/money/today.ts'
import type { ImportOptions } from './import-records.ts'
import { holdsOnlySample } from './sample-removal.ts'
import { currencyByAccount, splitAccountName } from './split-accounts.ts'
import type { TableAnalysis } from './table/table-records.ts'

/**
 * Gives for an account of the file the one that its rows go to. An account that already holds rows in another currency
 * than the one chosen keeps it, and these rows get an account of their own beside it.
 */
export function accountRedirect(choice: ImportOptions['accountCurrency']): (account: string) => string {
  if (!choice) return (account) => account
  const currency = choice.currency?.toUpperCase() ?? ledgerCurrency()
  const kept = keptCurrencies()
  return (account) =>
    (kept.get(account) ?? currency) === currency ? account : splitAccountName(account, currency)
}

/** The accounts that hold rows, each with its currency. No import gives them another. */
export function keptCurrencies(): ReadonlyMap<string, string> {
  const others = otherCurrencyAccounts()
  // The sample makes room for the first file.
  const kept = holdsOnlySample() ? "WHERE source <> 'csv'" : ''
  const accounts = ledgerDb()
    .prepare<[], string>(`SELECT DISTINCT account FROM transactions ${kept}`)
    .pluck()
    .all()
  return new Map(accounts.map((account) => [account, others.get(account) ?? ledgerCurrency()]))
}

/**
 * Gives the accounts that new rows landed in a record, where they have none yet, and says which are credit cards. One that
 * its first purchases made a card, and that now gets wages, is none.
 */
export function recordAccounts(names: Iterable<string>, cardAccounts: ReadonlySet<string>): void {
  const record = ledgerDb().prepare(
    `INSERT INTO accounts (name, kind, balance, as_of, has_balance) VALUES (?, ?, 0, ?, 0)
     ON CONFLICT (name) DO UPDATE SET kind = excluded.kind
     WHERE kind = 'unknown' OR (kind = 'credit' AND has_balance = 0)`,
  )
  for (const name of names) {
    if (name.trim() !== '') record.run(name, cardAccounts.has(name) ? 'credit' : 'unknown', todayIso())
  }
}

/** Sets the accounts of a file with several currencies each to its own. */
export function setSplitCurrencies(
  names: readonly string[],
  analysis: TableAnalysis,
  options: ImportOptions,
): void {
  const currencyOf = currencyByAccount(analysis, options)
  for (const name of names) {
    const currency = currencyOf?.(name)
    if (currency) setAccountsCurrency([name], currency)
  }
}

/** Whether accounts hold rows that are older than an import, whose first new row has this id. */
export function holdOlderRows(accounts: readonly string[], firstId = Number.MAX_SAFE_INTEGER): boolean {
  const holds = ledgerDb()
    .prepare<[string, number], number>(
      'SELECT EXISTS (SELECT 1 FROM transactions WHERE account = ? AND id < ?)',
    )
    .pluck()
  return accounts.some((account) => holds.get(account, firstId) === 1)
}

/** Sets the accounts of a file to the currency that the person chose, and gives their names. */
export function setChosenCurrency(
  names: readonly string[],
  choice: NonNullable<ImportOptions['accountCurrency']>,
  redirect: (account: string) => string,
): string[] {
  const all = [...names, ...choice.accounts.filter((name) => name.trim() !== '').map(redirect)]
  const accounts = [...new Set(all)].filter((name) => name.trim() !== '').sort()
  setAccountsCurrency(accounts, choice.currency)
  return accounts
}
