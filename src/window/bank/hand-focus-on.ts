/** As the `ref` of a button: one that goes while it has the focus leaves it to the dialog around it. */
export function handFocusOn(button: HTMLElement | null) {
  return () => {
    if (button !== document.activeElement) return
    button?.closest<HTMLElement>('[role="dialog"]')?.focus({ preventScroll: true })
  }
}
