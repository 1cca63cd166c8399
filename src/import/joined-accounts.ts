import { accountNames } from '../budget/ledger/accounts.ts'
import { namesOfAccount, readGivenNames } from '../budget/ledger/given-names.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { areApart, numberInKey, numberInName } from './account-keys.ts'
import { numberedNames } from './file-accounts.ts'
import type { DateRange } from './import-records.ts'
import { readAccountKeys } from './known-accounts.ts'
import { lastFiles, storeLastFiles } from './last-files.ts'
import { accountWithoutCurrency } from './split-accounts.ts'

/**
 * Earlier versions knew an account by its last four digits, and put two that end alike into one. The number that came first
 * keeps the account; another gets its own with its next file. The rows that are there stay, and are known again.
 */
export function separateJoinedAccounts(): void {
  const files = lastFiles()
  const older = [...files].filter(([key, { days }]) => numberInKey(key) !== null && !days)
  if (older.length === 0) return
  const days = ledgerDb()
    .prepare<[], DateRange>(
      `SELECT ifnull(min(date), '') AS first, ifnull(max(date), '') AS last FROM transactions WHERE source = 'csv'`,
    )
    .get()!
  const keysOf = readAccountKeys()
  const given = readGivenNames()
  const taken = new Set(accountNames())
  for (const [key, last] of older) {
    last.days = days
    const number = numberInKey(key)!
    const first = keysOf(last.account).find((each) => numberInKey(each) !== null)!
    const isCalledByNumber = namesOfAccount(last.account, given).some(
      (name) => numberInName(name) !== null || /····\d{4}$/.test(accountWithoutCurrency(name)),
    )
    if (!isCalledByNumber || !areApart(first, key) || endOf(first) === endOf(key)) continue
    const own =
      [...taken].find((name) => numberInName(name) === number) ??
      numberedNames(number).find((name) => !taken.has(name))
    if (own === undefined) continue
    taken.add(own)
    last.others = [last.account, ...(last.others ?? [])]
    last.account = own
  }
  storeLastFiles(files)
}

/** What stays where banks are merged and give their accounts new numbers. Zeros at the end tell nothing. */
function endOf(key: string): string {
  return key.replace(/0+$/, '').slice(-8)
}
