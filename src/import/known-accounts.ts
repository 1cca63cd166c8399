import { accountCalled } from '../budget/ledger/accounts.ts'
import { namesOfAccount, readGivenNames } from '../budget/ledger/given-names.ts'
import {
  areApart,
  areCalledAlike,
  isKeyOfRows,
  keyOfNumber,
  numberInKey,
  numberInName,
} from './account-keys.ts'
import type { FilePart } from './file-accounts.ts'
import { lastFiles, placesOfLastFiles } from './last-files.ts'
import { isSameAccount, meetAccounts, mostFees } from './met-accounts.ts'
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
  { key, names, rows }: FilePart,
  fromFiles: readonly RowFromFile[],
): readonly RowFromFile[] {
  const keysOf = readAccountKeys()
  const accounts = new Set(fromFiles.map(({ account }) => account))
  // A sheet of the person's own calls it as they do.
  const isCalledSo = (account: string) =>
    isKeyOfRows(key) && account === accountCalled(names[0]) && !isAnotherAccount(account, key)
  const ofOthers = [...accounts].filter(
    (account) => keysOf(account).some((each) => areApart(each, key)) && !isCalledSo(account),
  )
  if (ofOthers.length === 0) return fromFiles

  const { accounts: places, days } = placesOfLastFiles({ key })
  const met = meetAccounts(rows, fromFiles)
  const renumbered = new Set(ofOthers.filter(isRenumbered))
  return fromFiles.filter(({ account, date }) => {
    if (!ofOthers.includes(account) || renumbered.has(account)) return true
    // Where both have gone there, all is of the other on days of which no file of this one has told yet.
    return places.includes(account) && (!days || (days.first <= date && date <= days.last))
  })

  /** A new card has a new number, and its first file begins with what the old one paid. */
  function isRenumbered(account: string): boolean {
    const meeting = met.get(account)
    if (!meeting || !isSameAccount(meeting)) return false
    if (numberInKey(key) === null) return places.length === 0 || places.includes(account)
    if (meeting.shared <= mostFees) return false
    // Two children can have saved the same.
    const isSaved = rows.every(({ amount }) => amount > 0) && meeting.held.length === rows.length
    return places.length === 0 ? !isSaved : places.includes(account)
  }
}
