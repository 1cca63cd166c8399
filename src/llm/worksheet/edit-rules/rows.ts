import { isTaxonomyParent } from '../../../budget/names/taxonomy.ts'
import {
  type Grouping,
  isExtreme,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { type EditRule, rowWord } from './rule.ts'

/** "Split it up by month" */
const parted =
  '(split|break|broken|group|grouped|sorted|list|show)? (it|that|this|them|those)? (down|up|out)?'
const shops = '(merchants?|shops?|stores?|places?|payees?|vendors?|restaurants?)'
const by = '(by|per|each|every|which|what|for each|in which|at which|from which|in what|at what)'

/** "On which card?" Read before names, since a card is one too. */
export const accountGroups: readonly EditRule[] = [
  {
    says: words(
      '(on|with|from|by|using|per)? (each|every|which|what) (credit)? (account|card)s?',
      'by (account|card)s?',
    ),
    edits: () => [{ op: 'group', groupBy: 'account' }],
  },
]

/** The newest rows of what was told, or the oldest. */
export function newestRows({ told, edits }: FollowUp, count: number, isFirst = false): Worksheet {
  const before = edits.findLast(({ op }) => op === 'delta')
  const query = before?.op === 'delta' ? before.query : told.query
  return {
    ...withAllRows(withoutComparison(query)),
    ...{
      metric: query.metric === 'count' || isState(query) ? 'spend' : query.metric,
      asCount: undefined,
      latest: undefined,
    },
    ...{ groupBy: 'transaction', sort: 'date', sortAsc: isFirst || undefined, pick: { start: 0, count } },
  }
}

const allTime: WorksheetEdit = { op: 'period', period: { kind: 'all' } }

/** "What was in May?" asks for its parts, and "what was May?" for the sum. Read before the time, which takes the "in". */
export const insideMonth: readonly EditRule[] = [
  {
    says: words(
      "(what|whats|what's) (is|was|were|all was)? in(?= (the |that |this )?\\S)(?! (it|there|that|this)\\b(?! month))",
    ),
    edits: ({ told }) => {
      const groupBy = groupWithin(told.query)
      return groupBy === 'transaction' ? [{ op: 'rows' }] : [{ op: 'group', groupBy }]
    },
  },
]

export const newest: readonly EditRule[] = [
  {
    // "When did they last charge me", "the most recent one"
    says: words(
      `(?<end>last|latest|most recent|newest|first|oldest|earliest) (time|visit|${rowWord})`,
      'when\\b.*?\\b(?<end>last|latest|first)',
      '(?<end>last|latest|newest|most recent)$',
    ),
    edits: (followUp, { 0: said, groups }) => {
      const isFirst = /first|oldest|earliest/.test(groups!.end)
      // "When was the last time" looks at all time.
      const isEver = /\b(?:when|time)\b/.test(said) && !hasEdit(followUp, 'period')
      return [...(isEver ? [allTime] : []), { op: 'delta', query: newestRows(followUp, 1, isFirst) }]
    },
  },
]

export const groupings: readonly EditRule[] = [
  {
    says: words(`${parted} ${by} months?`, 'month by month|over time|monthly'),
    edits: () => [{ op: 'group', groupBy: 'month' }],
  },
  {
    says: words(`${parted} ${by} (categories|category)`, 'categories'),
    edits: () => [{ op: 'group', groupBy: 'category' }],
  },
  {
    says: words(
      'on what|what on|what for|for what',
      'what (did|do|have) (i|we) (spend|spent|pay|paid|buy) (it|that|this|them)? (on|for)',
      'what (was|were|is) (it|that|this|they) (for|on)|(what|where) did (it|that) (all)? go (to)?',
    ),
    edits: ({ told: { query } }) => [{ op: 'group', groupBy: groupWithin(query) }],
  },
  {
    says: words(`${parted} ${by} ${shops}`, '(from|at|to|by)? (who|whom|where) (from|to|at)?'),
    edits: () => [{ op: 'group', groupBy: 'merchant' }],
  },
  {
    says: words(
      'break (it|that|this|them)? down|breakdown|broken down|split (it|that|this|them)? up|itemi[sz]ed?|details?',
      "(what's|what is|what was|whats) in (it|there|that|this)",
      'made up of',
    ),
    edits: (followUp) => {
      if (hasEdit(followUp, 'group')) return []
      const groupBy = groupWithin(followUp.told.query)
      return groupBy === 'transaction' ? [{ op: 'rows' }] : [{ op: 'group', groupBy }]
    },
  },
]

/** The next finer parts of a figure: categories, then merchants, then rows. */
function groupWithin({ scope, category, groupBy }: Worksheet): Exclude<Grouping, 'none'> {
  if (scope.kind === 'merchant' || groupBy === 'merchant') return 'transaction'
  const name = scope.kind === 'category' ? scope.name : category
  return name === undefined || isTaxonomyParent(name) ? 'category' : 'merchant'
}

const inTimeOrder: WorksheetEdit[] = [{ op: 'rows' }, { op: 'sort', sort: 'date', dir: null }]

/** Whether the last answer found nothing. */
function wasEmpty({ told, runQuery }: FollowUp): boolean {
  const answer = runQuery(told.query)
  return answer.error === undefined && answer.result.empty
}

export const rows: readonly EditRule[] = [
  {
    says: words('when', '(on)? (which|what) (days?|dates?)'),
    // "When did I buy those?" behind a month without any.
    edits: (followUp) => {
      const { query } = followUp.told
      // One purchase is told with its day.
      if (isExtreme(query) || query.latest || query.pick?.count === 1)
        return [{ op: 'measure', metric: 'money' }]
      return wasEmpty(followUp) ? [allTime, ...inTimeOrder] : inTimeOrder
    },
  },
  {
    says: words(
      `(show|list|see|display|give|tell) (me)? (all|every|each)? (of)? (them|those|these|the|it|that)? (individual|single)? ${rowWord}?`,
      `(which|what) ${rowWord}`,
      `(all|every|each) (of)? (the|them|those|these|my)? (individual|single)? ${rowWord}`,
      '(rows|transactions|purchases|charges|items|orders|visits)',
      'what exactly|which exactly',
      'what (were|are) (they|those|these)',
      "(what|whats|what's) (was|is)? in (it|there|that)",
      'what (was|is) (it|that)(?= *$)',
      'what (all)? did (i|we) (buy|get|order)',
    ),
    // "What was it in March?" asks for the same figure.
    edits: (followUp, { 0: said }) =>
      /^what (?:was|is) (?:it|that)/.test(said) && followUp.edits.length > 0 ? [] : [{ op: 'rows' }],
  },
]
