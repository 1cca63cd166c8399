import { hasDecimals, isAmount } from './pdf-amounts.ts'
import { takeLeadingDates } from './pdf-dates.ts'
import { lineText, sizeOf, type TextLine } from './pdf-page-lines.ts'
import type { TextItem } from './pdf-text-items.ts'

/** The amounts of the rows: all that end where those of the dated lines do. */
export function rowAmounts(lines: readonly TextLine[]): Set<TextItem> {
  const days = lines.map(({ items }) => takeLeadingDates(lineText(items)).dates)
  const found = lines.map((line, index) => amountsOf(line, days[index]))
  const endOf = ({ x, width }: TextItem) => Math.round((x + width) / 2)
  const rowsByEnd = new Map<number, number>()
  let dated = 0
  found.forEach((amounts, index) => {
    if (!amounts.length || !days[index].length) return
    dated++
    // The last of several is the balance.
    for (const item of amounts.length > 1 ? amounts.slice(0, -1) : amounts) {
      rowsByEnd.set(endOf(item), (rowsByEnd.get(endOf(item)) ?? 0) + 1)
    }
  })
  const rowsNear = (end: number) =>
    (rowsByEnd.get(end - 1) ?? 0) + (rowsByEnd.get(end) ?? 0) + (rowsByEnd.get(end + 1) ?? 0)
  return new Set(found.flat().filter((item) => rowsNear(endOf(item)) >= Math.max(1, dated / 10)))
}

/**
 * The amounts of a line. One of the days that it begins with, such as "03.04", only looks like one. Beside an amount with
 * decimals, a number without them names a cheque or a document.
 */
function amountsOf({ items }: TextLine, days: readonly string[]): TextItem[] {
  const amounts = items.filter(({ str }, index) => isAmount(str) && str.trim() !== days[index])
  const inDecimals = amounts.filter(({ str }) => hasDecimals(str))
  return inDecimals.length ? inDecimals : amounts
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
    if (above[index - 1].y - above[index].y > 1.2 * gap) return index
  }
  return above.length
}

function hasAmount({ items }: TextLine): boolean {
  return items.some(({ str }) => isAmount(str))
}

/** Where the text of a row begins; null for one with nothing but dates and amounts. */
export function textStart({ items }: TextLine): number | null {
  return (
    items.find(({ str }) => /\p{L}/u.test(str) && !isAmount(str) && takeLeadingDates(str).rest)?.x ?? null
  )
}
