import { useCallback, useState } from 'react'

/** Whether the element that takes the `ref` is narrower than `width`. */
export function useNarrow(width: number) {
  const [isNarrow, setNarrow] = useState(false)
  const ref = useCallback(
    (element: HTMLElement | null) => {
      if (!element) return
      const measure = () => setNarrow(element.clientWidth < width)
      // At once, so that the first drawing is right.
      measure()
      const observer = new ResizeObserver(measure)
      observer.observe(element)
      return () => observer.disconnect()
    },
    [width],
  )
  return { isNarrow, ref }
}
