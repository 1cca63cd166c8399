import { dayOfMonth, daysInMonth, monthOf } from '../../bridge/days.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { lastDayBeside, todayIso } from '../money/today.ts'
import { type DaySums, dailySums } from './daily-sums.ts'
import { spendOfCategories } from './spending.ts'
import { comparableMonthBefore } from './whole-months.ts'

/** How far a month has gone. */
export type MonthPace = {
  /** How much of the month is gone, in percent. */
  dayProgress: number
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

/** What the month before had spent by the same day. */
export type LastMonthByNow = {
  month: string
  day: number
  amount: number
  /** How much more than that the running month has spent. */
  difference: number
}

export function monthPace(month: string): MonthPace {
  const days = daysInMonth(month)
  const elapsed = elapsedDays(month, todayIso())
  return { dayProgress: roundMoney((elapsed / days) * 100), daysRemaining: days - elapsed }
}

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
