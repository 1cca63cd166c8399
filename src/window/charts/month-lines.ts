import { axisTicks, axisWidth, linesWithRoom } from './axis.ts'
import type { ChartSpace } from './chart-space.ts'
import { type Dot, short } from './dots.ts'

/** The running total of each day; null for a day that has none. */
type DailyTotals = readonly (number | null)[]

export type MonthLines = {
  days: number
  current: DailyTotals
  previous: DailyTotals
  plan: number | null
}

const plotTop = 16
const plotRight = 992
const leastAxisWidth = 44

/** Lays out the running totals of two months over the same days. */
export function layoutMonthLines(
  { days, current, previous, plan }: MonthLines,
  height: number,
  space: ChartSpace,
) {
  const plotBottom = height - 30
  const largest = Math.max(0, ...[...current, ...previous, plan].filter((value) => value !== null))
  const ticks = axisTicks(largest)
  const left = axisWidth(ticks, leastAxisWidth, space)
  // The last line across can lie below the largest value, which must fit all the same.
  const scaleTop = 1.04 * Math.max(1, largest, ticks.at(-1)!.amount)
  const dayWidth = (plotRight - left) / Math.max(1, days - 1)
  const xOf = (day: number) => left + (day - 1) * dayWidth
  const yOf = (amount: number) => plotBottom - (amount / scaleTop) * (plotBottom - plotTop)
  const pointsOf = (totals: DailyTotals): Dot[] =>
    totals
      .slice(0, days)
      .flatMap((total, index) => (total === null ? [] : { x: xOf(index + 1), y: yOf(total) }))

  return {
    left,
    dayWidth,
    plotTop,
    plotBottom,
    xOf,
    yOf,
    lines: linesWithRoom(
      ticks.map(({ amount, text }) => ({ y: yOf(amount), text })),
      space.px,
    ),
    current: pointsOf(current),
    previous: pointsOf(previous),
    planY: plan !== null && plan > 0 ? yOf(plan) : null,
  }
}

/** The points of a line as an element takes them. */
export function linePoints(points: readonly Dot[]): string {
  return points.map(({ x, y }) => `${short(x)} ${short(y)}`).join(' ')
}
