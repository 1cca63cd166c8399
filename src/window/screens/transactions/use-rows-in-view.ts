import { type RefObject, useLayoutEffect, useState } from 'react'
import { flushSync } from 'react-dom'

/** In pixels, as the style sheet has it. */
export const rowHeight = 38
/** How many rows go by until others are drawn. */
const step = 10

/** The places of the first and the last row in view, as if the list had no end, while the page scrolls. */
export function useRowsInView(list: RefObject<HTMLElement | null>): [first: number, last: number] {
  const [first, setFirst] = useState(0)
  const [last, setLast] = useState(0)
  useLayoutEffect(() => {
    const look = () => {
      const { top } = list.current!.getBoundingClientRect()
      setFirst(Math.floor(-top / rowHeight / step) * step)
      setLast(Math.ceil((window.innerHeight - top) / rowHeight / step) * step)
    }
    // Within the same frame, or the list would show gaps.
    const lookAgain = () => flushSync(look)
    look()
    window.addEventListener('scroll', lookAgain, true)
    window.addEventListener('resize', lookAgain)
    return () => {
      window.removeEventListener('scroll', lookAgain, true)
      window.removeEventListener('resize', lookAgain)
    }
  }, [list])
  return [first, last]
}
