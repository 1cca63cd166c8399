import { dateRangeOf } from './date-range.ts'
import { matchRows } from './feed-overlap.ts'
import type { FeedOverlap, ImportRow } from './import-records.ts'
import { keyCounter, type RowFromFile } from './stored-rows.ts'
import { foldText } from './table/fold-text.ts'

// Less can be chance.
const fewestAmounts = 3

/**
 * Finds the rows of a file that an earlier one brought in other words, as banks write them in files of another kind. Both
 * files tell all that moved in the account on the days that they share: what the one has left over is in the other.
 */
export function findFileOverlap(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): { overlap: FeedOverlap; matched: Set<ImportRow> } | null {
  if (fromFiles.length === 0) return null
  const keyOf = keyCounter()
  const byKey = new Map(rows.map((row) => [keyOf(row), row]))
  const stored = new Set(fromFiles.map(({ key }) => key))
  // A pending row is taken over by its booked one.
  const unknown = [...byKey].flatMap(([key, row]) => (stored.has(key) || row.pending ? [] : row))
  if (unknown.length === 0) return null

  for (const [account, ofAccount] of Map.groupBy(fromFiles, (row) => row.account)) {
    const { first, last } = dateRangeOf(ofAccount.map(({ date }) => date))!
    const shared = unknown.filter(({ date }) => first <= date && date <= last)
    const leftOver = ofAccount.filter(({ key, pending }) => !byKey.has(key) && pending === 0)
    const akin = [...matchRows(shared, leftOver)].filter(([row, other]) => sharesWord(row.name, other.key))
    const matched = new Set(akin.map(([row]) => row))
    const known = ofAccount.flatMap(({ key }) => byKey.get(key) ?? [])
    const amounts = new Set([...known, ...matched].map(({ amount }) => amount))
    const isSameAccount =
      amounts.size >= fewestAmounts &&
      matched.size >= 0.8 * shared.length &&
      known.length + matched.size >= 0.8 * ofAccount.length
    if (matched.size === 0 || !isSameAccount) continue
    const { first: from, last: to } = dateRangeOf(Array.from(matched, ({ date }) => date))!
    return { overlap: { matched: matched.size, account, from, to, isOfFile: true }, matched }
  }
  return null
}

/** Whether two texts can tell of one payment: banks cut names short and put their own words around them. */
function sharesWord(one: string, other: string): boolean {
  return !wordsIn(one).isDisjointFrom(wordsIn(other))
}

function wordsIn(text: string): ReadonlySet<string> {
  return new Set(foldText(text).match(/\p{L}{3,}/gu))
}
