type Size = { width: number; height: number }
type Box = { left: number; right: number; top: number }

/** How far a tip stands from its point, and how far it keeps from the window's edges. */
const gap = 14
const edge = 8

/**
 * Where the tip of a point in a chart stands in the window: to the point's right, or to its left where there is no
 * room. `isCovered` tells whether something else than the chart is seen at a place in the window.
 */
export function tipPlace(
  chart: Box,
  point: { x: number; y: number },
  tip: Size,
  view: Size,
  isCovered: (x: number, y: number) => boolean,
): { left: number; top: number } {
  const x = chart.left + point.x
  const half = tip.height / 2
  const y = Math.max(edge + half, Math.min(chart.top + point.y, view.height - edge - half))
  const right = x + gap + tip.width
  const hasNoRoom =
    right > Math.min(chart.right, view.width - edge) || isCovered(Math.min(right, view.width - 1), y)
  // A tip as wide as its chart would otherwise begin outside the window.
  return { left: hasNoRoom ? Math.max(edge, x - gap - tip.width) : x + gap, top: y - half }
}
