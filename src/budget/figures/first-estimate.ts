import { dayOfMonth, daysInMonth, monthOf } from '../../bridge/days.ts'
import { mean } from './averages.ts'
import type { Rows } from './ledger-rows.ts'
import { chargeKeyOf } from './recurring.ts'
import { isSpending, monthSpend, spendTotal, sum } from './spending.ts'

/** What a month costs, as far as a ledger of a few weeks can tell. */
type FirstEstimate = {
  typicalMonth: number
  /** What a month that has spent so much still takes in the days that are left of it. */
  stillToCome(spent: number, month: string, daysLeft: number): number
}

/** In the last days of a month most of its bills are paid: less and less of a typical month is still to come. */
const lastDays = 7

/** `whole` are the months that the ledger covers whole, and `days` is how long it is in all. */
export function firstEstimate(expenses: Rows, whole: readonly string[], days: number): FirstEstimate {
  const { onceAMonth, everyDay } = spendByHabit(expenses, days)
  const typicalMonth =
    whole.length > 0
      ? mean(whole.map((month) => monthSpend(month).totalSpent))
      : Math.max(fullestMonth(expenses), onceAMonth + 30 * everyDay)
  return {
    typicalMonth,
    stillToCome(spent, month, daysLeft) {
      if (daysLeft === 0) return 0
      const day = daysInMonth(month) - daysLeft
      const missing = typicalMonth - spent
      return Math.max(
        everyDay * daysLeft,
        missing * Math.min(1, daysLeft / lastDays),
        // Some pay their rent at the end.
        Math.min(missing, fullestMonth(expenses.filter(({ date }) => dayOfMonth(date) > day))),
      )
    },
  }
}

/** What the rows come to in the month in which they come to most. */
function fullestMonth(expenses: Rows): number {
  const months = Map.groupBy(expenses, ({ date }) => monthOf(date))
  return Math.max(0, ...[...months.values()].map((rows) => spendTotal(rows)))
}

/**
 * The rent is paid once, and groceries are bought all the time: taken for a daily habit, the rent of the 1st would come
 * thirty times.
 */
function spendByHabit(expenses: Rows, days: number): { onceAMonth: number; everyDay: number } {
  const merchants = Map.groupBy(expenses.filter(isSpending), chargeKeyOf)
  const [once, often] = [true, false].map((isOnce) =>
    sum(
      [...merchants.values()]
        .filter((rows) => chargesOnceAMonth(rows) === isOnce)
        .map((rows) => spendTotal(rows)),
    ),
  )
  return { onceAMonth: once / Math.max(1, days / 30), everyDay: often / days }
}

function chargesOnceAMonth(rows: Rows): boolean {
  const months = rows.filter(({ amount }) => amount < 0).map(({ date }) => monthOf(date))
  return new Set(months).size === months.length
}
