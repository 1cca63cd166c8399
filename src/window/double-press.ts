/**
 * Keeps the second press of a double click from working something else: what the first met can have gone meanwhile, as
 * a sheet has once it is saved, and the press would land on whatever lies below.
 */
export function guardDoublePress(): void {
  let met: Element | null = null
  const onPress = (event: MouseEvent) => {
    const { type, detail, target } = event
    if (type === 'mousedown' && detail === 1 && target instanceof Element) {
      // The button, since its icon can change with what it does.
      met = target.closest('button') ?? target
    }
    if (detail < 2 || !met || met.isConnected) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    window.addEventListener(type, onPress, true)
  }
}
