import { categoriesById, excludedCategoryIds, parentIdsById } from '../ledger/category-list.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { addDays, addMonths, dayOfMonth, daysInMonth, monthOf, monthStart, todayIso } from '../money/days.ts'
import { roundMoney } from '../money/money-format.ts'
import { spendRows, withoutOtherCurrencyAccounts } from './counted-rows.ts'
import { categoryOf, netByGroup, spendOfCategories, spendTotal } from './spending.ts'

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

/** The days of a month by category group, beside the month before while it runs; null for a month to come. */
export function paceDots(month: string, today = todayIso()): PaceDots | null {
  if (month > monthOf(today)) return null
  const thisMonth = dailyGroupSpend(month, elapsedDays(month, today))
  const lastMonth = monthBefore(month, today, dailyGroupSpend)

  const spent = thisMonth.at(-1) ?? new Map<string, number>()
  const spentBefore = lastMonth?.days.at(-1) ?? new Map<string, number>()
  const categories = categoriesById()
  const groups = [...new Set([...spent.keys(), ...spentBefore.keys()])]
    .map((id) => {
      const { name = 'Uncategorized', color = '#8e8e93' } = categories.get(Number(id)) ?? {}
      return { id, name, color, spent: spent.get(id) ?? 0, before: spentBefore.get(id) ?? 0 }
    })
    .filter((group) => group.spent > 0 || group.before > 0)
    .sort((a, b) => b.spent - a.spent || b.before - a.before || a.name.localeCompare(b.name))
  const inOrder = (days: Map<string, number>[]) =>
    days.map((spend) => groups.map(({ id }) => spend.get(id) ?? 0))
  return {
    groups: groups.map(({ id, name, color }) => ({ id, name, color })),
    thisMonth: { month, days: inOrder(thisMonth) },
    lastMonth: lastMonth && { month: lastMonth.month, days: inOrder(lastMonth.days) },
  }
}

/** The days of the running month, beside the month before; null for any other month. */
export function paceSeries(month: string, today = todayIso()): PaceSeries | null {
  if (month !== monthOf(today)) return null
  return {
    thisMonth: dailySpend(month, dayOfMonth(today)),
    lastMonth: monthBefore(month, today, dailySpend),
  }
}

/** The month before the running one, all its days; null for any other month, and where it would mislead. */
function monthBefore<Figure>(
  month: string,
  today: string,
  daily: (month: string, days: number) => Figure[],
): { month: string; days: Figure[] } | null {
  const before = addMonths(month, -1)
  if (month !== monthOf(today) || !ledgerReachesBack(monthStart(before))) return null
  return { month: before, days: daily(before, daysInMonth(before)) }
}

/** What the month before the running one had spent by the same day; null as for `paceSeries`. */
export function spendLastMonthByNow(month: string, today = todayIso()): LastMonthByNow | null {
  const before = addMonths(month, -1)
  if (month !== monthOf(today) || !ledgerReachesBack(monthStart(before))) return null
  const last = sameDayIn(before, today)
  const rows = spendRows(monthStart(before), last)
  return { month: before, day: dayOfMonth(last), amount: spendTotal(rows, excludedCategoryIds('spend')) }
}

/** The day of a month that has the number of `day`, or the month's last when it is shorter. */
export function sameDayIn(month: string, day: string): string {
  return addDays(monthStart(month), Math.min(dayOfMonth(day), daysInMonth(month)) - 1)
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
  const parentIds = parentIdsById()
  return byDay(month, days, (sums) => {
    const groups = Map.groupBy(sums, ([category]) => parentIds.get(category) ?? category)
    return new Map([...groups].map(([group, ofGroup]) => [group, spendOfCategories(new Map(ofGroup))]))
  })
}

/** What a month had spent by the end of each of its first days. */
function dailySpend(month: string, days: number): number[] {
  return byDay(month, days, spendOfCategories)
}

/**
 * A figure for each of a month's first days, from the signed sum of each category by the end of that day. The sums run
 * on from day to day: they add the amounts in the order in which the month's total does, so the last day is that total
 * to the cent.
 */
function byDay<Figure>(
  month: string,
  days: number,
  figureOf: (sums: ReadonlyMap<string, number>) => Figure,
): Figure[] {
  if (days < 1) return []
  const excluded = excludedCategoryIds('spend')
  const rows = spendRows(monthStart(month), addDays(monthStart(month), days - 1))
  const rowsOfDays = Map.groupBy(rows, (row) => dayOfMonth(row.date))
  const sums = new Map<string, number>()
  return Array.from({ length: days }, (_, index) => {
    netByGroup(rowsOfDays.get(index + 1) ?? [], categoryOf, excluded, sums)
    return figureOf(sums)
  })
}
