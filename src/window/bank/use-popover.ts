import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { useLayer } from '../controls/open-layers.ts'

/**
 * For a dialog that is drawn beside the button that opened it: opens it there, with the focus. Escape closes it, and so
 * does a press outside what holds the two.
 */
export function usePopover(opener: RefObject<HTMLElement | null>, onClose: () => void) {
  const dialog = useRef<HTMLDivElement>(null)
  const close = useEffectEvent(onClose)
  useLayer(onClose)
  useLayoutEffect(() => {
    const { current: element } = dialog
    const { current: button } = opener
    if (!element || !button) return
    // The browser's top layer: the sidebar does not clip it there, and the styles place it at the button.
    element.showPopover({ source: button })
    element.focus({ preventScroll: true })
    const onPress = ({ target }: MouseEvent) => {
      if (!element.parentElement?.contains(target as Node)) close()
    }
    window.addEventListener('mousedown', onPress, true)
    return () => {
      window.removeEventListener('mousedown', onPress, true)
      // A button that was disabled under the focus has lost it to the page.
      const { activeElement, body } = document
      if (activeElement === body || element.contains(activeElement)) button.focus({ preventScroll: true })
    }
  }, [opener])
  return dialog
}
