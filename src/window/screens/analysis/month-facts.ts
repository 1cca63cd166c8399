import type { MonthAnalysis } from '../../../payloads/month-analysis.ts'
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { uiMonthName } from '../../texts/dates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { monthFigures } from '../spending/month-head.ts'

/** What every tab is drawn from. */
export type MonthData = { month: string; analysis: MonthAnalysis; overview: MonthOverview }

export type MonthFacts = {
  spent: number
  /** With what was carried in; 0 without a plan. */
  planned: number
  /** Whether days of the month are still to come. */
  isRunning: boolean
  days: number
  /** The day that the month has reached. */
  daysGone: number
  previous: MonthAnalysis['cashflow'][number] | null
  /** What the month before is called beside an amount. */
  previousName: string
}

/** What several tabs go by. */
export function monthFacts({ analysis, overview }: MonthData): MonthFacts {
  const { spent, planned, length, day } = monthFigures(overview)
  const isRunning = overview.pace.daysRemaining > 0
  const previous = analysis.cashflow.at(-2) ?? null
  return {
    spent,
    planned: Math.max(0, planned),
    isRunning,
    days: length,
    daysGone: isRunning ? Math.max(1, day) : length,
    previous,
    previousName: previous ? uiMonthName(previous.month, true) : uiTexts.analysis.lastMonth,
  }
}

/** By how many percent a value lies above its base; null without a base to compare with. */
export function changePercent(value: number, base: number | null | undefined): number | null {
  if (!base || base <= 0) return null
  // Adding 0 turns -0 into 0.
  return Math.round(((value - base) / base) * 100) + 0
}

/** What was spent on each day of the month; nothing on the days to come. */
export function dailySpend({ data }: MonthAnalysis['comparison'], { days, daysGone }: MonthFacts): number[] {
  return Array.from({ length: days }, (_, index) => {
    if (index >= daysGone || !data[index]) return 0
    return Math.max(0, data[index].current - (data[index - 1]?.current ?? 0))
  })
}
