import { addDays, daysBetween, daysInMonth, monthEnd, monthOf } from '../../bridge/days.ts'
import { cadences, datesAhead, lateDays } from '../figures/cadences.ts'
import { isSalary } from '../figures/kinds-of-income.ts'
import { flowRows, type LedgerRow } from '../figures/ledger-rows.ts'
import { outlook } from '../figures/outlook.ts'
import { type PriceStep, priceSteps } from '../figures/price-steps.ts'
import { activeCharges, detectRecurring } from '../figures/recurring.ts'
import { ledgerSpan } from '../figures/whole-months.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundToUnit } from '../money/money-format.ts'

/** What goes beside the bills from today through a day of this month or the next. */
export function everydaySpending(today: string, until: string): number {
  const { rest, coming } = outlook()
  const end = monthEnd(monthOf(today))
  // The rest can begin before today, and that money is gone.
  const flexUntil = (day: string) => (rest.days > 0 ? (rest.flex * daysBetween(today, day)) / rest.days : 0)
  if (until <= end) return roundToUnit(flexUntil(until))
  const next = monthOf(until)
  return roundToUnit(flexUntil(end) + (coming(next).flex * daysBetween(end, until)) / daysInMonth(next))
}

/** The money that comes in next, where it comes on a schedule. */
export type NextPay = {
  payer: string
  date: string
  lastDate: string
  lastAmount: number
  /** How many of them a year has. */
  aYear: number
  /** What it has been over the whole ledger, the oldest first; null where it is another amount each time. */
  steps: readonly PriceStep[] | null
}

const daysOfPay = 200

/** The next salary, or what comes next from a payer. */
export const nextPay = keptForLedger((today: string, from?: string): NextPay | null => {
  const isMeant = (row: LedgerRow) =>
    from === undefined ? isSalary(row) : row.display === from && row.type === 'income'
  const paid = flowRows(addDays(today, -daysOfPay), today).filter(isMeant)
  const [largest] = activeCharges(detectRecurring(paid), today)
  if (!largest) return null
  const { lastDate, chargeAmount: lastAmount, cadence, rows } = largest
  const payer = from ?? rows.at(-1)!.display
  const [date] = datesAhead(largest, addDays(today, -lateDays), addDays(today, 400))
  const steps = priceSteps(
    flowRows(ledgerSpan(today)?.first ?? today, today).filter((row) => row.display === payer && isMeant(row)),
  )
  const { aYear } = cadences.get(cadence.toLowerCase())!
  return { payer, date: date < today ? today : date, lastDate, lastAmount, aYear, steps }
})
