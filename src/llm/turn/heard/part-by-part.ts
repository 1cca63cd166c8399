import { averagesMonths } from '../../reader/ranking.ts'
import { joinAnswers } from '../steps/joined-answers.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer, ChatTurn } from '../turn-records.ts'
import type { HeardMessage, Sentence } from './heard-message.ts'
import type { WorkedOut } from './sums-meant.ts'

/**
 * Answers a message that asks several things as if they had been asked one behind the other. What says all it means does not
 * go on from the talk before: "fuel in May and parking in March" behind the dearest month.
 */
export async function partByPart(
  { history }: Turn,
  parts: readonly string[],
  answerPart: (part: string, before: readonly ChatTurn[]) => Promise<ChatAnswer | null>,
): Promise<WorkedOut[]> {
  if (parts.length < 2 || parts.length > mostParts) return []
  const answers: WorkedOut[] = []
  for (const start of history.length > 0 ? [history, []] : [history]) {
    const told: ChatAnswer[] = []
    let before = start
    for (const part of parts) {
      const answer = await answerPart(part, before)
      if (!answer) break
      told.push(answer)
      before = [...before, { role: 'user', text: part }, ...answer.newTurns]
    }
    const combined = told.flatMap(({ state }) => state?.query ?? state?.combined ?? [])
    if (told.length === parts.length)
      answers.push({ question: parts.join(' / '), answer: { ...joinAnswers(told), state: { combined } } })
  }
  return answers
}

/** Each of them is a turn of its own, and takes as long. */
const mostParts = 5

/** What a message asks, one thing after the other. */
export function partsOf({ asking, sentences }: HeardMessage): string[] {
  return sentences
    .filter((each) => each === asking || each.text.endsWith('?') || asks.test(each.text))
    .flatMap(clausesOf)
}

const asks =
  /^\W*(?:(?:and|n|also|then|so|ok|or|at|in|on|for|from|with) )*(?:how|what|when|which|where|who)s?\b/i
const joiner = /\s*(?:[,;&+]\s*|\b(?:and|n|also|then|plus)\b\s*)+/gi

/** "Costco in March and Target in April": a part ends behind its time, or before a word that asks. */
function clausesOf({ text, reading: { spans } }: Sentence): string[] {
  const parts: string[] = []
  let start = 0
  for (const { 0: said, index: at } of text.matchAll(joiner)) {
    const end = at + said.length
    const [before, after] = [text.slice(start, at), text.slice(end)]
    const kinds = spans.flatMap((span) => (start <= span.at && span.end <= at ? [span.kind] : []))
    const isNamed = spans.some((span) => span.at >= end) || averagesMonths(after.toLowerCase())
    // "In May, groceries" is one thing.
    if (!kinds.includes('thing') && !asks.test(before)) continue
    if (!(asks.test(after) || (kinds.includes('time') && isNamed))) continue
    parts.push(before)
    start = end
  }
  return [...parts, text.slice(start)]
}
