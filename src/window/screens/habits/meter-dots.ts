import type { Dot } from '../../charts/dots.ts'

/** Where the dots of a row stand, in the units of its drawing. */
export type DotRow = { radius: number; pitch: number; left: number; middle: number; height: number }

/** The months of a runway. */
export const monthRow: DotRow = { radius: 6, pitch: 22, left: 8, middle: 10, height: 20 }
/** What stands in a table's row. */
export const smallRow: DotRow = { radius: 3.5, pitch: 11, left: 4.5, middle: 4.5, height: 9 }

const fewestMonths = 12
const mostMonths = 24

/** How many months a runway is drawn with: all that are covered and the target, as far as they fit. */
export function runwayLength(months: number, target: number): number {
  return Math.min(mostMonths, Math.max(fewestMonths, target, Math.ceil(months)))
}

/** The dots of a row that are lit, the one that is lit in part, and those that are not lit to the full. */
export function meterDots(row: DotRow, count: number, lit: number) {
  const full = Math.max(0, Math.min(count, Math.floor(lit)))
  const part = full < count ? Math.max(0, lit - full) : 0
  const dots = Array.from({ length: count }, (_, index) => dotAt(row, index))
  return {
    on: dots.slice(0, full),
    off: dots.slice(full),
    /** The left part of the first dot that is off, as wide as it is lit. */
    part: part > 0 ? { dot: dots[full], x: dots[full].x - row.radius, width: part * 2 * row.radius } : null,
  }
}

/** Where the dot with this index stands. */
export function dotAt({ left, pitch, middle }: DotRow, index: number): Dot {
  return { x: left + pitch * index, y: middle }
}
