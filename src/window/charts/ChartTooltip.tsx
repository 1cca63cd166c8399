import './chart.css'
import { type PointerEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { tipPlace } from './tip-place.ts'

/** What is told about a point of a chart, in pixels from the chart's top left corner. The first line leads. */
type ChartTip = { x: number; y: number; text: string }

type Props = {
  children: ReactNode
  /** The tip of what the keyboard is on. One under the pointer goes before it. */
  focusTip?: ChartTip | null
}

/** Wraps a chart and tells about what the pointer is on: whatever carries a text as `data-tip`. */
export function ChartTooltip({ children, focusTip = null }: Props) {
  const chart = useRef<HTMLDivElement>(null)
  const [hoverTip, setHoverTip] = useState<ChartTip | null>(null)
  // What is drawn anew under a pointer at rest sends no event, and the tip would stay for good.
  const [drawn, setDrawn] = useState(children)
  if (drawn !== children) {
    setDrawn(children)
    setHoverTip(null)
  }

  const onPointerMove = ({ target, clientX, clientY, currentTarget }: PointerEvent) => {
    const text = (target as Element).closest<HTMLElement>('[data-tip]')?.dataset.tip
    const { left, top } = currentTarget.getBoundingClientRect()
    setHoverTip(text ? { x: clientX - left, y: clientY - top, text } : null)
  }
  const tip = hoverTip ?? focusTip
  return (
    <div
      ref={chart}
      className="pointed"
      onPointerMove={onPointerMove}
      onPointerLeave={() => setHoverTip(null)}
    >
      {children}
      {/* Another text has another size: by its key it is measured anew. */}
      {tip && <Tip key={tip.text} {...tip} chart={chart} />}
    </div>
  )
}

function Tip({ x, y, text, chart }: ChartTip & { chart: { current: HTMLElement | null } }) {
  const tip = useRef<HTMLDivElement>(null)

  useLayoutEffect(() => {
    const { current: element } = tip
    if (!element) return
    // The browser's top layer: nothing covers the tip there, and nothing clips it.
    element.togglePopover(true)
    const place = () => {
      const { current: ground } = chart
      if (!ground) return
      const isCovered = (left: number, top: number) => !ground.contains(document.elementFromPoint(left, top))
      const { width, height } = element.getBoundingClientRect()
      const view = { width: window.innerWidth, height: window.innerHeight }
      const { left, top } = tipPlace(
        ground.getBoundingClientRect(),
        { x, y },
        { width, height },
        view,
        isCovered,
      )
      element.style.translate = `${left}px ${top}px`
    }
    place()
    // The page may scroll under it, as when the chart comes into view with the focus.
    window.addEventListener('scroll', place, true)
    return () => window.removeEventListener('scroll', place, true)
  }, [x, y, chart])

  const [first, ...others] = text.split('\n')
  return (
    // What it says is read out with the chart, so it is hidden from screen readers.
    <div ref={tip} popover="manual" className="tip" aria-hidden="true">
      <b>{first}</b>
      {others.join('\n')}
    </div>
  )
}
