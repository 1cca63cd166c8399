import { type RefObject, useRef } from 'react'
import { type ChartSpace, chartWidth } from './chart-space.ts'
import { measureTextWidth, pageFont } from './text-width.ts'
import { useWidth } from './use-width.ts'

/** The space of a chart on screen, with the place for the element that it is drawn in. */
export type DrawnChartSpace = ChartSpace & { svg: RefObject<SVGSVGElement | null> }

export function useChartSpace(): DrawnChartSpace {
  const svg = useRef<SVGSVGElement>(null)
  const px = chartWidth / (useWidth(svg) || chartWidth)
  const font = pageFont()
  return {
    svg,
    px,
    textWidth: (text, size = 11, weight = 450) => measureTextWidth(text, size, weight, font) * px,
  }
}
