import type { LedgerRow, Rows } from '../figures/ledger-rows.ts'
import { isSameAmount, roundMoney } from '../money/money-format.ts'
import { comparedSide } from './compared-side.ts'
import { countedRows, type MonthRows, type Sides, sidesOf } from './measures.ts'
import { bySize, compareNames, firstWords, pickNote, pickSlice, rowTotal, sortListing } from './order.ts'
import type { QueryBase, QueryResult, ResultRow } from './query-records.ts'
import { sizeOfRows } from './row-kinds.ts'
import { noteOf } from './sentence-words.ts'
import type { Worksheet } from './worksheet.ts'

/**
 * The single rows behind a figure. There may be a hundred thousand, so only those that are shown are put into words and
 * into order.
 */
type Listing = {
  count: number
  sides: Sides
  /** The first of them in the order that was asked for. */
  first: (count: number) => ResultRow[]
  /** How many take part when the largest or the smallest are looked for. */
  rankedCount: number
  largest: (count: number) => ResultRow[]
  smallest: (count: number) => ResultRow[]
}

/** A row of the ledger as a listing has it. */
export function listedRow({ id, date, display }: LedgerRow, amount: number): ResultRow {
  return { key: String(id), label: `${date} ${display}`, amount: roundMoney(amount), count: 1, date }
}

/** The counted rows of a worksheet. They stay in lists: one list of them all takes longer to make than all that follows. */
export function listRows(
  worksheet: Worksheet,
  months: readonly MonthRows[],
  signed: (amount: number) => number,
): Listing {
  const lists = countedRows(worksheet, months)
  const amountOf = (row: LedgerRow) => signed(row.amount)
  const listed = (row: LedgerRow) => listedRow(row, amountOf(row))
  const { metric, sort, sortAsc } = worksheet
  const count = lists.reduce((all, rows) => all + rows.length, 0)
  let positive = 0
  for (const rows of lists) for (const row of rows) if (amountOf(row) > 0) positive++
  // What came back is no large purchase, and no small one.
  const rankedCount = metric === 'any' ? count : positive
  const ranked = () =>
    rankedCount === count ? lists : lists.map((rows) => rows.filter((row) => amountOf(row) > 0))
  const sizeOf = (row: LedgerRow) => Math.abs(amountOf(row))
  const smallness = (row: LedgerRow) => -sizeOf(row)

  const candidates = (wanted: number): Rows => {
    if (sort === 'amount') return highest(lists, count, wanted, sortAsc ? smallness : sizeOf)
    if (sort === 'date') return endOf(sortAsc ? lists : lists.toReversed(), wanted)
    const merchants = Map.groupBy(lists.flat(), ({ display }) => display.toLowerCase())
    const names = [...merchants.keys()].sort(compareNames)
    return endOf(
      (sortAsc ? names.reverse() : names).map((name) => merchants.get(name)!),
      wanted,
    )
  }
  return {
    count,
    sides: sidesOf(lists, amountOf),
    first: (wanted) => sortListing(candidates(wanted).map(listed), worksheet).slice(0, wanted),
    rankedCount,
    largest: (wanted) => bySize(highest(ranked(), rankedCount, wanted, sizeOf).map(listed)).slice(0, wanted),
    smallest: (wanted) =>
      bySize(highest(ranked(), rankedCount, wanted, smallness).map(listed))
        .sort((one, other) => Math.abs(one.amount) - Math.abs(other.amount))
        .slice(0, wanted),
  }
}

/** As many of the first lists as it takes to have the rows that are wanted. */
function endOf<Row>(lists: readonly (readonly Row[])[], wanted: number): Row[] {
  const found: (readonly Row[])[] = []
  for (let count = 0, at = 0; count < wanted && at < lists.length; at++) {
    found.push(lists[at])
    count += lists[at].length
  }
  return found.flat()
}

/** The rows that are rated highest, and all that equal the last of them. */
function highest<Row>(
  lists: readonly (readonly Row[])[],
  count: number,
  wanted: number,
  rate: (row: Row) => number,
): Row[] {
  if (count <= wanted) return lists.flat()
  let found: Row[] = []
  let least = Number.NEGATIVE_INFINITY
  const leaveOutLower = () => {
    least = Float64Array.from(found, rate).sort().at(-wanted)!
    found = found.filter((row) => rate(row) >= least)
  }
  // Most rows are lower than those found so far, and are looked at once.
  let room = 2 * wanted
  for (const rows of lists) {
    for (const row of rows) {
      if (rate(row) < least) continue
      found.push(row)
      if (found.length <= room) continue
      leaveOutLower()
      room = 2 * found.length
    }
  }
  leaveOutLower()
  return found
}

/** The rows that are shown of a listing, `most` of them without a pick, and how many rows a pick had before it. */
export function shownRows(
  worksheet: Worksheet,
  listing: Listing,
  most: number,
): { rows: ResultRow[]; from: number } {
  const { ranked, pick } = worksheet
  if (pick?.byRank) {
    const rows = pickSlice(listing.largest(pick.start + pick.count), pick)
    return { rows: sortListing(rows, worksheet), from: listing.rankedCount }
  }
  // "The next three" may reach past what was shown before.
  const asked = pick && !pick.fromEnd ? pick.start + pick.count : 0
  if (asked > 0 && !ranked) return { rows: listing.first(asked).slice(pick!.start), from: listing.count }
  const cut = ranked ? sortListing(listing.largest(Math.max(1, most)), worksheet) : listing.first(most)
  return { rows: pick ? pickSlice(cut, pick) : cut, from: cut.length }
}

const shownAtLeast = 50
const mostTied = 3

/** The biggest or smallest row of a listing, the one at the rank asked for, or their average. `whole` is their figure. */
export function oneOfListing(
  { aggregate, rank = 1, limit }: Worksheet,
  listing: Listing,
  whole: number,
): Omit<QueryResult, keyof QueryBase> {
  const n = listing.count
  const result = { wholeTotal: whole, empty: n === 0 }
  if (aggregate === 'average') {
    const total = n === 0 ? 0 : roundMoney(whole / n)
    return {
      ...result,
      total,
      rows: listing.first(Math.max(limit, shownAtLeast)),
      averageOf: { sum: whole, n },
    }
  }
  const ranked = (aggregate === 'max' ? listing.largest : listing.smallest)(rank + mostTied)
  const found = ranked.at(rank - 1)
  if (!found) return { ...result, total: 0, rows: [], ...(n > 0 && { beyond: listing.rankedCount }) }
  const tied = ranked.filter((row) => row !== found && isSameAmount(row.amount, found.amount))
  return { ...result, total: found.amount, rows: [found], ...(tied.length > 0 && { tied }) }
}

/** What a listing says behind itself. `isFew` when only some of its rows were asked for. */
type ExplainListing = (sides: Sides, isFew: boolean) => (string | false | undefined)[]

/** What the rows of a listing come to by their sizes, those that are not shown included. */
export function sumOfListing({
  rows,
  listed,
  wholeTotal,
}: Pick<QueryResult, 'rows' | 'listed' | 'wholeTotal'>): number {
  if (listed !== undefined && wholeTotal !== undefined) return Math.abs(wholeTotal)
  return sizeOfRows(rows)
}

/** The single rows behind a figure of spending or of money in and out, which is `whole`. */
export function runListing(
  worksheet: Worksheet,
  base: QueryBase,
  months: readonly MonthRows[],
  whole: number,
  explain: ExplainListing,
): QueryResult {
  const { metric, aggregate, limit, ranked, pick } = worksheet
  const isSigned = metric === 'income' || metric === 'net' || worksheet.rows === 'refunds'
  const listing = listRows(worksheet, months, (amount) => (isSigned ? amount : -amount))
  if (aggregate !== 'total') return { ...base, ...oneOfListing(worksheet, listing, whole) }
  const { against, note } = comparedSide(worksheet)
  const { rows, from } = shownRows(worksheet, listing, ranked ? limit : Math.max(limit, shownAtLeast))
  const { count } = listing
  const isPart = rows.length < count
  const isFew = isPart && (ranked === true || pick !== undefined)
  return {
    ...base,
    total: isFew ? rowTotal(rows) : whole,
    wholeTotal: whole,
    rows,
    ...(isPart && { listed: count }),
    empty: count === 0,
    against,
    coverage: note,
    note: noteOf([
      pick && firstWords(worksheet, rows) === null && pickNote(pick, from, worksheet),
      note,
      ...explain(listing.sides, isFew),
    ]),
  }
}
