import { countText } from '../../texts/count-text.ts'
import { formatMoneyList, formatNumber } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ListChoice } from './transaction-filter.ts'
import type { FetchedTransactions } from './transaction-pages.ts'

type Props = {
  page: FetchedTransactions
  /** How the rows under review are sorted; null where there is no choice. */
  order: ListChoice['order'] | null
  onOrder(order: ListChoice['order']): void
}

/** How many rows there are, and the money out of them all. */
export function CountLine({ page, order, onOrder }: Props) {
  const { rows, total, sumOut, sumOutOther = [] } = page
  const texts = uiTexts.transactions
  const isWhole = rows.length >= total
  const money = formatMoneyList(
    [{ amount: sumOut }, ...sumOutOther.map(({ currency, out }) => ({ amount: out, currency }))],
    texts.currencyJoin,
    { cents: true },
  )
  return (
    <div className="counted">
      <span>
        <span role="status">
          {isWhole
            ? countText(texts.rows, total)
            : fillTemplate(texts.shownOf, { shown: formatNumber(rows.length), total: formatNumber(total) })}
        </span>
        {order && rows.length > 1 && (
          <>
            {order === 'merchant' && texts.groupedByMerchant}
            {' · '}
            <button
              type="button"
              className="link"
              onClick={() => onOrder(order === 'merchant' ? 'date' : 'merchant')}
            >
              {order === 'merchant' ? texts.orderByDate : texts.orderByMerchant}
            </button>
          </>
        )}
      </span>
      <span>{fillTemplate(isWhole ? texts.out : texts.outAcrossAll, { money })}</span>
    </div>
  )
}
