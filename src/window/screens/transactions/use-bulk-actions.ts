import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import { writeLedger } from '../../ledger-query.ts'
import { singleFlight } from '../../single-flight.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { countText } from '../../texts/count-text.ts'
import { errorText } from '../../texts/error-text.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Options = {
  categories: readonly CategoryRecord[]
  /** Told why an action failed, and null when one begins. */
  onError(text: string | null): void
  /** Called when an action over the ticked rows has succeeded. */
  onDone(): void
}

/** What is done with several rows at once, one action at a time, and what can be said of the last ones. */
export function useBulkActions({ categories, onError, onDone }: Options) {
  const [busy, setBusy] = useState(false)
  const [{ run }] = useState(() =>
    singleFlight({ onBusy: setBusy, onError: (failure) => onError(errorText(failure)) }),
  )
  /** The rows hidden last, for "Undo". */
  const [hidden, noteHidden] = useState<readonly number[] | null>(null)
  /** What else was done last, in words: the rows have left the list, or are too many to look at. */
  const [outcome, setOutcome] = useState<string | null>(null)

  const act = (write: () => Promise<unknown>, note: () => void) =>
    run(async () => {
      onError(null)
      await write()
      onDone()
      note()
    })
  function noteDeleted(count: number): void {
    noteHidden(null)
    setOutcome(countText(uiTexts.transactions.deletedNote, count))
  }

  return {
    busy,
    hidden,
    outcome,
    dismissHidden: () => noteHidden(null),
    dismissOutcome: () => setOutcome(null),
    /** For rows that were hidden or deleted in another way. */
    noteHidden,
    noteDeleted,
    hide: (ids: readonly number[]) =>
      act(
        () => writeLedger('deleteTransactions', ids),
        () => noteHidden(ids),
      ),
    restore: (ids: readonly number[]) =>
      act(
        () => writeLedger('restoreTransactions', ids),
        () => noteHidden(null),
      ),
    purge: (ids: readonly number[]) =>
      act(
        () => writeLedger('purgeTransactions', ids),
        () => noteDeleted(ids.length),
      ),
    /** The merchants' next rows follow. */
    move: (ids: readonly number[], categoryId: number) =>
      act(
        () =>
          writeLedger(
            'categorizeMany',
            ids.map((id) => ({ id, categoryId })),
            true,
          ),
        () => {
          const name = categories.find(({ id }) => id === categoryId)?.name ?? ''
          setOutcome(countText(uiTexts.transactions.movedNote, ids.length, { category: categoryLabel(name) }))
        },
      ),
    /** Without ids: every flagged row of the ledger, whatever the list shows. */
    clearFlags: () =>
      act(
        () => writeLedger('markReviewed'),
        () => setOutcome(uiTexts.transactions.flagsCleared),
      ),
  }
}
