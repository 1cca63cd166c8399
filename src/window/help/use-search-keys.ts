import { type RefObject, useEffect } from 'react'

/** "/" and Ctrl+F go to the search box. */
export function useSearchKeys(search: RefObject<HTMLInputElement | null>) {
  useEffect(() => {
    function onKeyDown(event: KeyboardEvent) {
      const { key, ctrlKey, metaKey, altKey, shiftKey, target } = event
      const hasCommand = ctrlKey || metaKey
      const isTyping =
        target instanceof Element && target.closest('input, textarea, select, [contenteditable]')
      const isSlash = key === '/' && !hasCommand && !altKey && !isTyping
      const isFind = key.toLowerCase() === 'f' && hasCommand && !altKey && !shiftKey
      // Behind an open sheet nobody could type.
      if (!(isSlash || isFind) || event.isComposing || document.querySelector('dialog[open]')) return
      event.preventDefault()
      search.current?.focus()
      search.current?.select()
    }
    // Before the window's own keys, where "/" opens the chat.
    window.addEventListener('keydown', onKeyDown, true)
    return () => window.removeEventListener('keydown', onKeyDown, true)
  }, [search])
}
