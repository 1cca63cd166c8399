/*
 * Reads follow-ups that doubt a figure, ask how it came about or ask why it changed. Doubts and
 * questions about the working lead to an explanation of the answer as it stands. Questions about a
 * change bring in a comparison with another period, and "why so much?" behind a plan's remainder
 * becomes spending by merchant.
 */
import { isState } from '../../../budget/query/worksheet.ts'
import { doubtPattern } from '../../reader/follow-up-words.ts'
import { whole, words } from '../../reader/wording.ts'
import { onlyDifference } from '../alike-answers.ts'
import { ofTold } from './groupings.ts'
import type { EditRule } from './rule.ts'

/**
 * The broad last wording also matches "why is it less?", so the stricter rules must stay ahead of
 * it wherever the list is tried in order.
 */
export const explanations: readonly EditRule[] = [
  {
    says: doubtPattern,
    edits: () => [{ op: 'explain' }],
    lead: 'Here is how it was worked out, so you can check each part. ',
  },
  {
    // Behind "$10 over the plan on Shopping" it asks where the money went.
    says: whole('(why|how come) (was|is|am|are)? (it|that|i|we)? (so)? (far)? (much|high|over)?'),
    // The told part goes first because its edit carries a whole query, which the metric and the
    // grouping then refine.
    edits: (followUp) => {
      const { metric, scope, onlyOver } = followUp.told.query
      return metric === 'remaining' && (scope.kind === 'category' || onlyOver)
        ? [...ofTold(followUp), { op: 'metric', metric: 'spend' }, { op: 'group', groupBy: 'merchant' }]
        : null
    },
  },
  {
    // "Why less?" asks what changed since the time that was told before, or the one before it.
    says: whole('(why|how come) (was|is)? (it|that|this)? (so much)? (more|less|higher|lower)'),
    // When May was told after April and the two queries differ only in period, April is named as
    // the other side. With any other difference no period is named.
    edits: ({
      told: {
        query,
        earlier: [before],
      },
    }) => {
      // A query that already compares keeps its own comparison, and a state gets none.
      if (isState(query) || query.compare !== 'none') return [{ op: 'explain' }]
      const isOther = before !== undefined && onlyDifference(query, before) === 'period'
      return [
        { op: 'compare', compare: 'previous', ...(isOther && { compareWith: before.period }) },
        { op: 'explain' },
      ]
    },
  },
  {
    says: whole('(did|has|is|are|have) (it|that|this|they) (go|gone|going) (up|down)'),
    edits: () => [{ op: 'compare', compare: 'previous' }],
  },
  {
    says: words(
      'what (goes into|went into|makes up) (that|it|this|the (number|figure|total))',
      '(why|how come|how so) (was|is|were|are)? (it|that|this)? (so|that)? (much)? (less|more|higher|lower|high|low|much|expensive|cheap|up|down)?',
      "(what|what's|whats) (is|was)? (made|makes|caused|causing|behind|explains) (the|that|this|it)? (difference|change|jump|increase|rise|drop)?",
      'explain|(what (is|are)|what.s)? (your)? sources?|how (confident|sure|certain) are you|based on what|(walk|talk|run|take) me through (that|it|this|(the|your) numbers)',
      '(show|tell) (me)? (your|the) (work|workings?|reasoning|maths?|calculations?|sums?|steps)|workings?',
      "how(['’]d| did| do| does| was| is| were| are) (you|that|it|this|those|they) (get|got|work (that|it|this|those)? out|worked out|calculate|calculated|compute|computed|come up with|arrive at|reach|figure|know) (out)?",
      '(where|what) (does|did|do|is|are) (that|it|this|those|these|the) (numbers?|figures?|totals?)? (come|coming)? (from|based on|made of|made up of)',
    ),
    edits: () => [{ op: 'explain' }],
  },
]
