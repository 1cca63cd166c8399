import { addDays, monthOf } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { mean, median } from './averages.ts'
import { comesEachMonth, timesAYear } from './cadences.ts'
import { isBonus, isSalary, isTaxRefund } from './kinds-of-income.ts'
import { flowRows, type LedgerRow, type Rows } from './ledger-rows.ts'
import { chargeKeyOf, detectRecurring, type RecurringCharge } from './recurring.ts'
import { endedTest } from './recurring-streams.ts'
import { isIncome, sum } from './spending.ts'

/** What came in from one day to another, bonuses aside. */
export function payBetween(from: string, to: string): Rows {
  return flowRows(from, to).filter((row) => isIncome(row) && !isBonus(row))
}

/** The pay and the benefits that came on a schedule in the year up to a day, ended ones included. */
export const incomeStreams = keptForLedger(
  (today: string): readonly (RecurringCharge & { hasEnded: boolean })[] => {
    const hasEnded = endedTest(today)
    return detectRecurring(payBetween(addDays(today, -365), today)).map((income) => {
      return { ...income, hasEnded: hasEnded(income, income.rows.at(-1)!.account) }
    })
  },
)

/**
 * What comes in by now in a usual month: after a raise, or with a new job, that is no longer what the months before brought.
 * `rows` and whole `months` tell of those who pay without a schedule.
 */
export function usualIncome(rows: Rows, months: readonly string[], today: string): number {
  const monthly = incomeStreams(today).filter(comesEachMonth)
  const keys = new Set(monthly.map(({ key }) => key))
  const others = regularIncome(
    rows.filter((row) => !keys.has(chargeKeyOf(row))),
    months,
  )
  const came = (income: number) => income > 0
  const [first, last] = [others.findIndex(came), others.findLastIndex(came)]
  // After two months without a customer there may be no next one.
  const isOver = last < others.length - 2
  const running = monthly.filter(({ hasEnded }) => !hasEnded)
  return sum(running.map(amountAMonth)) + (isOver ? 0 : mean(others.slice(first)))
}

/** Who is paid by the hour gets another amount each time, and the newest tells little. */
function amountAMonth({ rows, steps, monthlyAmount, cadence }: RecurringCharge): number {
  return steps ? monthlyAmount : (median(rows.map(({ amount }) => amount)) * timesAYear(cadence)) / 12
}

/**
 * The part of their income that months kept which had some; null without any. The months count together: one between two jobs
 * would by itself have kept minus 1,500 percent.
 */
export function shareKept(months: readonly { income: number; outflow: number }[]): number | null {
  const paid = months.filter(({ income }) => income > 0)
  const income = sum(paid.map((month) => month.income))
  return income > 0 ? (income - sum(paid.map(({ outflow }) => outflow))) / income : null
}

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
