import { type Exclusion, isNamedMerchant } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { wordsBeyondScope } from '../reader/content-words.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { categoryOf, readScope, type ScopeReading } from '../reader/scope.ts'
import { accountOf } from './with-thing.ts'

/** What narrows rows down: those that match all of it. */
export type ThingConstraints = Pick<Exclusion, 'scope' | 'category' | 'account' | 'accountKind'>

/** The merchant, category and account of the ledger that a text names; null when it names none, or more than them. */
export function constraintsInText(text: string, plan: PlanContext): ThingConstraints | null {
  const question = normalizeDateWords(text.toLowerCase())
  const reading = readScope(question, plan, text)
  const { scope, among } = reading
  // Several names are no one thing, and a merchant without members is only a word that stands where one could.
  if (among || (isNamedMerchant(scope) && !scope.members?.length)) return null
  if (wordsBeyondScope(text, reading).length > 0 || holdsOtherNumber(question, reading)) return null
  const [category, account] = [categoryOf(reading), accountOf(reading)]
  const constraints = {
    ...(scope.kind === 'merchant' && { scope }),
    ...(category && { category }),
    ...(account && { account }),
  }
  return Object.keys(constraints).length > 0 ? constraints : null
}

/** "Amazon from 10 to 30" is more than Amazon, and "7-Eleven" is not. */
function holdsOtherNumber(text: string, reading: ScopeReading): boolean {
  const { scope } = reading
  const names = scope.kind === 'merchant' ? [scope.name, ...(scope.members ?? [])] : []
  const known = [...names, accountOf(reading) ?? ''].join(' ')
  return (text.match(/\d+/g) ?? []).some((number) => !known.includes(number))
}
