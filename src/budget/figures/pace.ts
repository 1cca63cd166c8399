import { addMonths, dayOfMonth, daysInMonth, monthOf, monthStart, sameDayIn } from '../../bridge/days.ts'
import { categoriesById, parentIdsById } from '../ledger/category-list.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { roundMoney } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { withoutOtherCurrencyAccounts } from './counted-rows.ts'
import { type DaySums, dailySums } from './daily-sums.ts'
import { spendOfCategories } from './spending.ts'

/** How far a month's spending has gone against its plan. */
export type MonthPace = {
  /** Of the plan, in percent; 0 without one. */
  percentSpent: number
  /** How much of the month is gone, in percent. */
  dayProgress: number
  /** What the month comes to at the pace so far. */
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
export type LastMonthByNow = { month: string; day: number; amount: number }

/** The pace of a month that has spent `spent` of `plan`. */
export function monthPace(spent: number, plan: number, month: string, today = todayIso()): MonthPace {
  const days = daysInMonth(month)
  const elapsed = elapsedDays(month, today)
  const daysRemaining = days - elapsed
  const projectedSpend = roundMoney(elapsed > 0 ? (spent / elapsed) * days : spent)
  // The plan is a sum: what it leaves behind of a cent must not put anyone over it.
  const planned = roundMoney(plan)
  const hasPlan = planned > 0
  const isOverBudget = hasPlan && roundMoney(spent) > planned
  return {
    percentSpent: hasPlan ? roundMoney((spent / planned) * 100) : 0,
    dayProgress: roundMoney((elapsed / days) * 100),
    projectedSpend,
    isOverBudget,
    isPaceWarning: hasPlan && !isOverBudget && projectedSpend > planned,
    isOnTrack: hasPlan && !isOverBudget && projectedSpend <= planned,
    dailyAllowance: daysRemaining > 0 ? roundMoney(Math.max(0, planned - spent) / daysRemaining) : 0,
    daysRemaining,
  }
}

function elapsedDays(month: string, today: string): number {
  if (month === monthOf(today)) return dayOfMonth(today)
  return month < monthOf(today) ? daysInMonth(month) : 0
}

/** A month day by day, up to today while it runs, and the whole month before it. */
export type PaceDays = { thisMonth: DaySums[]; lastMonth: { month: string; days: DaySums[] } | null }

/**
 * Reads the days that the three figures below are drawn from: who needs more than one of them reads once and hands
 * them over. The month before is there only while the month runs, and where the comparison would not mislead.
 */
export function paceDays(month: string, today = todayIso()): PaceDays {
  const before = addMonths(month, -1)
  const isComparable = month === monthOf(today) && ledgerReachesBack(monthStart(before))
  return {
    thisMonth: dailySums(month, elapsedDays(month, today)),
    lastMonth: isComparable ? { month: before, days: dailySums(before, daysInMonth(before)) } : null,
  }
}

/** The days of a month by category group, beside the month before while it runs; null for a month to come. */
export function paceDots(month: string, today = todayIso(), days = paceDays(month, today)): PaceDots | null {
  if (month > monthOf(today)) return null
  const thisMonth = groupSpend(days.thisMonth)
  const lastMonth = days.lastMonth && groupSpend(days.lastMonth.days)

  const spent = thisMonth.at(-1) ?? new Map<string, number>()
  const spentBefore = lastMonth?.at(-1) ?? new Map<string, number>()
  const categories = categoriesById()
  const groups = [...new Set([...spent.keys(), ...spentBefore.keys()])]
    .map((id) => {
      const { name = 'Uncategorized', color = '#8e8e93' } = categories.get(Number(id)) ?? {}
      return { id, name, color, spent: spent.get(id) ?? 0, before: spentBefore.get(id) ?? 0 }
    })
    .filter((group) => group.spent > 0 || group.before > 0)
    .sort((a, b) => b.spent - a.spent || b.before - a.before || a.name.localeCompare(b.name))
  const inOrder = (spend: Map<string, number>[]) =>
    spend.map((ofDay) => groups.map(({ id }) => ofDay.get(id) ?? 0))
  return {
    groups: groups.map(({ id, name, color }) => ({ id, name, color })),
    thisMonth: { month, days: inOrder(thisMonth) },
    lastMonth: days.lastMonth && lastMonth && { month: days.lastMonth.month, days: inOrder(lastMonth) },
  }
}

/** The days of the running month, beside the month before; null for any other month. */
export function paceSeries(
  month: string,
  today = todayIso(),
  days = paceDays(month, today),
): PaceSeries | null {
  if (month !== monthOf(today)) return null
  const { thisMonth, lastMonth } = days
  return {
    thisMonth: thisMonth.map(spendOfCategories),
    lastMonth: lastMonth && { month: lastMonth.month, days: lastMonth.days.map(spendOfCategories) },
  }
}

/** What the month before the running one had spent by the same day; null without such a month. */
export function spendLastMonthByNow(
  month: string,
  today = todayIso(),
  { lastMonth } = paceDays(month, today),
): LastMonthByNow | null {
  if (lastMonth === null) return null
  const day = dayOfMonth(sameDayIn(lastMonth.month, today))
  return { month: lastMonth.month, day, amount: spendOfCategories(lastMonth.days[day - 1]) }
}

/**
 * Whether the ledger's history covers a day. A bank's feed begins some day: until each of the accounts that have one
 * reaches back as far, earlier sums would be too small.
 */
export function ledgerReachesBack(date: string): boolean {
  const early = withoutOtherCurrencyAccounts('date <= ?')
  const earlyRow = ledgerDb().prepare(`SELECT 1 FROM transactions WHERE ${early.condition} LIMIT 1`)
  if (earlyRow.get(date, ...early.accounts) === undefined) return false

  // An account that begins later has all its rows after the day, and those are few.
  const late = withoutOtherCurrencyAccounts("date > ? AND source = 'plaid'")
  const fedAccounts = ledgerDb()
    .prepare<string[], string>(`SELECT DISTINCT account FROM transactions WHERE ${late.condition}`)
    .pluck()
    .all(date, ...late.accounts)
  const earlyRowOf = ledgerDb().prepare(
    'SELECT 1 FROM transactions WHERE account = ? AND date <= ? ORDER BY date DESC LIMIT 1',
  )
  return fedAccounts.every((account) => earlyRowOf.get(account, date) !== undefined)
}

/** What each category group, by its id, had spent by the end of each of a month's first days. */
export function dailyGroupSpend(month: string, days: number): Map<string, number>[] {
  return groupSpend(dailySums(month, days))
}

function groupSpend(days: readonly DaySums[]): Map<string, number>[] {
  const parentIds = parentIdsById()
  return days.map((sums) => {
    const groups = Map.groupBy(sums, ([category]) => parentIds.get(category) ?? category)
    return new Map([...groups].map(([group, ofGroup]) => [group, spendOfCategories(new Map(ofGroup))]))
  })
}
