import './spending-dots.css'
import { type CSSProperties, memo, useMemo, useRef } from 'react'
import { uiMonthName } from '../texts/dates.ts'
import { formatMoney } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { ChartTooltip } from './ChartTooltip.tsx'
import { describeDotDay, dotDayLabel } from './dot-day.ts'
import { type DotLabels, type PlacedLabel, placeDotLabels } from './dot-labels.ts'
import { dotPath, short } from './dots.ts'
import {
  dotAxisLabelY,
  dotBaselineY,
  dotChartHeight,
  dotColumnTop,
  layoutSpendingDots,
  type SpendingDotsInput,
  type SpendingDotsLayout,
} from './spending-dots.ts'
import { measureTextWidth, pageFont } from './text-width.ts'
import { useDayFocus } from './use-day-focus.ts'
import { useWidth } from './use-width.ts'

type Props = Omit<SpendingDotsInput, 'width'> & {
  /** As YYYY-MM, like the month before; that one only where it is compared. */
  month: string
  lastMonth: string | null
  /** One for each group. */
  colors: readonly string[]
  /** What the chart shows, in words, where one dot stands for this amount. */
  describe: (unit: string) => string
}

/** A month's spending as it grew, a column of dots for each day, beside last month's and the plan. */
export function SpendingDotsChart(props: Props) {
  const { days, running, thisDays, lastDays, plan, colors, month, lastMonth } = props
  const chart = useRef<SVGSVGElement>(null)
  const width = useWidth(chart)
  const layout = useMemo(
    () => layoutSpendingDots({ width, days, running, thisDays, lastDays, plan }),
    [width, days, running, thisDays, lastDays, plan],
  )
  const { xs, pitch, dotPitch, todayX, planY, unit } = layout
  const { focused, ...focusEvents } = useDayFocus(xs.length, layout.today)

  const texts = uiTexts.spending.dots
  // A dot of less than one whole unit would read as a dot of nothing.
  const unitText = formatMoney(unit, { cents: unit < 1 })
  const words: Record<keyof DotLabels, string> = {
    oneDot: fillTemplate(texts.oneDot, { amount: unitText }),
    plan: fillTemplate(texts.planLabel, { amount: formatMoney(plan, { cents: true }) }),
    today: texts.today,
    one: '1',
    end: String(xs.length),
  }
  const labels = placeDotLabels(layout, measureLabels(words))
  const top = labels.oneDot.y0
  const dayTop = Math.max(4, top)

  const tipOf = (column: number) =>
    describeDotDay(layout, column, {
      month: uiMonthName(month),
      lastMonth: lastMonth ? uiMonthName(lastMonth) : '',
      texts,
      day: (at, isLastMonths) => dotDayLabel((isLastMonths && lastMonth) || month, at),
      money: (amount) => formatMoney(amount, { cents: true }),
    })
  const focusedLines = focused === null ? [] : tipOf(focused)
  const focusTip =
    focused !== null && focusedLines.length > 0
      ? { x: xs[focused], y: dotColumnTop(layout, focused) - top, text: focusedLines.join('\n') }
      : null

  const label = (name: keyof DotLabels, y: number, className?: string) =>
    labels[name] && (
      <text x={anchorX(labels[name])} y={y} textAnchor={labels[name].anchor} className={className}>
        {words[name]}
      </text>
    )
  return (
    <ChartTooltip focusTip={focusTip}>
      <svg
        ref={chart}
        className="chart days"
        viewBox={width > 0 ? `0 ${top} ${width} ${dotChartHeight - top}` : undefined}
        height={dotChartHeight - top}
        role="img"
        aria-label={props.describe(unitText)}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys go from day to day.
        tabIndex={0}
        {...focusEvents}
      >
        {width > 0 && (
          <>
            {planY !== null && <path className="planLine" d={`M0 ${short(planY)}H${width}`} />}
            <Dots layout={layout} colors={colors} />
            {label('oneDot', top + 10)}
            {planY !== null && label('plan', planY - 5, 'planLabel')}
            {todayX !== null && <path className="tick" d={`M${short(todayX)} 204v4`} />}
            {label('one', dotAxisLabelY)}
            {label('today', dotAxisLabelY, 'strong')}
            {label('end', dotAxisLabelY)}
            {xs.map((x, column) => (
              <rect
                key={x}
                className={column === focused ? 'spot focused' : 'spot'}
                data-tip={tipOf(column).join('\n')}
                x={x - pitch / 2}
                y={dayTop}
                width={pitch}
                height={dotBaselineY + dotPitch / 2 - dayTop}
              />
            ))}
          </>
        )}
      </svg>
      <p className="spoken" aria-live="polite">
        {focusedLines.join('. ')}
      </p>
    </ChartTooltip>
  )
}

/** All dots of a colour are one path, since there can be thousands. */
const Dots = memo(({ layout, colors }: { layout: SpendingDotsLayout; colors: readonly string[] }) => {
  const { fills, hollows, radius } = layout
  const small = short(radius * 0.8)
  const hollowPath = (dots: typeof hollows) =>
    dots.map(({ x, y }) => `M${short(x - small)} ${short(y)}a${small} ${small} 0 1 1 0 .01`).join('')
  const groups = [...new Set(fills.map(({ group }) => group))]
  return (
    <g style={{ '--r': `${2 * radius}px` } as CSSProperties}>
      <path className="hollow" d={hollowPath(hollows.filter(({ faint }) => !faint))} />
      <path className="hollow faint" d={hollowPath(hollows.filter(({ faint }) => faint))} />
      {groups.map((group) => (
        <path
          key={group}
          className="fill"
          stroke={colors[group] ?? 'var(--chart-faint)'}
          d={dotPath(fills.filter((dot) => dot.group === group))}
        />
      ))}
    </g>
  )
})

function measureLabels(words: Record<keyof DotLabels, string>): Record<keyof DotLabels, number> {
  const family = pageFont()
  const width = (name: keyof DotLabels, size = 11, weight = 450) =>
    measureTextWidth(words[name], size, weight, family)
  return {
    oneDot: width('oneDot'),
    plan: width('plan', 12),
    today: width('today', 11, 650),
    one: width('one'),
    end: width('end'),
  }
}

function anchorX({ anchor, x0, x1 }: PlacedLabel): number {
  return { start: x0, middle: (x0 + x1) / 2, end: x1 }[anchor]
}
