/*
 * Checks the loop in which a model may call tools before it answers: its output is read for a
 * call, the tool runs, the result goes into the next prompt, and a text without a call ends the
 * loop. Most cases use a scripted model, whose recorded prompts show what was asked and how often.
 * The last one runs a tiny real model through the runtime, to show that writing is stopped in
 * practice too.
 */
import { deepEqual, equal, rejects } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import type { ToolSpec } from '../../../src/llm/host/chat-tools.ts'
import { whichDataRefusalText } from '../../../src/llm/host/refusal-texts.ts'
import { runToolChat, type ToolChatOptions } from '../../../src/llm/host/tool-chat.ts'
import type { ChatTurn } from '../../../src/llm/turn/turn-records.ts'
import { temporaryFolder } from '../../temporary-folder.ts'
import { chatModel } from '../../tiny-models.mjs'
import { startEagerRuntime } from './eager-runtime.ts'
import { scriptedModel } from './scripted-model.ts'

const rain: ToolSpec = {
  name: 'getRain',
  description: 'How much it rained.',
  params: { type: 'object', properties: { month: {}, place: {} }, required: ['month', 'place'] },
  handler({ month, place }) {
    if (place === 'Atlantis') throw new Error('Atlantis is lost')
    return { month, mm: 12 }
  },
}

const callOf = (args: object, name = 'getRain') =>
  `<tool_call>\n${JSON.stringify({ name, arguments: args })}\n</tool_call>`
const mayInRome = { month: '2026-05', place: 'Rome' }

/**
 * The options come last and can replace any default, the scripted model included. In that case
 * asked stays empty.
 */
function chat(outputs: string[], options: Partial<ToolChatOptions> = {}) {
  const { model, asked } = scriptedModel(...outputs)
  const run = runToolChat({
    ...{ model, systemPrompt: 'Be kind.', tools: [rain], history: [], userMessage: 'Rain?' },
    ...options,
  })
  return run.then((result) => ({ ...result, asked }))
}

test('the model hears what its tool gave, and then answers', async () => {
  // The scripted model yields word by word. The first text counts five up to the closing tag of
  // the call (two of thinking, three of the call), and "and more" is never fetched. With the four
  // words of the answer that makes nine tokens.
  const call = callOf(mayInRome)
  const { text, calls, tokens, asked } = await chat([
    `<think>\nRome.</think>\n${call} and more`,
    'It rained 12 mm.',
  ])
  equal(text, 'It rained 12 mm.')
  deepEqual(calls, [{ name: 'getRain', args: mayInRome, result: { month: '2026-05', mm: 12 } }])
  // What stands behind the call is never written.
  equal(tokens, 9)
  // The call is closed right behind its tag, and the result follows as JSON in a turn of the user.
  const heard = `${call}<|im_end|>\n<|im_start|>user\n<tool_response>\n{"month":"2026-05","mm":12}\n</tool_response>`
  equal(asked[1].prompt.includes(heard), true)
})

test('a call is about the month that was asked for, whatever the model writes', async () => {
  for (const written of ['2026-08', undefined]) {
    // The month from the options wins over another month and also fills in a missing one, since
    // JSON drops the undefined key.
    const { calls } = await chat([callOf({ ...mayInRome, month: written }), 'Wet.'], { month: '2026-01' })
    equal(calls[0].args.month, '2026-01')
  }
})

test('a call that fails or lacks something goes back to the model', async () => {
  // An empty place counts as missing, just like the month that is not there at all. An error
  // thrown by the handler becomes a result with its message, so the model can still react to both.
  const { text, calls } = await chat([
    callOf({ place: '' }),
    callOf({ ...mayInRome, place: 'Atlantis' }),
    'Nobody knows.',
  ])
  deepEqual(
    calls.map(({ result }) => result),
    [
      { error: 'missing required argument(s): month, place. Call getRain again with them.' },
      { error: 'Atlantis is lost' },
    ],
  )
  equal(text, 'Nobody knows.')
})

test('without an answer that can be used, the person is asked to say more', async () => {
  // The number is how often the model is asked. Empty, endless or cut-off output and an unknown
  // tool end the chat at once. A sound call that is repeated for ever is stopped after four
  // rounds.
  for (const [output, rounds] of [
    ['', 1],
    ['<think>Endless', 1],
    ['<tool_call>{"name":', 1],
    [callOf({}, 'getSnow'), 1],
    [callOf(mayInRome), 4],
  ] as const) {
    const { text, asked } = await chat([output])
    equal(text, whichDataRefusalText)
    equal(asked.length, rounds, output)
  }
})

test('a long conversation loses its beginning, never the rules or the question', async () => {
  // A thousand words are a thousand tokens for the scripted model, so the history cannot fit as a
  // whole.
  const long = 'word '.repeat(1000)
  const history: ChatTurn[] = [
    { role: 'user', text: `first ${long}` },
    { role: 'assistant', text: callOf(mayInRome) },
    { role: 'tool', text: `result ${long}` },
    { role: 'assistant', text: `second ${long}` },
    { role: 'user', text: `third ${long}` },
    { role: 'assistant', text: `fourth ${long}` },
  ]
  const { asked } = await chat(['Yes.'], { history, tools: [] })
  const [{ prompt }] = asked
  // The matches come in the order of the prompt. The short call would fit by itself but goes with
  // what is older than "second", and its result goes too, so no result stands without its call.
  deepEqual(prompt.match(/Be kind|first|tool_call|result|second|third|fourth|Rain\?/g), [
    'Be kind',
    ...['second', 'third', 'fourth', 'Rain?'],
  ])

  const tooLong = await chat(['Yes.'], { history, userMessage: long.repeat(4) })
  // A question too long even without any history is refused before the model is asked.
  deepEqual([tooLong.text, tooLong.asked.length], [whichDataRefusalText, 0])
})

test('one conversation waits for another, also for one that fails', async () => {
  const { model } = scriptedModel('Slow.')
  const gate = Promise.withResolvers<void>()
  const order: string[] = []
  const slow = {
    ...model,
    // Holds the first chat until the gate opens and then fails, having yielded nothing.
    async *write() {
      await gate.promise
      order.push('slow')
      yield* []
      throw new Error('the process has gone')
    },
  }
  const first = chat([], { model: slow })
  // Started while the first one still waits, so "Fast." could come first if the two did not queue.
  const second = chat(['Fast.']).then(({ text }) => order.push(text))
  gate.resolve()
  // The failure reaches the caller of the first chat, and the second still gets its turn.
  await rejects(first, /the process has gone/)
  await second
  deepEqual(order, ['slow', 'Fast.'])
})

test('a real model is stopped behind its call, and answers from what the tool gave', async (t) => {
  const file = path.join(temporaryFolder(), 'tiny.gguf')
  // The text goes on behind the call, so the result is right only if the call is taken and the
  // rest is left.
  const answer = `${callOf(mayInRome)} Now I go on writing about something else.`
  fs.writeFileSync(file, chatModel({ answer, afterTool: 'Twelve millimetres — drops of rain.' }))
  const runtime = startEagerRuntime()
  t.after(runtime.end)
  const model = await runtime.loadWritingModel(file, 4096)
  const { text, calls } = await chat([], { model })
  equal(text, 'Twelve millimetres — drops of rain.')
  deepEqual(calls[0].args, mayInRome)
  // A signal that is aborted from the start lets no token be written.
  const { tokens } = await chat([], { model, signal: AbortSignal.abort() })
  equal(tokens, 0)
})
