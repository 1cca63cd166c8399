import { addDays, addMonths, dayOfMonth, daysInMonth, monthOf, monthStart } from '../../bridge/days.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { formatAmountRounded } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { expectedBills, type ForecastBill, knownBill, type UpcomingBill } from './forecast-bills.ts'
import { forecastTextsFor } from './forecast-texts.ts'
import { flowRows, type Rows } from './ledger-rows.ts'
import { monthlyIncome } from './monthly-income.ts'
import { activeCharges, chargeKeyOf, detectRecurring, median } from './recurring.ts'
import { mean } from './score-scale.ts'
import { spendByGroup, spendTotal, sum } from './spending.ts'

export type Forecast = {
  /** A sentence on how the figures come about. */
  method: string
  /** Three recorded months, the current one and three to come. */
  months: ForecastMonth[]
  /** The bills of the coming five weeks, soonest first. */
  upcoming: UpcomingBill[]
  recurring: ForecastBill[]
  /** The plan of the current month in whole units, null when there is none. */
  budgetTotal: number | null
  /** The income of a typical month, and what its bills and everything else take, in whole units. */
  avgIncome: number
  billsMonthly: number
  flexMonthly: number
  action: ForecastAction | null
  /** How many of the months read had income, and how many had spending. */
  incomeMonths: number
  spendMonths: number
  surplus: Surplus
}

/** What a month has cost, or will. Every amount is in whole units. */
export type ForecastMonth = { key: string; label: string; total: number } & (
  | { kind: 'actual'; bills: null; flex: null }
  | { kind: 'current'; actualToDate: number; projectedRemainder: number; bills: number; flex: number }
  | { kind: 'forecast'; bills: number; flex: number }
)

/** One line of advice: "neg" and "amber" say that too much goes out, "pos" that there is room. */
export type ForecastAction = { tone: 'neg' | 'pos' | 'amber'; text: string }

export type Surplus = {
  monthlySurplus: number
  avgIncome: number
  forecastAvgSpend: number
  /** The part of the income that is left, from -1 to 1. */
  savingsRate: number
  /** Whether there are months enough to say so. */
  meaningful: boolean
}

export type ForecastQuestion = {
  today?: string
  /** The plan of a month with what was carried in, or null. */
  budgetTotalFor(month: string): number | null
}

const upcomingDays = 35

/**
 * How this month and the next three are likely to end: what is spent already, the bills that are still to come, and for
 * everything else what it takes in a typical month.
 */
export function forecastMonths(question: ForecastQuestion): Forecast {
  const { today = todayIso(), budgetTotalFor } = question
  const month = monthOf(today)
  const rows = flowRows(monthStart(addMonths(month, -6)), today)
  const expenses = rows.filter(({ type }) => type === 'expense')
  const bills = activeCharges(detectRecurring(expenses), today)
  const expected = expectedBills(bills, expenses, today, addMonths(month, 3))
  const flex = typicalFlexibleSpend(expenses, new Set(bills.map(({ key }) => key)), month)
  const spendOfMonths = monthlySpend(expenses)
  const months = monthsAround(today, (key) => spendOfMonths.get(key) ?? 0, expected.dueIn, flex)
  const comingTotals = months.filter(({ kind }) => kind === 'forecast').map(({ total }) => total)

  const incomes = [...monthlyIncome(rows).values()].filter((income) => income > 0)
  const avgIncome = median(incomes)
  const spendMonths = [...spendOfMonths.values()].filter((spend) => spend > 0).length
  // The months to come go by these: with fewer than two of them they seem to cost next to nothing.
  const recorded = months.filter(({ kind, total }) => kind === 'actual' && total > 0)
  const surplus = forecastSurplus(avgIncome, comingTotals, incomes.length, recorded.length)
  const budgetTotal = wholeUnits(budgetTotalFor(month) ?? 0)
  return {
    method: forecastTextsFor().method(bills.length),
    months,
    upcoming: expected.dates.filter(({ date }) => date <= addDays(today, upcomingDays)),
    recurring: bills.map(knownBill),
    budgetTotal: budgetTotal > 0 ? budgetTotal : null,
    avgIncome: wholeUnits(avgIncome),
    billsMonthly: wholeUnits(sum(bills.map(({ monthlyAmount }) => monthlyAmount))),
    flexMonthly: wholeUnits(flex),
    action:
      budgetTotal > 0
        ? againstPlan(months.find(({ kind }) => kind === 'current')!.total - budgetTotal, daysLeft(today))
        : againstIncome(mean(comingTotals), avgIncome, surplus.meaningful),
    incomeMonths: incomes.length,
    spendMonths,
    surplus,
  }
}

/** What is left of a typical income after the months to come. */
export function forecastSurplus(
  avgIncome: number,
  comingTotals: readonly number[],
  incomeMonths: number,
  spendMonths: number,
): Surplus {
  const avgSpend = mean(comingTotals)
  const monthlySurplus = wholeUnits(avgIncome - avgSpend)
  const rate = avgIncome > 0 ? Math.min(1, Math.max(-1, monthlySurplus / avgIncome)) : 0
  return {
    monthlySurplus,
    avgIncome: wholeUnits(avgIncome),
    forecastAvgSpend: wholeUnits(avgSpend),
    savingsRate: Math.round(rate * 1000) / 1000 + 0,
    meaningful: incomeMonths >= 2 && spendMonths >= 2,
  }
}

/** What a typical month takes beside the bills, by the three months before this one. */
function typicalFlexibleSpend(expenses: Rows, billKeys: ReadonlySet<string>, month: string): number {
  const flexible = expenses.filter((row) => !billKeys.has(chargeKeyOf(row)))
  const spend = spendByGroup(flexible, ({ date }) => monthOf(date))
  return median([1, 2, 3].map((back) => spend.get(addMonths(month, -back)) ?? 0))
}

/** Refunds are netted within each category, as everywhere that a month's spending is shown. */
function monthlySpend(expenses: Rows): Map<string, number> {
  const rowsOfMonths = Map.groupBy(expenses, ({ date }) => monthOf(date))
  return new Map([...rowsOfMonths].map(([month, rows]) => [month, spendTotal(rows)]))
}

/** Each figure is rounded by itself, so that a total can differ by one from the sum of the parts beside it. */
function monthsAround(
  today: string,
  spentIn: (month: string) => number,
  dueIn: (month: string) => number,
  flex: number,
): ForecastMonth[] {
  const month = monthOf(today)
  const spent = spentIn(month)
  const due = dueIn(month)
  const rest = (flex * daysLeft(today)) / daysInMonth(month)
  return [
    ...[-3, -2, -1].map((back): ForecastMonth => {
      const key = addMonths(month, back)
      return { ...monthTotal(key, spentIn(key)), kind: 'actual', bills: null, flex: null }
    }),
    {
      ...monthTotal(month, spent + due + rest),
      kind: 'current',
      actualToDate: wholeUnits(spent),
      projectedRemainder: wholeUnits(due + rest),
      bills: wholeUnits(due),
      flex: wholeUnits(rest),
    },
    ...[1, 2, 3].map((ahead): ForecastMonth => {
      const key = addMonths(month, ahead)
      const bills = dueIn(key)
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
function againstIncome(spend: number, income: number, isTold: boolean): ForecastAction | null {
  if (income <= 0) return null
  const texts = forecastTextsFor()
  const difference = formatAmountRounded(spend - income)
  if (spend > income) return { tone: 'amber', text: texts.aboveIncome(difference) }
  return isTold ? { tone: 'pos', text: texts.belowIncome(difference) } : null
}

/** Adding 0 turns -0 into 0. */
function wholeUnits(amount: number): number {
  return Math.round(amount) + 0
}
