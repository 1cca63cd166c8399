import {
  hasGroups,
  isExtreme,
  isOneRow,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { numberWords } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { insideShare, spendingBehind } from '../apply-scope.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { toldRow } from '../told-part.ts'
import { allTime, type EditRule, rowWord } from './rule.ts'

export const newest: readonly EditRule[] = [
  {
    says: words(
      'since when(?= *$| (do|am|are|have) )',
      'how long (have|has) (i|we|it|that)( been)?',
      'when did (i|we|it|that) (start|begin)',
    ),
    edits: (followUp) => {
      const { compare, among } = followUp.told.query
      // Behind a difference it asks since when it is so much more.
      const isOfChange = compare !== 'none' || among?.kind === 'month'
      return isOfChange ? null : [allTime, { op: 'delta', query: newestRows(followUp, 1, true) }]
    },
  },
  {
    // "When did they last charge me", "the most recent one"
    says: words(
      `(?<end>last|latest|most recent|newest|first|oldest|earliest) (time|visit|${rowWord}) (?<before>before (that|this|it)?)?`,
      `when\\b.*?\\b(?<end>last|latest|first) (${rowWord})? (?<before>before (that|this|it)?)?`,
      `(?<!\\b(${numberWords.slice(1).join('|')}|\\d{1,2}) )(?<end>last|latest|newest|most recent|oldest|earliest)$`,
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { end, before } = groups!
      const { told } = followUp
      const isBefore = before !== undefined
      if (isPlaceInList(said, followUp.told.query)) return null
      // The oldest of all subscriptions is no row of everything that was ever bought.
      if (told.query.metric === 'recurring' && told.query.scope.kind === 'all' && !hasEdit(followUp, 'scope'))
        return null
      const isFirst = /first|oldest|earliest/.test(end)
      // "When was the last time" looks at all time.
      const isEver = /\b(?:when|time)\b/.test(said) && !hasEdit(followUp, 'period')
      // Both are told, so that it can be seen.
      const isBeside = than.test(followUp.text) && toldNewest(told.query)
      const query = isBeside
        ? newestRows(followUp, 2)
        : newestRows(followUp, 1, isFirst, isBefore ? (told.query.rank ?? 1) : 0)
      return [...(isEver ? [allTime] : []), { op: 'delta', query }]
    },
  },
]

const than = words('(than|as|to|from|like) (the)? last time')

function toldNewest({ latest, rank, pick, sort, sortAsc }: Worksheet): boolean {
  return (latest === true && !rank) || (pick?.start === 0 && pick.count === 1 && sort === 'date' && !sortAsc)
}

/** Whether "the first one" is the one on top of a list, and no oldest. The last of several purchases is the newest. */
function isPlaceInList(said: string, query: Worksheet): boolean {
  const place = /^\s*(first|last) one\s*$/.exec(said)?.[1]
  if (place === undefined) return false
  if (query.groupBy !== 'transaction') return isState(query) || (hasGroups(query) && !isExtreme(query))
  return place === 'first' && query.sort !== 'date' && !isOneRow(query)
}

/** The newest rows of what was told, or the oldest. */
export function newestRows(followUp: FollowUp, count: number, isFirst = false, start = 0): Worksheet {
  const told = insideShare(atTheSameShop(followUp))
  // "When did I use it last?" behind what is owed on a card
  const query = told.metric === 'balance' ? spendingBehind(told, followUp.plan) : told
  const metric = query.metric === 'count' || isState(query) ? 'spend' : query.metric
  // What came back is no newest purchase.
  const isPurchase = metric === 'spend' && !query.rows && count === 1 && !isFirst
  return {
    ...withAllRows(withoutComparison(query)),
    ...{ metric, asCount: undefined, groupBy: 'transaction', sort: 'date', sortAsc: isFirst || undefined },
    ...(isPurchase
      ? { latest: true, pick: undefined, rank: start > 0 ? start + 1 : undefined }
      : { latest: undefined, pick: { start, count } }),
  }
}

/** "When did I last pay it?" behind the biggest purchase asks about its shop. */
export function atTheSameShop({ text, told: { query }, runQuery }: FollowUp): Worksheet {
  const row = query.scope.kind !== 'merchant' && pointing.test(text) ? toldRow(query, runQuery) : null
  return row ? { ...query, scope: { kind: 'merchant', name: row.merchant, members: [row.merchant] } } : query
}

export const pointing = words('it|that|this|them|they|those|these')
