/** How many rows are drawn before they come into view. */
const ahead = 20

/**
 * The places of the rows to draw, of `count` in all: those in view, from `first` up to `last`, and wherever they are
 * those to `keep`. A key press would find nothing at a focused row that is not there.
 */
export function drawnRows(count: number, first: number, last: number, keep: readonly number[]): number[] {
  // A list that became shorter is scrolled back only after it is drawn.
  const from = Math.max(0, Math.min(first, count - (last - first)) - ahead)
  const to = Math.min(count, last + ahead)
  const places = Array.from({ length: to - from }, (_, index) => from + index)
  return [...new Set([...keep, ...places])].sort((one, other) => one - other)
}
