/*
 * Draws the line that counts the rows of the list and sums their money. It compares the rows
 * fetched so far with the total to choose its wording, and joins the main sums with those of other
 * currencies into one text per direction. Between the two it offers links that drop the category
 * focus or switch the sorting; it keeps no state and leaves both to its callbacks.
 */
import { categoryLabel } from '../../texts/category-label.ts'
import { countText } from '../../texts/count-text.ts'
import { formatMoneyList, formatNumber } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ListChoice } from './transaction-filter.ts'
import type { FetchedTransactions } from './transaction-pages.ts'

type Props = {
  page: FetchedTransactions
  /** The stored name of the one category that is shown. */
  focusName: string | null
  onClearFocus(): void
  /** How the rows under review are sorted; null where there is no choice. */
  order: ListChoice['order'] | null
  onOrder(order: ListChoice['order']): void
}

/** How many rows there are, and the money in and out of them all: a refund explains a lower sum elsewhere. */
export function CountLine({ page, focusName, onClearFocus, order, onOrder }: Props) {
  const { rows, total, sumOut, sumIn, otherSums = [] } = page
  const texts = uiTexts.transactions
  // With 50 rows fetched of 200 the line says how many are shown, and the money out gets the
  // wording for a sum across all of them. Once 200 are there, both change to the plain texts.
  const isWhole = rows.length >= total
  // The entry without a currency holds the main sums. It comes first, and moneyOf recognises it by
  // that missing currency.
  const sums = [{ currency: undefined, out: sumOut, in: sumIn }, ...otherSums]
  // Joins the amounts of one direction, leaving out those that are 0. The main sum out is the
  // exception: it stays even at 0, so the line still names a figure when nothing was spent. With a
  // main out of 0 and another currency at 0, just the main 0 is listed; for the way in, the same
  // sums leave an empty list.
  const moneyOf = (way: 'out' | 'in') =>
    formatMoneyList(
      sums
        .map(({ currency, [way]: amount }) => ({ currency, amount }))
        .filter(({ currency, amount }) => amount !== 0 || (way === 'out' && !currency)),
      texts.currencyJoin,
      { cents: true },
    )
  // Held in a constant because it is tested as well as printed: without text, the part for money
  // in is left out together with its separator.
  const moneyIn = moneyOf('in')
  return (
    <div className="counted">
      <span>
        <span role="status">
          {isWhole
            ? countText(texts.rows, total)
            : fillTemplate(texts.shownOf, { shown: formatNumber(rows.length), total: formatNumber(total) })}
        </span>
        {focusName !== null && (
          <>
            {' · '}
            <button type="button" className="link" onClick={onClearFocus}>
              {fillTemplate(texts.showingOnly, { name: categoryLabel(focusName) })}
            </button>
          </>
        )}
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
      <span>
        {moneyIn && `${fillTemplate(texts.in, { money: moneyIn })} · `}
        {fillTemplate(isWhole ? texts.out : texts.outAcrossAll, { money: moneyOf('out') })}
      </span>
    </div>
  )
}
