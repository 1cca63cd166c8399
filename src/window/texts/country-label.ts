import { currentUiLanguage } from './ui-language.ts'

/** A country's name in the window's language. */
export function countryLabel(region: string): string {
  return new Intl.DisplayNames(currentUiLanguage(), { type: 'region' }).of(region) ?? region
}

/** The same within a sentence: "the United States". */
export function countryInSentence(region: string): string {
  const name = countryLabel(region)
  return withArticle.test(name) ? `the ${name}` : name
}

const withArticle = /^(?:United|Netherlands$|Philippines$|Dominican)/
