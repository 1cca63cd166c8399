/*
 * Offers the actions on a whole row inside a form's foot: delete, hide or restore, and undo a
 * split. Each one is handed to onAct as an async function, so the parent decides how it is run and
 * what follows. While the deletion is being confirmed, the question and its answers replace the
 * other buttons.
 */
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { bringIntoView } from '../../controls/bring-into-view.ts'
import { writeLedger } from '../../ledger-query.ts'
import { joinSentences } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { useBulkActions } from './use-bulk-actions.ts'
import { useDeletion } from './use-deletion.tsx'

/** Say in the list what was done with a row. */
export type RowNotes = Pick<ReturnType<typeof useBulkActions>, 'noteHidden' | 'noteDeleted'>

type Props = {
  row: TransactionRecord
  notes: RowNotes
  busy: boolean
  /**
   * Must be given the action itself and not its promise, so that nothing is written before the
   * parent starts it.
   */
  onAct(action: () => Promise<unknown>): void
}

/** What can be done with a whole row: delete it for good, hide it or bring it back, undo its split. */
export function RowActions({ row, notes, busy, onAct }: Props) {
  const texts = uiTexts.transactions
  const deletion = useDeletion({
    subject: row.id,
    ask: texts.deleteIt,
    keep: texts.keep,
    busy,
    onDelete: () =>
      onAct(async () => {
        // Awaited before the note, so a failed write is not announced as a deletion.
        await writeLedger('purgeTransactions', [row.id])
        notes.noteDeleted(1)
      }),
  })
  if (deletion.isAsking) {
    return (
      <>
        <p ref={bringIntoView} role="alert" className="notice neg">
          {joinSentences(
            texts.deleteOneConfirm,
            row.parent_transaction_id !== null && texts.deleteWholeSplit,
          )}
        </p>
        {deletion.answers}
      </>
    )
  }

  // A hidden row is still stored, with is_deleted at 1. The ledger call deleteTransactions only
  // hides; purgeTransactions is the one that removes for good.
  const isHidden = row.is_deleted === 1
  async function hideOrRestore() {
    await writeLedger(isHidden ? 'restoreTransactions' : 'deleteTransactions', [row.id])
    // After hiding, the note gets the id of the row; after a restore it gets null, as no row was
    // hidden.
    notes.noteHidden(isHidden ? null : [row.id])
  }
  // Set on a part of a split. Undoing the split is asked of the parent, so it concerns the whole
  // split and not just this part.
  const { parent_transaction_id: parentId } = row
  return (
    <>
      {deletion.button}
      <button type="button" className="button quiet" disabled={busy} onClick={() => onAct(hideOrRestore)}>
        {isHidden ? texts.restore : texts.hideIt}
      </button>
      {parentId !== null && (
        <button
          type="button"
          className="button quiet"
          disabled={busy}
          onClick={() => onAct(() => writeLedger('unsplitTransaction', parentId))}
        >
          {texts.unsplit}
        </button>
      )}
    </>
  )
}
