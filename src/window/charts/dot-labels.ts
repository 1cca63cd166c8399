import { dotAxisLabelY, dotBaselineY, type SpendingDotsLayout } from './spending-dots.ts'

/** What a label or a dot takes up. */
type LabelBox = { x0: number; x1: number; y0: number; y1: number }

/** A label in its place, and the side of its box that its text is drawn from. */
export type PlacedLabel = LabelBox & { anchor: 'start' | 'middle' | 'end' }

/** The labels of the daily dots; null is one that found no place. */
export type DotLabels = {
  oneDot: PlacedLabel
  plan: PlacedLabel | null
  today: PlacedLabel | null
  /** Under the first column. */
  one: PlacedLabel | null
  /** Under the last column. */
  end: PlacedLabel | null
}

/** How far the plan's words reach above and below their line's height; the line itself is under them. */
const planLabelTop = 15
const planLabelBottom = 2
const oneDotHeight = 13

/** Places the labels around the dots, each text as wide as `widths` says. */
export function placeDotLabels(
  layout: SpendingDotsLayout,
  widths: Record<keyof DotLabels, number>,
): DotLabels {
  const { width, xs, todayX } = layout
  const top = dotsTop(layout, widths.oneDot)
  const oneDot = placeAtEdge('end', widths.oneDot, width, { y0: top, y1: top + oneDotHeight })
  const today = todayX === null ? null : placeUnder(todayX, widths.today, width)
  const end = placeUnder(xs[xs.length - 1], widths.end, width)
  const one = placeUnder(xs[0], widths.one, width)
  const isFree = (label: LabelBox, others: (LabelBox | null)[]) =>
    !others.some((other) => other && boxesOverlap(label, other, 6))
  return {
    oneDot,
    plan: placePlan(layout, widths.plan, oneDot),
    today,
    one: isFree(one, [today, end]) ? one : null,
    end: isFree(end, [today]) ? end : null,
  }
}

/** Where the picture begins: what the dots leave empty above them is cut off, and the words come down to them. */
function dotsTop(layout: SpendingDotsLayout, oneDotWidth: number): number {
  const { width, radius, fills, hollows, planY } = layout
  const edges = [...fills, ...hollows].map(({ x, y }) => {
    const isUnderLabel = x + radius > width - oneDotWidth
    return y - radius - (isUnderLabel ? oneDotHeight + 2 : 0)
  })
  // Both labels above the line stand on one height.
  if (planY !== null) edges.push(planY - planLabelTop)
  return Math.min(dotBaselineY - oneDotHeight, ...edges)
}

function boxesOverlap(one: LabelBox, other: LabelBox, margin: number): boolean {
  return (
    one.x0 < other.x1 + margin &&
    other.x0 < one.x1 + margin &&
    one.y0 < other.y1 + margin &&
    other.y0 < one.y1 + margin
  )
}

/** On the plan's line, at the left or else at the right, wherever it meets neither a dot nor the other label. */
function placePlan(
  { width, radius, fills, hollows, planY }: SpendingDotsLayout,
  labelWidth: number,
  oneDot: LabelBox,
): PlacedLabel | null {
  if (planY === null) return null
  const height = { y0: planY - planLabelTop, y1: planY - planLabelBottom }
  const dots = [...fills, ...hollows].map(({ x, y }) => ({
    ...{ x0: x - radius, x1: x + radius },
    ...{ y0: y - radius, y1: y + radius },
  }))
  const places = (['start', 'end'] as const).map((side) => placeAtEdge(side, labelWidth, width, height))
  const isFree = (label: LabelBox) =>
    !boxesOverlap(label, oneDot, 8) && !dots.some((dot) => boxesOverlap(label, dot, 2))
  return places.find(isFree) ?? null
}

/** Under the middle of a column, or at the chart's edge where it would pass that. */
function placeUnder(x: number, labelWidth: number, width: number): PlacedLabel {
  const height = { y0: dotAxisLabelY - 10, y1: dotAxisLabelY + 3 }
  const x0 = x - labelWidth / 2
  if (x0 < 0) return placeAtEdge('start', labelWidth, width, height)
  if (x0 + labelWidth > width) return placeAtEdge('end', labelWidth, width, height)
  return { anchor: 'middle', x0, x1: x0 + labelWidth, ...height }
}

function placeAtEdge(
  anchor: 'start' | 'end',
  labelWidth: number,
  width: number,
  height: Pick<LabelBox, 'y0' | 'y1'>,
): PlacedLabel {
  const x0 = anchor === 'start' ? 0 : width - labelWidth
  return { anchor, x0, x1: x0 + labelWidth, ...height }
}
