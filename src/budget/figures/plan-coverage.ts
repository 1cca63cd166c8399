import { addMonths } from '../../bridge/days.ts'
import { roundMoney } from '../money/money-format.ts'
import { linesInTotal, type PlanLineRow, spentForBudgetLine } from './plan-lines.ts'
import { monthSpend, sum } from './spending.ts'

/** How much of a month's spending its plan is for. */
export type PlanCoverage = {
  /** What was spent in the categories that have a plan. */
  plannedSpent: number
  /**
   * Whether the plan leaves out a part of what the person spends. Somebody who has set a target for coffee alone has not
   * overspent by the rent: such a plan is held against `plannedSpent`.
   */
  isPartial: boolean
}

/** So much of what is spent lies in a plan that is for the whole. */
const wholePlanShare = 0.9

/** What counts against a plan, of all that was `spent`. */
export function spentOfPlan({ isPartial, plannedSpent }: PlanCoverage, spent: number): number {
  return isPartial ? plannedSpent : spent
}

/** Looks at the month before as well: in the first days of a month hardly anything is spent yet. */
export function planCoverage(month: string, lines: readonly PlanLineRow[]): PlanCoverage {
  const counted = linesInTotal(lines)
  const [spend, before] = [month, addMonths(month, -1)].map(monthSpend)
  const [planned, plannedBefore] = [spend, before].map((each) =>
    roundMoney(sum(counted.map((line) => spentForBudgetLine(line.category_id, each)))),
  )
  const spent = spend.totalSpent + before.totalSpent
  return {
    plannedSpent: planned,
    isPartial: counted.length > 0 && planned + plannedBefore < wholePlanShare * spent,
  }
}
