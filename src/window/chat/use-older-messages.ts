import { type RefObject, useLayoutEffect, useRef } from 'react'
import { mainRpc } from '../main-rpc.ts'

/** So far from the top the next ones are asked for, and stand there before anyone sees the gap. */
const aheadPixels = 800

/** Has the older messages come as one scrolls up in `view`, while what one reads stays in its place. */
export function useOlderMessages(view: RefObject<HTMLElement | null>, olderItems: number) {
  const olderBefore = useRef(olderItems)
  const lastTop = useRef(0)

  useLayoutEffect(() => {
    const { current: element } = view
    const added = olderBefore.current - olderItems
    olderBefore.current = olderItems
    if (!element) return
    if (added > 0) {
      const messages = element.querySelectorAll('.message')
      const [first, firstBefore] = [messages[0], messages[added]].map((each) => each.getBoundingClientRect())
      // Whether the browser has moved the view by itself or not. Messages that take their real height later it does hold.
      element.scrollTop = lastTop.current + firstBefore.top - first.top
    }
    let isAsked = olderItems === 0
    const onScroll = () => {
      lastTop.current = element.scrollTop
      if (isAsked || element.scrollTop > aheadPixels) return
      isAsked = true
      mainRpc.showOlderChat().catch(() => {})
    }
    element.addEventListener('scroll', onScroll)
    return () => element.removeEventListener('scroll', onScroll)
  }, [view, olderItems])
}
