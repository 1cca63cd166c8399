import { accountKindMatches } from '../../budget/query/row-choice.ts'
import type { AccountKind } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { whole } from './wording.ts'

type Accounts = Pick<PlanContext, 'accounts' | 'accountKinds'>

/** The accounts of a kind. */
export function accountsThatAre(kind: AccountKind, { accounts, accountKinds }: Accounts): string[] {
  return accounts.filter((name) => accountKindMatches(accountKinds[name], kind))
}

/** All but cards and loans. */
export function accountsWithMoney({ accounts, accountKinds }: Accounts): string[] {
  return accounts.filter((name) => !accountKindMatches(accountKinds[name], 'debt'))
}

/** The kind of accounts that a name stands for: "credit cards". */
export function accountKindNamed(name: string): AccountKind | null {
  return kindNames.find(([wording]) => wording.test(name))?.[1] ?? null
}

const kindNames: readonly (readonly [wording: RegExp, kind: AccountKind])[] = [
  [whole('credit|(credit)? cards?'), 'credit'],
  [whole('loans?|mortgages? (accounts?)?'), 'loan'],
  [whole('savings (accounts?)?'), 'savings'],
  [whole('(checking|current) (accounts?)?'), 'checking'],
  [whole('investments?'), 'investment'],
  [whole('cash (accounts?)?'), 'cash'],
  [whole('debts?'), 'debt'],
]
