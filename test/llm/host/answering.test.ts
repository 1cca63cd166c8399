/*
 * Puts questions to the answering thread and checks its replies against a small ledger. It covers
 * fresh figures after a change, the time limit, a model that hangs or fails, and stopping. The
 * tests share the thread, the ledger and loadedModels, so each sets or deletes the models it needs
 * and later ones build on the rows stored earlier.
 */
import { deepEqual, equal, match, rejects } from 'node:assert/strict'
import { after, test } from 'node:test'
import { budgetOfMonth, setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { answerWithin, endAnswering } from '../../../src/llm/host/answering.ts'
import { loadedModels } from '../../../src/llm/host/loaded-models.ts'
import { loadMessageReader } from '../../../src/llm/host/message-reader.ts'
import type { WritingModel } from '../../../src/platform/model-runtime.ts'
import { idOf, storeRow } from '../../budget/figures/stored-rows.ts'
import { openFreshLedger } from '../../budget/fresh-ledger.ts'
import { patience } from '../../patience.ts'
import { scriptedModel } from './scripted-model.ts'

process.env.ORVEL_TODAY = '2026-06-10'
openFreshLedger()
storeRow({ date: '2026-05-05', name: 'Green Basket', category: 'Groceries', amount: -100 })
storeRow({ date: '2026-06-05', name: 'Green Basket', category: 'Groceries', amount: -40 })
// Without this the answering thread would outlive the tests.
after(async () => {
  await endAnswering()
})

/**
 * No earlier messages are passed. Null means that no answer came, while a stop rejects.
 */
const ask = async (question: string, signal = new AbortController().signal, mostMs = patience) =>
  (await answerWithin(mostMs)({ signal }, [], question))?.text ?? null

test('answers go by the ledger as it is when they are asked for', async () => {
  match((await ask('groceries in June 2026'))!, /spent \$40 /)
  storeRow({ date: '2026-06-06', name: 'Green Basket', category: 'Groceries', amount: -5 })
  match((await ask('groceries in June 2026'))!, /spent \$45 /)
  // The month begins with the plan of the one before, which only this thread can write.
  setPlanned('2026-05', idOf('Groceries'), { plannedAmount: 60 })
  // The 60 planned for May carries over to June, where 45 is spent by now, so 15 is left.
  match((await ask('Am I over my plan?'))!, /\$15/)
  equal(budgetOfMonth('2026-06') !== null, true)
})

test('a question that takes too much computing is given up, and the next one is answered', async () => {
  // Ends the thread that is already warm, so the next question has to start cold and cannot finish
  // within 1 ms.
  await endAnswering()
  // The first one of a thread compiles what it needs.
  equal(await ask('groceries in June 2026', undefined, 1), null)
  match((await ask('groceries in May 2026'))!, /\$100/)
})

test('models are reached from there, and one that stands still holds up nothing that needs none', async () => {
  const strange = 'whatever became of the basket thing the other day'
  // The scripted model first asks for this search and then says only "Hm.", yet the answer must
  // tell what the search found.
  const call = '<tool_call>\n{"name":"searchTransactions","arguments":{"query":"Green Basket"}}\n</tool_call>'
  loadedModels.model = scriptedModel(call, 'Hm.').model
  match((await ask(strange))!, /transactions match "Green Basket"/)

  const begun = Promise.withResolvers<void>()
  // Yields no text and returns only when it is stopped, like a model that hangs.
  const still: WritingModel = {
    ...loadedModels.model,
    async *write(_, { signal }) {
      begun.resolve()
      await new Promise((resolve) => signal?.addEventListener('abort', resolve))
    },
  }
  loadedModels.model = still
  const control = new AbortController()
  // The rejection is awaited from the start, before the stop, so that it is never left unhandled.
  const stopped = rejects(ask(strange, control.signal), { name: 'AbortError' })
  // Stopping earlier could hit the question before it reaches the model, which would test
  // something else.
  await begun.promise
  control.abort()
  match((await ask('groceries in May 2026'))!, /\$100/)
  await stopped
})

test('each message is read by the model too, and when it fails the rules have answered', async () => {
  delete loadedModels.model
  const strange = 'whatever became of the basket thing the other day'
  // What the rules say with no model at all, for comparison with the answer after a failed
  // reading.
  const own = await ask(strange)
  const asked: string[] = []
  loadedModels.readMessage = async (message) => {
    asked.push(message)
    throw new Error('no memory')
  }
  equal(await ask('groceries in May 2026'), 'You spent $100 on Groceries in May 2026.')
  equal(await ask(strange), own)
  // The model was asked once for each message, even the one that the rules could answer alone.
  deepEqual(asked, ['groceries in May 2026', strange])
})

test('a stopped answer ends where it is, and the next one waits for no new thread', async (t) => {
  let threads = 0
  // Node emits "worker" for each new thread, so the count shows whether a stop cost the old one.
  const count = () => void threads++
  process.on('worker', count)
  t.after(() => process.off('worker', count))
  const read = await loadMessageReader()
  const asked: string[] = []
  for (const question of [
    'groceries in April 2026',
    'and the other basket thing?',
    'groceries in June 2026',
  ]) {
    const control = new AbortController()
    loadedModels.readMessage = async (message) => {
      asked.push(message)
      // Stops in the middle of the answer: the reading has begun, and its result still comes back
      // afterwards.
      control.abort()
      return read(message)
    }
    await rejects(ask(question, control.signal), { name: 'AbortError' })
  }
  equal(asked.length, 3)
  delete loadedModels.readMessage
  const atOnce = new AbortController()
  const stopped = rejects(ask('groceries in April 2026', atOnce.signal), { name: 'AbortError' })
  // This stop comes before the question has got anywhere, unlike the three above.
  atOnce.abort()
  await stopped
  equal(await ask('groceries in May 2026'), 'You spent $100 on Groceries in May 2026.')
  // All four stops left the thread usable.
  equal(threads, 0)
})
