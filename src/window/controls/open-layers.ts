import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { addLayer, closeLastLayer, nextPlace } from './layer-list.ts'

/**
 * Puts this view on the list of open layers (sheets, menus, pickers, popovers) while it is drawn. Only the layer
 * opened last hears Escape. Without an operation the view stays off the list.
 */
export function useLayer(onEscape: (() => void) | null): void {
  // Taken at the first draw, where the sheet comes before what is open inside it; effects run the other way round.
  const [place] = useState(nextPlace)
  const close = useEffectEvent(() => onEscape?.())
  const isOpen = onEscape !== null
  useLayoutEffect(() => {
    if (!isOpen) return
    // The window keeps one listener, however often it is given.
    window.addEventListener('keydown', closeLastLayer)
    return addLayer(place, () => close())
  }, [place, isOpen])
}
