import { type RefObject, useLayoutEffect, useState } from 'react'
import { firstMarkAfter, type HelpMarks, highlightHelpMatches } from './highlight.ts'

/** Where to: a page, a heading on it, words to mark. Each is new, so that the same one can be gone to again. */
export type Target = { href: string; anchor: string; words: string }

/**
 * Marks the words of the target in the page and brings it into view. Gives how many are marked, and the operation that
 * takes the marks away.
 */
export function useTarget(
  target: Target,
  pane: RefObject<HTMLElement | null> | null,
  text: RefObject<HTMLElement | null>,
): [count: number, clear: () => void] {
  const [marked, setMarked] = useState<HelpMarks | null>(null)
  // Before anything is painted.
  useLayoutEffect(() => {
    if (!pane?.current || !text.current) return
    const { anchor, words } = target
    const heading = anchor ? text.current.querySelector(`#${CSS.escape(anchor)}`) : null
    const found = highlightHelpMatches(text.current, words)
    const place = firstMarkAfter(found.marks, heading)
    if (place) place.scrollIntoView({ block: found.marks.length > 0 ? 'center' : 'start' })
    else pane.current.scrollTop = 0
    // What was pressed may have gone with the page before. The arrow keys then scroll this one.
    if (document.activeElement === document.body) pane.current.focus({ preventScroll: true })
    setMarked(found)
    return found.undo
  }, [target, pane, text])
  return [
    marked?.marks.length ?? 0,
    () => {
      marked?.undo()
      setMarked(null)
    },
  ]
}
