import { unexplainedWords } from '../../reader/content-words.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { doubtPattern } from '../../reader/follow-up-words.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { words } from '../../reader/wording.ts'
import { otherLanguageReply, outOfScopeReply } from '../../written/other-subjects.ts'
import { answerSmallTalk } from '../../written/small-talk.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** Greetings, thanks, and questions about the application itself. */
export const smallTalk: Stage = {
  name: 'smallTalk',
  when: ({ said }) => !isDecisionQuestion(said),
  steps: [reply],
}

/** What nothing before could read, and that is not about money or not in English. */
export const otherSubjects: Stage = { name: 'otherSubjects', steps: [otherLanguage, turnAway] }

function reply({ said, last, context, plan }: Turn): Answer | null {
  // "Are you sure?" and "how did you get that?" behind a figure ask how it was made.
  if (last?.query && (doubtPattern.test(said) || ofItsMaking.test(said))) return null
  const { mode, todayIso, model, readMessage } = context
  return talk(
    answerSmallTalk(said, {
      ...{ mode, todayIso, model, hasRows: plan.months.length > 0 },
      hasReader: readMessage !== undefined,
    }),
  )
}

const ofItsMaking = words(
  'how (did you|do you(?=.*\\b(that|this|it|those)\\b)) (get|work|calculate|compute|come|arrive|reach|figure|know)',
)

function otherLanguage({ said }: Turn): Answer | null {
  return talk(otherLanguageReply(said))
}

const opening = /^\s*(?:who|what['’]?s|what (?:is|was|are)|where (?:is|are)|tell|write)\b/i

function turnAway({ said, plan, last }: Turn): Answer | null {
  // "Only at Costco" and "when?" go on from a figure.
  if (last && (last.query || !opening.test(said)) && said.trim().split(/\s+/).length <= 8) return null
  // A word or two go on from an answer.
  const isOwnSubject = unexplainedWords(said, { scope: { kind: 'all' } }, plan).length > 1
  if (!isOwnSubject || namesLedgerThing(said, plan)) return null
  return talk(outOfScopeReply(said, { hasRows: plan.months.length > 0 }))
}

function talk(text: string | null): Answer | null {
  return text === null ? null : { path: 'smalltalk', text }
}
