import { hasGroups, isExtreme, isOneRow } from '../../../budget/query/worksheet.ts'
import { noGroupsByDay } from '../../reader/period.ts'
import { words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp } from '../follow-up.ts'
import { asWholeList } from '../whole-list.ts'
import { ofTold } from './groupings.ts'
import { allTime, type EditRule, rowWord } from './rule.ts'

const anyRow = words(rowWord)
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
      '((split|break|broken|group|grouped|sorted|list|show) (it|that|this|them|those)? (down|up|out)?)? (by|into) (the|single)? (days?|weeks?|weekdays?|hours?)',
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
      // What is in an account has no day.
      if (query.metric === 'balance') return null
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
      'all (of)? (them|those|these)(?= *$)',
      '(by (transaction|purchase|charge|row)|(rows|transactions|purchases|charges|payments|items|orders|visits) (behind (it|that|this))?)',
      'what exactly|which exactly',
      'what (were|are) (they|those|these)',
      "(what|whats|what's) (was|is)? in (it|there|that)",
      'what (was|is) (all)? (it|that|this)(?= *$)',
      'what (all|else)? did (i|we) (buy|get|order)',
    ),
    // "What was it in March?" asks for the same figure.
    edits: (followUp, { 0: said }) => {
      if (/^what (?:was|is) (?:it|that)/.test(said) && followUp.edits.length > 0) return []
      const { query } = followUp.told
      const isAll = /\b(?:all|every|each)\b/.test(followUp.text)
      // Behind the last purchase these are all of them, the newest first.
      if (isAll && query.latest) return [{ op: 'delta', query: asWholeList(query) }, { op: 'rows' }]
      // "Show all" behind the biggest category is all of these.
      if (isAll && isExtreme(query) && hasGroups(query) && !anyRow.test(said))
        return [{ op: 'delta', query: asWholeList(query) }]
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
