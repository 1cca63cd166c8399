import { todayIso } from '../budget/money/today.ts'
import { type LlmState, llmState } from '../state/llm-state.ts'

type Watched = Pick<LlmState, 'ledgerRevision' | 'today'>

/** Keeps the two fields of the state by which the window knows that its figures are out of date. */
export function createDayTicker(read: () => Watched, write: (change: Watched) => void, today = todayIso) {
  return {
    /** Call it after a change of the ledger that the window did not ask for. */
    ledgerChanged() {
      write({ ledgerRevision: (read().ledgerRevision ?? 0) + 1 })
    },
    /** Call it whenever a new day may have begun. */
    tick() {
      const day = today()
      if (day !== read().today) write({ today: day })
    },
  }
}

/** The one that writes into the application's state. */
export const dayTicker = createDayTicker(llmState.read, llmState.change)
