import { allAccountKinds } from '../../bridge/all-account-kinds.ts'
import type { AskedAccountKind, Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { accountsThatAre, kindsInText } from './account-kinds.ts'
import { cutNameFromText, cutTellingWords, readAccountNamed } from './account-names.ts'
import { readLoanAccount } from './loan-names.ts'
import { whole, words } from './wording.ts'

/** Turns "my savings" or "the mortgage" in a question for a balance into a kind of account, or into the one account. */
export function refineBalanceScope(worksheet: Worksheet, text: string, context: PlanContext): Worksheet {
  if (worksheet.metric !== 'balance') return worksheet
  const { accountKind: _kind, account: _account, category: _category, among: _among, ...plain } = worksheet
  if (worthWithThings.test(text)) return { ...plain, scope: { kind: 'all' } }

  const { scope, account } = worksheet
  const several = accountsOfKinds(worksheet, text, context)
  if (several) return { ...plain, scope: { kind: 'all' }, ...several }
  const kind = balanceKinds.find(([wording]) => wording.test(text))?.[1]
  if (worksheet.among?.kind === 'account' && (!kind || !areAllOfKind(worksheet.among.names, kind, context)))
    return worksheet
  const loan = scope.kind !== 'account' && !account ? readLoanAccount(text, context) : null
  if (loan !== null) return { ...plain, scope: { kind: 'account', name: loan } }
  if (!kind || (kind === 'debt' && scope.kind === 'account')) return worksheet
  if (scope.kind === 'account' && !kindAlone.test(scope.name)) {
    const isNamed = text.includes(scope.name.toLowerCase()) || readAccountNamed(text, context) === scope.name
    if (isNamed) return worksheet
  }
  const { among: _accounts, ...rest } = worksheet
  return { ...rest, scope: { kind: 'all' }, accountKind: kind }
}

/** "My cards and the car loan", "savings and the visa": the accounts that are named, and all of each kind beside them. */
function accountsOfKinds(
  { among }: Worksheet,
  text: string,
  context: PlanContext,
): Pick<Worksheet, 'among' | 'accountKind'> | null {
  const only = readAccountNamed(text, context)
  // An account that is called "Savings" is one of them.
  const named = (among?.kind === 'account' ? among.names : [only ?? '']).filter(
    (name) => name !== '' && !kindAlone.test(name),
  )
  const rest = named.reduce((left, name) => cutTellingWords(cutNameFromText(left, name), name, context), text)
  const isOfKind = (name: string, kind: AskedAccountKind) => context.accountKinds[name] === kind
  // "My visa card" says it twice.
  const kinds = kindsInText.flatMap(([wording, kind]) =>
    wording.test(rest) && !named.some((name) => isOfKind(name, kind)) ? [kind] : [],
  )
  const names = context.accounts.filter(
    (name) => named.includes(name) || kinds.some((kind) => isOfKind(name, kind)),
  )
  if (kinds.length + Math.min(named.length, 1) < 2 || names.length < 2) return null
  const all = (['cash', 'debt'] as const).find((kind) => areAllOfKind(names, kind, context))
  return all ? { accountKind: all } : { among: { kind: 'account', names } }
}

/** "My credit cards" are a kind, "my Visa and Mastercard" only where there are no more. */
function areAllOfKind(names: readonly string[], kind: AskedAccountKind, context: PlanContext): boolean {
  const ofKind = accountsThatAre(kind, context)
  return ofKind.length === names.length && ofKind.every((account) => names.includes(account))
}

/** "My net worth including the house" is that of all accounts. */
const worthWithThings = /\bnet worth\b(?=.*\b(?:including|incl|with|counting|plus|and)\b)/

const balanceKinds: typeof kindsInText = [
  ...kindsInText,
  [words('cash', 'in the bank'), 'cash'],
  [words('debts?', 'owe|owed|owing'), 'debt'],
]

const kindAlone = whole(...allAccountKinds.filter((kind) => kind !== 'unknown'), 'card')
