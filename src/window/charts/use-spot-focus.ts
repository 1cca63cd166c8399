import { type FocusEvent, type KeyboardEvent, useState } from 'react'

/** Which of `count` parts of a chart the keyboard is on, and what the chart answers to it. Begins at `first`. */
export function useSpotFocus(count: number, first = count - 1) {
  const [spot, setSpot] = useState<number | null>(null)
  const within = (index: number) => Math.max(0, Math.min(index, count - 1))
  const start = within(first)
  return {
    // The month may have changed meanwhile.
    focused: spot === null ? null : within(spot),
    onFocus({ target }: FocusEvent) {
      // A press of the mouse gives the focus too, but has its own tip.
      if (target.matches(':focus-visible')) setSpot(start)
    },
    onBlur: () => setSpot(null),
    onKeyDown(event: KeyboardEvent) {
      if (event.key === 'Escape') setSpot(null)
      const from = spot ?? start
      const moves: Record<string, number> = {
        ...{ ArrowLeft: from - 1, ArrowRight: from + 1 },
        ...{ Home: 0, End: count - 1 },
      }
      if (!Object.hasOwn(moves, event.key)) return
      event.preventDefault()
      setSpot(within(moves[event.key]))
    },
  }
}
