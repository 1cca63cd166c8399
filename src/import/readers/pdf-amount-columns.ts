import type { HeaderMeaning } from '../../budget/names/header-meanings.ts'
import { hasDecimals, isUnsignedAmount } from './pdf-amounts.ts'
import { isHeading } from './pdf-headings.ts'
import { hasAmount, type TextLine } from './pdf-page-lines.ts'
import type { TextItem } from './pdf-text-items.ts'

type Range = { left: number; right: number }
type AmountColumns = { debit: Range; credit: Range; balance: Range | null }
type ColumnName = keyof AmountColumns

/** The head of a table: its columns for each direction, or null when one column holds both. */
type TableHead = {
  columns: AmountColumns | null
  /** Where a column begins that stands behind that of the balance. */
  end: number
}
/** A line of a page, and the table that begins below it. */
export type HeadedLine = TextLine & { heads: TableHead | null }

/** Finds the heads of the tables among the lines of a page. */
export function tableHeads(lines: readonly TextLine[]): HeadedLine[] {
  return lines.map((line, index) => {
    const columns = findPdfAmountColumns(lines, index)
    const isHead = columns !== null || headsOneAmount(line)
    return { ...line, heads: isHead ? { columns, end: columnBehindBalance(line) } : null }
  })
}

const heads =
  (...meanings: readonly HeaderMeaning[]) =>
  ({ str }: TextItem) =>
    isHeading(str, ...meanings)

/**
 * The columns that a line, or it and the next one, head; null without one for each direction. Both stand side by side
 * and above the amounts: a credit listed below a debit is a pair of transactions.
 */
function findPdfAmountColumns(lines: readonly TextLine[], index: number): AmountColumns | null {
  const headings = [index, index + 1].map((each) => wholeHeadings(lines, each))
  const rangeOf = (meaning: HeaderMeaning): Range | null => {
    const item = headings.flat().find(heads(meaning))
    return item ? { left: item.x, right: item.x + item.width } : null
  }
  const debit = rangeOf('debit')
  const credit = debit && rangeOf('credit')
  if (!debit || !credit || overlap(debit, credit)) return null
  const isTransaction = headings.some(
    (items, place) => items.some(heads('debit', 'credit')) && hasAmount(lines[index + place]),
  )
  return isTransaction ? null : { debit, credit, balance: rangeOf('balance') }
}

/** The texts of a line, each with the word below it: "Money" above "out" is one heading. */
function wholeHeadings(lines: readonly TextLine[], index: number): TextItem[] {
  const below = lines.slice(index + 1, index + 3).flatMap((line) => (hasAmount(line) ? [] : line.items))
  return (lines[index]?.items ?? []).map((item) => {
    if (item.str.length > 20) return item
    const next = below.find((each) => overlap(rangeOfItem(each), rangeOfItem(item)))
    if (!next || next.str.length > 20) return item
    const left = Math.min(item.x, next.x)
    const right = Math.max(item.x + item.width, next.x + next.width)
    return { ...item, str: `${item.str.trim()} ${next.str.trim()}`, x: left, width: right - left }
  })
}

function headsOneAmount(line: TextLine): boolean {
  return line.items.some(heads('amount')) && line.items.some(heads('date', 'booked')) && !hasAmount(line)
}

function columnBehindBalance({ items }: TextLine): number {
  const place = items.findLastIndex(heads('balance'))
  const behind = items.slice(place + 1)
  const holdsMoney = behind.some(heads('amount', 'debit', 'credit'))
  return place > 0 && behind.length && !holdsMoney ? behind[0].x : Number.POSITIVE_INFINITY
}

/** What is written behind an amount for the column it stands in. */
export type Marks = ReadonlyMap<TextItem, ' DR' | ' CR'>

/** The directions of the amounts. A head holds until the next one, also on pages that repeat none. */
export function directionMarks(lines: readonly HeadedLine[]): Marks {
  const tables = new Map<string, { columns: AmountColumns; amounts: TextItem[] }>()
  let table: { columns: AmountColumns; amounts: TextItem[] } | undefined
  for (const { items, heads } of lines) {
    if (heads?.columns) {
      // The same table on the next page.
      const key = rangesOf(heads.columns)
        .map(({ name, left, right }) => `${name} ${Math.round(left)} ${Math.round(right)}`)
        .join()
      table = tables.get(key) ?? { columns: heads.columns, amounts: [] }
      tables.set(key, table)
    } else if (heads) table = undefined
    else table?.amounts.push(...items.filter(({ str }) => isUnsignedAmount(str)))
  }
  const marks = new Map<TextItem, ' DR' | ' CR'>()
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

/**
 * How the amounts below some headings are told apart. Headings that begin where their columns do have every amount
 * between themselves and the next one; any others are nearest to their own amounts.
 */
function columnReader(
  columns: AmountColumns,
  amounts: readonly TextItem[],
): (item: TextItem) => ColumnName | null {
  const first = Math.min(...rangesOf(columns).map(({ left }) => left))
  const beginColumns = amounts.every((item) => item.x + item.width < first || columnAbove(item, columns))
  const writesDecimals = amounts.some(({ str }) => hasDecimals(str))
  return (item) => {
    const name = beginColumns ? columnAbove(item, columns) : nearestColumn(item, columns)
    // The number of a cheque stands beside the columns.
    const isNumber = writesDecimals && !hasDecimals(item.str)
    return name && isNumber && !overlap(rangeOfItem(item), columns[name]!) ? null : name
  }
}

/** The last heading that begins before the amount, when the amount also ends before the next one. */
function columnAbove({ x, width }: TextItem, columns: AmountColumns): ColumnName | null {
  const sorted = rangesOf(columns).sort((a, b) => a.left - b.left)
  const place = sorted.findLastIndex(({ left }) => left <= x + 1)
  const next = sorted[place + 1]
  return place < 0 || (next && x + width > next.left + 1) ? null : sorted[place].name
}

/** The column whose heading is nearest; null for an amount between two, or far from all. */
function nearestColumn(item: TextItem, columns: AmountColumns): ColumnName | null {
  const amount = rangeOfItem(item)
  const [nearest, second] = rangesOf(columns)
    .map(({ name, ...range }) => ({
      name,
      distance: Math.min(Math.abs(amount.right - range.right), Math.abs(middle(amount) - middle(range))),
    }))
    .sort((a, b) => a.distance - b.distance)
  const apart = Math.abs(middle(columns.debit) - middle(columns.credit))
  return nearest.distance < 0.6 * second.distance && nearest.distance < apart / 2 ? nearest.name : null
}

function rangesOf(columns: AmountColumns): ({ name: ColumnName } & Range)[] {
  return (['debit', 'credit', 'balance'] as const).flatMap((name) => {
    const range = columns[name]
    return range ? [{ name, ...range }] : []
  })
}
const rangeOfItem = ({ x, width }: TextItem): Range => ({ left: x, right: x + width })
const middle = ({ left, right }: Range) => (left + right) / 2
const overlap = (a: Range, b: Range) => a.left < b.right && b.left < a.right
