import { monthOf } from '../../bridge/days.ts'
import { median } from './averages.ts'
import { isBonus, isSalary, isTaxRefund } from './kinds-of-income.ts'
import type { LedgerRow, Rows } from './ledger-rows.ts'
import { isIncome, sum } from './spending.ts'

/**
 * What each of the months brought of the income that comes every month. What came once or now and then is none: a tax
 * refund, a bonus, a gift, the price of a car. Not rounded.
 */
export function regularIncome(rows: Rows, months: readonly string[]): number[] {
  const incomes = rows.filter((row) => isIncome(row) && months.includes(monthOf(row.date)))
  const { steady = [], others = [] } = Object.groupBy(Map.groupBy(incomes, payerOf).values(), (paid) =>
    isSteady(paid, months) ? 'steady' : 'others',
  )
  // Many customers, each of whom pays once, are a steady income all the same.
  const now = monthSums(
    others.flat().filter((row) => !isNamedOnce(row)),
    months,
  )
  const usual = now.filter((income) => income > 0).length > (months.length * 2) / 3 ? median(now) : 0
  return monthSums(steady.flat(), months).map((income) => income + usual)
}

/** The bonus of an employer is another income than the salary. */
function payerOf(row: LedgerRow): string {
  return isSalary(row) ? 'salary' : JSON.stringify([row.display, isNamedOnce(row)])
}

/** Whether a statement line says that its money does not come each month. */
function isNamedOnce(row: LedgerRow): boolean {
  return isTaxRefund(row) || isBonus(row)
}

/** Whether a payer pays in most months. In one month alone only the line tells. */
function isSteady(paid: Rows, months: readonly string[]): boolean {
  if (isSalary(paid[0])) return true
  const paidIn = new Set(paid.map(({ date }) => monthOf(date))).size
  return paidIn > months.length / 2 && (months.length > 1 || !isNamedOnce(paid[0]))
}

function monthSums(rows: Rows, months: readonly string[]): number[] {
  const byMonth = Map.groupBy(rows, ({ date }) => monthOf(date))
  return months.map((month) => sum((byMonth.get(month) ?? []).map(({ amount }) => amount)))
}
