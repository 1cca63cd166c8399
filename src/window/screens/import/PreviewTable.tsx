/*
 * Shows the preview rows of an analysis as a table. The rows carry the account names found in the
 * analysis, and nameOf turns them into the names the import will use only as they are displayed,
 * so a newly typed name shows at once. Dates, amounts and categories come from the last finished
 * reading and change only when the file has been read anew.
 */
import { readableLetters } from '../../../bridge/plain-letters.ts'
import type { CsvAnalysis, PreviewRow } from '../../../import/import-records.ts'
import { AmountCell } from '../../controls/AmountCell.tsx'
import { categoryLabel } from '../../texts/category-label.ts'
import { fullDayLabel } from '../../texts/dates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ImportWizard } from './use-import.ts'

/** The first rows of the file as they would land in the ledger. */
export function PreviewTable({
  analysis,
  currency,
  nameOf,
}: { analysis: CsvAnalysis } & Pick<ImportWizard, 'currency' | 'nameOf'>) {
  if (analysis.preview.length === 0) return null
  const { columns } = uiTexts.imports
  // Takes the account as the row carries it, not what nameOf makes of it, or a renamed account
  // would miss its entry in the split. Without such an entry the currency of the whole import
  // holds, where null stands for the ledger's.
  const currencyOf = (account: string) =>
    analysis.currencySplit?.find((entry) => entry.account === account)?.currency ?? currency.ofAccounts
  return (
    <table className="table previewRows">
      <thead>
        <tr>
          <th>{columns.date}</th>
          <th>{columns.description}</th>
          <th>{columns.category}</th>
          <th>{columns.account}</th>
          <th className="figure">{columns.amount}</th>
        </tr>
      </thead>
      <tbody>
        {analysis.preview.map((row, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two rows can be alike in everything.
          <tr key={place}>
            <td>{fullDayLabel(row.date)}</td>
            <td title={row.name}>
              {/* Many banks write first how one paid, and who was paid no longer fits. */}
              {!row.name.startsWith(row.merchant) ? (
                <>
                  {readableLetters(row.merchant)} <span className="muted">· {readableLetters(row.name)}</span>
                </>
              ) : (
                readableLetters(row.name)
              )}
            </td>
            <td>
              <CategoryCell {...row.filed} />
            </td>
            <td title={nameOf(row.account)}>{nameOf(row.account)}</td>
            <AmountCell amount={row.amount} currency={currencyOf(row.account)} />
          </tr>
        ))}
      </tbody>
    </table>
  )
}

function CategoryCell({ category, source }: PreviewRow['filed']) {
  const { filedBy, needsReviewCell, needsReviewTip } = uiTexts.imports
  // A source of 'review' wins even when a category came with it, and a missing category counts as
  // review whatever the source says.
  if (source === 'review' || !category) {
    return (
      <span className="pill amber" title={needsReviewTip}>
        {needsReviewCell}
      </span>
    )
  }
  return <span title={filedBy[source]}>{categoryLabel(category)}</span>
}
