import type { PlanContext } from '../../payloads/plan-context.ts'
import type { MerchantName } from './ledger-names.ts'
import { findName } from './name-forms.ts'

/** A name as the person typed it, when they typed a capital. */
export function userCapitalisation(name: string, question: string): string {
  for (const { at, end } of findName(question, name)) {
    const typed = question.slice(at, end).replace(/\s+/g, ' ')
    // Spelled otherwise, the ledger knows better: "Lowes" is Lowe's.
    if (typed.toLowerCase() === name.toLowerCase() && /[A-Z]/.test(typed)) return typed
  }
  return name
}

/** The spelling to show for a name: that of the ledger, else what the person typed. */
export function ledgerSpelling(name: string, question: string, context: PlanContext): string {
  const isName = (other: string) => other.toLowerCase() === name.toLowerCase()
  const isOfLedger = [context.merchants, context.categories, context.accounts].some((names) =>
    names.some(isName),
  )
  return isOfLedger ? name : userCapitalisation(name, question)
}

/** The name to show for the merchants of one brand. */
export function brandLabel(members: readonly MerchantName[], brand: string, question: string): string {
  const [{ display }] = members
  const isOneName = members.every((member) => member.display === display)
  if (isOneName && findName(question, display).length > 0) return display
  const typed = userCapitalisation(brand, question)
  return typed === brand ? titleCase(brand) : typed
}

/** A name as it is told that was typed in small letters. */
export function titleCase(phrase: string): string {
  return phrase
    .replace(/(?<![\p{L}\p{N}'’])\p{L}/gu, (first) => first.toUpperCase())
    .replaceAll(' And ', ' and ')
}
