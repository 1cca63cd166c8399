import { countAmounts, matchRows, rowsAround } from './feed-overlap.ts'
import type { ImportRow } from './import-records.ts'
import { samePayments } from './same-payments.ts'
import { splitAccountCurrency, splitAccountName } from './split-accounts.ts'
import { keyCounter, type RowFromFile } from './stored-rows.ts'
import type { CurrencySplit } from './table/table-records.ts'

/**
 * What an account of the ledger and some rows of a file have to do with each other. Of payments, each amount counts once:
 * two people can take the same bus, every day.
 */
export type Meeting = {
  /** The rows that the account has as they stand. */
  held: readonly ImportRow[]
  /** Those that it has in other words, as banks write them in files of another kind. */
  inOtherWords: readonly ImportRow[]
  /** How many payments both have. */
  shared: number
  /** How many only one of them has, on the days of which both tell. */
  onlyInFile: number
  onlyInAccount: number
  /** Whether that is more than one day. */
  isLong: boolean
}

export type Meetings = Map<string, Meeting>

/**
 * Holds rows of a file against those that earlier files brought to each account. In `own`, to which the file surely
 * belongs, payments are the same whatever they are called.
 */
export function meetAccounts(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
  own: readonly string[] = [],
  currencies: CurrencySplit | null = null,
): Meetings {
  const keyOf = keyCounter()
  const byKey = new Map(rows.map((row) => [keyOf(row), row]))
  const tellsSame = samePayments(rows)
  const stored = Map.groupBy(rowsAround(rows, fromFiles), ({ account }) =>
    withoutCurrency(account, currencies),
  )
  return new Map(
    Array.from(stored, ([account, ofAccount]) => [account, meet(ofAccount, own.includes(account))]),
  )

  function meet(ofAccount: readonly RowFromFile[], isOwn: boolean): Meeting {
    const held = ofAccount.flatMap(({ key }) => byKey.get(key) ?? [])
    const isHeld = new Set(held)
    // A pending row is taken over by its booked one.
    const others = ofAccount.filter(({ key, pending }) => !byKey.has(key) && pending === 0)
    const unknown = rowsAround(ofAccount, rows).filter((row) => !isHeld.has(row) && !row.pending)
    const akin = [...matchRows(unknown, others)].filter(
      ([row, { name, merchant_raw }]) =>
        isOwn || tellsSame(row.name, name) || tellsSame(row.merchant, merchant_raw ?? ''),
    )
    const inOtherWords = akin.map(([row]) => row)
    const shared = [...held, ...inOtherWords]
    const isAkin = new Set<Payment>(akin.flat())
    const countOnly = (rows: readonly Payment[]) =>
      paymentsOf(rows.filter((row) => !isAkin.has(row))).difference(paymentsOf(shared)).size
    return {
      held,
      inOtherWords,
      shared: countAmounts(shared),
      onlyInFile: countOnly(unknown),
      onlyInAccount: countOnly(others),
      isLong: ofAccount.some(({ date }) => date !== ofAccount[0].date),
    }
  }
}

type Payment = { date: string; name: string; amount: number }

function paymentsOf(rows: readonly Payment[]): Set<string> {
  return new Set(rows.map(({ name, amount }) => `${name.toLowerCase()} ${amount}`))
}

// Two accounts that are hardly used can have the same fees, and nothing else.
export const mostFees = 4

/** Whether an account and the file tell the same. Of many payments in common, one of them can leave out some. */
export function isSameAccount({ shared, onlyInFile, onlyInAccount }: Meeting): boolean {
  const [fewer, more] = [onlyInFile, onlyInAccount].sort((a, b) => a - b)
  const isFew = (count: number) => count <= shared / 4
  return shared >= 2 && isFew(shared > mostFees ? fewer : more)
}

/**
 * Whether the file is not that of an account: it leaves out what its own has between its days. An account can lack months,
 * and what a file begins with can be of the day before.
 */
export function isOtherAccount({ shared, onlyInAccount, isLong }: Meeting): boolean {
  return isLong && onlyInAccount > Math.max(shared, 1)
}

/** A file with several currencies has an account for each, and one name for them all. */
function withoutCurrency(account: string, currencies: CurrencySplit | null): string {
  const currency = splitAccountCurrency(account)
  if (!currencies?.list.includes(currency)) return account
  return account.slice(0, -splitAccountName('', currency).length)
}
