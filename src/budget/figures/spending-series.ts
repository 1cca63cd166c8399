import { addMonths, dayOfMonth, monthEnd, monthOf, monthStart, monthsFromTo } from '../../bridge/days.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { firstLedgerMonth } from '../ledger/row-operations.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { currentMonth, monthEndOrToday } from '../money/today.ts'
import { displayMerchant, merchantText } from '../names/display-name.ts'
import { mean } from './averages.ts'
import { dailySums } from './daily-sums.ts'
import { flowRows, type Rows, spendRows } from './ledger-rows.ts'
import {
  categoryOf,
  flowsOf,
  isSpending,
  type PeriodFlows,
  spendByGroup,
  spendOfCategories,
  sum,
} from './spending.ts'
import { averagedMonths, comparableMonthBefore } from './whole-months.ts'

/** The grey of the "Other" series, which a chart adds beyond its named categories. */
const otherSeriesColor = '#6B7280'

export type CashFlowMonth = { month: string } & Pick<
  PeriodFlows,
  'income' | 'expenses' | 'spend' | 'refundCredit' | 'net' | 'beyondSpending'
>

/** The money in and out of the last `count` months up to `month`, 24 at most, oldest first. */
export function cashFlowSeries(count: number, month: string): CashFlowMonth[] {
  const firstMonth = addMonths(month, 1 - clamp(count, 24))
  return monthsFromTo(firstMonth, month).map((each) => {
    const { purchases, refunds, rows, ...flows } = flowsOf(flowRows(monthStart(each), monthEndOrToday(each)))
    return { month: each, ...flows }
  })
}

function clamp(count: number, most: number): number {
  return Math.min(most, Math.max(1, count))
}

export type CategoryTrend = {
  /** `covered` from the month on in which the ledger begins; `averaged` where a month is part of the average. */
  periods: {
    period: string
    total: number
    byGroup: Record<string, number>
    covered: boolean
    averaged: boolean
  }[]
  /** The mean of the months before the last one that the ledger knows whole. */
  averageTotal: number
  coveredMonths: number
  topGroups: { id: string; label: string; color: string; total: number }[]
  currentIsPartial: true
  groupBy: 'category'
}

const topGroupCount = 8
const otherGroup = '__other'

/** The spend of each month by category: the largest categories by name, the others as one. */
export function categoryTrend(firstMonth: string, lastMonth: string): CategoryTrend {
  const spendOfMonths = monthlySpend(spendRows(monthStart(firstMonth), monthEndOrToday(lastMonth)))
  const totals = new Map<number, number>()
  for (const spend of spendOfMonths.values()) {
    for (const [id, value] of spend) totals.set(id, (totals.get(id) ?? 0) + value)
  }
  const top = [...totals].sort((one, other) => other[1] - one[1]).slice(0, topGroupCount)
  const topIds = new Set(top.map(([id]) => id))

  const ledgerStart = firstLedgerMonth()
  const lastFinished = lastMonth < currentMonth() ? lastMonth : addMonths(lastMonth, -1)
  const averaged = new Set(averagedMonths(firstMonth, lastFinished))
  const periods: CategoryTrend['periods'] = []
  for (const month of monthsFromTo(firstMonth, lastMonth)) {
    const byGroup: Record<string, number> = {}
    let total = 0
    for (const [id, value] of spendOfMonths.get(month) ?? []) {
      const group = topIds.has(id) ? String(id) : otherGroup
      byGroup[group] = roundMoney((byGroup[group] ?? 0) + value)
      total += value
    }
    const covered = ledgerStart !== null && ledgerStart <= month
    periods.push({ period: month, total: roundMoney(total), byGroup, covered, averaged: averaged.has(month) })
  }

  const topGroups = top.map(([id, total]) => {
    return { id: String(id), ...labelOf(id), total: roundMoney(total) }
  })
  const others = periods.flatMap(({ byGroup }) => byGroup[otherGroup] ?? [])
  if (others.length > 0) {
    topGroups.push({
      id: otherGroup,
      label: 'Other',
      color: otherSeriesColor,
      total: roundMoney(sum(others)),
    })
  }
  const averagedTotals = periods.filter((period) => period.averaged).map(({ total }) => total)
  return {
    periods,
    averageTotal: roundMoney(mean(averagedTotals)),
    coveredMonths: averagedTotals.length,
    topGroups,
    currentIsPartial: true,
    groupBy: 'category',
  }
}

function labelOf(categoryId: number) {
  const { name = 'Uncategorized', color = otherSeriesColor } = categoriesById().get(categoryId) ?? {}
  return { label: name, color }
}

/** The spend by category of each month that has rows. Refunds are netted within a category's month. */
function monthlySpend(rows: Rows): Map<string, Map<number, number>> {
  const rowsOfMonths = Map.groupBy(rows, (row) => monthOf(row.date))
  return new Map([...rowsOfMonths].map(([month, each]) => [month, spendByGroup(each, categoryOf)]))
}

export type DailyCurve = {
  /** `current` and `previous` are what the two months had spent by the end of the day, `spent` is that day's own. */
  data: { day: number; spent: number; current: number; previous: number }[]
  /** Whether the ledger holds all of the month before; if not, it must not be compared with. */
  isComparable: boolean
  totalCurrent: number
  totalPrevious: number
}

/** What a month had spent by the end of each day, beside the month before. Always 31 days; the rest stays level. */
export function dailySpendCurve(month: string): DailyCurve {
  const before = addMonths(month, -1)
  const current = spendByDay(month, monthEndOrToday(month))
  const previous = spendByDay(before, monthEnd(before))
  return {
    data: current.map((total, index) => ({
      day: index + 1,
      // A day that brought back more than it took has spent nothing.
      spent: Math.max(0, roundToUnit(total - (current[index - 1] ?? 0))),
      current: total,
      previous: previous[index],
    })),
    isComparable: comparableMonthBefore(month) !== null,
    totalCurrent: current[30],
    totalPrevious: previous[30],
  }
}

function spendByDay(month: string, end: string): number[] {
  const days = dailySums(month, dayOfMonth(end)).map(spendOfCategories)
  return Array.from({ length: 31 }, (_, index) => days[index] ?? days.at(-1))
}

export type CategoryAverage = { average: number; monthsWithData: number }

/**
 * What each category, by its id, took a month on average: over those of the `count` months before `month`, 12 at most,
 * that the ledger knows whole. Who plans the very month in which the ledger begins has that one, once it is over.
 */
export function categoryAverages(count: number, month: string): Map<number, CategoryAverage> {
  const before = averagedMonths(addMonths(month, -clamp(count, 12)), addMonths(month, -1))
  const months = before.length > 0 || month >= currentMonth() ? before : averagedMonths(month, month)
  const rows = months.flatMap((each) => spendRows(monthStart(each), monthEnd(each)))
  const monthlyValues = [...monthlySpend(rows).values()].flatMap((spend) => [...spend])
  return new Map(
    [...Map.groupBy(monthlyValues, ([id]) => id)].map(([id, values]) => {
      const total = sum(values.map(([, value]) => value))
      return [id, { average: roundMoney(total / months.length), monthsWithData: values.length }]
    }),
  )
}

export type TopMerchant = {
  merchant: string
  total: number
  count: number
  categoryName: string
  categoryColor: string
}

/** The merchants that charged most in a month, largest first. Refunds do not count here. */
export function topMerchants(month: string, count: number): TopMerchant[] {
  const merchants = new Map<string, { total: number; count: number; category: number }>()
  for (const row of spendRows(monthStart(month), monthEndOrToday(month))) {
    if (!isSpending(row) || row.amount >= 0) continue
    const name = displayMerchant(merchantText(row))
    if (name === '') continue
    const merchant = merchants.get(name) ?? { total: 0, count: 0, category: categoryOf(row) }
    merchant.total -= row.amount
    merchant.count++
    merchants.set(name, merchant)
  }
  return [...merchants]
    .sort(([, one], [, other]) => other.total - one.total)
    .slice(0, count)
    .map(([merchant, { total, count, category }]) => {
      const { label, color } = labelOf(category)
      return { merchant, total: roundMoney(total), count, categoryName: label, categoryColor: color }
    })
}
