import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { embeddingStatus } from '../../host/embedding.ts'
import { isReaderWord } from '../../reader/reader-words.ts'
import { ownFigureAsked, termAsked } from '../../reader/term-questions.ts'
import { words } from '../../reader/wording.ts'
import { acceptNote } from '../../written/accept-note.ts'
import { matchConcept } from '../../written/notes.ts'
import { figureNotHeld, noteAnswer, ownText, topicInSentence, vectorOf } from '../steps/note-answer.ts'
import { whatBearsOnIt } from '../steps/what-bears-on-it.ts'
import { person } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What is asked of money as such, in any words: "why do bond prices fall?" */
export const notes: Stage = { name: 'notes', steps: [choice, concept] }

/** "What is a flux capacitor?", where no note is on it. */
export const unknownTerms: Stage = { name: 'unknownTerms', steps: [unknownTerm] }

// A note on premiums is no answer to "did my insurance go up?"
const aboutOwnRows = words(
  'how much (do|did|have) (i|we) (?!(need|have|owe)\\b)',
  '^(did|was|were|have|has|had|show|list|find|total)',
  '(?<!why .{0,40})(did|have|had) (i|we)',
)
const ownFigure = words(
  'net worth|balances?|savings|spend|spent|spending|subscriptions?|recurring|largest|biggest|purchases?|cover|runway',
  'months? of (expenses|spending)|cash (do)? i have|owe',
)

/** Whether a question may be about money as such, and not about the person's own. */
function mayBeGeneral(turn: Turn): boolean {
  const { typed } = turn
  const said = typed.trim().split(/\s+/)
  // "Income" alone asks for a figure.
  const isFigure = said.length < 3 && said.every(isReaderWord)
  const isOwn = aboutOwnRows.test(typed) || (person.test(typed) && ownFigure.test(typed))
  // "What percent of my income is that?" and "as a share" are about the figure that was told.
  const isOfTold = (turn.last?.query !== undefined || person.test(typed)) && pointsAtFigure.test(typed)
  return !isFigure && !isOwn && !isOfTold
}

const pointsAtFigure = /\b(?:is|was|are|were) (?:that|it|this|those)[\s?.!]*$|^\W*(?:and )?as an?\b/i
const asksForFigure =
  /^\s*(?:how (?:much|many)|what (?:do|did|have|am) (?:i|we) (?:pay|spen[dt]|paid|paying|spending))\b/i

/** "15 or 30 year mortgage, which is better?" */
async function choice(turn: Turn): Promise<Answer | null> {
  return asksForFigure.test(turn.typed) || aboutOwnRows.test(turn.typed) ? null : whatBearsOnIt(turn)
}

/** So near a phrase is no other question, whoever it speaks of: "what can I spend HSA money on?" */
const sameQuestion = 0.95

async function concept(turn: Turn): Promise<Answer | null> {
  const note = matchConcept(await vectorOf(turn), mayBeGeneral(turn) ? undefined : sameQuestion)
  const term = termAsked(turn.typed)
  // What only sounds like a term is told as the nearest note, and not as its meaning.
  if (!note || !(term === null || acceptNote(term, note))) return null
  const own = ownFigureAsked(turn.said)
  return own && acceptNote(own, note) ? figureNotHeld(own, note) : noteAnswer(turn, 'concept', note)
}

const nearThreshold = 0.76

/** No definition is made up for a term without a note. */
async function unknownTerm(turn: Turn): Promise<Answer | null> {
  const asked = termAsked(turn.typed)
  // "And what is a good one?" names no term.
  if (asked === null || /\bones?\b/i.test(asked)) return null
  const vector = await vectorOf(turn)
  if (!vector) return ownText(notesModelMessages[embeddingStatus()])
  const near = matchConcept(vector, nearThreshold)
  const nearest = near
    ? ` The nearest note I have is on ${topicInSentence(near)}, which may not be what you meant: ${near.short ?? near.answer}`
    : ''
  return ownText(
    `I do not have a reviewed note on "${nameInAnswer(asked)}", and Orvel does not write definitions on the fly, so it will not guess one.${nearest}`,
  )
}

const stillLoading = 'My notes are still loading, a one-time step on first launch. Ask again in a moment.'
const notesModelMessages = {
  loading: stillLoading,
  loaded: stillLoading,
  missing:
    'Orvel could not download its notes model (37 MB), so it finds a definition only when it is asked for in a usual way. Check the connection, then open Settings and press "Re-download" under "Notes model".',
  failed:
    'Orvel could not load its notes model, so it finds a definition only when it is asked for in a usual way. Open Settings and press "Re-download" under "Notes model" to fetch it again.',
}
