import { monthStart } from '../../bridge/days.ts'
import { roundMoney } from '../money/money-format.ts'
import { monthEndOrToday } from '../money/today.ts'
import { flowRows } from './ledger-rows.ts'
import { chargeKeyOf } from './recurring.ts'
import { mayBeSpending, sum } from './spending.ts'

/** Whom a month's purchases were paid to. */
export type MonthInsights = {
  /** The five merchants that charged most. */
  topMerchants: { name: string; amount: number; txns: number; color: string }[]
  /** What the first three of them charged together. */
  topThree: number
  /** The month's purchases, refunds not taken off. */
  grossPurchases: number
}

/** The largest merchants of a month, up to today while it runs, and what all of them charged. */
export function monthInsights(month: string): MonthInsights {
  const purchases = flowRows(monthStart(month), monthEndOrToday(month)).filter(
    (row) => row.type === 'expense' && row.amount < 0 && mayBeSpending(row),
  )
  const groups = Map.groupBy(purchases, chargeKeyOf)
  groups.delete('')
  const merchants = [...groups.values()].map((rows) => ({
    rows,
    amount: -sum(rows.map((row) => row.amount)),
  }))
  const topMerchants = merchants
    .toSorted((one, other) => other.amount - one.amount)
    .slice(0, 5)
    .map(({ rows: [first, ...others], amount }) => ({
      name: first.display,
      amount: roundMoney(amount),
      txns: others.length + 1,
      color: first.category?.color ?? '#7FB6FF',
    }))
  return {
    topMerchants,
    topThree: roundMoney(sum(topMerchants.slice(0, 3).map(({ amount }) => amount))),
    grossPurchases: roundMoney(-sum(purchases.map(({ amount }) => amount))),
  }
}
