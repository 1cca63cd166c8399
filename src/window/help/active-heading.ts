/** In pixels from the top of what scrolls: a heading above it has been reached. */
const readingLine = 120

/**
 * The last heading that has been reached. At the end of a page the later ones never get so far: there the one that the
 * person went to counts, given as `goalAtEnd`.
 */
export function activeHeading(tops: readonly { id: string; top: number }[], goalAtEnd: string): string {
  const reached = tops.findLastIndex(({ top }) => top < readingLine)
  const goal = tops.findIndex(({ id }) => id === goalAtEnd)
  return tops[Math.max(reached, goal)]?.id ?? ''
}
