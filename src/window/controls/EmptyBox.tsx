import type { ReactNode } from 'react'

/**
 * A framed box that says there is nothing yet. One that only asks to wait shows after a moment: most answers are there
 * before anyone could read it.
 */
export function EmptyBox({ waiting = false, children }: { waiting?: boolean; children: ReactNode }) {
  return <div className={waiting ? 'empty waiting' : 'empty'}>{children}</div>
}
