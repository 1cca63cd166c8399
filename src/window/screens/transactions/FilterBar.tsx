/*
 * Renders the search field, the view tabs and the account and period dropdowns above the list,
 * with the button for adding a transaction. It holds no filter state: every control shows a value
 * from choice and reports through onChange, and the new value appears once the parent passes it
 * back.
 */
import { Search } from 'lucide-react'
import { useRef } from 'react'
import { Dropdown } from '../../controls/Dropdown.tsx'
import { Tabs } from '../../controls/Tabs.tsx'
import { uiMonthLabel } from '../../texts/dates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { shortAccountName } from './short-account-name.ts'
import { choiceInView, type ListChoice, transactionViews } from './transaction-filter.ts'

type Props = {
  choice: ListChoice
  /**
   * Takes only the fields that change, so a control need not know the others. The tabs pass on
   * what choiceInView makes of the current choice instead of the bare view.
   */
  onChange(changes: Partial<ListChoice>): void
  /**
   * Used just to label the first period option. The choice itself stores the word month and not
   * which month it is.
   */
  month: string
  /**
   * With fewer than two accounts there is nothing to narrow, and the account dropdown is left out.
   */
  accounts: readonly string[]
  onAdd(): void
}

/** Finds and narrows the rows of the list. */
export function FilterBar({ choice, onChange, month, accounts, onAdd }: Props) {
  const texts = uiTexts.transactions
  // Lets the clear button hand the focus back to the input.
  const search = useRef<HTMLInputElement>(null)
  // Keyed by the names in transactionViews: a view added there needs a label here, or its tab has
  // none.
  const viewLabels = {
    all: texts.viewAll,
    review: texts.viewReview,
    internal: texts.viewInternal,
    hidden: texts.viewHidden,
  }
  return (
    <>
      <div className="find">
        <div className="field">
          <Search className="icon" />
          <input
            ref={search}
            aria-label={texts.search}
            placeholder={texts.search}
            value={choice.search}
            onChange={({ target }) => onChange({ search: target.value })}
          />
          {choice.search && (
            <button
              type="button"
              className="link"
              onClick={() => {
                onChange({ search: '' })
                // The clear button is shown only while there is a search text, so it vanishes
                // after this click. Without this line the keyboard focus would be lost with it.
                search.current?.focus()
              }}
            >
              {texts.clearSearch}
            </button>
          )}
        </div>
        <button type="button" className="button primary" onClick={onAdd}>
          {texts.add}
        </button>
      </div>
      <div className="views">
        <Tabs
          names={transactionViews}
          labelOf={(view) => viewLabels[view]}
          chosen={choice.view}
          onChoose={(view) => onChange(choiceInView(choice, view))}
        />
        <div>
          {accounts.length > 1 && (
            <Dropdown
              ariaLabel={texts.account}
              align="end"
              value={choice.account}
              options={[
                { value: '', label: texts.allAccounts },
                ...accounts.map((name) => ({ value: name, label: shortAccountName(name, accounts) })),
              ]}
              onChange={(account) => onChange({ account })}
            />
          )}
          <Dropdown
            ariaLabel={texts.period}
            align="end"
            value={choice.period}
            options={[
              { value: 'month', label: uiMonthLabel(month) },
              { value: 'all', label: texts.allMonths },
            ]}
            onChange={(period) => onChange({ period: period as ListChoice['period'] })}
          />
        </div>
      </div>
    </>
  )
}
