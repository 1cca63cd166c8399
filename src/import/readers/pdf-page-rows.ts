import { hasDecimals, isPdfAmount } from './pdf-amounts.ts'
import { takeLeadingDates } from './pdf-dates.ts'
import { hasAmount, lineText, sizeOf, type TextLine } from './pdf-page-lines.ts'
import { sectionOf } from './pdf-sections.ts'
import type { TextItem } from './pdf-text-items.ts'

/** The amounts of the rows: all that stand where those of the dated lines do. */
export function rowAmounts(lines: readonly TextLine[]): Set<TextItem> {
  const days = lines.map(({ items }) => takeLeadingDates(lineText(items)).dates)
  const found = amountsOfLines(lines, days)
  // All texts may be so long that their amounts stand below the days.
  const isBelowDay = (index: number) => {
    const above = [index - 1, index - 2, index - 3]
    const day = above.find((each) => days[each]?.length || found[each]?.length)
    return day !== undefined && days[day].length > 0 && !found[day].length
  }
  const areBeside = found.some((amounts, index) => amounts.length && days[index].length)
  const dated = found.filter(
    (amounts, index) => amounts.length && (areBeside ? days[index].length : isBelowDay(index)),
  )
  // The last of several is the balance.
  const rowsFlushWith = commonEdge(dated.flatMap((items) => (items.length > 1 ? items.slice(0, -1) : items)))
  return new Set(found.flat().filter((item) => rowsFlushWith(item) >= Math.max(1, dated.length / 10)))
}

/** Tells how many of some texts are flush with another one: at their right ends, or at the left where more are. */
function commonEdge(items: readonly TextItem[]): (item: TextItem) => number {
  const edges = [({ x, width }: TextItem) => x + width, ({ x }: TextItem) => x].map((edge) => {
    const place = (item: TextItem) => Math.round(edge(item) / 2)
    const counts = new Map<number, number>()
    for (const item of items) counts.set(place(item), (counts.get(place(item)) ?? 0) + 1)
    return { place, counts }
  })
  const [right, left] = edges
  const { place, counts } = left.counts.size < right.counts.size ? left : right
  return (item) => [-1, 0, 1].reduce((sum, step) => sum + (counts.get(place(item) + step) ?? 0), 0)
}

/**
 * The amounts of each line. One of the days that it begins with, such as "03.04", only looks like one. Beside amounts
 * with decimals, a number without them names a cheque or a document.
 */
function amountsOfLines(lines: readonly TextLine[], days: readonly string[][]): TextItem[][] {
  const isInText = textColumn(lines)
  const amounts = lines.map(({ items }, line) =>
    items.filter((item, index) => {
      return isPdfAmount(item.str) && item.str.trim() !== days[line][index] && !isInText(item)
    }),
  )
  const inDecimals = amounts.map((items) => items.filter(({ str }) => hasDecimals(str)))
  const whole = amounts.filter((items, line) => items.length && !inDecimals[line].length).length
  const writesDecimals = inDecimals.filter((items) => items.length).length > whole
  return amounts.map((items, line) => (writesDecimals || inDecimals[line].length ? inDecimals[line] : items))
}

/** Tells what begins where the texts beside the days do: it is one of them, be it "USD 12.50". */
export function textColumn(lines: readonly TextLine[]): (item: TextItem) => boolean {
  const starts = new Set(
    lines.flatMap((line) => {
      const [first] = line.items
      const start = takeLeadingDates(first.str).dates.length ? textStart(line) : null
      return start !== null && start > first.x ? Math.round(start) : []
    }),
  )
  return ({ x }) => starts.has(Math.round(x))
}

/** Beside a long text, date and amount may stand at its middle. What stands above them belongs to their row too. */
export function textsBelowRows(lines: readonly TextLine[], amounts: ReadonlySet<TextItem>): TextLine[] {
  const moved: TextLine[] = []
  for (const line of lines) {
    if (!line.items.some((item) => amounts.has(item))) {
      moved.push(line)
      continue
    }
    let row = line
    const above = moved.at(-1)
    if (above && standsBetweenTexts(line, above)) {
      moved.pop()
      row = { y: above.y, items: [...above.items, ...line.items].sort((a, b) => a.x - b.x) }
    }
    moved.splice(startOfRow(moved, row), 0, row)
  }
  return moved
}

/** Between two lines of text, date and amount stand half a line below the first. */
function standsBetweenTexts(line: TextLine, above: TextLine): boolean {
  return above.y - line.y < 0.9 * sizeOf(line.items[0]) && textStart(line) === null && !hasAmount(above)
}

/** Where the texts begin that stand close above a row, in the column of its text and apart from the row before. */
function startOfRow(above: readonly TextLine[], row: TextLine): number {
  const column = textStart(row)
  const gap = (above.at(-1)?.y ?? row.y) - row.y
  for (let index = above.length - 1; index > 0 && column !== null; index--) {
    if (Math.abs(above[index].items[0].x - column) > 1 || hasAmount(above[index])) break
    if (sectionOf(lineText(above[index].items)) !== undefined) break
    if (above[index - 1].y - above[index].y > 1.2 * gap) return index
  }
  return above.length
}

/** Where the text of a row begins; null for one with nothing but dates and amounts. */
export function textStart({ items }: TextLine): number | null {
  return (
    items.find(({ str }) => /\p{L}/u.test(str) && !isPdfAmount(str) && takeLeadingDates(str).rest)?.x ?? null
  )
}
