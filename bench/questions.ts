import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { turnContext } from '../src/llm/host/turn-context.ts'
import { answerChatTurn } from '../src/llm/turn/answer-turn.ts'
import type { ChatAnswer, ChatTurn } from '../src/llm/turn/turn-records.ts'
import { shopName } from './made-up-statement.ts'
import { type Line, measure, median } from './measuring.ts'

/**
 * The milliseconds that an answer by rules may take, those for one that looks at the texts of all rows, and those for the
 * first one and the largest lists.
 */
const [goal, textsGoal, longGoal] = [50, 100, 200]
/** A busy machine takes twice as long. */
const limit = 2

/** What a person asks the chat, from the text of the question to the finished answer. */
export async function questionLines(folder: string): Promise<Line[]> {
  const first = 'How much did I spend on groceries in May?'
  const { newTurns } = await askLedger(first)
  const history: ChatTurn[] = [{ role: 'user', text: first }, ...newTurns]
  const questions: [name: string, goal: number, question: string, history?: ChatTurn[]][] = [
    ['the second one of a conversation', goal, 'How much did I spend on groceries in April?', history],
    ['all time by merchant', goal, 'How much did I spend by merchant of all time?'],
    ['the largest of all rows', goal, 'What was my biggest purchase ever?'],
    ['interest of all time', textsGoal, 'How much interest did I pay?'],
    ['a list of 85,000 rows', longGoal, 'List all debits of all time'],
  ]
  const lines = [lineOf('the first one after the start', await timeOfFirst(folder, first), longGoal)]
  for (const [name, goal, question, history] of questions) {
    const { time } = await measure({ name, limit, run: () => askLedger(question, history), bare() {} })
    lines.push(lineOf(name, time, goal))
  }
  let shops = 0
  const missing = await measure({
    name: 'a shop that the ledger lacks',
    limit,
    // Another one each time, or the answer would still be known.
    run: () => {
      const question = `How much did I spend at ${shopName(++shops).split(' ')[0]}?`
      // Where another has nearly this name, it is offered.
      return askLedger(question, [], ['decline', 'clarify'])
    },
    bare() {},
  })
  return [...lines, lineOf('a shop that the ledger lacks', missing.time, textsGoal)]
}

function lineOf(name: string, time: number, goal: number): Line {
  return [name, time, goal, time / goal, limit]
}

/** Answers from the open ledger. A question that is not understood would be a fast one. */
export async function askLedger(
  question: string,
  history: readonly ChatTurn[] = [],
  paths: readonly ChatAnswer['path'][] = ['query'],
) {
  const answer = await answerChatTurn(turnContext(), history, question)
  if (!paths.includes(answer.path)) throw new Error(`No figure for "${question}": ${answer.text}`)
  return answer
}

/** Each time in a thread of its own, where nothing has been compiled yet. */
async function timeOfFirst(folder: string, question: string): Promise<number> {
  const times: number[] = []
  for (let run = 0; run < 5; run++) {
    const thread = new Worker(new URL('first-question.ts', import.meta.url), {
      workerData: { folder, question },
    })
    const [[time]] = await Promise.all([once(thread, 'message'), once(thread, 'exit')])
    times.push(time)
  }
  return median(times)
}
