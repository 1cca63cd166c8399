import { isDeepStrictEqual } from 'node:util'
import type { QueryEntities } from '../../budget/query/query-records.ts'
import { type AccountKind, isMoneyIn, isPlan, type Worksheet } from '../../budget/query/worksheet.ts'
import { changedFields } from '../../budget/query/worksheet-fields.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'

/** What was answered before: a follow-up goes on from it. */
export type Told = {
  query: Worksheet
  entities?: QueryEntities
  /** The worksheets of the answers before that one, the newest first. */
  earlier: readonly Worksheet[]
}

/** The few rows out of which the last answer told one: "which was the biggest?" behind the last five purchases. */
export function rowsToldBefore({ query, earlier }: Told): Worksheet | null {
  const isOne = (each: Worksheet) => each.pick?.count === 1
  const isSameList = (each: Worksheet) => changedFields(query, each).every((field) => field === 'pick')
  const before = isOne(query) ? earlier.find((each) => !(isOne(each) && isSameList(each))) : undefined
  return before?.pick && isSameList(before) ? before : null
}

/** Whether "what's left?" and "did I go over?" mean the plan of the category that was told. */
export function isOfCategory({ query }: Told): boolean {
  const { metric, scope, period } = query
  const isSpending = isPlan(query) || metric === 'spend' || metric === 'count'
  return scope.kind === 'category' && period.kind === 'month' && isSpending && !query.rows
}

/** Whether "what's left?" means what came in less what went out: that was told last, or all spending after the income. */
export function isOfIncome({ query, earlier: [before] }: Told): boolean {
  if (isMoneyIn(query) || query.metric === 'outflow' || query.metric === 'net') return true
  if (query.metric !== 'spend' || query.scope.kind !== 'all' || !before) return false
  return isMoneyIn(before) && isDeepStrictEqual(before.period, query.period)
}

/** Whether the balances of such an account were told, and no others. */
export function isBalanceOf(kind: AccountKind, query: Worksheet, plan: PlanContext): boolean {
  const { metric, scope, accountKind } = query
  const told = scope.kind === 'account' ? plan.accountKinds[scope.name] : accountKind
  return metric === 'balance' && told === kind
}

/** "Did I take any out?" behind the savings, or what was put there, is about no cash machine. */
export function takesFromSavings(said: string, query: Worksheet, plan: PlanContext): boolean {
  return (
    (query.rows === 'savings' || isBalanceOf('savings', query, plan)) && !/cash|atm|withdrawal/i.test(said)
  )
}
