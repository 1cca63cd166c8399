import { useLayoutEffect, useRef } from 'react'
import { followsOn } from './follow-end.ts'

/**
 * As the `ref` of what scrolls: keeps the end of a conversation in view while it grows, but never scrolls the last
 * question away over a long answer. Who scrolls up is left alone, until they are back at the end or ask again.
 */
export function useFollowEnd(messages: number) {
  const view = useRef<HTMLDivElement>(null)
  const isFollowing = useRef(true)

  useLayoutEffect(() => {
    const { current: element } = view
    if (!element) return
    let lastTop = 0
    const onScroll = () => {
      const { scrollTop, scrollHeight, clientHeight } = element
      isFollowing.current = followsOn(isFollowing.current, {
        toEnd: scrollHeight - clientHeight - scrollTop,
        moved: scrollTop - lastTop,
      })
      lastTop = scrollTop
    }
    const sizes = new ResizeObserver(() => {
      if (isFollowing.current) scrollOn(element)
    })
    for (const watched of [element, ...element.children]) sizes.observe(watched)
    element.addEventListener('scroll', onScroll)
    return () => {
      sizes.disconnect()
      element.removeEventListener('scroll', onScroll)
    }
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new message brings the end into view.
  useLayoutEffect(() => {
    isFollowing.current = true
    if (view.current) scrollOn(view.current)
  }, [messages])

  return view
}

function scrollOn(view: HTMLElement) {
  const question = [...view.querySelectorAll<HTMLElement>('.message.user')].at(-1)
  // Without a question there is no end to follow, only offers to be read from the top.
  if (!question) return
  const top = question.getBoundingClientRect().top - view.getBoundingClientRect().top + view.scrollTop
  view.scrollTop = Math.max(view.scrollTop, top - 8)
}
