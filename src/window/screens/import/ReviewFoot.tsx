import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ImportWizard } from './use-import.ts'

type Props = { wizard: ImportWizard; usableRows: number; onClose(): void }

/** The button that imports the file, and why it cannot be pressed yet. */
export function ReviewFoot({ wizard, usableRows, onClose }: Props) {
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
          {isImporting ? texts.importing : countText(texts.importN, usableRows)}
        </button>
      </div>
    </div>
  )
}
