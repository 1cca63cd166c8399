import { chipLine } from '../../budget/query/reading-chips.ts'
import type { ChatSessionState } from '../../state/llm-state.ts'
import type { ChatTurn } from '../turn/turn-records.ts'

/** What the next question goes on from: the worksheet of the last answer. An earlier one never stands in for it. */
export function continuing(history: readonly ChatTurn[]): ChatSessionState['continuing'] {
  const state = lastState(history)
  return state?.query ? chipLine(state.query) : null
}

/** What the newest answer that left anything behind left behind. */
export function lastState(history: readonly ChatTurn[]): ChatTurn['state'] {
  return history.findLast(({ role, state }) => role === 'assistant' && state)?.state
}

/** What was said last: by the person, or as an answer. */
export function lastText(history: readonly ChatTurn[], role: ChatTurn['role']): string | undefined {
  return history.findLast((turn) => turn.role === role)?.text
}
