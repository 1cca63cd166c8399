import { isWeekday } from '../../budget/names/month-names.ts'
import { amountCompanion, isPdfAmount } from './pdf-amounts.ts'
import { takeLeadingDates } from './pdf-dates.ts'
import type { TextItem } from './pdf-text-items.ts'

/** The pieces of text that stand at one height, from left to right. */
export type TextLine = { y: number; items: TextItem[] }

/** Whether an amount stands in a line. */
export const hasAmount = ({ items }: TextLine) => items.some(({ str }) => isPdfAmount(str))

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

/**
 * A line as text, its columns set apart by three blanks, and so are the amounts however close the text comes to them.
 * What is marked has its mark behind it.
 */
export function lineText(
  items: readonly TextItem[],
  marks: ReadonlyMap<TextItem, string> = new Map(),
  amounts: ReadonlySet<TextItem> = new Set(),
): string {
  // A sign or a currency belongs to the amount behind it.
  const isBefore = (index: number) =>
    index >= 0 && amounts.has(items[index + 1]) && amountCompanion.test(items[index].str.trim())
  let text = ''
  let last: TextItem | undefined
  for (const [index, item] of items.entries()) {
    // An amount that was moved to the end stands apart.
    const gap = !last || item.x < last.x ? Number.POSITIVE_INFINITY : item.x - last.x - last.width
    const size = sizeOf(item)
    const isAmount = isBefore(index) || (amounts.has(item) && !isBefore(index - 1))
    if (text && (isAmount || gap > 0.15 * size) && !/\s$/.test(text) && !/^\s/.test(item.str)) {
      // A number before an amount must not look like its thousands.
      const isApart =
        gap > 2 * size || isAmount || (gap > 0.5 * size && /\d$/.test(text) && /^\d/.test(item.str))
      text += isApart ? '   ' : ' '
    }
    text += item.str.replace(/[\r\n]/g, ' ') + (marks.get(item) ?? '')
    last = item
  }
  return text.trimEnd()
}

/** Puts a date together that a narrow column broke: "04-Mar-" above "2024", or "Mon" above "04 Mar". */
export function joinBrokenDates(lines: readonly TextLine[]): TextLine[] {
  const whole = lines.map(({ y, items }) => ({ y, items: [...items] }))
  whole.forEach((line, index) => {
    const below = whole.slice(index + 1, index + 1 + mostLinesOfDate)
    // Only a number or a reference stands before the dates.
    for (const start of line.items.slice(0, 3)) {
      const date = brokenDate(start, below)
      if (!date) continue
      for (const each of [line, ...below])
        each.items = each.items.filter((item) => !date.pieces.includes(item))
      // Beside a date of two lines, the rest of its row can stand at their middle.
      const between = below.filter(({ y }) => y > date.pieces.at(-1)!.y)
      const row = hasAmount(line) ? undefined : between.find(hasAmount)
      const place = (row ?? line).items.findLastIndex(({ x }) => x < start.x) + 1
      ;(row ?? line).items.splice(place, 0, { ...start, str: date.text })
    }
  })
  return whole.filter(({ items }) => items.length)
}

// Two below the first, with the rest of the row between them.
const mostLinesOfDate = 4

const pieceOfDate = /^\s*(?:\d{1,4}|\p{L}{3,9}\.?|\d\d:\d\d(?::\d\d)?)\s*$/u

/** The longest date that a text gives with those right below it, and the pieces that it is made of. */
function brokenDate(
  start: TextItem,
  below: readonly TextLine[],
): { text: string; pieces: TextItem[] } | null {
  if (start.str.trim().length > 11) return null
  const pieces = [start]
  for (const { items } of below) {
    const piece = items.find(({ x }) => Math.abs(x - start.x) < 1)
    if (!piece) continue
    if (pieces.at(-1)!.y - piece.y > 1.7 * sizeOf(piece)) break
    pieces.push(piece)
  }
  for (let count = pieces.length; count > 1; count--) {
    const [first, ...others] = pieces.slice(0, count)
    const areWeekdays = [first, ...others].map(({ str }) => isWeekday(str.trim()))
    const text = others.every(({ str }) => pieceOfDate.test(str)) ? joinedDate([first, ...others]) : null
    // The day of the week tells nothing more.
    const hasOne = areWeekdays.filter(Boolean).length === 1
    const bare = hasOne ? joinedDate([first, ...others].filter((_, at) => !areWeekdays[at])) : null
    if (text ?? bare) return { text: (text ?? bare)!, pieces: pieces.slice(0, count) }
  }
  return null
}

function joinedDate(pieces: readonly TextItem[]): string | null {
  const text = pieces.reduce(
    (all, { str }) => all + (all === '' || /[-/.]$/.test(all) ? '' : ' ') + str.trim(),
    '',
  )
  const { dates, rest } = takeLeadingDates(text)
  return dates.length === 1 && !rest ? text : null
}

/** Parts the lines of two equal tables that stand side by side, as lists of cheques do. */
export function partTables(lines: readonly TextLine[]): TextLine[] {
  let edge: number | null = null
  return lines.flatMap((line) => {
    const border = startOfSecondHead(line) ?? edge
    edge = border
    if (border === null) return line
    const left = line.items.filter(({ x }) => x < border)
    const right = line.items.filter(({ x }) => x >= border)
    if (left.some(({ x, width }) => x + width > border)) {
      edge = null
      return line
    }
    return [left, right].filter((items) => items.length).map((items) => ({ y: line.y, items }))
  })
}

/** Where a line says everything once more; null for any other line. */
function startOfSecondHead({ items }: TextLine): number | null {
  const half = items.length / 2
  const isDouble =
    half >= 2 && items.every(({ str }, index) => str === items[(index + half) % items.length]?.str)
  return isDouble ? items[half].x - 1 : null
}
