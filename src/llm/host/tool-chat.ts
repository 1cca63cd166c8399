import { chatContextSize } from '../../bridge/build-settings.ts'
import { errorMessage } from '../../bridge/error-message.ts'
import type { WritingModel } from '../../platform/model-runtime.ts'
import type { ChatTurn } from '../turn/turn-records.ts'
import { buildChatPrompt, parseToolCall, stripThink } from './chat-template.ts'
import type { ToolArguments, ToolSpec } from './chat-tools.ts'
import { whichDataRefusalText } from './refusal-texts.ts'

export type ToolChatOptions = {
  model: WritingModel
  systemPrompt: string
  /** What the model may call; none for an answer from its prompt alone. */
  tools: readonly ToolSpec[]
  /** What was said before, the oldest first. */
  history: readonly ChatTurn[]
  userMessage: string
  /** The month that each call is about. Models like to take the months of their examples. */
  month?: string
  /** How much the model may write in one round. */
  maxTokens?: number
  /** Only what the tools give is wanted: whatever the model says besides is not waited for. */
  callsOnly?: boolean
  signal?: AbortSignal
}

/** A call as it was carried out. */
export type ToolCall = {
  name: string
  args: ToolArguments
  /** What the tool gave, or `{ error }`. */
  result: object
}

export type ToolChatResult = {
  /** Never empty. */
  text: string
  calls: ToolCall[]
  /** The milliseconds up to the first token; 0 without one. */
  ttftMs: number
  tokens: number
  /** Tokens a second. */
  decodeTps: number
}

const chatMaxTokens = 600
const mostCalls = 4

let lastChat: Promise<unknown> = Promise.resolve()

/** Has the model answer; before that it may call tools. It holds one conversation at a time, so others wait. */
export function runToolChat(options: ToolChatOptions): Promise<ToolChatResult> {
  const chat = lastChat.then(() => answer(options))
  lastChat = chat.catch(() => {})
  return chat
}

async function answer(options: ToolChatOptions): Promise<ToolChatResult> {
  const pace = startPace()
  const calls: ToolCall[] = []
  const newTurns: ChatTurn[] = []
  let text = ''
  while (text === '' && calls.length < mostCalls) {
    const prompt = await fittingPrompt(options, newTurns)
    const output = prompt === null ? '' : await writeRound(options, prompt, pace.count)
    const call = parseToolCall(output)
    const tool = call && options.tools.find(({ name }) => name === call.name)
    if (tool) {
      const done = carryOut(tool, call.args!, options)
      calls.push(done)
      newTurns.push({ role: 'assistant', text: output }, { role: 'tool', text: JSON.stringify(done.result) })
    } else {
      // After a call of no tool another try would bring the same: the model always takes the likeliest word.
      text = (call ? '' : output.replace(/<tool_call>.*/s, '').trim()) || whichDataRefusalText
    }
  }
  return { text: text || whichDataRefusalText, calls, ...pace.end() }
}

/** The prompt of a round, without what was said first where that would take the room of the answer. */
async function fittingPrompt(
  { model, systemPrompt, tools, history, userMessage, maxTokens = chatMaxTokens }: ToolChatOptions,
  newTurns: readonly ChatTurn[],
): Promise<string | null> {
  // Another one would think for a minute.
  const skipsThinking = !isOwnModel(model)
  const question: ChatTurn = { role: 'user', text: userMessage }
  for (let earlier = history; ; earlier = withoutOldest(earlier)) {
    const prompt = buildChatPrompt(systemPrompt, tools, [...earlier, question, ...newTurns], skipsThinking)
    if ((await model.countTokens(prompt)) + maxTokens <= chatContextSize) return prompt
    if (earlier.length === 0) return null
  }
}

/** Whether a model was made for this application. */
export function isOwnModel({ name }: WritingModel): boolean {
  return /orvel/i.test(name)
}

/** A call goes with its result. */
function withoutOldest(turns: readonly ChatTurn[]): readonly ChatTurn[] {
  const next = turns.findIndex(({ role }, place) => place > 0 && role !== 'tool')
  return next < 0 ? [] : turns.slice(next)
}

/** What the model writes, without its thinking, up to the end of the first call. */
async function writeRound(
  { model, maxTokens = chatMaxTokens, callsOnly, signal }: ToolChatOptions,
  prompt: string,
  count: () => void,
): Promise<string> {
  let output = ''
  for await (const piece of model.write(prompt, { maxTokens, signal })) {
    count()
    output += piece
    const said = stripThink(output).trimStart()
    if (parseToolCall(said) || (callsOnly && !mayBeCall(said))) break
  }
  return stripThink(output).trim()
}

function mayBeCall(said: string): boolean {
  return said.startsWith(callStart) || callStart.startsWith(said)
}

const callStart = '<tool_call>'

function carryOut(
  { name, params, handler }: ToolSpec,
  written: ToolArguments,
  { month }: ToolChatOptions,
): ToolCall {
  const args = { ...written }
  if (month !== undefined && params.properties.month) args.month = month
  const missing = (params.required ?? []).filter((each) => (args[each] ?? '') === '')
  const result =
    missing.length > 0
      ? { error: `missing required argument(s): ${missing.join(', ')}. Call ${name} again with them.` }
      : resultOf(() => handler(args))
  return { name, args, result }
}

function resultOf(run: () => object): object {
  try {
    return run()
  } catch (error) {
    return { error: errorMessage(error) }
  }
}

function startPace() {
  const start = performance.now()
  let [first, tokens] = [0, 0]
  return {
    count() {
      first ||= performance.now()
      tokens++
    },
    end() {
      const seconds = (performance.now() - first) / 1000
      return {
        ttftMs: first && Math.round(first - start),
        tokens,
        decodeTps: tokens > 1 ? Math.round((tokens / seconds) * 10) / 10 : 0,
      }
    },
  }
}
