import type { ReactNode } from 'react'
import { bringIntoView } from './bring-into-view.ts'

/**
 * Says why something failed, and reads it out; nothing while there is no text. At its end stands what can be done
 * about it.
 */
export function ErrorLine({ text, children }: { text: string | null; children?: ReactNode }) {
  if (text === null) return null
  return (
    // In a long sheet, what was pressed can be far away.
    <p ref={bringIntoView} role="alert" className="notice neg">
      {text}
      {children}
    </p>
  )
}
