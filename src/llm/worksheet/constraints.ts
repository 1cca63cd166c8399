import { type Exclusion, isNamedMerchant } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { wordsBeyondScope } from '../reader/content-words.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { readScope, type ScopeReading } from '../reader/scope.ts'

/** What narrows rows down: those that match all of it. */
export type ThingConstraints = Pick<Exclusion, 'scope' | 'category' | 'account' | 'accountKind'>

/** "Amazon from 10 to 30" is more than Amazon, and "7-Eleven" is not. */
function holdsOtherNumber(text: string, { scope, account = '' }: ScopeReading): boolean {
  const names = scope.kind === 'merchant' ? [scope.name, ...(scope.members ?? [])] : []
  const known = [...names, scope.kind === 'account' ? scope.name : account].join(' ')
  return (text.match(/\d+/g) ?? []).some((number) => !known.includes(number))
}

/** The merchant, category and account of the ledger that a text names; null when it names none, or more than them. */
export function constraintsInText(text: string, plan: PlanContext): ThingConstraints | null {
  const question = normalizeDateWords(text.toLowerCase())
  const reading = readScope(question, plan, text)
  const { scope, account, category, among } = reading
  // Several names are no one thing, and a merchant without members is only a word that stands where one could.
  if (among || (isNamedMerchant(scope) && !scope.members?.length)) return null
  if (wordsBeyondScope(text, reading).length > 0 || holdsOtherNumber(question, reading)) return null
  const constraints = {
    ...(scope.kind === 'merchant' && { scope }),
    ...(scope.kind === 'category' ? { category: scope.name } : category && { category }),
    ...(scope.kind === 'account' ? { account: scope.name } : account && { account }),
  }
  return Object.keys(constraints).length > 0 ? constraints : null
}
