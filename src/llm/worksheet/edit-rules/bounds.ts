import { currencySymbolPattern, currencyWordsPattern } from '../../../budget/money/money-text.ts'
import {
  countsRows,
  hasGroups,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { changedFields } from '../../../budget/query/worksheet-fields.ts'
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
  const groups = groupsWithin(found, followUp)
  if (groups) return 'clarify' in groups ? groups : { ...groups, rest: withoutBounds(followUp) }
  const { minAmount, minInclusive = false, maxAmount, maxInclusive = false } = found
  const replace = onlyBound.test(text) && { replace: true as const }
  const edits: WorksheetEdit[] = []
  if (minAmount !== undefined) {
    edits.push({ op: 'threshold', bound: 'min', amount: minAmount, inclusive: minInclusive, ...replace })
  }
  if (maxAmount !== undefined) {
    const isSecond = edits.length > 0
    edits.push({
      op: 'threshold',
      bound: 'max',
      amount: maxAmount,
      inclusive: maxInclusive,
      ...(!isSecond && replace),
    })
  }
  return { edits, rest: withoutBounds(followUp) }
}

function withoutBounds({ text, plan }: FollowUp): string {
  return withoutAmountBounds(text, plan).replace(currencyMark(), ' ')
}

/** "Only those over $800" behind a list of months: the months of which that is true, and no single purchases. */
function groupsWithin(
  bounds: AmountBounds,
  { text, told, runQuery }: Pick<FollowUp, 'text' | 'told' | 'runQuery'>,
  query = told.query,
): { edits: WorksheetEdit[] } | { clarify: string } | null {
  const { groupBy, among, aggregate } = query
  const isList = hasGroups(query) && aggregate === 'total' && !isState(query) && !countsRows(query)
  const isTaken = among !== undefined && among.kind !== groupBy
  if (!isList || isTaken || groupBy === 'none' || groupBy === 'transaction' || anyRow.test(text)) return null
  // Of the five largest, only these are meant.
  const { pick, ranked, ...whole } = query
  const list = withoutComparison(whole)
  const rows = answeredRows(pick || ranked ? query : withAllRows(list), runQuery)
  const names = rows
    .filter(({ amount }) => isWithin(amount, bounds))
    .map(({ key, label }) => (groupBy === 'month' ? (key ?? label) : label))
  // "Only over $1,000", behind those under $500, looks at all of them again.
  const [before] = query === told.query && among ? told.earlier : []
  if (names.length === 0 && before && changedFields(query, before).every((field) => partOfList.has(field)))
    return groupsWithin(bounds, { text, told, runQuery }, before)
  if (names.length === 0) return { clarify: `No ${groupBy} in that list is.` }
  if (names.length === rows.length) return { edits: [{ op: 'delta', query }] }
  const limit = Math.max(query.limit, names.length)
  const isShort = names.length <= mostNamed || groupBy === 'month'
  const only: Worksheet = isShort
    ? { ...list, limit, among: { kind: groupBy, names: names.toSorted() } }
    : everyGroup(list, bounds.minAmount === undefined)
  return { edits: [{ op: 'delta', query: only }] }
}

const partOfList: ReadonlySet<string> = new Set(['among', 'limit', 'ranked', 'pick'])

/** More names than these make no sentence. */
const mostNamed = 10

function everyGroup(list: Worksheet, isUpper: boolean): Worksheet {
  const order = isUpper ? 'smallest' : 'largest'
  return {
    ...{ ...list, sort: 'amount', sortAsc: isUpper || undefined, limit: 25 },
    reading: `This lists every ${list.groupBy}, the ${order} first.`,
  }
}

const anyRow = words(rowNouns)

function isWithin(amount: number, bounds: AmountBounds): boolean {
  const { minAmount = Number.NEGATIVE_INFINITY, maxAmount = Number.POSITIVE_INFINITY } = bounds
  const { minInclusive, maxInclusive } = bounds
  const isOver = amount > minAmount || (minInclusive && amount === minAmount)
  return Boolean(isOver && (amount < maxAmount || (maxInclusive && amount === maxAmount)))
}

const currencyMark = byRegion(
  () => new RegExp(`(?<!\\p{L})(?:${currencySymbolPattern()}|${currencyWordsPattern()}|円)(?!\\p{L})`, 'giu'),
)
const onlyBound = words('only|just')
