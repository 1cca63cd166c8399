import {
  type AmountColumns,
  columnBehindBalance,
  columnReader,
  findPdfAmountColumns,
  headsOneAmount,
  isFigure,
  isMoney,
} from './pdf-amount-columns.ts'
import { amountCompanion, hasDecimals } from './pdf-amounts.ts'
import { takeLeadingDates, takeTrailingDate } from './pdf-dates.ts'
import type { TextItem } from './pdf-file.ts'
import { groupTextLines, joinBrokenDates, partTables, sizeOf, type TextLine } from './pdf-text-lines.ts'

/**
 * Where a line, counted from 0, ends: with an amount that stands where the dated lines have theirs, or with words that
 * end before any amount begins. A figure at the end of such words is none.
 */
export type LineEnds = ReadonlyMap<number, 'amount' | 'words'>

/**
 * Lays out the pages as lines of text. An amount below the heading for money out gets " DR", one below the heading for
 * money in " CR": the lines alone would not tell them apart.
 */
export function pdfPagesToText(pages: readonly (readonly TextItem[])[]): { text: string; ends: LineEnds } {
  let behind = Number.POSITIVE_INFINITY
  const printed = pages.flatMap((page) => {
    const onPage = joinBrokenDates(partTables(groupTextLines(page)))
    return onPage.map((line, index) => {
      const headings = findPdfAmountColumns(onPage, index)
      if (headings || headsOneAmount(line)) behind = columnBehindBalance(line)
      const items = line.items.filter((item) => item.x < behind || !isFigure(item))
      return { line: { ...line, items }, headings }
    })
  })
  const marks = directionMarks(printed)
  const amounts = amountsOfRows(printed.map(({ line }) => line))
  const lines = textsBelowRows(
    printed.map(({ line }) => line),
    amounts,
  )
  const left = [...amounts].reduce((least, { x }) => Math.min(least, x), Number.POSITIVE_INFINITY)
  const ends = new Map<number, 'amount' | 'words'>()
  lines.forEach(({ items }, index) => {
    const last = items.at(-1)!
    if (items.some((item) => amounts.has(item))) ends.set(index, 'amount')
    else if (amounts.size && !isFigure(last) && last.x + last.width < left) ends.set(index, 'words')
  })
  return { text: lines.map((line) => lineText(line, marks, amounts)).join('\n'), ends }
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
    } else if (headsOneAmount(line)) table = undefined
    else if (table) table.amounts.push(...line.items.filter(isMoney))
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

/** The amounts of a line. Beside one with decimals, a number without them names a cheque or a document. */
function figuresOf({ items }: TextLine): TextItem[] {
  const figures = items.filter(isFigure)
  const inDecimals = figures.filter(({ str }) => hasDecimals(str))
  return inDecimals.length ? inDecimals : figures
}

/** The amounts that end where those of the dated lines do. */
function amountsOfRows(lines: readonly TextLine[]): Set<TextItem> {
  const figures = lines.map(figuresOf)
  const endOf = ({ x, width }: TextItem) => Math.round((x + width) / 2)
  const ends = new Map<number, number>()
  let dated = 0
  lines.forEach((line, index) => {
    const found = figures[index]
    if (!found.length || !takeLeadingDates(lineText(line), false).dates.length) return
    dated++
    // The last of several is the balance.
    for (const item of found.length > 1 ? found.slice(0, -1) : found) {
      ends.set(endOf(item), (ends.get(endOf(item)) ?? 0) + 1)
    }
  })
  const rowsEndingAt = (end: number) =>
    (ends.get(end - 1) ?? 0) + (ends.get(end) ?? 0) + (ends.get(end + 1) ?? 0)
  return new Set(figures.flat().filter((item) => rowsEndingAt(endOf(item)) >= Math.max(1, dated / 10)))
}

/** Beside a long text, date and amount may stand at its middle. What stands above them belongs to their row too. */
function textsBelowRows(lines: readonly TextLine[], amounts: ReadonlySet<TextItem>): TextLine[] {
  const moved: TextLine[] = []
  for (const line of lines) {
    let row = line
    let place = moved.length
    if (line.items.some((item) => amounts.has(item))) {
      const above = moved.at(-1)
      // Between two lines of text, the row stands half a line below the first.
      if (
        above &&
        above.y - line.y < 0.9 * sizeOf(line.items[0]) &&
        textColumn(line) === null &&
        !above.items.some(isFigure)
      ) {
        moved.pop()
        row = { y: above.y, items: [...above.items, ...line.items].sort((a, b) => a.x - b.x) }
      }
      place = startOfRow(moved, row)
    }
    moved.splice(place, 0, row)
  }
  return moved
}

/** Where the texts begin that stand close above a row, in the column of its text and apart from the row before. */
function startOfRow(above: readonly TextLine[], row: TextLine): number {
  const column = textColumn(row)
  const gap = (above.at(-1)?.y ?? row.y) - row.y
  for (let index = above.length - 1; index > 0 && column !== null; index--) {
    const { y, items } = above[index]
    if (Math.abs(items[0].x - column) > 1 || items.some(isFigure)) break
    if (above[index - 1].y - y > 1.2 * gap) return index
  }
  return above.length
}

/** Where the text of a row begins; null for one with nothing but dates and figures. */
function textColumn({ items }: TextLine): number | null {
  const text = items.find(
    ({ str }) => /\p{L}/u.test(str) && !isFigure({ str }) && takeLeadingDates(str, false).rest,
  )
  return text?.x ?? null
}

/** A line as text, its columns set apart by three blanks. */
export function lineText(
  { items }: TextLine,
  marks: ReadonlyMap<TextItem, string> = new Map(),
  amounts: ReadonlySet<TextItem> = new Set(),
): string {
  const ordered = withAmountLast(items, marks, amounts)
  let text = ''
  let last: TextItem | undefined
  for (const item of ordered) {
    // An amount that was moved to the end stands apart.
    const gap = !last || item.x < last.x ? Number.POSITIVE_INFINITY : item.x - last.x - last.width
    const size = sizeOf(item)
    if (text && gap > 0.15 * size && !/\s$/.test(text) && !/^\s/.test(item.str)) {
      // A number before an amount must not look like its thousands.
      const isApart = gap > 2 * size || (gap > 0.5 * size && /\d$/.test(text) && /^\d/.test(item.str))
      text += isApart ? '   ' : ' '
    }
    text += item.str.replace(/[\r\n]/g, ' ') + (marks.get(item) ?? '')
    last = item
  }
  return text.trimEnd()
}

/** Text may follow the amount and the balance; its line still ends with them. */
function withAmountLast(
  items: TextItem[],
  marks: ReadonlyMap<TextItem, string>,
  amounts: ReadonlySet<TextItem>,
): TextItem[] {
  let first = items.findIndex((item) => marks.has(item))
  // At the start of a line, 04.03 is a date.
  if (first < 0) first = items.findIndex((item, index) => index > 0 && amounts.has(item))
  if (first < 0) return items
  const inDecimals = hasDecimals(items[first].str)
  const isEnding = (item: TextItem) =>
    (isFigure(item) && hasDecimals(item.str) === inDecimals) ||
    amountCompanion.test(item.str.trim()) ||
    takeTrailingDate(item.str)?.rest === ''
  // Its direction or its currency may stand before it.
  if (first > 0 && amountCompanion.test(items[first - 1].str.trim())) first--
  const after = items.slice(first)
  return [...items.slice(0, first), ...after.filter((item) => !isEnding(item)), ...after.filter(isEnding)]
}
