/*
 * Offers to remove a leftover file in two steps: the first click only swaps the line and buttons
 * for a question, and the confirming click calls the main process. The outcome decides what
 * follows: success hides the whole block, failure brings back the first button with an error.
 */
import { useState } from 'react'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { mainRpc } from '../main-rpc.ts'
import { gigabytes } from '../texts/gigabytes.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useAnswer } from '../use-answer.ts'
import { useSingleFlight } from '../use-single-flight.ts'

/** The large file that an earlier version left, while it is there. */
export function OldCheckerFile() {
  const texts = uiTexts.settings.followUps
  const file = useAnswer(() => mainRpc.oldChecker())
  const { busy, run } = useSingleFlight()
  const [isAsking, setAsking] = useState(false)
  const [outcome, setOutcome] = useState<'removed' | 'failed' | null>(null)
  // A removal is remembered in outcome because remove does not touch the earlier answer in file.
  // The check has to stay below the hooks, which must run on every render.
  if (!file || outcome === 'removed') return null

  async function remove() {
    // The question closes before the call, so a failure leads back to the first step.
    setAsking(false)
    // A rejected call counts as false, so both kinds of failure show the same text.
    setOutcome((await mainRpc.removeOldChecker().catch(() => false)) ? 'removed' : 'failed')
  }

  const gb = gigabytes(file.bytes)
  return (
    <>
      <p>{fillTemplate(isAsking ? texts.oldConfirm : texts.oldLine, { gb })}</p>
      <p className="links">
        {isAsking ? (
          <>
            <button type="button" className="link" disabled={busy} onClick={() => run(remove)}>
              {texts.oldConfirmYes}
            </button>
            <button type="button" className="link" onClick={() => setAsking(false)}>
              {texts.oldConfirmNo}
            </button>
          </>
        ) : (
          <button type="button" className="link" disabled={busy} onClick={() => setAsking(true)}>
            {texts.oldRemove}
          </button>
        )}
      </p>
      <ErrorLine text={outcome === 'failed' ? texts.oldRemoveFailed : null} />
    </>
  )
}
