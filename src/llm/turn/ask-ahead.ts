import { categoryWordMap } from '../../categories/category-words.ts'
import { compilePatterns } from '../reader/wording.ts'
import { answerChatTurn } from './answer-turn.ts'
import { stages } from './stages.ts'
import { createTurn } from './turn.ts'
import type { ChatTurnContext } from './turn-records.ts'

// What is done at the first use differs between a sum, a list, the plan and groups.
const questions = [
  'How much did I spend on groceries last month?',
  'What were my biggest purchases over 50 this month?',
  'Am I over my plan?',
  'What did I spend at the gym by merchant of all time?',
]

/**
 * Asks a few questions for nobody, so that whoever asks the first one does not wait for patterns to be compiled and names
 * to be looked up. Other work may go between two steps.
 */
export async function* askAhead(given: ChatTurnContext): AsyncIterable<void> {
  // No model works for nobody.
  const context = { ...given, model: undefined, readMessage: undefined }
  yield* compilePatterns()
  if (context.ledgerFacts().transactions === 0) return
  yield void categoryWordMap()
  yield void context.otherCurrencies()
  yield void context.planContext().merchantOfBankWord?.('')
  for (const question of questions) {
    const anew = async () => ({ finished: await answerChatTurn(context, [], question) })
    const turn = createTurn(context, [], question, anew)
    yield
    // One step after another is asked, though an earlier one has the answer.
    for (const { when, steps } of stages) {
      if (when && !when(turn)) continue
      for (const step of steps) yield void (await step(turn))
    }
    yield void (await answerChatTurn(context, [], question))
  }
}
