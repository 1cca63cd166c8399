import { addDays, daysBetween } from '../../bridge/days.ts'
import { mean } from './averages.ts'
import { comesEachMonth } from './cadences.ts'
import { newestDays, type Rows } from './ledger-rows.ts'
import { activeCharges, atLastPrice, chargeKeyOf, detectRecurring } from './recurring.ts'
import { isCharge, sum } from './spending.ts'

/** How reliably the bills are paid. */
export type BillRecord = {
  /** How many bills still run. */
  count: number
  /** The share of the charges due that arrived, over all bills; null without a bill. */
  onSchedule: number | null
  /** What the bills come to a month. */
  monthlyLoad: number
}

const checkedDays = 182

/** Finds the bills among a year's rows, and how reliably they were charged in the last six months. */
export function billRecord(rows: Rows, asOf: string): BillRecord {
  const charges = rows.filter(isCharge)
  const bills = activeCharges(detectRecurring(charges), asOf).filter(comesEachMonth)
  const checkedFrom = addDays(asOf, -checkedDays)
  const checked = Map.groupBy(
    charges.filter(({ date }) => date >= checkedFrom),
    chargeKeyOf,
  )
  // A bank file that is not imported yet makes no bill late.
  const newest = newestDays(checkedFrom, asOf)
  const shares = bills.map(({ key, periodDays }) => {
    const paid = checked.get(key) ?? []
    const dates = paid.map(({ date }) => date)
    return shareArrived(dates, periodDays, newest.get(paid.at(-1)?.account ?? '') ?? asOf)
  })
  return {
    count: bills.length,
    onSchedule: bills.length > 0 ? mean(shares) : null,
    monthlyLoad: sum(bills.map((bill) => atLastPrice(bill).monthlyAmount)),
  }
}

/** How many of the charges due since the first of these dates arrived. The dates stand in their order. */
function shareArrived(dates: readonly string[], periodDays: number, until: string): number {
  const span = Math.max(periodDays, daysBetween(dates[0] ?? until, until))
  return Math.min(1, dates.length / Math.floor(span / periodDays))
}
