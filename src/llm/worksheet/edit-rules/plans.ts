import { isPlan, isState, type Worksheet, withoutComparison } from '../../../budget/query/worksheet.ts'
import { words } from '../../reader/wording.ts'
import type { FollowUp } from '../follow-up.ts'
import type { EditRule } from './rule.ts'

/** The plan's lines for what the last answer was about; null where it has none. */
function ofPlan({ told: { query }, edits }: FollowUp, metric: 'planned' | 'remaining', onlyOver?: true) {
  const period = edits.find(({ op }) => op === 'period')
  const time = period?.op === 'period' ? period.period : query.period
  if (query.scope.kind === 'merchant' || (isState(query) && !isPlan(query))) return null
  const { scope, category, limit } = query
  const about: Worksheet['scope'] =
    scope.kind === 'category'
      ? scope
      : category === undefined
        ? { kind: 'all' }
        : { kind: 'category', name: category }
  const plan: Worksheet = {
    ...withoutComparison({
      metric,
      scope: about,
      period: time,
      groupBy: 'category',
      compare: 'none',
      aggregate: 'total',
      sort: 'amount',
      limit,
    }),
    ...(onlyOver && { onlyOver }),
  }
  return [{ op: 'delta', query: plan } as const]
}

export const plans: readonly EditRule[] = [
  {
    // "Where?" behind "You were over your plan"
    says: words('where|on what|(which|what) (ones?|categories|category|lines?)|in (which|what)'),
    edits: (followUp) => (isPlan(followUp.told.query) ? ofPlan(followUp, 'remaining', true) : null),
  },
  {
    says: words(
      '(still)? (left|remaining|remains|left over)|(go|went|gone|am|are|was|were|been)? (i|we|it)? (over|under) (it|that|by)? (the|my)? (budget|plan|target|limit)?|stay within|within (it|budget|plan)',
    ),
    edits: (followUp) => ofPlan(followUp, 'remaining'),
  },
  {
    says: words('(the|my)? (plan|planned|budget|budgeted|target|limit) (for)?'),
    edits: (followUp) => ofPlan(followUp, 'planned'),
  },
]
