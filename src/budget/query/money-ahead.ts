import { addDays, daysBetween, daysInMonth, monthEnd, monthOf } from '../../bridge/days.ts'
import { cadences, lateDays, nextAfter } from '../figures/cadences.ts'
import { chargeDates, nextAmount, type PriceStep, pricedCharges } from '../figures/charge-prices.ts'
import { flowRows, type LedgerRow } from '../figures/ledger-rows.ts'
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
  // The rest can begin before today, and that money is gone.
  const flexUntil = (day: string) => (rest.days > 0 ? (rest.flex * daysBetween(today, day)) / rest.days : 0)
  if (until <= end) return flexUntil(until)
  const next = monthOf(until)
  return flexUntil(end) + (coming(next).flex * daysBetween(end, until)) / daysInMonth(next)
}

/** The money that comes in next, where it comes on a schedule. */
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

/** The next salary, or what comes next from a payer. */
export const nextPay = keptForLedger((today: string, from?: string): NextPay | null => {
  const isMeant = (row: LedgerRow) =>
    from === undefined ? isSalary(row) : row.display === from && row.type === 'income'
  const paid = flowRows(addDays(today, -daysOfPay), today).filter(isMeant)
  const [largest] = activeCharges(detectRecurring(paid), today)
  if (!largest) return null
  const { lastDate, lastAmount, cadence } = largest
  const merchant = from ?? largest.merchant
  let date = nextAfter(lastDate, largest)
  while (date < addDays(today, -lateDays)) date = nextAfter(date, largest)
  const steps = stepsOf(merchant, isMeant, today)
  const { aYear } = cadences.get(cadence.toLowerCase())!
  return { payer: merchant, date: date < today ? today : date, lastDate, lastAmount, aYear, steps }
})

function stepsOf(payer: string, isMeant: (row: LedgerRow) => boolean, today: string): PriceStep[] {
  const steps: PriceStep[] = []
  for (const row of flowRows(ledgerSpan(today)?.first ?? today, today)) {
    if (row.display !== payer || !isMeant(row) || steps.at(-1)?.price === row.amount) continue
    steps.push({ price: row.amount, since: row.date })
  }
  return steps
}
