/*
 * Tests what a language model may add to a chat turn, with made-up models that write fixed texts.
 * The turn gets the model through its context, together with a question that is hard to place.
 * What is shown depends on the model's name: under one name its tool call is used but its prose is
 * dropped, and under the other its prose may appear as long as it brings no figure of its own. The
 * last test also swaps in a message reader, to see when the model is asked at all.
 */
import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import type { ReadMessage } from '../../../src/llm/host/message-reader.ts'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import type { WritingModel } from '../../../src/platform/model-runtime.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { readingOf } from '../reading.ts'
import { rulesContext } from '../rules-context.ts'

openHousehold()

/** A model that writes these texts, one after the other. */
function madeUpModel(name: string, ...texts: string[]): WritingModel {
  // Each call of write takes the next text from the list, so the texts must stand in the order of
  // the model's turns. When they run out it writes an empty text and does not fail.
  return {
    name,
    countTokens: async () => 10,
    async *write() {
      yield texts.shift() ?? ''
    },
  }
}

/**
 * The form in which these models ask for a tool: one JSON object between a pair of tool_call tags.
 */
const call = (name: string, args: object) =>
  `<tool_call>\n${JSON.stringify({ name, arguments: args })}\n</tool_call>`
const strange = 'whatever became of the basket thing the other day'
const ask = (question: string, model: WritingModel) =>
  answerChatTurn({ ...rulesContext(), model }, [], question)

test('a model chooses the look-up, and our own sentence tells what it gave', async () => {
  // After the look-up the model claims a debt of $999. The pattern below is anchored at both ends,
  // so that claim cannot slip in behind our sentence.
  const found = madeUpModel(
    'qwen.gguf',
    call('searchTransactions', { query: 'Green Basket' }),
    'You owe $999.',
  )
  const { path, text, tables, took } = await ask(strange, found)
  equal(path, 'model')
  match(
    text,
    /^I am not certain what you are asking, and this is the nearest .* transactions match "Green Basket"\.$/,
  )
  match(tables, /Green Basket/)
  equal(took?.toolCalls.at(-1)?.name, 'searchTransactions')
})

test('what a model says by itself never reaches the page, nor a sum of numbers that nobody gave', async () => {
  // A claim without any look-up, a sum of numbers that the question does not hold, and a claim
  // after a search for nothing in particular.
  for (const texts of [
    ['Yes, there is still a payment of $45 open.'],
    [call('calculate', { expression: '1234.5 * 2' }), 'That makes $2,469.'],
    [call('searchTransactions', {}), 'You have sent 50 dollars to Anna.'],
  ]) {
    equal((await ask(strange, madeUpModel('qwen.gguf', ...texts))).path, 'clarify', texts[0])
  }
})

test('a model whose process has gone leaves the question to us', async (t) => {
  // Keeps what is logged about the failure out of the test output. The mock belongs to this test
  // and ends with it.
  t.mock.method(console, 'error', () => {})
  const gone: WritingModel = {
    name: 'qwen.gguf',
    countTokens: () => Promise.reject(new Error('The other end of the call has gone.')),
    async *write() {},
  }
  equal((await ask(strange, gone)).path, 'clarify')
})

test('a model made for this application speaks for itself, but for figures that nobody gave it', async () => {
  const said = async (...texts: string[]) => (await ask(strange, madeUpModel('orvel.gguf', ...texts))).text
  equal(await said('Nothing in your question names a shop.'), 'Nothing in your question names a shop.')
  match(await said('You spent $1,250 there.'), /^I would be guessing at that number/)
})

test('the chat model is asked once, and only where the reader model leaves nothing to tell or to offer', async () => {
  const asked: string[] = []
  const model: WritingModel = {
    name: 'orvel.gguf',
    countTokens: async () => 10,
    // The body of a generator does not run until it is read from, so a prompt is counted when
    // writing has really begun.
    async *write(prompt) {
      asked.push(prompt)
      yield 'Nothing in your question names a shop.'
    },
  }
  const readAs =
    (ask: 'spend' | 'term'): ReadMessage =>
    async () =>
      readingOf(ask, 0.9)
  const answer = (ask: 'spend' | 'term', question: string) =>
    answerChatTurn({ ...rulesContext(), model, readMessage: readAs(ask) }, [], question)
  // Both questions share one list of prompts, so the order matters: the count is still 0 after the
  // first and 1 after the second.
  await answer('spend', strange)
  equal(asked.length, 0)
  equal((await answer('term', 'whatever became of all that')).text, 'Nothing in your question names a shop.')
  equal(asked.length, 1)
})
