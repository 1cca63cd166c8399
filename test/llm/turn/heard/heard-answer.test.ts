import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import type { Reading, ReadMessage } from '../../../../src/llm/host/message-reader.ts'
import { answerChatTurn } from '../../../../src/llm/turn/answer-turn.ts'
import type { ChatAnswer, ChatTurn } from '../../../../src/llm/turn/turn-records.ts'
import { openHousehold } from '../../../budget/query/household.ts'
import { rulesContext } from '../../rules-context.ts'

openHousehold()

/** What a sentence is read as: its ask, with `[ ]` round the names and `( )` round the times of the sentence itself. */
type Said = { ask: Reading['ask']['is']; sure?: number; carries?: Reading['carries']; marked?: string }

/** Reads the sentences that a test knows; all others are small talk. */
function readerOf(sentences: Record<string, Said>): ReadMessage {
  return async (text) => {
    const { ask, sure = 0.95, carries = [], marked = '' } = sentences[text] ?? { ask: 'talk' }
    const none = { is: '-', sure: 1 } as const
    const spans = Array.from(marked.matchAll(/\[(.+?)\]|\((.+?)\)/g), ([, thing, time]) => {
      const at = text.indexOf(thing ?? time)
      return {
        kind: thing ? 'thing' : 'time',
        at,
        end: at + (thing ?? time).length,
        text: thing ?? time,
      } as const
    })
    return {
      ...{ ask: { is: ask, sure }, by: none, pick: none, against: none },
      ...{ change: { is: carries.length > 0 ? 'swap' : 'new', sure: 1 }, carries, spans },
    }
  }
}

async function converse(readMessage: ReadMessage, ...messages: string[]): Promise<ChatAnswer> {
  let history: ChatTurn[] = []
  let last: ChatAnswer | undefined
  for (const message of messages) {
    last = await answerChatTurn({ ...rulesContext(), readMessage }, history, message)
    history = [...history, { role: 'user', text: message }, ...last.newTurns]
  }
  return last!
}

test('what a message wants is answered, whatever is said around it', async () => {
  const read = readerOf({
    'They have the good bread at Green Basket.': { ask: 'talk', marked: '[Green Basket]' },
    'What does that really come to?': { ask: 'spend', carries: ['thing'] },
  })
  const { text } = await converse(
    read,
    'They have the good bread at Green Basket. What does that really come to?',
  )
  match(text, /^You spent \$\S+ at Green Basket/)
})

test('what was named and cannot be looked up is no figure, but a question with something to press', async () => {
  const read = readerOf({
    'Whatever became of the zorblax money?': { ask: 'spend', marked: '[zorblax]' },
    'And whatever became of it at Green Basket in the end, 17 of them?': {
      ask: 'spend',
      marked: '[Green Basket]',
    },
  })
  const unknown = await converse(read, 'Whatever became of the zorblax money?')
  equal(unknown.path, 'clarify')
  equal(unknown.results, undefined)

  const question = 'And whatever became of it at Green Basket in the end, 17 of them?'
  const offered = await converse(read, question)
  equal(offered.text, 'I am not sure what you mean. Is it one of these?')
  deepEqual(offered.followUps.slice(0, 1), ['How much did I spend on Green Basket?'])
  for (const reply of [offered.followUps[0], 'the first one']) {
    match((await converse(read, question, reply)).text, /^You spent \$\S+ at Green Basket/)
  }
})

test('where the model fails, or is not sure, the rules answer as they would alone', async () => {
  const failing: ReadMessage = () => Promise.reject(new Error('switched off'))
  const unsure = readerOf({ 'What is a zorblax?': { ask: 'spend', sure: 0.4 } })
  for (const [read, question] of [
    [failing, 'Whatever became of the zorblax money?'],
    [unsure, 'What is a zorblax?'],
  ] as const) {
    const alone = await answerChatTurn(rulesContext(), [], question)
    const { text, path } = await converse(read, question)
    deepEqual({ text, path }, { text: alone.text, path: alone.path })
  }
})
