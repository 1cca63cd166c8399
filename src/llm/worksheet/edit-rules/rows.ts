import { isTaxonomyParent } from '../../../budget/names/taxonomy.ts'
import {
  hasGroups,
  isExtreme,
  isNamedMerchant,
  isOneRow,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../../budget/query/worksheet.ts'
import type { Dimension } from '../../reader/grouping.ts'
import { noGroupsByDay } from '../../reader/period.ts'
import { numberWords } from '../../reader/reader-words.ts'
import { words } from '../../reader/wording.ts'
import { insideShare, spendingBehind } from '../apply-scope.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import { onlyTold, toldRow } from '../told-part.ts'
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
    edits: (followUp) => partsOf(followUp, 'account'),
  },
]

/** The newest rows of what was told, or the oldest. */
export function newestRows(followUp: FollowUp, count: number, isFirst = false, start = 0): Worksheet {
  const told = insideShare(atTheSameShop(followUp))
  // "When did I use it last?" behind what is owed on a card
  const query = told.metric === 'balance' ? spendingBehind(told, followUp.plan) : told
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
export function atTheSameShop({ text, told: { query }, runQuery }: FollowUp): Worksheet {
  const row = query.scope.kind !== 'merchant' && pointing.test(text) ? toldRow(query, runQuery) : null
  return row ? { ...query, scope: { kind: 'merchant', name: row.merchant, members: [row.merchant] } } : query
}

const pointing = words('it|that|this|them|they|those|these')
const pointingAtSeveral = words('them|they|those|these')

const allTime: WorksheetEdit = { op: 'period', period: { kind: 'all' } }

const today = '(now|nowadays|these days|currently|today|at the moment)'

/** Read before the time, which takes the "in" of "what was in May?" and the "now" of a price. */
export const beforeTimes: readonly EditRule[] = [
  {
    // "Was that one trip?" behind a shop asks for no travel.
    says: words(
      `(was|is|were|are) (that|it|this|those|they) (all)? (just|only)? (a single|\\d{1,2}|${numberWords.join('|')}) ${rowWord}`,
    ),
    edits: () => [{ op: 'measure', metric: 'count' }],
  },
  {
    // "How much is on it now?" behind what went there
    says: words(
      `(what|whats|what's|how much) (money)? (is|are|do (i|we) have|have (i|we) got)? (there)? (in|on) (it|there|that account|this account|that card|the account) ${today}?(?= *$)`,
    ),
    edits: ({ told: { query } }) => {
      const { scope, account, rows } = query
      const name = scope.kind === 'account' ? scope.name : account
      if (query.metric === 'balance' || (name === undefined && rows !== 'savings')) return null
      const of: Pick<Worksheet, 'scope' | 'accountKind'> =
        name === undefined
          ? { scope: { kind: 'all' }, accountKind: 'savings' }
          : { scope: { kind: 'account', name } }
      const shape = {
        groupBy: 'none',
        compare: 'none',
        aggregate: 'total',
        sort: 'amount',
        limit: 8,
      } as const
      return [{ op: 'delta', query: { metric: 'balance', period: query.period, ...shape, ...of } }]
    },
  },
  {
    // "What does it cost now?" behind what was paid there last year
    says: words(
      '(current|present|latest|newest|most recent) (price|charge|bill|payment|amount)',
      `(what|how much) (does|do|is|are) (it|that|they) (cost|charge)? (me|us)? ${today}`,
    ),
    edits: (followUp) => {
      const { query } = followUp.told
      const isFigure = query.groupBy === 'none' || isOneRow(query)
      const isShop = isNamedMerchant(query.scope) && isFigure && query.metric !== 'recurring'
      const newest = { ...newestRows(followUp, 1), period: { kind: 'all' } } as const
      return isShop ? [{ op: 'delta', query: newest }] : null
    },
  },
  {
    // It asks for the parts, and "what was May?" for the sum.
    says: words(
      "(what|whats|what's) (is|was|were|all was)? in(?= (the |that |this )?\\S)(?! (it|there|that|this)\\b(?! month))",
    ),
    edits: ({ told }) => {
      const groupBy = groupWithin(told.query)
      return groupBy === 'transaction' ? [{ op: 'rows' }] : [{ op: 'group', groupBy }]
    },
  },
]

const than = words('(than|as|to|from|like) (the)? last time')

function toldNewest({ latest, pick, sort, sortAsc }: Worksheet): boolean {
  return latest === true || (pick?.start === 0 && pick.count === 1 && sort === 'date' && !sortAsc)
}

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
      'when\\b.*?\\b(?<end>last|latest|first) (?<before>before (that|this|it)?)?',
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
      const query = isBeside ? newestRows(followUp, 2) : newestRows(followUp, 1, isFirst, isBefore ? 1 : 0)
      return [...(isEver ? [allTime] : []), { op: 'delta', query }]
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

export const groupings: readonly EditRule[] = [
  {
    says: words(
      `${parted} ${by} months?`,
      'month by month|over time|monthly|(any)? other months|(the|its)? history',
      '(is|was|were|are) (it|that|they) always (the same|(this|that|so) (much|high)|\\S*\\d\\S*)',
    ),
    edits: (followUp) => partsOf(followUp, 'month'),
  },
  {
    says: words(`${parted} ${by} (categories|category)`, 'categories'),
    edits: (followUp) => partsOf(followUp, 'category'),
  },
  {
    says: words(
      'on what|what on|what for|for what',
      'what (did|do|have) (i|we) (spend|spent|pay|paid|buy) (it|that|this|them)? (on|for)',
      'what (was|were|is) (it|that|this|they) (for|on)|what did (it|that) (all)? go (to|for|on)',
    ),
    edits: (followUp) => partsOf(followUp),
  },
  {
    says: words(
      `${parted} ${by} ${shops}`,
      '(from|at|to|by)? (who|whom|where) (from|to|at|(sent|gave|paid) (it|that|this))?',
    ),
    edits: (followUp, { 0: said }) =>
      isOneRow(followUp.told.query) && !/\b(?:by|per|each|every) /.test(said)
        ? [{ op: 'measure', metric: 'money' }]
        : partsOf(followUp, 'merchant'),
  },
  {
    says: words(
      'break (it|that|this|them)? down|breakdown|broken down|split (it|that|this|them)? up|itemi[sz]ed?|(in)? (more)? details?',
      "(what's|what is|what was|whats) (in (it|there|that|this)|included)",
      'made up of',
    ),
    edits: (followUp) => (hasEdit(followUp, 'group') ? [] : partsOf(followUp)),
  },
]

/** The parts of the last answer, or of what it told: "what did I spend it on?" behind the dearest month. */
function partsOf(followUp: FollowUp, asked?: Dimension): WorksheetEdit[] {
  const { query } = followUp.told
  // Behind the three biggest shops "it" is all that was spent, and "them" are the shops.
  const isOne = isExtreme(query) || query.pick?.count === 1
  const isMeant = query.metric === 'recurring' || (isOne ? pointing : pointingAtSeveral).test(followUp.text)
  const only = isMeant ? ofTold(followUp) : []
  const groupBy = asked ?? (isOneRow(query) ? 'category' : groupWithin(only[0]?.query ?? query))
  return [...only, groupBy === 'transaction' ? { op: 'rows' } : { op: 'group', groupBy }]
}

/** Puts what was told out of a longer list in its place, unless the follow-up names something else. */
function ofTold(followUp: FollowUp): { op: 'delta'; query: Worksheet }[] {
  const { told, runQuery } = followUp
  if (hasEdit(followUp, 'scope', 'kind', 'period', 'threshold')) return []
  const query = onlyTold(told.query, runQuery)
  return query === told.query ? [] : [{ op: 'delta', query }]
}

/** The next finer parts of a figure: categories, then merchants, then rows. */
function groupWithin({ scope, category, groupBy, rows }: Worksheet): Dimension {
  if (scope.kind === 'merchant' || (groupBy === 'merchant' && scope.kind === 'category')) return 'transaction'
  if (rows !== undefined) return 'merchant'
  const name = scope.kind === 'category' ? scope.name : category
  return name === undefined || isTaxonomyParent(name) ? 'category' : 'merchant'
}

const asksWhatTheyAre = words('(which|what) (ones?|(were|are) (they|those|these))')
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
      '((split|break|broken|group|grouped|sorted|list|show) (it|that|this|them|those)? (down|up|out)?)? (by|into) (days?|weeks?|weekdays?|hours?)',
      '(day|week) by (day|week)',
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
      // "When did I buy it?" behind what came back asks about the purchase.
      const isPurchase = query.rows === 'refunds' && /\b(?:buy|bought|order|ordered)\b/.test(followUp.text)
      return [
        ...(isPurchase ? [{ op: 'metric', metric: 'spend' } as const] : []),
        ...(wasEmpty(followUp) ? [allTime] : ofTold(followUp)),
        ...inTimeOrder,
      ]
    },
  },
  {
    says: words(
      `(show|list|see|display|give|tell) (me)? (all|every|each)? (of)? (them|those|these|the|it|that)? (individual|single)? ${rowWord}?`,
      `(which|what) ${rowWord}`,
      `(all|every|each) (of)? (the|them|those|these|my)? (individual|single)? ${rowWord}`,
      '(by (transaction|purchase|charge|row)|(rows|transactions|purchases|charges|payments|items|orders|visits) (behind (it|that|this))?)',
      'what exactly|which exactly',
      'what (were|are) (they|those|these)',
      "(what|whats|what's) (was|is)? in (it|there|that)",
      'what (was|is) (all)? (it|that|this)(?= *$)',
      'what (all)? did (i|we) (buy|get|order)',
    ),
    // "What was it in March?" asks for the same figure.
    edits: (followUp, { 0: said }) => {
      if (/^what (?:was|is) (?:it|that)/.test(said) && followUp.edits.length > 0) return []
      const { query } = followUp.told
      const isAll = /\b(?:all|every|each)\b/.test(followUp.text)
      // The table of what repeats has told it already.
      const isListed = query.metric === 'recurring' && asksWhatTheyAre.test(said)
      // "Purchases over $50" behind fees are no fees.
      const isOther = query.rows !== undefined && /\b(?:purchases|expenses|buys)\b/.test(said)
      return [
        ...(isOther ? [{ op: 'metric', metric: 'spend' } as const] : []),
        // "List them all" behind the biggest one.
        ...(isAll && isExtreme(query) ? [{ op: 'aggregate', aggregate: 'total' } as const] : []),
        ...(isAll || isListed ? [] : ofTold(followUp)),
        { op: 'rows' },
      ]
    },
  },
]
