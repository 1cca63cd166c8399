import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { otherLettersNote } from '../../budget/names/other-letters.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'

/** Tells that a name is none of the ledger's. */
export function notInLedger(name: string): string {
  return `Orvel has no category, merchant or account called "${nameInAnswer(name)}".`
}

/** The same where no name is near it, with how to find the right one. */
export function askForOtherName(name: string, { merchants }: PlanContext): string {
  const way = otherLettersNote(name, merchants) || 'Ask about a category, a merchant or an account by name.'
  return `${notInLedger(name)} ${way}`
}
