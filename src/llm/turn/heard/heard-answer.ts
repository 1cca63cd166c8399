import type { Reading, ReadMessage } from '../../host/message-reader.ts'
import { isFromLedger } from '../finish.ts'
import { toldBefore } from '../told-before.ts'
import type { Turn } from '../turn.ts'
import type { AnswerPath, ChatAnswer, ChatTurn } from '../turn-records.ts'
import { hearMessage, wantsNoFigure } from './heard-message.ts'
import { plainQuestions } from './plain-questions.ts'
import { inPlainWords } from './plain-words.ts'
import { shorterMessages } from './shorter-messages.ts'
import { talkedAbout } from './talked-about.ts'
import { saysAll, whatIsMeant } from './what-is-meant.ts'

/** Has the rules answer a question behind a conversation. */
type AnswerByRules = (question: string, history: readonly ChatTurn[]) => Promise<ChatAnswer>

/**
 * What a message means that no rule could read: `own` is what they made of it. The rules are asked again in plainer words;
 * what is not sure even then is offered, to be pressed.
 */
export async function heardAnswer(
  turn: Turn,
  own: ChatAnswer,
  read: ReadMessage,
  answerByRules: AnswerByRules,
): Promise<ChatAnswer> {
  const { typed, history, plan } = turn
  const told = toldBefore(turn)
  const talked = await talkedAbout(read, history)
  const heard = await hearMessage(read, typed, talked?.before)
  const { reading } = heard.asking
  const { ask } = reading
  if (writtenPaths.has(own.path) && (wantsNoFigure(ask.is) || ask.sure < sureOfFigure)) return own
  const meant = await whatIsMeant(heard, talked, told, plan)
  const questions = wantsNoFigure(ask.is) ? [] : plainQuestions(meant)

  if (questions[0] && saysAll(questions[0], meant)) {
    const answer = await answerByRules(questions[0], [])
    if (isFigure(answer)) return heardAs(questions[0], answer)
  }
  for (const question of shorterMessages(typed, heard)) {
    if (question === typed) continue
    const answer = await answerByRules(question, history)
    if (isFigure(answer) && (await isAlike(read, reading, answer))) return heardAs(question, answer)
  }
  const offers = new Map<string, string>()
  for (const question of questions) {
    const answer = await answerByRules(question, [])
    if (isFigure(answer) && !answer.results?.[0]?.empty && !offers.has(answer.text))
      offers.set(answer.text, question)
    if (offers.size === mostOffers) break
  }
  return offers.size > 0 ? { ...own, followUps: [...offers.values()] } : own
}

const mostOffers = 3
/** Below it a written text stands, though the reader would look something up. */
const sureOfFigure = 0.85

export const writtenPaths: ReadonlySet<AnswerPath> = new Set([
  'concept',
  'tradeoff',
  'explainer',
  'capability',
  'smalltalk',
])

function heardAs(question: string, answer: ChatAnswer): ChatAnswer {
  return { ...answer, heardAs: question, trail: [`heard as "${question}"`, ...answer.trail] }
}

function isFigure(answer: ChatAnswer): boolean {
  return isFromLedger(answer) || answer.path === 'merchant'
}

/** Whether an answer tells what the reader takes the message to ask. */
async function isAlike(read: ReadMessage, { ask }: Reading, { state }: ChatAnswer): Promise<boolean> {
  if (!state?.query) return true
  const { ask: told } = await read(inPlainWords(state.query))
  return ask.is === told.is || alike.some((group) => group.includes(ask.is) && group.includes(told.is))
}

/** What is asked in one of these words, and told in another. */
const alike = [
  'spend list when latest share why out charge repeats odd price due month new fees count',
  'balance debt worth reach',
  'income pay refunds when latest list',
  'left over plan share',
  'kept rate month',
].map((group) => group.split(' '))
