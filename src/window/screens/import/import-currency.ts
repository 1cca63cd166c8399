import type { CurrencyStyle } from '../../../budget/money/money-style.ts'
import type { CurrencyCard } from '../../../import/currency-card.ts'
import type { CurrencyEvidence, PreviewRow } from '../../../import/import-records.ts'
import { currentUiLanguage } from '../../texts/ui-language.ts'

/** The person's answer to the currency card: the file's currency, or the ledger's. */
export type CurrencyAnswer = 'file' | 'home'

/** The currency that the accounts of an import will be in; null for the ledger's. */
export function importAccountCurrency(card: CurrencyCard, answer: CurrencyAnswer | null): string | null {
  if (card.kind === 'remembered') return card.currency
  if (card.kind !== 'ledger' && card.kind !== 'account') return null
  if (answer === null) return card.file
  return card.kind === 'account' && answer === 'file' ? card.file : null
}

/** A currency's name as it stands beside several of its units; the code where it has none. */
export function currencyDisplayName(code: string): string {
  try {
    const parts = new Intl.NumberFormat(currentUiLanguage(), {
      style: 'currency',
      currency: code,
      currencyDisplay: 'name',
    }).formatToParts(2)
    return parts.find(({ type }) => type === 'currency')?.value ?? code
  } catch {
    return code
  }
}

const currencyNotes: Record<CurrencyEvidence, string> = {
  stated: 'statementCurrency',
  script: 'likelyCurrencyScript',
  dates: 'likelyCurrencyDates',
  country: 'likelyCurrencyCountry',
}

/** The note on a file in another currency than the ledger's; null when there is nothing to say. */
export function currencyNoteKey(
  currency: string | null | undefined,
  ledgerCurrency: string,
  how: CurrencyEvidence = 'stated',
): string | null {
  if (!currency || currency === ledgerCurrency) return null
  return `${currencyNotes[how]}|${JSON.stringify({ currency, ledger: ledgerCurrency })}`
}

/** What to say of a file that does not name its currency. Yen have no cents: amounts with some are hardly in yen. */
export function unnamedCurrencyNote(
  rows: readonly PreviewRow[],
  { currency, decimals }: Pick<CurrencyStyle, 'currency' | 'decimals'>,
): string {
  const fractions = rows.filter(({ amount }) => !Number.isInteger(amount)).length
  const isLikelyOther = decimals === 0 && fractions > rows.length / 2
  return `${isLikelyOther ? 'noCurrencyDecimals' : 'noCurrency'}|${JSON.stringify({ ledger: currency })}`
}
