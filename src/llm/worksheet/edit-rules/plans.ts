import { isPlan, isState, type Period, plainTotal, type Worksheet } from '../../../budget/query/worksheet.ts'
import { words } from '../../reader/wording.ts'
import { insideShare } from '../apply-scope.ts'
import { type FollowUp, hasEdit } from '../follow-up.ts'
import type { EditRule } from './rule.ts'

export const plans: readonly EditRule[] = [
  {
    // "Which ones am I over on?" behind a single category is about them all.
    says: words(
      '(which|what) (ones|categories|things) (am|are|were|did|have) (i|we)? (already|still|now|actually|really)? (go|gone)? over (on|in|with)?(?= *$)',
    ),
    edits: (followUp) => {
      const { told } = followUp
      const { category, ...query } = told.query
      const ofAll: Worksheet = { ...query, scope: { kind: 'all' } }
      return ofPlan({ ...followUp, told: { ...told, query: ofAll } }, 'remaining', true)
    },
  },
  {
    // "Where?" behind "You were over your plan"
    says: words(
      'where|on what|(which|what) (ones?|categories|category|lines?)|in (which|what)',
      'which (are|is|were|was) over',
    ),
    edits: (followUp) => (isPlan(followUp.told.query) ? ofPlan(followUp, 'remaining', true) : null),
  },
  {
    // "Is that more than my budget?", "compared to the plan?"
    says: words(
      '(more|less|over|under|above|below|within|inside|against|vs\\.?|versus|compared?) (than|to|with)? (my|the|its|our)? (budget|plan|target|limit)',
    ),
    edits: (followUp) => ofPlan(followUp, 'remaining'),
  },
  {
    says: words(
      '(still)? (left|remaining|remains|remained|left over)|(go|went|gone|am|are|was|were|been)? (i|we|it)? (over|under)(?! time) (it|that|by)? (the|my)? (budget|plan|target|limit)?|(stay|stick|stuck|keep|kept) (within|under|inside|below|to)|within (it|budget|plan)',
    ),
    // "Where am I over?" has asked already.
    edits: (followUp) => (hasEdit(followUp, 'delta') ? [] : ofPlan(followUp, 'remaining')),
  },
  {
    says: words('(the|my)? (plan|planned|budget|budgeted|target|limit) (for)?'),
    // "How much is left in that budget?" has asked already.
    edits: (followUp) => (hasEdit(followUp, 'delta') ? [] : ofPlan(followUp, 'planned')),
  },
  {
    // "How much did I actually use?" but not "how much is left to spend?"
    says: words(
      '(actual|actually)? (spend|spent|spending|use|used|gone|cost|costs|come to|came to)',
      '(the)? actuals?(?= *$)',
    ),
    edits: (followUp) => {
      if (!isPlan(followUp.told.query)) return null
      return hasEdit(followUp, 'delta') ? [] : [{ op: 'metric', metric: 'spend' }]
    },
  },
]

const pointing = words('it|that|this|those')

/** The plan's lines for what the last answer was about; null where it has none. */
function ofPlan(
  { text, told: { query }, edits, plan: { screenMonth } }: FollowUp,
  metric: 'planned' | 'remaining',
  onlyOver?: true,
) {
  const period = edits.find(({ op }) => op === 'period')
  // "Are we ok with the grocery budget?" behind a day, or all time, is about the month that runs.
  const isOfNow = query.period.kind !== 'month' && !pointing.test(text)
  const told: Period = isOfNow ? { kind: 'month', month: screenMonth } : query.period
  const time = period?.op === 'period' ? period.period : told
  if (query.scope.kind === 'merchant' || (isState(query) && !isPlan(query))) return null
  // "Is that under my plan?" behind the share of groceries is about groceries.
  const { scope, category, limit } = insideShare(query)
  const about: Worksheet['scope'] =
    scope.kind === 'category'
      ? scope
      : category === undefined
        ? { kind: 'all' }
        : { kind: 'category', name: category }
  const plan: Worksheet = {
    ...plainTotal(metric, about, time),
    ...{ groupBy: 'category', limit },
    ...(onlyOver && { onlyOver }),
  }
  return [{ op: 'delta', query: plan } as const]
}

/** The lines where a plan was passed; for these, or a single one, what was spent in the shops. */
export function whatPlanWentTo(followUp: FollowUp) {
  const { onlyOver, ...query } = followUp.told.query
  const answer = followUp.runQuery(followUp.told.query)
  const { total, rows } = answer.error === undefined ? answer.result : { total: 0, rows: [] }
  const isWhole = query.scope.kind === 'all' && !onlyOver
  if (isWhole && total < 0) return ofPlan(followUp, 'remaining', true)
  const ofLines = onlyOver && {
    among: { kind: 'category' as const, names: rows.map(({ label }) => label) },
  }
  const spent: Worksheet = {
    ...{ ...query, ...ofLines },
    ...{ metric: 'spend', groupBy: isWhole ? 'category' : 'merchant' },
  }
  return [{ op: 'delta', query: spent } as const]
}
