import { isTaxonomyParent } from '../../../budget/names/taxonomy.ts'
import { isOneRow, type Worksheet } from '../../../budget/query/worksheet.ts'
import type { Dimension } from '../../reader/grouping.ts'
import { pointing } from '../../reader/pointing-words.ts'
import { categoryOf } from '../../reader/scope.ts'
import { words } from '../../reader/wording.ts'
import type { WorksheetEdit } from '../edits.ts'
import type { FollowUp } from '../follow-up.ts'
import { onlyTold } from '../told-part.ts'
import type { EditRule } from './rule.ts'

/** "Split it up by month" */
const parted =
  '(split|break|broken|group|grouped|sorted|list|show)? (it|that|this|them|those)? (down|up|out)?'
const shops = '(merchants?|shops?|stores?|places?|payees?|vendors?|restaurants?)'
const by = '(by|per|each|every|which|what|for each|in which|at which|from which|in what|at what)'

/** "On which card?" Read before names, since a card is one too. */
export const accountGroups: readonly EditRule[] = [
  {
    says: words(
      '(on|with|from|by|using|per)? (each|every|which|what) (credit)? (account|card)s?',
      '(by|per) (account|card)s?',
    ),
    edits: (followUp) => partsOf(followUp, 'account'),
  },
]

export const groupings: readonly EditRule[] = [
  {
    says: words(`${parted} ${by} months?`, 'month by month|over time|monthly|(the|its)? history'),
    edits: (followUp) => partsOf(followUp, 'month'),
  },
  {
    says: words(`${parted} ${by} (categories|category)`, 'categories'),
    edits: (followUp) => partsOf(followUp, 'category'),
  },
  {
    says: words(
      `${parted} ${by} ${shops}`,
      '(from|at|to|by)? (who|whom|where) (from|to|at|(sent|gave|paid) (it|that|this))?',
    ),
    edits: (followUp) =>
      isOneRow(followUp.told.query) ? [{ op: 'measure', metric: 'money' }] : partsOf(followUp, 'merchant'),
  },
  {
    says: words(
      'on what|what on|what for|for what',
      'what (did|do|have) (i|we) (spend|spent|pay|paid|buy) (it|that|this|them)? (on|for)',
      'what (was|were|is) (it|that|this|they) (for|on)|what did (it|that) (all)? go (to|for|on)',
      'break (it|that|this|them)? down|breakdown|broken down|split (it|that|this|them)? up|itemi[sz]ed?|(in)? (more)? details?',
      // "What's in there now?" asks for the balance.
      "(what's|what is|what was|whats) (in (it|there|that|this)(?! (right )?now\\b)|included)",
    ),
    edits: (followUp) => partsOf(followUp),
  },
]

/** The parts of the last answer, or of what it told: "what did I spend it on?" behind the dearest month. */
function partsOf(followUp: FollowUp, asked?: Dimension): WorksheetEdit[] {
  const { query } = followUp.told
  // "On what?" behind the dearest month is about that month, and "by merchant" can want the dearest merchant.
  const isOfTold = !asked || query.metric === 'recurring' || pointing.test(followUp.text)
  const only = isOfTold ? ofTold(followUp) : []
  const groupBy = asked ?? (isOneRow(query) ? 'category' : groupWithin(only[0]?.query ?? query))
  return [...only, groupBy === 'transaction' ? { op: 'rows' } : { op: 'group', groupBy }]
}

/** Puts what was told out of a longer list in its place. */
export function ofTold({ told, runQuery }: FollowUp): { op: 'delta'; query: Worksheet }[] {
  const query = onlyTold(told.query, runQuery)
  return query === told.query ? [] : [{ op: 'delta', query }]
}

/** The next finer parts of a figure: categories, then merchants, then rows. */
export function groupWithin(worksheet: Worksheet): Dimension {
  const { scope, groupBy, rows } = worksheet
  if (scope.kind === 'merchant' || (groupBy === 'merchant' && scope.kind === 'category')) return 'transaction'
  if (rows !== undefined) return 'merchant'
  const name = categoryOf(worksheet)
  return name === undefined || isTaxonomyParent(name) ? 'category' : 'merchant'
}
