import { axisTicks, axisWidth, linesWithRoom } from './axis.ts'
import { type ChartSpace, chartWidth } from './chart-space.ts'
import { type Dot, dotPitch, dotRadius } from './dots.ts'
import { labelsWithRoom } from './fit-text.ts'
import { niceUnit } from './scale.ts'

/** One column of a `DotColumnChart`. */
export type DotColumn = {
  /** What stands under it; "" for nothing. */
  label: string
  value: number
  /** Drawn in the colour of the lines, as a month without data. */
  faint?: boolean
  /** The plain blue of data by default. */
  color?: string
  /** The dots from this amount on are rings. */
  hollowFrom?: number
  /** By default the label and the amount. */
  tip?: string
}

export type DotColumnOptions = { height: number; showTicks: boolean; perRow: number }

const plotTop = 28
const leastAxisWidth = 52
/** What the chart keeps below its lowest dots. */
const footHeight = 34

/** Lays out columns of dots, as far up as there are any. */
export function layoutDotColumns(
  columns: readonly DotColumn[],
  { height, showTicks, perRow }: DotColumnOptions,
  space: ChartSpace,
) {
  const { px } = space
  const baseline = height - footHeight
  const largest = Math.max(0, ...columns.map(({ value }) => value))
  const ticks = showTicks ? axisTicks(largest) : []
  const left = showTicks ? axisWidth(ticks, leastAxisWidth, space) : 0

  const width = (chartWidth - left) / Math.max(1, columns.length)
  const across = Math.max(1, Math.min(perRow, Math.floor((width - 8) / dotPitch)))
  const rows = Math.max(1, Math.floor((baseline - plotTop) / dotPitch))
  const unit = niceUnit(Math.max(1, largest) / (rows * across))
  const heightOf = (amount: number) => (amount / unit / across) * dotPitch

  const filled = new Map<string, Dot[]>()
  const hollow = new Map<string, Dot[]>()
  const tops = columns.map((column, index) => {
    const count = Math.max(0, Math.round(column.value / unit))
    const color = column.faint ? 'var(--chart-rule)' : (column.color ?? 'var(--data)')
    const middle = left + (index + 0.5) * width
    for (let place = 0; place < count; place++) {
      const isHollow = column.hollowFrom !== undefined && place * unit >= column.hollowFrom
      const dots = isHollow ? hollow : filled
      if (!dots.has(color)) dots.set(color, [])
      dots.get(color)!.push({
        x: middle + ((place % across) - (across - 1) / 2) * dotPitch,
        y: baseline - Math.floor(place / across) * dotPitch - dotRadius,
      })
    }
    return baseline - Math.ceil(count / across) * dotPitch
  })

  const labels = columns.map(({ label }, index) => ({ x: left + (index + 0.5) * width, text: label }))
  return {
    unit: largest > 0 ? unit : null,
    left,
    width,
    baseline,
    /** The upper edge of each column's dots, and of all of them. */
    tops,
    top: Math.min(baseline - 2 * dotPitch, ...tops),
    bottom: baseline + footHeight * px,
    lines: linesWithRoom(
      ticks.map(({ amount, text }) => ({ y: baseline - heightOf(amount), text })),
      px,
    ),
    filled: [...filled],
    hollow: [...hollow],
    labels: labelsWithRoom(labels, space),
  }
}
