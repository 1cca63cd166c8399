import { monthStart } from '../bridge/days.ts'
import { type Forecast, forecastMonths } from '../budget/figures/forecast.ts'
import { budgetMonth } from '../budget/figures/month-plan.ts'
import { type MonthlyRepeat, monthlyRepeats } from '../budget/figures/monthly-repeats.ts'
import { sum } from '../budget/figures/spending.ts'
import {
  type CashFlowMonth,
  type CategoryTrend,
  cashFlowSeries,
  categoryTrend,
  type DailyCurve,
  dailySpendCurve,
  type TopMerchant,
  topMerchants,
} from '../budget/figures/spending-series.ts'
import { countInternalRows } from '../budget/ledger/row-operations.ts'
import { currentMonth, monthEndOrToday } from '../budget/money/today.ts'
import { type LeftOutEntry, leftOutCurrenciesEntry } from './fragments.ts'
import { type MoneyFlowGraph, moneyFlowGraph } from './money-flow.ts'

/** What the Analysis screen shows of a month and those before it. */
export type MonthAnalysis = {
  month: string
  /** The months up to this one, oldest first. */
  cashflow: CashFlowMonth[]
  history: CategoryTrend
  /** The month's spending by the end of each day, beside the month before. */
  comparison: DailyCurve
  /** Always built around today's month. */
  projection: Forecast
  merchants: TopMerchant[]
  /** The part of the income that was kept, in percent; null without a finished month that had income. */
  savingsRate: { rate: number | null; completedMonths: number }
  flow: MoneyFlowGraph
  /** Charges that came about a month apart, and may become known bills. */
  candidates: MonthlyRepeat[]
  /** How many rows are transfers between the person's own accounts. */
  internal: number
  /** What is left out because it is in another currency. Missing when there is nothing. */
  leftOut?: LeftOutEntry[]
}

const merchantCount = 10

/** Reads a month and those before it, `count` in all and 24 at most. */
export function monthAnalysis(month: string, count = 6): MonthAnalysis {
  const cashflow = cashFlowSeries(count, month)
  const firstMonth = cashflow[0].month
  return {
    month,
    cashflow,
    history: categoryTrend(firstMonth, month),
    comparison: dailySpendCurve(month),
    projection: forecastMonths({
      budgetTotalFor(asked) {
        const { totals } = budgetMonth(asked)
        return totals.planned + totals.rollover
      },
    }),
    merchants: topMerchants(month, merchantCount),
    savingsRate: averageSavingsRate(cashflow),
    flow: moneyFlowGraph(month),
    candidates: monthlyRepeats(),
    internal: countInternalRows(),
    ...leftOutCurrenciesEntry(monthStart(firstMonth), monthEndOrToday(month)),
  }
}

/** The current month is left out: its income may have come, and most of its spending not. */
function averageSavingsRate(cashflow: readonly CashFlowMonth[]): MonthAnalysis['savingsRate'] {
  const completed = cashflow.filter(({ month, income }) => month < currentMonth() && income > 0)
  const rates = completed.map(({ income, expenses }) => (income - expenses) / income)
  const rate = rates.length > 0 ? Math.round((sum(rates) / rates.length) * 1000) / 10 + 0 : null
  return { rate, completedMonths: rates.length }
}
