import { setImmediate } from 'node:timers/promises'
import { visibleText } from '../reader/visible-text.ts'
import { chosenOption } from '../worksheet/choice-reply.ts'
import { noFigure, runWorksheet } from '../worksheet/run-worksheet.ts'
import { type AnswerForm, readAnswerForm, stripAnswerForm } from './answer-form.ts'
import { finishAnswer, hasFigures, withNextSteps } from './finish.ts'
import { heardAnswer } from './heard/heard-answer.ts'
import { checkIntent } from './intent-check.ts'
import { otherCurrencyRefusal } from './other-currency-refusal.ts'
import { pickedChange } from './picked-change.ts'
import { stages } from './stages.ts'
import { missesLedger } from './steps/misses-ledger.ts'
import { createTurn, type Reply, type Turn } from './turn.ts'
import type { ChatAnswer, ChatTurn, ChatTurnContext } from './turn-records.ts'

/**
 * Answers a question to the chat. `history` holds the turns before it, the oldest first; `edit` is what the question changes
 * about the last answer, when it was picked from the lists below it; `form` that of a question which this one stands for.
 */
export async function answerChatTurn(
  context: ChatTurnContext,
  history: readonly ChatTurn[],
  message: string,
  edit?: unknown,
  form?: AnswerForm | null,
): Promise<ChatAnswer> {
  // Each reader would look for every name of the ledger in all of it.
  if (message.length > longestQuestion) return refuse('too-long', tooLong)
  const question = visibleText(message)
  const before = history.findLastIndex(({ role }) => role === 'user')
  // "In one sentence, please" wants the last answer again.
  if (before >= 0 && question !== '' && stripAnswerForm(question) === '') {
    const wanted = form ?? readAnswerForm(question)
    return answerChatTurn(context, history.slice(0, before), history[before].text, undefined, wanted)
  }
  const currencies = context.otherCurrencies()
  const refusal =
    currencies.length > 0 ? otherCurrencyRefusal(question, currencies, context.planContext()) : null
  if (refusal !== null) return refuse('other-currency', refusal)
  // What the rules have put into other words is no longer what the person wrote.
  const byRules = { ...context, readMessage: context.readMessage && null }
  const anew = async (question: string, history: readonly ChatTurn[]) => {
    return { finished: await answerChatTurn(byRules, history, question, undefined, turn.form) }
  }
  const turn = createTurn(context, history, question, anew, form)
  const own = await checkedAnswer(turn, edit)
  const { readMessage } = context
  // What was pressed is in the rules' own words, and means just that.
  const isPressed =
    edit !== undefined || own.trail.includes('pickedOption') || history.at(-1)?.offers?.includes(message)
  const answer =
    readMessage && !isPressed
      ? await heardAnswer(turn, own, readMessage, (question, history) =>
          answerChatTurn(byRules, history, question),
        ).catch((error) => {
          context.signal?.throwIfAborted()
          // It can have been switched off meanwhile.
          console.error('[reader] a message could not be read', error)
          return own
        })
      : own
  // Nothing to tell and nothing to offer: what is left is the chat model.
  if (readMessage && context.model && answer === own && own.trail.at(-1)?.startsWith('nothingRead')) {
    return answerChatTurn({ ...context, readMessage: undefined }, history, message, undefined, form)
  }
  // Whoever weighs an answer among others has no use for more.
  if (readMessage === null) return answer
  const complete = withNextSteps(turn, answer)
  const told = complete.followUps.length > 0 ? withOffers(complete) : complete
  return hasFigures(told) ? { ...told, leftOut: currencies.map(({ currency }) => currency) } : told
}

function withOffers(answer: ChatAnswer): ChatAnswer {
  const last = answer.newTurns.length - 1
  const newTurns = answer.newTurns.map((turn, place) => {
    return place === last ? { ...turn, offers: answer.followUps } : turn
  })
  return { ...answer, newTurns }
}

const longestQuestion = 1000
const tooLong =
  'That is too long for me to read. Ask one thing at a time, in a sentence or two. Transactions come in with a file from your bank, under Import, and not through the chat.'

function refuse(kind: string, text: string): ChatAnswer {
  return {
    path: 'decline',
    kind,
    text,
    tables: '',
    followUps: [],
    state: noFigure,
    newTurns: [{ role: 'assistant', text, state: noFigure }],
    leftOut: [],
    trail: [kind],
  }
}

/** Has a question answered, and lets an answer through only when it is one to what was asked. */
async function checkedAnswer(turn: Turn, edit: unknown): Promise<ChatAnswer> {
  const changed = pickedChange(turn, edit)
  const reply = changed ?? (await pickedOption(turn)) ?? (await askStages(turn))
  // What another turn made of the question went through all this by itself.
  const answer =
    'finished' in reply ? reply.finished : finishAnswer(turn, changed ?? checkIntent(turn, reply))
  return { ...answer, trail: [...turn.trail, ...answer.trail] }
}

/** The answer to one of the options that were offered, when the question picks it. */
async function pickedOption({ last, typed, history, context, trail, anew }: Turn): Promise<Reply | null> {
  const { options = [], stale, token } = last?.pending ?? {}
  // "Which one do you mean?" names no likeliest, and a yes says nothing there.
  const option = chosenOption(typed, options, options.length === 1 || Boolean(stale || token))
  if (!option) return null
  const { label, query } = option
  // The question itself is for the stages.
  if (!query && visibleText(label) === typed) return null
  const answer = query ? runWorksheet(query, context.runQuery) : await anew(label, history)
  if ('path' in answer && answer.path !== 'query') return null
  trail.push('pickedOption')
  return answer
}

/** Offers a question to the stages, one after the other; the first that answers ends the turn. */
async function askStages(turn: Turn): Promise<Reply> {
  for (const { name, when, steps } of stages) {
    await hearStop(turn.context)
    if (when && !when(turn)) continue
    for (const step of steps) {
      const reply = await step(turn)
      if (!reply || (!('finished' in reply) && missesLedger(turn, reply))) continue
      turn.trail.push(`${name} › ${step.name}`)
      return reply
    }
  }
  throw new Error(`No stage answered ${JSON.stringify(turn.question)}`)
}

/** Ends an answer that the person has stopped. Their word reaches a thread only while it computes nothing. */
async function hearStop({ signal }: ChatTurnContext): Promise<void> {
  if (!signal) return
  await setImmediate()
  signal.throwIfAborted()
}
