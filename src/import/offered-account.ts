import { accountCalled, accountNames } from '../budget/ledger/accounts.ts'
import { nameAsGiven, namesOfAccount, readGivenNames } from '../budget/ledger/given-names.ts'
import { numberInKey } from './account-keys.ts'
import { isMove, isOfOtherKind, isOtherSideOf, sharesPayee } from './account-match.ts'
import type { FileAccount } from './file-accounts.ts'
import type { FeedOverlap, ImportRow } from './import-records.ts'
import { accountOfNumber, isAnotherAccount, rowsOfSameAccount } from './known-accounts.ts'
import { accountsOfLastFiles, isInOtherCurrency, isOfOtherFiles } from './last-files.ts'
import { haveSeveralNames, holdersAmong, meetAccounts, noMeeting } from './met-accounts.ts'
import { splitAccountName } from './split-accounts.ts'
import type { RowFromFile } from './stored-rows.ts'
import type { CurrencySplit } from './table/table-records.ts'

/**
 * The account that a file is likely of, for its rows that name none: the one that holds them already, the one that the
 * last such file went to, or a new one. `held` tells how many of the rows it holds, where that decided. `inOtherWords`
 * are rows that another file brought under other names.
 */
export function offerAccount(
  file: FileAccount & { currency: string | null },
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
  currencies: CurrencySplit | null,
  inOtherWords?: FeedOverlap,
): { account: string; held?: number } {
  const { key, isWhole, currency } = file
  const met = meetAccounts(rows, rowsOfSameAccount(rows, fromFiles), currencies)
  const holders = new Map(holdersAmong(met, rows))
  const last = accountOfLastFile()
  const known = isWhole ? (last ?? accountOfNumber(numberInKey(key)!)) : undefined
  // Whose number is known needs no rows to tell.
  const [account] = known && !isInOtherCurrency(known, currency) ? [known] : holders.keys()
  if (account) return { account, held: holders.get(account)?.held.length }
  if (inOtherWords && !currencies) return { account: inOtherWords.account }
  return { account: last ?? accountsEndingAlike(file).find((name) => !isAnother(name)) ?? newAccount() }

  function accountOfLastFile(): string | undefined {
    const accounts = accountsOfLastFiles(file).filter(
      (name) => !isInOtherCurrency(name, currency) && !isAnotherAccount(name, key),
    )
    const possible = accounts.filter((name) => !isAnother(name))
    const likely = possible.length > 1 ? possible.find((name) => sharesPayee(rows, name)) : undefined
    return likely ?? possible.at(0) ?? (isWhole ? accounts.at(0) : undefined)
  }

  function newAccount(): string {
    const given = readGivenNames()
    const names = [file.name, ...file.longerNames].map(accountCalled)
    const free = names
      .flatMap((name) => [nameAsGiven(name, given), name])
      .find((name) => !isAnotherAccount(name, key))
    const own = free ?? names.at(-1)!
    let account = isInOtherCurrency(own, currency) ? splitAccountName(own, currency!) : own
    // Two banks, or two cards, can give files of one name, but not of one number.
    const isTaken = () => isAnother(account) || isOfOtherFiles(file, account)
    for (let count = 1; !file.isNumbered && isTaken(); count++)
      account = accountCalled(count === 1 ? file.name : `${file.name} ${count}`)
    return account
  }

  /**
   * Whether an account and the file both have rows on several days, or by turns, and hardly one in common, or one of
   * them pays the other, or one is a card, or they are in two currencies.
   */
  function isAnother(name: string): boolean {
    if (isInOtherCurrency(name, currency)) return true
    const { days, gaps, held, rowsOnDays } = met.get(name) ?? noMeeting()
    // Two people can pay the same fare on a day, but no file leaves out what its own account has between its days.
    if (haveSeveralNames(held) || (held.length > 0 && held.length >= rowsOnDays / 2))
      return gaps.size > held.length
    if (days.size >= 2 || gaps.size >= 3 || isOfOtherKind(rows, name)) return true
    // Money can also go to and fro between two others.
    return (
      isOtherSideOf(rows, name) &&
      !sharesPayee(
        rows.filter((row) => !isMove(row)),
        name,
      )
    )
  }
}

/** The accounts that can be that of a file by the last digits in their names. */
function accountsEndingAlike({ key, name }: FileAccount): string[] {
  const given = readGivenNames()
  return accountNames().filter(
    (account) =>
      namesOfAccount(account, given).some((each) => tellSameNumber(each, name)) &&
      !isAnotherAccount(account, key),
  )
}

/**
 * Whether one name is the number that a statement tells, and the other has its last digits too: a table of the same
 * account may tell them by the name of its file alone.
 */
function tellSameNumber(name: string, other: string): boolean {
  const isNumberOf = (number: string, text: string) => {
    const digits = /····(\d{4,})$/.exec(number)?.[1]
    return digits !== undefined && new RegExp(`${digits}(?!\\d)`).test(text)
  }
  return isNumberOf(name, other) || isNumberOf(other, name)
}
