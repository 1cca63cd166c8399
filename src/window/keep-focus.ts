/**
 * Gives the focus back to a control that was disabled while it had it, as buttons are while their action runs: the
 * browser forgets it.
 */
export function keepFocus(): void {
  let waiting: EventTarget | null = null
  new MutationObserver((changes) => {
    for (const { target } of changes) {
      const { activeElement, body } = document
      if (!(target instanceof HTMLElement)) continue
      if (!target.matches(':disabled')) {
        if (target === waiting && activeElement === body) target.focus({ preventScroll: true })
      } else if (target === activeElement) waiting = target
    }
  }).observe(document.body, { subtree: true, attributeFilter: ['disabled'] })
}
