import { monthOf } from '../../bridge/days.ts'
import type { Rows } from './ledger-rows.ts'

/** The income of each month that has some among the rows, whether it is filed or not. Not rounded. */
export function monthlyIncome(rows: Rows): Map<string, number> {
  const incomes = new Map<string, number>()
  for (const { type, date, amount } of rows) {
    if (type === 'income') incomes.set(monthOf(date), (incomes.get(monthOf(date)) ?? 0) + amount)
  }
  return incomes
}
