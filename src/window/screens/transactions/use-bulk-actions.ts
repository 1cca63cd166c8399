import { useState } from 'react'
import { writeLedger } from '../../ledger-query.ts'
import { singleFlight } from '../../single-flight.ts'
import { errorText } from '../../texts/error-text.ts'

type Options = {
  /** Told why an action failed, and null when one begins. */
  onError(text: string | null): void
  /** Called when an action over the ticked rows has succeeded. */
  onDone(): void
}

/** What is done with several rows at once, one action at a time, and what can be said of the last ones. */
export function useBulkActions({ onError, onDone }: Options) {
  const [busy, setBusy] = useState(false)
  const [{ run }] = useState(() =>
    singleFlight({ onBusy: setBusy, onError: (failure) => onError(errorText(failure)) }),
  )
  /** The rows hidden last, for "Undo". */
  const [hidden, setHidden] = useState<readonly number[] | null>(null)
  /** How many rows were deleted last. */
  const [deleted, setDeleted] = useState<number | null>(null)

  const act = (write: () => Promise<unknown>, note?: () => void) =>
    run(async () => {
      onError(null)
      await write()
      onDone()
      note?.()
    })

  return {
    busy,
    hidden,
    deleted,
    dismissHidden: () => setHidden(null),
    dismissDeleted: () => setDeleted(null),
    hide: (ids: readonly number[]) =>
      act(
        () => writeLedger('deleteTransactions', ids),
        () => setHidden(ids),
      ),
    restore: (ids: readonly number[]) =>
      act(
        () => writeLedger('restoreTransactions', ids),
        () => setHidden(null),
      ),
    purge: (ids: readonly number[]) =>
      act(
        () => writeLedger('purgeTransactions', ids),
        () => {
          setHidden(null)
          setDeleted(ids.length)
        },
      ),
    /** The merchants' next rows follow. */
    move: (ids: readonly number[], categoryId: number) =>
      act(() =>
        writeLedger(
          'categorizeMany',
          ids.map((id) => ({ id, categoryId })),
          true,
        ),
      ),
    /** Without ids: every flagged row of the ledger, whatever the list shows. */
    clearFlags: () => act(() => writeLedger('markReviewed')),
  }
}
