import { isKeyword } from '../../../budget/query/worksheet.ts'
import { isDecisionQuestion } from '../../host/decisions.ts'
import { normalizeDateWords } from '../../reader/date-words.ts'
import { isAboutEverything, readScope, type ScopeReading } from '../../reader/scope.ts'
import { words } from '../../reader/wording.ts'
import { askedKindIn } from '../../worksheet/asked-kinds.ts'
import type { Reply, Stage, Turn } from '../turn.ts'

/** "How much do I pay for it?" behind an answer without a figure is about the thing that was asked about before. */
export const namedBefore: Stage = {
  name: 'namedBefore',
  when: ({ last, said }) => last !== undefined && !last.query && !last.pending && !isDecisionQuestion(said),
  steps: [withName],
}

async function withName(turn: Turn): Promise<Reply | null> {
  const { question, history } = turn
  const before = history.findLast(({ role }) => role === 'user')?.text
  const put = pointing.find(([wording]) => wording.test(question))
  if (before === undefined || !put || toUs.test(question) || !isAboutEverything(scopeOf(question, turn)))
    return null
  const name = nameIn(before, turn)
  if (name === null) return null
  const [wording, named] = put
  // The name may hold a pointing word itself, so nothing goes before it.
  const reply = await turn.anew(
    question.replace(wording, (...match) => named(name, match)),
    [],
  )
  const { path, state } = reply.finished
  return figurePaths.has(path) || state?.pending?.options ? reply : null
}

/** "Thanks for that", "what do you mean by that?" */
const toUs = words('you|your|thanks|thank|thx|cheers')

const figurePaths: ReadonlySet<string> = new Set(['query', 'budget', 'briefing'])

/** What stands in place of a pointing word. The first that a question holds is taken. */
const pointing: readonly [wording: RegExp, named: (name: string, match: string[]) => string][] = [
  [
    /^.*\bthe (?:last|latest|most recent|previous|newest) one\b.*$/is,
    (name) => `What was the latest charge at ${name}?`,
  ],
  [
    /\b(?:those|these|the same) (fee|charge|payment|bill|subscription)s?\b/i,
    (name, [, rows]) => `the ${rows}s at ${name}`,
  ],
  [/\bthere\b/i, (name) => `at ${name}`],
  [/\b(?:it|that|they|them|this|those|these)\b(?! (?:month|week|year|quarter|time|day)\b)/i, (name) => name],
]

function scopeOf(text: string, { plan }: Turn): ScopeReading {
  return readScope(normalizeDateWords(text.toLowerCase()), plan, text)
}

/** What a question is about: a shop, a category, an account, or a kind of row like "fees". */
function nameIn(question: string, turn: Turn): string | null {
  const { scope, account, among } = scopeOf(question, turn)
  if (among) return null
  if (scope.kind === 'account' || account) return `my ${scope.kind === 'account' ? scope.name : account}`
  if (scope.kind !== 'all' && !isKeyword(scope)) return scope.name
  const kind = askedKindIn(question, turn.plan)
  return kind ? question.slice(kind.at, kind.end) : null
}
