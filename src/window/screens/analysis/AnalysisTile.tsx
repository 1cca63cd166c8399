import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Tone } from '../../controls/Pill.tsx'

type Props = {
  icon: LucideIcon
  tone?: Tone
  label: string
  value: string
  /** A pill under the figure, and what it is measured against. */
  delta?: ReactNode
  vs?: string
  /** Stands there when there is neither. */
  note?: string
}

/** One figure, and what to hold it against. */
export function AnalysisTile({ icon: Icon, tone = 'ink', label, value, delta, vs, note }: Props) {
  return (
    <article className="tile">
      <h3 className={`name ${tone}`}>
        <Icon className="icon" />
        <span>{label}</span>
      </h3>
      <strong>{value}</strong>
      {delta || vs ? (
        <>
          <p>{delta}</p>
          {vs && <small>{vs}</small>}
        </>
      ) : (
        note && <small>{note}</small>
      )}
    </article>
  )
}
