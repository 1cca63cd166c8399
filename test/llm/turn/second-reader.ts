/*
 * Runs a conversation through answerChatTurn with a scripted checking model, whose reading is
 * given beside each question. The reading is filled up to a whole query and handed over as JSON.
 * The caller gets the answers together with the requests that the model received.
 */
import { equal } from 'node:assert/strict'
import type { ReaderQuery } from '../../../src/llm/host/reader-query.ts'
import { turnContext } from '../../../src/llm/host/turn-context.ts'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import type { ChatAnswer, ChatTurn } from '../../../src/llm/turn/turn-records.ts'
import type { ReadingRequest } from '../../../src/platform/model-runtime.ts'

/** What was spent in April 2026, but for what is given. */
export function reading(fields: Partial<ReaderQuery> = {}): ReaderQuery {
  // The given fields are spread last, so they win over the defaults.
  return {
    ...{ act: 'lookup', measure: 'spend', subject_kind: 'everything', subject: '' },
    ...{ period: 'month', month: '2026-04', from: '', to: '', breakdown: 'none', pick: 'total', rank: 1 },
    ...{ exclude: [], versus_month: '', min_amount: 0, max_amount: 0, top: 0 },
    ...fields,
  }
}

/** A conversation of questions, each with what the checking model makes of it: null where it fails, none where nobody may ask. */
export async function converseChecked(
  ...turns: [question: string, read?: Partial<ReaderQuery> | null][]
): Promise<{ answers: ChatAnswer[]; asked: ReadingRequest[] }> {
  const answers: ChatAnswer[] = []
  const asked: ReadingRequest[] = []
  let history: ChatTurn[] = []
  for (const [question, read] of turns) {
    const before = asked.length
    const checker = {
      async read(request: ReadingRequest) {
        // Recorded before the throw, so a reading that fails still counts as asked.
        asked.push(request)
        if (!read) throw new Error('no reading')
        return JSON.stringify(reading(read))
      },
    }
    const answer = await answerChatTurn({ ...turnContext(), checker }, history, question)
    // Null expects one call that fails, while a missing reading expects no call at all. An empty
    // object is a reading too, made of the defaults.
    equal(asked.length - before, read === undefined ? 0 : 1, question)
    history = [...history, { role: 'user', text: question }, ...answer.newTurns]
    answers.push(answer)
  }
  return { answers, asked }
}
