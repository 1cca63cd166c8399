import { ErrorLine } from './controls/ErrorLine.tsx'
import { Sheet } from './controls/Sheet.tsx'
import { writeLedger } from './ledger-query.ts'
import { fillTemplate } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'
import { useSingleFlight } from './use-single-flight.ts'

/**
 * Asks before the whole ledger is deleted; stays open, and says why, when that fails. Closed while it runs, it is still
 * at it when it opens again, so it is drawn at all times.
 */
export function StartFreshSheet(props: {
  isOpen: boolean
  onClose(): void
  onDone(): void
  /** Is to open it: what went wrong must be seen, also by a person who has closed it meanwhile. */
  onFailed(): void
}) {
  const texts = uiTexts.common.app
  const { busy, error, run, clearError } = useSingleFlight()

  async function deleteEverything() {
    if (await run(() => writeLedger('resetLedger'))) props.onDone()
    else props.onFailed()
  }

  function close() {
    clearError()
    props.onClose()
  }

  if (!props.isOpen) return null
  return (
    <Sheet title={texts.resetTitle} onClose={close}>
      <p>{texts.resetBody}</p>
      <ErrorLine text={error && fillTemplate(texts.resetFailed, { error })} />
      <div className="actions">
        <button type="button" className="button" disabled={busy} onClick={close}>
          {texts.cancel}
        </button>
        <button type="button" className="button danger" disabled={busy} onClick={deleteEverything}>
          {busy ? texts.deleting : texts.deleteEverything}
        </button>
      </div>
    </Sheet>
  )
}
