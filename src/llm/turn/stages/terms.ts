import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { embedText } from '../../host/embedding.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { termAsked } from '../../reader/term-questions.ts'
import { acceptNote } from '../../written/accept-note.ts'
import { conceptThreshold, matchConcept } from '../../written/notes.ts'
import { whatExportLacks } from '../../written/own-subjects.ts'
import { asksAboutDescription, namesItsTime, noteAnswer, vectorOf } from '../steps/note-answer.ts'
import { isNarrow } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "What is escrow?", and "what is my cost basis?", which no bank export holds. */
export const terms: Stage = {
  name: 'terms',
  when: ({ said }) => !isDecisionQuestion(said),
  steps: [figureElsewhere, term, general],
}

const asksOwnFigure =
  /^\s*(?:(?:and|so|ok|okay)[\s,]+)*(?:what(?:['’]?s| is| are| was)|how (?:much|high|big) (?:is|are)) (?:my|our) (?<subject>[\p{L}][\p{L}\d '’&-]{2,60}?)[\s?.!]*$/iu

/** Says what a figure would need, and what it is. */
async function figureElsewhere({ said }: Turn): Promise<Answer | null> {
  const subject = asksOwnFigure.exec(said)?.groups?.subject
  const missing = subject === undefined ? null : whatExportLacks(subject)
  if (missing === null) return null
  const name = nameInAnswer(subject!)
  const note = matchConcept(await embedText(`what is ${subject}`), ownThreshold)
  const about = note && acceptNote(subject!, note) ? ` What it means: ${note.short ?? note.answer}` : ''
  const text = `Orvel cannot work out your ${name} from a bank export: that needs ${missing}.${about}`
  return { path: 'capability', text, written: text, state: { noReferent: true } }
}

const ownThreshold = 0.74
/** Where the ledger holds something of that name, it is more likely meant. */
const besideLedger = 0.9

async function term(turn: Turn): Promise<Answer | null> {
  const { typed, plan } = turn
  const asked = termAsked(typed)
  if (asked === null || namesItsTime(turn)) return null
  const strict = turn.strict()
  if (strict && isNarrow(strict)) return null
  const least = namesLedgerThing(asked, plan) ? besideLedger : conceptThreshold
  const note = matchConcept(await vectorOf(turn), least)
  return note && acceptNote(asked, note) ? noteAnswer(turn, 'concept', note) : null
}

const opensGeneral =
  /^\s*(?:how(?! (?:much|many|often)\b)|why|when|who|what|which|is|are|do|does|can|if)\b(?:[\s,]+\S+){3,}/i
const ofPerson = /\b(?:my|mine|i|i['’]ve|i['’]m|me|we|our|us)\b/i
/** Before any reader of the ledger has seen it, a question must be clearly about money as such. */
const certain = 0.85

const ofPeople = /\b(?:people|someone|somebody|you)\b/i

/** "Who owns the money in a joint account?" has words that a reader of the ledger would look for in it. */
async function general(turn: Turn): Promise<Answer | null> {
  const { typed } = turn
  if (!(opensGeneral.test(typed) || asksAboutDescription(turn)) || ofPerson.test(typed) || namesItsTime(turn))
    return null
  const isClear = ofPeople.test(typed) || asksAboutDescription(turn)
  const note = matchConcept(await vectorOf(turn), isClear ? conceptThreshold : certain)
  return note && termAsked(typed) === null ? noteAnswer(turn, 'concept', note) : null
}
