import { addMonths, daysInMonth } from '../../../bridge/days.ts'
import type { MonthAnalysis } from '../../../payloads/month-analysis.ts'
import type { MonthOverview } from '../../../payloads/month-overview.ts'
import { uiMonthName } from '../../texts/dates.ts'

/** What every tab is drawn from. */
export type MonthData = { month: string; analysis: MonthAnalysis; overview: MonthOverview }

export type MonthFacts = {
  /** Whether the month still runs, be it its last day, or is to come. */
  isUnfinished: boolean
  /** The day that the month has reached. */
  daysGone: number
  /** The month before, where the ledger holds all of it: half a month must not be compared with. */
  previous: { out: number; spent: number; spentByNow: number } | null
  /** What the month before is called beside an amount. */
  previousName: string
  /** The same day of the month before, or its last where it is shorter. */
  previousDay: number
}

/** What several tabs go by. */
export function monthFacts({ month, analysis, overview }: MonthData): MonthFacts {
  const { length, day } = overview.figures
  const isUnfinished = overview.pace.running || overview.pace.daysRemaining > 0
  const daysGone = isUnfinished ? Math.max(1, day) : length
  const monthBefore = addMonths(month, -1)
  const { isComparable, data, totalPrevious } = analysis.comparison
  return {
    isUnfinished,
    daysGone,
    previous: isComparable
      ? {
          out: analysis.outBefore,
          spent: totalPrevious,
          spentByNow: data[daysGone - 1].previous,
        }
      : null,
    previousName: uiMonthName(monthBefore, true),
    previousDay: Math.min(daysGone, daysInMonth(monthBefore)),
  }
}

/** By how many percent a value lies above its base; null without a base to compare with. */
export function changePercent(value: number, base: number | null | undefined): number | null {
  if (!base || base <= 0) return null
  // Adding 0 turns -0 into 0.
  return Math.round(((value - base) / base) * 100) + 0
}
