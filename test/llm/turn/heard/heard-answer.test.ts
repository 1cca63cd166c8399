import { deepEqual, equal, match, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { setAccount } from '../../../../src/budget/ledger/accounts.ts'
import { ledgerDb } from '../../../../src/budget/ledger/ledger-file.ts'
import { loadMessageReader, type Reading, type ReadMessage } from '../../../../src/llm/host/message-reader.ts'
import { answerChatTurn } from '../../../../src/llm/turn/answer-turn.ts'
import { findAnswers, readWithModel } from '../../../../src/llm/turn/heard/found-answers.ts'
import { createTurn } from '../../../../src/llm/turn/turn.ts'
import type { ChatAnswer, ChatTurn } from '../../../../src/llm/turn/turn-records.ts'
import { openHousehold } from '../../../budget/query/household.ts'
import { readingOf } from '../../reading.ts'
import { rulesContext } from '../../rules-context.ts'

openHousehold()

/** What a sentence is read as: its ask, with `[ ]` round the names and `( )` round the times of the sentence itself. */
type Said = { ask: Reading['ask']['is']; sure?: number; carries?: Reading['carries']; marked?: string }

/** Reads the sentences that a test knows; all others are small talk. */
function readerOf(sentences: Record<string, Said>): ReadMessage {
  return async (text) => {
    const { ask, sure = 0.95, carries = [], marked = '' } = sentences[text] ?? { ask: 'talk' }
    const spans = Array.from(marked.matchAll(/\[(.+?)\]|\((.+?)\)/g), ([, thing, time]) => {
      const at = text.indexOf(thing ?? time)
      return {
        kind: thing ? 'thing' : 'time',
        at,
        end: at + (thing ?? time).length,
        text: thing ?? time,
      } as const
    })
    return readingOf(ask, sure, { carries, spans })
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

/** A message behind others, as it is read. */
async function heardBehind(readMessage: ReadMessage, ...messages: string[]) {
  const context = { ...rulesContext(), readMessage: null }
  let history: ChatTurn[] = []
  for (const message of messages.slice(0, -1)) {
    const { newTurns } = await answerChatTurn(context, history, message)
    history = [...history, { role: 'user', text: message }, ...newTurns]
  }
  const turn = createTurn(context, history, messages.at(-1)!, async (question, before) => {
    return { finished: await answerChatTurn(context, before, question) }
  })
  return { turn, context, heard: await readWithModel(turn, readMessage) }
}

/** The things and the time that it is about. */
async function meantBy(readMessage: ReadMessage, ...messages: string[]): Promise<string> {
  const { heard } = await heardBehind(readMessage, ...messages)
  const { things, time } = heard.message.meant
  return [...things, time].join(' ')
}

test('a time beside one that was only asked about is reckoned from that', async () => {
  const read = readerOf({
    'They swear by it, whatever it came to at Green Basket last month.': {
      ...{ ask: 'spend', sure: 0.3, marked: '[Green Basket] (last month)' },
    },
    'And whatever the month before that?': {
      ...{ ask: 'spend', carries: ['thing', 'ask'], marked: '(the month before that)' },
    },
  })
  const meant = await meantBy(
    read,
    'They swear by it, whatever it came to at Green Basket last month.',
    'And whatever the month before that?',
  )
  equal(meant, 'Green Basket in March 2026')
})

/** Whether a text is told in one of the answers that there are to the last message. */
async function isFound(read: ReadMessage, messages: readonly string[], told: string) {
  const { turn, context, heard } = await heardBehind(read, ...messages)
  const byRules = (question: string, history: readonly ChatTurn[]) =>
    answerChatTurn(context, history, question)
  const own = await byRules(turn.typed, turn.history)
  const texts = (await findAnswers(turn, own, heard, byRules)).map(({ answer }) => answer.text)
  ok(
    texts.some((text) => text.includes(told)),
    `${told} is not in ${texts.join(' | ')}`,
  )
}

test('what is reckoned with figures that were told, or with several at once, is among the answers', async () => {
  const [each, parts] = ['When was I last at each?', 'Rent in April, and Corner Books in March?']
  const [both, saved, left, without] = [
    'Whatever would half of both be?',
    'Whatever would 50 a month come to by December?',
    'Whatever stays when Streamly is paid?',
    'Whatever was it in both without the rent?',
  ]
  const read = readerOf({
    [each]: { ask: 'when', carries: ['thing'] },
    [parts]: { ask: 'spend', marked: '[Rent] (April) [Corner Books] (March)' },
    [both]: { ask: 'spend', carries: ['thing'] },
    [saved]: { ask: 'reach', marked: '(December)' },
    [left]: { ask: 'kept', marked: '[Streamly]' },
    [without]: { ask: 'spend', carries: ['time', 'ask'], marked: '[rent]' },
  })
  const [groceries, books] = ['How much did I spend on groceries in April?', 'And at Corner Books?']
  for (const [messages, told] of [
    [[groceries, books, both], '$224.00 ÷ 2 = $112.00.'],
    [
      [groceries, books, each],
      'will be. The latest charge in Groceries was Green Basket, $60 on May 12, 2026.',
    ],
    [
      [parts],
      'You spent $1,200 on Rent/Mortgage in April 2026. You spent $35 at Corner Books in March 2026.',
    ],
    [[saved], '$50.00 × 7 = $350.00.'],
    [['How much is in my Checking?', left], '$900.00 − $15.49 = $884.51.'],
    [['How much did I spend in April?', 'And in March?', without], '$666.99'],
  ] as const) {
    await isFound(read, messages, told)
  }
})

test('percentages of all kinds are among the answers, whatever they are asked in', async () => {
  const [inside, several, times, months] = [
    'Groceries make up whatever percent of food?',
    'Whatever chunk of my income did rent and Corner Books eat in April?',
    'Whatever was it, how many times as much as that was rent?',
    'Whatever percent more was it in April than in March?',
  ]
  const read = readerOf({
    [inside]: { ask: 'share', marked: '[Groceries] [food]' },
    [several]: { ask: 'share', marked: '[rent] [Corner Books] (April)' },
    [times]: { ask: 'spend', marked: '[rent]' },
    [months]: { ask: 'spend', carries: ['thing'], marked: '(April) (March)' },
  })
  const groceries = 'How much did I spend on groceries in April?'
  for (const [messages, told] of [
    [[inside], '$144 of the $148.50'],
    [[several], 'is 42.6% of $3,007'],
    [[groceries, times], '8.3 times as much'],
    [[groceries, months], '0.7% more'],
  ] as const)
    await isFound(read, messages, told)
})

test('what stands beside a question lends it a time only when that is meant', async () => {
  const read = readerOf({
    'I was at the dentist on Tuesday.': { ask: 'talk', marked: '(on Tuesday)' },
    'We were in Rome in March.': { ask: 'talk', marked: '(in March)' },
    'My doctor says it is too much.': { ask: 'talk' },
    'And whatever at Green Basket?': { ask: 'spend', carries: ['time', 'ask'], marked: '[Green Basket]' },
    'Whatever did it come to in March?': { ask: 'spend', carries: ['thing'], marked: '(March)' },
  })
  const before = 'How much did I spend on coffee in April?'
  for (const [message, meant] of [
    ['I was at the dentist on Tuesday. And whatever at Green Basket?', 'Green Basket in April 2026'],
    ['We were in Rome in March. And whatever at Green Basket?', 'Green Basket in March 2026'],
    ['My doctor says it is too much. Whatever did it come to in March?', 'on Coffee Shops in March 2026'],
  ]) {
    equal(await meantBy(read, before, message), meant, message)
  }
})

test('whether something can be bought is told with what the ledger has on that price', async () => {
  const read = readerOf({ 'Would a $250 lamp break the bank?': { ask: 'decision', marked: '[lamp]' } })
  const { text } = await converse(read, 'Would a $250 lamp break the bank?')
  match(text, /^Orvel does not make that call\. .*\$250 is taken off for what you would buy\./)
})

test('what was named and cannot be looked up is said, and no sum of everything offered for it', async () => {
  const question = 'Whatever became of the zorblax money at the basket?'
  const read = readerOf({ [question]: { ask: 'spend', sure: 0.5, marked: '[zorblax]' } })
  const { path, results, text } = await converse(read, question)
  equal(path, 'clarify')
  equal(results, undefined)
  match(text, /called "zorblax"\.$/)
})

test('who asks for a share is told one, or offered nothing else', async () => {
  const read = await loadMessageReader()
  const question = 'what percentage of my income did I save in April'
  const { path, text, followUps } = await converse(read, question)
  const offers = path === 'clarify' ? followUps : []
  const pressed = await Promise.all(offers.map((offer) => converse(read, question, offer)))
  for (const told of offers.length > 0 ? pressed.map((answer) => answer.text) : [text]) match(told, /\d%/)
})

test('what the last answer does not have is said, and nothing offered in its place', async () => {
  const { text } = await converse(
    await loadMessageReader(),
    'How much did I spend on groceries in April?',
    'next',
  )
  match(text, /^My last answer was not a ranking/)
})

test('where the model fails, or is not sure, the rules answer as they would alone', async () => {
  const failing: ReadMessage = () => Promise.reject(new Error('switched off'))
  for (const [read, question] of [
    [failing, 'Whatever became of the zorblax money?'],
    [await loadMessageReader(), 'What is a zorblax?'],
  ] as const) {
    const alone = await answerChatTurn(rulesContext(), [], question)
    const { text, path } = await converse(read, question)
    deepEqual({ text, path }, { text: alone.text, path: alone.path })
  }
})

test('that no balance is entered is told, and nothing else offered for it', async () => {
  ledgerDb().prepare('DELETE FROM accounts').run()
  const question = "what's my checking balance"
  match((await converse(await loadMessageReader(), question)).text, /^No account balances are entered/)
})

test('a question that was offered is answered when it is pressed, and not weighed again', async () => {
  const asked: string[] = []
  const question = 'How much did I spend on groceries in April?'
  const read = readerOf({ [question]: { ask: 'spend' } })
  const listening: ReadMessage = (text, ...rest) => {
    asked.push(text)
    return read(text, ...rest)
  }
  const context = { ...rulesContext(), readMessage: listening }
  const first = await answerChatTurn(context, [], question)
  const [offer] = first.followUps
  asked.length = 0
  const history: ChatTurn[] = [{ role: 'user', text: question }, ...first.newTurns]
  equal((await answerChatTurn(context, history, offer)).path, 'query')
  deepEqual(asked, [])
})

test('what no ledger holds is said, and no figure near it is told or offered', async () => {
  setAccount('Car Loan', 'loan', 5000)
  for (const [question, marked, answer] of [
    ['What is my cost basis?', '[cost basis]', /^Orvel cannot work out your cost basis/],
    ['What is my mortgage balance?', '[mortgage]', /^There is no account called "mortgage"/],
    ['When will my cards be paid off?', '', /^Orvel cannot tell you how long a payoff will take/],
  ] as const)
    match((await converse(readerOf({ [question]: { ask: 'balance', marked } }), question)).text, answer)
})

test('why there is no such figure is said before what is offered', async () => {
  const read = readerOf({
    'What is my net worth?': { ask: 'worth' },
    'by category': { ask: 'balance', sure: 0.4, carries: ['thing'] },
  })
  const { text, followUps } = await converse(read, 'What is my net worth?', 'by category')
  match(text, /^Balances are per account: .* Is it /)
  match(followUps.join(), /Balance in May 2026/)
})
