import { readAccountNamed } from '../../reader/account-names.ts'
import { contentWords } from '../../reader/content-words.ts'
import { monthWordPattern } from '../../reader/month-words.ts'
import { isReaderWord } from '../../reader/reader-words.ts'
import { timeNames } from '../../reader/time-names.ts'
import { whole } from '../../reader/wording.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { resolveThing } from '../../worksheet/things.ts'
import { wholeWords } from '../asking-back.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer, ChatTurn, PendingChoice } from '../turn-records.ts'

/** Hears what only has a meaning behind our own question. */
export const replies: Stage = {
  name: 'replies',
  steps: [noneOfThem, askedTime, askedName],
}

/** "Neither" behind "Is it one of these?": the same ones are not offered again. */
function noneOfThem({ said, last }: Turn): Answer | null {
  if (!last?.pending?.options?.length || !none.test(said)) return null
  const text = 'Then please ask it in other words, with what it is about and when.'
  return { path: 'clarify', text, state: { ...last, pending: { ...last.pending, options: [] } } }
}

const none = whole(
  '(no|nope|nah)?,? (no|nope|neither|none|not (any|one)|something else) (of (these|them|those|the (two|three)))? [.!]*',
)

/** "In May." behind "Which month did you mean?" */
function askedTime(turn: Turn): Promise<Reply> | null {
  const pending = openQuestion(turn)
  const reply = turn.question.replace(aroundName, '')
  if (pending?.kind !== 'month' || !isShort(reply) || contentWords(reply).length > 0) return null
  const token = wholeWords(pending.token)
  const names = timeNames(reply.toLowerCase(), turn.plan)
  if (names.length === 0) return null
  const time = reply.slice(names[0].start, names.at(-1)!.end)
  // "In Smarch 2026" becomes "in May 2026", "in May 2025" or just "last month".
  const place = startsWithDate.test(time)
    ? token + (yearNumber.test(time) ? `(?:\\s+${yearNumber.source})?` : '')
    : `(?:(?:in|on|for|during)\\s+)?${token}(?:\\s+${yearNumber.source})?`
  return complete(turn, pending, place, time)
}

const yearNumber = /(?:19|20)\d\d/
const startsWithDate = new RegExp(`^(?:${monthWordPattern}|${yearNumber.source})(?![a-z\\d])`, 'i')

/** "My Visa" behind "Which one did you mean?", or "groceries" where nothing is called "grocs". */
function askedName(turn: Turn): Promise<Reply> | null {
  const pending = openQuestion(turn)
  if (!pending || pending.kind === 'month' || !isShort(turn.question)) return null
  // "How many rides?" names a thing, and is a question of its own; so is "income by month".
  if (asksItself.test(turn.question) || namesTime(turn.question, turn.plan) || turn.strict()) return null
  const reply = turn.question.replace(aroundName, '')
  const name = accountIn(turn) ?? resolveThing(reply, turn.plan)?.label ?? unknownName(reply)
  return name === undefined ? null : complete(turn, pending, wholeWords(pending.token), name)
}

const asksItself =
  /^\s*(?:and |so |ok )?(?:(?:how|what)(?! about)|what['’]?s|which|when|where|who|why|show|list|find|did|do|does|is|was|are|were)\b/i
const aroundName =
  /^\s*(?:(?:and|or|with|including|also|no|nope|sorry|oh|ok|okay|it['’]?s|i mean|i meant|at|on|in|for|from)\b[\s,]*)+|[\s,]*(?:\b(?:please|i meant?|that is)\b)?[\s.?!]*$/gi

/** Another name that the ledger lacks is asked about as the first one was. */
function unknownName(reply: string): string | undefined {
  const words = reply.split(/\s+/)
  const isName = reply !== '' && words.length <= 3 && !words.some(isReaderWord)
  return isName && words.every((word) => /^[\p{L}\p{N}'’&.-]+$/u.test(word)) ? reply : undefined
}

/** The account that a message names, and nothing else: "my checking", "visa". */
export function accountIn({ question, plan }: Turn): string | undefined {
  return readAccountNamed(`my ${question}`, plan) ?? undefined
}

function openQuestion({ last }: Turn): PendingChoice | null {
  const pending = last?.pending
  return pending && pending.token !== '' && !pending.stale ? pending : null
}

function isShort(text: string): boolean {
  return text.trim().split(/\s+/).length <= 5
}

/** Asks the earlier question again, with the reply in its place. */
function complete(turn: Turn, pending: PendingChoice, place: string, reply: string): Promise<Reply> | null {
  const question = pending.question.replace(new RegExp(place, 'iu'), () => reply)
  return question === pending.question ? null : turn.anew(question, historyBefore(turn, pending))
}

function historyBefore({ history }: Turn, { context }: PendingChoice): ChatTurn[] {
  if (context) {
    return [
      { role: 'user', text: context.asked },
      { role: 'assistant', text: context.answer, state: context.state },
    ]
  }
  if (context === null) return []
  return history.map(({ state, ...turn }) => {
    const { pending, ...rest } = state ?? {}
    return state ? { ...turn, state: rest } : turn
  })
}
