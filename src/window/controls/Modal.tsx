import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect } from 'react'
import { createPortal } from 'react-dom'
import { useLayer } from './open-layers.ts'

type Props = {
  /** Its name for a screen reader. */
  title: string
  /** Further classes of the sheet. */
  className?: string
  /** Called at Escape and at a press outside what it shows. */
  onClose: () => void
  children: ReactNode
}

/** A sheet over the whole window. While it is open, nothing else can be reached by keyboard or read out. */
export function Modal({ title, className = '', onClose, children }: Props) {
  const id = useId()
  useLayer(onClose)
  return createPortal(
    <dialog
      id={id}
      className="scrim"
      aria-label={title}
      tabIndex={-1}
      onKeyDown={keepTabInside}
      // Only its owner closes it. The browser would do so by itself, even while Escape belongs to the input method.
      closedby="none"
      onMouseDown={(event) => {
        // The second press of a double click on what opened the sheet lands here too.
        if (event.target !== event.currentTarget || event.detail > 1) return
        // The press would take the focus from where it goes back to.
        event.preventDefault()
        onClose()
      }}
    >
      <Opener dialog={id} />
      <div className={`sheet ${className}`}>{children}</div>
    </dialog>,
    document.body,
  )
}

/**
 * Opens the dialog that it stands in, and gives the focus back in the end. As the first thing inside, it does so before
 * a field that comes after it takes the focus.
 */
function Opener({ dialog }: { dialog: string }) {
  useLayoutEffect(() => {
    const before = document.activeElement
    const element = document.getElementById(dialog) as HTMLDialogElement
    element.showModal()
    // The browser has chosen the first button.
    focusOn(element)
    return () => {
      element.close()
      // What opened it can have gone meanwhile, as the offer of a plan does once there is one.
      const below = [...document.querySelectorAll('.pageBody, dialog[open]')].at(-1)
      focusOn(before?.isConnected ? before : below)
    }
  }, [dialog])
  return null
}

function focusOn(element: Element | null | undefined) {
  if (element instanceof HTMLElement) element.focus({ preventScroll: true })
}

const tabStops =
  ':is(a[href], button, input, select, textarea, summary, [tabindex]):not(:disabled, [tabindex="-1"], [popover] *)'

/** Behind the last control the browser would go on to its own buttons. */
function keepTabInside(event: KeyboardEvent<HTMLDialogElement>) {
  if (event.key !== 'Tab' || event.defaultPrevented || event.nativeEvent.isComposing) return
  const dialog = event.currentTarget
  const stops = [...dialog.querySelectorAll(tabStops)].filter((stop) =>
    stop.checkVisibility({ visibilityProperty: true }),
  )
  const [from, to] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
  const { activeElement } = document
  if (activeElement !== from && !(activeElement === dialog && (event.shiftKey || !from))) return
  event.preventDefault()
  focusOn(to)
}
