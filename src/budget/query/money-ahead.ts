import { addDays, daysBetween, daysInMonth, monthEnd, monthOf } from '../../bridge/days.ts'
import { datesAhead, lateDays, timesAYear } from '../figures/cadences.ts'
import { isSalary } from '../figures/kinds-of-income.ts'
import { incomeStreams, payBetween } from '../figures/monthly-income.ts'
import { outlook } from '../figures/outlook.ts'
import { type PriceStep, priceSteps } from '../figures/price-steps.ts'
import { chargeKeyOf, type RecurringCharge } from '../figures/recurring.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundToUnit } from '../money/money-format.ts'

/** What goes beside the bills, those seen only twice among them, from today through a day of this month or the next. */
export function everydaySpending(today: string, until: string): number {
  const { rest, coming } = outlook(true)
  const end = monthEnd(monthOf(today))
  // The rest can begin before today, and that money is gone.
  const flexUntil = (day: string) => (rest.days > 0 ? (rest.flex * daysBetween(today, day)) / rest.days : 0)
  if (until <= end) return roundToUnit(flexUntil(until))
  const next = monthOf(until)
  return roundToUnit(flexUntil(end) + (coming(next).flex * daysBetween(end, until)) / daysInMonth(next))
}

/** Money that comes in next, where it comes on a schedule. */
export type ComingPay = {
  payer: string
  isSalary: boolean
  date: string
  lastDate: string
  lastAmount: number
  /** How many of them a year has. */
  aYear: number
  /** What it has been over the whole ledger, the oldest first; null where it is another amount each time. */
  steps: readonly PriceStep[] | null
}

/** What comes next from a payer, or the next salaries, soonest first. Some people live on a pension or a benefit. */
export const comingPay = keptForLedger((today: string, from?: string): readonly ComingPay[] => {
  const running = incomeStreams(today).filter(({ hasEnded }) => !hasEnded)
  const usual = outlook().income
  const [salaries, all] = [running.filter(({ rows }) => isSalary(rows.at(-1)!)), running].map((each) =>
    each.filter(({ monthlyAmount }) => monthlyAmount > usual / 4),
  )
  const ofPayer = running.filter(({ rows }) => rows.at(-1)!.display === from)
  const meant = from !== undefined ? ofPayer : salaries.length > 0 ? salaries : all
  return meant
    .map((pay) => payAhead(pay, today))
    .sort((one, other) => one.date.localeCompare(other.date) || other.lastAmount - one.lastAmount)
})

function payAhead(pay: RecurringCharge, today: string): ComingPay {
  const { key, rows, lastDate, chargeAmount: lastAmount, cadence } = pay
  const [date] = datesAhead(pay, addDays(today, -lateDays), addDays(today, 400))
  return {
    payer: rows.at(-1)!.display,
    isSalary: isSalary(rows.at(-1)!),
    date: date < today ? today : date,
    lastDate,
    lastAmount,
    aYear: timesAYear(cadence),
    steps: priceSteps(payBetween('0000-01-01', today).filter((row) => chargeKeyOf(row) === key)),
  }
}
