import { collectClaims } from '../../../budget/query/claims.ts'
import type { FactText } from '../../written/month-facts.ts'
import type { Answer } from '../turn-records.ts'

/** An answer that no worksheet holds, so that no follow-up can change it. */
export function factsAnswer({ text, claims }: FactText): Answer {
  return { path: 'budget', text, claims, state: { noReferent: true, facts: true } }
}

/** The same, its figures claimed as they are written. */
export function writtenAnswer(write: () => string): Answer {
  const { value: text, claims } = collectClaims(write)
  return factsAnswer({ text, claims })
}
