import { type KeyboardEvent, useId, useRef, useState } from 'react'
import { closeAndReturn } from './FloatingMenu.tsx'

type Options = {
  /** Called before the menu opens, to choose what is highlighted first. */
  onOpen: () => void
  /** What the keys do while the menu is open. */
  keys: Record<string, () => void>
}

/** What every button shares that opens a menu to pick from: a list, a calendar, colours. */
export function usePicker({ onOpen, keys }: Options) {
  const button = useRef<HTMLButtonElement>(null)
  const id = useId()
  const [isOpen, setOpen] = useState(false)
  const open = () => {
    onOpen()
    setOpen(true)
  }
  const close = () => setOpen(false)

  const ownKeys: Options['keys'] = isOpen ? keys : { ArrowDown: open, Enter: open, ' ': open }
  const onKeyDown = (event: KeyboardEvent) => {
    const { key } = event
    // Japanese being composed needs these keys itself.
    if (!Object.hasOwn(ownKeys, key) || event.nativeEvent.isComposing) return
    // On a button in the menu, Enter presses that one.
    if (key === 'Enter' && event.target !== event.currentTarget) return
    // After Tab the focus still goes on.
    if (key !== 'Tab') event.preventDefault()
    // Held down, Enter opens the menu and does not pick from it at once.
    if (key !== 'Enter' || !event.repeat) ownKeys[key]()
  }

  return {
    button,
    isOpen,
    close,
    /** Closes the menu and puts the focus back on the button. */
    closeAndReturn: () => closeAndReturn(button, close),
    onKeyDown,
    /** For what the person picks from. */
    id,
    /** For the button. */
    attributes: {
      ref: button,
      'aria-controls': isOpen ? id : undefined,
      onClick: isOpen ? close : open,
      onKeyDown,
    },
  }
}
