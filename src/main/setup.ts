import { openLedger } from '../budget/ledger/ledger-file.ts'
import { followTimeZone } from '../budget/money/today.ts'
import { listItems } from '../connected/connections.ts'
import type { Desktop, DesktopWindow } from '../platform/desktop.ts'
import { setDataFolder } from '../state/data-folder.ts'
import { interfaceLanguage } from '../state/language.ts'
import { llmState } from '../state/llm-state.ts'
import { isConnectedMode, syncConnectedMode } from '../state/mode-file.ts'
import { isReaderEnabled } from '../state/reader-switch.ts'
import { dayTicker } from './day-ticker.ts'
import { warnOfFailedUpdate } from './failed-update-warning.ts'
import { refreshLedgerSummary } from './ledger-line.ts'
import { warnIfReadOnly } from './read-only-warning.ts'
import { runStartupMaintenance } from './start-up-repairs.ts'
import { setUpdateRecord, startUpdateChecks } from './update-checks.ts'

const dayTickMs = 60_000

type SetupParts = {
  dataFolder: string
  appVersion: string
  /** Gives the window the state as it is now. */
  pushState: () => void
  startBankChecks: () => void
  restoreChat: () => void
}

/** What happens once in the life of the process, before its first window shows a page. */
export function setUpOnce(
  window: Pick<DesktopWindow, 'on'>,
  desktop: Pick<Desktop, 'showMessage' | 'onPower' | 'isPackaged' | 'loadUpdater'>,
  { dataFolder, appVersion, pushState, startBankChecks, restoreChat }: SetupParts,
): void {
  // First, so that whatever goes wrong after it is told in the person's language.
  setDataFolder(dataFolder)
  openLedger(dataFolder, { appVersion })
  runStartupMaintenance()
  matchModeToBanks()
  warnIfReadOnly(window, desktop)
  refreshLedgerSummary()
  restoreChat()
  startBankChecks()
  watchDay(desktop)
  llmState.change({
    uiLanguage: interfaceLanguage(),
    rewriter: { enabled: isReaderEnabled(), status: 'off' },
  })
  setUpdateRecord({})
  warnOfFailedUpdate(window, desktop, startUpdateChecks(desktop))
  llmState.onChange(pushState)
}

/** The ledger knows which banks are linked; the mode's own file can be lost, or come from elsewhere. */
function matchModeToBanks() {
  try {
    if (!syncConnectedMode(listItems().length > 0)) return
    console.log(`[mode] set to ${isConnectedMode() ? 'connected' : 'local'} from the ledger's banks`)
  } catch (error) {
    console.error("matching the mode to the ledger's banks failed", error)
  }
}

/** A new day can begin while the application is open, while the machine sleeps, and where it was taken. */
function watchDay({ onPower }: Pick<Desktop, 'onPower'>) {
  const look = () => {
    followTimeZone()
    dayTicker.tick()
  }
  look()
  // The window keeps the application running, not its timers.
  setInterval(look, dayTickMs).unref()
  onPower(look)
}
