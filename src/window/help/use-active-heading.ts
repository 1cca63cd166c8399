import { type RefObject, useLayoutEffect, useState } from 'react'
import { activeHeading } from './active-heading.ts'

/** The name of the heading that the reader is at, as the pane scrolls; empty above the first. `goal` was gone to last. */
export function useActiveHeading(pane: RefObject<HTMLElement | null>, ids: readonly string[], goal: string) {
  const [active, setActive] = useState('')
  useLayoutEffect(() => {
    const element = pane.current
    if (!element) return
    const follow = () => {
      const { top } = element.getBoundingClientRect()
      const tops = ids.map((id) => {
        const heading = element.querySelector(`#${CSS.escape(id)}`)
        return { id, top: heading ? heading.getBoundingClientRect().top - top : Number.POSITIVE_INFINITY }
      })
      const isAtEnd = element.scrollTop + element.clientHeight >= element.scrollHeight - 1
      setActive(activeHeading(tops, isAtEnd ? goal : ''))
    }
    follow()
    element.addEventListener('scroll', follow)
    return () => element.removeEventListener('scroll', follow)
  }, [pane, ids, goal])
  return active
}
