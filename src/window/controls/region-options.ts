import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import { countryLabel } from '../texts/country-label.ts'
import { currentUiLanguage } from '../texts/ui-language.ts'
import type { DropdownOption } from './dropdown-options.ts'
import { flagImage } from './flags.ts'

/** The options of a country list, by name, each with its currency and its flag. */
export function regionOptions(regions: readonly CurrencyStyle[]): DropdownOption[] {
  return regions
    .map(({ region, regionName, currency, currencyName }) => ({
      value: region,
      label: `${countryLabel(region)} · ${currency}`,
      storedName: regionName,
      keywords: [currencyName, currency],
      image: flagImage(region) ?? undefined,
    }))
    .sort((one, other) => one.label.localeCompare(other.label, currentUiLanguage()))
}
