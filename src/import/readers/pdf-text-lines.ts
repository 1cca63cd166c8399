import { takeLeadingDates } from './pdf-dates.ts'
import type { TextItem } from './pdf-file.ts'

/** The pieces of text that stand at one height, from left to right. */
export type TextLine = { y: number; items: TextItem[] }

/** The height of the letters. */
export const sizeOf = ({ height, fontSize }: TextItem) => Math.max(height, fontSize, 1)

/** The lines of a page, from top to bottom. Letters far above the usual size are no part of a table. */
export function groupTextLines(items: readonly TextItem[]): TextLine[] {
  const written = items.filter(({ str }) => str.trim() !== '')
  const sizes = written.map(sizeOf).sort((a, b) => a - b)
  const median = sizes[Math.floor(sizes.length / 2)] ?? 1
  const lines: TextLine[] = []
  const sorted = written.filter((item) => sizeOf(item) <= 4 * median).sort((a, b) => b.y - a.y || a.x - b.x)
  const tallest = sizes.findLast((size) => size <= 4 * median) ?? 1
  // The lines come from top to bottom, so those out of reach of every later item need no second look.
  let firstNear = 0
  for (const item of sorted) {
    while (firstNear < lines.length && lines[firstNear].y - item.y > Math.max(2, 0.4 * tallest)) firstNear++
    const reach = Math.max(2, 0.4 * sizeOf(item))
    let line: TextLine | undefined
    for (let index = firstNear; index < lines.length && !line; index++) {
      if (Math.abs(lines[index].y - item.y) <= reach) line = lines[index]
    }
    if (line) line.items.push(item)
    else lines.push({ y: item.y, items: [item] })
  }
  for (const line of lines) line.items = joinSplitTexts(line.items.sort((a, b) => a.x - b.x))
  return lines
}

/** A change of font parts a word or a figure, which is one cell all the same. */
function joinSplitTexts(items: readonly TextItem[]): TextItem[] {
  const joined: TextItem[] = []
  for (const item of items) {
    const last = joined.at(-1)
    const gap = last ? item.x - last.x - last.width : 0
    if (last && Math.abs(gap) <= 0.15 * sizeOf(item) && isSplit(last.str.slice(-1) + item.str[0])) {
      joined[joined.length - 1] = { ...last, str: last.str + item.str, width: item.x + item.width - last.x }
    } else joined.push(item)
  }
  return joined
}

/** Tells it by the characters on both sides: two headings or two amounts can touch each other as well. */
function isSplit(seam: string): boolean {
  return /^\d[.,'’]$|^[.,'’]\d$|^\p{L}\p{Ll}$|[\p{Lo}\p{M}ー]/u.test(seam)
}

/** Puts a date together that a narrow column broke: "04-Mar-" above "2024". */
export function joinBrokenDates(lines: readonly TextLine[]): TextLine[] {
  const whole = lines.map(({ y, items }) => ({ y, items: [...items] }))
  whole.forEach(({ items }, index) => {
    // Only a number or a reference stands before the dates.
    items.slice(0, 3).forEach((start, place) => {
      let text = start.str.trim()
      if (text.length > 11) return
      const pieces: TextItem[] = []
      for (const below of whole.slice(index + 1, index + 3)) {
        const piece = below.items.find(({ x }) => Math.abs(x - start.x) < 1)
        if (!piece || !pieceOfDate.test(piece.str)) break
        text += `${/[-/.]$/.test(text) ? '' : ' '}${piece.str.trim()}`
        pieces.push(piece)
        const { dates, rest } = takeLeadingDates(text, false)
        if (dates.length !== 1 || rest) continue
        items[place] = { ...start, str: text }
        for (const line of whole.slice(index + 1, index + 3))
          line.items = line.items.filter((item) => !pieces.includes(item))
      }
    })
  })
  return whole.filter(({ items }) => items.length)
}
const pieceOfDate = /^\s*(?:\d{1,4}|\p{L}{3,9}\.?|\d\d:\d\d(?::\d\d)?)\s*$/u

/** Parts the lines of two equal tables that stand side by side, as lists of cheques do. */
export function partTables(lines: readonly TextLine[]): TextLine[] {
  let edge: number | null = null
  return lines.flatMap((line) => {
    const { y, items } = line
    const half = items.length / 2
    const isDouble =
      half >= 2 && items.every(({ str }, index) => str === items[(index + half) % items.length]?.str)
    if (isDouble) edge = items[half].x - 1
    const parts = [items.filter(({ x }) => x < edge!), items.filter(({ x }) => x >= edge!)]
    const crosses = parts[0].some(({ x, width }) => x + width > edge!)
    if (edge === null || crosses) {
      edge = null
      return line
    }
    return parts.filter((part) => part.length).map((part) => ({ y, items: part }))
  })
}
