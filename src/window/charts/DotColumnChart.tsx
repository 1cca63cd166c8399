/*
 * Draws one column of dots per entry and makes each column a spot for pointer and keyboard. The
 * layout does the arithmetic: it picks what one dot is worth and sorts the dots by colour into
 * filled and hollow ones, so that each colour becomes a single path here. Columns and layout
 * results are matched by index.
 */
import { withCents } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { moneyInSteps } from './axis.ts'
import { ChartAxis } from './ChartAxis.tsx'
import { ChartFrame } from './ChartFrame.tsx'
import { chartWidth } from './chart-space.ts'
import { type DotColumn, type DotColumnOptions, layoutDotColumns } from './dot-columns.ts'
import { dotPath, ringPath } from './dots.ts'
import { useChartSpace } from './use-chart-space.ts'

type Props = { columns: readonly DotColumn[] } & Partial<DotColumnOptions>

/** Amounts as columns of dots, each dot a round amount of money. */
export function DotColumnChart({ columns, height = 260, showTicks = true, perRow = 5 }: Props) {
  const texts = uiTexts.analysis.charts
  const space = useChartSpace()
  const { px } = space
  const chart = layoutDotColumns(columns, { height, showTicks, perRow }, space)
  const { unit, left, width, baseline, tops, top } = chart

  // A column's own tip goes before the general one. An empty string counts as its own, and the
  // frame then shows no tip for that column.
  const spots = columns.map(({ label, value, tip }, index) => ({
    x: left + index * width,
    width,
    top: top - 4 * px,
    bottom: baseline,
    tip: tip ?? fillTemplate(texts.dotTip, { label, amount: withCents(value) }),
    tipY: tops[index],
  }))
  // The arrow keys begin at the last column with a value above zero, so empty columns at the end
  // are passed over; with no such column the index is -1.
  return (
    <ChartFrame
      name={texts.dotChartAria}
      space={space}
      top={top - 26 * px}
      bottom={chart.bottom}
      spots={spots}
      firstSpot={columns.findLastIndex(({ value }) => value > 0)}
    >
      <ChartAxis lines={chart.lines} left={left} px={px} />
      {unit !== null && (
        <text x={chartWidth} y={top - 14 * px} textAnchor="end">
          {fillTemplate(texts.oneDot, { amount: moneyInSteps(unit, unit) })}
        </text>
      )}
      {chart.filled.map(([color, dots]) => (
        <path key={color} className="fill" stroke={color} d={dotPath(dots)} />
      ))}
      {chart.hollow.map(([color, dots]) => (
        <path key={color} className="ring" stroke={color} d={ringPath(dots)} />
      ))}
      {chart.labels.map(({ x, text }) => (
        <text key={x} x={x} y={baseline + 22 * px} textAnchor="middle">
          {text}
        </text>
      ))}
    </ChartFrame>
  )
}
