import { formatMoney } from '../texts/money.ts'
import type { ChartSpace } from './chart-space.ts'
import { chartTicks } from './scale.ts'

/** An amount that has a line across the chart. */
type AxisTick = { amount: number; text: string }

/** The amounts of an axis up to `largest`. */
export function axisTicks(largest: number): AxisTick[] {
  const amounts = chartTicks(largest)
  return amounts.map((amount) => ({ amount, text: moneyInSteps(amount, amounts[1]) }))
}

/** How far in the lines begin: at `least`, or beyond the widest amount. */
export function axisWidth(ticks: readonly AxisTick[], least: number, { px, textWidth }: ChartSpace): number {
  return Math.max(least, ...ticks.map(({ text }) => textWidth(text) + 8 * px))
}

/** As many of the evenly spaced lines as have room for their amounts. */
export function linesWithRoom<Line extends { y: number }>(lines: readonly Line[], px: number): Line[] {
  const every = lines.length > 1 ? Math.ceil((14 * px) / Math.abs(lines[1].y - lines[0].y)) : 1
  return lines.filter((_, index) => index % every === 0)
}

/** An amount in whole units, unless those beside it are less than one apart. */
export function moneyInSteps(amount: number, step = 1): string {
  return formatMoney(amount, { cents: step < 1 })
}
