import { dateRangeOf } from './date-range.ts'
import { matchRows } from './feed-overlap.ts'
import type { ImportRow } from './import-records.ts'
import { keyCounter, type RowFromFile } from './stored-rows.ts'
import { foldText } from './table/fold-text.ts'

/** What an account that earlier files brought has to do with a file. */
type Comparison = {
  /** The rows of the file that the account has in other words. */
  inOtherWords: Set<ImportRow>
  /** Whether both tell the same payments on the days that they share: what the one has left over is in the other. */
  areSame: boolean
  /** How many different amounts these have. */
  amounts: number
}

// Less can be chance.
const fewestAmounts = 3

/**
 * Holds the rows of a file against those of one account after the other. `fromFiles` are those of all, and `unknown` the
 * rows that are not among them as they stand.
 */
export function comparePayments(
  rows: readonly ImportRow[],
  fromFiles: readonly RowFromFile[],
): { unknown: readonly ImportRow[]; compareWith: (ofAccount: readonly RowFromFile[]) => Comparison } {
  const keyOf = keyCounter()
  const byKey = new Map(rows.map((row) => [keyOf(row), row]))
  const stored = new Set(fromFiles.map(({ key }) => key))
  // A pending row is taken over by its booked one.
  const unknown = [...byKey].flatMap(([key, row]) => (stored.has(key) || row.pending ? [] : row))
  const tellsSame = samePayments(unknown)
  return { unknown, compareWith }

  function compareWith(ofAccount: readonly RowFromFile[]): Comparison {
    const { first, last } = dateRangeOf(ofAccount.map(({ date }) => date))!
    const shared = unknown.filter(({ date }) => first <= date && date <= last)
    const leftOver = ofAccount.filter(({ key, pending }) => !byKey.has(key) && pending === 0)
    const akin = [...matchRows(shared, leftOver)].filter(([row, other]) =>
      tellsSame(row.name, nameInKey(other.key)),
    )
    const inOtherWords = new Set(akin.map(([row]) => row))
    const known = ofAccount.flatMap(({ key }) => byKey.get(key) ?? [])
    const amounts = new Set([...known, ...inOtherWords].map(({ amount }) => amount))
    const areSame =
      amounts.size >= fewestAmounts &&
      inOtherWords.size >= 0.8 * shared.length &&
      known.length + inOtherWords.size >= 0.8 * ofAccount.length
    return { inOtherWords, areSame, amounts: amounts.size }
  }
}

/** The name in the key of a stored row, which stands between its day and its amount. */
function nameInKey(key: string): string {
  return key.slice(key.indexOf('|') + 1, key.lastIndexOf('|'))
}

// Of fewer names nothing can be said.
const fewestNames = 5

/**
 * Tells whether the text of one of these rows can tell of the same payment as another one: banks cut names short and put
 * their own words around them. A word that stands in most of the names is the bank's, or that of all its shops.
 */
function samePayments(rows: readonly ImportRow[]): (name: string, other: string) => boolean {
  const names = [...new Set(rows.map(({ name }) => name))]
  const counts = new Map<string, number>()
  for (const word of names.flatMap((name) => [...wordsIn(name)]))
    counts.set(word, (counts.get(word) ?? 0) + 1)
  const isCommon = (word: string) => names.length >= fewestNames && counts.get(word)! > names.length / 2

  return (name, other) => {
    if (differInNumbers(foldText(name), foldText(other))) return false
    const [words, others] = [wordsIn(name), wordsIn(other)]
    const telling = [...words].filter((word) => !isCommon(word))
    if (telling.length > 0) return telling.some((word) => others.has(word))
    return words.size > 0 && (words.isSubsetOf(others) || (others.size > 0 && others.isSubsetOf(words)))
  }
}

/** Whether two texts are one but for their numbers, as "Shop 12" and "Shop 13", and neither is the other cut short. */
function differInNumbers(one: string, other: string): boolean {
  if (one.startsWith(other) || other.startsWith(one) || !/\d/.test(one) || !/\d/.test(other)) return false
  return one.replace(/\d+/g, '') === other.replace(/\d+/g, '')
}

function wordsIn(text: string): ReadonlySet<string> {
  return new Set(foldText(text).match(/\p{L}{3,}/gu))
}
