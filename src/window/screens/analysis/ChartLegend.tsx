/*
 * Lists a chart's colours, keyed by label, so labels within one legend must differ. The colour
 * reaches the stylesheet as the `--dot` property.
 */
import type { CSSProperties } from 'react'

type Props = { items: readonly { color: string; label: string; hollow?: boolean }[] }

/** What the colours of a chart mean. */
export function ChartLegend({ items }: Props) {
  return (
    <ul className="legend">
      {items.map(({ color, label, hollow }) => (
        <li key={label} className="name">
          <i className={hollow ? 'dot ring' : 'dot'} style={{ '--dot': color } as CSSProperties} />
          {label}
        </li>
      ))}
    </ul>
  )
}
