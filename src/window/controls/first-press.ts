import type { MouseEvent } from 'react'

/**
 * Runs the action at the first press of a double click alone: for a button whose second press would undo the first, and
 * for one that comes up where another was.
 */
export function firstPress(action: () => void) {
  return ({ detail }: MouseEvent) => {
    if (detail < 2) action()
  }
}
