/** A month's spending against its plan as a bar; places and widths in percent of the bar. */
export type SpendingBarModel = {
  blueW: number
  redW: number
  ticks: { kind: 'plan'; at: number }[]
  /** Which amount stands at the bar's right end. */
  end: 'plan' | 'spent' | null
}

/** Below this difference the plan stands at the bar's end. */
const barEndTolerance = 1e-9

/** Lays out the bar; without a plan it stands empty. */
export function layoutSpendingBar(spent: number, planned: number, hasPlan: boolean): SpendingBarModel {
  if (!hasPlan) return { blueW: 0, redW: 0, ticks: [], end: null }
  const scale = Math.max(spent, planned, 1)
  const plan = (planned / scale) * 100
  const isPlanAtEnd = plan >= 100 - barEndTolerance
  const isOver = spent > planned
  return {
    blueW: (Math.min(spent, planned) / scale) * 100,
    redW: isOver ? ((spent - planned) / scale) * 100 : 0,
    ticks: isPlanAtEnd ? [] : [{ kind: 'plan', at: plan }],
    end: isPlanAtEnd ? 'plan' : isOver && spent >= scale - barEndTolerance ? 'spent' : null,
  }
}

type BarLabel = { id: string; anchor: number; width: number; priority: number }

const barLabelGap = 6
const barLabelClearance = 10

/**
 * The left offset of each label in a row, or null where it would meet another or the row's ends. The label at the right
 * end is there already, `endWidth` wide.
 */
export function placeBarLabels(
  rowWidth: number,
  endWidth: number,
  labels: readonly BarLabel[],
): Record<string, number | null> {
  const occupied = endWidth > 0 ? [{ from: rowWidth - endWidth, to: rowWidth }] : []
  const fits = (x: number, width: number) =>
    x >= 0 &&
    x + width <= rowWidth + 0.5 &&
    occupied.every(({ from, to }) => x + width + barLabelClearance <= from || x >= to + barLabelClearance)

  const offsets: Record<string, number | null> = {}
  const inTurn = [...labels].sort((one, other) => other.priority - one.priority || one.anchor - other.anchor)
  for (const { id, anchor, width } of inTurn) {
    // Under its mark, or else beside it.
    const places = [anchor - width / 2, anchor - barLabelGap - width, anchor + barLabelGap]
    const x = places.find((place) => fits(place, width)) ?? null
    if (x !== null) occupied.push({ from: x, to: x + width })
    offsets[id] = x
  }
  return offsets
}
