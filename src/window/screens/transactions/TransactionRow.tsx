/*
 * Draws one ledger row as table cells and passes what a person does in it to the caller's
 * handlers. It holds no state: what is shown follows from the record, the view and the place that
 * the list gives it. Ticking reports the row's id, the picker and the edit button hand over the
 * whole record, and the rule link reports a rule id. A helper turns the record's flags into the
 * marks under the name.
 */
import { Ellipsis } from 'lucide-react'
import { type CSSProperties, memo } from 'react'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { AmountCell } from '../../controls/AmountCell.tsx'
import { bringIntoView } from '../../controls/bring-into-view.ts'
import { Dropdown } from '../../controls/Dropdown.tsx'
import type { DropdownOption } from '../../controls/dropdown-options.ts'
import { IconButton } from '../../controls/IconButton.tsx'
import { Pill, type Tone } from '../../controls/Pill.tsx'
import { accountLabel } from '../../texts/account-label.ts'
import { categoryLabel } from '../../texts/category-label.ts'
import { dayLabel, fullDayLabel } from '../../texts/dates.ts'
import { useLedgerStyle } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts, useUiLanguage } from '../../texts/ui-language.ts'
import { RowCheckbox } from './RowCheckbox.tsx'
import { shortAccountName } from './short-account-name.ts'
import type { TransactionView } from './transaction-filter.ts'
import { rowHeight } from './use-rows-in-view.ts'

/**
 * The table spreads these into each row it draws. The row is memoised and its props are compared
 * by identity, so a handler made anew on each draw would have all drawn rows drawn again.
 */
export type RowHandlers = {
  onToggle(id: number): void
  onEdit(row: TransactionRecord): void
  /** Files the row; null for uncategorised. */
  onPick(row: TransactionRecord, categoryId: number | null): void
  onOpenRule(id: number): void
}

type Props = RowHandlers & {
  row: TransactionRecord
  /** Whether its day is written with the year. */
  withYear: boolean
  /** With how many letters of its name another begins too. */
  shared: number
  /** How many rows above it are not drawn. */
  skipped: number
  /**
   * A plain boolean instead of the whole selection, so that ticking one row leaves this prop the
   * same for the others.
   */
  selected: boolean
  /** Whether it was just added by hand. */
  isAdded: boolean
  /** Whether Tab leads into this row. */
  isCurrent: boolean
  view: TransactionView
  accounts: readonly string[]
  /**
   * One list for all rows. The picker's value is text: category 7 is "7" and comes back as the
   * number 7, while the empty text means uncategorised and comes back as null.
   */
  options: readonly DropdownOption[]
}

/** One row of the list. It is drawn again only when something of its own changes. */
export const TransactionRow = memo(function TransactionRow(props: Props) {
  useUiLanguage()
  useLedgerStyle()
  const { row, withYear, shared, skipped, selected, isAdded, isCurrent, view, accounts, options } = props
  const { onToggle, onEdit, onPick, onOpenRule } = props
  const texts = uiTexts.transactions
  // With -1 a row can still take focus from a click or from code, but Tab passes it by. The rule
  // link, the picker and the edit button follow the row.
  const tabIndex = isCurrent ? 0 : -1
  // With several accounts the masked number is dropped, unless two would then read alike: "Main
  // ····1234" beside "Main ····5678" keeps its digits. A single account keeps its full label.
  const account = accounts.length > 1 ? shortAccountName(row.account, accounts) : accountLabel(row.account)
  const ruleLabel = row.rule_label ?? row.rename_rule_label
  // Chosen by the same field as the label above, so that the link never names one rule and opens
  // the other.
  const ruleId = row.rule_label === null ? row.rename_rule_id : row.rule_id
  // The top margin fills the gap of the rows not drawn: place 30 drawn right after place 0 has 29
  // skipped, so it still stands 30 row heights down.
  return (
    <tr
      ref={isAdded ? bringIntoView : undefined}
      className={['row', (row.is_internal === 1 || row.dropped) && 'dimmed', isAdded && 'added']
        .filter(Boolean)
        .join(' ')}
      style={{ marginTop: skipped * rowHeight }}
      aria-selected={selected}
      tabIndex={tabIndex}
    >
      <td>
        <RowCheckbox
          label={fillTemplate(texts.selectRow, { name: row.display })}
          on={selected}
          onToggle={() => onToggle(row.id)}
        />
      </td>
      <td className="date" title={fullDayLabel(row.date)}>
        {withYear ? fullDayLabel(row.date) : dayLabel(row.date)}
      </td>
      <td className="nameCell">
        <div>
          <span title={row.name} className="payee">
            {shared > 0 && <span>{row.display.slice(0, shared)}</span>}
            <span>{row.display.slice(shared)}</span>
          </span>
          <div className="marks">
            <small>{account}</small>
            {pillsOf(row, view).map(([tone, text]) => (
              <Pill key={text} tone={tone}>
                {text}
              </Pill>
            ))}
            {view === 'review' && ruleLabel !== null && ruleId !== null && (
              <button type="button" className="link" tabIndex={tabIndex} onClick={() => onOpenRule(ruleId)}>
                {fillTemplate(texts.ruleTag, { name: ruleLabel })}
              </button>
            )}
          </div>
        </div>
      </td>
      <td className="categoryCell" style={{ '--dot': row.category_color ?? '#8e8e93' } as CSSProperties}>
        <Dropdown
          size="sm"
          tabIndex={tabIndex}
          ariaLabel={uiTexts.analysis.bits.categoryAria}
          options={options}
          value={String(row.category_id ?? '')}
          placeholder={row.category_name ? categoryLabel(row.category_name) : texts.uncategorised}
          // A guess can be right.
          canConfirm={row.needs_review === 1 && row.category_id !== null}
          onChange={(picked) => onPick(row, picked === '' ? null : Number(picked))}
        />
      </td>
      <td className="account" title={accountLabel(row.account)}>
        {account}
      </td>
      <AmountCell amount={row.amount} currency={row.currency} />
      <td>
        <IconButton
          icon={Ellipsis}
          label={fillTemplate(texts.editRow, { name: row.display })}
          title={texts.edit}
          tabIndex={tabIndex}
          onClick={() => onEdit(row)}
        />
      </td>
    </tr>
  )
})

/** What has to be said about a row, in this order. */
function pillsOf(row: TransactionRecord, view: TransactionView): [Tone, string][] {
  const texts = uiTexts.transactions
  // Several can show at once, and each text is also the key of its pill, so the texts must differ.
  // A dropped row is not called pending as well, and the internal view leaves out the mark that
  // its rows would share.
  const pills: [isShown: boolean, tone: Tone, text: string][] = [
    [row.is_split_parent === 1, 'muted', texts.pillSplit],
    [row.parent_transaction_id !== null, 'muted', texts.pillSplitPart],
    [row.needs_review === 1, 'amber', texts.pillReview],
    [row.dropped === true, 'muted', texts.pillDropped],
    [row.pending === 1 && !row.dropped, 'muted', texts.pillPending],
    [row.is_internal === 1 && view !== 'internal', 'ink', texts.pillInternal],
  ]
  return pills.flatMap(([isShown, tone, text]) => (isShown ? [[tone, text]] : []))
}
