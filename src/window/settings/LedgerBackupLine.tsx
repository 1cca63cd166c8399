import { mainRpc } from '../main-rpc.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useAnswer } from '../use-answer.ts'

/** Tells of the copy that was made before the last update, while there is one. */
export function LedgerBackupLine() {
  const texts = uiTexts.settings.version
  const backup = useAnswer(() => mainRpc.ledgerBackup())
  if (!backup) return null
  return (
    <div className="setting">
      <p className="muted">{texts.backupLine}</p>
      <p>
        <button type="button" className="link" onClick={() => mainRpc.revealLedgerBackup().catch(() => {})}>
          {texts.backupReveal}
        </button>
      </p>
    </div>
  )
}
