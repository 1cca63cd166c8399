import { useEffect, useState } from 'react'
import { mainRpc } from '../main-rpc.ts'
import { uiTexts } from '../texts/ui-language.ts'

/** Tells of the copy that was made before the last update, while there is one. */
export function LedgerBackupLine() {
  const texts = uiTexts.settings.version
  const [hasBackup, setBackup] = useState(false)
  useEffect(() => {
    let isGone = false
    mainRpc.ledgerBackup().then(
      (backup) => isGone || setBackup(backup !== null),
      () => {},
    )
    return () => {
      isGone = true
    }
  }, [])

  if (!hasBackup) return null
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
