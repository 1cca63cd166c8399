import { Fragment } from 'react'
import { formatNumber } from '../../texts/money.ts'

/** Figures with their names, beside each other. One without a value is left out. */
export function Counts({
  counts,
}: {
  counts: readonly (readonly [name: string, value: number | string | null])[]
}) {
  return (
    <dl className="counts">
      {counts.map(
        ([name, value]) =>
          value !== null && (
            <Fragment key={name}>
              <dt>{name}</dt>
              <dd className="figure">{typeof value === 'number' ? formatNumber(value) : value}</dd>
            </Fragment>
          ),
      )}
    </dl>
  )
}
