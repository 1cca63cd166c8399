import { type CategoryRecord, categoriesById, flatCategories } from '../ledger/category-list.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { type CarriedPlan, carriedOut, previousPlan } from './plan-carry.ts'
import { type PlanCoverage, planCoverage, spentOfPlan } from './plan-coverage.ts'
import {
  type BudgetRow,
  budgetLines,
  budgetOfMonth,
  defaultAlertThreshold,
  linesInTotal,
  linesThatAddUp,
  type PlanLineRow,
  spentForBudgetLine,
} from './plan-lines.ts'
import { nameOfCategory } from './row-category.ts'
import { type MonthSpend, monthSpend, sum } from './spending.ts'

/** The plan of a month beside what was spent. */
export type BudgetMonth = {
  month: string
  /** The stored plan; null while the month has none. */
  budget: BudgetRow | null
  /** Most spent first. */
  lines: BudgetLine[]
  /** Those past their target, the furthest first. The whole plan may be kept all the same. */
  over: BudgetLine[]
  /** The categories with spending that no plan is for, most spent first. */
  unplanned: { id: number; name: string; spent: number }[]
  /** Each group's categories by the id of the group, most spent first. */
  subcategorySpending: Record<string, SubcategorySpend[]>
  totals: BudgetTotals
  /** Only in the one overview that began the month with an earlier plan. */
  autoRollover: CarriedPlan | null
}

/** A category's plan and its spending in a month. */
export type BudgetLine = {
  /** Null for a group that has spending, or plans in its categories, and no plan of its own. */
  id: number | null
  categoryId: number
  name: string
  color: string
  icon: string | null
  parentId: number | null
  plannedAmount: number
  rolloverAmount: number
  rolloverEnabled: boolean
  /** What the plan before would carry in if this line took it. */
  eligibleCarry: number
  alertThreshold: number
  notes: string | null
  /** The planned amount with what was carried in. */
  planned: number
  /** Of the category and the categories in it. */
  spent: number
  /** Below zero when more was spent than planned. */
  remaining: number
  percentUsed: number
}

type SubcategorySpend = { id: number; name: string; color: string; spent: number }

export type BudgetTotals = Omit<PlanCoverage, 'unplanned'> & {
  /** The planned income. */
  income: number
  planned: number
  rollover: number
  /** What was planned together with what was carried in. */
  plan: number
  /** Of all categories, planned or not. */
  spent: number
  /** Of those without a plan, where that has to be told: the plan leaves them out, or is overspent. Else 0. */
  besidePlan: number
  /** Of the plan. Below zero when more was spent of what it is for. */
  remaining: number
  percentUsed: number
  savingsRate: number
}

/** The plan of a month as it is stored. `carryPlans` readies it. */
export const budgetMonth = keptForLedger((month: string): BudgetMonth => {
  const spend = monthSpend(month)
  const budget = budgetOfMonth(month)
  const storedLines = budget ? budgetLines(budget.id) : []
  const stored = new Map(storedLines.map((line) => [line.category_id, line]))
  const previous = previousPlan(month)
  const carries = previous && carriedOut(previous)
  const lines = plannedCategories(stored, spend).map((category) =>
    budgetLine(category, {
      stored: stored.get(category.id),
      eligibleCarry: carries?.get(category.id) ?? 0,
      spent: roundMoney(spentForBudgetLine(category.id, spend)),
    }),
  )
  const { unplanned, ...coverage } = planCoverage(month, storedLines)
  return {
    month,
    budget,
    lines: lines.sort((a, b) => b.spent - a.spent || b.planned - a.planned),
    over: lines
      .filter(({ planned, remaining }) => planned > 0 && remaining < 0)
      .sort((a, b) => a.remaining - b.remaining),
    unplanned: unplanned.map(([id, spent]) => ({ id, name: nameOfCategory(id), spent })),
    subcategorySpending: subcategorySpending(spend),
    totals: budgetTotals(storedLines, budget?.total_income ?? 0, spend.totalSpent, coverage),
    autoRollover: null,
  }
})

/** The categories with a plan by id, then the groups that are shown without one, in the order of the categories. */
function plannedCategories(
  stored: ReadonlyMap<number, PlanLineRow>,
  { byParent }: MonthSpend,
): CategoryRecord[] {
  const categories = categoriesById()
  const planned = [...stored.keys()].flatMap((id) => categories.get(id) ?? [])
  const groupsOfPlanned = new Set(planned.map(({ parentId }) => parentId))
  const unplanned = flatCategories().filter(
    ({ id, parentId, excludedFromSpend }) =>
      parentId === null &&
      !stored.has(id) &&
      !excludedFromSpend &&
      (roundMoney(byParent.get(id) ?? 0) > 0 || groupsOfPlanned.has(id)),
  )
  return [...planned, ...unplanned]
}

function budgetLine(
  { id: categoryId, name, color, icon, parentId }: CategoryRecord,
  { stored, eligibleCarry, spent }: { stored?: PlanLineRow; eligibleCarry: number; spent: number },
): BudgetLine {
  const plannedAmount = roundMoney(stored?.planned_amount ?? 0)
  const rolloverAmount = roundMoney(stored?.rollover_amount ?? 0)
  const alertThreshold = stored?.alert_threshold ?? defaultAlertThreshold
  const planned = roundMoney(plannedAmount + rolloverAmount)
  const percentUsed = percentOf(spent, planned)
  return {
    id: stored?.id ?? null,
    categoryId,
    name,
    color,
    icon,
    parentId,
    plannedAmount,
    rolloverAmount,
    rolloverEnabled: stored?.rollover_enabled === 1,
    eligibleCarry,
    alertThreshold,
    notes: stored?.notes ?? null,
    planned,
    spent,
    remaining: roundToUnit(planned - spent),
    percentUsed,
  }
}

/** The share in percent; 0 of nothing. */
export function percentOf(amount: number, whole: number): number {
  return whole > 0 ? roundMoney((amount / whole) * 100) : 0
}

function subcategorySpending({ byCategory }: MonthSpend): BudgetMonth['subcategorySpending'] {
  const subcategories = flatCategories().filter(({ parentId }) => parentId !== null)
  const groups = Map.groupBy(subcategories, ({ parentId }) => String(parentId))
  return Object.fromEntries(
    [...groups].map(([groupId, categories]) => {
      const entries = categories.map(({ id, name, color }) => ({
        id,
        name,
        color,
        spent: roundMoney(byCategory.get(id) ?? 0),
      }))
      return [groupId, entries.sort((a, b) => b.spent - a.spent)]
    }),
  )
}

function budgetTotals(
  stored: readonly PlanLineRow[],
  plannedIncome: number,
  totalSpent: number,
  coverage: Omit<PlanCoverage, 'unplanned'>,
): BudgetTotals {
  const counted = linesInTotal(stored)
  const income = roundMoney(plannedIncome)
  const planned = roundMoney(sum(counted.map((line) => line.planned_amount)))
  const rollover = roundMoney(sum(counted.map((line) => line.rollover_amount)))
  const plan = roundMoney(planned + rollover)
  const counting = spentOfPlan(coverage, totalSpent)
  const remaining = roundMoney(plan - counting)
  const isTold = plan > 0 && (coverage.isPartial || remaining < 0)
  return {
    ...coverage,
    income,
    planned,
    rollover,
    plan,
    spent: totalSpent,
    besidePlan: isTold ? roundMoney(totalSpent - coverage.plannedSpent) : 0,
    remaining,
    percentUsed: percentOf(counting, plan),
    savingsRate: percentOf(income - totalSpent, income),
  }
}

/** Those that make up a sum: a group with a plan of its own stands for the categories in it. */
export function countedLines(lines: readonly BudgetLine[]): BudgetLine[] {
  return linesThatAddUp(
    lines.map((line) => {
      return { ...line, category_id: line.categoryId, planned_amount: line.planned, rollover_amount: 0 }
    }),
  )
}
