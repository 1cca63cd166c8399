import { CircleCheck } from 'lucide-react'
import { useId } from 'react'
import type { ImportResult } from '../../../import/import-records.ts'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { countText } from '../../texts/count-text.ts'
import { uiMonthLabel } from '../../texts/dates.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { accountList } from './account-list.ts'
import { Counts } from './Counts.tsx'
import { ChosenCurrencyLine } from './CurrencyLine.tsx'
import { daySpan } from './day-span.ts'
import { RejectedLines } from './RejectedLines.tsx'
import type { ImportWizard } from './use-import.ts'

/** The last step: what the import wrote. */
export function ImportDone(props: {
  result: ImportResult
  wizard: ImportWizard
  /** The month on screen. */
  month: string
  onShowMonth(month: string): void
  onClose(): void
}) {
  const { result, wizard, month, onShowMonth, onClose } = props
  const { inserted, dateRange, needsReview, internal, accounts } = result
  const { after, changeAfter } = wizard.currency
  const texts = uiTexts.imports.done
  const hasChanged = inserted + result.posted + result.recategorised > 0
  const summary = useId()
  const hasNext = wizard.waiting > 0
  return (
    <div className="importStep">
      <div className="findings">
        <div className="doneHead" id={summary}>
          {hasChanged && <CircleCheck className="icon pos" aria-hidden />}
          <h4>{hasChanged ? texts.title : texts.titleNone}</h4>
          <p>
            {dateRange && dateRange.first !== dateRange.last
              ? countText(texts.addedRange, inserted, { days: daySpan(dateRange) })
              : countText(texts.added, inserted)}{' '}
            {result.month !== null && result.month !== month && (
              <button type="button" className="link" onClick={() => onShowMonth(result.month!)}>
                {fillTemplate(texts.showMonth, { month: uiMonthLabel(result.month) })}
              </button>
            )}
          </p>
        </div>
        <Counts
          counts={[
            [texts.stats.added, inserted],
            [texts.stats.alreadyThere, result.duplicates || null],
            [texts.stats.alreadySynced, result.alreadySynced || null],
            [texts.stats.leftOut, result.skipped || null],
            [texts.stats.nowPosted, result.posted || null],
            [texts.stats.internalMoves, internal || null],
          ]}
        />
        <RejectedLines lines={result.rejected} />
        <div className="lines">
          {hasNext && <p>{countText(uiTexts.imports.filesWait, wizard.waiting)}</p>}
          {result.duplicates > 0 && (
            <p>{countText(texts.heldIn, result.duplicates, { list: accountList(result.heldIn) })}</p>
          )}
          {result.sampleRemoved && <p>{texts.sampleRemoved}</p>}
          {result.dropped && <p>{countText(texts.dropped, result.dropped)}</p>}
          {needsReview > 0 && <p>{countText(texts.needsReview, needsReview)}</p>}
          {internal > 0 && <p>{countText(texts.internal, internal)}</p>}
          {accounts.length > 0 && <p>{fillTemplate(texts.accountsSeen, { list: accountList(accounts) })}</p>}
          {after && (
            <ChosenCurrencyLine
              {...after}
              isSwitched={after.previousRegion !== null}
              forms={uiTexts.imports.currencyCard.accountIs}
              busy={wizard.busy}
              onAct={after.canChange ? changeAfter : undefined}
            />
          )}
        </div>
      </div>
      <div className="importFoot">
        <ErrorLine text={wizard.error} />
        <div className="actions">
          <button
            type="button"
            className={`button ${hasNext ? 'primary' : ''}`}
            ref={hasNext ? takeFocus : undefined}
            aria-describedby={summary}
            onClick={wizard.openNext}
          >
            {texts.again}
          </button>
          <button
            type="button"
            className={`button ${hasNext ? '' : 'primary'}`}
            ref={hasNext ? undefined : takeFocus}
            // So that a screen reader tells what came of the import as the focus comes here.
            aria-describedby={summary}
            // The second press of a double click on the button that imports lands here.
            onClick={({ detail }) => detail < 2 && onClose()}
          >
            {texts.close}
          </button>
        </div>
      </div>
    </div>
  )
}
