/*
 * Closes the review with the errors, the reason for waiting and the two buttons. The analysis says
 * what the file holds, the wizard says what is running and what was answered, and both together
 * decide the label and the lock of the import button. Pressing it hands over to wizard.importFile,
 * which writes from wizard.review, so the analysis given here has to be the one of that review.
 */
import type { CsvAnalysis } from '../../../import/import-records.ts'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate, joinSentences } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { rowsToAdd } from './file-facts.ts'
import type { ImportWizard } from './use-import.ts'

type Props = { wizard: ImportWizard; analysis: CsvAnalysis; onClose(): void }

/** The button that imports the file, and why it cannot be pressed yet. */
export function ReviewFoot({ wizard, analysis, onClose }: Props) {
  const { usableRows, hiddenRows } = analysis
  // With 12 usable rows, none of them new and 3 matched in the feed overlap, this is 0 while
  // skipFeedOverlap is on and 3 once it is off; under another account name than the offered one it
  // is 12. A 0 changes the label but does not lock the button, which looks at usableRows.
  const added = rowsToAdd(analysis, wizard)
  // Cancel is locked by isImporting alone, so one can still leave while the file is read anew. A
  // failed currency check keeps isSettled false as long as there is no answer, which is why retry
  // is offered just then.
  const { currency, isImporting } = wizard
  const texts = uiTexts.imports
  const { failed, retry, askFirst } = texts.currencyCard
  return (
    <div className="importFoot">
      <ErrorLine text={wizard.error} />
      {currency.answer === null && currency.error !== null && (
        <p role="alert" className="notice neg">
          {fillTemplate(failed, { error: currency.error })}
          <button type="button" className="link" onClick={currency.retry}>
            {retry}
          </button>
        </p>
      )}
      <div className="actions">
        {currency.mustAnswer && <p className="muted">{askFirst}</p>}
        {!currency.mustAnswer && usableRows > 0 && added === 0 && (
          <p className="muted">
            {joinSentences(
              countText(texts.allThere, usableRows),
              hiddenRows !== undefined && countText(texts.hiddenThere, hiddenRows),
            )}
          </p>
        )}
        <button type="button" className="button" disabled={isImporting} onClick={onClose}>
          {texts.cancel}
        </button>
        <button
          type="button"
          // While the currency is asked about, that answer is the one thing to press.
          className={`button ${currency.mustAnswer ? '' : 'primary'}`}
          disabled={wizard.busy || !currency.isSettled || usableRows === 0}
          onClick={wizard.importFile}
        >
          {isImporting
            ? texts.importing
            : added > 0 || usableRows === 0
              ? countText(texts.importN, added)
              : texts.importAgain}
        </button>
      </div>
    </div>
  )
}
