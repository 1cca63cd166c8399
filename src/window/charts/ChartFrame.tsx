import { type CSSProperties, type ReactNode, useEffect, useRef } from 'react'
import { ChartTooltip } from './ChartTooltip.tsx'
import { chartWidth } from './chart-space.ts'
import type { DrawnChartSpace } from './use-chart-space.ts'
import { useSpotFocus } from './use-spot-focus.ts'

/** A part of a chart that tells something: under the pointer, and when the arrow keys come to it. */
type ChartSpot = {
  x: number
  width: number
  top: number
  bottom: number
  tip: string
  /** How high the tip stands when the keyboard calls it. */
  tipY: number
}

type Props = {
  /** What a screen reader calls the chart. */
  name: string
  space: Pick<DrawnChartSpace, 'svg' | 'px'>
  /** The part of the drawing that is shown. */
  width?: number
  top: number
  bottom: number
  spots: readonly ChartSpot[]
  /** Where the arrow keys begin; at the last spot by default. */
  firstSpot?: number
  className?: string
  children: ReactNode
}

/** A chart as one picture with a name, whose spots are told by pointer and by keyboard. */
export function ChartFrame(props: Props) {
  const { name, space, width = chartWidth, top, bottom, spots, firstSpot, className = '', children } = props
  const { px, svg } = space
  const { focused, ...focusEvents } = useSpotFocus(spots.length, firstSpot)
  const spot = focused === null ? undefined : spots[focused]
  const focusTip = spot?.tip
    ? { x: (spot.x + spot.width / 2) / px, y: (spot.tipY - top) / px, text: spot.tip }
    : null
  return (
    <ChartTooltip focusTip={focusTip}>
      <svg
        ref={svg}
        className={`chart ${className}`}
        viewBox={`0 ${top} ${width} ${bottom - top}`}
        style={{ '--k': 1 / px } as CSSProperties}
        role="img"
        aria-label={name}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move through what it shows.
        tabIndex={0}
        {...focusEvents}
      >
        {children}
        {spots.map((each, index) => (
          <Spot key={`${each.x} ${each.top}`} {...each} isFocused={index === focused} />
        ))}
      </svg>
      <p className="spoken" aria-live="polite">
        {spot?.tip.replaceAll('\n', '. ')}
      </p>
    </ChartTooltip>
  )
}

function Spot({ x, width, top, bottom, tip, isFocused }: ChartSpot & { isFocused: boolean }) {
  const rect = useRef<SVGRectElement>(null)
  useEffect(() => {
    if (isFocused) rect.current?.scrollIntoView({ block: 'nearest' })
  }, [isFocused])
  return (
    <rect
      ref={rect}
      className={isFocused ? 'spot focused' : 'spot'}
      {...{ x, width, y: top, height: Math.max(0, bottom - top) }}
      data-tip={tip}
    />
  )
}
