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
  const lines = [await firstLine(folder, first)]
  for (const [name, goal, question, history] of questions) {
    lines.push(await lineOf(name, goal, () => askLedger(question, history)))
  }
  let shops = 0
  const missing = await lineOf('a shop that the ledger lacks', textsGoal, () => {
    // Another one each time, or the answer would still be known.
    const question = `How much did I spend at ${shopName(++shops).split(' ')[0]}?`
    // Where another has nearly this name, it is offered.
    return askLedger(question, [], ['decline', 'clarify'])
  })
  return [...lines, missing]
}

async function lineOf(name: string, goal: number, ask: () => ReturnType<typeof askLedger>): Promise<Line> {
  let missed: string | undefined
  const run = async () => {
    const answer = await ask()
    missed ??= answer.missed
  }
  const { time } = await measure({ name, limit, run, bare() {} })
  return [name, time, goal, time / goal, limit, missed]
}

/**
 * Answers from the open ledger. A question that is not understood can be a fast one: then `missed` says what came in place of
 * the answer.
 */
export async function askLedger(
  question: string,
  history: readonly ChatTurn[] = [],
  paths: readonly ChatAnswer['path'][] = ['query'],
): Promise<{ newTurns: ChatTurn[]; missed?: string }> {
  const { path, text, newTurns } = await answerChatTurn(turnContext(), history, question)
  return paths.includes(path) ? { newTurns } : { newTurns, missed: `No figure for "${question}": ${text}` }
}

/** Each time in a thread of its own, where nothing has been compiled yet. */
async function firstLine(folder: string, question: string): Promise<Line> {
  const times: number[] = []
  let missed: string | undefined
  for (let run = 0; run < 5; run++) {
    const thread = new Worker(new URL('first-question.ts', import.meta.url), {
      workerData: { folder, question },
    })
    const [[answer]] = await Promise.all([once(thread, 'message'), once(thread, 'exit')])
    times.push(answer.time)
    missed ??= answer.missed
  }
  const time = median(times)
  return ['the first one after the start', time, longGoal, time / longGoal, limit, missed]
}
