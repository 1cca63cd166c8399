import type { AccountKind } from '../../bridge/all-account-kinds.ts'
import { accountKindMatches } from '../../budget/query/row-choice.ts'
import type { AskedAccountKind } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { whole, words } from './wording.ts'

type Accounts = Pick<PlanContext, 'accounts' | 'accountKinds'>

/** The accounts of a kind. */
export function accountsThatAre(kind: AskedAccountKind, { accounts, accountKinds }: Accounts): string[] {
  return accounts.filter((name) => accountKindMatches(accountKinds[name], kind))
}

/** All but cards and loans. */
export function accountsWithMoney({ accounts, accountKinds }: Accounts): string[] {
  return accounts.filter((name) => !accountKindMatches(accountKinds[name], 'debt'))
}

/** The kind of accounts that a name stands for: "credit cards". */
export function accountKindNamed(name: string): AskedAccountKind | null {
  return kindNames.find(([wording]) => wording.test(name))?.[1] ?? null
}

type KindWording = readonly [wording: RegExp, kind: AskedAccountKind]

const nounsOfKinds = {
  savings: 'savings',
  checking: 'checking',
  credit: '(credit)? cards?|credit accounts?',
  loan: 'loans?|mortgages?',
  investment: 'investments?|brokerage',
} satisfies Record<Exclude<AccountKind, 'unknown'>, string>

const kindNouns = Object.entries(nounsOfKinds) as [kind: keyof typeof nounsOfKinds, nouns: string][]

/** The kinds of accounts, each with the words by which a text speaks of them. */
export const kindsInText: readonly KindWording[] = kindNouns.map(([kind, nouns]) => [words(nouns), kind])

/** What speaks of accounts by what they are: "the mortgage", "my cards". */
export const accountWord = words(...Object.values(nounsOfKinds), 'cash|debts?|accounts?')

const kindNames: readonly KindWording[] = [
  ...kindNouns.map(([kind, nouns]): KindWording => [whole(`(${nouns}) (accounts?)?`), kind]),
  [whole('credit'), 'credit'],
  [whole('current (accounts?)?'), 'checking'],
  [whole('cash (accounts?)?'), 'cash'],
  [whole('debts?'), 'debt'],
]
