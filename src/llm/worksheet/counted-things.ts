import {
  isExtreme,
  isNamedMerchant,
  isState,
  plainTotal,
  type Worksheet,
} from '../../budget/query/worksheet.ts'
import { words } from '../reader/wording.ts'
import type { ScopeEdit, WorksheetEdit } from './edits.ts'
import { type FollowUp, hasEdit } from './follow-up.ts'
import { isNarrowing } from './follow-up-text.ts'
import { asOneFigure, withoutExactAmount } from './whole-list.ts'
import { accountOf } from './with-thing.ts'

/** Who or what a follow-up names. */
export type Things = Omit<ScopeEdit, 'op' | 'replace'>

/** The edits that follow from the things of a text, and what else it says. */
export type ThingsRead = { edits: WorksheetEdit[]; rest: string }

/** Counts these things in the place of the last ones, or within them; `rest` is the text without their names. */
export function countThings(followUp: FollowUp, things: Things, rest: string): ThingsRead {
  return { edits: editsOf(followUp, things, rest), rest }
}

function editsOf(followUp: FollowUp, things: Things, rest: string): WorksheetEdit[] {
  const { typed, corrects, told } = followUp
  const { query } = told
  if (isWhatItCounts(followUp, things, rest)) {
    // "Which dentist was that?"
    return whichNoun.test(followUp.text) ? [{ op: 'group', groupBy: 'merchant' }] : []
  }
  if (isOnLoan(followUp, things)) {
    // "And the car loan?" behind the interest of the cards is about none of these.
    const { account, accountKind, among, category, exclude, ...anywhere } = query
    return [
      { op: 'delta', query: { ...anywhere, scope: { kind: 'all' } } },
      { op: 'kind', kind: 'loan payments' },
    ]
  }
  const isNarrower = !corrects && isNarrowing(typed)
  const other = otherStart(followUp, things, isNarrower)
  return [
    ...(other ? [{ op: 'delta', query: other } as const] : []),
    { op: 'scope', ...things, ...(!isNarrower && { replace: true }) },
  ]
}

/** Nothing is bought on a loan: what is paid to it is meant. */
function isOnLoan(followUp: FollowUp, things: Things): boolean {
  const name = accountOf(things)
  const isLoan = name !== undefined && followUp.plan.accountKinds[name] === 'loan'
  return isLoan && !hasEdit(followUp, 'kind') && followUp.told.query.metric !== 'balance'
}

/** The figure that is asked of the things, where the last one makes no sense of them. */
function otherStart(followUp: FollowUp, { scope }: Things, isNarrower: boolean): Worksheet | null {
  const { told, plan } = followUp
  const { query, earlier } = told
  const ofAmount = isNarrower ? null : withoutExactAmount(query)
  if (ofAmount) return ofAmount
  // "How much of it was food?" behind the dearest category or purchase asks for no dearest one.
  if (isNarrower && isExtreme(query) && partOf.test(followUp.typed)) return asOneFigure(query)
  // "Back to coffee" behind a balance goes on from the figure before that.
  const isOfRows = scope !== undefined && scope.kind !== 'account'
  if (!isOfRows || query.metric !== 'balance') return null
  const month = { kind: 'month', month: plan.screenMonth } as const
  return earlier.find((each) => !isState(each)) ?? plainTotal('spend', { kind: 'all' }, month)
}

const partOf = words('how much of')
const whichNoun = words('which|what kind of')
const countedNoun = words(
  'how many|how often|per|each|every|average|which|last|latest|first|next|newest',
  '(most|least) expensive|biggest|largest|smallest|cheapest|priciest|highest|lowest',
)

const countsTold = words('how many \\S+ (was|were|is|are) (that|those|it|they|there)', 'how many trips')

/** "How many rides is that?" behind Lyft counts the rows of Lyft, and no other rides. */
function isWhatItCounts({ text, told, runQuery }: FollowUp, things: Things, rest: string): boolean {
  const { scope, account, among, category } = things
  const { query } = told
  if (scope?.kind !== 'category' || account || among || category || isState(query)) return false
  if (rest === text || !countedNoun.test(text)) return false
  // "How many trips was that?" behind groceries or a coffee shop is no travel.
  if (query.scope.kind === 'category') return query.scope.name === scope.name || countsTold.test(text)
  if (!isNamedMerchant(query.scope)) return false
  if (countsTold.test(text)) return true
  const within = runQuery({ ...asOneFigure(query), category: scope.name })
  return within.error === undefined && !within.result.empty
}

export type Thing = { kind: 'merchant' | 'category' | 'account'; name: string }

/** A thing of the ledger by its own name. */
export function thingNamed({ kind, name }: Thing): Things {
  if (kind === 'account') return { account: name }
  return { scope: kind === 'merchant' ? { kind, name, members: [name] } : { kind, name } }
}
