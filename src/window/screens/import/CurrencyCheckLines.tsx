import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import type { CurrencyQuestion } from './use-currency-question.ts'

/** Why the import waits for the currency: it could not be checked, or a question is open. */
export function CurrencyCheckLines({ currency }: { currency: CurrencyQuestion }) {
  const texts = uiTexts.imports.currencyCard
  const { answer, error, mustAnswer, retry } = currency
  return (
    <>
      {answer === null && error !== null && (
        <p role="alert" className="notice neg">
          {fillTemplate(texts.failed, { error })}
          <button type="button" className="link" onClick={retry}>
            {texts.retry}
          </button>
        </p>
      )}
      {mustAnswer && <p className="muted">{texts.askFirst}</p>}
    </>
  )
}
