import { useEffect, useReducer, useState } from 'react'
import type { SyncStatus } from '../../main/bank-sync.ts'
import { useDataRevision } from '../ledger-query.ts'
import { mainRpc } from '../main-rpc.ts'
import { errorText } from '../texts/error-text.ts'
import { readCachedSyncStatus, writeCachedSyncStatus } from './sync-status.ts'

export type BankStatus = ReturnType<typeof useSyncStatus>

/**
 * The linked banks. They are read as the view appears, whenever the person comes back to the window, and after every
 * change of the ledger; until the first answer, what was read last stands in for it.
 */
export function useSyncStatus() {
  const [status, setStatus] = useState<Partial<SyncStatus> | null>(readCachedSyncStatus)
  const [error, setError] = useState<string | null>(null)
  const [isRead, setRead] = useState(false)
  const [reads, refresh] = useReducer((count: number) => count + 1, 0)
  const revision = useDataRevision()

  useEffect(() => {
    window.addEventListener('focus', refresh)
    return () => window.removeEventListener('focus', refresh)
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: it reads again for each of them.
  useEffect(() => {
    // A slow answer must not take the place of what was asked for after it.
    let isWanted = true
    mainRpc.connectedStatus().then(
      (answer) => {
        if (!isWanted) return
        writeCachedSyncStatus(answer)
        setStatus(answer)
        setError(null)
        setRead(true)
      },
      (failure) => {
        if (!isWanted) return
        setError(errorText(failure))
        setRead(true)
      },
    )
    return () => {
      isWanted = false
    }
  }, [reads, revision])

  return {
    banks: status?.items ?? [],
    stalled: status?.stalled ?? [],
    ended: status?.ended ?? [],
    unrecorded: status?.unrecorded ?? [],
    /** What the server says of its connections; nothing when it was not asked, or did not answer. */
    connections: status?.remote?.connections ?? [],
    /** Whether anything is known of the banks by now, or at least why not. */
    isKnown: status !== null || isRead,
    error,
    refresh,
  }
}
