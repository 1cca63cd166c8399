import { doubtPattern } from '../../reader/follow-up-words.ts'
import { words } from '../../reader/wording.ts'
import { whatPlanWentTo } from './plans.ts'
import { type EditRule, groupWord } from './rule.ts'

export const explanations: readonly EditRule[] = [
  {
    says: doubtPattern,
    edits: () => [{ op: 'explain' }],
    lead: 'Here is how it was worked out, so you can check each part. ',
  },
  {
    // "66 € over the plan on Shopping", "why so much?"
    says: words(
      '(why|how come|how so) (was|is|were|are|am|did)? (it|that|this|i|we)? (go|so|that)? (far|much)? (more|higher|high|much|little|less|expensive|over)?',
    ),
    edits: (followUp) => (followUp.told.query.metric === 'remaining' ? whatPlanWentTo(followUp) : null),
  },
  {
    says: words(
      'what (goes into|went into|makes up) (that|it|this|the (number|figure|total))|what makes (that|it|this) up',
      '(why|how come|how so) (was|is|were|are)? (it|that|this)? (so|that)? (much)? (less|more|higher|lower|high|low|much|expensive|cheap|up|down)?',
      'what (made|makes|caused|drove|is behind|was behind|explains) (the|that|this|it)? (difference|change|jump|increase|rise|drop)?',
      'what (has|had)? changed (the)? (most)?',
      // After a comparison the largest changes come first.
      `(which|what) (${groupWord}) (has|had|have)? (changed|rose|risen|grew|grown|fell|fallen|dropped|increased|decreased|(went|gone) (up|down)) (the)? (most|more|least)?`,
      `(which|what) (${groupWord}) (accounts?|account|is|are|was|were) (for|behind|responsible for) (that|this|the) (difference|change|jump|increase|rise|drop)?`,
      'explain|sources?|reasoning|says who|based on what|(walk|talk|run|take) me through (that|it|this)',
      '(show|tell) (me)? (your|the) (workings?|maths?|calculations?|sums?|steps|reasoning|logic)|workings?',
      "how(['’]d| did| do| does| was| is| were| are) (you|that|it|this|those|they) (get|got|work out|worked out|calculate|calculated|compute|computed|come up with|arrive at|reach|figure|figured|know|made up) (out)?",
      '(where|what) (does|did|do|is|are) (that|it|this|those|the (number|figure|total)) (come)? (from|based on|made of|made up of)',
    ),
    edits: () => [{ op: 'explain' }],
  },
]
