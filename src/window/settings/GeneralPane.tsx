/*
 * Lets the person choose the ledger's country and the window's language, and shows sample figures
 * and the date order that follow from the country. The country is written to the ledger through
 * writeLedger, the language goes to the main process through mainRpc. Neither choice is held in
 * local state: each dropdown shows the current value from outside until that changes, so a failed
 * call leaves the old choice standing. Both handlers share one error line.
 */
import { useState } from 'react'
import { writesMonthFirst } from '../../bridge/days.ts'
import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import type { Language } from '../../state/language.ts'
import { Dropdown } from '../controls/Dropdown.tsx'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { regionOptions } from '../controls/region-options.ts'
import { useLedgerQuery, writeLedger } from '../ledger-query.ts'
import { mainRpc } from '../main-rpc.ts'
import { countryInSentence } from '../texts/country-label.ts'
import { errorText } from '../texts/error-text.ts'
import { formatMoney, withCents } from '../texts/money.ts'
import { fillTemplate } from '../texts/templates.ts'
import { setUiLanguage, uiTexts, useUiLanguage } from '../texts/ui-language.ts'

/** The languages of the window, each by its own name. */
const uiLanguageNames: Record<Language, string> = { en: 'English', ja: '日本語' }

/** The ledger's country, with what follows from it, and the language of the window. */
export function GeneralPane({ currency }: { currency: CurrencyStyle }) {
  // Texts are read on each render and not once for the module, so that a render after a change of
  // language picks up the new ones.
  const texts = uiTexts.settings
  const { comma } = uiTexts.common
  const language = useUiLanguage()
  // Until the list has come, or if it fails, the dropdown offers just the current country, so its
  // value still has a matching option.
  const regions = useLedgerQuery('regions', [])
  const [isSaving, setSaving] = useState(false)
  /** The country that the sample ledger was made anew for. */
  const [reseeded, setReseeded] = useState<string | null>(null)
  // Set by either handler, and shown ahead of an error from reading the regions.
  const [error, setError] = useState<string | null>(null)

  // Clears the notice and the error of the attempt before, so that what is shown belongs to this
  // choice alone.
  async function chooseCountry(code: string) {
    setSaving(true)
    setReseeded(null)
    setError(null)
    try {
      const answer = await writeLedger('setRegion', code)
      // The notice names the region that the answer reports, and stays away when the ledger was
      // not seeded anew.
      if (answer.reseeded) setReseeded(answer.style.region)
    } catch (failure) {
      setError(errorText(failure))
    }
    // The catch above swallows the failure, so this line runs either way and the saving notice
    // cannot stick.
    setSaving(false)
  }

  async function chooseLanguage(code: string) {
    setError(null)
    try {
      // The window switches only after the main process has answered, and to the language in that
      // answer. If the call fails, the texts stay as they are.
      setUiLanguage(await mainRpc.setLanguage(code as Language))
    } catch (failure) {
      setError(errorText(failure))
    }
  }

  const region = countryInSentence(currency.region)
  // Decided by the region and not by the window's language, so a change of language alone keeps
  // the order and only words it differently.
  const order = writesMonthFirst(currency.region) ? texts.dates.orderMonthFirst : texts.dates.orderDayFirst
  return (
    <>
      <div className="setting">
        <h4>{texts.country.label}</h4>
        <Dropdown
          size="lg"
          ariaLabel={texts.country.aria}
          value={currency.region}
          options={regionOptions(regions.data ?? [currency])}
          onChange={chooseCountry}
        />
        <p>
          {fillTemplate(texts.country.figuresLead, { region })}
          <b>{withCents(1234.56)}</b>
          {comma}
          <b>{withCents(-86.83)}</b>
          {comma}
          <b>{formatMoney(2550)}</b>
          {texts.country.figuresTail}
        </p>
        {isSaving && <p role="status">{texts.saving}</p>}
        {reseeded !== null && (
          <p role="status" className="notice">
            {fillTemplate(texts.country.reseeded, { region: countryInSentence(reseeded) })}
          </p>
        )}
        <ErrorLine text={error ?? regions.error} />
      </div>
      <div className="setting">
        <h4>{texts.dates.label}</h4>
        <p>{fillTemplate(texts.dates.body, { region, order })}</p>
      </div>
      <div className="setting">
        <h4>{texts.language.label}</h4>
        <Dropdown
          size="lg"
          ariaLabel={texts.language.aria}
          value={language}
          options={Object.entries(uiLanguageNames).map(([value, label]) => ({ value, label }))}
          onChange={chooseLanguage}
        />
        <p>{texts.language.help}</p>
        {language !== 'en' && <p>{texts.language.note}</p>}
        <p className="muted">{texts.language.files}</p>
      </div>
    </>
  )
}
