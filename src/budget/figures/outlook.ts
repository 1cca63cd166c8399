import { addMonths, daysBetween, daysInMonth, monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundToUnit } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { mean, median } from './averages.ts'
import { runningCharges } from './briefing-streams.ts'
import { firstEstimate } from './first-estimate.ts'
import { billTest, expectedBills, type UpcomingBill } from './forecast-bills.ts'
import { flowRows, type Rows } from './ledger-rows.ts'
import { regularIncome, usualIncome } from './monthly-income.ts'
import type { RecurringCharge } from './recurring.ts'
import { isOutflow, isSpending, monthSpend, spendByGroup, sum } from './spending.ts'
import { knownSpan, knownUntil, wholeMonths } from './whole-months.ts'

/** What some days are likely to cost: the bills that are known, and everything else. Not rounded. */
type Expected = { bills: number; flex: number }

/** What the last half-year says of the months to come. */
type Outlook = {
  bills: readonly RecurringCharge[]
  /** What those of them take a month that pay off loans, and so are no spending. */
  loans: number
  /** When they come through the third month from now, soonest first. */
  upcoming: UpcomingBill[]
  /** Of the days of this month that the ledger does not hold yet, and how many these are. */
  rest: Expected & { days: number }
  coming(month: string): Expected
  /** Whether there are too few months to know the bills and what is typical. */
  isFirstEstimate: boolean
  /** How many days the ledger covers, where that is the reason; else null. */
  daysSoFar: number | null
  /** What comes in by now in a usual month, and in how many whole months something did. */
  income: number
  incomeMonths: number
  wholeMonths: number
}

const readMonths = 6
/** A bill is known by its third charge. */
const monthsToKnowBills = 3

/**
 * The outlook from today on. The pace of the month goes by it as well as the forecast. `withGuesses` also takes for a bill what
 * came only twice so far.
 */
export const outlook = keptForLedger((withGuesses = false): Outlook => {
  const today = todayIso()
  const month = monthOf(today)
  const firstMonth = addMonths(month, -readMonths)
  const rows = flowRows(monthStart(firstMonth), today)
  const expenses = rows.filter(({ type }) => type === 'expense')
  const known = knownUntil(today)
  const bills = runningCharges(today).filter(({ provisional }) => withGuesses || !provisional)
  const { dates, dueIn } = expectedBills(bills, today, addMonths(month, 3))

  const whole = wholeMonths(firstMonth, month)
  const found = {
    bills,
    loans: sum(
      bills
        .filter(({ rows }) => isOutflow(rows.at(-1)!) && !isSpending(rows.at(-1)!))
        .map(({ monthlyAmount }) => monthlyAmount),
    ),
    upcoming: dates,
    income: usualIncome(rows, whole, today),
    incomeMonths: regularIncome(rows, whole).filter((income) => income > 0).length,
    wholeMonths: whole.length,
  }
  const { first, last } = knownSpan(today) ?? { first: today, last: today }
  const days = Math.min(daysInMonth(month), daysBetween(known, monthEnd(month)))
  if (whole.length >= monthsToKnowBills) {
    const flex = typicalFlexibleSpend(expenses, bills, whole.slice(-3))
    return {
      ...found,
      rest: { bills: dueIn(month), flex: (flex * days) / daysInMonth(month), days },
      coming: (each) => ({ bills: dueIn(each), flex }),
      isFirstEstimate: false,
      daysSoFar: null,
    }
  }

  const isNew = first >= monthStart(firstMonth)
  const daysSoFar = Math.max(1, daysBetween(isNew ? first : monthStart(firstMonth), last) + 1)
  const estimate = firstEstimate(expenses, whole, daysSoFar)
  const withBills = (bills: number, total: number) => ({ bills, flex: Math.max(0, total - bills) })
  return {
    ...found,
    rest: {
      ...withBills(dueIn(month), estimate.stillToCome(monthSpend(month).totalSpent, month, days)),
      days,
    },
    coming: (each) => withBills(dueIn(each), estimate.typicalMonth),
    isFirstEstimate: true,
    daysSoFar: isNew && expenses.length > 0 ? daysSoFar : null,
  }
})

/** What the running month is likely to have spent at its end. */
export function projectedSpend(): number {
  const { bills, flex } = outlook().rest
  return roundToUnit(monthSpend(monthOf(todayIso())).totalSpent + bills + flex)
}

/** What a usual month brings by now, what it costs, and what is left of it once the loans are paid. */
export function usualMonth(): { income: number; spend: number; left: number } {
  const { coming, income, loans } = outlook()
  const totals = [1, 2, 3].map((ahead) => {
    const { bills, flex } = coming(addMonths(monthOf(todayIso()), ahead))
    return bills + flex
  })
  // One with a yearly bill is dear.
  return { income, spend: median(totals), left: income - mean(totals) - loans }
}

/** What a typical one of the months takes beside the bills. */
function typicalFlexibleSpend(
  expenses: Rows,
  bills: readonly RecurringCharge[],
  months: readonly string[],
): number {
  const isOfBills = billTest(bills)
  const flexible = expenses.filter((row) => !isOfBills(row))
  const spend = spendByGroup(flexible, ({ date }) => monthOf(date))
  return median(months.map((month) => spend.get(month) ?? 0))
}
