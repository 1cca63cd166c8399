import { decidesOnLast } from '../../reader/decision-questions.ts'
import { matchConcept, matchTradeoff } from '../../written/notes.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { noteAnswer, vectorOf } from './note-answer.ts'

/** A note on a term must be clearly nearer than the one on the decision. */
const lead = 0.03

/** "15 or 30 year mortgage, which is better?" is told what bears on it, and left to the person. */
export async function whatBearsOnIt(turn: Turn): Promise<Answer | null> {
  if (decidesOnLast(turn.said)) return null
  const vector = await vectorOf(turn)
  const tradeoff = matchTradeoff(vector)
  const concept = matchConcept(vector)
  const isNearer = tradeoff && (!concept || tradeoff.score + lead >= concept.score)
  return isNearer ? noteAnswer(turn, 'tradeoff', tradeoff) : null
}
