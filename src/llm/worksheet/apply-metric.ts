import { type Among, isKeyword, type Metric, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { EditedWorksheet } from './apply-edit.ts'
import { spendingBehind, withoutRank } from './apply-scope.ts'
import { type AskedKind, worksheetOfKind } from './asked-kinds.ts'
import type { WorksheetEdit } from './edits.ts'
import { stillLeftOut } from './left-out.ts'
import { accountOf, kindOfCategory } from './with-thing.ts'

type MetricEdit = Extract<WorksheetEdit, { op: 'metric' }>
type KindEdit = Extract<WorksheetEdit, { op: 'kind' }>

/** Another measure of the same thing, where it has one. */
export function applyMetric(last: Worksheet, edit: MetricEdit, plan: PlanContext): EditedWorksheet {
  const { metric, asRate } = edit
  const { scope, category, rows: _, ...rest } = withoutRank(spendingBehind(last, plan))
  const fits = (name: string) => fitsCategory(metric, name)
  const isOther = scope.kind === 'category' ? !fits(scope.name) : isKeyword(scope)
  return {
    ...rest,
    ...{ metric, asRate, asCount: undefined, latest: undefined },
    // A rate is one figure, and so is what came in where the newest charge was told.
    ...((asRate || last.latest) && { groupBy: 'none', aggregate: 'total', pick: undefined }),
    scope: isOther && scope.kind !== 'account' ? { kind: 'all' } : scope,
    category: category !== undefined && fits(category) ? category : undefined,
  }
}

/** The same about rows of a kind. A shop stays, and of a category only refunds are asked. */
export function applyKind(last: Worksheet, { kind }: KindEdit, plan: PlanContext): EditedWorksheet {
  const { scope, category, ...rest } = withoutRank(spendingBehind(last, plan))
  // Only a refund has a shop, and what it bought: "and interest?" behind coffee means all of it.
  const isOther = kind !== 'refunds' || isKeyword(scope)
  const account = accountOf(last)
  const isThere = account !== undefined && holdsKind(plan.accountKinds[account], kind)
  return worksheetOfKind(kind, {
    ...rest,
    account: undefined,
    ...(isThere && { account }),
    scope: isOther || scope.kind === 'account' ? { kind: 'all' } : scope,
    category: kind === 'refunds' ? category : undefined,
    // "Only the refunds" behind what was spent without them brings them back.
    ...(kind === 'refunds' && { exclude: stillLeftOut(rest, ({ refunds }) => !refunds) }),
    // "Did I return anything there?" behind the last visit asks for no last one.
    ...(kind === 'refunds' && rest.latest && { latest: undefined, groupBy: 'none', sort: 'amount' }),
    // Fees and loan payments lie in no category of what was bought.
    ...(kind !== 'refunds' && isOfThings(rest.among) && { among: undefined, groupBy: 'none' }),
  })
}

/** Nobody is paid onto a card, and what is paid to a loan leaves another account. */
function holdsKind(accountKind: string | undefined, kind: AskedKind): boolean {
  return accountKind === 'credit' ? kindsOnCards.has(kind) : accountKind !== 'loan'
}

const kindsOnCards: ReadonlySet<AskedKind> = new Set(['fees', 'interest', 'refunds', 'card payments'])

function isOfThings(among: Among | undefined): boolean {
  return among?.kind === 'category' || among?.kind === 'merchant'
}

function fitsCategory(metric: Metric, name: string): boolean {
  const kind = kindOfCategory(name)
  if (metric === 'income' || metric === 'credit') return kind === 'income'
  if (metric === 'net') return false
  return kind === 'spending' || (kind === 'debt' && metric === 'outflow')
}
