import { isSameName } from '../../budget/ledger/category-list.ts'
import { isTaxonomyParent } from '../../budget/names/taxonomy.ts'
import { isOnlyTime } from '../../budget/query/measures.ts'
import {
  type Among,
  type Grouping,
  isExtreme,
  isMoneyIn,
  isPlan,
  isState,
  type Period,
  plainTotal,
  type Scope,
  type Worksheet,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountKindNamed, accountsThatAre } from '../reader/account-kinds.ts'
import type { EditedWorksheet } from './apply-edit.ts'
import type { ScopeEdit } from './edits.ts'
import { stillLeftOut } from './left-out.ts'
import { accountOf, inItsWay, onAccount, withThing } from './with-thing.ts'

/** Who or what is counted: in the place of what was, or within it. */
export function applyScope(told: Worksheet, edit: ScopeEdit, plan: PlanContext): EditedWorksheet {
  const { among, replace } = edit
  // "How much of it was Costco?" behind the share of groceries
  const last = replace ? told : insideShare(told)
  const account = accountOf(edit)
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
  if ('clarify' in listed) return listed
  // What is narrowed is another list, and is shown from its start.
  const { pick } = listed
  const shown = pick && !replace ? { ...listed, pick: { ...pick, start: 0 } } : listed
  return inItsWay(withoutIdleGroups(shown))
}

/** By shops, one shop is one row; a category has its own only when it is a group. */
export function isOneOfGroups({ scope }: Worksheet, groupBy: Grouping | undefined): boolean {
  return groupBy === scope.kind && !(scope.kind === 'category' && isTaxonomyParent(scope.name))
}

function withoutIdleGroups(worksheet: Worksheet): Worksheet {
  if (worksheet.among || !isOneOfGroups(worksheet, worksheet.groupBy)) return worksheet
  return worksheet.aggregate === 'total'
    ? { ...worksheet, groupBy: 'none', sort: 'amount', sortAsc: undefined }
    : worksheet
}

/** "Savings" is the account of that name, else every savings account. */
function balanceOf(
  last: Worksheet,
  account: string | undefined,
  among: Among | undefined,
  plan: PlanContext,
): Worksheet {
  const isAccount = account !== undefined && plan.accounts.some((name) => isSameName(name, account))
  const accountKind = (isAccount ? null : accountKindNamed(account ?? '')) ?? undefined
  const scope: Scope =
    account === undefined || accountKind ? { kind: 'all' } : { kind: 'account', name: account }
  const whole = { account: undefined, pick: undefined, ranked: undefined }
  return { ...last, ...whole, scope, among, accountKind }
}

/** What was spent there in that time, after an answer that tells how things stand and adds up no rows. */
export function spendingBehind(worksheet: Worksheet, plan: PlanContext): Worksheet {
  if (!isState(worksheet)) return worksheet
  const { metric, scope, account, category, exclude, among, accountKind, period } = worksheet
  const isOpen = metric === 'balance' || period.kind === 'all'
  const isOneCharge = metric === 'recurring' && scope.kind === 'merchant'
  const ofKind = accountKind ? accountsThatAre(accountKind, plan) : []
  const time: Period = isOneCharge
    ? { kind: 'all' }
    : isOpen
      ? { kind: 'month', month: plan.screenMonth }
      : period
  return {
    ...plainTotal('spend', scope, time),
    ...{ account, category, exclude },
    among: ofKind.length > 0 ? { kind: 'account', names: ofKind } : among,
  }
}

/** What lies in the part that a share was asked of; several parts have no worksheet of their own. */
export function insideShare(worksheet: Worksheet): Worksheet {
  const { share, ...whole } = worksheet
  const [part, ...others] = share?.parts ?? []
  if (!part || others.length > 0) return worksheet
  const { scope, category, period = whole.period } = part
  const onPart = accountOf(part)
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
  return { ...worksheet, exclude: stillLeftOut(worksheet, ({ label }) => !isNamed(label)) }
}

/** The question without what it was about. The account stays, and so do its time and its measure. */
function withoutThing(worksheet: Worksheet): Worksheet {
  const { among, rows } = worksheet
  const isOfKind = rows !== undefined && rows !== 'refunds'
  const account = accountOf(worksheet)
  const { compare, compareWith, compareMonths, aggregate, groupBy } = worksheet
  const isAgainstTime = compare === 'previous' && aggregate === 'total' && groupBy === 'none'
  // "Which month did I spend the most on gas?" asks the same of groceries.
  const isMonth = groupBy === 'month' && isExtreme(worksheet)
  return {
    ...(isMonth ? withoutComparison(worksheet) : withoutRank(worksheet)),
    ...(isAgainstTime && { compare, compareWith, compareMonths }),
    // "How much is Netflix?" behind the subscriptions over $20 has one price, whatever it is.
    ...(worksheet.metric === 'recurring' && { minAmount: undefined, maxAmount: undefined }),
    scope: account === undefined ? { kind: 'all' } : { kind: 'account', name: account },
    account: undefined,
    category: undefined,
    among: among?.kind === 'month' || among?.kind === 'account' ? among : undefined,
    ...(isOfKind && { rows: undefined, metric: isMoneyIn(worksheet) ? 'income' : 'spend' }),
  }
}

/** What was the biggest of one thing, or against another time, is asked of no other thing. */
export function withoutRank(worksheet: Worksheet): Worksheet {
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

/** A worksheet has room for one list. */
export const namesOrMonths = {
  clarify:
    'Orvel adds up several names or several single months, not both at once. Ask for one month, or for one of the names.',
}

function withList(worksheet: Worksheet, among: Among): EditedWorksheet {
  if (worksheet.among?.kind === 'month') return namesOrMonths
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
