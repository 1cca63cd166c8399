import { Fragment, useState } from 'react'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { takeFocus } from '../../controls/take-focus.ts'
import { writeLedger } from '../../ledger-query.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { firstPress } from '../rules/first-press.ts'

type Props = {
  row: TransactionRecord
  busy: boolean
  onAct(action: () => Promise<unknown>): void
}

/** What can be done with a whole row: delete it for good, hide it or bring it back, undo its split. */
export function RowActions({ row, busy, onAct }: Props) {
  const texts = uiTexts.transactions
  const [isAsking, setAsking] = useState(false)
  if (isAsking) {
    return (
      // With a key of its own, or a button would keep the focus and become another under the person's hand.
      <Fragment key="question">
        <p role="alert" className="notice neg">
          {texts.deleteOneConfirm}
        </p>
        <button
          type="button"
          className="button quiet"
          ref={takeFocus}
          onClick={firstPress(() => setAsking(false))}
        >
          {texts.keep}
        </button>
        <button
          type="button"
          className="button quiet danger"
          disabled={busy}
          onClick={firstPress(() => onAct(() => writeLedger('purgeTransactions', [row.id])))}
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
