/*
 * Listens on the window while the component that uses it is mounted, and moves the focus to the
 * box with its text selected, so that typing replaces the old words.
 */
import { type RefObject, useEffect } from 'react'
import { isSheetOpen, isTyping } from '../shortcuts.ts'

/** "/" and Ctrl+F go to the search box. */
export function useSearchKeys(search: RefObject<HTMLInputElement | null>) {
  useEffect(() => {
    function onKeyDown(event: KeyboardEvent) {
      const { key, ctrlKey, metaKey, altKey, shiftKey } = event
      const hasCommand = ctrlKey || metaKey
      const isSlash = key === '/' && !hasCommand && !altKey && !isTyping(event)
      const isFind = key.toLowerCase() === 'f' && hasCommand && !altKey && !shiftKey
      // Returning before `preventDefault` leaves the key to whoever else listens.
      if (!(isSlash || isFind) || event.isComposing || isSheetOpen()) return
      event.preventDefault()
      search.current?.focus()
      search.current?.select()
    }
    // Before the window's own keys, where "/" opens the chat.
    window.addEventListener('keydown', onKeyDown, true)
    // The `true` has to be repeated, or the listener is not found and stays.
    return () => window.removeEventListener('keydown', onKeyDown, true)
  }, [search])
}
