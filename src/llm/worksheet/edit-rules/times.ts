import { isExtreme, isOneRow, plainTotal } from '../../../budget/query/worksheet.ts'
import { whole, words } from '../../reader/wording.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { timeAfter } from '../times-after.ts'
import { asWholeSum } from '../whole-list.ts'
import { accountOf } from '../with-thing.ts'
import { ofTold } from './groupings.ts'
import { namesOtherAccount } from './other-account.ts'
import { allTime, type EditRule } from './rule.ts'

/** "In April", "and now?", "that year". */
export function timeAsked(followUp: FollowUp): PartReading {
  const { text, told, plan } = followUp
  // "And now?" behind the rent of last year
  if (today.test(text))
    return { edits: [{ op: 'period', period: { kind: 'month', month: plan.screenMonth } }], rest: '' }
  // "How much at Costco in it?" behind the dearest month
  const said = told.query.groupBy === 'month' ? text.replace(inIt, 'in that month') : text
  const found = timeAfter(said, told, plan)
  if (!found) return null
  const { rest, ...named } = found
  const { period } = told.query
  // "Plus April" behind March
  if (followUp.adds && period.kind === 'month' && named.period.kind === 'month') {
    const months = [period.month, named.period.month].toSorted()
    return {
      edits: [{ op: 'period', period: { kind: 'months', from: months[0], to: months[1] }, months }],
      rest,
    }
  }
  // "And all of 2025?" behind the newest payment asks for no single one.
  if (isOneRow(told.query) && !isExtreme(told.query) && allOfTime.test(text))
    return {
      edits: [
        { op: 'delta', query: asWholeSum(told.query) },
        { op: 'period', ...named },
      ],
      rest,
    }
  // "And in April?" behind the third shop of a list is about that one, wherever it stood then.
  const only = told.query.pick?.count === 1 ? ofTold(followUp) : []
  return { edits: [...only, { op: 'period', ...named }], rest }
}

const allOfTime = words('all of|(the)? (whole|entire|full)')
const inIt = words('(in|during|of) (it|that|that one|this one)(?! (month|year|quarter|week|day|time|one)\\b)')
const today = whole("(right)? now|currently|nowadays|these days|at the moment|today's")

const inThePresent = '(now|nowadays|these days|currently|today|at the moment)'

/** Read before the time, which takes their "now" and "before". */
export const beforeTimes: readonly EditRule[] = [
  {
    // "Have I been there before?" asks about no month before.
    says: /(?<=\b(?:have|had|did|was|were) (?:i|we)\b.*\b(?:there|them|here)\b.*)(?<!\btime )\bbefore(?: (?:that|this|then))?$/,
    edits: () => [allTime, { op: 'rows' }],
  },
  {
    // "How much is on it now?", "what do I owe on it?" behind what was paid with a card
    says: words(
      `(what|whats|what's|how much) (money)? (is)? (there)? (in|on) (it|there|that account|this account|that card|the account) ${inThePresent}?(?= *$)`,
      '(what|how much) do (i|we) (still)? owe on (it|that (card|account|loan))(?= *$)',
    ),
    edits: ({ told: { query } }) => {
      const name = accountOf(query)
      return name === undefined || query.metric === 'balance'
        ? null
        : [{ op: 'delta', query: plainTotal('balance', { kind: 'account', name }, query.period) }]
    },
  },
  {
    // "What's the balance on my other card?"
    says: words('balance|(do (i|we) (still)?)? (owe|owed|owing)'),
    edits: ({ text, told: { query } }) => {
      if (!namesOtherAccount(text)) return null
      const name = accountOf(query)
      const told = name === undefined ? ({ kind: 'all' } as const) : ({ kind: 'account', name } as const)
      return query.metric === 'balance'
        ? []
        : [{ op: 'delta', query: plainTotal('balance', told, query.period) }]
    },
  },
]
