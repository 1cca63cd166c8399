import type { CheckerStatus } from '../../state/llm-state.ts'
import { Checkbox } from '../controls/Checkbox.tsx'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { mainRpc } from '../main-rpc.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useSingleFlight } from '../use-single-flight.ts'
import { OldCheckerFile } from './OldCheckerFile.tsx'

/** Whether a second model reads each question too, in a build that has one. */
export function UnderstandingPane({ rewriter }: { rewriter: CheckerStatus }) {
  const texts = uiTexts.settings.followUps
  const { busy, error, run } = useSingleFlight()
  const { enabled, status, downloadedMB: done = 0, totalMB: total = 0 } = rewriter
  const { downloading, loading, ready, error: failed } = texts
  const news = {
    off: null,
    downloading: fillTemplate(downloading, { done, total }),
    loading,
    ready,
    error: failed,
  }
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
      {enabled && news[status] && <p role="status">{news[status]}</p>}
      <ErrorLine text={error} />
      <OldCheckerFile />
    </div>
  )
}
