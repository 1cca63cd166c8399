import { addDays, daysInMonth, monthOf, monthStart } from '../../bridge/days.ts'
import { roundMoney } from '../money/money-format.ts'
import { displayMerchant } from '../names/display-name.ts'
import type { Rows } from './ledger-rows.ts'
import { type Cadence, chargeKeyOf, type RecurringCharge } from './recurring.ts'
import { sum } from './spending.ts'

export type UpcomingBill = { date: string; merchant: string; amount: number; cadence: Cadence }

export type ForecastBill = {
  key: string
  merchant: string
  cadence: Cadence
  periodDays: number
  chargeAmount: number
  monthlyAmount: number
  occurrences: number
  firstDate: string
  lastDate: string
  categoryName: null
}

export type ExpectedBills = {
  /** Soonest first. */
  dates: UpcomingBill[]
  /** What is still due in a month, not rounded. */
  dueIn(month: string): number
}

/** When bills come next, from today on through `lastMonth`. `charges` are the rows they were found in. */
export function expectedBills(
  bills: readonly RecurringCharge[],
  charges: Rows,
  today: string,
  lastMonth: string,
): ExpectedBills {
  const thisMonth = monthOf(today)
  const chargesThisMonth = charges.filter(({ date }) => monthOf(date) === thisMonth)
  const expected = bills.map((bill) => ({
    bill,
    dates: datesOf(bill, today, billMonthEnd(lastMonth)),
    made: timesMade(bill, chargesThisMonth),
  }))
  const dates = expected.flatMap(({ bill, dates }) => {
    const { cadence, chargeAmount } = bill
    return dates.map((date) => ({
      date,
      merchant: billName(bill),
      amount: roundMoney(chargeAmount),
      cadence,
    }))
  })
  return {
    dates: dates.sort((one, other) => (one.date < other.date ? -1 : Number(one.date > other.date))),
    dueIn: (month) =>
      sum(
        expected.map(({ bill, dates, made }) => {
          return bill.chargeAmount * timesDue(bill, dates, month, month === thisMonth ? made : 0)
        }),
      ),
  }
}

/** A bill as it is listed. */
export function knownBill(bill: RecurringCharge): ForecastBill {
  const { key, cadence, periodDays, occurrences, firstDate, lastDate } = bill
  return {
    key,
    merchant: billName(bill),
    cadence,
    periodDays,
    chargeAmount: roundMoney(bill.chargeAmount),
    monthlyAmount: roundMoney(bill.monthlyAmount),
    occurrences,
    firstDate,
    lastDate,
    categoryName: null,
  }
}

function billName({ merchant }: RecurringCharge): string {
  return displayMerchant(merchant) || merchant
}

function datesOf({ lastDate, periodDays }: RecurringCharge, today: string, end: string): string[] {
  const dates: string[] = []
  for (let date = addDays(lastDate, periodDays); date <= end; date = addDays(date, periodDays)) {
    if (date >= today) dates.push(date)
  }
  return dates
}

/** How often a bill comes in every month, however long it is. */
const timesAMonth: Partial<Record<Cadence, number>> = { Monthly: 1, Semimonthly: 2 }

/**
 * How many of a bill's dates are a month's, where it was `made` so often already. Months are stepped through as 30 days:
 * the rent of January 1st is dated again on the 31st, and then on March 2nd. It is due once in each of the three months.
 */
function timesDue(
  { cadence }: RecurringCharge,
  dates: readonly string[],
  month: string,
  made: number,
): number {
  const most = timesAMonth[cadence]
  if (most === undefined) return dates.filter((date) => monthOf(date) === month).length
  const due = dates.filter((date) => date >= monthStart(month) && date <= billMonthEnd(month)).length
  return Math.max(0, Math.min(due, most - made))
}

/** February reaches into March here, or a step of 30 days could pass over it. */
function billMonthEnd(month: string): string {
  return addDays(monthStart(month), Math.max(30, daysInMonth(month)) - 1)
}

/** How often a bill is among charges. One merchant can have several bills, which their prices tell apart. */
function timesMade(bill: RecurringCharge, charges: Rows): number {
  const ofBill = charges.filter((row) => {
    const difference = Math.abs(Math.abs(row.amount) - bill.chargeAmount)
    return (
      chargeKeyOf(row) === bill.key && (row.date === bill.lastDate || difference <= bill.chargeAmount / 4)
    )
  })
  return ofBill.length
}
