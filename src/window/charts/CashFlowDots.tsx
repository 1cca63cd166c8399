/*
 * Turns a list of months into a dot chart whose wording adapts to the room it has. The layout
 * fixes columns and scale first; then measured text widths decide which amounts and nets are
 * written, and that decision sets how far the picture reaches above and below the plot. The spots
 * handed to ChartFrame carry the figures with cents, so whatever is left out of the drawing can
 * still be read there. Offsets are multiplied by px, the drawing units in one screen pixel, which
 * keeps text gaps the same size on screen.
 */
import { formatMoney, withCents } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { moneyInSteps } from './axis.ts'
import { ChartAxis } from './ChartAxis.tsx'
import { ChartFrame } from './ChartFrame.tsx'
import { type CashFlowMonth, layoutCashFlow } from './cash-flow-columns.ts'
import { chartWidth } from './chart-space.ts'
import { dotPath } from './dots.ts'
import { labelsWithRoom } from './fit-text.ts'
import { useChartSpace } from './use-chart-space.ts'

type Props = { months: readonly CashFlowMonth[] }

const height = 400

/** The money in of each month as dots above a line, the money out below it. */
export function CashFlowDots({ months }: Props) {
  const texts = uiTexts.analysis.charts
  const space = useChartSpace()
  const { px } = space
  const chart = layoutCashFlow(months, height, space)
  const { unit, left, width, zeroY, columns } = chart

  // Words that are too wide for a month are left to its tip.
  const haveRoom = (words: string[]) =>
    words.every((text) => space.textWidth(text, 11, 600) + 6 * px <= width)
  // One amount that is too wide takes the amounts away from every month, not just from its own.
  const showsAmounts = haveRoom(
    months.flatMap(({ income, expenses }) => [formatMoney(income), formatMoney(expenses)]),
  )
  const signed = months.map(({ net }) => formatMoney(net, { sign: true }))
  // The first wording that fits all months wins: the full phrase, then the bare signed amount.
  // When neither fits, this is undefined, no net is drawn, and the frame keeps 8 instead of 26
  // pixels below the month names.
  const nets = [signed.map((amount) => fillTemplate(texts.net, { amount })), signed].find(haveRoom)
  const names = labelsWithRoom(
    months.map(({ label }, index) => ({ x: columns[index].middle, text: label })),
    space,
  )
  // With px at 1 and amounts shown, the unit text sits 15 + 18 = 33 above the plot and the month
  // names 28 + 18 = 46 below it; without amounts it is 15 and 28.
  const amountHeight = showsAmounts ? 18 * px : 0
  const unitY = chart.top - amountHeight - 15 * px
  const monthY = chart.bottom + amountHeight + 28 * px

  const spots = months.map(({ label, income, expenses, net }, index) => ({
    x: left + index * width,
    width,
    top: unitY + 8 * px,
    bottom: monthY - 20 * px,
    tip: fillTemplate(texts.cashflowTip, {
      label,
      income: withCents(income),
      expenses: withCents(expenses),
      net: formatMoney(net, { cents: true, sign: true }),
    }),
    tipY: zeroY,
  }))
  return (
    <ChartFrame
      name={texts.cashflowAria}
      space={space}
      top={unitY - 12 * px}
      bottom={monthY + (nets ? 26 : 8) * px}
      spots={spots}
    >
      <ChartAxis lines={chart.lines} left={left} px={px} />
      <path className="zero" d={`M${left} ${zeroY}H${chartWidth}`} />
      <text x={0} y={zeroY + 4 * px}>
        {chart.zeroText}
      </text>
      {unit !== null && (
        <text x={chartWidth} y={unitY} textAnchor="end">
          {fillTemplate(texts.oneDot, { amount: moneyInSteps(unit, unit) })}
        </text>
      )}
      <path
        className="fill"
        stroke="var(--good-fill)"
        d={dotPath(columns.flatMap((column) => column.in.dots))}
      />
      <path className="fill" stroke="var(--data)" d={dotPath(columns.flatMap((column) => column.out.dots))} />
      {months.map(({ income, expenses, net }, index) => {
        // The word "in" is reserved and cannot name a variable, hence the renaming.
        const { middle, in: above, out: below } = columns[index]
        return (
          <g key={middle} textAnchor="middle">
            {showsAmounts && income > 0 && (
              <text className="in overLines" x={middle} y={above.end - 10 * px}>
                {formatMoney(income)}
              </text>
            )}
            {showsAmounts && expenses > 0 && (
              <text className="out overLines" x={middle} y={below.end + 18 * px}>
                {formatMoney(expenses)}
              </text>
            )}
            {nets && (income > 0 || expenses > 0) && (
              <text className={net >= 0 ? 'in' : 'over'} x={middle} y={monthY + 18 * px}>
                {nets[index]}
              </text>
            )}
          </g>
        )
      })}
      {names.map(({ x, text }) => (
        <text key={x} className="strong" x={x} y={monthY} textAnchor="middle">
          {text}
        </text>
      ))}
    </ChartFrame>
  )
}
