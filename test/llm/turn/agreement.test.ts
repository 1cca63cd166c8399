/*
 * Checks how a turn weighs the reading of the rules against that of a second reader, a model
 * played here by prepared queries. If both lead to the same figure it is shown; if they differ, or
 * only one has a figure, the person is asked first. Other tests cover follow-ups that a model
 * writes out in full, a stopped answer, and the trimming of a model's reply. converseChecked plays
 * the turns with the second reader, converse without it.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { setImmediate } from 'node:timers/promises'
import type { ReaderQuery } from '../../../src/llm/host/reader-query.ts'
import { turnContext } from '../../../src/llm/host/turn-context.ts'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import { readRewrite } from '../../../src/llm/turn/rewrite-check.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'
import { converseChecked, reading } from './second-reader.ts'

openHousehold()
/**
 * No month is given, because the prepared reading already means April 2026 unless a query says
 * otherwise: an empty query agrees with "How did April go?", while March has to be named.
 */
const groceries = { subject_kind: 'category', subject: 'Groceries' } as const
const asked = 'How much were groceries in April?'

test('a figure is shown at once when both readings come to the same', async () => {
  const cases: [question: string, read: Partial<ReaderQuery>][] = [
    [asked, groceries],
    ['How did April go?', {}],
    ['Compare April with March', { versus_month: '2026-03' }],
    ['What is on my Visa?', { measure: 'balance', subject_kind: 'account', subject: 'Visa' }],
    ['How much did I pay in fees in April?', { measure: 'fees' }],
    ['What was my biggest purchase in April?', { breakdown: 'list', pick: 'biggest' }],
    [
      'Did Streamly get more expensive?',
      { measure: 'price_change', subject_kind: 'merchant', subject: 'Streamly' },
    ],
    // No look-up to this model, which has nothing to set against them.
    ['What is Corner Books?', { act: 'other', subject_kind: 'merchant', subject: 'Corner Books' }],
    ['How long would my money last?', { act: 'cannot' }],
  ]
  for (const [question, read] of cases) {
    const { answers } = await converseChecked([question, read])
    // The same question without a second reader gives the expected result, so agreement must leave
    // no trace in the path or the text.
    const [alone] = await converse(question)
    deepEqual([answers[0].path, answers[0].text], [alone.path, alone.text])
  }
})

test('one reading is asked about before its figure is shown, and the reply needs no second look', async () => {
  // "other" gives the second reader no figure, so that of the rules stands alone and needs a yes.
  // The yes comes without a prepared reading, as it only settles what was already asked.
  const { answers } = await converseChecked([asked, { act: 'other' }], ['yes'])
  const [question, figure] = answers
  deepEqual([question.path, question.kind], ['clarify', 'agree-confirm'])
  equal(question.text, 'Before I show a figure: do you mean spending for Groceries in April 2026?')
  equal(figure.text, 'You spent $144 on Groceries in April 2026.')
})

test('of two readings the person picks one, and a follow-up may go on from the first', async () => {
  const both: [string, Partial<ReaderQuery>] = ['What did I spend in April?', { measure: 'money_out' }]
  const { answers } = await converseChecked(both, ['the second'])
  equal(
    answers[0].text,
    'I can read this two ways. Do you mean spending in April 2026, or money out in April 2026?',
  )
  match(answers[1].text, /^\$2,176\.99 went out in April 2026\./)
  // This `asked` holds what was sent to the second reader and hides the question of the same name
  // above, which is why the test spells its own question out.
  const { answers: others, asked } = await converseChecked(both, ['and in March?', { month: '2026-03' }])
  match(others[1].text, /^You spent \$1,409\.99 in March 2026\./)
  // A follow-up means little by itself, so the second reader is given the previous question and
  // its query along with it.
  match(asked[1].message, /^Previous message: What did I spend in April\?\nPrevious query: \{.*\}\nFollow-up/)
})

test('a figure that was not agreed is not shown by asking how it came about', async () => {
  const { answers } = await converseChecked(
    [asked, { act: 'other' }],
    ['how did you get that?', { act: 'other' }],
  )
  // Explaining the sum would give the figure away before it was agreed, so the turn has to ask
  // again.
  equal(answers[1].path, 'clarify')
})

test('two readings that both come to nothing are no answer', async () => {
  const travel = { subject_kind: 'category', subject: 'Travel', month: '2026-05' } as const
  // Both readings mean Travel in May, but agreeing on nothing found proves little, so no figure
  // may be given.
  const { answers } = await converseChecked(['What did I spend on flights in May?', travel])
  equal(answers[0].kind, 'agree-unsure')
  match(answers[0].text, /^I am not sure which figure you mean, so I will not guess\./)
})

test('without a reading the rules answer alone, as they do for what the application offers and what has no figure', async () => {
  // Null stands for a second reader that gave no reading. The last three turns have none prepared,
  // and their paths must still be the usual ones.
  const { answers } = await converseChecked(
    [asked, null],
    [asked, groceries],
    ['how did you get that?'],
    ['Show my spending in Groceries by month'],
    ['hello'],
  )
  deepEqual(
    answers.map(({ path }) => path),
    ['query', 'query', 'query', 'query', 'smalltalk'],
  )
})

test('a follow-up is held against the same question in full, where a model can write that', async () => {
  const [first] = await converse(asked)
  // The history is built by hand, the question first and then the turns that its answer added, so
  // that each reply below starts from the same state.
  const history = [{ role: 'user' as const, text: asked }, ...first.newTurns]
  // The first reply says the same as the follow-up and the figure is shown; the second speaks of
  // rent and leads to a question. "What about that month?" still leans on what came before, so it
  // is set aside as if there were no reply, and the rules answer alone.
  for (const [reply, answer] of [
    ['How much were groceries in March 2026?', /^You spent \$143 on Groceries in March 2026/],
    [
      'How much was rent in March 2026?',
      /Do you mean spending for Groceries in March 2026, or "How much was rent in March 2026\?"\?$/,
    ],
    ['What about that month?', /^You spent \$143/],
    [null, /^You spent \$143/],
  ] as const) {
    const context = { ...turnContext(), rewriteComplete: async () => reply }
    const { text } = await answerChatTurn(context, history, 'and in March?')
    match(text, answer)
  }
})

test('a stopped answer waits for no model, and the next question has it to itself', async () => {
  // Two promises settled by hand fix the order of events: `began` tells that the model is at work,
  // and `ended` keeps it there until the test lets go.
  const [began, ended] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  let running = 0
  const checker = {
    async read() {
      began.resolve()
      // The count must be 1 on entry; a second reading that starts before the first has finished
      // would make it 2.
      equal(++running, 1)
      await ended.promise
      running--
      return JSON.stringify(reading(groceries))
    },
  }
  const control = new AbortController()
  const stopped = answerChatTurn({ ...turnContext(), checker, signal: control.signal }, [], asked)
  await began.promise
  control.abort()
  // The model is still held at this point, so this line is passed only if the stopped turn does
  // not wait for it.
  await stopped
  const next = answerChatTurn({ ...turnContext(), checker }, [], asked)
  // Time enough for the second question to reach the model, if it did not wait.
  await setImmediate()
  // Must come before the next line: the second question waits for the first reading to end, and
  // would otherwise wait forever.
  ended.resolve()
  const { text, trail } = await next
  deepEqual([text, trail.at(-1)], ['You spent $144 on Groceries in April 2026.', 'checkAgreement › agreed'])
})

test("a model's reply is cut down to its question", () => {
  // Thinking, an introduction, a label and quotation marks are taken off. What remains must stand
  // by itself: "How much was it in May?" still needs something before it, and "Rent?" says too
  // little, so both give null.
  for (const [reply, question] of [
    [
      '<think>Hm.</think>\nHere it is:\nStandalone question: "What was rent in May 2026?"\n',
      'What was rent in May 2026?',
    ],
    ['It was the biggest in May 2026, or not?', 'It was the biggest in May 2026, or not?'],
    ['How much was it in May?', null],
    ['Rent?', null],
    ['', null],
  ]) {
    equal(readRewrite(reply!), question)
  }
})
