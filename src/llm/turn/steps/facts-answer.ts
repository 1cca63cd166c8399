import { collectClaims } from '../../../budget/query/claims.ts'
import type { Answer } from '../turn-records.ts'

/** An answer that no worksheet holds, so that no follow-up can change it. Its figures are claimed as they are written. */
export function writtenAnswer(write: () => string | Pick<Answer, 'text' | 'tables'>): Answer {
  const { value, claims } = collectClaims(write)
  const told = typeof value === 'string' ? { text: value } : value
  return { path: 'budget', ...told, claims, state: { noReferent: true, facts: true } }
}
