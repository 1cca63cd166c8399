import { addDays, daysBetween, daysInMonth, monthEnd, monthOf } from '../../bridge/days.ts'
import { cadences, nextAfter } from '../figures/cadences.ts'
import { chargeDates, nextAmount, type PriceStep, pricedCharges } from '../figures/charge-prices.ts'
import { flowRows } from '../figures/ledger-rows.ts'
import { outlook } from '../figures/outlook.ts'
import { activeCharges, detectRecurring } from '../figures/recurring.ts'
import { sum } from '../figures/spending.ts'
import { ledgerSpan } from '../figures/whole-months.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundToUnit } from '../money/money-format.ts'
import { isSalary } from './rows-of-kind.ts'

/** What bills and everyday spending are likely to take from today through a day of this month or the next. */
export function likelyNeeded(today: string, until: string): number {
  const bills = pricedCharges(today).map(
    (charge) => chargeDates(charge, today, until).length * nextAmount(charge),
  )
  return roundToUnit(sum(bills) + everydaySpending(today, until))
}

function everydaySpending(today: string, until: string): number {
  const { rest, coming } = outlook()
  const end = monthEnd(monthOf(today))
  if (until <= end)
    return today === end ? 0 : (rest.flex * daysBetween(today, until)) / daysBetween(today, end)
  const next = monthOf(until)
  return rest.flex + (coming(next).flex * daysBetween(end, until)) / daysInMonth(next)
}

/** The salary that comes next, where one comes on a schedule. */
export type NextPay = {
  payer: string
  date: string
  lastDate: string
  lastAmount: number
  /** How many of them a year has. */
  aYear: number
  /** What it has been over the whole ledger, the oldest first. */
  steps: readonly PriceStep[]
}

const daysOfPay = 200
/** Around a weekend it comes so many days late. */
const late = 3

export const nextPay = keptForLedger((today: string): NextPay | null => {
  const salaries = flowRows(addDays(today, -daysOfPay), today).filter(isSalary)
  const [largest] = activeCharges(detectRecurring(salaries), today)
  if (!largest) return null
  const { merchant, lastDate, lastAmount, cadence } = largest
  let date = nextAfter(lastDate, largest)
  while (date < addDays(today, -late)) date = nextAfter(date, largest)
  const steps = payOf(merchant, today)
  const { aYear } = cadences.get(cadence.toLowerCase())!
  return { payer: merchant, date: date < today ? today : date, lastDate, lastAmount, aYear, steps }
})

function payOf(payer: string, today: string): PriceStep[] {
  const steps: PriceStep[] = []
  for (const row of flowRows(ledgerSpan(today)?.first ?? today, today)) {
    if (row.display !== payer || !isSalary(row) || steps.at(-1)?.price === row.amount) continue
    steps.push({ price: row.amount, since: row.date })
  }
  return steps
}
