/*
 * Runs whole chat turns on the sample household with input that is hard to read: very long runs of
 * signs, and characters that do not show. The first test gives keepsPace the turn as a function of
 * the message alone; the second looks at the text of the answer. The household is opened before
 * both, as the questions are about its ledger.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { turnContext } from '../../../src/llm/host/turn-context.ts'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { keepsPace } from '../../keeps-pace.ts'
import { converse } from './conversation.ts'

openHousehold()

/** What a person types who says much at once. */
const plain =
  'Hello, how much did I spend on groceries and at the bakery in May, and was that more than in April, when my sister came?'

test('no message takes long to read, whatever is typed or pasted', async () => {
  const [{ newTurns }] = await converse('groceries in May')
  const after = [{ role: 'user', text: 'groceries in May' } as const, ...newTurns]
  // What a pattern could share out in countless ways took from ten seconds to days.
  const hostile = [
    `groceries in May ${'-'.repeat(900)}`,
    '-'.repeat(900),
    '1,'.repeat(500),
    `what does ${'"'.repeat(990)}`,
    `except ${'. '.repeat(350)}`,
    `without ${'at Netflix '.repeat(85)}`,
    `how much would I save ${'1+'.repeat(450)}`,
    `what is ${' \t'.repeat(450)}x`,
    'x, y '.repeat(100_000),
  ]
  // The nine messages run twice, as an opening message and as a follow-up, since a turn is given
  // its history too.
  for (const history of [[], after]) {
    await keepsPace((message) => answerChatTurn(turnContext(), history, message), plain, hostile)
  }
})

test('signs that nobody sees are no part of a message', async () => {
  for (const [message, text] of [
    ['\u200b', /^I did not understand that/],
    ['\ue0055 + 5', /^5 \+ 5 = 10/],
    ['gro\u00adceries\u200b in May', /on Groceries in May/],
  ] as const) {
    const [answer] = await converse(message)
    equal(text.test(answer.text), true, answer.text)
  }
})
