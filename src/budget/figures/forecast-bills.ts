import { addDays, addMonths, monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import { roundMoney } from '../money/money-format.ts'
import { displayMerchant } from '../names/display-name.ts'
import { type Cadence, datesAhead, lateDays } from './cadences.ts'
import { type LedgerRow, newestDays } from './ledger-rows.ts'
import { chargeKeyOf, type RecurringCharge } from './recurring.ts'
import { isSpending, sum } from './spending.ts'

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

/** Whether a row is one of the bills, or money back on one. What their merchants sell beside them is none. */
export function billTest(bills: readonly RecurringCharge[]): (row: LedgerRow) => boolean {
  const charges = new Set(bills.flatMap(({ rows }) => rows))
  const keys = new Set(bills.map(({ key }) => key))
  return (row) => charges.has(row) || (row.amount > 0 && keys.has(chargeKeyOf(row)))
}

type ExpectedBills = {
  /** Soonest first. */
  dates: UpcomingBill[]
  /** What a month is still to spend on them, not rounded. */
  dueIn(month: string): number
}

/** When bills come next, from today on through `lastMonth`. */
export function expectedBills(
  bills: readonly RecurringCharge[],
  today: string,
  lastMonth: string,
): ExpectedBills {
  const newest = newestDays(monthStart(addMonths(monthOf(today), -1)), today)
  const expected = bills.map((bill) => {
    const latest = bill.rows.at(-1)!
    // Only an account that has gone on without a bill shows that it does not come.
    const from = addDays(newest.get(latest.account) ?? bill.lastDate, -lateDays)
    const dates = datesAhead(bill, from, monthEnd(lastMonth))
    return { bill, latest, dates: dates.map((date) => (isLate(date, today) ? today : date)) }
  })
  const dates = expected.flatMap(({ bill, dates }) => {
    return dates
      .filter((date) => date >= today)
      .map((date) => {
        return {
          date,
          merchant: billName(bill),
          amount: roundMoney(bill.chargeAmount),
          cadence: bill.cadence,
        }
      })
  })
  return {
    dates: dates.sort((one, other) => (one.date < other.date ? -1 : Number(one.date > other.date))),
    dueIn: (month) =>
      sum(
        expected.map(({ bill, latest, dates }) => {
          const times = dates.filter((date) => monthOf(date) === month).length
          // The payments of a loan are bills, and no spending.
          return isSpending(latest) ? bill.chargeAmount * times : 0
        }),
      ),
  }
}

/** What was due a few days ago may still come today. */
function isLate(date: string, today: string): boolean {
  return addDays(today, -lateDays) <= date && date < today
}

/** A bill as it is listed. */
export function knownBill(bill: RecurringCharge): ForecastBill {
  const { key, cadence, periodDays, rows, lastDate } = bill
  return {
    key,
    merchant: billName(bill),
    cadence,
    periodDays,
    chargeAmount: roundMoney(bill.chargeAmount),
    monthlyAmount: roundMoney(bill.monthlyAmount),
    occurrences: rows.length,
    firstDate: rows[0].date,
    lastDate,
    categoryName: null,
  }
}

/** What a bill is called where it is listed. */
function billName({ merchant }: RecurringCharge): string {
  return displayMerchant(merchant) || merchant
}
