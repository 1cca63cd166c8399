import { currentUiLanguage } from './ui-language.ts'

/** A country's name in the window's language. */
export function countryLabel(region: string): string {
  return new Intl.DisplayNames(currentUiLanguage(), { type: 'region' }).of(region) ?? region
}
