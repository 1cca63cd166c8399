/*
 * Switches the question-reading model on or off and tells its status, with the leftover file
 * offered for removal below. The checkbox follows the shared app state and not the click, so it
 * moves only once that state changes.
 */
import { useAppState } from '../app-state.ts'
import { Checkbox } from '../controls/Checkbox.tsx'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { mainRpc } from '../main-rpc.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useSingleFlight } from '../use-single-flight.ts'
import { OldCheckerFile } from './OldCheckerFile.tsx'

/** Whether a small model helps to read questions. */
export function UnderstandingPane() {
  const texts = uiTexts.settings.followUps
  const { busy, error, run } = useSingleFlight()
  // The status doubles as the key of its text, so every value except off needs an entry of the
  // same name in the texts.
  const { enabled, status } = useAppState((state) => state.rewriter)
  return (
    <div className="setting">
      <Checkbox
        label={texts.toggle}
        checked={enabled}
        disabled={busy}
        onChange={(on) => run(() => mainRpc.setRewriter(on))}
      >
        {texts.explain}
      </Checkbox>
      {status !== 'off' && <p role="status">{texts[status]}</p>}
      <ErrorLine text={error} />
      <OldCheckerFile />
    </div>
  )
}
