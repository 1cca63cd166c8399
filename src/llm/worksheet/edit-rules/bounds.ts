/*
 * Turns a follow-up that sets an amount limit into edits of the last query. Behind a list of
 * grouped totals it works out which groups meet the limit and narrows the query to their names; in
 * other cases the limits become threshold edits. Either way the text comes back without the limit,
 * so that the rest of it can still be read.
 */
import { currencySymbolPattern, currencyWordsPattern } from '../../../budget/money/money-text.ts'
import { countsRows, isState, type Worksheet, withoutComparison } from '../../../budget/query/worksheet.ts'
import { type AmountBounds, readAmountBounds, withoutAmountBounds } from '../../reader/amount-bounds.ts'
import { rowNouns } from '../../reader/reader-words.ts'
import { byRegion, words } from '../../reader/wording.ts'
import { answeredRows } from '../answered-rows.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'

/** "Over $20", "only those under $50". */
export function boundsAsked(followUp: FollowUp): PartReading {
  const { text, plan } = followUp
  const found = readAmountBounds(text, plan)
  if (!found) return null
  const rest = withoutAmountBounds(text, plan).replace(currencyMark(), ' ')
  const groups = groupsWithin(found, followUp)
  if (groups) return { edits: [{ op: 'delta', query: groups }], rest }
  const { minAmount, minInclusive = false, maxAmount, maxInclusive = false } = found
  const edits: WorksheetEdit[] = []
  if (minAmount !== undefined)
    edits.push({ op: 'threshold', bound: 'min', amount: minAmount, inclusive: minInclusive })
  if (maxAmount !== undefined)
    edits.push({ op: 'threshold', bound: 'max', amount: maxAmount, inclusive: maxInclusive })
  // With "only", just the first edit is marked to replace: a minimum of 20 and a maximum of 50
  // give the minimum with the mark and the maximum without it.
  const [first, ...others] = edits
  return {
    edits: onlyBound.test(text) ? [{ ...first, replace: true } as WorksheetEdit, ...others] : edits,
    rest,
  }
}

/** "Only those over $800" behind a list of months: the months of which that is true, and no single purchases. */
function groupsWithin(
  { minAmount, minInclusive, maxAmount, maxInclusive }: AmountBounds,
  { text, told: { query }, runQuery }: FollowUp,
): Worksheet | null {
  const { groupBy, aggregate, among } = query
  const isList = groupBy !== 'none' && groupBy !== 'transaction' && aggregate === 'total'
  // Null here makes the caller use thresholds instead.
  if (!isList || among || isState(query) || countsRows(query) || anyRow.test(text)) return null
  // A missing limit passes any amount, and an amount equal to a limit needs the inclusive flag:
  // with a minimum of 800, 800 fails without it and 801 passes.
  const isWithin = (amount: number) =>
    (minAmount === undefined || amount > minAmount || (minInclusive && amount === minAmount)) &&
    (maxAmount === undefined || amount < maxAmount || (maxInclusive && amount === maxAmount))
  const names = answeredRows(query, runQuery)
    .filter(({ amount }) => isWithin(amount))
    .map(({ key, label }) => (groupBy === 'month' ? (key ?? label) : label))
  // Where no group meets the limit, null leads to thresholds, not to an empty list of names.
  return names.length > 0 ? { ...withoutComparison(query), among: { kind: groupBy, names } } : null
}

const anyRow = words(rowNouns)
const currencyMark = byRegion(
  () => new RegExp(`(?<!\\p{L})(?:${currencySymbolPattern()}|${currencyWordsPattern()}|円)(?!\\p{L})`, 'giu'),
)
const onlyBound = words('only|just')
