/** How many rows are drawn before they come into view. */
const ahead = 20

/**
 * The places of the rows to draw, of `count` in all: those in view, from `first` up to `last`, and the focused one
 * wherever it is, or a key press would find nothing there.
 */
export function drawnRows(count: number, first: number, last: number, focused: number): number[] {
  // A list that became shorter is scrolled back only after it is drawn.
  const from = Math.max(0, Math.min(first, count - (last - first)) - ahead)
  const to = Math.min(count, last + ahead)
  const places = Array.from({ length: to - from }, (_, index) => from + index)
  if (focused < from) return [focused, ...places]
  return focused < to ? places : [...places, focused]
}
