import { accountCalled, accountNames } from '../budget/ledger/accounts.ts'
import { isAccount, nameAsGiven, namesOfAccount, readGivenNames } from '../budget/ledger/given-names.ts'
import {
  continues,
  isMove,
  isOfOtherKind,
  isOtherSideOf,
  likeliestAccount,
  sharesPayee,
} from './account-match.ts'
import { isSyncedOtherwise } from './feed-overlap.ts'
import type { FilePart } from './file-accounts.ts'
import { isAnotherAccount } from './known-accounts.ts'
import { isInOtherCurrency, isOfOtherFiles, placesOfLastFiles } from './last-files.ts'
import { isOtherAccount, isSameAccount, type Meetings } from './met-accounts.ts'
import { holdsOnlySample } from './sample-removal.ts'
import { splitAccountName } from './split-accounts.ts'

/**
 * Finds the account of the ledger that a part of a file belongs to: the one that the file tells, else the one that holds
 * its rows already, the one that the last such file went to, or a new one. `same` are those of the accounts met that tell
 * the same.
 */
export function findAccount(part: FilePart, met: Meetings, same: Meetings): string {
  const { key, names, isSure, currency, rows } = part
  const places = placesOfLastFiles(part).accounts.filter((account) => fits(account) && !isAnother(account))
  const place = likeliestAccount(rows, places)
  const [holder] = same.keys()
  return (isSure ? (place ?? holder) : (holder ?? place)) ?? accountCalledSo()

  function fits(account: string): boolean {
    return !isInOtherCurrency(account, currency) && !isAnotherAccount(account, key)
  }

  /** The account that is called as the file says, or ends alike; else a new one. */
  function accountCalledSo(): string {
    const given = readGivenNames()
    const alike = accountNames().find(
      (account) =>
        namesOfAccount(account, given).some((each) => endsAlike(each, names[0])) && isPossible(account),
    )
    if (alike !== undefined) return alike
    for (let count = 2; ; count++) {
      const called = [...names, `${names[0]} ${count}`].map(accountCalled)
      for (const own of called.flatMap((name) => [nameAsGiven(name, given), name])) {
        if (!isAccount(own) || isPossible(own)) return own
        // Only the money tells it from an account that is there.
        const ofCurrency = currency && splitAccountName(own, currency)
        if (ofCurrency && !isAnotherAccount(own, key) && isInOtherCurrency(own, currency)) return ofCurrency
      }
    }
  }

  function isPossible(account: string): boolean {
    return fits(account) && !isOfOtherFiles(part, account) && !isAnother(account)
  }

  /** Whether the rows say that an account is not that of the file. */
  function isAnother(name: string): boolean {
    const meeting = met.get(name)
    // The sample makes room for the first file.
    if (same.has(name) || holdsOnlySample()) return false
    if (meeting && isOtherAccount(meeting)) return true
    if (isSyncedOtherwise(rows, name) || isOfOtherKind(rows, name)) return true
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

/**
 * The accounts that tell the same as rows of a file, the most first. Of a quiet one, a file can begin with the one row with
 * which the last one ended.
 */
export function accountsWithRows({ rows, currency }: FilePart, met: Meetings): Meetings {
  const same = [...met].filter(([account, meeting]) => {
    // Two currencies can have the same amounts, but not the same rows.
    if (meeting.inOtherWords.length > 0 && isInOtherCurrency(account, currency)) return false
    const meetsOnce = meeting.shared === 1 && meeting.onlyInFile + meeting.onlyInAccount === 0
    return isSameAccount(meeting) || (meetsOnce && continues(rows, account))
  })
  return new Map(same.sort(([, one], [, other]) => other.shared - one.shared))
}

/**
 * Whether one name is the number that a statement tells, and the other has its last digits too: a table of the same
 * account may tell them by the name of its file alone.
 */
function endsAlike(name: string, other: string): boolean {
  const isNumberOf = (number: string, text: string) => {
    const digits = /····(\d{4,})$/.exec(number)?.[1]
    return digits !== undefined && new RegExp(`${digits}(?!\\d)`).test(text)
  }
  return isNumberOf(name, other) || isNumberOf(other, name)
}
