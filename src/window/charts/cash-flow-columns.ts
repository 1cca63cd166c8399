import { axisTicks, axisWidth, linesWithRoom } from './axis.ts'
import { type ChartSpace, chartWidth } from './chart-space.ts'
import { type Dot, dotPitch, dotRadius } from './dots.ts'
import { niceUnit } from './scale.ts'

/** What came in and went out in a month, and its name. */
export type CashFlowMonth = { label: string; income: number; expenses: number; net: number }

const across = 5
const leastAxisWidth = 52
/** What the dots keep off the zero line. */
const zeroGap = 3

/** Lays out the money in above a zero line, and the money out below it. */
export function layoutCashFlow(months: readonly CashFlowMonth[], height: number, space: ChartSpace) {
  const { px } = space
  const zeroY = Math.round((height - 20) / 2)
  const largestIn = Math.max(0, ...months.map(({ income }) => income))
  const largestOut = Math.max(0, ...months.map(({ expenses }) => expenses))
  const largest = Math.max(largestIn, largestOut)
  const rows = Math.max(1, Math.floor((zeroY - 50) / dotPitch))
  const unit = niceUnit(Math.max(1, largest) / (rows * across))
  const heightOf = (amount: number) => (amount / unit / across) * dotPitch

  const ticks = axisTicks(largest)
  const left = axisWidth(ticks, leastAxisWidth, space)
  const width = (chartWidth - left) / Math.max(1, months.length)
  const columnOf = (amount: number, index: number, direction: -1 | 1) => {
    const count = Math.max(0, Math.round(amount / unit))
    const middle = left + (index + 0.5) * width
    const dots: Dot[] = Array.from({ length: count }, (_, place) => ({
      x: middle + ((place % across) - (across - 1) / 2) * dotPitch,
      y: zeroY + direction * (Math.floor(place / across) * dotPitch + dotRadius + zeroGap),
    }))
    return { dots, end: zeroY + direction * Math.ceil(count / across) * dotPitch }
  }
  const columns = months.map(({ income, expenses }, index) => ({
    middle: left + (index + 0.5) * width,
    in: columnOf(income, index, -1),
    out: columnOf(expenses, index, 1),
  }))

  const lines = linesWithRoom(
    ticks.map(({ amount, text }) => ({ amount, y: zeroY - heightOf(amount), text })),
    px,
  ).slice(1)
  return {
    unit: largest > 0 ? unit : null,
    left,
    width,
    zeroY,
    zeroText: ticks[0].text,
    columns,
    // A side without dots as high as a line has no use for it.
    lines: [
      ...lines.filter(({ amount }) => amount <= largestIn),
      ...lines
        .filter(({ amount }) => amount <= largestOut)
        .map(({ y, text }) => ({ y: 2 * zeroY - y, text })),
    ],
    /** How far the dots reach, up and down. */
    top: Math.min(zeroY, ...columns.map((column) => column.in.end)),
    bottom: Math.max(zeroY, ...columns.map((column) => column.out.end)),
  }
}
