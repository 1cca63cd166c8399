import { lastText } from '../../host/continuing.ts'
import { sentencesOf } from '../../host/sentences.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { isAboutEverything } from '../../reader/scope.ts'
import { timeNames } from '../../reader/time-names.ts'
import { words } from '../../reader/wording.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { askWith, nameIn, pointing, scopeOf } from '../steps/pointing-names.ts'
import { ofStatement } from '../steps/story-before.ts'
import { ofToldCard } from '../steps/told-card.ts'
import type { Reply, Stage, Turn } from '../turn.ts'

/**
 * "How much do I pay for it?" behind an answer without a figure is about the thing that was asked about before, and "I think
 * Netflix got dearer. What is it now?" about the one of its first sentence.
 */
export const namedBefore: Stage = {
  name: 'namedBefore',
  when: ({ said, context }) => context.readMessage === undefined && !isDecisionQuestion(said),
  steps: [ofToldCard, withName, ofStatement],
}

async function withName(turn: Turn): Promise<Reply | null> {
  const { question, history, last, plan } = turn
  if (!last || last.query || last.pending) return null
  // "The bank takes money, too. How much is this?" points at its own first sentence.
  if (sentencesOf(question).length > 1) return null
  const before = lastText(history, 'user')
  const put = pointing.find(([wording]) => wording.test(question))
  // What was left out is not what it was about.
  if (
    before === undefined ||
    hasExclusion(before) ||
    !put ||
    toUs.test(question) ||
    !isAboutEverything(scopeOf(question, turn))
  )
    return null
  // "When is the next payment?" behind the insurance names it no more, and its answer does.
  const [charge, ...others] = last?.told?.names ?? []
  const name = nameIn(before, turn) ?? (others.length === 0 ? (charge ?? null) : null)
  if (name === null) return null
  const times = namesTime(question, plan) ? [] : timeNames(before.toLowerCase(), plan)
  // Of two times nobody can tell which one still holds.
  if (times.length > 1) return null
  const [time] = times
  // "What did that add up to?" behind the cups of last month is about last month.
  const asked = time
    ? `${question.replace(/[\s?!.]+$/, '')} in ${before.slice(time.start, time.end)}?`
    : question
  const [wording, named] = put
  // The name may hold a pointing word itself, so nothing goes before it.
  return askWith(
    turn,
    asked.replace(wording, () => named(name)),
  )
}

/** "Thanks for that", "what do you mean by that?" */
const toUs = words('you|your|thanks|thank|thx|cheers')
