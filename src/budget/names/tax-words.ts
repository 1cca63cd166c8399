import { wordsInLine } from './words-in-line.ts'

/** Whether a statement line names a tax or a tax office, in any language that bank files come in. */
export const namesTax = wordsInLine(
  `tax taxes irs hmrc revenu-canada belastingdienst belasting impot impots dgfip tributaria aeat hacienda agenzia-entrate
  skatteverket skattestyrelsen skatteetaten skat skatt verohallinto vero skarbowy podatek nav-ado vergi`,
  `finanzamt steuererstattung einkommensteuer lohnsteuer umsatzsteuer steuerverwaltung 税務署 税金 還付金 국세청 税务局 稅務局`,
)
