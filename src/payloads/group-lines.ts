import { type BudgetLine, type BudgetMonth, percentOf } from '../budget/figures/month-plan.ts'
import { spentOfPlan } from '../budget/figures/plan-coverage.ts'
import { isPlanForSpending } from '../budget/figures/plan-lines.ts'
import { sum } from '../budget/figures/spending.ts'
import { roundMoney, roundToUnit } from '../budget/money/money-format.ts'

/** A top-level category with its plan and its spending in a month. */
export type BudgetGroupLine = {
  categoryId: number
  name: string
  color: string
  icon: string | null
  /** The group's own plan with what was carried in; without one, the sum of its categories' plans. */
  planned: number
  /** The group's own planned amount. */
  base: number
  carried: number
  /** What the plan before would carry in if this line took it. */
  eligibleCarry: number
  rolloverEnabled: boolean
  spent: number
  /** Of the month's plan, as its total counts it: those of all groups add up to that. Null where the plan counts nothing. */
  left: number | null
  /** What of `spent` counts against the plan, where that is a part of it; else null. */
  counted: number | null
  percentUsed: number
  /** "none" without a plan. */
  status: 'none' | 'ok' | 'warn' | 'over'
  /** Those with spending or a plan, most spent first. */
  children: BudgetChildLine[]
}

/** A category within a group, with its plan and its spending in a month. */
export type BudgetChildLine = {
  id: number
  name: string
  color: string
  spent: number
  planned: number
  /** Below zero when more was spent than planned. */
  remaining: number
  base: number
  carried: number
  eligibleCarry: number
  rolloverEnabled: boolean
}

/** The groups of a month with what is planned and spent in them, most spent first. */
export function groupLines({ lines, subcategorySpending, totals }: BudgetMonth): BudgetGroupLine[] {
  const linesByCategory = new Map(lines.map((line) => [line.categoryId, line]))
  // The lines are in this order already.
  return lines
    .filter(({ parentId }) => parentId === null)
    .map((line) => {
      const children = (subcategorySpending[line.categoryId] ?? [])
        .map((category) => {
          const plan = planOf(linesByCategory.get(category.id))
          return { ...category, ...plan, remaining: roundToUnit(plan.planned - category.spent) }
        })
        .filter(({ spent, planned }) => spent > 0 || planned > 0)
      const { planned: ownPlan, ...plan } = planOf(line)
      // What is planned for a category that is no spending is in no total.
      const targeted = children.filter((child) => child.planned > 0 && isPlanForSpending(child.id))
      const planned = ownPlan > 0 ? ownPlan : roundMoney(sum(targeted.map((child) => child.planned)))
      const plannedSpent = ownPlan > 0 ? line.spent : sum(targeted.map((child) => child.spent))
      const counting = roundMoney(spentOfPlan({ ...totals, plannedSpent }, line.spent))
      const left = roundToUnit(planned - counting)
      const hasLeft = totals.plan > 0 && isPlanForSpending(line.categoryId)
      const percentUsed = percentOf(counting, planned)
      return {
        categoryId: line.categoryId,
        name: line.name,
        color: line.color,
        icon: line.icon,
        planned,
        ...plan,
        spent: line.spent,
        left: hasLeft && (planned > 0 || left !== 0) ? left : null,
        counted: planned > 0 && counting < line.spent ? counting : null,
        percentUsed,
        status: statusOf(planned, percentUsed, line.alertThreshold),
        children,
      }
    })
}

function planOf(line: BudgetLine | undefined) {
  return {
    planned: line?.planned ?? 0,
    base: line?.plannedAmount ?? 0,
    carried: line?.rolloverAmount ?? 0,
    eligibleCarry: line?.eligibleCarry ?? 0,
    rolloverEnabled: line?.rolloverEnabled ?? false,
  }
}

function statusOf(planned: number, percentUsed: number, alertThreshold: number): BudgetGroupLine['status'] {
  if (planned <= 0) return 'none'
  if (percentUsed > 100) return 'over'
  return percentUsed >= alertThreshold ? 'warn' : 'ok'
}
