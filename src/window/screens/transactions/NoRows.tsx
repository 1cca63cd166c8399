import { EmptyBox } from '../../controls/EmptyBox.tsx'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  /** Why the rows could not be read. */
  error: string | null
  onRetry(): void
  /** Why there are none; null while they are being read. */
  reason: string | null
  /** Given where other months may hold some. */
  onShowAll?(): void
}

/** What stands in the place of the rows. */
export function NoRows({ error, onRetry, reason, onShowAll }: Props) {
  const texts = uiTexts.transactions
  if (error !== null) {
    return (
      <EmptyBox>
        <p role="alert">
          {fillTemplate(texts.loadError, { error })}{' '}
          <button type="button" className="link" onClick={onRetry}>
            {texts.retry}
          </button>
        </p>
      </EmptyBox>
    )
  }
  return (
    <EmptyBox waiting={reason === null}>
      {reason ?? texts.loading}{' '}
      {reason !== null && onShowAll && (
        <button type="button" className="link" onClick={onShowAll}>
          {texts.showAllMonths}
        </button>
      )}
    </EmptyBox>
  )
}
