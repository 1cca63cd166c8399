import type { CsvAnalysis } from '../../../import/import-records.ts'
import { joinSentences } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  analysis: CsvAnalysis
  onTurn(): void
}

/** Which amounts were read as money out, and why; and the way to the others. */
export function SignLine({ analysis: { cardSigned, signs }, onTurn }: Props) {
  if (!signs) return null
  const texts = uiTexts.imports.signs
  return (
    <p>
      {joinSentences(
        cardSigned ? texts.withoutMinus : texts.withMinus,
        signs.reason && texts.reasons[signs.reason],
      )}{' '}
      <button type="button" className="link" onClick={onTurn}>
        {texts.turn}
      </button>
    </p>
  )
}
