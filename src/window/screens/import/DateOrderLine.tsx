import { writesMonthFirst } from '../../../bridge/days.ts'
import type { CsvAnalysis } from '../../../import/import-records.ts'
import { countryInSentence } from '../../texts/country-label.ts'
import { ledgerStyle } from '../../texts/money.ts'
import { fillTemplate, splitTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

type Props = {
  analysis: CsvAnalysis
  /** What the person chose, if anything. */
  choice: boolean | undefined
  onFlip(): void
}

/** In which order day and month were read, and why; where nothing proves it, the way to the other order. */
export function DateOrderLine({ analysis: { dateOrder, dayFirst }, choice, onFlip }: Props) {
  if (dateOrder === 'none' || dateOrder === 'iso') return null
  const texts = uiTexts.imports.dateOrder
  const { region } = ledgerStyle()
  const isOpen = dateOrder === 'ambiguous'
  const isOfCountry = dayFirst === !writesMonthFirst(region)
  const isChosen = choice !== undefined
  const isOverridden = isChosen && choice !== (dateOrder === 'dmy')
  const text = isOpen
    ? isChosen
      ? texts.chosen
      : isOfCountry
        ? texts.ambiguous
        : texts.likely
    : isOverridden
      ? texts.provedOverride
      : texts.proved
  const [before, after] = splitTemplate(text, 'order').map((part) =>
    fillTemplate(part, { region: countryInSentence(region) }),
  )
  return (
    <p>
      {before}
      <strong>{dayFirst ? texts.dayFirst : texts.monthFirst}</strong>
      {after}{' '}
      {isOpen && (
        <button type="button" className="link" onClick={onFlip}>
          {dayFirst ? texts.readAsMonthFirst : texts.readAsDayFirst}
        </button>
      )}
    </p>
  )
}
