import { accountNames } from '../budget/ledger/accounts.ts'
import { namesOfAccount, readGivenNames } from '../budget/ledger/given-names.ts'
import { endAlike } from '../budget/names/account-numbers.ts'
import {
  areApart,
  areCalledAlike,
  isKeyOfRows,
  keyOfNumber,
  numberInKey,
  numberInName,
} from './account-keys.ts'
import type { ImportRow } from './import-records.ts'
import { accountsOfLastFiles, lastFileLike, lastFiles } from './last-files.ts'
import { comparePayments } from './same-payments.ts'
import { accountWithoutCurrency } from './split-accounts.ts'
import type { RowFromFile } from './stored-rows.ts'

/**
 * Gives the keys that an account of the ledger is known by: the numbers that it is or was called by, and those of the files
 * that go there, the oldest first.
 */
export function readAccountKeys(): (account: string) => string[] {
  const given = readGivenNames()
  const files = Map.groupBy(lastFiles(), ([, { account }]) => account)
  return (account) => {
    const numbers = namesOfAccount(account, given).filter((name) => numberInName(name) !== null)
    const ofFiles = files.get(account) ?? files.get(accountWithoutCurrency(account)) ?? []
    return [...numbers.map(keyOfNumber), ...ofFiles.map(([key]) => key)]
  }
}

/** The account that has this number, also where another kind of file wrote only its end. */
export function accountOfNumber(number: string): string | undefined {
  const keysOf = readAccountKeys()
  const numbers = accountNames().map((account) => [account, keysOf(account).map(numberInKey)] as const)
  const found =
    numbers.find(([, known]) => known.includes(number)) ??
    numbers.find(([, known]) => known.some((each) => each !== null && endAlike(each, number)))
  return found?.[0]
}

/** The accounts to which rows went that name theirs as those with this key do. */
export function accountsCalledAlike(key: string): string[] {
  return [...lastFiles()].flatMap(([other, { account }]) => (areCalledAlike(key, other) ? account : []))
}

/** Whether all that files tell of an account speaks against its being the one with this key. */
export function isAnotherAccount(account: string, key: string): boolean {
  // Whatever else an account is called, it can have the name at hand too.
  const keys = readAccountKeys()(account).filter((each) => !isKeyOfRows(key) || areCalledAlike(each, key))
  const verdicts = keys.map((each) => areApart(each, key))
  return verdicts.includes(true) && !verdicts.includes(false)
}

/**
 * Those of the rows from earlier files that can be of the same account as these rows of a file. Two accounts of a bank pay
 * equal fees on the same days: where files tell the accounts apart, equal rows are two.
 */
export function rowsOfSameAccount(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): readonly RowFromFile[] {
  const key = rows.at(0)?.accountKey
  if (key === undefined || fromFiles.length === 0) return fromFiles
  const ofFile = foundRows.get(fromFiles) ?? new Map<string, readonly RowFromFile[]>()
  foundRows.set(fromFiles, ofFile)
  const same = ofFile.get(key) ?? findRowsOfSameAccount(key, rows, fromFiles)
  ofFile.set(key, same)
  return same
}

/** It takes a while, and each file asks several times. */
const foundRows = new WeakMap<readonly RowFromFile[], Map<string, readonly RowFromFile[]>>()

function findRowsOfSameAccount(
  key: string,
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): readonly RowFromFile[] {
  const keysOf = readAccountKeys()
  const accounts = Map.groupBy(fromFiles, ({ account }) => account)
  const isCalledSo = (account: string) => isKeyOfRows(key) && account === rows[0].account
  const shared = [...accounts.keys()].filter(
    (account) => !isCalledSo(account) && keysOf(account).some((each) => areApart(each, key)),
  )
  if (shared.length === 0) return fromFiles

  const { compareWith } = comparePayments(rows, fromFiles)
  const places = accountsOfLastFiles({ key })
  const days = lastFileLike({ key })?.days
  for (const account of shared) {
    const ofAccount = accounts.get(account)!
    // A new card has a new number, and its first file can begin with what the old one paid. And some banks number an
    // account otherwise in each kind of file.
    const { areSame, amounts } = compareWith(ofAccount)
    if (areSame && (amounts >= mostFees || numberInKey(key) === null)) continue
    // Where both have gone there, all is of the other on days of which no file of this one has told yet.
    const isOwn = ({ date }: RowFromFile) =>
      places.includes(account) && (!days || (days.first <= date && date <= days.last))
    accounts.set(account, ofAccount.filter(isOwn))
  }
  return [...accounts.values()].flat()
}

// Two accounts that are hardly used can have the same fees, and nothing else.
const mostFees = 5

/** The ids of the other rows from earlier files, for a file of one or several accounts. */
export function rowsOfOtherAccounts(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): ReadonlySet<number> {
  if (fromFiles.length === 0) return new Set()
  const accounts = Map.groupBy(rows, ({ accountKey }) => accountKey).values()
  const same = new Set([...accounts].flatMap((ofAccount) => rowsOfSameAccount(ofAccount, fromFiles)))
  return new Set(fromFiles.flatMap((row) => (same.has(row) ? [] : row.id)))
}
