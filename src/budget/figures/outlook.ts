import { addMonths, dayOfMonth, daysBetween, daysInMonth, monthOf, monthStart } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundToUnit } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { firstEstimate } from './first-estimate.ts'
import { expectedBills, type RunningBill, runningBills, type UpcomingBill } from './forecast-bills.ts'
import { flowRows, type Rows } from './ledger-rows.ts'
import { monthlyIncome } from './monthly-income.ts'
import { chargeKeyOf, median, type RecurringCharge } from './recurring.ts'
import { monthSpend, spendByGroup } from './spending.ts'
import { ledgerSpan, wholeMonths } from './whole-months.ts'

/** What some days are likely to cost: the bills that are known, and everything else. Not rounded. */
export type Expected = { bills: number; flex: number }

/** What the last half-year says of the months to come. */
export type Outlook = {
  bills: RunningBill[]
  /** When they come through the third month from now, soonest first. */
  upcoming: UpcomingBill[]
  /** Of the days that are left of this month. */
  rest: Expected
  coming(month: string): Expected
  /** Whether there are too few months to know the bills and what is typical. */
  isFirstEstimate: boolean
  /** How many days the ledger covers, where that is the reason; else null. */
  daysSoFar: number | null
  /** The income of each whole month that had some. */
  incomes: number[]
  wholeMonths: number
}

const readMonths = 6
/** A bill is known by its third charge. */
const monthsToKnowBills = 3

/** The outlook from today on. The pace of the month goes by it as well as the forecast. */
export const outlook = keptForLedger((): Outlook => {
  const today = todayIso()
  const month = monthOf(today)
  const firstMonth = addMonths(month, -readMonths)
  const rows = flowRows(monthStart(firstMonth), today)
  const expenses = rows.filter(({ type }) => type === 'expense')
  // A refund is no charge: the next bill does not come at its price.
  const charges = expenses.filter(({ amount }) => amount < 0)
  const bills = runningBills(charges, today)
  const { dates, dueIn } = expectedBills(bills, charges, today, addMonths(month, 3))

  const whole = wholeMonths(firstMonth, month)
  const incomes = monthlyIncome(rows)
  const known = {
    bills,
    upcoming: dates,
    incomes: whole.map((each) => incomes.get(each) ?? 0).filter((income) => income > 0),
    wholeMonths: whole.length,
  }
  const daysLeft = daysInMonth(month) - dayOfMonth(today)
  if (whole.length >= monthsToKnowBills) {
    const flex = typicalFlexibleSpend(expenses, bills, whole.slice(-3))
    return {
      ...known,
      rest: { bills: dueIn(month), flex: (flex * daysLeft) / daysInMonth(month) },
      coming: (each) => ({ bills: dueIn(each), flex }),
      isFirstEstimate: false,
      daysSoFar: null,
    }
  }

  const { first, last } = ledgerSpan(today) ?? { first: today, last: today }
  const isNew = first >= monthStart(firstMonth)
  const days = Math.max(1, daysBetween(isNew ? first : monthStart(firstMonth), last) + 1)
  const estimate = firstEstimate(expenses, whole, days)
  const withBills = (bills: number, total: number) => ({ bills, flex: Math.max(0, total - bills) })
  return {
    ...known,
    rest: withBills(dueIn(month), estimate.stillToCome(monthSpend(month).totalSpent, today)),
    coming: (each) => withBills(dueIn(each), estimate.typicalMonth),
    isFirstEstimate: true,
    daysSoFar: isNew && expenses.length > 0 ? days : null,
  }
})

/** What the running month is likely to have spent at its end. */
export function projectedSpend(): number {
  const { bills, flex } = outlook().rest
  return roundToUnit(monthSpend(monthOf(todayIso())).totalSpent + bills + flex)
}

/** What a typical one of the months takes beside the bills. */
function typicalFlexibleSpend(
  expenses: Rows,
  bills: readonly RecurringCharge[],
  months: readonly string[],
): number {
  const billKeys = new Set(bills.map(({ key }) => key))
  const flexible = expenses.filter((row) => !billKeys.has(chargeKeyOf(row)))
  const spend = spendByGroup(flexible, ({ date }) => monthOf(date))
  return median(months.map((month) => spend.get(month) ?? 0))
}
