import type { ReactNode } from 'react'
import { countText } from '../../texts/count-text.ts'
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

/** What came of the last actions. Each line stays until it is dismissed. */
export function ListNotes({ bulk, error, onDismissError }: Props) {
  const { busy, deleted, hidden } = bulk
  const texts = uiTexts.transactions
  return (
    <>
      {deleted !== null && (
        <Note onDismiss={bulk.dismissDeleted}>{countText(texts.deletedNote, deleted)}</Note>
      )}
      {hidden && (
        <Note onDismiss={bulk.dismissHidden}>
          {fillTemplate(texts.undoHidden, { n: formatNumber(hidden.length) })}
          <button type="button" className="link" disabled={busy} onClick={() => bulk.restore(hidden)}>
            {texts.undo}
          </button>
        </Note>
      )}
      {error !== null && (
        <Note isError onDismiss={onDismissError}>
          {error}
        </Note>
      )}
    </>
  )
}

function Note(props: { isError?: boolean; onDismiss(): void; children: ReactNode }) {
  const { isError, onDismiss, children } = props
  return (
    <div role={isError ? 'alert' : 'status'} className={isError ? 'notice neg' : 'notice'}>
      {children}
      <button type="button" className="link" onClick={onDismiss}>
        {uiTexts.transactions.dismiss}
      </button>
    </div>
  )
}
