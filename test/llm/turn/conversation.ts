import { match } from 'node:assert/strict'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import type { ChatAnswer, ChatTurn, ChatTurnContext } from '../../../src/llm/turn/turn-records.ts'
import { rulesContext } from '../rules-context.ts'

/** The answers to the questions of one conversation with the ledger that is open. */
export function converse(...questions: string[]): Promise<ChatAnswer[]> {
  return converseIn(rulesContext(), questions)
}

/** The same with what the turns of the conversation may look at. */
export async function converseIn(
  context: ChatTurnContext,
  questions: readonly string[],
): Promise<ChatAnswer[]> {
  const answers: ChatAnswer[] = []
  let history: ChatTurn[] = []
  for (const question of questions) {
    const answer = await answerChatTurn(context, history, question)
    history = [...history, { role: 'user', text: question }, ...answer.newTurns]
    answers.push(answer)
  }
  return answers
}

/** Checks what each answer of some conversations begins with or holds. */
export async function checkAnswers(
  conversations: readonly (readonly (readonly [question: string, answer: RegExp])[])[],
): Promise<void> {
  for (const turns of conversations) {
    const answers = await converse(...turns.map(([question]) => question))
    for (const [at, [question, expected]] of turns.entries()) {
      match(answers[at].text, expected, `${question}: ${answers[at].text}`)
    }
  }
}
