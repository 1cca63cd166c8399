/*
 * Runs a chat session with a scripted answering function where the models would be, and checks
 * what reaches the shared llmState and the stored chat. A question goes in through prompt, the
 * scripted function gets it together with the recent history, and its answer comes back out as
 * items of simplifiedChat. Sessions are made by startSession, so a second one over the same
 * storage acts as a restart of the program. The ledger is emptied before each test, and tests that
 * count items expect to begin with none.
 */
import { deepEqual, equal, match, rejects } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { beforeEach, test } from 'node:test'
import { type AnswerChatTurn, createChatSession } from '../../../src/llm/host/chat-session.ts'
import type { ChatAnswer, ChatTurn } from '../../../src/llm/turn/turn-records.ts'
import { setDataFolder } from '../../../src/state/data-folder.ts'
import { llmState } from '../../../src/state/llm-state.ts'
import { listUnansweredQuestions } from '../../../src/state/unanswered-log.ts'
import { emptyLedger, openFreshLedger } from '../../budget/fresh-ledger.ts'
import { worksheetOf } from '../../budget/query/worksheets.ts'
import { temporaryFolder } from '../../temporary-folder.ts'

openFreshLedger()
/**
 * Kept under a name because the last test looks for a written file inside it.
 */
const dataFolder = temporaryFolder()
setDataFolder(dataFolder)
beforeEach(emptyLedger)

/**
 * Reads the state anew at each call, so a test sees the chat as it is at that moment and not an
 * earlier snapshot.
 */
const chatState = () => llmState.read().chatSession
/** The chat as a person reads it. */
const shown = () =>
  chatState().simplifiedChat.map((item) =>
    item.type === 'user' ? item.message : item.message.map(({ text }) => text).join(''),
  )

/**
 * Builds the least a finished answer needs; the changes are spread last, so they win over the
 * defaults. The state also goes into the assistant turn, because the history of later questions is
 * made of turns and not of answers.
 */
function answer(text: string, changes: Partial<ChatAnswer> = {}): ChatAnswer {
  const state = changes.state ?? { noReferent: true }
  const newTurns: ChatTurn[] = [{ role: 'assistant', text, state }]
  return { path: 'query', text, tables: '', followUps: [], leftOut: [], trail: [], newTurns, ...changes }
}

const groceries = worksheetOf({ scope: { kind: 'category', name: 'Groceries' } })

/**
 * The chat is restored before the first question, which is also what sets loaded to true.
 */
function startSession(answerChatTurn: AnswerChatTurn) {
  const session = createChatSession(answerChatTurn)
  session.restoreChat()
  return session
}

test('a conversation goes on from its answers, comes back after a restart, and can be begun anew', async () => {
  // One entry for each question: the texts of the history it was given.
  const heard: string[][] = []
  const answerChatTurn: AnswerChatTurn = async (_context, history, question) => {
    heard.push(history.map(({ text }) => text))
    return answer(`${question}!`, {
      state: { query: groceries },
      tables: '\n\n| a |',
      leftOut: ['EUR', 'JPY'],
    })
  }
  const session = startSession(answerChatTurn)
  equal(chatState().loaded, true)
  // Five questions are started without waiting for each other. The expected history shows that
  // they are still answered one after another, since the fifth hears the finished answer to the
  // fourth.
  await Promise.all(['1', '2', '3', '4', '5'].map(session.prompt))
  // The history reaches back three exchanges, so '1' and '1!' have dropped out for the fifth
  // question. It holds only the bare text: tables and the note on currencies are shown to the
  // person but not passed on.
  deepEqual(heard.at(-1), ['2', '2!', '3', '3!', '4', '4!'])
  equal(chatState().continuing, 'Spending · Groceries · June 2026')
  // The parts are joined in the order text, note, tables. The tables bring their own blank line in
  // front.
  equal(
    shown()[1],
    '1!\n\nYour accounts in EUR and JPY are not in these figures: Orvel does not add two currencies together.\n\n| a |',
  )

  const before = shown()
  const next = startSession(answerChatTurn)
  deepEqual(shown(), before)
  next.clearReferent()
  equal(chatState().continuing, null)
  await next.prompt('6')
  // Clearing takes away what a question would go on from, not the conversation: the three newest
  // exchanges are still heard.
  deepEqual(heard.at(-1), ['3', '3!', '4', '4!', '5', '5!'])

  next.resetChatHistory()
  deepEqual([shown(), chatState().continuing], [[], null])
  // A third session restores nothing, so the reset has reached the stored chat as well as the one
  // on display.
  startSession(answerChatTurn)
  deepEqual(shown(), [])
})

test('an answer that fails, is stopped or comes after a new chat began leaves the chat whole', async (t) => {
  t.mock.method(console, 'error', () => {})
  // The answering function reads this variable when it is called, so ask must put a new promise
  // here before it calls prompt.
  let given = Promise.withResolvers<ChatAnswer>()
  const session = startSession(() => given.promise)
  async function ask(question: string, meanwhile: () => void) {
    given = Promise.withResolvers()
    const done = session.prompt(question)
    // Lets the waiting promise callbacks run first, so that the question is on display and being
    // answered when meanwhile interferes.
    await new Promise(setImmediate)
    deepEqual([chatState().generatingResult, shown().at(-1)], [true, question])
    meanwhile()
    // The promise of prompt resolves even when the answer was rejected; the failure is told in the
    // chat instead.
    await done
    equal(chatState().generatingResult, false)
  }

  await ask('broken', () => given.reject(new Error('no such table')))
  deepEqual(shown(), ['broken', 'Something went wrong generating that answer.'])
  await ask('stopped', () => {
    session.stopActivePrompt()
    given.resolve(answer('too late'))
  })
  // The list holds this one pair only, so the failed exchange before it left the chat when the new
  // question came.
  deepEqual(shown(), ['stopped', 'Stopped.'])
  // When a stopped answer fails afterwards, the person still reads that it was stopped, not that
  // something went wrong.
  await ask('stopped and broken', () => {
    session.stopActivePrompt()
    given.reject(new Error('no such table'))
  })
  equal(shown().at(-1), 'Stopped.')
  await ask('forgotten', () => {
    session.resetChatHistory()
    given.resolve(answer('of another conversation'))
  })
  deepEqual(shown(), [])
})

test('whoever stops a question, or begins a new chat, waits for nothing', async () => {
  // The answer never settles, so awaiting done can end only if stopping or resetting itself
  // releases the prompt. The second round also proves that a question can be asked after a stop.
  const session = startSession(() => new Promise(() => {}))
  for (const end of [session.stopActivePrompt, session.resetChatHistory]) {
    const done = session.prompt('a model stands still')
    await new Promise(setImmediate)
    end()
    await done
    equal(chatState().generatingResult, false)
  }
})

test('a question that takes too much computing is told of, and the next one hears nothing of it', async () => {
  const heard: number[] = []
  const session = startSession(async (_context, history, question) => {
    heard.push(history.length)
    // A null in place of an answer means that the computing was given up.
    return question === 'endless' ? null : answer('5')
  })
  await session.prompt('endless')
  match(shown().at(-1)!, /took me too long/)
  await session.prompt('next')
  // Both questions got an empty history, although all four items stay on display: the unanswered
  // exchange is shown but not handed to the next question.
  deepEqual([heard, shown().length], [[0, 0], 4])
})

test('of a long conversation the window has the newest, and what came before as it asks for it', async () => {
  // Cutting the question to nine characters keeps the answer short, so the huge text below weighs
  // on the chat only once.
  const session = startSession(async (_context, _history, question) => answer(`${question.slice(0, 9)}!`))
  for (let number = 1; number <= 60; number++) await session.prompt(String(number))
  const before = shown()
  // The expression gives false when more than 80 items are shown and otherwise the last item, so
  // one comparison checks both.
  equal(before.length <= 80 && before.at(-1), '60!')
  // Sixty questions and sixty answers make 120 items; with 80 or fewer in the window, at least 40
  // are counted as older.
  equal(chatState().olderItems + before.length, 120)
  // Each call has to lower olderItems, or this loop would not end.
  while (chatState().olderItems > 0) session.showOlderChat()
  deepEqual([shown().length, shown()[0]], [120, '1'])

  // A pasted file would come along with each push.
  await session.prompt('x'.repeat(500_000))
  // The window was open to its full length before; a new question brings it back to the newest
  // items and shortens the long one.
  equal(shown().join('').length < 10_000, true)
  equal(chatState().olderItems > 0, true)
})

test('a figure says so while the model that reads each question besides the rules is missing', async () => {
  const session = startSession(async (_context, _history, question) =>
    answer(question, { path: question === 'thanks' ? 'smalltalk' : 'query' }),
  )
  // The state is shared by the whole process, so the former value is kept here and put back after
  // the questions.
  const { rewriter } = llmState.read()
  llmState.change({ rewriter: { enabled: true, status: 'error' } })
  for (const question of ['groceries', 'thanks']) await session.prompt(question)
  llmState.change({ rewriter })
  const note =
    'Not double-checked: the checking model could not be loaded (see Settings, Understanding questions).'
  // Only the answer with path 'query' carries the note; small talk has no figure to doubt.
  deepEqual(shown(), ['groceries', `groceries\n\n${note}`, 'thanks', 'thanks'])
})

test('a question that fails as a whole is told of, and the next one is answered', async () => {
  // The cast gets a worksheet without a period past the type check. The answering function
  // succeeds with it, so the failure comes while its answer is being handled, and this time prompt
  // does reject.
  const broken = { ...groceries, period: null } as unknown as typeof groceries
  const session = startSession(async (_context, _history, question) =>
    answer(question, question === 'broken' ? { state: { query: broken } } : {}),
  )
  await rejects(session.prompt('broken'))
  equal(chatState().generatingResult, false)
  await session.prompt('next')
  equal(shown().at(-1), 'next')
})

test('the last answer can be changed, until it is cleared', async () => {
  const edit = { op: 'group', groupBy: 'merchant' }
  const controls = [{ key: 'grouping', options: [{ label: 'by merchant', ask: 'By merchant', edit }] }]
  const edits: unknown[] = []
  const session = startSession(async (_context, _history, question, edit) => {
    edits.push(edit)
    return { ...answer(question, { state: { query: groceries } }), worksheet: { chips: [], controls } }
  })
  // Counts the controls under each item; the person's own items have none and give undefined.
  const offered = () =>
    chatState().simplifiedChat.map((item) =>
      item.type === 'model' ? item.stats?.worksheet?.controls.length : undefined,
    )
  await session.prompt('groceries')
  await session.prompt('By merchant', edit)
  deepEqual(edits, [undefined, edit])
  // The first answer is down to 0 controls once the second has come, so only the newest can be
  // changed.
  deepEqual(offered(), [undefined, 0, undefined, 1])
  session.clearReferent()
  deepEqual(offered(), [undefined, 0, undefined, 0])
})

test('after clearing, the next question hears what was said and nothing to go on from', async () => {
  const heard: (readonly ChatTurn[])[] = []
  const session = startSession(async (_context, history, question) => {
    heard.push(history)
    // Pressed while the second answer is being worked out.
    if (question === 'both together') {
      // Clearing in the middle of an answer must not take the waiting question off the display.
      session.clearReferent()
      deepEqual(shown(), ['rent', 'rent!', 'both together'])
    }
    return answer(`${question}!`, { state: { query: groceries, combined: [groceries, groceries] } })
  })
  await session.prompt('rent')
  await session.prompt('both together')
  session.clearReferent()
  await session.prompt('and in July?')
  // The comparison is strict, so a turn that still had a state key, even an undefined one, would
  // fail here.
  deepEqual(heard.at(-1), [
    { role: 'user', text: 'rent' },
    { role: 'assistant', text: 'rent!' },
    { role: 'user', text: 'both together' },
    { role: 'assistant', text: 'both together!' },
  ])
})

test('questions that were asked back about are noted, others are not', async () => {
  const session = startSession(async (_context, _history, question) =>
    answer('Which month?', { path: question === 'hm' ? 'clarify' : 'query' }),
  )
  await session.prompt('hm')
  await session.prompt('groceries')
  // Only the question whose answer took the path 'clarify' is listed, under that path.
  deepEqual(
    listUnansweredQuestions().items.map(({ question, path }) => [question, path]),
    [['hm', 'clarify']],
  )
  equal(fs.existsSync(path.join(dataFolder, 'gaps.jsonl')), true)
})
