import type { MouseEvent } from 'react'

/**
 * Runs the action at the first press of a double click alone: by the second, another button can stand under the
 * pointer, such as that of the next line after a deletion.
 */
export function firstPress(action: () => void) {
  return ({ detail }: MouseEvent) => {
    if (detail < 2) action()
  }
}
