import type { LedgerSummary } from '../budget/figures/ledger-summary.ts'
import { ledgerSummary } from '../budget/figures/ledger-summary.ts'

/** What the window shows of the application as it stands now. */
export type AppState = { appVersion: string; ledger: LedgerSummary }

/** The methods that the window calls by name. */
export function windowApi(appVersion: string) {
  return {
    getState: (): AppState => ({ appVersion, ledger: ledgerSummary() }),
  }
}

export type WindowApi = ReturnType<typeof windowApi>
