import { accountCalled } from '../budget/ledger/accounts.ts'
import { isAccount, nameAsGiven, readGivenNames } from '../budget/ledger/given-names.ts'
import { keyOfRows, numberInName } from './account-keys.ts'
import type { BankTable } from './bank-table.ts'
import { dateRangeOf } from './date-range.ts'
import type { DateRange, ImportOptions } from './import-records.ts'
import { accountOfNumber, accountsCalledAlike, isAnotherAccount } from './known-accounts.ts'
import { accountsOfLastFiles, isInOtherCurrency } from './last-files.ts'
import { isNameless, splitAccountCurrency, splitAccountName } from './split-accounts.ts'
import type { TableRows } from './table-rows.ts'

/** An account that the rows of a file name, and where they land. */
export type NamedAccount = {
  /** The same for the next file that names it. */
  key: string
  name: string
  account: string
  currency: string | null
  days: DateRange | null
}

/**
 * Has rows that name their account land where the person has it, and gives these accounts. They may have given it another
 * name, or a file of another kind may have brought it under its own.
 */
export function landNamedRows(
  { headers, analysis }: BankTable,
  { usable, summaryLines }: TableRows,
  options: ImportOptions,
): NamedAccount[] {
  const named = Map.groupBy(
    usable.map(({ row }) => row).filter(({ account }) => !isNameless(account)),
    ({ account }) => account,
  )
  // Our own export has the names of the ledger, and more names than a person has accounts are those of payees.
  const tellsAccounts = analysis.format !== 'orvel' && named.size <= mostAccounts
  const given = readGivenNames()
  const stated = new Map(options.accountCurrencies)
  const accounts = Array.from(named, ([name, rows]) => {
    const key = keyOfRows(name, headers)
    const ofName = analysis.currencySplit ? splitAccountCurrency(name) : null
    const currency = stated.get(name) ?? ofName ?? options.statedCurrency ?? null
    const account = tellsAccounts ? accountOf(key, name, currency) : nameAsGiven(name, given)
    for (const row of rows) {
      row.account = account
      if (tellsAccounts) row.accountKey = key
    }
    for (const line of summaryLines) if (line.account === name) line.account = account
    return { key, name, account, currency, days: dateRangeOf(rows.map(({ date }) => date)) }
  })
  return tellsAccounts ? accounts : []
}

const mostAccounts = 20

/** What the file calls credit cards, under the names of the ledger. */
export function landingCards(
  { cardAccounts }: ImportOptions,
  accounts: readonly NamedAccount[],
): string[] | undefined {
  return cardAccounts?.map((card) => accounts.find(({ name }) => name === card)?.account ?? card)
}

function accountOf(key: string, name: string, currency: string | null): string {
  const isSame = (account: string) => !isAnotherAccount(account, key)
  const isPossible = (account: string) => isSame(account) && !isInOtherCurrency(account, currency)
  const last = accountsOfLastFiles({ key }).find(isPossible)
  if (last !== undefined) return last

  const number = numberInName(name)
  const known = number === null ? undefined : accountOfNumber(number)
  const own = known ?? nameAsGiven(accountCalled(name), readGivenNames())
  const accounts = [own, ...accountsCalledAlike(key)].filter(isSame)
  if (accounts.length === 0) return unusedName(name)
  return accounts.find(isPossible) ?? splitAccountName(name, currency!)
}

function unusedName(name: string): string {
  let unused = name
  for (let count = 2; isAccount(accountCalled(unused)); count++) unused = `${name} ${count}`
  return unused
}
