import { addMonths, daysBetween, monthOf, monthStart } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { expenseRows, newestDays, type Rows } from './ledger-rows.ts'
import {
  chargeKeyOf,
  isBill,
  isLongOverdue,
  monthsForYearly,
  type RecurringCharge,
  recurringCharges,
} from './recurring.ts'
import { isCharge } from './spending.ts'

/** A repeating charge of the ledger. */
export type RecurringStream = RecurringCharge & {
  /** Whether its merchant charges nothing else. */
  isAll: boolean
  /** Its account went on without it. */
  hasEnded: boolean
}

/** The charges that repeated in the year up to a day, the largest a month first, ended ones included. */
export const recurringStreams = keptForLedger((asOf: string): readonly RecurringStream[] => {
  const charges = Map.groupBy(expenseRows(firstDayBefore(asOf), asOf).filter(isCharge), chargeKeyOf)
  const hasEnded = endedTest(asOf)
  return recurringCharges(asOf).flatMap((charge) => {
    const since = charges.get(charge.key)!.filter(({ date }) => date >= charge.rows[0].date)
    const isAll = since.length === charge.rows.length
    const latest = charge.rows.at(-1)!
    // A shop also sells what one buys as one pleases, and some of that lies a month or a year apart.
    const isSure = charge.rows.length > 2 && (charge.steps !== null || isBill(latest))
    return isSure || (isAll && isRepeated(charge.rows))
      ? [{ ...charge, isAll, hasEnded: hasEnded(charge, latest.account) }]
      : []
  })
})

/** Two visits to a shop, a year or a month apart, are no subscription: two charges must nearly be the same. */
export function isRepeated(charges: Rows): boolean {
  const [one = 0, other = 0] = charges.map(({ amount }) => -amount)
  return charges.length > 2 || Math.abs(one - other) < 0.1 * Math.max(one, other)
}

function firstDayBefore(asOf: string): string {
  return monthStart(addMonths(monthOf(asOf), -monthsForYearly))
}

/** An account without a row for so long, in a ledger that goes on, is no longer used. */
const silentDays = 100

/**
 * Tells whether what repeated on an account has ended by a day. Only an account that has gone on without a charge shows
 * that: a bank file that is not imported yet ends nothing.
 */
export function endedTest(
  asOf: string,
): (charge: Pick<RecurringCharge, 'lastDate' | 'periodDays'>, account: string) => boolean {
  const newest = newestDays(firstDayBefore(asOf), asOf)
  const last = [...newest.values()].sort().at(-1) ?? asOf
  return (charge, account) => {
    const known = newest.get(account) ?? charge.lastDate
    return isLongOverdue(charge, daysBetween(known, last) > silentDays ? last : known)
  }
}
