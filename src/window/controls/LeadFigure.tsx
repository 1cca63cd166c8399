import { ledgerStyle, withCents } from '../texts/money.ts'

/** An amount that leads a view: large, with its cents in a quieter ink. */
export function LeadFigure({ amount }: { amount: number }) {
  const text = withCents(amount)
  const { decimal, decimals } = ledgerStyle()
  const point = decimals > 0 ? text.lastIndexOf(decimal) : -1
  if (point < 0) return <strong className="leadFigure">{text}</strong>
  const end = point + 1 + decimals
  return (
    <strong className="leadFigure">
      {text.slice(0, point)}
      <span>{text.slice(point, end)}</span>
      {text.slice(end)}
    </strong>
  )
}
