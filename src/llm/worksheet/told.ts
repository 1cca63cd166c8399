import { isDeepStrictEqual } from 'node:util'
import type { QueryEntities } from '../../budget/query/query-records.ts'
import { isMoneyIn, isPlan, type Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'

/** What was answered before: a follow-up goes on from it. */
export type Told = {
  query: Worksheet
  entities?: QueryEntities
  /** The worksheets of the answers before that one, the newest first. */
  earlier: readonly Worksheet[]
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

/** "Did I take any out?" behind the savings, or what was put there, is about no cash machine. */
export function takesFromSavings(said: string, query: Worksheet, plan: PlanContext): boolean {
  const { metric, rows, scope, accountKind } = query
  const kind = scope.kind === 'account' ? plan.accountKinds[scope.name] : accountKind
  const isOfSavings = rows === 'savings' || (metric === 'balance' && kind === 'savings')
  return isOfSavings && !/cash|atm|withdrawal/i.test(said)
}
