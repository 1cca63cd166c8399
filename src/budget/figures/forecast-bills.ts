import { addDays, addMonths, monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import { roundMoney } from '../money/money-format.ts'
import { displayMerchant } from '../names/display-name.ts'
import { type Cadence, comesEachMonth, lateDays, nextAfter } from './cadences.ts'
import { type LedgerRow, newestDays, type Rows } from './ledger-rows.ts'
import {
  activeCharges,
  atLastPrice,
  chargeKeyOf,
  detectRecurring,
  isNearPrice,
  type RecurringCharge,
} from './recurring.ts'
import { recurringStreams } from './recurring-streams.ts'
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

/** A bill that still runs, at the price at which it comes next. */
export type RunningBill = RecurringCharge & {
  latest: LedgerRow
  /** Whether its merchant charges nothing else. */
  isAll: boolean
}

/**
 * Finds the bills among charges that run on a day, the largest a month first, then those that come too seldom to show in
 * these.
 */
export function runningBills(charges: Rows, day: string): RunningBill[] {
  const byMerchant = Map.groupBy(charges, chargeKeyOf)
  const bills = activeCharges(detectRecurring(charges), day).map((bill) => {
    const ofMerchant = byMerchant.get(bill.key)!
    const latest = ofMerchant.find(({ date }) => date.startsWith(bill.lastDate))!
    return { ...atLastPrice(bill), latest, isAll: bill.occurrences === ofMerchant.length }
  })
  return [...bills, ...rareBills(new Set(bills.map(({ key }) => key)), day)]
}

/** Where a merchant charges other amounts too, two that lie a year apart were bought. */
function rareBills(known: ReadonlySet<string>, day: string): RunningBill[] {
  return recurringStreams(day)
    .filter(({ charge, isAll, hasEnded }) => {
      return isAll && !hasEnded && !comesEachMonth(charge) && !known.has(charge.key)
    })
    .map(({ charge, rows, isAll }) => ({ ...atLastPrice(charge), latest: rows.at(-1)!, isAll }))
}

/** Whether a row is one of the bills. A shop that also has a subscription sells the rest as one pleases. */
export function isOfBills(row: LedgerRow, bills: readonly RunningBill[]): boolean {
  const key = chargeKeyOf(row)
  return bills.some((bill) => bill.key === key && (bill.isAll || isNearPrice(row, bill.chargeAmount)))
}

type ExpectedBills = {
  /** Soonest first. */
  dates: UpcomingBill[]
  /** What a month is still to spend on them, not rounded. */
  dueIn(month: string): number
}

/**
 * When bills come next, from today on through `lastMonth`. One that is a little late may come today. `charges` are the rows
 * they were found in.
 */
export function expectedBills(
  bills: readonly RunningBill[],
  charges: Rows,
  today: string,
  lastMonth: string,
): ExpectedBills {
  const thisMonth = monthOf(today)
  const newest = newestDays(monthStart(addMonths(thisMonth, -1)), today)
  const chargesThisMonth = charges.filter(({ date }) => monthOf(date) === thisMonth)
  const billsMade = chargesThisMonth.map((charge) => billOf(charge, bills))
  const expected = bills.map((bill) => ({
    bill,
    // Only an account that has gone on without a bill shows that it does not come.
    dates: datesOf(
      bill,
      addDays(newest.get(bill.latest.account) ?? bill.lastDate, -lateDays),
      monthEnd(lastMonth),
    ),
    made: billsMade.filter((made) => made === bill).length,
  }))
  const dates = expected.flatMap(({ bill, dates }) => {
    const { cadence, chargeAmount } = bill
    return dates
      .filter((date) => date >= addDays(today, -lateDays))
      .map((date) => ({
        date: date < today ? today : date,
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
          const times = timesDue(bill, dates, month, month === thisMonth ? made : 0)
          // The payments of a loan are bills, and no spending.
          return isSpending(bill.latest) ? bill.chargeAmount * times : 0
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

/** What a bill is called where it is listed. */
function billName({ merchant }: RecurringCharge): string {
  return displayMerchant(merchant) || merchant
}

function datesOf(bill: RecurringCharge, from: string, end: string): string[] {
  const dates: string[] = []
  for (let date = nextAfter(bill.lastDate, bill); date <= end; date = nextAfter(date, bill)) {
    if (date >= from) dates.push(date)
  }
  return dates
}

/** How often a bill comes in every month, however long it is. */
const timesAMonth: Partial<Record<Cadence, number>> = { Monthly: 1, Semimonthly: 2 }

/** How many of a bill's dates are a month's, where it was `made` so often already. */
function timesDue(
  { cadence }: RecurringCharge,
  dates: readonly string[],
  month: string,
  made: number,
): number {
  const due = dates.filter((date) => monthOf(date) === month).length
  const most = timesAMonth[cadence]
  return most === undefined ? due : Math.max(0, Math.min(due, most - made))
}

/**
 * The bill that a charge is one of, or undefined. Of several bills of a merchant it is the one with the nearest price;
 * the merchant may also sell something else.
 */
function billOf(charge: LedgerRow, bills: readonly RecurringCharge[]): RecurringCharge | undefined {
  const key = chargeKeyOf(charge)
  const distance = (bill: RecurringCharge) => Math.abs(-charge.amount - bill.chargeAmount)
  const [nearest] = bills
    .filter((bill) => bill.key === key)
    .sort((one, other) => distance(one) - distance(other))
  if (!nearest) return undefined
  const isAtPrice = charge.date === nearest.lastDate || distance(nearest) <= nearest.chargeAmount / 4
  return isAtPrice ? nearest : undefined
}
