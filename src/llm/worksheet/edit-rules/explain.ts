import { isDeepStrictEqual } from 'node:util'
import { addMonths } from '../../../bridge/days.ts'
import { isOneRow, isPlan, isState, type Period } from '../../../budget/query/worksheet.ts'
import { doubtPattern } from '../../reader/follow-up-words.ts'
import { words } from '../../reader/wording.ts'
import { onlyDifference } from '../alike-answers.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { timeAfter } from '../times-after.ts'
import { besideMonth } from '../why-higher.ts'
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
    // Behind two times these are what made the difference; behind what repeats they are prices.
    says: words(
      "(what|what's|whats|which)? (is|was|were)? (the|my|our)? (biggest|largest) (jumps?|increases?|rises?|changes?|drops?|decreases?|falls?|mover)",
      `(what|which) (${groupWord}|one|ones)? (got|gotten|became|become) (more expensive|less expensive|pricier|dearer|cheaper|bigger|smaller|higher|lower)`,
      'where (am|are|was|were) (i|we) (doing)? (better|worse)',
    ),
    edits: ({ told }) => (told.query.compare === 'none' ? null : [{ op: 'explain' }]),
  },
  {
    says: words(
      'what (goes into|went into|makes up) (that|it|this|the (number|figure|total))|what makes (that|it|this) up',
      '(why|how come|how so) (was|is|were|are)? (it|that|this)? (so|that)? (much)? (less|more|higher|lower|high|low|much|expensive|cheap|up|down)?',
      "(what|what's|whats) (is|was)? (made|makes|caused|causing|drove|driving|behind|explains) (the|that|this|it)? (difference|change|jump|increase|rise|drop|(so|that) (high|much|expensive|low|little|cheap))?",
      'what (has|had)? changed (the)? (most)?',
      // After a comparison the largest changes come first.
      `(which|what) (${groupWord}|one|ones)? (has|had|have)? (changed|moved|jumped|climbed|rose|risen|grew|grown|fell|fallen|dropped|increased|decreased|(went|gone) (up|down)) (the)? (most|more|least)?`,
      `(which|what) (${groupWord}) (accounts?|account|is|are|was|were) (for|behind|responsible for) (that|this|the) (difference|change|jump|increase|rise|drop)?`,
      'explain|sources?|reasoning|says who|based on what|(walk|talk|run|take) me through (that|it|this)',
      '(show|tell) (me)? (your|the) (workings?|maths?|calculations?|sums?|steps|reasoning|logic)|workings?',
      "how(['’]d| did| do| does| was| is| were| are) (you|that|it|this|those|they) (get|got|work out|worked out|calculate|calculated|compute|computed|come up with|arrive at|reach|figure|figured|know|made up) (out)?",
      '(where|what) (does|did|do|is|are) (that|it|this|those|the (number|figure|total)) (come)? (from|based on|made of|made up of)',
    ),
    edits: () => [{ op: 'explain' }],
  },
]

const whyMore = words(
  '(why|how come|how so) (was|is|were|are|did|has|have)? (it|that|this|they|those|i|we)? (spend|spent|pay|paid|go|gone|went|cost)? (so|that|a lot|a bit)? (much)? (more|less|fewer|higher|lower|bigger|smaller|cheaper|up|down)( (expensive|often))?',
)
const didChange = words(
  '^(did|has|is|was|so)? (it|that|this|they|those) (go|gone|went|going|been)? (up|down)$',
)
const than = words('than')

/**
 * "Why more?" behind April and then May asks what changed between them, and behind a single month since the one before.
 * "Why is March so much less?" names one of the two.
 */
export function whatChanged({ text, told, plan }: FollowUp): PartReading {
  const { query, earlier } = told
  if (query.compare !== 'none' || isState(query) || isPlan(query) || isOneRow(query)) return null
  const named = timeAfter(text, told, plan)
  const rest = named?.rest ?? text
  const changed = didChange.exec(rest)
  const said = whyMore.exec(rest) ?? changed
  if (!said || named?.months) return null
  const isOther = named !== null && than.test(text)
  let period = isOther ? query.period : (named?.period ?? query.period)
  const others = [query, ...earlier.filter((each) => onlyDifference(query, each) === 'period')]
  let other = isOther
    ? named.period
    : others.map((each) => each.period).find((each) => !isDeepStrictEqual(each, period))
  // "Did it go up?" behind May and then April is about May.
  if (changed && period.kind === 'month' && other?.kind === 'month' && other.month > period.month)
    [period, other] = [other, period]
  const sides =
    period.kind === 'month' ? monthsBeside(period.month, other) : other && { period, compareWith: other }
  // "Is it going up?" behind a year is told by its months.
  if (!sides && changed && period.kind !== 'range')
    return { edits: [{ op: 'group', groupBy: 'month' }], rest: rest.replace(changed[0], ' ') }
  if (!sides || sides.period.kind === 'all' || sides.compareWith.kind === 'all') return null
  return {
    edits: [
      { op: 'period', period: sides.period },
      { op: 'compare', compare: 'previous', compareWith: sides.compareWith },
      ...(changed ? [] : [{ op: 'explain' } as const]),
    ],
    rest: rest.replace(said[0], ' '),
  }
}

function monthsBeside(month: string, other: Period | undefined): Sides | undefined {
  if (other && other.kind !== 'month') return { period: { kind: 'month', month }, compareWith: other }
  return besideMonth(month, other?.month ?? addMonths(month, -1))
}

type Sides = { period: Period; compareWith: Period }
