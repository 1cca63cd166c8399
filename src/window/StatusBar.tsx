/*
 * Sums up the ledger's status in one footer line: the number of rows, with a link to those that
 * need review, then the dates covered and the count of internal rows.
 */
import type { LedgerStatus } from '../payloads/ledger-status.ts'
import { countText } from './texts/count-text.ts'
import { dateSpanLabel } from './texts/dates.ts'
import { uiTexts } from './texts/ui-language.ts'

/** Below every screen: what the ledger holds, and what in it waits for the person. */
export function StatusBar({ status, onReview }: { status: LedgerStatus; onReview(): void }) {
  const texts = uiTexts.common.app
  const { transactions, needsReview, firstDate, lastDate, internal } = status
  // With no last date the span begins and ends on the first one.
  const span = firstDate && dateSpanLabel(firstDate, lastDate ?? firstDate)
  // False at zero, and filtered out below like a missing span, so no separator stands alone.
  const moves = internal > 0 && countText(texts.internalExcluded, internal)
  return (
    <footer className="statusBar">
      <span>
        {countText(uiTexts.transactions.rows, transactions)}
        {needsReview > 0 && (
          <>
            {' · '}
            <button type="button" className="link" onClick={onReview}>
              {countText(texts.needReview, needsReview)}
            </button>
          </>
        )}
      </span>
      <span>{[span, moves].filter(Boolean).join(' · ')}</span>
    </footer>
  )
}
