/*
 * Draws a month day by day in dots, at a scale of one drawing unit per pixel. The measured width
 * feeds the layout, the layout and the measured words feed the label placement, and the placed
 * labels in turn decide where the picture begins at the top. The order matters, as each step needs
 * the result before it. The dots are drawn by a memoized component of their own, so a render that
 * changes neither layout nor colours leaves them alone.
 */
import './spending-dots.css'
import { type CSSProperties, memo, useMemo, useRef } from 'react'
import { uiMonthName } from '../texts/dates.ts'
import { withCents } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { moneyInSteps } from './axis.ts'
import { ChartFrame } from './ChartFrame.tsx'
import { describeDotDay, dotDayLabel } from './dot-day.ts'
import { type DotLabels, type PlacedLabel, placeDotLabels } from './dot-labels.ts'
import { dotPath, ringPath, short } from './dots.ts'
import {
  dotAxisLabelY,
  dotBaselineY,
  dotChartHeight,
  layoutSpendingDots,
  type SpendingDotsInput,
  type SpendingDotsLayout,
} from './spending-dots.ts'
import { measureTextWidth, pageFont } from './text-width.ts'
import { useWidth } from './use-width.ts'

type Props = Omit<SpendingDotsInput, 'width'> & {
  /** As YYYY-MM, like the month before; that one only where it is compared. */
  month: string
  /**
   * Null where no month is compared; its name is then empty in the words for the tips.
   */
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
  // The fields are listed one by one because the props object is new on each render. Keeping the
  // layout object the same also lets Dots skip its work.
  const layout = useMemo(
    () => layoutSpendingDots({ width, days, running, thisDays, lastDays, plan }),
    [width, days, running, thisDays, lastDays, plan],
  )
  const { xs, pitch, dotPitch, today, todayX, planY, unit } = layout

  const texts = uiTexts.spending.dots
  const unitText = moneyInSteps(unit, unit)
  // The texts are needed before anything is placed, since their widths decide which labels find
  // room.
  const words: Record<keyof DotLabels, string> = {
    oneDot: fillTemplate(texts.oneDot, { amount: unitText }),
    plan: fillTemplate(texts.planLabel, { amount: withCents(plan) }),
    today: texts.today,
    one: '1',
    end: String(xs.length),
  }
  const labels = placeDotLabels(layout, measureLabels(words))
  const top = labels.oneDot.y0

  const dayWords = {
    month: uiMonthName(month),
    lastMonth: lastMonth ? uiMonthName(lastMonth) : '',
    texts,
    day: (column: number) => dotDayLabel(month, column),
    money: withCents,
  }
  // Each spot is one pitch wide around its column, so neighbours meet without a gap: with a pitch
  // of 20, a column at 30 covers 20 to 40.
  const spots = xs.map((x, column) => ({
    x: x - pitch / 2,
    width: pitch,
    top: Math.max(4, top),
    bottom: dotBaselineY + dotPitch / 2,
    tip: describeDotDay(layout, column, dayWords).join('\n'),
    tipY: layout.cols[column].top,
  }))

  // The placement may leave a label out, and then nothing is drawn. It settles only the horizontal
  // position here; the height comes from the caller.
  const label = (name: keyof DotLabels, y: number, className?: string) =>
    labels[name] && (
      <text x={anchorX(labels[name])} y={y} textAnchor={labels[name].anchor} className={className}>
        {words[name]}
      </text>
    )
  // Today counts from 1 and spots from 0, so day 5 starts the keyboard at spot 4. Without a today
  // the frame falls back to the last spot. With px at 1 the tip's position needs no scaling.
  return (
    <ChartFrame
      name={props.describe(unitText)}
      className="days"
      space={{ svg: chart, px: 1 }}
      width={width}
      top={top}
      bottom={dotChartHeight}
      spots={spots}
      firstSpot={today === null ? undefined : today - 1}
    >
      {planY !== null && <path className="plan" d={`M0 ${short(planY)}H${width}`} />}
      <Dots layout={layout} colors={colors} />
      {label('oneDot', top + 10)}
      {planY !== null && label('plan', planY - 5, 'planLabel')}
      {todayX !== null && <path className="tick" d={`M${short(todayX)} 204v4`} />}
      {label('one', dotAxisLabelY)}
      {label('today', dotAxisLabelY, 'strong')}
      {label('end', dotAxisLabelY)}
    </ChartFrame>
  )
}

/** All dots of a colour are one path, since there can be thousands. */
const Dots = memo(({ layout, colors }: { layout: SpendingDotsLayout; colors: readonly string[] }) => {
  // Hollow dots are split into plain and faint, and filled ones by group, so there is one path for
  // each look. A group without a colour falls back to the faint one. The style variable holds the
  // diameter: a radius of 2.5 gives 5px.
  const { fills, hollows, radius } = layout
  const ringsOf = (isFaint: boolean) =>
    ringPath(
      hollows.filter(({ faint }) => faint === isFaint),
      short(radius * 0.8),
    )
  const groups = [...new Set(fills.map(({ group }) => group))]
  return (
    <g style={{ '--r': `${2 * radius}px` } as CSSProperties}>
      <path className="hollow" d={ringsOf(false)} />
      <path className="hollow faint" d={ringsOf(true)} />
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

/**
 * Sizes and weights differ by label, so they should match how each is drawn; a wrong width would
 * let labels overlap or drop out needlessly.
 */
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

/**
 * SVG places text by its anchor, not by its left edge: a label from 10 to 30 gets x 10, 20 or 30
 * for start, middle or end.
 */
function anchorX({ anchor, x0, x1 }: PlacedLabel): number {
  return { start: x0, middle: (x0 + x1) / 2, end: x1 }[anchor]
}
