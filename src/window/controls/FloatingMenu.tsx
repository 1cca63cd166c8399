import { type ComponentProps, type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { createPortal } from 'react-dom'
import { type MenuRules, menuPlace } from './floating-menu.ts'
import { useLayer } from './open-layers.ts'

type Props = ComponentProps<'div'> &
  MenuRules & {
    /** The button that opened it. */
    opener: RefObject<HTMLElement | null>
    /** Called at a press or a scroll outside, when the focus goes there, and when the window changes its size. */
    onClose: () => void
    /** What Escape does; by default it closes the menu and goes back to the button. */
    onEscape?: () => void
  }

/** What opens over the page at a button: the list of a list box, a calendar, colours. Drawn only while it is open. */
export function FloatingMenu({
  opener,
  onClose,
  onEscape,
  align,
  leastBelow,
  className = 'menu',
  ...rest
}: Props) {
  const menu = useRef<HTMLDivElement>(null)
  useLayer(onEscape ?? (() => closeAndReturn(opener, onClose)))

  useLayoutEffect(() => {
    const { current: element } = menu
    const { current: button } = opener
    if (!element || !button) return
    // The browser's top layer: nothing clips the menu there, and Tab reaches it right after its button.
    element.showPopover({ source: button })
    const natural = element.getBoundingClientRect()
    const view = { width: window.innerWidth, height: window.innerHeight }
    const place = menuPlace(button.getBoundingClientRect(), natural, view, { align, leastBelow })
    element.style.left = `${place.left}px`
    element.style.top = `${place.top}px`
    // It keeps its width while a filter leaves fewer options, and above the button its height too, or it would
    // come off the button.
    element.style.width = `${place.width}px`
    element.style[place.opensUpwards ? 'height' : 'maxHeight'] = `${place.height}px`
  }, [opener, align, leastBelow])

  const close = useEffectEvent(onClose)
  useLayoutEffect(() => {
    const onOutside = (event: Event) => {
      const target = event.target as Node
      if (!opener.current?.contains(target) && !menu.current?.contains(target)) close()
    }
    const onResize = () => close()
    window.addEventListener('mousedown', onOutside, true)
    window.addEventListener('focusin', onOutside)
    window.addEventListener('resize', onResize)
    // A scroll from before the menu opened is told with the next frame, and must not close it.
    const frame = requestAnimationFrame(() => window.addEventListener('scroll', onOutside, true))
    return () => {
      cancelAnimationFrame(frame)
      window.removeEventListener('mousedown', onOutside, true)
      window.removeEventListener('focusin', onOutside)
      window.removeEventListener('resize', onResize)
      window.removeEventListener('scroll', onOutside, true)
    }
  }, [opener])

  // Inside a sheet it belongs to the sheet: all else on the page is out of reach while that is open.
  const ground = opener.current?.closest('dialog') ?? document.body
  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: it answers nothing, it only keeps presses to itself.
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above.
    <div
      {...rest}
      ref={menu}
      popover="manual"
      className={className}
      // To React the caption or the row around the button is around the menu too, and would take the press for its own.
      onClick={(event) => event.stopPropagation()}
    />,
    ground,
  )
}

/** Closes a menu and puts the focus back on its button, without a scroll: that would close other menus. */
export function closeAndReturn(opener: RefObject<HTMLElement | null>, onClose: () => void): void {
  onClose()
  opener.current?.focus({ preventScroll: true })
}
