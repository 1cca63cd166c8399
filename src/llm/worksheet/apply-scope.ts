import { flatCategories, isSameName } from '../../budget/ledger/category-list.ts'
import { type CategoryKind, isTaxonomyParent } from '../../budget/names/taxonomy.ts'
import { isOnlyTime } from '../../budget/query/measures.ts'
import { accountKindMatches } from '../../budget/query/row-choice.ts'
import {
  type AccountKind,
  type Among,
  isExtreme,
  isKeyword,
  isMoneyIn,
  isPlan,
  isState,
  type Metric,
  type Scope,
  type Worksheet,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import type { EditedWorksheet } from './apply-edit.ts'
import { type AskedKind, worksheetOfKind } from './asked-kinds.ts'
import type { ScopeEdit, WorksheetEdit } from './edits.ts'

type MetricEdit = Extract<WorksheetEdit, { op: 'metric' }>
type KindEdit = Extract<WorksheetEdit, { op: 'kind' }>

/** Who or what is counted: in the place of what was, or within it. */
export function applyScope(told: Worksheet, edit: ScopeEdit, plan: PlanContext): EditedWorksheet {
  const { among, replace } = edit
  // "How much of it was Costco?" behind the share of groceries
  const last = replace ? told : insideShare(told)
  const account = edit.account ?? (edit.scope?.kind === 'account' ? edit.scope.name : undefined)
  const thing = edit.scope?.kind === 'account' ? undefined : edit.scope
  const isOfAccounts =
    thing === undefined && edit.category === undefined && (!among || among.kind === 'account')
  if (last.metric === 'balance' && isOfAccounts) return balanceOf(last, account, among, plan)
  // "How much of it went to rent?" "And to groceries?"
  if (replace && thing && last.share?.parts.length === 1) {
    return { ...last, share: { ...last.share, parts: [{ scope: thing }] } }
  }
  const isNoPlan = account !== undefined || thing?.kind === 'merchant' || (among && among.kind !== 'category')
  const isSpending = last.metric === 'balance' || (isPlan(last) && isNoPlan)
  let next = withNamedAgain(isSpending ? spendingBehind(last, plan) : last, edit)
  if (replace && !isOfAccounts) next = withoutThing(next)
  if (thing) next = withThing(next, thing)
  if (edit.category !== undefined) next = withThing(next, { kind: 'category', name: edit.category })
  if (account !== undefined) next = onAccount(next, account)
  const listed = among ? withList(next, among) : next
  return 'clarify' in listed ? listed : inItsWay(withoutIdleGroups(listed))
}

/** By shops, one shop is one row; a category has its own only when it is a group. */
function withoutIdleGroups(worksheet: Worksheet): Worksheet {
  const { scope, groupBy, among } = worksheet
  if (among || groupBy !== scope.kind || (scope.kind === 'category' && isTaxonomyParent(scope.name)))
    return worksheet
  return worksheet.aggregate === 'total'
    ? { ...worksheet, groupBy: 'none', sort: 'amount', sortAsc: undefined }
    : worksheet
}

const accountKinds: readonly (readonly [wording: RegExp, kind: AccountKind])[] = [
  [/^savings(?: accounts?)?$/, 'savings'],
  [/^(?:checking|current)(?: accounts?)?$/, 'checking'],
  [/^cash$/, 'cash'],
  [/^debts?$/, 'debt'],
  [/^(?:credit|(?:credit )?cards?)$/, 'credit'],
  [/^loans?$/, 'loan'],
  [/^investments?$/, 'investment'],
]

/** "Savings" is the account of that name, else every savings account. */
function balanceOf(
  last: Worksheet,
  account: string | undefined,
  among: Among | undefined,
  plan: PlanContext,
): Worksheet {
  const isAccount = account !== undefined && plan.accounts.some((name) => isSameName(name, account))
  const kind = isAccount
    ? undefined
    : accountKinds.find(([wording]) => wording.test((account ?? '').toLowerCase()))
  const scope: Scope = account === undefined || kind ? { kind: 'all' } : { kind: 'account', name: account }
  const whole = { account: undefined, pick: undefined, ranked: undefined }
  return { ...last, ...whole, scope, among, accountKind: kind?.[1] }
}

/** What was spent there in that time, after an answer that tells how things stand and adds up no rows. */
export function spendingBehind(worksheet: Worksheet, plan: PlanContext): Worksheet {
  if (!isState(worksheet)) return worksheet
  const { metric, scope, account, category, exclude, among, accountKind, period } = worksheet
  const isOpen = metric === 'balance' || period.kind === 'all'
  const isOneCharge = metric === 'recurring' && scope.kind === 'merchant'
  const ofKind = plan.accounts.filter(
    (name) => accountKind && accountKindMatches(plan.accountKinds[name], accountKind),
  )
  return {
    metric: 'spend',
    scope,
    period: isOneCharge ? { kind: 'all' } : isOpen ? { kind: 'month', month: plan.screenMonth } : period,
    groupBy: 'none',
    compare: 'none',
    aggregate: 'total',
    sort: 'amount',
    limit: 8,
    account,
    category,
    exclude,
    among: ofKind.length > 0 ? { kind: 'account', names: ofKind } : among,
  }
}

/** What lies in the part that a share was asked of; several parts have no worksheet of their own. */
export function insideShare(worksheet: Worksheet): Worksheet {
  const { share, ...whole } = worksheet
  const [part, ...others] = share?.parts ?? []
  if (!part || others.length > 0) return worksheet
  const { scope, category, account, period = whole.period } = part
  const onPart = scope?.kind === 'account' ? scope.name : account
  let next: Worksheet = { ...whole, period }
  if (scope && scope.kind !== 'account') next = withThing(next, scope)
  if (category !== undefined) next = withThing(next, { kind: 'category', name: category })
  return inItsWay(onPart === undefined ? next : onAccount(next, onPart))
}

/** Naming what was left out brings it back. */
function withNamedAgain(worksheet: Worksheet, { scope, account, category, among }: ScopeEdit): Worksheet {
  const names = [
    scope && scope.kind !== 'all' ? scope.name : undefined,
    account,
    category,
    ...(among?.names ?? []),
  ]
  const isNamed = (label: string) =>
    names.some((name) => name !== undefined && isSameName(name, label.replace(/ \([^)]*\)$/, '')))
  const exclude = worksheet.exclude?.filter(({ label }) => !isNamed(label))
  return { ...worksheet, exclude: exclude?.length ? exclude : undefined }
}

/** The question without what it was about. The account stays, and so do its time and its measure. */
function withoutThing(worksheet: Worksheet): Worksheet {
  const { scope, account, among, rows } = worksheet
  const isOfKind = rows !== undefined && rows !== 'refunds'
  const onAccount = scope.kind === 'account' ? scope.name : account
  return {
    ...withoutRank(worksheet),
    // "How much is Netflix?" behind the subscriptions over $20 has one price, whatever it is.
    ...(worksheet.metric === 'recurring' && { minAmount: undefined, maxAmount: undefined }),
    scope: onAccount === undefined ? { kind: 'all' } : { kind: 'account', name: onAccount },
    account: undefined,
    category: undefined,
    among: among?.kind === 'month' || among?.kind === 'account' ? among : undefined,
    ...(isOfKind && { rows: undefined, metric: isMoneyIn(worksheet) ? 'income' : 'spend' }),
  }
}

/** What was the biggest of one thing, or against another time, is asked of no other thing. */
function withoutRank(worksheet: Worksheet): Worksheet {
  const { groupBy, pick, sort, exclude } = worksheet
  // "When was I last there?" asks the same of the next place.
  const isInTime = pick !== undefined && sort === 'date' && !pick.fromEnd && !pick.byRank
  return {
    ...withoutComparison(worksheet),
    ...{ rank: undefined, ranked: undefined, share: undefined, newMerchants: undefined, framing: undefined },
    // "The lowest month, except June" leaves out June of no sum.
    ...(isExtreme(worksheet) && {
      ...({ aggregate: 'total', groupBy: 'none' } as const),
      exclude: exclude?.filter((each) => !isOnlyTime(each)),
    }),
    ...(worksheet.ranked && groupBy !== 'transaction' && { groupBy: 'none' }),
    pick: isInTime ? { start: 0, count: pick.count } : undefined,
  }
}

/** A shop or a category within what was counted. */
export function withThing(last: Worksheet, thing: Scope): Worksheet {
  const { scope, category, among } = last
  const worksheet = { ...last, among: among?.kind === thing.kind ? undefined : among }
  if (thing.kind === 'all') return { ...worksheet, scope: thing, category: undefined, account: undefined }
  const isShop = scope.kind === 'merchant' && !isKeyword(scope)
  if (thing.kind === 'category' && isShop) return { ...worksheet, category: thing.name }
  const inCategory = scope.kind === 'category' ? scope.name : category
  return {
    ...worksheet,
    scope: thing,
    category: thing.kind === 'category' ? undefined : inCategory,
    ...(scope.kind === 'account' && { account: scope.name }),
  }
}

/** An account stands beside a shop or a category, and in the place of another account. */
export function onAccount(worksheet: Worksheet, name: string): Worksheet {
  const { scope, among } = worksheet
  const rest = { ...worksheet, among: among?.kind === 'account' ? undefined : among }
  const isAlone = scope.kind === 'all' || scope.kind === 'account'
  return isAlone
    ? { ...rest, scope: { kind: 'account', name }, account: undefined }
    : { ...rest, account: name }
}

function withList(worksheet: Worksheet, among: Among): EditedWorksheet {
  if (worksheet.among?.kind === 'month') {
    return {
      clarify:
        'Orvel adds up several names or several single months, not both at once. Ask for one month, or for one of the names.',
    }
  }
  const { scope, account } = worksheet
  const isOneByOne = worksheet.groupBy === 'none' && among.kind !== 'account' && among.kind !== 'month'
  return {
    ...worksheet,
    among,
    // "Plus Costco": the shop before it is one of the list.
    scope: scope.kind === among.kind ? { kind: 'all' } : scope,
    account: among.kind === 'account' ? undefined : account,
    ...(isOneByOne && !isState(worksheet) && { groupBy: among.kind }),
    limit: Math.max(worksheet.limit, among.names.length),
  }
}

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
  const account = scope.kind === 'account' ? scope.name : rest.account
  const isThere = account !== undefined && holdsKind(plan.accountKinds[account], kind)
  return worksheetOfKind(kind, {
    ...rest,
    account: undefined,
    ...(isThere && { account }),
    scope: isOther || scope.kind === 'account' ? { kind: 'all' } : scope,
    category: kind === 'refunds' ? category : undefined,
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

function kindOfCategory(name: string): CategoryKind | undefined {
  return flatCategories().find((category) => isSameName(category.name, name))?.kind
}

/** Money is earned, spent or paid off under a category, whichever way the last answer looked. */
function inItsWay(worksheet: Worksheet): Worksheet {
  const { scope, category, metric, rows } = worksheet
  const name = scope.kind === 'category' ? scope.name : category
  if (name === undefined || isState(worksheet) || rows) return worksheet
  const isCounted = metric === 'count' || worksheet.asCount === true
  const kind = kindOfCategory(name)
  if (kind === 'income' && !isMoneyIn(worksheet)) {
    return { ...worksheet, metric: 'income', ...(isCounted && { asCount: true }) }
  }
  if (kind === 'spending' && (isMoneyIn(worksheet) || metric === 'net')) {
    return { ...worksheet, metric: isCounted ? 'count' : 'spend', asCount: undefined }
  }
  return worksheet
}
