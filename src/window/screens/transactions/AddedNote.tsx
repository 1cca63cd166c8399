import { monthOf } from '../../../bridge/days.ts'
import { Notice } from '../../controls/Notice.tsx'
import { useLedgerQuery } from '../../ledger-query.ts'
import { fullDayLabel } from '../../texts/dates.ts'
import { formatMoney } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { TransactionView } from './transaction-filter.ts'

type Props = {
  id: number
  /** Whether the list holds it. */
  isListed: boolean
  /** Leads to where the list holds it. */
  onShow(month: string, view: TransactionView): void
  onDismiss(): void
}

/** Says what was added by hand, and leads there where the month or the filter on screen hides it. */
export function AddedNote({ id, isListed, onShow, onDismiss }: Props) {
  const texts = uiTexts.transactions
  const row = useLedgerQuery('transaction', [id]).data
  // It can have been hidden or deleted since.
  if (!row || row.is_deleted === 1) return null
  const { display: name, amount, currency, date } = row
  return (
    <Notice onDismiss={onDismiss}>
      {fillTemplate(texts.addedNote, {
        name,
        money: formatMoney(amount, { currency, cents: true }),
        day: fullDayLabel(date),
      })}{' '}
      {!isListed && (
        <button
          type="button"
          className="link"
          onClick={() => onShow(monthOf(date), row.is_internal === 1 ? 'internal' : 'all')}
        >
          {texts.showAdded}
        </button>
      )}
    </Notice>
  )
}
