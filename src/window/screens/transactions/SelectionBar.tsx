/*
 * Shows the actions for the ticked rows and leaves carrying them out to the callbacks. What is
 * offered depends on the rows: editing needs a single one, splitting a single one outside any
 * split, and the hide button turns into restore among hidden rows. Deleting goes through
 * useDeletion, whose question takes over the whole bar until it is answered.
 */
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { countText } from '../../texts/count-text.ts'
import { formatNumber } from '../../texts/money.ts'
import { fillTemplate, joinSentences } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useDeletion } from './use-deletion.tsx'

type Props = {
  /** The ticked rows, at least one. */
  rows: readonly TransactionRecord[]
  /** Another one whenever a row was ticked or unticked. */
  selection: ReadonlySet<number>
  categories: readonly CategoryRecord[]
  /** Whether the rows are hidden ones. */
  areHidden: boolean
  /**
   * Blocks hiding and restoring while an action runs, and is passed on to the deletion.
   */
  busy: boolean
  onEdit(row: TransactionRecord): void
  onSplit(row: TransactionRecord): void
  /**
   * Called as soon as a category is picked. The picker's value is fixed at null, so it works as a
   * menu that shows its placeholder again after each move, and null itself is never passed on.
   */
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
  // The subject is the set and not the rows, since a new set marks each change of the ticks. The
  // answer that confirms leads to onPurge, which takes no arguments: the parent knows the ticked
  // rows.
  const deletion = useDeletion({
    subject: selection,
    ask: texts.delete,
    keep: texts.cancel,
    busy,
    onDelete: props.onPurge,
  })
  if (deletion.isAsking) {
    return (
      <div className="selection">
        <p role="alert">
          {joinSentences(
            countText(texts.deleteConfirm, rows.length),
            rows.some((row) => row.parent_transaction_id !== null) && texts.deleteWholeSplit,
          )}
        </p>
        {deletion.answers}
      </div>
    )
  }

  // Null as soon as two rows are ticked, which removes the edit and split buttons.
  const only = rows.length === 1 ? rows[0] : null
  // True for a row that is neither split already nor a part of a split. A part with parent 12 can
  // be edited here but not split again. Without a single row the optional chain gives undefined,
  // which is not 0, so this is false.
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
      {deletion.button}
      <button type="button" className="button quiet" onClick={props.onClear}>
        {texts.clearSelection}
      </button>
    </div>
  )
}
