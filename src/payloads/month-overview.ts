import { monthStart } from '../bridge/days.ts'
import { type MonthInsights, monthInsights } from '../budget/figures/insights.ts'
import { flowRows } from '../budget/figures/ledger-rows.ts'
import { type BudgetMonth, budgetMonth } from '../budget/figures/month-plan.ts'
import { projectedSpend } from '../budget/figures/outlook.ts'
import {
  type LastMonthByNow,
  type MonthPace,
  monthPace,
  type PaceDots,
  paceDots,
  spendLastMonthByNow,
} from '../budget/figures/pace.ts'
import type { CarriedPlan } from '../budget/figures/plan-carry.ts'
import {
  type CountedAmount,
  flowsOf,
  futureDatedSpend,
  type PeriodFlows,
  pendingSpend,
  unpairedCardPayments,
} from '../budget/figures/spending.ts'
import { formatMonthLabel } from '../budget/money/day-labels.ts'
import { roundToUnit } from '../budget/money/money-format.ts'
import { currentMonth, monthEndOrToday, todayIso } from '../budget/money/today.ts'
import { type LeftOutEntry, leftOutCurrenciesEntry, pendingStaleEntry } from './fragments.ts'
import { type BudgetGroupLine, groupLines } from './group-lines.ts'
import { type MonthFigures, monthFigures, refundedPurchases } from './month-figures.ts'

/** Everything that the Spending screen shows of a month. */
export type MonthOverview = {
  month: string
  /** In English, "January 2026". */
  monthLabel: string
  figures: MonthFigures
  summary: BudgetMonth
  /** The money in and out, up to today while the month runs. */
  totals: PeriodFlows
  /** What a running month already holds for the days after today. */
  scheduled: CountedAmount
  /** The charges that the bank has not booked yet. */
  pending: CountedAmount
  /** The card payments for which no card account shows the other half. */
  unpairedCards: CountedAmount
  pace: OverviewPace
  insights: MonthInsights
  /** How much of the month's purchases came back. */
  refunded: number
  /** Most spent first. */
  groups: BudgetGroupLine[]
  /** Missing when no other currency has rows in the month. */
  leftOut?: LeftOutEntry[]
  /** The pending rows that have waited long: how many, and for how many days at least. Missing without any. */
  pendingStale?: { count: number; days: number }
}

type OverviewPace = MonthPace & {
  /** What the month is likely to end at. */
  projectedSpend: number
  /** Whether it is the current month. */
  running: boolean
  /** Null in any other month, and where the ledger does not reach back far enough. */
  lastMonthByNow: LastMonthByNow | null
  /** Null for a month after the current one. */
  dots: PaceDots | null
}

/** A month as the Spending screen shows it. `carried` is the earlier plan that it has just begun with. */
export function monthOverview(month: string, carried: CarriedPlan | null = null): MonthOverview {
  const summary = { ...budgetMonth(month), autoRollover: carried }
  const { spent } = summary.totals
  const running = month === currentMonth()
  const from = monthStart(month)
  const to = monthEndOrToday(month)
  const flows = flowsOf(flowRows(from, to))
  const pending = pendingSpend(month)
  const today = todayIso()
  const overview = {
    month,
    monthLabel: formatMonthLabel(month),
    summary,
    // Beside the spending that the screen shows: what a bank calls a transfer can be in that alone.
    totals: { ...flows, beyondSpending: roundToUnit(flows.expenses - spent) },
    scheduled: futureDatedSpend(month),
    pending,
    unpairedCards: unpairedCardPayments(month),
    pace: {
      ...monthPace(month),
      projectedSpend: running ? projectedSpend() : spent,
      running,
      lastMonthByNow: spendLastMonthByNow(month, today),
      dots: paceDots(month, today),
    },
    insights: monthInsights(month),
    groups: groupLines(summary),
    ...leftOutCurrenciesEntry(from, to),
    ...pendingStaleEntry(month, pending.count),
  }
  return { ...overview, figures: monthFigures(overview), refunded: refundedPurchases(overview) }
}
