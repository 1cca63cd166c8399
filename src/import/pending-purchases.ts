import { addDays, daysBetween } from '../bridge/days.ts'
import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import { dateRangeOf } from './date-range.ts'
import { fingerprintCounter, presentFingerprint } from './fingerprints.ts'
import type { ImportRow } from './import-records.ts'

type Purchase = Pick<
  TransactionRow,
  'id' | 'date' | 'name' | 'amount' | 'account' | 'pending' | 'merchant_key' | 'fingerprint'
>

// Some hotels and petrol stations take as long to book a purchase.
const longestPending = 10

/**
 * Gives the row of the ledger, if any, in which an earlier file brought the purchase of a new row: still pending where
 * the new one is booked, or booked where that is pending. Each stands for one new row. `rows` are all of the file: what
 * it still lists itself is another purchase.
 */
export function earlierPurchases(rows: readonly ImportRow[]): (row: ImportRow) => number | null {
  const whole = rows.filter(({ split }) => split === null)
  const stored = storedPurchases(whole)
  if (stored.length === 0) return () => null
  const listed = new Set(whole.map(fingerprintCounter()))
  const present = presentFingerprint()
  const purchases = Map.groupBy(
    stored.filter(({ fingerprint }) => !listed.has(present(fingerprint ?? ''))),
    (each) => purchaseKey(each, each.merchant_key),
  )
  return (row) => {
    const { key } = merchantIdentity(row.name, row.merchant, row.entity)
    const alike = purchases.get(purchaseKey(row, key)) ?? []
    const at = alike.findIndex(({ date, pending }) => {
      const days = row.pending ? daysBetween(row.date, date) : daysBetween(date, row.date)
      return (pending === 1) !== row.pending && days >= 0 && days <= longestPending
    })
    return at < 0 ? null : alike.splice(at, 1)[0].id
  }
}

// As a rule a bank has booked a purchase by then, or it never will.
const usuallyPending = 5

/**
 * Hides what was pending in an earlier file and is gone from this one, though it covers that day and the next ones: a
 * meal is booked with the tip, fuel at what was filled, and some purchases fall through. Should the bank book such a
 * row after all, it is a new one. One that the person brought back stays. Gives how many purchases were hidden.
 */
export function hideDroppedPurchases(
  rows: readonly ImportRow[],
  ofOthers: ReadonlySet<number>,
  firstNewId = Number.POSITIVE_INFINITY,
): number {
  const pending = storedPending().filter(({ id }) => !ofOthers.has(id))
  if (pending.length === 0) return 0
  const pendingBetween = (account: string, first: string, last: string) =>
    pending.filter((row) => row.account === account && first <= row.date && row.date <= last)
  const present = presentFingerprint()
  let listed: Set<string> | undefined
  const isListed = ({ fingerprint }: StoredPurchase) => {
    listed ??= new Set(rows.map(fingerprintCounter()))
    return listed.has(present(fingerprint))
  }
  const gone = Array.from(
    Map.groupBy(rows, (row) => row.account),
    ([account, ofAccount]) => {
      // A list of what is pending tells nothing of what was booked.
      const days = dateRangeOf(ofAccount.filter((row) => !row.pending).map(({ date }) => date))
      if (days === null) return []
      const { first, last } = days
      const dropped = pendingBetween(account, first, addDays(last, -usuallyPending)).filter(
        (row) => !isListed(row),
      )
      if (!ofAccount.some((row) => row.pending)) return dropped
      // The file can come after a newer one, which had some of its rows, and later ones, but not these.
      const before = bookedBefore(account, first, firstNewId)
      const newest = before.at(-1)
      if (!newest || newest.date <= last) return dropped
      const outdated = pendingBetween(account, first, addDays(newest.date, -usuallyPending)).filter(
        (row) => row.id >= firstNewId && isListed(row) && wasCovered(row.date, ofAccount, before, isListed),
      )
      return [...dropped, ...outdated]
    },
  ).flat()

  const hide = ledgerDb().prepare(
    `UPDATE transactions SET is_deleted = 1, fingerprint = iif(id = @id, @dropped, fingerprint)
     WHERE @id IN (id, parent_transaction_id)`,
  )
  for (const { id, fingerprint } of gone) hide.run({ id, dropped: droppedFingerprint(fingerprint) })
  return gone.length
}

/**
 * Whether the files before this one tell what was booked around a day: they have what it has last until then, and go on
 * soon after. Between the files of other months there can be a gap.
 */
function wasCovered(
  day: string,
  ofAccount: readonly ImportRow[],
  before: readonly StoredPurchase[],
  isListed: (row: StoredPurchase) => boolean,
): boolean {
  const lastBooked = dateRangeOf(
    ofAccount.filter((row) => !row.pending && row.date <= day).map(({ date }) => date),
  )?.last
  const next = before.find(({ date }) => date > day)
  return (
    next !== undefined &&
    daysBetween(day, next.date) <= longestPending &&
    before.some((row) => row.date === lastBooked && isListed(row))
  )
}

type StoredPurchase = { id: number; date: string; account: string; fingerprint: string }

/** What files brought that is not booked yet: a few rows at most. */
function storedPending(): StoredPurchase[] {
  return ledgerDb()
    .prepare<[], StoredPurchase>(
      `SELECT id, date, account, fingerprint FROM transactions
       WHERE pending = 1 AND is_deleted = 0 AND source = 'csv' AND +parent_transaction_id IS NULL
         AND fingerprint NOT LIKE '%${droppedMark}'`,
    )
    .all()
}

/** What the files before this one had booked in an account since a day, the oldest first. */
function bookedBefore(account: string, since: string, firstNewId: number): StoredPurchase[] {
  return ledgerDb()
    .prepare<unknown[], StoredPurchase>(
      `SELECT id, date, account, fingerprint FROM transactions
       WHERE account = ? AND date >= ? AND id < ? AND pending = 0 AND source = 'csv' AND fingerprint IS NOT NULL
       ORDER BY date, id`,
    )
    .all(account, since, firstNewId)
}

const droppedMark = '|dropped'

/** What a hidden purchase is known by, so that the file in which it was pending does not bring it again. */
export function droppedFingerprint(fingerprint: string): string {
  return fingerprint + droppedMark
}

/**
 * The oldest first. A pending row that the person hid stands for nothing: with it, the booked purchase would be hidden.
 */
function storedPurchases(rows: readonly ImportRow[]): Purchase[] {
  const span = dateRangeOf(rows.map(({ date }) => date))
  if (!span) return []
  return ledgerDb()
    .prepare<unknown[], Purchase>(
      `SELECT id, date, name, amount, account, pending, merchant_key, fingerprint FROM transactions
       WHERE date BETWEEN ? AND ? AND source = 'csv' AND +parent_transaction_id IS NULL
         AND iif(pending = 1, is_deleted = 0, ?)
       ORDER BY date, id`,
    )
    .all(
      addDays(span.first, -longestPending),
      addDays(span.last, longestPending),
      Number(rows.some(({ pending }) => pending)),
    )
}

/** Shops that are called by a number have no key. */
function purchaseKey(
  { account, amount, name }: Pick<Purchase, 'account' | 'amount' | 'name'>,
  merchant: string | null,
): string {
  return JSON.stringify([account, amount, merchant ?? name])
}
