import { chosenOption } from '../worksheet/choice-reply.ts'
import { runWorksheet } from '../worksheet/run-worksheet.ts'
import { finishAnswer } from './finish.ts'
import { checkIntent } from './intent-check.ts'
import { stages } from './stages.ts'
import { createTurn, type Reply, type Turn } from './turn.ts'
import type { Answer, ChatAnswer, ChatTurn, ChatTurnContext } from './turn-records.ts'

/** Has a question answered, and lets an answer through only when it is one to what was asked. */
export async function wholeTurn(
  context: ChatTurnContext,
  history: readonly ChatTurn[],
  question: string,
  anew: Turn['anew'],
): Promise<ChatAnswer> {
  const turn = createTurn(context, history, question, anew)
  const reply = pickedOption(turn) ?? (await askStages(turn))
  // What another turn made of the question went through all this by itself.
  const answer = 'finished' in reply ? reply.finished : finishAnswer(turn, checkIntent(turn, reply))
  return { ...answer, trail: [...turn.trail, ...answer.trail] }
}

/** The answer to one of the options that were offered, when the question picks it. */
function pickedOption({ last, typed, context, trail }: Turn): Answer | null {
  const option = chosenOption(typed, last?.pending?.options ?? [])
  const answer = option && runWorksheet(option.query, context.runQuery)
  if (answer?.path !== 'query') return null
  trail.push('pickedOption')
  return answer
}

/** Offers a question to the stages, one after the other; the first that answers ends the turn. */
async function askStages(turn: Turn): Promise<Reply> {
  for (const { name, when, steps } of stages) {
    if (when && !when(turn)) continue
    for (const step of steps) {
      const reply = await step(turn)
      if (!reply) continue
      turn.trail.push(`${name} › ${step.name}`)
      return reply
    }
  }
  throw new Error(`No stage answered ${JSON.stringify(turn.question)}`)
}
