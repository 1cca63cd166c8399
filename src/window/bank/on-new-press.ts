import type { MouseEvent } from 'react'

/** For a button that comes up where another was: the second press of a double click on that one does nothing here. */
export function onNewPress(action: () => void): (event: MouseEvent) => void {
  return (event) => {
    if (event.detail < 2) action()
  }
}
