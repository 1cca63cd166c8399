import { addDays, dayOfMonth, monthStart } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { spendRows } from './ledger-rows.ts'
import { categoryOf, isSpending, netByGroup } from './spending.ts'

/** The signed sum of each category, by its id, by the end of a day. */
export type DaySums = ReadonlyMap<number, number>

/**
 * What each category had spent by the end of each of a month's first days. The sums run on from day to day, and so add
 * the amounts in the order in which the month's total does: the last day is that total to the cent.
 */
export const dailySums = keptForLedger((month: string, days: number): readonly DaySums[] => {
  if (days < 1) return []
  const rows = spendRows(monthStart(month), addDays(monthStart(month), days - 1))
  const rowsOfDays = Map.groupBy(rows, (row) => Math.min(dayOfMonth(row.date), days))
  let sums: DaySums = new Map()
  return Array.from({ length: days }, (_, index) => {
    sums = netByGroup(rowsOfDays.get(index + 1) ?? [], categoryOf, isSpending, new Map(sums))
    return sums
  })
})
