import { isPlan, isState, type Period, plainTotal, type Scope } from '../../../budget/query/worksheet.ts'
import { categoryOf } from '../../reader/scope.ts'
import { words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import type { EditRule } from './rule.ts'

export const plans: readonly EditRule[] = [
  {
    // "Where?" behind "You were over your plan", "which ones am I over on?"
    says: words(
      '(which|what) (ones|categories|things)? (am|are|is|were|was|did|have) (i|we)? (already|still|now|actually|really)? (go|gone)? over (on|in|with)?(?= *$)',
      'where|on what|(which|what) (ones?|categories|category|lines?)|in (which|what)',
    ),
    edits: (followUp, { 0: said }) =>
      isPlan(followUp.told.query) || /\bover\b/.test(said) ? ofPlan(followUp, 'remaining', true) : null,
  },
  {
    // "Is that more than my budget?", "how much is left?"
    says: words(
      '(more|less|over|under|above|below|within|inside|against|vs\\.?|versus|compared?) (than|to|with)? (my|the|its|our)? (budget|plan|target|limit)',
      '(still)? (left|remaining|remains|remained|left over)|(go|went|gone|am|are|was|were|been)? (i|we|it)? (over|under)(?! time) (it|that|by)? (the|my)? (budget|plan|target|limit)?|(stay|stick|stuck|keep|kept) (within|under|inside|below|to)|within (it|budget|plan)',
    ),
    edits: (followUp) => ofPlan(followUp, 'remaining'),
  },
  {
    says: words('(the|my)? (plan|planned|budget|budgeted|target|limit) (for)?'),
    // "How much is left in that budget?" has asked already.
    edits: (followUp) => (hasEdit(followUp, 'delta') ? [] : ofPlan(followUp, 'planned')),
  },
]

/** The plan's lines for what the last answer was about, or all that were passed; null where it has none. */
function ofPlan(
  { text, told: { query }, plan: { screenMonth } }: FollowUp,
  metric: 'planned' | 'remaining',
  onlyOver?: true,
): WorksheetEdit[] | null {
  if (query.scope.kind === 'merchant' || (isState(query) && !isPlan(query))) return null
  const name = onlyOver ? undefined : categoryOf(query)
  const about: Scope = name === undefined ? { kind: 'all' } : { kind: 'category', name }
  // "How much of it is left now?" looks at no month before.
  const isToldMonth = query.period.kind === 'month' && !/\b(?:now|currently)\b/.test(text)
  const month: Period = isToldMonth ? query.period : { kind: 'month', month: screenMonth }
  const { limit } = query
  return [
    {
      op: 'delta',
      query: {
        ...plainTotal(metric, about, month),
        groupBy: 'category',
        limit,
        ...(onlyOver && { onlyOver }),
      },
    },
  ]
}
