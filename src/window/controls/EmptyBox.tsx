import type { ReactNode } from 'react'

/** A framed box that says there is nothing yet, or that it is being worked out. */
export function EmptyBox({ children }: { children: ReactNode }) {
  return <div className="empty">{children}</div>
}
