import { formatNumber } from '../../texts/money.ts'

type Count = readonly [name: string, value: number | string | null]

/** Figures with their names, beside each other. One without a value is left out. */
export function Counts({ counts }: { counts: readonly Count[] }) {
  return (
    <dl className="factRow figures">
      {counts.map(
        ([name, value]) =>
          value !== null && (
            <div key={name}>
              <dt>{name}</dt>
              <dd>{typeof value === 'number' ? formatNumber(value) : value}</dd>
            </div>
          ),
      )}
    </dl>
  )
}
