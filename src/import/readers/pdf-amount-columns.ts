import { answersByText } from '../../budget/names/answers-by-text.ts'
import { type AmountMatch, hasDecimals, takeAmount } from './pdf-amounts.ts'
import {
  balanceWord,
  noColumnWords,
  pdfAmountHeadings,
  pdfCreditHeadings,
  pdfDateHeadings,
  pdfDebitHeadings,
} from './pdf-column-words.ts'
import type { TextItem } from './pdf-file.ts'
import type { TextLine } from './pdf-text-lines.ts'

type Range = { left: number; right: number }
export type AmountColumns = { debit: Range; credit: Range; balance: Range | null }

/**
 * The columns that a line, or it and the next one, head; null without one for each direction. Both stand side by side
 * and above the amounts: a credit listed below a debit is a pair of transactions.
 */
export function findPdfAmountColumns(lines: readonly TextLine[], index: number): AmountColumns | null {
  const items = [index, index + 1].flatMap((each) => wholeHeadings(lines, each))
  const rangeBelow = (heading: RegExp): Range | null => {
    const item = items.find(
      ({ str }) => heading.test(str.slice(0, 60)) && !noColumnWords.test(str.slice(0, 60)),
    )
    return item ? { left: item.x, right: item.x + item.width } : null
  }
  const debit = rangeBelow(pdfDebitHeadings)
  const credit = debit && rangeBelow(pdfCreditHeadings)
  if (!debit || !credit || (debit.left < credit.right && credit.left < debit.right)) return null
  const isWithAmount = [index, index + 1].some(
    (each) =>
      lines[each]?.items.some(isFigure) &&
      wholeHeadings(lines, each).some(({ str }) => pdfDebitHeadings.test(str) || pdfCreditHeadings.test(str)),
  )
  return isWithAmount ? null : { debit, credit, balance: rangeBelow(balanceWord) }
}

/** Whether a line heads a table with one column for both directions. */
export function headsOneAmount({ items }: TextLine): boolean {
  return (
    items.some(({ str }) => pdfAmountHeadings.test(str.slice(0, 60))) &&
    items.some(({ str }) => pdfDateHeadings.test(str.slice(0, 60))) &&
    !items.some(isFigure)
  )
}

/** Where a column begins behind that of the balance. Its figures, such as a fee to come, are no amounts of the row. */
export function columnBehindBalance({ items }: TextLine): number {
  const place = items.findLastIndex(({ str }) => balanceWord.test(str.slice(0, 60)))
  const behind = items.slice(place + 1)
  const isMoneyBehind = behind.some(({ str }) =>
    [pdfAmountHeadings, pdfDebitHeadings, pdfCreditHeadings].some((words) => words.test(str)),
  )
  return place > 0 && behind.length && !isMoneyBehind ? behind[0].x : Number.POSITIVE_INFINITY
}

/** The texts of a line, each with the word below it: "Money" above "out" is one heading. */
function wholeHeadings(lines: readonly TextLine[], index: number): TextItem[] {
  const below = lines.slice(index + 1, index + 3).filter(({ items }) => !items.some(isFigure))
  return (lines[index]?.items ?? []).map((item) => {
    if (item.str.length > 20) return item
    const next = below
      .flatMap(({ items }) => items)
      .find(({ x, width }) => x < item.x + item.width && item.x < x + width)
    if (!next || next.str.length > 20) return item
    const left = Math.min(item.x, next.x)
    const right = Math.max(item.x + item.width, next.x + next.width)
    return { ...item, str: `${item.str.trim()} ${next.str.trim()}`, x: left, width: right - left }
  })
}

/** Whether a piece of text is an amount of any kind, such as a balance below zero. */
export function isFigure({ str }: Pick<TextItem, 'str'>): boolean {
  return figureIn(str) !== null
}

/** Whether it is an amount without a sign of its own, which its column gives a direction. */
export function isMoney({ str }: TextItem): boolean {
  return figureIn(str)?.sign === null
}

const figureIn = answersByText((text: string): AmountMatch | null => {
  if (text.length > 60 || !/\d/.test(text)) return null
  for (const decimals of [2, 0] as const) {
    const found = takeAmount(text.trim(), decimals)
    if (found?.rest === '') return found.amount
  }
  return null
})

/**
 * How the amounts below some headings are told apart. Headings that begin where their columns do have every amount
 * between themselves and the next one; any others are nearest to their own amounts.
 */
export function columnReader(
  columns: AmountColumns,
  amounts: readonly TextItem[],
): (item: TextItem) => keyof AmountColumns | null {
  const first = Math.min(...Object.values(columns).map((range) => range?.left ?? Number.POSITIVE_INFINITY))
  const beginColumns = amounts.every((item) => item.x + item.width < first || columnAbove(item, columns))
  const writesDecimals = amounts.some(({ str }) => hasDecimals(str))
  return (item) => {
    const name = beginColumns ? columnAbove(item, columns) : nearestColumn(item, columns)
    // The number of a cheque stands beside the columns.
    const isNumber = writesDecimals && !hasDecimals(item.str)
    return name && isNumber && !overlaps(item, columns[name]!) ? null : name
  }
}

function overlaps({ x, width }: TextItem, { left, right }: Range): boolean {
  return x < right && left < x + width
}

/** The column that an amount stands in; null when it stands between two, or far from all. */
export function nearestColumn(item: TextItem, columns: AmountColumns): keyof AmountColumns | null {
  const right = item.x + item.width
  const middle = item.x + item.width / 2
  const centre = ({ left, right }: Range) => (left + right) / 2
  const distances = (['debit', 'credit', 'balance'] as const)
    .flatMap((name) => {
      const range = columns[name]
      if (!range) return []
      return [{ name, distance: Math.min(Math.abs(right - range.right), Math.abs(middle - centre(range))) }]
    })
    .sort((a, b) => a.distance - b.distance)
  const [nearest, second] = distances
  const apart = Math.abs(centre(columns.debit) - centre(columns.credit))
  return nearest.distance < 0.6 * second.distance && nearest.distance < apart / 2 ? nearest.name : null
}

/** The last heading that begins before the amount, when the amount also ends before the next one. */
function columnAbove({ x, width }: TextItem, columns: AmountColumns): keyof AmountColumns | null {
  const sorted = (['debit', 'credit', 'balance'] as const)
    .flatMap((name) => (columns[name] ? [{ name, left: columns[name].left }] : []))
    .sort((a, b) => a.left - b.left)
  const place = sorted.findLastIndex(({ left }) => left <= x + 1)
  const next = sorted[place + 1]
  return place < 0 || (next && x + width > next.left + 1) ? null : sorted[place].name
}
