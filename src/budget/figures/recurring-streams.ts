import { addMonths, monthOf, monthStart } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { expenseRows, type LedgerRow, newestDays, type Rows } from './ledger-rows.ts'
import {
  chargeKeyOf,
  isLongOverdue,
  isNearPrice,
  monthsForYearly,
  type RecurringCharge,
  recurringCharges,
} from './recurring.ts'

/** A repeating charge with the rows it was found in, oldest first. */
export type RecurringStream = {
  charge: RecurringCharge
  rows: Rows
  /** Whether its merchant charges nothing else. */
  isAll: boolean
  /** Its account went on without it. */
  hasEnded: boolean
}

/** The charges that repeated in the year up to a day, the largest a month first, ended ones included. */
export const recurringStreams = keptForLedger((asOf: string): readonly RecurringStream[] => {
  const charges = recurringCharges(asOf, 12)
  const behind = rowsBehind(charges, expenseRows(firstDayBefore(asOf), asOf))
  const hasEnded = endedTest(asOf)
  return charges.flatMap((charge) => {
    const ofMerchant = behind.get(charge)!
    // A shop also sells what one buys as one pleases.
    const isAll = ofMerchant.filter(({ date }) => date >= charge.firstDate).length <= charge.occurrences
    const rows = isAll ? ofMerchant : ofMerchant.filter((row) => isNearPrice(row, charge.chargeAmount))
    return isRepeated(rows) ? [{ charge, rows, isAll, hasEnded: hasEnded(charge, rows.at(-1)!.account) }] : []
  })
})

/** Two visits to a shop, a year or a month apart, are no subscription: two charges must nearly be the same. */
export function isRepeated(rows: Rows): boolean {
  const sizes = rows.filter(({ amount }) => amount < 0).map(({ amount }) => -amount)
  if (sizes.length > 2) return true
  const [one = 0, other = 0] = sizes
  return Math.abs(one - other) < 0.1 * Math.max(one, other)
}

function firstDayBefore(asOf: string): string {
  return monthStart(addMonths(monthOf(asOf), -monthsForYearly))
}

/** The rows that each charge was found in. Where a merchant has several charges, each has those near its price. */
function rowsBehind(charges: readonly RecurringCharge[], rows: Rows): Map<RecurringCharge, LedgerRow[]> {
  const byKey = Map.groupBy(charges, ({ key }) => key)
  const behind = new Map(charges.map((charge): [RecurringCharge, LedgerRow[]] => [charge, []]))
  for (const row of rows) {
    const ofMerchant = byKey.get(chargeKeyOf(row)) ?? []
    for (const charge of ofMerchant) {
      if (ofMerchant.length === 1 || isNearPrice(row, charge.chargeAmount)) behind.get(charge)!.push(row)
    }
  }
  return behind
}

/**
 * Tells whether what repeated on an account has ended by a day. Only an account that has gone on without a charge shows
 * that: a bank file that is not imported yet ends nothing.
 */
export function endedTest(
  asOf: string,
): (charge: Pick<RecurringCharge, 'lastDate' | 'periodDays'>, account: string) => boolean {
  const newest = newestDays(firstDayBefore(asOf), asOf)
  return (charge, account) => isLongOverdue(charge, newest.get(account) ?? charge.lastDate)
}
