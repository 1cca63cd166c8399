/** Whether a key goes into a text, where it must write what stands on it. */
export function isTyping({ target }: KeyboardEvent): boolean {
  return target instanceof Element && target.closest('input, textarea, select, [contenteditable]') !== null
}

/** Whether a sheet lies over the page: behind it nobody could type. */
export function isSheetOpen(): boolean {
  return document.querySelector('dialog[open]') !== null
}
