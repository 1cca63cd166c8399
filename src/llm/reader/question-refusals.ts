import type { PlanContext } from '../../payloads/plan-context.ts'
import { readNameCorrection } from './entity-questions.ts'
import { referentWordsPattern } from './follow-up-words.ts'
import { readUnknownAccount } from './unknown-accounts.ts'
import { readUnknownMonthWord } from './unknown-months.ts'
import { words } from './wording.ts'

/** Whether a question is none to the ledger, or points at something that has to be found out first. */
export function isRefused(text: string, question: string, context: PlanContext): boolean {
  return (
    text === '' ||
    noFigure.some((wording) => wording.test(text)) ||
    referentWordsPattern.test(text) ||
    ofTwo.test(text) ||
    readNameCorrection(question, context) !== null ||
    readUnknownMonthWord(question, context) !== null ||
    readUnknownAccount(question, context) !== null
  )
}

const noFigure = [
  words('why|how come', 'if (i|we)', 'what if'),
  // "What is a reverse mortgage?" asks for no rent.
  /^(?:what is|what are|what's|whats|define) an? (?!.*\b(?:my|mine|our|i|we)\b)/,
  // Something is to be done.
  /^(?:(?:please|can you|could you|now) )*(?:pay|set|transfer|send|move|cancel|change(?! in\b)|add(?! up\b)|delete|remove|hide|import|rename|file|put|create|remind)\b/,
  // Rows know their day, and nothing chooses them by it.
  words('weekends|weekdays|evenings|mornings|nights'),
]

const ofTwo = words(
  'the (two|three) (of them|months|shops|stores|merchants|categories|accounts)',
  'of the (two|three)',
)
