import { ledgerSummary } from '../budget/figures/ledger-summary.ts'
import { scheduleNarrator } from '../llm/host/narrator.ts'
import { llmState } from '../state/llm-state.ts'
import { isConnectedMode } from '../state/mode-file.ts'
import { dayTicker } from './day-ticker.ts'
import { readAheadWhenQuiet } from './read-ahead.ts'

/** Shows the window what the ledger holds now. When it cannot be read, what was shown before stays. */
export function refreshLedgerSummary(): void {
  readAheadWhenQuiet()
  scheduleNarrator()
  try {
    llmState.change({ ledger: ledgerSummary(), connected: isConnectedMode() })
  } catch (error) {
    console.error('ledger summary failed', error)
  }
}

/** Call it after a change of the ledger that the window did not ask for: every open screen then reads anew. */
export function ledgerChangedOutside(): void {
  refreshLedgerSummary()
  dayTicker.ledgerChanged()
}
