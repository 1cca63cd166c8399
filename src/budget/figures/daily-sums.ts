import { addDays, dayOfMonth, monthStart } from '../../bridge/days.ts'
import { excludedCategoryIds } from '../ledger/category-list.ts'
import { spendRows } from './counted-rows.ts'
import { categoryOf, netByGroup } from './spending.ts'

/** The signed sum of each category by the end of a day. */
export type DaySums = ReadonlyMap<string, number>

/**
 * What each category had spent by the end of each of a month's first days. The sums run on from day to day, and so add
 * the amounts in the order in which the month's total does: the last day is that total to the cent.
 */
export function dailySums(month: string, days: number): DaySums[] {
  if (days < 1) return []
  const excluded = excludedCategoryIds('spend')
  const rows = spendRows(monthStart(month), addDays(monthStart(month), days - 1))
  const rowsOfDays = Map.groupBy(rows, (row) => dayOfMonth(row.date))
  let sums = new Map<string, number>()
  return Array.from({ length: days }, (_, index) => {
    sums = netByGroup(rowsOfDays.get(index + 1) ?? [], categoryOf, excluded, new Map(sums))
    return sums
  })
}
