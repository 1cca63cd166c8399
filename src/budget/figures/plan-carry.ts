import { inLedgerTransaction, ledgerDb, ledgerOpenState } from '../ledger/ledger-file.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { currentMonth } from '../money/today.ts'
import { planCoverage, spentOfPlan } from './plan-coverage.ts'
import {
  type BudgetRow,
  budgetBefore,
  budgetLines,
  budgetOfMonth,
  inWholeUnits,
  isPlanForSpending,
  linesInTotal,
  type PlanLineRow,
  spentForBudgetLine,
} from './plan-lines.ts'
import { copyBudget } from './plan-methods.ts'
import { monthSpend, sum } from './spending.ts'

// What a line leaves unspent goes to the same category's line in the next month that has a plan, however far that is,
// where both lines carry. A month after the current one takes nothing in.

/** The earlier plan that a month began with. */
export type CarriedPlan = {
  fromMonth: string
  /** Without what was carried into that month. */
  prevPlanned: number
  /** What counts against it. */
  prevSpent: number
}

/**
 * Readies a month that is looked at: without a plan it begins with the latest earlier one, which is then given, and what
 * was carried is brought up to date. A ledger that is open for reading only keeps its plans as they are stored.
 */
export function carryPlans(month: string): CarriedPlan | null {
  if (ledgerOpenState()?.readOnly) return null
  // First, since what the earlier plan leaves to a new one can rest on months that have changed since.
  refreshAllRollovers(month)
  const carried = rollForwardBudget(month)
  if (!carried) return null
  const { fromMonth, prevPlanned, prevSpent } = carried
  return { fromMonth, prevPlanned, prevSpent }
}

/** Begins a month without a plan with the latest earlier one. Null when the month has a plan, or nothing to copy. */
export function rollForwardBudget(month: string): (CarriedPlan & { budget: BudgetRow }) | null {
  if (month > currentMonth() || budgetOfMonth(month)) return null
  const previous = previousPlan(month)
  if (!previous || previous.lines.length === 0) return null
  inLedgerTransaction(() => {
    copyBudget(previous.month, month)
    recomputeRollover(month)
  })
  return {
    budget: budgetOfMonth(month)!,
    fromMonth: previous.month,
    prevPlanned: roundMoney(sum(linesInTotal(previous.lines).map((line) => line.planned_amount))),
    prevSpent: spentOfPlan(
      planCoverage(previous.month, previous.lines),
      monthSpend(previous.month).totalSpent,
    ),
  }
}

type StoredPlan = { month: string; lines: PlanLineRow[] }

/** The latest plan before a month. */
export function previousPlan(month: string): StoredPlan | null {
  const budget = budgetBefore(month)
  return budget ? { month: budget.month, lines: budgetLines(budget.id) } : null
}

/** What the lines of a plan leave to the next one, by category id. Only lines that carry are in it. */
export function carriedOut(plan: StoredPlan): Map<number, number> {
  const lines = plan.lines.filter(
    (line) => line.rollover_enabled === 1 && isPlanForSpending(line.category_id),
  )
  if (lines.length === 0) return new Map()
  const spend = monthSpend(plan.month)
  return new Map(
    lines.map((line) => {
      const spent = spentForBudgetLine(line.category_id, spend)
      const left = line.planned_amount + line.rollover_amount - spent
      return [line.category_id, roundToUnit(Math.max(0, left))]
    }),
  )
}

/** Brings what was carried into a month up to date, and gives how many lines changed. */
export function recomputeRollover(month: string): number {
  const previous = previousPlan(month)
  return previous ? refreshPlans(previous.month, month) : 0
}

/** Brings what was carried into a month, and into every one before it, up to date; gives how many lines changed. */
export function refreshAllRollovers(month: string): number {
  return refreshPlans('', month)
}

/** Goes from plan to plan, oldest first: what one takes in is part of what it can leave to the next. */
function refreshPlans(firstMonth: string, lastMonth: string): number {
  const plans = carryingPlans(firstMonth, lastMonth)
  // All is worked out before the first write: within a transaction no month's spending would be kept.
  const changed: PlanLineRow[] = []
  for (const [index, { lines }] of plans.entries()) {
    if (index === 0 || lines.length === 0) continue
    const carried = carriedOut(plans[index - 1])
    for (const line of lines) {
      const amount = line.rollover_enabled === 1 ? (carried.get(line.category_id) ?? 0) : 0
      if (amount === line.rollover_amount) continue
      line.rollover_amount = amount
      changed.push(line)
    }
  }
  if (changed.length === 0) return 0
  inLedgerTransaction(() => {
    const setCarried = ledgerDb().prepare('UPDATE budget_categories SET rollover_amount = ? WHERE id = ?')
    for (const line of changed) setCarried.run(line.rollover_amount, line.id)
  })
  return changed.length
}

/** The plans from one month to another, the current one at most, with the lines that carry or that hold carried money. */
function carryingPlans(firstMonth: string, lastMonth: string): StoredPlan[] {
  const rows = ledgerDb()
    .prepare<[string, string, string], PlanLineRow & { month: string }>(
      `SELECT line.*, budgets.month FROM budgets
       LEFT JOIN budget_categories AS line
         ON line.budget_id = budgets.id AND (line.rollover_enabled = 1 OR line.rollover_amount <> 0)
       WHERE budgets.month >= ? AND budgets.month <= min(?, ?) ORDER BY budgets.month`,
    )
    .all(firstMonth, lastMonth, currentMonth())
  const rowsOfMonths = Map.groupBy(rows, ({ month }) => month)
  // A plan without such lines is there all the same, as a row without an id: nothing is carried past it.
  return [...rowsOfMonths].map(([month, lines]) => ({
    month,
    lines: lines.filter(({ id }) => id !== null).map(inWholeUnits),
  }))
}
