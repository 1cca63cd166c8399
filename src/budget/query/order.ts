import { sum } from '../figures/spending.ts'
import { roundMoney } from '../money/money-format.ts'
import type { QueryResult, ResultRow } from './query-records.ts'
import { counted } from './sentence-words.ts'
import { isState, type Pick, type Worksheet } from './worksheet.ts'

/** The order of names and labels in answers. */
export const { compare: compareNames } = new Intl.Collator()

export function byLabel(one: ResultRow, other: ResultRow): number {
  return compareNames(one.label, other.label)
}

function byAmount(one: ResultRow, other: ResultRow): number {
  return Math.abs(other.amount) - Math.abs(one.amount) || byLabel(one, other)
}

/** The rows by the size of their amounts, the largest first. */
export function bySize(rows: readonly ResultRow[]): ResultRow[] {
  return rows.toSorted(byAmount)
}

/** Puts the rows of a listing, labelled "{day} {merchant}", into the order that was asked for, in place. */
export function sortListing(rows: ResultRow[], { sort, sortAsc }: Worksheet): ResultRow[] {
  rows.sort(sort === 'amount' ? byAmount : sort === 'name' ? byMerchant : newestFirst)
  return sortAsc ? rows.reverse() : rows
}

/** Days compare as they stand, which is faster than comparing names. */
function newestFirst(one: ResultRow, other: ResultRow): number {
  const [day, otherDay] = [one.label.slice(0, 10), other.label.slice(0, 10)]
  return day === otherDay ? byLabel(other, one) : day < otherDay ? 1 : -1
}

function byMerchant(one: ResultRow, other: ResultRow): number {
  return compareNames(merchantOf(one), merchantOf(other)) || newestFirst(one, other)
}

function merchantOf({ label }: ResultRow): string {
  return label.slice(label.indexOf(' ') + 1).toLowerCase()
}

/** The order of rows that are months: without a wish for another, that of time. */
export function sortWord({ sort, sortAsc }: Worksheet): 'smallest' | 'biggest' | 'newest' | 'oldest' {
  if (sort === 'amount') return sortAsc ? 'smallest' : 'biggest'
  const isNewestFirst = sort === 'date' ? sortAsc === false : sortAsc === true
  return isNewestFirst ? 'newest' : 'oldest'
}

/** The rows that a pick takes of a list in its order. */
export function pickSlice<Row>(rows: readonly Row[], { start, count, fromEnd }: Pick): Row[] {
  if (!fromEnd) return rows.slice(start, start + count)
  const end = Math.max(0, rows.length - start)
  return rows.slice(Math.max(0, end - count), end)
}

/** Which of `rowCount` rows a pick shows, as a sentence. */
export function pickNote(
  { start, count, fromEnd, byRank }: Pick,
  rowCount: number,
  worksheet: Worksheet,
): string {
  const shown = Math.min(count, rowCount - start)
  if (shown <= 0) {
    const has = rowCount === 1 ? '1 row' : `${rowCount} rows`
    return `The list has ${has}, so there is no row ${start + 1}.`
  }
  if (byRank) {
    const places = shown === 1 ? `Number ${start + 1}` : `Numbers ${start + 1} to ${start + shown}`
    const after = start === 0 ? '' : `, after the ${start === 1 ? '' : `${start} `}largest`
    return `${places} of ${rowCount} by amount${after}.`
  }
  const first = fromEnd ? rowCount - start - shown + 1 : start + 1
  const end = fromEnd ? 'last' : 'first'
  const places = shown === 1 ? `Row ${first}` : `Rows ${first} to ${first + shown - 1}`
  const atEnd = shown === 1 ? `The ${end} row` : `The ${end} ${shown} rows`
  return `${start === 0 ? atEnd : places} of ${rowCount}, in the order listed (${orderWords(worksheet)}).`
}

/** That a list of `count` rows has none where a pick looks. */
export function nothingThere({ fromEnd }: Pick, count: number): string {
  const row = count === 1 ? 'it' : `row ${fromEnd ? 1 : count}`
  return `The list has ${counted(count, 'row')}, so there is nothing ${fromEnd ? 'before' : 'after'} ${row}.`
}

/** What `sortWord` gives, as a sentence tells it. */
const monthOrders = {
  oldest: 'in time order',
  newest: 'newest first',
  biggest: 'by amount, largest first',
  smallest: 'by amount, smallest first',
}

function orderWords(worksheet: Worksheet): string {
  const { groupBy, sort, sortAsc, ranked } = worksheet
  const byName = sortAsc ? 'by name, Z to A' : 'by name, A to Z'
  const byAmount = sortAsc ? 'by amount, smallest first' : 'by amount, largest first'
  if (isState(worksheet)) {
    if (sort === 'name') return byName
    return sort === 'amount' && sortAsc !== undefined ? byAmount : 'as shown'
  }
  if (groupBy === 'month' && !ranked) return monthOrders[sortWord(worksheet)]
  if (sort === 'name') return byName
  if (groupBy === 'transaction' && sort === 'date') {
    return sortAsc ? 'by date, oldest first' : 'by date, newest first'
  }
  return byAmount
}

/** "the 3 newest", for the first rows of a list in its order. Null for rows from its middle or its end. */
export function firstWords(worksheet: Worksheet, rows: readonly ResultRow[]): string | null {
  const { pick, ranked, sort, sortAsc } = worksheet
  if (pick && (pick.start > 0 || pick.fromEnd)) return null
  const count = rows.length
  const many = count === 1 ? 'the' : `the ${count}`
  // What came back stands among the charges by its size, and is no large one.
  if (pick && sort === 'amount' && hasRowsBack(worksheet, rows)) {
    return count === 1 ? 'the first' : `the first ${count}`
  }
  if (ranked || pick?.byRank || sort === 'amount') {
    return `${many} ${sortAsc && !ranked && !pick?.byRank ? 'smallest' : 'largest'}`
  }
  if (sort === 'date') return `${many} ${sortAsc ? 'oldest' : 'newest'}`
  return `the ${sortAsc ? 'last' : 'first'}${count === 1 ? '' : ` ${count}`} by name`
}

function hasRowsBack({ metric }: Worksheet, rows: readonly ResultRow[]): boolean {
  return metric !== 'any' && metric !== 'net' && rows.some(({ amount }) => amount < 0)
}

/** The result with its rows as the worksheet asks for them; figures that add up rows come with them in order. */
export function shapeResult(worksheet: Worksheet, result: QueryResult): QueryResult {
  if (!isState(worksheet) || result.rows.length === 0) return result
  const { pick, ranked, limit } = worksheet
  const ordered = inOrder(result.rows, worksheet)
  if (ranked) {
    const top = bySize(result.rows).slice(0, Math.max(1, limit))
    const isOrdered = worksheet.sort === 'name' || worksheet.sortAsc !== undefined
    const shown = isOrdered ? ordered.filter((row) => top.includes(row)) : top
    if (pick && !pick.byRank) {
      return withShown(result, pickSlice(shown, pick), pickNote(pick, shown.length, worksheet))
    }
    const which = top.length === 1 ? 'The largest' : `The ${top.length} largest`
    return withShown(result, shown, `${which} of ${result.rows.length}, by amount.`)
  }
  if (!pick) return { ...result, rows: ordered }
  const listed = pick.byRank ? bySize(result.rows) : ordered
  return withShown(result, pickSlice(listed, pick), pickNote(pick, listed.length, worksheet))
}

function inOrder(rows: readonly ResultRow[], { sort, sortAsc }: Worksheet): ResultRow[] {
  const isByAmount = sort === 'amount' && sortAsc !== undefined
  if (sort !== 'name' && !isByAmount) return [...rows]
  const ordered = rows.toSorted(isByAmount ? byAmount : byLabel)
  return sortAsc ? ordered.reverse() : ordered
}

function withShown(result: QueryResult, rows: ResultRow[], sentence: string): QueryResult {
  const note = result.note ? `${sentence} ${result.note}` : sentence
  const groups = { sum: result.total, count: result.rows.length }
  return { ...result, rows, total: rowTotal(rows), wholeTotal: result.total, groups, note }
}

/** What rows come to, with what is owed counted against the rest. */
export function rowTotal(rows: readonly ResultRow[]): number {
  return roundMoney(sum(rows.map(({ amount, owed }) => (owed ? -Math.abs(amount) : amount))))
}
