import { refusal } from '../../bridge/told-error.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../ledger/ledger-file.ts'
import { formatMonthLabel } from '../money/day-labels.ts'
import { roundToUnit } from '../money/money-format.ts'
import { currentMonth } from '../money/today.ts'
import type { MonthSpend } from './spending.ts'

/** The plan of a month as it is stored. */
export type BudgetRow = {
  id: number
  month: string
  name: string | null
  /** The planned income. */
  total_income: number | null
  created_at: string
}

/** What is planned for a category in a month, as it is stored. */
export type PlanLineRow = {
  id: number
  budget_id: number
  category_id: number
  planned_amount: number
  /** Carried in from the plan before. */
  rollover_amount: number
  rollover_enabled: number
  /** The percentage of the plan from which on the line counts as near its limit. */
  alert_threshold: number
  notes: string | null
}

/** What to change in a plan line. What is left out stays as it is. */
export type PlanLineChanges = {
  plannedAmount?: number | null
  rolloverEnabled?: boolean | null
  alertThreshold?: number | null
  /** Null clears the note. */
  notes?: string | null
}

/** The percentage that a line has as long as nobody sets another. */
export const defaultAlertThreshold = 80

/** Plans an amount for a category, or changes what is planned, and gives the line. The month gets its plan with it. */
export function setPlanned(month: string, categoryId: number, changes: PlanLineChanges = {}): PlanLineRow {
  const { rolloverEnabled = null, alertThreshold = null, notes } = changes
  const plannedAmount = changes.plannedAmount == null ? null : roundToUnit(changes.plannedAmount)
  return inLedgerTransaction(() => {
    const budgetId = createBudget(month).id
    const save = ledgerDb().prepare<object, PlanLineRow>(
      `INSERT INTO budget_categories
         (budget_id, category_id, planned_amount, rollover_enabled, alert_threshold, notes)
       VALUES (:budgetId, :categoryId, coalesce(:plannedAmount, 0), coalesce(:rolloverEnabled, 0),
               coalesce(:alertThreshold, ${defaultAlertThreshold}), :notes)
       ON CONFLICT (budget_id, category_id) DO UPDATE SET
         planned_amount = coalesce(:plannedAmount, planned_amount),
         rollover_enabled = coalesce(:rolloverEnabled, rollover_enabled),
         alert_threshold = coalesce(:alertThreshold, alert_threshold),
         notes = CASE WHEN :keepsNotes THEN notes ELSE :notes END
       RETURNING *`,
    )
    return save.get({
      budgetId,
      categoryId,
      plannedAmount,
      rolloverEnabled: rolloverEnabled === null ? null : Number(rolloverEnabled === true),
      alertThreshold,
      notes: notes ?? null,
      keepsNotes: Number(notes === undefined),
    })!
  })
}

/** Takes a category out of a month's plan. */
export function clearPlanned(month: string, categoryId: number): void {
  ledgerDb()
    .prepare(
      `DELETE FROM budget_categories
       WHERE category_id = ? AND budget_id = (SELECT id FROM budgets WHERE month = ?)`,
    )
    .run(categoryId, month)
}

/**
 * The month's plan, made now if there is none; one that is there keeps its planned income. A month to come begins with the
 * plan before it: once it is here it would take over nothing more, and have lost all but what was planned ahead.
 */
export function createBudget(month: string, plannedIncome: number | null = null): BudgetRow {
  const existing = budgetOfMonth(month)
  if (existing) return existing
  const before = month > currentMonth() ? budgetBefore(month) : null
  const income = plannedIncome ?? before?.total_income ?? null
  return inLedgerTransaction(() => {
    const budget = ledgerDb()
      .prepare<unknown[], BudgetRow>(
        'INSERT INTO budgets (month, name, total_income) VALUES (?, ?, ?) RETURNING *',
      )
      .get(month, `Budget - ${formatMonthLabel(month)}`, income && roundToUnit(income))!
    if (before) copyLines(before.id, budget.id)
    return budget
  })
}

/** Plans in one budget what is planned in another, and gives the number of lines. Of a line that is there the amount changes. */
export function copyLines(fromBudget: number, toBudget: number): number {
  // Old ledgers can hold lines of categories that are gone, which the database would refuse.
  return ledgerDb()
    .prepare(
      `INSERT INTO budget_categories
         (budget_id, category_id, planned_amount, rollover_enabled, alert_threshold, notes)
       SELECT ?, category_id, planned_amount, rollover_enabled, alert_threshold, notes
       FROM budget_categories WHERE budget_id = ? AND category_id IN (SELECT id FROM categories)
       ON CONFLICT (budget_id, category_id) DO UPDATE SET planned_amount = excluded.planned_amount`,
    )
    .run(toBudget, fromBudget).changes
}

/** Stores the planned income of a month. */
export function setIncome(month: string, income: number): BudgetRow {
  if (!Number.isFinite(income) || income < 0)
    throw refusal('Planned income must be zero or more.', '収入は0以上の金額で入力してください。')
  return inLedgerTransaction(
    () =>
      ledgerDb()
        .prepare<unknown[], BudgetRow>('UPDATE budgets SET total_income = ? WHERE id = ? RETURNING *')
        .get(roundToUnit(income), createBudget(month).id)!,
  )
}

/** The stored plan of a month, or null when it has none. */
export function budgetOfMonth(month: string): BudgetRow | null {
  return ledgerDb().prepare<[string], BudgetRow>('SELECT * FROM budgets WHERE month = ?').get(month) ?? null
}

/** The latest stored plan before a month, or null. */
export function budgetBefore(month: string): BudgetRow | null {
  return (
    ledgerDb()
      .prepare<[string], BudgetRow>('SELECT * FROM budgets WHERE month < ? ORDER BY month DESC LIMIT 1')
      .get(month) ?? null
  )
}

/** The lines of a plan by category id. */
export function budgetLines(budgetId: number): PlanLineRow[] {
  return ledgerDb()
    .prepare<[number], PlanLineRow>(
      'SELECT * FROM budget_categories WHERE budget_id = ? ORDER BY category_id',
    )
    .all(budgetId)
    .map(inWholeUnits)
}

/** Earlier versions stored halves of a yen, each of them shown as a whole one and added up as a half. */
export function inWholeUnits<Line extends Pick<PlanLineRow, 'planned_amount' | 'rollover_amount'>>(
  line: Line,
): Line {
  const [planned_amount, rollover_amount] = [line.planned_amount, line.rollover_amount].map(roundToUnit)
  return { ...line, planned_amount, rollover_amount }
}

/** Whether money can be spent against a plan for this category: paying off a loan is no spending. */
export function isPlanForSpending(categoryId: number): boolean {
  return categoriesById().get(categoryId)?.excludedFromSpend === false
}

type PlannedMoney = Pick<PlanLineRow, 'category_id' | 'planned_amount' | 'rollover_amount'>

/** The lines that make up a plan's total. */
export function linesInTotal<Line extends PlannedMoney>(lines: readonly Line[]): Line[] {
  return linesThatAddUp(lines.filter((line) => isPlanForSpending(line.category_id)))
}

/** Those with money, each amount once: a group's line stands for the categories in it. */
export function linesThatAddUp<Line extends PlannedMoney>(lines: readonly Line[]): Line[] {
  const categories = categoriesById()
  const withMoney = lines.filter((line) => line.planned_amount + line.rollover_amount > 0)
  const planned = new Set<number | null>(withMoney.map((line) => line.category_id))
  return withMoney.filter((line) => {
    const category = categories.get(line.category_id)
    return category !== undefined && !planned.has(category.parentId)
  })
}

/** What counts against the plan of a category: for a group, the spend of all that is in it. */
export function spentForBudgetLine(categoryId: number, { byCategory, byParent }: MonthSpend): number {
  const isGroup = (categoriesById().get(categoryId)?.parentId ?? null) === null
  return (isGroup ? undefined : byCategory.get(categoryId)) ?? byParent.get(categoryId) ?? 0
}
