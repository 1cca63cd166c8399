import type { ChatTurn } from '../turn/turn-records.ts'
import { lastState } from './continuing.ts'

const turnCount = 6

/** The turns that the next question hears: the last ones, and what the newest answer left behind, however old it is. */
export function historyWindow(history: readonly ChatTurn[]): ChatTurn[] {
  const turns = history.slice(-turnCount)
  const state = lastState(history)
  const place = turns.findLastIndex(({ role }) => role === 'assistant')
  if (!state || lastState(turns) || place < 0) return turns
  return turns.with(place, { ...turns[place], state })
}
