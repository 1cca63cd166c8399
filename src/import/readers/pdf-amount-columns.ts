import { takeAmount } from './pdf-amounts.ts'
import { pdfBalanceHeadings, pdfCreditHeadings, pdfDebitHeadings } from './pdf-column-words.ts'
import type { TextItem } from './pdf-file.ts'
import type { TextLine } from './pdf-lines.ts'

type Range = { left: number; right: number }
export type AmountColumns = { debit: Range; credit: Range; balance: Range | null }

/**
 * The columns that a line, or it and the next one, head; null without one for each direction. Both stand side by side
 * and above the amounts: a credit listed below a debit is a pair of transactions.
 */
export function findPdfAmountColumns(lines: readonly TextLine[], index: number): AmountColumns | null {
  const items = [...lines[index].items, ...(lines[index + 1]?.items ?? [])]
  const rangeBelow = (heading: RegExp): Range | null => {
    const item = items.find(({ str }) => heading.test(str.slice(0, 60)))
    return item ? { left: item.x, right: item.x + item.width } : null
  }
  const debit = rangeBelow(pdfDebitHeadings)
  const credit = debit && rangeBelow(pdfCreditHeadings)
  if (!debit || !credit || (debit.left < credit.right && credit.left < debit.right)) return null
  const headings = items.filter(({ str }) => pdfDebitHeadings.test(str) || pdfCreditHeadings.test(str))
  const isWithAmount = lines
    .slice(index, index + 2)
    .some((line) => line.items.some((item) => headings.includes(item)) && line.items.some(isFigure))
  return isWithAmount ? null : { debit, credit, balance: rangeBelow(pdfBalanceHeadings) }
}

/** A text that is one amount. It carries no sign: its column says which way the money went. */
export const pdfAmountPattern =
  /^(?:(?:(?:€|\$|£|CHF|EUR|USD|GBP) ?)?\d{1,3}(?:[.,'’\s\u00a0\u202f]\d{3})*(?:[.,]\d{1,2})? ?(?:€|CHF|EUR|USD|GBP)?|\d+[.,]\d{1,2})$/

/** Whether a piece of text is an amount that its column may give a direction. */
export function isMoney({ str }: TextItem): boolean {
  return str.length < 60 && (pdfAmountPattern.test(str.trim()) || indianAmount.test(str.trim()))
}
const indianAmount = /^\d{1,2}(?:,\d{2})+,\d{3}\.\d\d$/

/** Whether a piece of text is an amount of any kind, such as a balance below zero. */
export function isFigure({ str }: TextItem): boolean {
  if (str.length > 60 || !/\d/.test(str)) return false
  return takeAmount(str, 2)?.rest === '' || takeAmount(str, 0)?.rest === ''
}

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
  return (item) => (beginColumns ? columnAbove(item, columns) : nearestColumn(item, columns))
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
  return nearest.distance < 0.6 * second.distance && nearest.distance < apart ? nearest.name : null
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
