import { addDays, addMonths, dayOfMonth, daysInMonth, monthOf } from '../../bridge/days.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { formatAmountRounded } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { mean } from './averages.ts'
import { type ForecastBill, knownBill, type UpcomingBill } from './forecast-bills.ts'
import { forecastTextsFor } from './forecast-texts.ts'
import { outlook, projectedSpend } from './outlook.ts'
import { monthSpend, sum } from './spending.ts'

export type Forecast = {
  /** A sentence on how the figures come about. */
  method: string
  /** Whether there are too few months to know what is typical. */
  isFirstEstimate: boolean
  /** Three recorded months, the current one and three to come. */
  months: ForecastMonth[]
  /** The middle one of those to come: a bill that comes once a year makes its month dear. */
  typicalMonth: ComingMonth
  /** The bills of the coming five weeks, soonest first. */
  upcoming: UpcomingBill[]
  recurring: ForecastBill[]
  /** The plan of the current month in whole units, null when there is none. */
  budgetTotal: number | null
  /** The income of a typical month, and what its bills and everything else take, in whole units. */
  avgIncome: number
  billsMonthly: number
  action: ForecastAction | null
  surplus: Surplus
}

/** What a month has cost, or will. Every amount is in whole units. */
export type ForecastMonth = { key: string; label: string; total: number } & (
  | { kind: 'actual'; bills: null; flex: null }
  | { kind: 'current'; actualToDate: number; bills: number; flex: number }
  | { kind: 'forecast'; bills: number; flex: number }
)

type ComingMonth = Extract<ForecastMonth, { kind: 'forecast' }>

/** One line of advice: "neg" and "amber" say that too much goes out, "pos" that there is room. */
type ForecastAction = { tone: 'neg' | 'pos' | 'amber'; text: string }

type Surplus = {
  monthlySurplus: number
  avgIncome: number
  forecastAvgSpend: number
  /** What the loans take: it is no spending, and not left either. */
  loans: number
  /** The part of the income that is left, from -1 to 1. */
  savingsRate: number
  /** Whether there are months enough to say so. */
  meaningful: boolean
}

const upcomingDays = 35

/**
 * How this month and the next three are likely to end: what is spent already, the bills that are still to come, and for
 * everything else what it takes in a typical month. `plan` is that of the whole month, 0 without one.
 */
export function forecastMonths(plan: number): Forecast {
  const today = todayIso()
  const month = monthOf(today)
  const { bills, loans, upcoming, income, incomeMonths, wholeMonths, isFirstEstimate, daysSoFar } = outlook()
  const months = monthsAround(month)
  const comingMonths = months.filter((each) => each.kind === 'forecast')
  const comingTotals = comingMonths.map(({ total }) => total)
  const surplus = forecastSurplus(income, comingTotals, incomeMonths, wholeMonths, loans)
  const budgetTotal = wholeUnits(plan)
  return {
    method: forecastTextsFor().method(bills.length, daysSoFar),
    isFirstEstimate,
    months,
    typicalMonth: comingMonths.toSorted((one, other) => one.total - other.total)[1],
    upcoming: upcoming.filter(({ date }) => date <= addDays(today, upcomingDays)),
    recurring: bills.map(knownBill),
    budgetTotal: budgetTotal > 0 ? budgetTotal : null,
    avgIncome: wholeUnits(income),
    billsMonthly: wholeUnits(sum(bills.map(({ monthlyAmount }) => monthlyAmount))),
    action:
      budgetTotal > 0
        ? againstPlan(months.find(({ kind }) => kind === 'current')!.total - budgetTotal, daysLeft(today))
        : againstIncome(mean(comingTotals) + loans, income, surplus.meaningful),
    surplus,
  }
}

/** What is left of a typical income after the months to come. */
export function forecastSurplus(
  avgIncome: number,
  comingTotals: readonly number[],
  incomeMonths: number,
  spendMonths: number,
  loans = 0,
): Surplus {
  const avgSpend = mean(comingTotals)
  const monthlySurplus = wholeUnits(avgIncome - avgSpend - loans)
  const rate = avgIncome > 0 ? Math.min(1, Math.max(-1, monthlySurplus / avgIncome)) : 0
  return {
    monthlySurplus,
    avgIncome: wholeUnits(avgIncome),
    forecastAvgSpend: wholeUnits(avgSpend),
    loans: wholeUnits(loans),
    savingsRate: Math.round(rate * 1000) / 1000 + 0,
    meaningful: incomeMonths >= 2 && spendMonths >= 2,
  }
}

/** Each figure is rounded by itself, so that a total can differ by one from the sum of the parts beside it. */
function monthsAround(month: string): ForecastMonth[] {
  const { rest, coming } = outlook()
  const { totalSpent } = monthSpend(month)
  return [
    ...[-3, -2, -1].map((back): ForecastMonth => {
      const key = addMonths(month, back)
      return { ...monthTotal(key, monthSpend(key).totalSpent), kind: 'actual', bills: null, flex: null }
    }),
    {
      ...monthTotal(month, projectedSpend()),
      kind: 'current',
      actualToDate: wholeUnits(totalSpent),
      bills: wholeUnits(rest.bills),
      flex: wholeUnits(rest.flex),
    },
    ...[1, 2, 3].map((ahead): ForecastMonth => {
      const key = addMonths(month, ahead)
      const { bills, flex } = coming(key)
      return {
        ...monthTotal(key, bills + flex),
        kind: 'forecast',
        bills: wholeUnits(bills),
        flex: wholeUnits(flex),
      }
    }),
  ]
}

function monthTotal(key: string, total: number) {
  return { key, label: formatMonthLabel(key, { short: true, withYear: false }), total: wholeUnits(total) }
}

function daysLeft(today: string): number {
  return daysInMonth(monthOf(today)) - dayOfMonth(today)
}

function againstPlan(gap: number, days: number): ForecastAction {
  const texts = forecastTextsFor()
  if (gap <= 0) return { tone: 'pos', text: texts.underPlan(formatAmountRounded(gap)) }
  const perDay = Math.ceil(gap / Math.max(1, days))
  return { tone: 'neg', text: texts.overPlan(formatAmountRounded(gap), formatAmountRounded(perDay)) }
}

/** Headroom is only promised after months enough to tell. */
function againstIncome(out: number, income: number, isTold: boolean): ForecastAction | null {
  if (income <= 0) return null
  const texts = forecastTextsFor()
  const difference = formatAmountRounded(out - income)
  if (out > income) return { tone: 'amber', text: texts.aboveIncome(difference) }
  return isTold ? { tone: 'pos', text: texts.belowIncome(difference) } : null
}

/** Adding 0 turns -0 into 0. */
function wholeUnits(amount: number): number {
  return Math.round(amount) + 0
}
