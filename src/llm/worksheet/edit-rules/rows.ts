import { isTaxonomyParent } from '../../../budget/names/taxonomy.ts'
import {
  type Grouping,
  isExtreme,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import { noGroupsByDay } from '../../reader/period.ts'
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
export function newestRows(followUp: FollowUp, count: number, isFirst = false, start = 0): Worksheet {
  const query = atTheSameShop(followUp)
  return {
    ...withAllRows(withoutComparison(query)),
    ...{
      metric: query.metric === 'count' || isState(query) ? 'spend' : query.metric,
      asCount: undefined,
      latest: undefined,
    },
    ...{ groupBy: 'transaction', sort: 'date', sortAsc: isFirst || undefined, pick: { start, count } },
  }
}

/** "When did I last pay it?" behind the biggest purchase asks about its shop. */
function atTheSameShop({ text, told: { query }, runQuery }: FollowUp): Worksheet {
  if (!isOneRow(query) || query.scope.kind === 'merchant' || !pointing.test(text)) return query
  const answer = runQuery(query)
  const label = answer.error === undefined ? answer.result.rows[0]?.label : undefined
  const name = /^\d{4}-\d\d-\d\d (.+)$/.exec(label ?? '')?.[1]
  return name ? { ...query, scope: { kind: 'merchant', name, members: [name] } } : query
}

const pointing = words('it|that|this|them|they')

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
    says: words(
      'since when',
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
      'when\\b.*?\\b(?<end>last|latest|first) (?<before>before (that|this|it)?)?',
      '(?<end>last|latest|newest|most recent)$',
    ),
    edits: (followUp, { 0: said, groups }) => {
      const { end, before } = groups!
      const isFirst = /first|oldest|earliest/.test(end)
      // "When was the last time" looks at all time.
      const isEver = /\b(?:when|time)\b/.test(said) && !hasEdit(followUp, 'period')
      return [
        ...(isEver ? [allTime] : []),
        { op: 'delta', query: newestRows(followUp, 1, isFirst, before ? 1 : 0) },
      ]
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
      'what (was|were|is) (it|that|this|they) (for|on)|what did (it|that) (all)? go (to|for|on)',
    ),
    edits: ({ told: { query } }) => [{ op: 'group', groupBy: groupWithin(query) }],
  },
  {
    says: words(`${parted} ${by} ${shops}`, '(from|at|to|by)? (who|whom|where) (from|to|at)?'),
    edits: ({ told: { query } }) =>
      isOneRow(query) ? [{ op: 'measure', metric: 'money' }] : [{ op: 'group', groupBy: 'merchant' }],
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

/** Whether the last answer told a single purchase, with its shop and its day. */
function isOneRow({ groupBy, latest, pick, aggregate }: Worksheet): boolean {
  return (
    groupBy === 'transaction' &&
    (aggregate === 'max' || aggregate === 'min' || latest === true || pick?.count === 1)
  )
}

/** The next finer parts of a figure: categories, then merchants, then rows. */
function groupWithin({ scope, category, groupBy, rows }: Worksheet): Exclude<Grouping, 'none'> {
  if (scope.kind === 'merchant' || (groupBy === 'merchant' && scope.kind === 'category')) return 'transaction'
  if (rows !== undefined) return 'merchant'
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
    // "By day", "list them for each week", but not "how much a day?"
    says: words(
      '(by|into) (days?|weeks?|weekdays?|hours?)|(day|week) by (day|week)',
      '(split|break|broken|group|grouped|sorted|list|show) (it|that|this|them|those)? (down|up|out)? (for)? (per|each|every|in|a) (day|week|weekday|hour)s?',
      '(split|break|broken|group|grouped|sorted|list|show) (it|that|this|them|those)? (daily|weekly|hourly)',
    ),
    edits: () => inTimeOrder,
    lead: `${noGroupsByDay} Here are the transactions in date order, so the days are there to read. `,
  },
  {
    says: words('when', '(on)? (which|what) (days?|dates?)'),
    // "When did I buy those?" behind a month without any.
    edits: (followUp) => {
      const { query } = followUp.told
      // One purchase is told with its day.
      if (isOneRow(query)) return [{ op: 'measure', metric: 'money' }]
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
      'what (was|is) (all)? (it|that|this)(?= *$)',
      'what (all)? did (i|we) (buy|get|order)',
    ),
    // "What was it in March?" asks for the same figure.
    edits: (followUp, { 0: said }) => {
      if (/^what (?:was|is) (?:it|that)/.test(said) && followUp.edits.length > 0) return []
      // "List them all" behind the biggest one.
      const { query } = followUp.told
      const isWhole = /\b(?:all|every|each)\b/.test(followUp.text) && isExtreme(query)
      // "Purchases over $50" behind fees are no fees.
      const isOther = query.rows !== undefined && /\b(?:purchases|expenses|buys)\b/.test(said)
      return [
        ...(isOther ? [{ op: 'metric', metric: 'spend' } as const] : []),
        ...(isWhole ? [{ op: 'aggregate', aggregate: 'total' } as const] : []),
        { op: 'rows' },
      ]
    },
  },
]
