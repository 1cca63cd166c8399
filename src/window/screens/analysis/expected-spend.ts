import type { MonthData } from './month-facts.ts'

/**
 * What a month is expected to cost. The forecast is built around today, so only the current month and those after it
 * have an estimate there; any other month goes by its own pace, which for a finished one is what it cost.
 */
export function expectedSpend({ month, analysis, overview }: MonthData): number {
  const estimate = analysis.projection.months.find(({ key, kind }) => key === month && kind !== 'actual')
  return estimate?.total ?? overview.pace.projectedSpend
}
