import type { ReadMessage } from '../../host/message-reader.ts'
import { fixSpelling } from '../../reader/fix-spelling.ts'
import { toldBefore } from '../told-before.ts'
import type { Turn } from '../turn.ts'
import type { ChatAnswer, ChatTurn } from '../turn-records.ts'
import { type HeardMessage, hearMessage } from './heard-message.ts'
import type { Found, Message } from './signs.ts'
import { talkedAbout } from './talked-about.ts'
import { type Way, waysToRead } from './ways-to-read.ts'
import { whatIsMeant } from './what-is-meant.ts'

/** Has the rules answer a question behind a conversation. */
export type AnswerByRules = (question: string, history: readonly ChatTurn[]) => Promise<ChatAnswer>

/** Reads a message with the reader model, and lists what it may stand for. */
export async function readWithModel(
  turn: Turn,
  read: ReadMessage,
): Promise<{ heard: HeardMessage; message: Message; ways: Way[] }> {
  const { typed, history, plan, last } = turn
  const talked = await talkedAbout(read, history)
  const heard = await hearMessage(read, fixSpelling(typed, plan).text, talked?.before)
  const meant = await whatIsMeant(heard, talked, toldBefore(turn), plan)
  const message = {
    ...{ text: typed, meant, alone: await read(heard.asking.text) },
    ...{ isFollowUp: history.length > 0, hasSentencesBeside: heard.beside.length > 0 },
    ...(last?.query && { last: last.query }),
  }
  return { heard, message, ways: waysToRead(typed, history, heard, talked, meant) }
}

/** The different answers that there are to a message, its own first, each with the ways that lead to it. */
export async function findAnswers(
  typed: string,
  own: ChatAnswer,
  ways: readonly Way[],
  answerByRules: AnswerByRules,
): Promise<Found[]> {
  const found = new Map<string, Found>([
    [own.text, { answer: own, ways: [{ how: 'typed', question: typed }] }],
  ])
  for (const way of ways) {
    const answer = await answerByRules(way.question, way.history)
    const known = found.get(answer.text)
    if (known) known.ways.push(way)
    else found.set(answer.text, { answer, ways: [way] })
  }
  // A question back answers nothing.
  return [...found.values()].filter(({ answer }) => answer.path !== 'clarify')
}
