import { isDeepStrictEqual } from 'node:util'
import { addMonths, monthOf, monthStart } from '../../../bridge/days.ts'
import { todayIso } from '../../../budget/money/today.ts'
import {
  isExtreme,
  isOneRow,
  isPlan,
  isState,
  type Period,
  type Worksheet,
} from '../../../budget/query/worksheet.ts'
import { readComparisonPeriods } from '../../reader/comparison.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { doubtPattern } from '../../reader/follow-up-words.ts'
import { readDimensionWord } from '../../reader/grouping.ts'
import { dayMoved } from '../../reader/time-spans.ts'
import { words } from '../../reader/wording.ts'
import { onlyDifference } from '../alike-answers.ts'
import { answeredRows } from '../answered-rows.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp, PartReading } from '../follow-up.ts'
import { contextAfter, timeAfter } from '../times-after.ts'
import { asOneFigure } from '../whole-list.ts'
import { besideMonth } from '../why-higher.ts'
import { whatPlanWentTo } from './plans.ts'
import { type EditRule, groupWord } from './rule.ts'

const moved =
  '(changed|moved|jumped|climbed|rose|risen|grew|grown|fell|fallen|dropped|increased|decreased|(go|goes|went|gone|going) (up|down))'

export const explanations: readonly EditRule[] = [
  {
    // After a comparison the largest changes come first.
    says: words(
      `(which|what) (${groupWord}|one|ones)? (of (those|them|these))? (has|had|have|is|are)? ${moved} (the)? (most|more|least)?`,
      `(did|have|has|are) (any|some) (of (those|them|these))? ${moved}`,
    ),
    edits: whatMoved,
  },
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
      'where (did|has|does|is) (all)? (the|that|this)? (extra|difference|increase|additional|surplus) (money|spending|bit|cash|\\$?[\\d.,]+)? (go|gone|going|come from)( to)?',
      'what (pushed|pushes|put|sent|drove|brought) (it|that|this|me|us) (up|over|down|higher|lower)',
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
      `(which|what) (${groupWord}) (accounts?|account|is|are|was|were) (for|behind|responsible for) (that|this|the) (difference|change|jump|increase|rise|drop)?`,
      'explain|sources?|reasoning|says who|based on what|(walk|talk|run|take) me through (that|it|this)',
      '(show|tell) (me)? (your|the) (workings?|maths?|calculations?|sums?|steps|reasoning|logic)|workings?',
      "how(['’]d| did| do| does| was| is| were| are) (you|that|it|this|those|they) (get|got|work out|worked out|calculate|calculated|compute|computed|come up with|arrive at|reach|figure|figured|know|made up) (out)?",
      '(where|what) (does|did|do|is|are) (that|it|this|those|the (number|figure|total)) (come)? (from|based on|made of|made up of)',
    ),
    edits: () => [{ op: 'explain' }],
  },
]

/** "Which of those went up?" behind the five biggest shops sets each against the month before. */
function whatMoved({ told: { query }, runQuery }: FollowUp, [said]: RegExpExecArray): WorksheetEdit[] | null {
  const { groupBy, period, scope } = query
  if (query.compare !== 'none') return [{ op: 'explain' }]
  const asked = readDimensionWord(said) ?? groupBy
  if (groupBy === 'month' || groupBy === 'transaction' || scope.kind === 'merchant') return null
  if (asked !== 'category' && asked !== 'merchant') return null
  if (isState(query) || isPlan(query) || period.kind === 'all') return null
  const whole: Worksheet = { ...asOneFigure(query), ...besideBefore(period), groupBy: asked }
  // The biggest shop alone is no list.
  const isList = groupBy === asked && !isExtreme(query)
  const names = isList ? answeredRows(query, runQuery).map(({ label }) => label) : []
  const listed = isList ? { ...whole, among: { kind: asked, names } } : whole
  return [{ op: 'delta', query: { ...listed, compare: 'previous' } }, { op: 'explain' }]
}

/** A year that is still running is set against the same days of the last one. */
function besideBefore(period: Period): { period: Period; compareWith?: Period } {
  if (period.kind === 'month') return besideMonth(period.month, addMonths(period.month, -1))
  const today = todayIso()
  if (period.kind !== 'months' || period.to !== monthOf(today)) return { period }
  const from = dayMoved(monthStart(period.from), -12)
  return { period, compareWith: { kind: 'range', from, to: dayMoved(today, -12) } }
}

/** "Which category grew the most?" behind the biggest shop is about all of them, and not about that one. */
export function asksAnewWhatMoved(question: string, query: Worksheet): boolean {
  return (
    query.scope.kind === 'all' && query.compare === 'none' && isExtreme(query) && groupMoved.test(question)
  )
}

const groupMoved = words(`(which|what) ${groupWord} (has|had|have|is|are)? ${moved}`)

const whyMore = words(
  '(why|how come|how so) (was|is|were|are|did|has|have)? (it|that|this|they|those|i|we)? (spend|spent|pay|paid|go|gone|went|cost)? (so|that|a lot|a bit)? (much)? (more|less|fewer|higher|lower|bigger|smaller|cheaper|up|down)( (expensive|often))?',
)
const didChange = words(
  '^(did|has|is|was|so)? (it|that|this|they|those) (go|gone|went|going|been)? (up|down)( or (up|down|not))?$',
)
const than = words('than')
const upFrom = words('(up|down) (from|on|over|against|vs|versus|compared)')

/**
 * "Why more?" behind April and then May asks what changed between them, and behind a single month since the one before.
 * "Why is March so much less?" names one of the two.
 */
export function whatChanged({ text, told, plan }: FollowUp): PartReading {
  const { query, earlier } = told
  if (query.compare !== 'none' || isState(query) || isPlan(query) || isOneRow(query)) return null
  // "Is that up from last year?" names what it is set against.
  if (upFrom.test(text)) return null
  const named = timeAfter(text, told, plan)
  const rest = named?.rest ?? text
  const changed = didChange.exec(rest)
  const said = whyMore.exec(rest) ?? changed
  if (!said || named?.months) return null
  const isOther = named !== null && than.test(text)
  const sides = isOther ? readComparisonPeriods(normalizeDateWords(text), contextAfter(told, plan)) : null
  let period = isOther ? (sides?.subject ?? query.period) : (named?.period ?? query.period)
  const others = [query, ...earlier.filter((each) => onlyDifference(query, each) === 'period')]
  let other = isOther
    ? (sides?.comparator ?? named.period)
    : others.map((each) => each.period).find((each) => !isDeepStrictEqual(each, period))
  // "Did it go up?" behind May and then April is about May.
  if (changed && period.kind === 'month' && other?.kind === 'month' && other.month > period.month)
    [period, other] = [other, period]
  const beside =
    period.kind === 'month' ? monthsBeside(period.month, other) : other && { period, compareWith: other }
  // "Is it going up?" behind a year is told by its months.
  if (!beside && changed && period.kind !== 'range')
    return { edits: [{ op: 'group', groupBy: 'month' }], rest: rest.replace(changed[0], ' ') }
  if (!beside || beside.period.kind === 'all' || beside.compareWith.kind === 'all') return null
  return {
    edits: [
      { op: 'period', period: beside.period },
      { op: 'compare', compare: 'previous', compareWith: beside.compareWith },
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
