import { chartWidth } from './chart-space.ts'

type Props = {
  lines: readonly { y: number; text: string }[]
  /** Where the lines begin; the amounts stand before that. */
  left: number
  px: number
}

/** The lines across a chart, with their amounts. */
export function ChartAxis({ lines, left, px }: Props) {
  return lines.map(({ y, text }) => (
    <g key={y}>
      <path className="grid" d={`M${left} ${y}H${chartWidth}`} />
      <text x={0} y={y + 4 * px}>
        {text}
      </text>
    </g>
  ))
}
