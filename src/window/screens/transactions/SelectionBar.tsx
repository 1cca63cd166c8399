import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { formatNumber } from '../../texts/money.ts'
import { fillTemplate, pluralize } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  /** The ticked rows, at least one. */
  rows: readonly TransactionRecord[]
  /** Another one whenever a row was ticked or unticked. */
  selection: ReadonlySet<number>
  categories: readonly CategoryRecord[]
  /** Whether the rows are hidden ones. */
  areHidden: boolean
  busy: boolean
  onEdit(row: TransactionRecord): void
  onSplit(row: TransactionRecord): void
  onMove(categoryId: number): void
  onHide(): void
  onRestore(): void
  onPurge(): void
  onClear(): void
}

/** What can be done with the ticked rows together. */
export function SelectionBar(props: Props) {
  const { rows, selection, categories, areHidden, busy } = props
  const texts = uiTexts.transactions
  // Any other selection withdraws the question.
  const [askedFor, setAskedFor] = useState<ReadonlySet<number> | null>(null)
  const deleteButton = useRef<HTMLButtonElement>(null)
  const withdraw = () => {
    flushSync(() => setAskedFor(null))
    takeFocus(deleteButton.current)
  }
  if (askedFor === selection) {
    return (
      // With a key of its own, or a button would keep the focus and become another under the person's hand.
      <div key="question" className="selection">
        <p role="alert">{pluralize(texts.deleteConfirm, rows.length, { n: formatNumber(rows.length) })}</p>
        <button type="button" className="button quiet" ref={takeFocus} onClick={withdraw}>
          {texts.cancel}
        </button>
        <button type="button" className="button quiet danger" disabled={busy} onClick={props.onPurge}>
          {texts.deleteYes}
        </button>
      </div>
    )
  }

  const only = rows.length === 1 ? rows[0] : null
  const isWhole = only?.is_split_parent === 0 && only.parent_transaction_id === null
  return (
    <div className="selection">
      <b>{fillTemplate(texts.selectedCount, { n: formatNumber(rows.length) })}</b>
      {only && (
        <button type="button" className="button quiet" onClick={() => props.onEdit(only)}>
          {texts.edit}
        </button>
      )}
      {only && isWhole && (
        <button type="button" className="button quiet" onClick={() => props.onSplit(only)}>
          {texts.splitAction}
        </button>
      )}
      <CategoryPicker
        size="sm"
        categories={categories}
        leavesOnly
        allowNone={false}
        value={null}
        placeholder={texts.moveTo}
        onChange={(categoryId) => categoryId !== null && props.onMove(categoryId)}
      />
      <button
        type="button"
        className="button quiet"
        title={areHidden ? undefined : texts.hideTitle}
        disabled={busy}
        onClick={areHidden ? props.onRestore : props.onHide}
      >
        {areHidden ? texts.restore : texts.hide}
      </button>
      <button
        ref={deleteButton}
        type="button"
        className="button quiet danger"
        title={texts.deleteTitle}
        disabled={busy}
        onClick={() => setAskedFor(selection)}
      >
        {texts.delete}
      </button>
      <button type="button" className="button quiet" onClick={props.onClear}>
        {texts.clearSelection}
      </button>
    </div>
  )
}
