import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import type { DropdownOption } from './dropdown-options.ts'
import { flagImage } from './flags.ts'

/** The options of a country list, by name, each with its currency and its flag. */
export function regionOptions(regions: readonly CurrencyStyle[]): DropdownOption[] {
  return regions
    .toSorted((one, other) => one.regionName.localeCompare(other.regionName, 'en'))
    .map(({ region, regionName, currency, currencyName }) => ({
      value: region,
      label: `${regionName} · ${currency}`,
      keywords: `${currencyName} ${currency}`,
      image: flagImage(region) ?? undefined,
    }))
}
