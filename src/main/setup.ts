import { ledgerOpenState, openLedger } from '../budget/ledger/ledger-file.ts'
import { ensureLedgerRegion } from '../budget/ledger/ledger-region.ts'
import type { Desktop, DesktopWindow } from '../platform/desktop.ts'
import { setLanguageFolder } from '../state/language.ts'
import { warnIfReadOnly } from './read-only-warning.ts'

/** What happens once in the life of the process, before its first window shows a page. */
export function setUpOnce(
  window: Pick<DesktopWindow, 'on'>,
  desktop: Pick<Desktop, 'showMessage'>,
  { dataFolder, appVersion }: { dataFolder: string; appVersion: string },
): void {
  // First, so that whatever goes wrong after it is told in the person's language.
  setLanguageFolder(dataFolder)
  openLedger(dataFolder, { appVersion })
  runStartupMaintenance()
  warnIfReadOnly(window, desktop)
}

function runStartupMaintenance(): void {
  try {
    ensureLedgerRegion()
  } catch (error) {
    // A region guessed for a read-only ledger holds for this launch, though it cannot be stored.
    if (!ledgerOpenState()?.readOnly) throw error
  }
}
