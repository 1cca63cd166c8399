import { accountCalled, accountNames } from '../budget/ledger/accounts.ts'
import { isAccount, nameAsGiven, namesOfAccount, readGivenNames } from '../budget/ledger/given-names.ts'
import { numberInKey } from './account-keys.ts'
import {
  bringsWagesToCard,
  continues,
  isMove,
  isOfOtherKind,
  isOtherSideOf,
  likeliestAccount,
  sharesPayee,
  spendsFromSavings,
} from './account-match.ts'
import { isSyncedOtherwise } from './feed-overlap.ts'
import type { FilePart } from './file-accounts.ts'
import { isAnotherAccount } from './known-accounts.ts'
import type { AccountsByBalance } from './known-balances.ts'
import { holdOlderRows } from './landing-accounts.ts'
import { isInOtherCurrency, isOfOtherFiles, placesOfLastFiles, placesOfOlderFiles } from './last-files.ts'
import { isOtherAccount, isSameAccount, type Meetings } from './met-accounts.ts'
import { holdsOnlySample } from './sample-removal.ts'
import { splitAccountName } from './split-accounts.ts'

/**
 * Finds the account of the ledger that a part of a file belongs to: the one that the file tells, else the one that holds
 * its rows already, the one that the last such file went to, or a new one. `same` are those of the accounts met that tell
 * the same.
 */
export function findAccount(
  part: FilePart,
  met: Meetings,
  same: Meetings,
  byBalance: AccountsByBalance = { own: null, others: new Set() },
): string {
  const { key, names, isSure, currency, rows } = part
  const given = readGivenNames()
  if (byBalance.own !== null && fits(byBalance.own)) return byBalance.own
  const places = placesOfLastFiles(part).accounts.filter((account) => fits(account) && !isAnother(account))
  const place = likeliestAccount(rows, places)
  const [holder] = same.keys()
  return (isSure ? (place ?? holder) : (holder ?? place)) ?? accountCalledSo()

  function fits(account: string): boolean {
    return !isInOtherCurrency(account, currency) && !isAnotherAccount(account, key)
  }

  /** The account that is called as the file says, or ends alike; else a new one. */
  function accountCalledSo(): string {
    const alike = accountNames().find(
      (account) =>
        namesOfAccount(account, given).some((each) => endsAlike(each, names[0])) && isPossible(account),
    )
    const known = alike ?? placesOfOlderFiles(part).find(isPossible)
    if (known !== undefined) return known
    for (let count = 2; names[0] !== ''; count++) {
      const called = [...names, `${names[0]} ${count}`].map(accountCalled)
      for (const own of called.flatMap((name) => [nameAsGiven(name, given), name])) {
        if (!isAccount(own)) return newName()
        if (isPossible(own)) return own
        const ofCurrency = besideIt(own)
        if (ofCurrency && !isAnotherAccount(own, key)) return ofCurrency
      }
    }
    return newName()
  }

  function newName(): string {
    const wanted = part.newNames()
    for (let count = 2; ; count++) {
      for (const name of [...wanted, `${wanted[0]} ${count}`].map(accountCalled)) {
        // One that the person has added waits for its first file, and the sample makes room for it.
        if (!isAccount(name) || !holdOlderRows([name]) || holdsOnlySample()) return name
        const ofCurrency = besideIt(name)
        if (ofCurrency && !isAccount(ofCurrency)) return ofCurrency
      }
    }
  }

  /** The name beside an account that only the money tells from that of the file. */
  function besideIt(account: string): string | null {
    return currency && isInOtherCurrency(account, currency) ? splitAccountName(account, currency) : null
  }

  function isPossible(account: string): boolean {
    return fits(account) && !isOfOtherFiles(part, account) && !isAnother(account)
  }

  /** Whether the rows say that an account is not that of the file. */
  function isAnother(name: string): boolean {
    const meeting = met.get(name)
    // The sample makes room for the first file.
    if (same.has(name) || holdsOnlySample()) return false
    if (byBalance.others.has(name)) return true
    if (meeting && isOtherAccount(meeting)) return true
    // The first days of an account can be all purchases, as those of a card, but its number stays.
    const isNumbered = numberInKey(key) !== null
    if (!isNumbered && (bringsWagesToCard(rows, name) || spendsFromSavings(rows, name))) return true
    if (isSyncedOtherwise(rows, name) || isOfOtherKind(rows, name)) return true
    // Money can also go to and fro between two others.
    if (!isOtherSideOf(rows, name)) return false
    return !sharesPayee(
      rows.filter((row) => !isMove(row)),
      name,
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
