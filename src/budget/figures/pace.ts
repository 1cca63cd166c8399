import { dayOfMonth, daysInMonth, monthOf } from '../../bridge/days.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { lastDayBeside, todayIso } from '../money/today.ts'
import { type DaySums, dailySums } from './daily-sums.ts'
import type { BudgetTotals } from './month-plan.ts'
import { spendOfCategories } from './spending.ts'
import { comparableMonthBefore } from './whole-months.ts'

/** How far a month's spending has gone against its plan. */
export type MonthPace = {
  /** Of the plan, in percent; 0 without one. */
  percentSpent: number
  /** How much of the month is gone, in percent. */
  dayProgress: number
  /** What the month is likely to end at. */
  projectedSpend: number
  isOverBudget: boolean
  isPaceWarning: boolean
  isOnTrack: boolean
  /** What may be spent on each day that is left. */
  dailyAllowance: number
  daysRemaining: number
}

/** Spending by the end of each day, by category group. */
export type PaceDots = {
  /** In the order in which they are shown. */
  groups: { id: string; name: string; color: string }[]
  /** `days` holds a list for each day, with a value for each group. */
  thisMonth: { month: string; days: number[][] }
  lastMonth: { month: string; days: number[][] } | null
}

/** Spending by the end of each day. */
export type PaceSeries = {
  thisMonth: number[]
  lastMonth: { month: string; days: number[] } | null
}

/** What the month before had spent by the same day. */
export type LastMonthByNow = {
  month: string
  day: number
  amount: number
  /** How much more than that the running month has spent. */
  difference: number
}

/** The pace of a month by its plan, when it is likely to end at `projectedSpend`. */
export function monthPace(month: string, totals: PlanTotals, projectedSpend: number): MonthPace {
  const { plan, remaining, percentUsed, isPartial } = totals
  const days = daysInMonth(month)
  const elapsed = elapsedDays(month, todayIso())
  const daysRemaining = days - elapsed
  const isOverBudget = plan > 0 && remaining < 0
  // What a whole month ends at says nothing about a plan for a part of it.
  const canTell = plan > 0 && !isOverBudget && !isPartial
  return {
    percentSpent: percentUsed,
    dayProgress: roundMoney((elapsed / days) * 100),
    projectedSpend,
    isOverBudget,
    isPaceWarning: canTell && projectedSpend > plan,
    isOnTrack: canTell && projectedSpend <= plan,
    dailyAllowance: daysRemaining > 0 ? roundMoney(Math.max(0, remaining) / daysRemaining) : 0,
    daysRemaining,
  }
}

type PlanTotals = Pick<BudgetTotals, 'plan' | 'remaining' | 'percentUsed' | 'isPartial'>

function elapsedDays(month: string, today: string): number {
  if (month === monthOf(today)) return dayOfMonth(today)
  return month < monthOf(today) ? daysInMonth(month) : 0
}

function comparedMonth(month: string, today: string): string | null {
  return month === monthOf(today) ? comparableMonthBefore(month) : null
}

/** The days of a month by category group, beside the month before while it runs; null for a month to come. */
export function paceDots(month: string, today = todayIso()): PaceDots | null {
  if (month > monthOf(today)) return null
  const before = comparedMonth(month, today)
  const thisMonth = groupSpend(dailySums(month, elapsedDays(month, today)))
  const lastMonth = before === null ? [] : groupSpend(wholeMonth(before))

  const spent = thisMonth.at(-1) ?? new Map<number, number>()
  const spentBefore = lastMonth.at(-1) ?? new Map<number, number>()
  const groups = [...new Set([...spent.keys(), ...spentBefore.keys()])]
    .map((id) => {
      const { name = 'Uncategorized', color = '#8e8e93' } = categoriesById().get(id) ?? {}
      return { id, name, color, spent: spent.get(id) ?? 0, before: spentBefore.get(id) ?? 0 }
    })
    // What came back since was spent until then.
    .filter(({ id }) => [...thisMonth, ...lastMonth].some((day) => (day.get(id) ?? 0) > 0))
    .sort((a, b) => b.spent - a.spent || b.before - a.before || a.name.localeCompare(b.name))
  const inOrder = (spend: Map<number, number>[]) =>
    spend.map((ofDay) => groups.map(({ id }) => ofDay.get(id) ?? 0))
  return {
    groups: groups.map(({ id, name, color }) => ({ id: String(id), name, color })),
    thisMonth: { month, days: inOrder(thisMonth) },
    lastMonth: before === null ? null : { month: before, days: inOrder(lastMonth) },
  }
}

/** The days of the running month, beside the month before; null for any other month. */
export function paceSeries(month: string, today = todayIso()): PaceSeries | null {
  if (month !== monthOf(today)) return null
  const before = comparedMonth(month, today)
  return {
    thisMonth: dailySums(month, dayOfMonth(today)).map(spendOfCategories),
    lastMonth: before === null ? null : { month: before, days: wholeMonth(before).map(spendOfCategories) },
  }
}

/** What the month before the running one had spent by the same day; null without such a month. */
export function spendLastMonthByNow(month: string, today = todayIso()): LastMonthByNow | null {
  const before = comparedMonth(month, today)
  if (before === null) return null
  const day = dayOfMonth(lastDayBeside(month, before, today))
  const amount = spendOfCategories(wholeMonth(before)[day - 1])
  const spent = spendOfCategories(dailySums(month, dayOfMonth(today)).at(-1)!)
  return { month: before, day, amount, difference: roundToUnit(spent - amount) }
}

function wholeMonth(month: string): readonly DaySums[] {
  return dailySums(month, daysInMonth(month))
}

/** What each category group, by its id, had spent by the end of each day. */
function groupSpend(days: readonly DaySums[]): Map<number, number>[] {
  const groupOf = (category: number) => categoriesById().get(category)?.parentId ?? category
  return days.map((sums) => {
    const groups = Map.groupBy(sums, ([category]) => groupOf(category))
    return new Map([...groups].map(([group, ofGroup]) => [group, spendOfCategories(new Map(ofGroup))]))
  })
}
