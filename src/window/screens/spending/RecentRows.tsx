/*
 * Lists the transactions it is given, in their order, or shows an empty box in place of the table.
 * It neither reads nor limits anything: SpendingScreen asks for five rows and leaves internal ones
 * out. A row without a category gets the uncategorised text and no dot, while a category without a
 * colour gets a grey one. Each amount is shown with the currency of its own row.
 */
import type { CSSProperties } from 'react'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { AmountCell } from '../../controls/AmountCell.tsx'
import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { dayLabel, uiMonthLabel } from '../../texts/dates.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  /**
   * Only names the month in the text of the empty box. The rows are not checked against it, so the
   * two have to be passed in matching.
   */
  month: string
  /** Null while they are being read. */
  rows: readonly TransactionRecord[] | null
  /**
   * The link that calls this stands in the header, so it can be used while the rows are still
   * being read or when there are none.
   */
  onViewAll: () => void
}

/** The newest rows of the month. */
export function RecentRows({ month, rows, onViewAll }: Props) {
  // Null and an empty list both lead to the empty box with the same text, but only null marks it
  // as waiting. An empty list is thus a final answer, and a failed read must not be passed as one.
  const texts = uiTexts.spending.recent
  return (
    <section>
      <header className="sectionHead">
        <h2>{texts.title}</h2>
        <button type="button" className="link" onClick={onViewAll}>
          {texts.viewAll}
        </button>
      </header>
      {!rows?.length ? (
        <EmptyBox waiting={rows === null}>
          {fillTemplate(texts.none, { month: uiMonthLabel(month) })}
        </EmptyBox>
      ) : (
        <table className="table newest">
          <thead>
            <tr>
              <th>{texts.colMerchant}</th>
              <th>{texts.colCategory}</th>
              <th>{texts.colDate}</th>
              <th className="figure">{texts.colAmount}</th>
            </tr>
          </thead>
          <tbody>
            {rows.map(({ id, display, category_name, category_color, date, amount, currency }) => (
              <tr key={id}>
                <td>{display}</td>
                <td>
                  {category_name ? (
                    <span className="name">
                      <i className="dot" style={{ '--dot': category_color ?? '#8e8e93' } as CSSProperties} />
                      {categoryLabel(category_name)}
                    </span>
                  ) : (
                    texts.uncategorised
                  )}
                </td>
                <td>
                  <time dateTime={date}>{dayLabel(date)}</time>
                </td>
                <AmountCell amount={amount} currency={currency} />
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </section>
  )
}
