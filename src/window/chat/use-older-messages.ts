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
    const messages = element.querySelectorAll('.message')
    // A new chat has none older, and none that stood first before.
    const firstBefore = added > 0 ? messages[added] : undefined
    if (firstBefore) {
      const moved = firstBefore.getBoundingClientRect().top - messages[0].getBoundingClientRect().top
      // Whether the browser has moved the view by itself or not. Messages that take their real height later it does hold.
      element.scrollTop = lastTop.current + moved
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
