import { words } from '../../reader/wording.ts'
import type { EditRule } from './rule.ts'

export const explanations: readonly EditRule[] = [
  {
    says: words(
      'why|how come|how so',
      'what (made|makes|caused|drove|is behind|was behind|explains) (the|that|this|it)? (difference|change|jump|increase|rise|drop)?',
      'what (has|had)? changed',
      'explain|source|reasoning',
      '(show|tell) (me)? (your|the) (workings?|maths?|calculations?|steps|reasoning)|workings?',
      "how(['’]d| did| do| does| was| is| were| are) (you|that|it|this|those|they) (get|got|work out|worked out|calculate|calculated|compute|computed|come up with|arrive at|reach|figure|figured|know|made up) (out)?",
      '(where|what) (does|did|do|is|are) (that|it|this|those|the (number|figure|total)) (come)? (from|based on|made of|made up of)',
      'what (goes|went) into (that|it|this)|what makes (that|it|this) up',
    ),
    edits: () => [{ op: 'explain' }],
  },
]
