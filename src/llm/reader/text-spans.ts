/** A place in a text; `end` is exclusive. */
export type Span = { at: number; end: number }

/** The place of words that stand in a row. */
export function spanOf(run: readonly Span[]): Span {
  return { at: run[0].at, end: run.at(-1)!.end }
}

export function lengthOf(words: readonly Span[]): number {
  const { at, end } = spanOf(words)
  return end - at
}

/** A text, as long as before, with blanks in place of a span. */
export function blank(text: string, { at, end }: Span): string {
  return text.slice(0, at) + ' '.repeat(end - at) + text.slice(end)
}

/** Spans of which none touches a longer one. */
export function longestApart<Found extends Span>(found: readonly Found[]): Found[] {
  const taken = new Set<number>()
  return found
    .toSorted((one, other) => other.end - other.at - (one.end - one.at))
    .filter(({ at, end }) => {
      const places = Array.from({ length: end - at }, (_, index) => at + index)
      if (places.some((place) => taken.has(place))) return false
      for (const place of places) taken.add(place)
      return true
    })
}
