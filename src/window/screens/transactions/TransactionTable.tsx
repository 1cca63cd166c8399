import { type CSSProperties, type KeyboardEvent, memo, useMemo, useRef } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { categoryOptions } from '../../controls/category-options.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { uiTexts, useUiLanguage } from '../../texts/ui-language.ts'
import { drawnRows } from './drawn-rows.ts'
import { RowCheckbox } from './RowCheckbox.tsx'
import { sharedBeginnings } from './shared-beginnings.ts'
import { type RowHandlers, TransactionRow } from './TransactionRow.tsx'
import type { TransactionView } from './transaction-filter.ts'
import { useRowFocus } from './use-row-focus.ts'
import { rowHeight, useRowsInView } from './use-rows-in-view.ts'
import { widestAmounts } from './widest-amounts.ts'

type Props = RowHandlers & {
  /** At least one. */
  rows: readonly TransactionRecord[]
  selection: ReadonlySet<number>
  onToggleAll(): void
  view: TransactionView
  categories: readonly CategoryRecord[]
  /** The names of all accounts. */
  accounts: readonly string[]
  /** Whether all rows are of one account, which a narrow page need not name. */
  isOfOneAccount: boolean
  /** The row that was just added, which is marked and brought into view. */
  addedId: number | null
}

/**
 * The rows of the ledger. Up and Down lead from row to row, Tab into the row and then out of the list. Only what is in
 * view is drawn: thousands of rows would make every key press wait.
 */
export const TransactionTable = memo(function TransactionTable({
  rows,
  selection,
  onToggleAll,
  categories,
  isOfOneAccount,
  addedId,
  ...forRows
}: Props) {
  const language = useUiLanguage()
  const style = useLedgerStyle()
  const texts = uiTexts.transactions
  const { onToggle, onEdit } = forRows
  const body = useRef<HTMLTableSectionElement>(null)
  const [first, last] = useRowsInView(body)
  const focus = useRowFocus(body, rows, selection)
  const addedPlace = rows.findIndex(({ id }) => id === addedId)
  const kept = [focus.place, addedPlace].filter((place) => place >= 0)
  const places = drawnRows(rows.length, first, last, kept)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the labels are in the window's language.
  const options = useMemo(
    () => categoryOptions(categories, { leavesOnly: true, none: uiTexts.analysis.bits.uncategorised }),
    [categories, language],
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: amounts are written in the ledger's style.
  const widest = useMemo(() => `"${widestAmounts(rows).join('\\A ')}"`, [rows, style])
  const shared = useMemo(() => sharedBeginnings(rows.map(({ display }) => display)), [rows])
  // Where two years meet, "Dec 31" could be of either.
  const withYear = useMemo(
    () => rows.some(({ date }) => date.slice(0, 4) !== rows[0].date.slice(0, 4)),
    [rows],
  )

  /** The row that an element stands in. The menu of a picker stands elsewhere on the page. */
  const rowAt = (target: EventTarget) => {
    const element = target instanceof Element && target.closest('tr')
    return element ? rows[places[element.sectionRowIndex]] : null
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const row = rowAt(event.target)
    // What stands in a row has keys of its own.
    if (!row || !(event.target instanceof HTMLTableRowElement)) return
    const keys: Record<string, (() => void) | undefined> = {
      ' ': () => onToggle(row.id),
      Enter: () => onEdit(row),
      ArrowUp: () => focus.move(-1),
      ArrowDown: () => focus.move(1),
    }
    if (!Object.hasOwn(keys, event.key)) return
    event.preventDefault()
    if (!event.repeat || event.key.startsWith('Arrow')) keys[event.key]?.()
  }

  return (
    <table
      className={['rows', withYear && 'withYears', isOfOneAccount && 'ofOneAccount']
        .filter(Boolean)
        .join(' ')}
      style={{ '--widest-amounts': widest } as CSSProperties}
    >
      <thead>
        <tr>
          <th>
            <RowCheckbox
              label={texts.selectAll}
              on={selection.size > 0 && selection.size === rows.length}
              onToggle={onToggleAll}
            />
          </th>
          <th>{texts.date}</th>
          <th>{texts.merchant}</th>
          <th>{texts.category}</th>
          <th className="account">{texts.account}</th>
          <th className="figure">{texts.amount}</th>
          <th />
        </tr>
      </thead>
      <tbody
        ref={body}
        style={{ height: rows.length * rowHeight }}
        onKeyDown={onKeyDown}
        onDoubleClick={({ target }) => {
          const row = rowAt(target)
          if (row && !(target as Element).closest('button, input, .categoryCell')) onEdit(row)
        }}
        onFocus={(event) => {
          const row = rowAt(event.target)
          if (row) focus.onFocus(row, event)
        }}
      >
        {places.map((place, index) => {
          const row = rows[place]
          return (
            <TransactionRow
              {...forRows}
              key={row.id}
              row={row}
              withYear={withYear}
              shared={shared.get(row.display) ?? 0}
              skipped={place - 1 - (places[index - 1] ?? -1)}
              selected={selection.has(row.id)}
              isAdded={place === addedPlace}
              isCurrent={place === focus.place}
              options={options}
            />
          )
        })}
      </tbody>
    </table>
  )
})
