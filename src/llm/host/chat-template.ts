import { isFields } from '../../bridge/fields.ts'
import type { ChatTurn } from '../turn/turn-records.ts'
import type { ToolSpec } from './chat-tools.ts'

/** The text that the chat model goes on from: what it is told, the conversation, and the beginning of its turn. */
export function buildChatPrompt(
  systemPrompt: string,
  tools: readonly Omit<ToolSpec, 'handler'>[],
  turns: readonly ChatTurn[],
  /** An empty thinking block, so that the model answers at once. */
  prefillNoThink = false,
): string {
  return [
    turnText('system', systemPrompt + toolsSection(tools)),
    ...turns.map(writtenTurn),
    '<|im_start|>assistant\n',
    prefillNoThink ? '<think>\n\n</think>\n\n' : '',
  ].join('')
}

function turnText(role: string, text: string): string {
  return `<|im_start|>${role}\n${text}<|im_end|>\n`
}

function writtenTurn({ role, text }: ChatTurn): string {
  if (role === 'assistant') return turnText(role, withoutMarkers(text, /<(?!\/?tool_call>)/g))
  const said = withoutMarkers(text)
  return turnText('user', role === 'tool' ? `<tool_response>\n${said}\n</tool_response>` : said)
}

/** Whoever sends a payment chooses its text: a marker in it would end the turn and could speak as the system. */
function withoutMarkers(text: string, opening = /</g): string {
  return text.replace(opening, '< ')
}

function toolsSection(tools: readonly Omit<ToolSpec, 'handler'>[]): string {
  if (tools.length === 0) return ''
  const signatures = tools.map(({ name, description, params }) =>
    JSON.stringify({ type: 'function', function: { name, description, parameters: params } }),
  )
  return `

# Tools

You may call one or more functions to assist with the user query.

You are provided with function signatures within <tools></tools> XML tags:
<tools>
${signatures.join('\n')}
</tools>

For each function call, return a json object with function name and arguments within <tool_call></tool_call> XML tags:
<tool_call>
{"name": <function-name>, "arguments": <args-json-object>}
</tool_call>`
}

/** What the model wrote, without its thinking. */
export function stripThink(text: string): string {
  return text.replace(/<think>(?:.*?<\/think>\s*|.*$)/gs, '')
}

/** The call that a model wrote; null for an answer. Without a name it is none that can be followed. */
export function parseToolCall(output: string): { name?: string; args?: Record<string, unknown> } | null {
  const written = /<tool_call>(.*?)<\/tool_call>/s.exec(output)?.[1]
  if (written === undefined) return null
  try {
    const { name, arguments: args } = JSON.parse(written)
    return typeof name === 'string' ? { name, args: isFields(args) ? args : {} } : {}
  } catch {
    return {}
  }
}
