/*
 * Draws two running totals over the days of a month, with the plan as a level line. The layout
 * supplies the scales and the points; the spots are built from the raw totals instead, so even a
 * day without a point on either line has a tip. Days count from 1 in scales and words, but from 0
 * in the arrays.
 */
import { formatMoney, withCents } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { ChartAxis } from './ChartAxis.tsx'
import { ChartFrame } from './ChartFrame.tsx'
import { chartWidth } from './chart-space.ts'
import { layoutMonthLines, linePoints, type MonthLines } from './month-lines.ts'
import { useChartSpace } from './use-chart-space.ts'

type Props = MonthLines & {
  /** What the two months are called in the tips. */
  labels: { current: string; previous: string }
}

const height = 230

/** How a month's spending adds up, against the month before and the plan. */
export function MonthLinesChart({ labels, ...months }: Props) {
  const texts = uiTexts.analysis.charts
  const space = useChartSpace()
  const { px } = space
  const { days, current, previous, plan } = months
  const chart = layoutMonthLines(months, height, space)
  const { left, dayWidth, plotTop, plotBottom, planY, xOf } = chart
  // The end of the current line, marked with a circle; undefined while that line has no points.
  const now = chart.current.at(-1)

  const spots = Array.from({ length: days }, (_, index) => {
    // A missing entry and a null are treated alike, while a total of 0 stays a figure. If the
    // month before had 28 days, days 29 to 31 show a dash for it. The tip stands at the current
    // month's height, else at the other's, else at zero.
    const [own, last] = [current[index] ?? null, previous[index] ?? null]
    return {
      x: xOf(index + 1) - dayWidth / 2,
      width: dayWidth,
      top: plotTop,
      bottom: plotBottom,
      tip: fillTemplate(texts.dayTip, {
        day: index + 1,
        aLabel: labels.current,
        aValue: own === null ? texts.notYet : withCents(own),
        bLabel: labels.previous,
        bValue: last === null ? '—' : withCents(last),
      }),
      tipY: chart.yOf(own ?? last ?? 0),
    }
  })
  // The keyboard begins at the latest day that has a total, not at the end of the month.
  return (
    <ChartFrame
      name={texts.linesAria}
      space={space}
      top={plotTop - 16 * px}
      bottom={plotBottom + 30 * px}
      spots={spots}
      firstSpot={current.findLastIndex((total) => total !== null)}
    >
      <ChartAxis lines={chart.lines} left={left} px={px} />
      {[1, 10, 20, days].map((day) => (
        <text key={day} x={xOf(day)} y={plotBottom + 22 * px} textAnchor="middle">
          {day}
        </text>
      ))}
      {planY !== null && <path className="planLine" d={`M${left} ${planY}H${chartWidth}`} />}
      {chart.previous.length > 0 && <polyline className="lastMonth" points={linePoints(chart.previous)} />}
      {chart.current.length > 0 && <polyline className="thisMonth" points={linePoints(chart.current)} />}
      {now && <circle className="now" cx={now.x} cy={now.y} r={4.5 * px} />}
      {planY !== null && (
        <text className="overLines" x={chartWidth} y={planY - 6 * px} textAnchor="end">
          {fillTemplate(texts.plan, { amount: formatMoney(plan) })}
        </text>
      )}
    </ChartFrame>
  )
}
