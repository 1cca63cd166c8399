import { foldForKey } from './merchant-key.ts'

/** Whether a statement line names a tax or a tax office, in any language that bank files come in. */
export function namesTax(text: string): boolean {
  return taxPattern.test(foldForKey(text))
}

const taxWords = `tax taxes irs hmrc revenu-canada belastingdienst belasting impot impots dgfip tributaria aeat hacienda
  agenzia-entrate skatteverket skattestyrelsen skatteetaten skat skatt verohallinto vero skarbowy podatek nav-ado vergi`
const insideWords = `finanzamt steuererstattung einkommensteuer lohnsteuer umsatzsteuer steuerverwaltung 税務署 税金 還付金 국세청
  税务局 稅務局`

const taxPattern = new RegExp(
  `(?<![\\p{L}\\p{N}])(?:${anyOf(taxWords)})(?![\\p{L}\\p{N}])|${anyOf(insideWords)}`,
  'u',
)

function anyOf(words: string): string {
  return words
    .split(/\s+/)
    .map((word) => foldForKey(word.replaceAll('-', ' ')))
    .join('|')
}
