import { decisionAddendum } from '../../host/advice.ts'
import { chatTools } from '../../host/chat-tools.ts'
import { chatSystemPrompt } from '../../host/system-prompt.ts'
import { isOwnModel, runToolChat, type ToolCall, type ToolChatResult } from '../../host/tool-chat.ts'
import { routeTools } from '../../host/tool-router.ts'
import { isDecisionQuestion } from '../../reader/decision-questions.ts'
import { timeIn } from '../../worksheet/named-time.ts'
import { noFigure } from '../../worksheet/run-worksheet.ts'
import { plainNumber } from '../../written/problem-text.ts'
import { tellToolResult } from '../../written/tool-results.ts'
import { ownWords } from '../steps/own-words.ts'
import { opening } from '../steps/whole-question.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer, ModelWork } from '../turn-records.ts'

/** What no rule could read: the chat model chooses a look-up, and what it gave is told in our own words. */
export const model: Stage = {
  name: 'model',
  // It takes seconds, so the reader model comes first, and nothing that it puts into other words comes here. A short message
  // behind a figure is about that one, which no tool knows.
  when: ({ context: { model, readMessage }, said, last }) =>
    model !== undefined && readMessage === undefined && (!last?.query || opening.test(said)),
  steps: [byModel],
}

const monthsTold = 6

async function byModel(turn: Turn): Promise<Answer | null> {
  const { typed, plan, history, context } = turn
  const writer = context.model!
  const month = monthAsked(turn)
  const needed = await routeTools(typed)
  // No look-up of a month tells of a year.
  const tools = chatTools.filter(
    ({ name, params }) => (needed?.includes(name) ?? true) && (month !== null || !params.properties.month),
  )
  // Only a model that was made for this application may speak for itself.
  const speaks = isOwnModel(writer)
  if (!speaks && tools.length === 0) return null
  const months = plan.months.slice(0, monthsTold)
  const rules = chatSystemPrompt(context.todayIso, months, context.ledgerFacts())
  try {
    const run = await runToolChat({
      model: writer,
      systemPrompt: isDecisionQuestion(typed) ? `${rules}\n\n${decisionAddendum}` : rules,
      tools,
      history,
      userMessage: typed,
      ...(month !== null && { month }),
      callsOnly: !speaks,
      signal: context.signal,
    })
    const told = speaks ? ownWords(turn, run) : lookedUp(run, typed)
    return told && { state: noFigure, ...told, path: 'model', took: workOf(run) }
  } catch (error) {
    console.error('the chat model did not answer', error)
    return null
  }
}

/** The month of the question, else of the newest one before it that names a time; null where that is no month. */
function monthAsked({ typed, history, plan }: Turn): string | null {
  const before = history.flatMap(({ role, text }) => (role === 'user' ? [text] : []))
  const times = [typed, ...before.toReversed()].map((question) => timeIn(question, plan))
  const { period } = times.find(({ explicit }) => explicit) ?? {}
  if (!period) return plan.screenMonth
  return period.kind === 'month' ? period.month : null
}

type Told = Pick<Answer, 'text' | 'tables' | 'written' | 'state'>

/** What the last look-up gave, or the sum that the model had worked out. A small model's own words may be wrong. */
function lookedUp({ calls }: ToolChatResult, question: string): Told | null {
  const done = calls.filter(({ result }) => !('error' in result))
  const lookUp = done.findLast(({ name }) => name !== 'calculate')
  if (!lookUp) return workedOut(done, question)
  const told = tellToolResult(lookUp.name, lookUp.result, question)
  if (!told) return null
  const text = `I am not certain what you are asking, and this is the nearest that I could look up: ${told.text}`
  return { text, written: text, tables: told.table, state: { noReferent: true, facts: true } }
}

/** The sum itself, where each of its numbers was given: else the model has made one up. */
function workedOut(calls: readonly ToolCall[], question: string): Told | null {
  const given = new Set(numbersIn(question))
  for (const { result } of calls) {
    const { expression, result: value } = result as { expression: string; result: number }
    const isGiven = numbersIn(expression).every(
      (each) => given.has(each) || (each <= 100 && Number.isInteger(each)),
    )
    if (!isGiven) return null
    given.add(value)
  }
  const last = calls.at(-1)?.result as { expression: string; result: number } | undefined
  if (!last) return null
  const text = `${last.expression} = ${plainNumber(last.result, 4)}`
  return { text, written: text, state: { working: text, workedFrom: question } }
}

function numbersIn(text: string): number[] {
  return (text.replace(/(?<=\d),(?=\d{3})/g, '').match(/\d+(?:\.\d+)?/g) ?? []).map(Number)
}

function workOf({ ttftMs, tokens, decodeTps, calls }: ToolChatResult): ModelWork {
  return { ttftMs, tokens, decodeTps, toolCalls: calls.map(({ name, args }) => ({ name, args })) }
}
