/*
 * Stacks up to three dismissible notices above each other: the outcome of a bulk action, the offer
 * to undo a hiding, and an error.
 */
import { Notice } from '../../controls/Notice.tsx'
import { formatNumber } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { useBulkActions } from './use-bulk-actions.ts'

type Props = {
  bulk: ReturnType<typeof useBulkActions>
  /** Why the last action failed. */
  error: string | null
  onDismissError(): void
}

/** What came of the last actions. */
export function ListNotes({ bulk, error, onDismissError }: Props) {
  // The hidden list gives both the number in the notice and the rows for restore, so undo brings
  // back the very rows that were counted. Null shows no offer, and busy blocks a second click
  // while an action runs.
  const { busy, outcome, hidden } = bulk
  const texts = uiTexts.transactions
  return (
    <>
      {outcome !== null && <Notice onDismiss={bulk.dismissOutcome}>{outcome}</Notice>}
      {hidden && (
        <Notice onDismiss={bulk.dismissHidden}>
          {fillTemplate(texts.undoHidden, { n: formatNumber(hidden.length) })}
          <button type="button" className="link" disabled={busy} onClick={() => bulk.restore(hidden)}>
            {texts.undo}
          </button>
        </Notice>
      )}
      {error !== null && (
        <Notice isError onDismiss={onDismissError}>
          {error}
        </Notice>
      )}
    </>
  )
}
