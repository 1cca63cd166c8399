import { addMonths, dayOfMonth, monthEnd, monthOf, monthStart, monthsFromTo } from '../../bridge/days.ts'
import { firstLedgerMonth } from '../ledger/row-operations.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { currentMonth, monthEndOrToday } from '../money/today.ts'
import { mean } from './averages.ts'
import { dailySums } from './daily-sums.ts'
import { flowRows, type Rows, spendRows } from './ledger-rows.ts'
import { categoryOf, flowsOf, type PeriodFlows, spendByGroup, spendOfCategories, sum } from './spending.ts'
import { averagedMonths, comparableMonthBefore } from './whole-months.ts'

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

export type SpendingTrend = {
  /** `covered` from the month on in which the ledger begins; `averaged` where a month is part of the average. */
  periods: { period: string; total: number; covered: boolean; averaged: boolean }[]
  /** The mean of the months before the last one that the ledger knows whole. */
  averageTotal: number
}

/** What was spent in each month. */
export function spendingTrend(firstMonth: string, lastMonth: string): SpendingTrend {
  const spendOfMonths = monthlySpend(spendRows(monthStart(firstMonth), monthEndOrToday(lastMonth)))
  const ledgerStart = firstLedgerMonth()
  const lastFinished = lastMonth < currentMonth() ? lastMonth : addMonths(lastMonth, -1)
  const averaged = new Set(averagedMonths(firstMonth, lastFinished))
  const periods = monthsFromTo(firstMonth, lastMonth).map((month) => ({
    period: month,
    total: roundMoney(sum([...(spendOfMonths.get(month)?.values() ?? [])])),
    covered: ledgerStart !== null && ledgerStart <= month,
    averaged: averaged.has(month),
  }))
  const averagedTotals = periods.filter((period) => period.averaged).map(({ total }) => total)
  return { periods, averageTotal: roundMoney(mean(averagedTotals)) }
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
