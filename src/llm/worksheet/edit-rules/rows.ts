import { isOneRow } from '../../../budget/query/worksheet.ts'
import { noGroupsByDay } from '../../reader/period.ts'
import { words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import { asWholeList } from '../whole-list.ts'
import { ofTold } from './groupings.ts'
import { type EditRule, rowWord } from './rule.ts'

const inTimeOrder: WorksheetEdit[] = [{ op: 'rows' }, { op: 'sort', sort: 'date', dir: null }]

export const rows: readonly EditRule[] = [
  {
    // "By day", "list them for each week", but not "how much a day?"
    says: words(
      '((split|break|broken|group|grouped|sorted|list|show) (it|that|this|them|those)? (down|up|out)?)? (by|into) (the|single)? (days?|weeks?|weekdays?|hours?)',
      '(split|break|broken|group|grouped|sorted|list|show) (it|that|this|them|those)? (down|up|out)? (for)? (per|each|every|in|a)? (day|week|weekday|hour|daily|weekly)s?',
      '(day|week) by (day|week)|(day|daily|week|weekly|weekday) (split|breakdown)',
    ),
    edits: () => inTimeOrder,
    lead: `${noGroupsByDay} Here are the transactions in date order, so the days are there to read. `,
  },
  {
    // "When did I buy those?" One purchase is told with its day.
    says: words('when', '(on)? (which|what) (days?|dates?)'),
    edits: (followUp) => {
      const { query } = followUp.told
      // What is in an account has no day.
      if (query.metric === 'balance') return null
      return isOneRow(query) ? [{ op: 'measure', metric: 'money' }] : [...ofTold(followUp), ...inTimeOrder]
    },
  },
  {
    says: words(
      `(show|list|see|display|give|tell) (me)? (all|every|each)? (of)? (them|those|these|the|it|that)? (individual|single)? ${rowWord}?`,
      `(which|what) ${rowWord}`,
      `(all|every|each) (of)? (the|them|those|these|my)? (individual|single)? ${rowWord}`,
      '^(all|every one|each one) of (them|those|these)$|(the)? (whole|full|entire|complete) list',
      '(by (transaction|purchase|charge|row)|(rows|transactions|purchases|charges|payments|items|orders|visits) (behind (it|that|this))?)',
      'what (were|are) (they|those|these)|what (was|is) (it|that|this)(?= *$)',
      'what (all|else)? did (i|we) (buy|get|order)',
    ),
    edits: (followUp, { 0: said }) => {
      const { query } = followUp.told
      // "What was it in March?" asks for the same figure.
      if (/^what (?:was|is) /.test(said) && followUp.edits.length > 0) return []
      // "List them all" behind the biggest one
      if (/\b(?:all|every|each|everything|list$)\b/.test(followUp.text))
        return [{ op: 'delta', query: asWholeList(query) }, { op: 'rows' }]
      // "Purchases over $50" behind fees are no fees.
      const isOther = query.rows !== undefined && /\b(?:purchases|expenses)\b/.test(said)
      return [...(isOther ? [{ op: 'metric', metric: 'spend' } as const] : ofTold(followUp)), { op: 'rows' }]
    },
  },
]
