import { useLayoutEffect, useRef } from 'react'

/**
 * The `ref` of a panel that a row opens. Opened by keyboard, it takes the focus, since all the other rows lie between;
 * when it closes, the row has it back.
 */
export function usePanelFocus<Panel extends HTMLElement>() {
  const panel = useRef<Panel>(null)
  useLayoutEffect(() => {
    const { current: element } = panel
    const { activeElement: row } = document
    if (row?.matches('[aria-current]:focus-visible')) element?.focus({ preventScroll: true })
    return () => {
      if (!element?.contains(document.activeElement)) return
      if (row instanceof HTMLElement && row.isConnected) row.focus({ preventScroll: true })
    }
  }, [])
  return panel
}
