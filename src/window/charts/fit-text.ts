import type { ChartSpace } from './chart-space.ts'

/** The text, or as much of its beginning as has room. */
export function fitText(
  text: string,
  room: number,
  widthOf: ChartSpace['textWidth'],
  size?: number,
  weight?: number,
): string {
  if (widthOf(text, size, weight) <= room) return text
  const letters = [...text]
  while (letters.length > 0) {
    letters.pop()
    const shortened = `${letters.join('').trimEnd()}…`
    if (widthOf(shortened, size, weight) <= room) return shortened
  }
  return ''
}

/** Those labels of a row that have room beside the ones before them. Each stands centred on its x. */
export function labelsWithRoom<Label extends { x: number; text: string }>(
  labels: readonly Label[],
  { px, textWidth }: ChartSpace,
): Label[] {
  let end = Number.NEGATIVE_INFINITY
  return labels.filter(({ x, text }) => {
    const half = textWidth(text) / 2
    if (text === '' || x - half < end) return false
    end = x + half + 6 * px
    return true
  })
}
