/*
 * Switches the reader model on, waits until it is loaded, asks it to read real messages and to
 * rank answers, and switches it off again. The functions to call appear in loadedModels only while
 * the model is ready, and llmState tells the same as a status. The steps form one test because
 * each needs the state that the step before it left.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { after, test } from 'node:test'
import { loadedModels } from '../../../src/llm/host/loaded-models.ts'
import { followReaderSwitch } from '../../../src/llm/host/reader-host.ts'
import { setDataFolder } from '../../../src/state/data-folder.ts'
import { llmState } from '../../../src/state/llm-state.ts'
import { setReaderEnabled } from '../../../src/state/reader-switch.ts'
import { until } from '../../patience.ts'
import { temporaryFolder } from '../../temporary-folder.ts'

// The only test that loads the models in their own thread: that takes a processor for a second.

setDataFolder(temporaryFolder())
/**
 * The switch is set first, because followReaderSwitch is what makes the host act on it.
 */
const switchReader = (on: boolean) => {
  setReaderEnabled(on)
  followReaderSwitch()
}
// Runs after a failed test too, so the model's thread does not outlive the file.
after(() => switchReader(false))

test('the model reads messages as a person would, for as long as it is wanted', async () => {
  switchReader(false)
  deepEqual(llmState.read().rewriter, { enabled: false, status: 'off' })
  switchReader(true)
  deepEqual(llmState.read().rewriter, { enabled: true, status: 'loading' })
  // While loading there is no function to call yet, so callers have to check for it.
  equal(loadedModels.readMessage, undefined)
  // Waits for any end of the loading, a failed one too; the next line then tells which it was.
  await until(() => llmState.read().rewriter.status !== 'loading')
  equal(llmState.read().rewriter.status, 'ready')

  const read = loadedModels.readMessage!
  // The columns are the message, what was spoken of before, the kind of question, the things and
  // times marked in it, and what it takes over. "And the bakery?" names no time, so it carries
  // time and ask from the earlier question.
  for (const [message, before, ask, names, times, carried] of [
    ['yo how much did i blow at the bakery last month lol', '', 'spend', ['bakery'], ['last month'], []],
    ['and the bakery?', 'spending at Lidl in May 2026', 'spend', ['bakery'], [], ['time', 'ask']],
    ['When did my landlord last get paid?', '', 'when', ['landlord'], [], []],
    ['how much is on my savings account', '', 'balance', ['savings account'], [], []],
    ['what subscriptions do I pay for', '', 'repeats', [], [], []],
    ['should I buy a car', '', 'decision', ['car'], [], []],
    ['thanks, you are a star', '', 'talk', [], [], []],
  ] as const) {
    const { ask: found, spans, carries } = await read(message, before)
    const marked = (kind: string) => spans.filter((span) => span.kind === kind).map(({ text }) => text)
    deepEqual([found.is, marked('thing'), marked('time'), carries], [ask, names, times, carried], message)
  }

  // Which answer fits
  for (const [talk, fitting, other] of [
    [['how often was i at lidl'], '12 transactions at Lidl.', 'You spent $80 at Lidl.'],
    [['thanks, you are a star'], 'You are welcome.', 'You spent $3,000 in May 2026.'],
  ] as const) {
    // The scores come in the order of the answers given. Only their order is checked, since the
    // exact values may shift.
    const [one, two] = await loadedModels.readAnswers!(talk, [fitting, other])
    ok(one > two, `${talk}: ${one} is not above ${two}`)
  }

  // There is no wait after this: both functions must be gone as soon as the call returns.
  switchReader(false)
  // A call to what is gone would wait for long.
  deepEqual([loadedModels.readMessage, loadedModels.readAnswers], [undefined, undefined])
  equal(llmState.read().rewriter.status, 'off')
})
