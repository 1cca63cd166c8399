import { daysInMonth } from '../bridge/days.ts'
import { spentOfPlan } from '../budget/figures/plan-coverage.ts'
import { roundToUnit } from '../budget/money/money-format.ts'
import type { MonthOverview } from './month-overview.ts'

/** What the head of a month goes by. */
export type MonthFigures = {
  spent: number
  /** With what was carried in. */
  planned: number
  hasPlan: boolean
  /** The plan where it is for the month as a whole, and not for a part of what is spent; null without such a plan. */
  wholePlan: number | null
  isOver: boolean
  /** What is left of the plan, or what was spent beyond it. */
  gap: number
  /** What was spent without a target, where that has to be told beside the plan; else 0. */
  besidePlan: number
  /** How many targets were passed, and the one that was passed by most. */
  passed: { count: number; name: string; by: number } | null
  isRunning: boolean
  /** In days. */
  length: number
  /** Today's day, while the month runs. */
  day: number
}

export function monthFigures({
  month,
  summary,
  pace,
}: Pick<MonthOverview, 'month' | 'summary' | 'pace'>): MonthFigures {
  const { spent, isPartial, plan, besidePlan } = summary.totals
  const [furthest] = summary.over
  const planned = roundToUnit(plan)
  const left = roundToUnit(planned - spentOfPlan(summary.totals, spent))
  const hasPlan = planned > 0
  const length = daysInMonth(month)
  return {
    spent,
    planned,
    hasPlan,
    wholePlan: hasPlan && !isPartial ? planned : null,
    isOver: hasPlan && left < 0,
    gap: Math.abs(left),
    besidePlan,
    passed: furthest
      ? { count: summary.over.length, name: furthest.name, by: roundToUnit(-furthest.remaining) }
      : null,
    isRunning: pace.running,
    length,
    day: length - pace.daysRemaining,
  }
}

/** How much of a month's purchases came back; 0 where its spending differs from them for another reason. */
export function refundedPurchases({
  insights,
  summary,
  totals,
}: Pick<MonthOverview, 'insights' | 'summary' | 'totals'>): number {
  const refunded = roundToUnit(insights.grossPurchases - summary.totals.spent)
  // Purchases without a category are in no spending either, and nobody gave that money back.
  const cameBack = refunded > 0 && refunded <= roundToUnit(totals.refunds - totals.refundCredit)
  return cameBack ? refunded : 0
}
