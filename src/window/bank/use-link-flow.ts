import { useEffect, useState } from 'react'
import type { LinkPhaseMessage } from '../../connected/link.ts'
import { mainRpc } from '../main-rpc.ts'
import { useSingleFlight } from '../use-single-flight.ts'
import { type LinkPhase, linkFlowGuard, linkPhase } from './link-progress.ts'

export type LinkFlow = ReturnType<typeof useLinkFlow>

/** The links and sign-ins that a view starts, one at a time, each with how far it has come and a way to end it. */
export function useLinkFlow() {
  const { busy, error, run, clearError } = useSingleFlight()
  const phase = useLinkPhase(busy)
  const [isCancelled, setCancelled] = useState(false)
  const canCancel = busy && (phase?.cancellable ?? true)

  // biome-ignore lint/correctness/useExhaustiveDependencies: it cancels anew with each phase.
  useEffect(() => {
    // Before the browser opens there is nothing to end yet, so a link that was cancelled early is ended right after.
    if (isCancelled && canCancel) mainRpc.cancelConnect().catch(() => setCancelled(false))
  }, [isCancelled, canCancel, phase?.phase])

  return {
    busy,
    error,
    clearError,
    /** Null until the first word of it has come. */
    phase,
    canCancel,
    isCancelled,
    cancel: () => setCancelled(true),
    run: (action: () => Promise<unknown>) =>
      run(() => {
        setCancelled(false)
        return action()
      }),
  }
}

/** How far the link that runs has come. Links of others are not listened to. */
function useLinkPhase(isRunning: boolean): LinkPhase | null {
  const [phase, setPhase] = useState<LinkPhase | null>(null)
  useEffect(() => {
    if (!isRunning) return
    const isCurrent = linkFlowGuard()
    const unsubscribe = orvel.subscribe('orvel:link', (_event, text) => {
      const message: LinkPhaseMessage = JSON.parse(text)
      // The last phase stays until the call itself has answered.
      if (isCurrent(message)) setPhase((last) => linkPhase(message) ?? last)
    })
    return () => {
      unsubscribe()
      setPhase(null)
    }
  }, [isRunning])
  return phase
}
