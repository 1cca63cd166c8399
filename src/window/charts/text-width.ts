/** How wide a text is in a font, in pixels. Where nothing can measure it, about as wide as its letters make it. */
export function measureTextWidth(text: string, size: number, weight: number, family: string): number {
  context ??= document.createElement('canvas').getContext('2d')
  if (!context) return text.length * size * 0.6
  context.font = `${weight} ${size}px ${family}`
  return context.measureText(text).width
}

/** One for the whole window; making another for every text would take longer than the measuring. */
let context: CanvasRenderingContext2D | null | undefined

/** The family that the page's texts are written in; another for Japanese. */
export function pageFont(): string {
  return getComputedStyle(document.body).fontFamily
}
