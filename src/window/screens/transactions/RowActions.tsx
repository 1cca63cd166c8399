import { Fragment, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { bringIntoView } from '../../controls/bring-into-view.ts'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  row: TransactionRecord
  busy: boolean
  onAct(action: () => Promise<unknown>): void
}

/** What can be done with a whole row: delete it for good, hide it or bring it back, undo its split. */
export function RowActions({ row, busy, onAct }: Props) {
  const texts = uiTexts.transactions
  const [isAsking, setAsking] = useState(false)
  const deleteButton = useRef<HTMLButtonElement>(null)
  const keep = () => {
    flushSync(() => setAsking(false))
    takeFocus(deleteButton.current)
  }
  if (isAsking) {
    return (
      // With a key of its own, or a button would keep the focus and become another under the person's hand.
      <Fragment key="question">
        <p ref={bringIntoView} role="alert" className="notice neg">
          {texts.deleteOneConfirm}
        </p>
        <button type="button" className="button quiet" ref={takeFocus} onClick={keep}>
          {texts.keep}
        </button>
        <button
          type="button"
          className="button quiet danger"
          disabled={busy}
          onClick={() => onAct(() => writeLedger('purgeTransactions', [row.id]))}
        >
          {texts.deleteYes}
        </button>
      </Fragment>
    )
  }

  const isHidden = row.is_deleted === 1
  const { parent_transaction_id: parentId } = row
  return (
    <>
      <button
        ref={deleteButton}
        type="button"
        className="button quiet danger"
        title={texts.deleteTitle}
        disabled={busy}
        onClick={() => setAsking(true)}
      >
        {texts.deleteIt}
      </button>
      <button
        type="button"
        className="button quiet"
        disabled={busy}
        onClick={() =>
          onAct(() => writeLedger(isHidden ? 'restoreTransactions' : 'deleteTransactions', [row.id]))
        }
      >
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
