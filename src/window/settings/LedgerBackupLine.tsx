/*
 * Asks the main process whether a ledger backup exists and, if so, shows a line with a button that
 * reveals it; a failed reveal puts its error below.
 */
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { mainRpc } from '../main-rpc.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useAnswer } from '../use-answer.ts'
import { useSingleFlight } from '../use-single-flight.ts'

/** Tells of the copy that was made before the last update, while there is one. */
export function LedgerBackupLine() {
  const texts = uiTexts.settings.version
  const backup = useAnswer(() => mainRpc.ledgerBackup())
  const { error, run } = useSingleFlight()
  // Covers both the time before the answer and an answer without a backup, so nothing flashes up
  // and vanishes.
  if (!backup) return null
  return (
    <div className="setting">
      <p className="muted">{texts.backupLine}</p>
      <p>
        <button type="button" className="link" onClick={() => run(() => mainRpc.revealLedgerBackup())}>
          {texts.backupReveal}
        </button>
      </p>
      <ErrorLine text={error} />
    </div>
  )
}
