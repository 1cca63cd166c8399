import { isDeepStrictEqual } from 'node:util'
import {
  isExtreme,
  isNamedMerchant,
  isOneRow,
  isState,
  plainTotal,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import { numberWords } from '../../reader/reader-words.ts'
import { whole, words } from '../../reader/wording.ts'
import { monthsCounted } from '../answered-rows.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit, type PartReading } from '../follow-up.ts'
import { timeAfter } from '../times-after.ts'
import { asWholeSum } from '../whole-list.ts'
import { accountOf } from '../with-thing.ts'
import { groupWithin } from './groupings.ts'
import { newestRows } from './newest.ts'
import { allTime, type EditRule, rowWord } from './rule.ts'

/** "In April", "and now?", "that year". */
export function timeAsked(followUp: FollowUp): PartReading {
  const { text, told, plan } = followUp
  // "How much at Costco in it?" behind the dearest month.
  const said = told.query.groupBy === 'month' ? text.replace(inIt, 'in that month') : text
  const found =
    timeAfter(said.replace(itsYear, 'in that year').replace(boughtFrom, 'on'), told, plan) ??
    presentTime(followUp) ??
    onlyTime(followUp)
  if (!found) return null
  const { rest, ...named } = found
  // "Why less in May?" behind May against April goes on from both.
  const isOfBoth = hasEdit(followUp, 'explain') && isDeepStrictEqual(named, { period: told.query.period })
  // "And all of 2025?" behind the newest payment asks for no single one.
  const isWhole = isOneRow(told.query) && !isExtreme(told.query) && allOfTime.test(text)
  const edits: WorksheetEdit[] = [
    ...(isWhole ? [{ op: 'delta', query: asWholeSum(told.query) } as const] : []),
    ...(isOfBoth ? [] : [{ op: 'period', ...named } as const]),
  ]
  return { edits, rest }
}

const allOfTime = words('all (of|in)|(the)? (whole|entire|full) (of|year|month)|the (whole|entire)')
const itsYear = words('(in|over|for|during|through)? the (whole|entire|full)? year(?= *$)')
/** "Who did I buy from that day?" is about no time since. */
const boughtFrom = /(?<=\b(?:buy|bought|order|ordered|get|got) )from(?= (?:that|the same) day\b)/
const inIt = words('(in|during|of) (it|that|that one|this one)(?! (month|year|quarter|week|day|time|one)\\b)')

const today = whole("(right)? now|currently|nowadays|these days|at the moment|today's")

/** "And now?" behind the rent of last year. */
function presentTime({ text, plan }: FollowUp) {
  const period = { kind: 'month', month: plan.screenMonth } as const
  return today.test(text) ? { period, rest: '' } : null
}

const thatTime = words('(in|during|of|for)? that (?<unit>year|month)')

/** "All restaurants that year" behind a shop where everything was bought in one year. */
function onlyTime({ text, told: { query }, runQuery }: FollowUp) {
  const said = thatTime.exec(text)
  if (!said || query.period.kind !== 'all' || isState(query)) return null
  const months = monthsCounted(query, runQuery)
  const [first, last] = [months[0], months.at(-1)]
  if (first === undefined || last === undefined) return null
  const rest = text.replace(said[0], ' ')
  if (said.groups!.unit === 'month')
    return first === last ? { period: { kind: 'month', month: first } as const, rest } : null
  const year = first.slice(0, 4)
  if (year !== last.slice(0, 4)) return null
  return { period: { kind: 'months', from: `${year}-01`, to: `${year}-12` } as const, rest }
}

const inThePresent = '(now|nowadays|these days|currently|today|at the moment)'

/** Read before the time, which takes the "in" of "what was in May?" and the "now" of a price. */
export const beforeTimes: readonly EditRule[] = [
  {
    // "Have I been there before?" asks about no month before.
    says: /(?<=\b(?:have|had|did|was|were) (?:i|we)\b.*\b(?:there|them|here)\b.*)\bbefore(?: (?:that|this|then))?$/,
    edits: () => [allTime, { op: 'rows' }],
  },
  {
    // "How much have I paid them in total?" behind a purchase of this week
    says: /(?<=\bhave (?:i|we)\b.*\b(?:there|them|here)\b.*)\b(?:in total|altogether|in all|overall)$/,
    edits: () => [allTime],
  },
  {
    // "Was that one trip?" behind a shop asks for no travel.
    says: words(
      `(was|is|were|are) (that|it|this|those|they) (all)? (just|only)? (a single|\\d{1,2}|${numberWords.join('|')}) ${rowWord}`,
      `(just|only) (a single|one|1) ${rowWord}(?= *$)`,
    ),
    edits: () => [{ op: 'measure', metric: 'count' }],
  },
  {
    // "How much is on it now?" behind what went there
    says: words(
      `(what|whats|what's|how much) (money)? (is|are|do (i|we) have|have (i|we) got)? (there)? (in|on) (it|there|that account|this account|that card|the account) ${inThePresent}?(?= *$)`,
      `(what|whats|what's|how much) (is|was)? (the|its) balance ((on|of|in) (it|that|there|this))? ${inThePresent}?(?= *$)`,
    ),
    edits: ({ told: { query } }) => {
      const name = accountOf(query)
      // Interest that comes in lies on the savings, too.
      const isOfSavings = query.rows === 'savings' || (query.rows === 'interest' && query.metric === 'credit')
      if (query.metric === 'balance' || (name === undefined && !isOfSavings)) return null
      const balance: Worksheet =
        name === undefined
          ? { ...plainTotal('balance', { kind: 'all' }, query.period), accountKind: 'savings' }
          : plainTotal('balance', { kind: 'account', name }, query.period)
      return [{ op: 'delta', query: balance }]
    },
  },
  {
    // "What does it cost now?" behind what was paid there last year
    says: words(
      '(current|present|latest|newest|most recent) (price|charge|bill|payment|amount)',
      `(what|how much) (does|do|is|are) (it|that|they) (cost|charge)? (me|us)? ${inThePresent}`,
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
