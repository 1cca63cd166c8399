import type { ReactNode } from 'react'

type Props = {
  title?: ReactNode
  subtitle?: ReactNode
  /** What stands at the end of the title's line. */
  right?: ReactNode
  children?: ReactNode
}

/** A framed section with a heading. */
export function Card({ title, subtitle, right, children }: Props) {
  return (
    <section className="card">
      {(title || right) && (
        <header className="sectionHead">
          {title && <h3>{title}</h3>}
          {right}
          {subtitle && <p>{subtitle}</p>}
        </header>
      )}
      {children}
    </section>
  )
}
