/** A label that wants to stand with its top at `top`. */
type WantedLabel = { top: number; height: number }

/** Moves labels apart that would overlap, within the bounds. Gives their tops in the order of the labels. */
export function spreadLabels(
  labels: readonly WantedLabel[],
  topBound: number,
  bottomBound: number,
): number[] {
  const tops = labels.map(({ top }) => top)
  // Sorting keeps the given order of equal ones.
  const downwards = labels.map((_, index) => index).sort((a, b) => tops[a] - tops[b])
  let cursor = topBound
  for (const index of downwards) {
    tops[index] = Math.max(tops[index], cursor)
    cursor = tops[index] + labels[index].height
  }
  cursor = bottomBound
  for (const index of downwards.reverse()) {
    tops[index] = Math.min(tops[index], cursor - labels[index].height)
    cursor = tops[index]
  }
  return tops
}
