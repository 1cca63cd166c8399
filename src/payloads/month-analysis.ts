import { addMonths, monthEnd, monthStart } from '../bridge/days.ts'
import { type Forecast, forecastMonths } from '../budget/figures/forecast.ts'
import { flowRows, rowsBetween } from '../budget/figures/ledger-rows.ts'
import { budgetMonth } from '../budget/figures/month-plan.ts'
import { regularIncome, shareKept } from '../budget/figures/monthly-income.ts'
import { type MonthlyRepeat, monthlyRepeats } from '../budget/figures/monthly-repeats.ts'
import { flowsOf, sum } from '../budget/figures/spending.ts'
import {
  type CashFlowMonth,
  cashFlowSeries,
  type DailyCurve,
  dailySpendCurve,
  type SpendingTrend,
  spendingTrend,
} from '../budget/figures/spending-series.ts'
import { averagedMonths } from '../budget/figures/whole-months.ts'
import { roundToUnit } from '../budget/money/money-format.ts'
import { currentMonth, lastDayBeside, monthEndOrToday } from '../budget/money/today.ts'
import { type LeftOutEntry, leftOutCurrenciesEntry } from './fragments.ts'
import { type MoneyFlowGraph, moneyFlowGraph } from './money-flow.ts'

/** What the Analysis screen shows of a month and those before it. */
export type MonthAnalysis = {
  month: string
  /** The months up to this one, oldest first. */
  cashflow: CashFlowMonth[]
  /** What all these months come to. */
  cashflowTotal: Pick<CashFlowMonth, 'income' | 'expenses' | 'refundCredit' | 'net'>
  history: SpendingTrend
  /** The month's spending by the end of each day, beside the month before. */
  comparison: DailyCurve
  /** The money out of the month before; while the month runs, by the same day. */
  outBefore: number
  /** Always built around today's month. */
  projection: Forecast
  expected: ExpectedSpend
  /** The part of the income that comes every month that was kept, in percent; null without a finished month that had some. */
  savingsRate: { rate: number | null; completedMonths: number }
  flow: MoneyFlowGraph
  /** Charges that came about a month apart, and may become known bills. */
  candidates: MonthlyRepeat[]
  /** How many rows of the month are moves between the person's own accounts. */
  internal: number
  /** What is left out because it is in another currency. Missing when there is nothing. */
  leftOut?: LeftOutEntry[]
}

/** What the month is expected to cost, and by how much that misses its plan. */
export type ExpectedSpend = { spend: number; gap: number; isOver: boolean }

/** Reads a month and those before it, `count` in all and 24 at most. */
export function monthAnalysis(month: string, count = 6): MonthAnalysis {
  const cashflow = cashFlowSeries(count, month)
  const firstMonth = cashflow[0].month
  const { plan, isPartial } = budgetMonth(currentMonth()).totals
  const projection = forecastMonths(isPartial ? 0 : plan)
  return {
    month,
    cashflow,
    cashflowTotal: totalOf(cashflow),
    history: spendingTrend(firstMonth, month),
    comparison: dailySpendCurve(month),
    outBefore: moneyOutBefore(month),
    projection,
    expected: expectedSpend(month, projection),
    savingsRate: averageSavingsRate(month, cashflow),
    flow: moneyFlowGraph(month),
    candidates: monthlyRepeats(),
    internal: rowsBetween(monthStart(month), monthEnd(month)).filter((row) => row.is_internal === 1).length,
    ...leftOutCurrenciesEntry(monthStart(firstMonth), monthEndOrToday(month)),
  }
}

function totalOf(cashflow: readonly CashFlowMonth[]): MonthAnalysis['cashflowTotal'] {
  const total = (field: 'income' | 'expenses' | 'refundCredit') =>
    roundToUnit(sum(cashflow.map((month) => month[field])))
  const [income, expenses, refundCredit] = [total('income'), total('expenses'), total('refundCredit')]
  return { income, expenses, refundCredit, net: roundToUnit(income + refundCredit - expenses) }
}

function moneyOutBefore(month: string): number {
  const before = addMonths(month, -1)
  return flowsOf(flowRows(monthStart(before), lastDayBeside(month, before))).expenses
}

/**
 * What a month is expected to cost. The forecast is built around today, so only the current month and those after it
 * have an estimate there; any other month is taken at what it has cost.
 */
export function expectedSpend(month: string, { months }: Pick<Forecast, 'months'>): ExpectedSpend {
  const { spent, plan } = budgetMonth(month).totals
  const estimate = months.find(({ key, kind }) => key === month && kind !== 'actual')
  const spend = estimate?.total ?? spent
  const gap = roundToUnit(spend - plan)
  return { spend, gap: Math.abs(gap), isOver: gap > 0 }
}

/** The current month is left out: its income may have come, and most of its spending not. */
function averageSavingsRate(shown: string, cashflow: readonly CashFlowMonth[]): MonthAnalysis['savingsRate'] {
  const lastFinished = addMonths(currentMonth(), -1)
  const averaged = averagedMonths(cashflow[0].month, shown < lastFinished ? shown : lastFinished)
  const completed = cashflow.filter(({ month }) => averaged.includes(month))
  const rows = flowRows(monthStart(cashflow[0].month), monthEnd(shown))
  const incomes = regularIncome(
    rows,
    completed.map(({ month }) => month),
  )
  const kept = shareKept(
    completed.map(({ expenses, refundCredit }, at) => {
      return { income: incomes[at], outflow: expenses - refundCredit }
    }),
  )
  return {
    rate: kept === null ? null : Math.round(kept * 1000) / 10 + 0,
    completedMonths: incomes.filter((income) => income > 0).length,
  }
}
