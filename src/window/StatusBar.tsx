import type { LedgerStatus } from '../payloads/ledger-status.ts'
import { dateSpanLabel } from './texts/dates.ts'
import { formatNumber } from './texts/money.ts'
import { pluralize } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'

/** Below every screen: what the ledger holds, and what in it waits for the person. */
export function StatusBar({ status, onReview }: { status: LedgerStatus; onReview(): void }) {
  const texts = uiTexts.common.app
  const { transactions, needsReview, firstDate, lastDate, internal } = status
  const span = firstDate && dateSpanLabel(firstDate, lastDate ?? firstDate)
  const moves = internal > 0 && pluralize(texts.internalExcluded, internal, { n: formatNumber(internal) })
  return (
    <footer className="statusBar">
      <span>
        {pluralize(texts.imported, transactions, { n: formatNumber(transactions) })}
        {needsReview > 0 && (
          <>
            {' · '}
            <button type="button" className="link" onClick={onReview}>
              {pluralize(texts.needReview, needsReview, { n: formatNumber(needsReview) })}
            </button>
          </>
        )}
      </span>
      <span>{[span, moves].filter(Boolean).join(' · ')}</span>
    </footer>
  )
}
