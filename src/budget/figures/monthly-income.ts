import { monthOf } from '../../bridge/days.ts'
import type { Rows } from './ledger-rows.ts'
import { isIncome } from './spending.ts'

/** The income of each month that has some among the rows, whether it is filed or not. Not rounded. */
export function monthlyIncome(rows: Rows): Map<string, number> {
  const incomes = new Map<string, number>()
  for (const row of rows) {
    const month = monthOf(row.date)
    if (isIncome(row)) incomes.set(month, (incomes.get(month) ?? 0) + row.amount)
  }
  return incomes
}
