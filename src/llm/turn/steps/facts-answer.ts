import { collectClaims } from '../../../budget/query/claims.ts'
import type { Answer } from '../turn-records.ts'

/** An answer that no worksheet holds, so that no follow-up can change it. Its figures are claimed as they are written. */
export function writtenAnswer(write: () => string): Answer {
  const { value: text, claims } = collectClaims(write)
  return { path: 'budget', text, claims, state: { noReferent: true, facts: true } }
}
