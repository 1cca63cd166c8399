import { directionMarks, type HeadedLine, type Marks, tableHeads } from './pdf-amount-columns.ts'
import { amountCompanion, hasDecimals, isPdfAmount } from './pdf-amounts.ts'
import { takeTrailingDate } from './pdf-dates.ts'
import {
  groupTextLines,
  joinBrokenDates,
  lineText,
  partTables,
  sizeOf,
  type TextLine,
} from './pdf-page-lines.ts'
import { rowAmounts, textColumn, textStart, textsBelowRows } from './pdf-page-rows.ts'
import type { TextItem } from './pdf-text-items.ts'

/** What the place of a line on its page tells, and its text alone does not. */
export type LinePlace = {
  /**
   * How it ends: with an amount that stands where the dated lines have theirs, or with words that end before any amount
   * begins. A figure at the end of such words is none.
   */
  ends: 'amount' | 'words' | null
  /** It begins left of the text of the row above, so that it does not continue it. */
  isApart: boolean
  /** It begins where the texts of the rows do: a day at its start is not its own. */
  isText: boolean
}

/**
 * Lays out the pages as lines of text. An amount below the heading for money out gets " DR", one below the heading for
 * money in " CR": the lines alone would not tell them apart.
 */
export function pdfPagesToText(pages: readonly (readonly TextItem[])[]): {
  text: string
  places: LinePlace[]
} {
  const printed = withoutAmountsBehindBalance(
    pages.flatMap((page) => tableHeads(joinBrokenDates(partTables(groupTextLines(page))))),
  )
  const marks = directionMarks(printed)
  const amounts = rowAmounts(printed)
  const lines = textsBelowRows(printed, amounts)
  const texts = lines.map(({ items }) => lineText(withAmountLast(items, marks, amounts), marks, amounts))
  return { text: texts.join('\n'), places: linePlaces(lines, amounts) }
}

/** A column behind that of the balance, such as one of fees to come, holds no amounts of the rows. */
function withoutAmountsBehindBalance(lines: readonly HeadedLine[]): HeadedLine[] {
  let end = Number.POSITIVE_INFINITY
  return lines.map((line) => {
    if (line.heads) end = line.heads.end
    return { ...line, items: line.items.filter(({ x, str }) => x < end || !isPdfAmount(str)) }
  })
}

function linePlaces(lines: readonly TextLine[], amounts: ReadonlySet<TextItem>): LinePlace[] {
  let firstAmount = Number.POSITIVE_INFINITY
  for (const { x } of amounts) firstAmount = Math.min(firstAmount, x)
  let column: number | null = null
  const isInText = textColumn(lines)
  const places = lines.map((line): LinePlace => {
    const last = line.items.at(-1)!
    const isText = isInText(line.items[0])
    if (line.items.some((item) => amounts.has(item))) {
      column = textStart(line)
      return { ends: 'amount', isApart: false, isText }
    }
    const isWord = !isPdfAmount(last.str) || isInText(last)
    const isWords = amounts.size > 0 && isWord && last.x + last.width < firstAmount
    const isApart = column !== null && isLeftOf(column, line)
    return { ends: isWords ? 'words' : null, isApart, isText }
  })
  const rows = places.filter(({ ends }) => ends === 'amount').length
  const apart = places.filter(({ isApart }, index) => isApart && places[index - 1].ends === 'amount').length
  // Some banks continue all texts at the margin.
  return apart > 1 && apart * 4 > rows ? places.map((place) => ({ ...place, isApart: false })) : places
}

/** Whether a line begins left of a column and has nothing in it. */
function isLeftOf(column: number, { items }: TextLine): boolean {
  return items[0].x < column - sizeOf(items[0]) && !items.some(({ x }) => Math.abs(x - column) < 2)
}

/** Text may follow the amount and the balance; its line still ends with them. */
function withAmountLast(items: TextItem[], marks: Marks, amounts: ReadonlySet<TextItem>): TextItem[] {
  let first = items.findIndex((item) => marks.has(item))
  // At the start of a line, 04.03 is a date.
  if (first < 0) first = items.findIndex((item, index) => index > 0 && amounts.has(item))
  if (first < 0) return items
  const inDecimals = hasDecimals(items[first].str)
  const isEnding = ({ str }: TextItem) =>
    (isPdfAmount(str) && hasDecimals(str) === inDecimals) ||
    amountCompanion.test(str.trim()) ||
    (takeTrailingDate(str) ?? takeTrailingDate(str, true))?.rest === ''
  // Its direction or its currency may stand before it.
  if (first > 0 && amountCompanion.test(items[first - 1].str.trim())) first--
  const after = items.slice(first)
  return [...items.slice(0, first), ...after.filter((item) => !isEnding(item)), ...after.filter(isEnding)]
}
