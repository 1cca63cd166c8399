import { otherCurrencyAccounts } from '../budget/ledger/account-currencies.ts'
import { accountNames } from '../budget/ledger/accounts.ts'
import { isMove, isOfOtherKind, isOtherSideOf, sharesPayee } from './account-match.ts'
import { type FileAccount, isOfOtherFiles, lastFileLike, lastStatedCurrency } from './file-accounts.ts'
import type { FeedOverlap, ImportRow } from './import-records.ts'
import { haveSeveralNames, holdersAmong, type Meeting, meetAccounts } from './met-accounts.ts'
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
  const met = meetAccounts(rows, fromFiles, currencies)
  const [holder] = holdersAmong(met, rows)
  if (holder) return { account: holder[0], held: holder[1].held.length }
  if (inOtherWords && !currencies) return { account: inOtherWords.account }

  const last = lastFileLike(file)
  const possible = last ? [last.account, ...(last.others ?? [])].filter((name) => !isAnother(name)) : []
  const likely = possible.length > 1 ? possible.find((name) => sharesPayee(rows, name)) : undefined
  if (possible.length > 0) return { account: likely ?? possible[0] }
  const ofNumber = accountNames().find((name) => tellSameNumber(name, file.name) && !isAnother(name))
  if (ofNumber) return { account: ofNumber }
  const { currency } = file
  let account = currency && isInOtherCurrency(file.name) ? splitAccountName(file.name, currency) : file.name
  // Two banks, or two cards, can give files of one name, but not of one number.
  const isTaken = () => isAnother(account) || isOfOtherFiles(file, account)
  for (let count = 2; !file.isNumbered && isTaken(); count++) account = `${file.name} ${count}`
  return { account }

  /** Some banks give one name, and even one number, to the files of all currencies. */
  function isInOtherCurrency(name: string): boolean {
    const known = lastStatedCurrency(name) ?? otherCurrencyAccounts().get(name) ?? file.currency
    return file.currency !== null && file.currency !== known
  }

  /**
   * Whether an account and the file both have rows on several days, or by turns, and hardly one in common, or one of
   * them pays the other, or one is a card, or they are in two currencies.
   */
  function isAnother(name: string): boolean {
    if (isInOtherCurrency(name)) return true
    const { days, gaps, held, rowsOnDays } = met.get(name) ?? notMet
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

const notMet: Meeting = { days: new Set(), gaps: new Set(), rowsOnDays: 0, held: [] }

/**
 * Whether one name is the number that a statement tells, and the other has its last digits too: a table of the same
 * account may tell them by the name of its file alone.
 */
function tellSameNumber(name: string, other: string): boolean {
  const isNumberOf = (number: string, text: string) => {
    const digits = /····(\d{4})$/.exec(number)?.[1]
    return digits !== undefined && new RegExp(`${digits}(?!\\d)`).test(text)
  }
  return isNumberOf(name, other) || isNumberOf(other, name)
}
