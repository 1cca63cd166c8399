import { accountKindMatches } from '../../budget/query/row-choice.ts'
import type { AccountKind } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { whole, words } from './wording.ts'

type Accounts = Pick<PlanContext, 'accounts' | 'accountKinds'>

/** The accounts of a kind. */
export function accountsThatAre(kind: AccountKind, { accounts, accountKinds }: Accounts): string[] {
  return accounts.filter((name) => accountKindMatches(accountKinds[name], kind))
}

/** All but cards and loans. */
export function accountsWithMoney({ accounts, accountKinds }: Accounts): string[] {
  return accounts.filter((name) => !accountKindMatches(accountKinds[name], 'debt'))
}

/** What speaks of accounts by what they are: "the mortgage", "my cards". */
export const accountWord = words(
  'savings|checking|cash|cards?|loans?|mortgages?|debts?|investments?|brokerage|accounts?',
)

/** The kind of accounts that a name stands for: "credit cards". */
export function accountKindNamed(name: string): AccountKind | null {
  return kindNames.find(([wording]) => wording.test(name))?.[1] ?? null
}

type KindWording = readonly [wording: RegExp, kind: AccountKind]

const kindNouns: readonly (readonly [nouns: string, kind: AccountKind])[] = [
  ['savings', 'savings'],
  ['checking', 'checking'],
  ['(credit)? cards?|credit accounts?', 'credit'],
  ['loans?|mortgages?', 'loan'],
  ['investments?|brokerage', 'investment'],
]

/** The kinds of accounts, each with the words by which a text speaks of them. */
export const kindsInText: readonly KindWording[] = kindNouns.map(([nouns, kind]) => [words(nouns), kind])

const kindNames: readonly KindWording[] = [
  ...kindNouns.map(([nouns, kind]): KindWording => [whole(`(${nouns}) (accounts?)?`), kind]),
  [whole('credit'), 'credit'],
  [whole('current (accounts?)?'), 'checking'],
  [whole('cash (accounts?)?'), 'cash'],
  [whole('debts?'), 'debt'],
]
