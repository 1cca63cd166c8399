import { addDays, daysBetween } from '../../bridge/days.ts'
import { refusal } from '../../bridge/told-error.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'

/** A goal as it is stored. */
export type GoalRow = {
  id: number
  name: string
  target_amount: number
  current_amount: number
  target_date: string | null
  category: string
  priority: number
  is_active: number
  monthly_contribution: number | null
  created_at: string
}

export type GoalStatus = 'done' | 'on-track' | 'behind' | 'no-date' | 'no-plan'

/** A goal with how far it has come. */
export type Goal = GoalRow & {
  /** 0 to 100. */
  percentComplete: number
  remaining: number
  /** Until the target date; null without one. */
  monthsLeft: number | null
  /** What would meet the target date; null without one, and once it is here. */
  neededPerMonth: number | null
  /** When the monthly contribution gets there; null when it does not, or not before the year 10000. */
  projectedDate: string | null
  status: GoalStatus
}

export type GoalInput = {
  /** Missing for a new goal. */
  id?: number | null
  name: string
  targetAmount: number
  currentAmount?: number | null
  targetDate?: string | null
  category?: string | null
  monthlyContribution?: number | null
  priority?: number | null
  isActive?: boolean | null
}

/** The kinds of goals that are offered. A stored goal may have another. */
export const goalCategories = [
  'emergency',
  'vacation',
  'home',
  'car',
  'education',
  'retirement',
  'investment',
  'other',
]

const daysPerMonth = 30.44
const lastDay = '9999-12-31'

/** The goals with their progress, highest priority first; `all` includes those no longer active. */
export function listGoals(all = false): Goal[] {
  const today = todayIso()
  return ledgerDb()
    .prepare<[], GoalRow>(
      `SELECT * FROM goals ${all ? '' : 'WHERE is_active = 1'} ORDER BY priority DESC, id`,
    )
    .all()
    .map((goal) => goalProgress(goal, today))
}

/** Stores a new goal, or every field of the one that has the input's id. */
export function saveGoal(input: GoalInput): Goal {
  const name = input.name?.trim()
  if (!name) throw refusal('A goal needs a name', '貯蓄目標には名前が必要です。')
  const target = roundToUnit(input.targetAmount)
  if (!Number.isFinite(input.targetAmount) || target <= 0) {
    throw refusal('A goal needs a target above zero', '目標額は0より大きくしてください。')
  }
  const columns = {
    id: input.id ?? null,
    name,
    target,
    current: roundToUnit(input.currentAmount || 0),
    date: input.targetDate || null,
    category: input.category || 'other',
    contribution: roundToUnit(input.monthlyContribution || 0) || null,
    priority: input.priority || 0,
    active: input.id != null && input.isActive === false ? 0 : 1,
  }
  const saved = ledgerDb()
    .prepare<[typeof columns], GoalRow>(columns.id === null ? insertGoal : updateGoal)
    .get(columns)
  if (saved === undefined) throw refusal('That goal is gone.', 'この貯蓄目標は、もうありません。')
  return goalProgress(saved, todayIso())
}

const insertGoal = `
  INSERT INTO goals
    (name, target_amount, current_amount, target_date, category, monthly_contribution, priority, is_active)
  VALUES (:name, :target, :current, :date, :category, :contribution, :priority, :active)
  RETURNING *`

const updateGoal = `
  UPDATE goals
  SET name = :name, target_amount = :target, current_amount = :current, target_date = :date,
      category = :category, monthly_contribution = :contribution, priority = :priority, is_active = :active
  WHERE id = :id
  RETURNING *`

/** Deletes a goal; one that is gone already stays so. */
export function deleteGoal(id: number): void {
  ledgerDb().prepare('DELETE FROM goals WHERE id = ?').run(id)
}

/** How far a goal has come by `today`, and whether its monthly contribution gets there in time. */
export function goalProgress(goal: GoalRow, today: string): Goal {
  const { target_amount: target, current_amount: current, target_date: date } = goal
  const contribution = goal.monthly_contribution ?? 0
  const remaining = roundMoney(Math.max(0, target - current))
  const monthsLeft = date === null ? null : Math.max(0, daysBetween(today, date) / daysPerMonth)
  const neededPerMonth = monthsLeft !== null && monthsLeft > 0 ? roundMoney(remaining / monthsLeft) : null
  const progress = {
    percentComplete: target > 0 ? roundMoney(Math.min(100, (current / target) * 100)) : 0,
    remaining,
    monthsLeft: monthsLeft === null ? null : roundMoney(monthsLeft),
    neededPerMonth,
    projectedDate: contribution > 0 && remaining > 0 ? dayReached(today, remaining / contribution) : null,
  }
  return { ...goal, ...progress, status: goalStatus(goal, progress) }
}

/** The day that lies `months` ahead, or null when no date can hold it: a small contribution can take millennia. */
function dayReached(today: string, months: number): string | null {
  const days = Math.floor(months * daysPerMonth)
  return days <= daysBetween(today, lastDay) ? addDays(today, days) : null
}

function goalStatus(
  { target_date: date, monthly_contribution: contribution }: GoalRow,
  { remaining, neededPerMonth }: Pick<Goal, 'remaining' | 'neededPerMonth'>,
): GoalStatus {
  if (remaining === 0) return 'done'
  if (!contribution || contribution <= 0) return 'no-plan'
  if (date === null) return 'no-date'
  return neededPerMonth !== null && contribution + 0.005 >= neededPerMonth ? 'on-track' : 'behind'
}
