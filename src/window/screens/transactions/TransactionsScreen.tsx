/*
 * Holds the state of the transactions screen and joins the list to its filters, actions and
 * sheets. The person's choice, the month and the focused category make a filter, the filter and a
 * limit fetch a page, and the page's rows feed the selection and the table. Ticked rows go to the
 * bulk actions and a picked category goes to filing; both report failures into one error text. Two
 * pieces of state are corrected while drawing: the choice when review is asked for, and the limit
 * and ticks when the filter changes.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { useLedgerQuery } from '../../ledger-query.ts'
import { uiMonthLabel } from '../../texts/dates.ts'
import { formatNumber, useLedgerStyle } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts, useUiLanguage } from '../../texts/ui-language.ts'
import { RuleSheet } from '../rules/RuleSheet.tsx'
import { AddedNote } from './AddedNote.tsx'
import { AddTransactionSheet } from './AddTransactionSheet.tsx'
import { CountLine } from './CountLine.tsx'
import { EditTransactionSheet } from './EditTransactionSheet.tsx'
import { FilterBar } from './FilterBar.tsx'
import { ListNotes } from './ListNotes.tsx'
import { NoRows } from './NoRows.tsx'
import { SelectionBar } from './SelectionBar.tsx'
import { SiblingOffer } from './SiblingOffer.tsx'
import { SplitSheet } from './SplitSheet.tsx'
import { TransactionTable } from './TransactionTable.tsx'
import { choiceInView, firstChoice, type ListChoice, transactionFilter } from './transaction-filter.ts'
import { transactionPageSize } from './transaction-pages.ts'
import './transactions.css'
import { useBulkActions } from './use-bulk-actions.ts'
import { useFiling } from './use-filing.ts'
import { useSelection } from './use-selection.ts'
import { useTransactionPage } from './use-transaction-page.ts'

type Props = {
  /**
   * Owned by the caller, and part of the filter only while the chosen period is the month.
   */
  month: string
  onMonth(month: string): void
  /** Whether the ledger holds no row at all. */
  isLedgerEmpty: boolean
  /** The one category to show, with its stored name. */
  focusCategory: { id: number; name: string } | null
  onClearFocus(): void
  /** Rises whenever the rows under review are asked for. */
  reviewRequest?: number
}

/**
 * Shared constants, because a new empty array on each draw would count as a changed prop and undo
 * the memoising of the table.
 */
const noCategories: readonly CategoryRecord[] = []
const noAccounts: readonly string[] = []
const noRows: readonly TransactionRecord[] = []

/** The rows of the ledger: to find, review, file, hide, delete, split, edit and add. */
export function TransactionsScreen({
  month,
  onMonth,
  isLedgerEmpty,
  focusCategory,
  onClearFocus,
  reviewRequest = 0,
}: Props) {
  // The frame does not draw this screen again when one of these changes.
  useUiLanguage()
  useLedgerStyle()
  const texts = uiTexts.transactions
  const accounts = useLedgerQuery('accountNames', []).data ?? noAccounts
  const categories = useLedgerQuery('flatCategories', []).data ?? noCategories

  const [choice, setChoice] = useState(firstChoice)
  // The last request acted on. It starts at 0, so a screen that is first drawn with a request of 3
  // turns to the review view at once. Recording the number before anything else ends the loop:
  // setting state while drawing makes React draw again, and then both are equal.
  const [answered, setAnswered] = useState(0)
  if (reviewRequest !== answered) {
    setAnswered(reviewRequest)
    // All of them, or the count that was pressed could lead to an empty list.
    if (reviewRequest > 0) setChoice(choiceInView(firstChoice, 'review'))
  }
  // Merges into the latest choice, so two changes in one event do not undo each other. It sets
  // only what it is given: a new view does not bring its period along as it does in choiceInView.
  const change = (changes: Partial<ListChoice>) => setChoice((before) => ({ ...before, ...changes }))
  const { view } = choice
  const isReview = view === 'review'

  const filter = transactionFilter(choice, month, focusCategory?.id)
  // Grows by one page size with each press of "show more", and the list is then asked for from its
  // start up to the new limit.
  const [limit, setLimit] = useState(transactionPageSize)
  const { page, error: loadError, reload, foresee } = useTransactionPage(filter, limit)
  const rows = page?.rows ?? noRows
  const { selection, ticked, toggle, toggleAll, clear } = useSelection(rows)
  const tickedIds = ticked.map(({ id }) => id)

  // The filter is a new object on each draw, so it is compared as text. A blank typed after the
  // search word is trimmed away and changes nothing here, while another order of the review rows
  // does count as a change.
  const filterText = JSON.stringify(filter)
  const [filterBefore, setFilterBefore] = useState(filterText)
  // Ticks must not outlive the filter they were made under, or a bulk action could reach rows that
  // are no longer listed. This is done while drawing and not in an effect, so React drops this
  // draw and starts over before anything shows the old limit or ticks with the new filter.
  if (filterText !== filterBefore) {
    setFilterBefore(filterText)
    setLimit(transactionPageSize)
    clear()
  }

  // Shared by filing and the bulk actions. The bulk actions keep the error handler of their first
  // draw, which works because a state setter stays the same function.
  const [error, setError] = useState<string | null>(null)
  const filing = useFiling({ view, categories, foresee, reload, onError: setError })
  // The ticks are cleared only after a write has succeeded; after a failure they stay, so the
  // action can be tried again.
  const bulk = useBulkActions({ categories, onError: setError, onDone: clear })

  // Each sheet is open while its state is set. A rule can be opened from a row or from the edit
  // sheet, which is not closed by that.
  const [edited, setEdited] = useState<TransactionRecord | null>(null)
  const [split, setSplit] = useState<TransactionRecord | null>(null)
  const [ruleId, setRuleId] = useState<number | null>(null)
  const [isAdding, setAdding] = useState(false)
  // Outlives the sheet that adds: it marks the row in the table and keeps the note below the list
  // until that is dismissed.
  const [addedId, setAddedId] = useState<number | null>(null)

  function whyNone(): string {
    if (isLedgerEmpty) return texts.noneYet
    // The month counts as empty only if nothing narrows the list. A search, an account, another
    // view or a focused category makes the texts differ, and then the reason is that nothing
    // matches.
    const isWholeMonth = filterText === JSON.stringify(transactionFilter(firstChoice, month))
    return isWholeMonth
      ? fillTemplate(uiTexts.spending.recent.none, { month: uiMonthLabel(month) })
      : texts.nothingMatches
  }

  // With 1,234 matches and 500 rows shown, 734 are missing and the button offers 500 more; after
  // that 234 are missing and it offers those.
  const missing = page ? page.total - rows.length : 0
  return (
    <>
      <FilterBar
        choice={choice}
        onChange={change}
        month={month}
        accounts={accounts}
        onAdd={() => setAdding(true)}
      />
      {view === 'internal' && <p className="viewNote">{texts.internalNote}</p>}
      {view === 'hidden' && <p className="viewNote">{texts.hiddenNote}</p>}
      {isReview && page && page.total > 0 && (
        <p className="viewNote">
          {fillTemplate(texts.reviewNote, { n: formatNumber(page.total) })}{' '}
          <button type="button" className="link" disabled={bulk.busy} onClick={bulk.clearFlags}>
            {texts.clearFlags}
          </button>
        </p>
      )}
      {page && (
        <CountLine
          page={page}
          focusName={focusCategory?.name ?? null}
          onClearFocus={onClearFocus}
          order={isReview ? choice.order : null}
          onOrder={(order) => change({ order })}
        />
      )}
      {rows.length > 0 ? (
        <TransactionTable
          rows={rows}
          selection={selection}
          onToggleAll={toggleAll}
          view={view}
          categories={categories}
          accounts={accounts}
          isOfOneAccount={accounts.length <= 1 || choice.account !== ''}
          addedId={addedId}
          onToggle={toggle}
          onEdit={setEdited}
          onPick={filing.pick}
          onOpenRule={setRuleId}
        />
      ) : (
        <NoRows
          error={loadError}
          onRetry={reload}
          reason={page && whyNone()}
          onShowAll={filter.month && !isLedgerEmpty ? () => change({ period: 'all' }) : undefined}
        />
      )}
      {missing > 0 && (
        <p className="more">
          <button
            type="button"
            className="link"
            onClick={() => setLimit((before) => before + transactionPageSize)}
          >
            {fillTemplate(texts.showMore, { n: formatNumber(Math.min(transactionPageSize, missing)) })}
          </button>
          <span className="muted">{fillTemplate(texts.notShownYet, { n: formatNumber(missing) })}</span>
        </p>
      )}

      <div className="listFoot">
        {isReview && filing.siblings && (
          <SiblingOffer
            key={filing.siblings.id}
            siblings={filing.siblings}
            categories={categories}
            onFile={filing.fileSiblings}
            onDismiss={filing.dismissSiblings}
          />
        )}
        {addedId !== null && (
          <AddedNote
            id={addedId}
            isListed={rows.some(({ id }) => id === addedId)}
            onShow={(addedMonth, addedView) => {
              // All three are needed to bring the added row into the list: its month, no focused
              // category, and a fresh choice without the search or account that could still leave
              // it out.
              onMonth(addedMonth)
              onClearFocus()
              setChoice(choiceInView(firstChoice, addedView))
            }}
            onDismiss={() => setAddedId(null)}
          />
        )}
        <ListNotes bulk={bulk} error={error} onDismissError={() => setError(null)} />
        {ticked.length > 0 && (
          <SelectionBar
            rows={ticked}
            selection={selection}
            categories={categories}
            areHidden={view === 'hidden'}
            busy={bulk.busy}
            onEdit={setEdited}
            onSplit={setSplit}
            onMove={(categoryId) => bulk.move(tickedIds, categoryId)}
            onHide={() => bulk.hide(tickedIds)}
            onRestore={() => bulk.restore(tickedIds)}
            onPurge={() => bulk.purge(tickedIds)}
            onClear={clear}
          />
        )}
      </div>
      {rows.length > 0 && (
        <p className="hint">
          <small>{texts.hint}</small>
        </p>
      )}

      {edited && (
        <EditTransactionSheet
          row={edited}
          categories={categories}
          notes={bulk}
          onClose={() => setEdited(null)}
          onOpenRule={setRuleId}
        />
      )}
      {ruleId !== null && (
        <RuleSheet categories={categories} ruleId={ruleId} onClose={() => setRuleId(null)} />
      )}
      {split && <SplitSheet row={split} categories={categories} onClose={() => setSplit(null)} />}
      {isAdding && (
        <AddTransactionSheet
          accounts={accounts}
          categories={categories}
          onAdded={setAddedId}
          onClose={() => setAdding(false)}
        />
      )}
    </>
  )
}
