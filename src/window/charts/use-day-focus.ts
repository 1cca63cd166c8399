import { type FocusEvent, type KeyboardEvent, useState } from 'react'

/** The column that the keyboard is on, and what the chart answers to it. Begins at today, or else at the last one. */
export function useDayFocus(columns: number, today: number | null) {
  const [column, setColumn] = useState<number | null>(null)
  const last = columns - 1
  const start = Math.max(0, (today ?? columns) - 1)
  return {
    // The month may have changed meanwhile.
    focused: column === null ? null : Math.min(column, last),
    onFocus({ target }: FocusEvent) {
      // A press of the mouse gives the focus too, but has its own tip.
      if (target.matches(':focus-visible')) setColumn(start)
    },
    onBlur: () => setColumn(null),
    onKeyDown(event: KeyboardEvent) {
      if (event.key === 'Escape') setColumn(null)
      const from = column ?? start
      const moves: Record<string, number> = { ArrowLeft: from - 1, ArrowRight: from + 1, Home: 0, End: last }
      if (!Object.hasOwn(moves, event.key)) return
      event.preventDefault()
      setColumn(Math.max(0, Math.min(moves[event.key], last)))
    },
  }
}
