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
import { onlyFillerWords } from '../filler-words.ts'
import { hasEdit } from '../follow-up.ts'
import { allTime, type EditRule, rowWord } from './rule.ts'

export const newest: readonly EditRule[] = [
  {
    // "When did they last charge me", "the most recent one"
    says: words(
      `(?<end>last|latest|most recent|newest|first|oldest|earliest) (time|visit|${rowWord})`,
      `when\\b(?<between>.*?)\\b(?<end>last|latest|first) (${rowWord})?`,
      `(?<!\\b(${numberWords.slice(1).join('|')}|\\d{1,2}) )(?<end>last|latest|newest|most recent|oldest|earliest)$`,
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { query } = followUp.told
      // "When did I send flowers last" asks for another thing.
      if (isPlaceInList(said, query) || !onlyFillerWords(groups!.between ?? '')) return null
      const isFirst = /first|oldest|earliest/.test(groups!.end)
      // "When was the last time" looks at all time, as "the last one" does behind a sum.
      const isOfList = query.groupBy === 'transaction' && !/\b(?:when|time)\b/.test(said)
      const isEver = !isOfList && !hasEdit(followUp, 'period')
      return [...(isEver ? [allTime] : []), { op: 'delta', query: newestRows(query, 1, isFirst) }]
    },
  },
]

/** Whether "the first one" is the one on top of a list, and no oldest. The last of several purchases is the newest. */
function isPlaceInList(said: string, query: Worksheet): boolean {
  const place = /^\s*(first|last) one\s*$/.exec(said)?.[1]
  if (place === undefined) return false
  if (query.groupBy !== 'transaction') return isState(query) || (hasGroups(query) && !isExtreme(query))
  return place === 'first' && query.sort !== 'date' && !isOneRow(query)
}

/** The newest rows of what was told, or the oldest. */
export function newestRows(query: Worksheet, count: number, isFirst = false): Worksheet {
  const metric = query.metric === 'count' || isState(query) ? 'spend' : query.metric
  // What came back is no newest purchase.
  const isPurchase = metric === 'spend' && !query.rows && count === 1 && !isFirst
  return {
    ...withAllRows(withoutComparison(query)),
    ...{ metric, asCount: undefined, groupBy: 'transaction', sort: 'date', sortAsc: isFirst || undefined },
    ...(isPurchase ? { latest: true, pick: undefined } : { latest: undefined, pick: { start: 0, count } }),
  }
}
