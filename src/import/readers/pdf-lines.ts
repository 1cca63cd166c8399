import {
  type AmountColumns,
  columnReader,
  findPdfAmountColumns,
  isFigure,
  isMoney,
} from './pdf-amount-columns.ts'
import { takeLeadingDates } from './pdf-dates.ts'
import type { TextItem } from './pdf-file.ts'

/** The pieces of text that stand at one height, from left to right. */
export type TextLine = { y: number; items: TextItem[] }

export type PdfText = {
  text: string
  /** The lines, counted from 0, that have an amount where the dated lines have theirs. */
  amountLines: ReadonlySet<number>
}

/**
 * Lays out the pages as lines of text. An amount below the heading for money out gets " DR", one below the heading for
 * money in " CR": the lines alone would not tell them apart.
 */
export function pdfPagesToText(pages: readonly (readonly TextItem[])[]): PdfText {
  const lines = pages.flatMap((page) => {
    const onPage = groupTextLines(page)
    return onPage.map((line, index) => ({ line, headings: findPdfAmountColumns(onPage, index) }))
  })
  const marks = directionMarks(lines)
  return {
    text: lines.map(({ line }) => lineText(line, marks)).join('\n'),
    amountLines: linesWithAmount(lines.map(({ line }) => line)),
  }
}

/** The headings hold until the next ones, also on pages that repeat none. */
function directionMarks(lines: readonly { line: TextLine; headings: AmountColumns | null }[]) {
  const tables = new Map<string, { columns: AmountColumns; amounts: TextItem[] }>()
  let table: { columns: AmountColumns; amounts: TextItem[] } | undefined
  for (const { line, headings } of lines) {
    if (headings) {
      const key = JSON.stringify(headings, (_, value) =>
        typeof value === 'number' ? Math.round(value) : value,
      )
      table = tables.get(key) ?? { columns: headings, amounts: [] }
      tables.set(key, table)
    } else if (table) table.amounts.push(...line.items.filter(isMoney))
  }
  const marks = new Map<TextItem, string>()
  for (const { columns, amounts } of tables.values()) {
    const columnOf = columnReader(columns, amounts)
    for (const item of amounts) {
      const column = columnOf(item)
      if (column === 'debit') marks.set(item, ' DR')
      else if (column === 'credit') marks.set(item, ' CR')
    }
  }
  return marks
}

function linesWithAmount(lines: readonly TextLine[]): Set<number> {
  const figures = lines.map(({ items }) =>
    items.filter(isFigure).map(({ x, width }) => Math.round((x + width) / 2)),
  )
  const edges = new Map<number, number>()
  let dated = 0
  lines.forEach((line, index) => {
    const ends = figures[index]
    if (!ends.length || !takeLeadingDates(lineText(line, new Map()), false).dates.length) return
    dated++
    // The last of several is the balance.
    for (const end of ends.length > 1 ? ends.slice(0, -1) : ends) edges.set(end, (edges.get(end) ?? 0) + 1)
  })
  const isAmountEdge = (end: number) =>
    (edges.get(end - 1) ?? 0) + (edges.get(end) ?? 0) + (edges.get(end + 1) ?? 0) > Math.max(1, dated / 10)
  return new Set(figures.flatMap((ends, index) => (ends.some(isAmountEdge) ? index : [])))
}

const sizeOf = ({ height, fontSize }: TextItem) => Math.max(height, fontSize, 1)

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
  return /^\d[.,'’]$|^[.,'’]\d$|^\p{L}\p{Ll}$|[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}ー]/u.test(
    seam,
  )
}

/** A line as text, its columns set apart by three blanks. */
export function lineText({ items }: TextLine, marks: ReadonlyMap<TextItem, string>): string {
  const ordered = withAmountLast(items, marks)
  let text = ''
  let edge = Number.NEGATIVE_INFINITY
  for (const item of ordered) {
    // A moved amount stands apart from the text before it.
    const gap = item === ordered.at(-1) && ordered !== items ? Number.POSITIVE_INFINITY : item.x - edge
    const size = sizeOf(item)
    if (text && gap > 0.15 * size && !/\s$/.test(text) && !/^\s/.test(item.str))
      text += gap > 2 * size ? '   ' : ' '
    text += item.str.replace(/[\r\n]/g, ' ') + (marks.get(item) ?? '')
    edge = item.x + item.width
  }
  return text.trimEnd()
}

/** Text may follow the amount; the amount is still what its line ends with. */
function withAmountLast(items: TextItem[], marks: ReadonlyMap<TextItem, string>): TextItem[] {
  const place = items.findIndex((item) => marks.has(item))
  if (place < 0 || place === items.length - 1 || items.slice(place + 1).some(isFigure)) return items
  return [...items.slice(0, place), ...items.slice(place + 1), items[place]]
}
