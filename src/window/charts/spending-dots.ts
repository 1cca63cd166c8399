import { niceUnit } from './scale.ts'

/** What the dots of a month are laid out from. Each day holds the running total of every category group. */
export type SpendingDotsInput = {
  /** In whole pixels. */
  width: number
  days: number
  /** Whether it is the current month, whose days end today. */
  running: boolean
  thisDays: readonly (readonly number[])[]
  lastDays: readonly (readonly number[])[] | null
  plan: number | null
}

export type SpendingDotsLayout = {
  width: number
  /** The width of a column. */
  pitch: number
  radius: number
  /** From dot to dot, upwards and sideways. */
  dotPitch: number
  /** Dots side by side in a row of a column. */
  across: number
  /** What one dot stands for. */
  unit: number
  fills: { x: number; y: number; group: number }[]
  /** Last month's dots; faint after today. */
  hollows: { x: number; y: number; faint: boolean }[]
  cols: DotDay[]
  /** The middle of each column. */
  xs: number[]
  /** The day of the month, in the current month alone. */
  today: number | null
  todayX: number | null
  planY: number | null
}

type DotDay = {
  /** The running totals of this month and the last; null where there is none to show. */
  own: number | null
  last: number | null
  /** Last month had no such day, and all of it is meant. */
  whole: boolean
  /** The upper edge of the highest dot; of the lowest place where there is none. */
  top: number
}

export const dotBaselineY = 196
const dotTopY = 18
export const dotAxisLabelY = 222
export const dotChartHeight = 228

const leastBaseDotRadius = 1.6
const maxBaseDotRadius = 3.6
const maxDotRadius = 4.6
/** From dot to dot at the largest base radius; it grows with the radius. */
const dotRowPitch = 8.4
const radiusPerColumn = 0.36
/** How much further apart the dots of two columns are than those of one. */
const columnGap = 3

/** Lays out a month's spending as a column of dots for each day. */
export function layoutSpendingDots(input: SpendingDotsInput): SpendingDotsLayout {
  const { days, running, thisDays } = input
  const width = Math.max(1, input.width)
  // Compared by the same day: what a longer month went on with has no column here.
  const lastDays = (running && input.lastDays?.slice(0, days)) || []
  const columns = Math.max(days, 1)
  const pitch = width / columns
  const own = thisDays.map(total)
  const last = lastDays.map(total)
  const plan = input.plan ?? 0
  const grid = largestDots(pitch, Math.max(0, plan, ...own, ...last))
  const { dotPitch, across, unit } = grid

  const today = running ? thisDays.length : null
  const xs = Array.from({ length: columns }, (_, column) => (column + 0.5) * pitch)
  const dotAt = (column: number, place: number) => ({
    x: xs[column] + ((place % across) - (across - 1) / 2) * dotPitch,
    y: dotBaselineY - Math.floor(place / across) * dotPitch,
  })

  const layout: SpendingDotsLayout = {
    ...{ width, pitch, ...grid, xs, today },
    ...{ fills: [], hollows: [], cols: [] },
    todayX: today ? xs[today - 1] : null,
    planY: null,
  }
  if (plan > 0) layout.planY = dotValueY(layout, plan)

  for (const column of xs.keys()) {
    const isAhead = today !== null && column >= today
    // A shorter month stands still after its last day, as far as this month has come.
    const lastTotal = last[column] ?? (isAhead ? null : (last.at(-1) ?? null))

    let place = 0
    for (const [group, count] of groupDotCounts(thisDays[column] ?? [], unit).entries()) {
      for (const end = place + count; place < end; place++) {
        layout.fills.push({ ...dotAt(column, place), group })
      }
    }
    // Only where last month was ahead; after today, where there is nothing else, all of it.
    const lastCount = Math.round((lastTotal ?? 0) / unit)
    for (; place < lastCount; place++) layout.hollows.push({ ...dotAt(column, place), faint: isAhead })

    layout.cols.push({
      own: own[column] ?? null,
      last: lastTotal,
      whole: lastTotal !== null && column >= last.length,
      top: Math.max(dotTopY, dotAt(column, Math.max(0, place - 1)).y - grid.radius),
    })
  }
  return layout
}

/**
 * How many dots each group gets of a day. Rounding the sum as it grows, and not each group by itself, makes them come to
 * the day's total however it is divided.
 */
export function groupDotCounts(groups: readonly number[], unit: number): number[] {
  let sum = 0
  let counted = 0
  return groups.map((amount) => {
    const before = counted
    sum += Math.max(0, amount)
    counted = Math.round(sum / unit)
    return counted - before
  })
}

/** Where an amount ends on the chart: the upper edge of the row that its last dot would fill. */
function dotValueY(
  { dotPitch, unit, across }: Pick<SpendingDotsLayout, 'dotPitch' | 'unit' | 'across'>,
  amount: number,
): number {
  return dotBaselineY + dotPitch / 2 - (Math.max(0, amount) / unit / across) * dotPitch
}

/** The largest dots that a column has room for, unless they would have to stand for more money than smaller ones. */
function largestDots(pitch: number, most: number) {
  const fitting = pitch * radiusPerColumn
  const base = dotGrid(Math.max(leastBaseDotRadius, Math.min(maxBaseDotRadius, fitting)), pitch, most)
  const largest = Math.min(maxDotRadius, fitting)
  // Counted in steps, since tenths do not add up exactly.
  for (let step = 0; largest - step / 10 > base.radius + 1e-9; step++) {
    const larger = dotGrid(largest - step / 10, pitch, most)
    if (larger.unit <= base.unit) return larger
  }
  return base
}

function dotGrid(radius: number, pitch: number, most: number) {
  const dotPitch = (radius * dotRowPitch) / maxBaseDotRadius
  const across = Math.max(1, Math.floor((pitch - columnGap) / dotPitch))
  const rows = Math.floor((dotBaselineY - dotTopY) / dotPitch) + 1
  return { radius, dotPitch, across, unit: niceUnit(most / (rows * across)) }
}

function total(groups: readonly number[]): number {
  return groups.reduce((sum, amount) => sum + amount, 0)
}
