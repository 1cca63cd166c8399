/**
 * A chart is drawn 1000 units wide and scaled to the width of its card. Its words keep their size, so whatever belongs
 * to them is measured in pixels: `10 * px`.
 */
export type ChartSpace = {
  /** How many units a pixel is. */
  px: number
  /** How wide a text is, in units. */
  textWidth(text: string, size?: number, weight?: number): number
}

export const chartWidth = 1000
