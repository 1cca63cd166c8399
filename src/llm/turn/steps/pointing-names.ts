import { isKeyword } from '../../../budget/query/worksheet.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { readScope, type ScopeReading } from '../../reader/scope.ts'
import { askedKindIn } from '../../worksheet/asked-kinds.ts'
import { isFromLedger } from '../finish.ts'
import type { Reply, Turn } from '../turn.ts'
import type { ChatTurn } from '../turn-records.ts'

export async function askWith(
  turn: Turn,
  question: string,
  history: readonly ChatTurn[] = [],
): Promise<Reply | null> {
  const reply = await turn.anew(question, history)
  const { finished } = reply
  return isFromLedger(finished) || finished.state?.pending?.options ? reply : null
}

/** What stands in place of a pointing word. The first that a question holds is taken. */
export const pointing: readonly [wording: RegExp, named: (name: string) => string][] = [
  [
    /^.*\b(?:the|that|this) (?:last|latest|most recent|previous|newest) one\b.*$/is,
    (name) => `What was the latest charge at ${name}?`,
  ],
  // "Are there free trials?" points at no place.
  [/(?<!^\W*(?:(?:and|so|ok)\W+)*(?:is|are|was|were) )\bthere\b/i, (name) => `at ${name}`],
  // "The month before that" is a time.
  [
    /(?<!\b(?:before|after|since|until) )\b(?:it|that|this|they|them|those|these)\b(?! (?:month|week|year|quarter|time|day)\b)/i,
    (name) => name,
  ],
]

export function scopeOf(text: string, { plan }: Turn): ScopeReading {
  return readScope(normalizeDateWords(text.toLowerCase()), plan, text)
}

/** What a question is about: a shop, a category, an account, or a kind of row like "fees". */
export function nameIn(question: string, turn: Turn): string | null {
  const { scope, account, among } = scopeOf(question, turn)
  if (among) return null
  if (scope.kind === 'account' || account) return `my ${scope.kind === 'account' ? scope.name : account}`
  if (scope.kind !== 'all' && !isKeyword(scope)) return scope.name
  const kind = askedKindIn(question, turn.plan)
  return kind ? question.slice(kind.at, kind.end) : null
}
