import { lastText } from '../../host/continuing.ts'
import { embedText } from '../../host/embedding.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { ownFigureAsked, termAsked } from '../../reader/term-questions.ts'
import { acceptNote } from '../../written/accept-note.ts'
import { appHelpAnswer } from '../../written/app-help.ts'
import { answerFixedFact } from '../../written/dated-facts.ts'
import { conceptThreshold, matchConcept, notes } from '../../written/notes.ts'
import { notInExport } from '../../written/own-subjects.ts'
import { asksAboutDescription, figureNotHeld, noteAnswer, vectorOf } from '../steps/note-answer.ts'
import { isNarrow, person } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "What is escrow?", and "what is my cost basis?", which no bank export holds. */
export const terms: Stage = {
  name: 'terms',
  when: ({ said }) => !isDecisionQuestion(said),
  steps: [figureElsewhere, term, general],
}

/** Says what a figure would need, and what it is. */
async function figureElsewhere({ said }: Turn): Promise<Answer | null> {
  const asked = ownFigureAsked(said)
  const lacked = asked && notInExport(asked)
  if (!lacked) return null
  const { figure, needs } = lacked
  const note = matchConcept(await embedText(`what is ${figure}`), ownThreshold)
  return figureNotHeld(figure, note && acceptNote(figure, note) ? note : null, needs)
}

const ownThreshold = 0.74
/** Where the ledger holds something of that name, it is more likely meant. */
const besideLedger = 0.9

async function term(turn: Turn): Promise<Answer | null> {
  const { typed, plan } = turn
  const another = termBesideLast(turn)
  const asked = termAsked(typed) ?? another
  if (asked === null) return null
  const strict = turn.strict()
  if (strict && isNarrow(strict)) return null
  const least = namesLedgerThing(asked, plan) ? besideLedger : conceptThreshold
  const vector = (another ? null : await vectorOf(turn)) ?? (await vectorOfTerm(asked))
  const note = matchConcept(vector, least)
  return note && acceptNote(asked, note) ? noteAnswer(turn, 'concept', note) : null
}

/** "What does escrow mean?" is asked as "what is escrow?" in the notes, and that has its vector without any model. */
async function vectorOfTerm(term: string): Promise<Float32Array | null> {
  const asked = ['', 'a ', 'an '].map((article) => embedText(`what is ${article}${term}`))
  return (await Promise.all(asked)).find((vector) => vector !== null) ?? null
}

/** "And an index fund?" behind the note on another term. */
function termBesideLast({ typed, history }: Turn): string | null {
  const isBehindNote = notes('concepts').some(({ answer }) => answer === lastText(history, 'assistant'))
  return isBehindNote ? (anotherTerm.exec(typed)?.[1] ?? null) : null
}

const anotherTerm = /^\s*(?:and|or|what about|how about)\s+(?:an?\s+|the\s+)?(\p{L}.{1,40}?)[\s?.!]*$/iu

const opensGeneral =
  /^\s*(?:how(?! (?:much|many|often)\b)|why|when|who|what|which|is|are|do|does|can|if)\b(?:[\s,]+\S+){3,}/i
/** "APR vs APY", which is no month either. */
const versus = /^\s*\S+(?: \S+){0,2} (?:vs\.?|versus) \S/i
/** Before any reader of the ledger has seen it, a question must be clearly about money as such. */
const certain = 0.85

const pointsAtTold = /\b(?:those|these|the next|(?:after|of|with|from) (?:that|it|them))\b/i
const ofPeople = /\b(?:people|someone|somebody|you)\b/i

/** "Who owns the money in a joint account?" has words that a reader of the ledger would look for in it. */
async function general(turn: Turn): Promise<Answer | null> {
  const { typed, said, context } = turn
  // "How do you count interest?" and "what counts as income?" are about what is done here.
  if (appHelpAnswer(typed, context.mode) !== null) return null
  // "Is there more in savings than in checking?" was read as one about the person's own balances.
  if (person.test(typed) || person.test(said)) return null
  // "What is the IRA limit?" has a figure of its own, and sounds like a note on something near it.
  if (answerFixedFact(typed) !== null) return null
  const strict = turn.strict()
  // "What is in savings?"
  if (strict?.metric === 'balance' && isNarrow(strict)) return null
  // "What is left after those bills?" goes on from what was told.
  if (turn.last && pointsAtTold.test(typed)) return null
  const comparesTerms = versus.test(typed) && !namesLedgerThing(typed, turn.plan)
  if (!(opensGeneral.test(typed) || comparesTerms || asksAboutDescription(turn))) return null
  const isClear = ofPeople.test(typed) || asksAboutDescription(turn)
  const note = matchConcept(await vectorOf(turn), isClear ? conceptThreshold : certain)
  return note && termAsked(typed) === null ? noteAnswer(turn, 'concept', note) : null
}
