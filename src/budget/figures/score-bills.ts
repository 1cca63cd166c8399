import { addDays, daysBetween } from '../../bridge/days.ts'
import { mean } from './averages.ts'
import { comesEachMonth } from './cadences.ts'
import { newestDays } from './ledger-rows.ts'
import { recurringStreams } from './recurring-streams.ts'
import { sum } from './spending.ts'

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

/** How reliably the bills that run on a day were charged in the six months before it. */
export function billRecord(asOf: string): BillRecord {
  const bills = recurringStreams(asOf).filter((bill) => !bill.hasEnded && comesEachMonth(bill))
  const checkedFrom = addDays(asOf, -checkedDays)
  // A bank file that is not imported yet makes no bill late.
  const newest = newestDays(checkedFrom, asOf)
  const shares = bills.map(({ rows, periodDays }) => {
    const dates = rows.map(({ date }) => date).filter((date) => date >= checkedFrom)
    return shareArrived(dates, periodDays, newest.get(rows.at(-1)!.account) ?? asOf)
  })
  return {
    count: bills.length,
    onSchedule: bills.length > 0 ? mean(shares) : null,
    monthlyLoad: sum(bills.map(({ monthlyAmount }) => monthlyAmount)),
  }
}

/** How many of the charges due since the first of these dates arrived. The dates stand in their order. */
function shareArrived(dates: readonly string[], periodDays: number, until: string): number {
  const span = Math.max(periodDays, daysBetween(dates[0] ?? until, until))
  return Math.min(1, dates.length / Math.floor(span / periodDays))
}
