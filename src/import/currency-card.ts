import {
  type AccountCurrencyStatus,
  accountCurrencyStatus,
  ledgerCurrency,
  moneyStyleForCurrency,
} from '../budget/ledger/account-currencies.ts'
import type { CurrencyStyle } from '../budget/money/money-style.ts'
import { guessRegion, regionByCode, regionTable } from '../budget/money/regions.ts'
import type { CurrencyEvidence, CurrencySplitEntry } from './import-records.ts'
import { isEmptyOrSampleLedger } from './sample-removal.ts'
import { currencySigns } from './table/currency-cells.ts'

/** What is known about the currency of a file before its import. */
export type CurrencyFacts = {
  /** From the reader of a statement format. */
  statementCurrency?: string | null
  fileCurrency?: string | null
  fileCurrencyBy?: CurrencyEvidence | null
  currencySeen?: string | null
  split?: readonly CurrencySplitEntry[] | null
}

type FileCurrency = { currency: string; by: 'stated' | 'likely' }

type AskedCard = { file: string; by: FileCurrency['by']; home: string; accounts: string[] }

/** What to ask the person about the currency of a file. */
export type CurrencyCard =
  | { kind: 'none' }
  | { kind: 'split'; home: string; split: CurrencySplitEntry[] }
  | {
      kind: 'remembered'
      file: string | null
      by: FileCurrency['by'] | null
      home: string
      accounts: string[]
      /** Null for the ledger's own. */
      currency: string | null
      differs: boolean
    }
  /** The ledger holds nothing of the person's yet, so that its country can change. */
  | ({ kind: 'ledger' } & AskedCard)
  | ({ kind: 'account' } & AskedCard)

export type CurrencyCardAnswer = {
  card: CurrencyCard
  /** How each currency that the card names is written. */
  styles: Record<string, CurrencyStyle>
  /** The country that the ledger would switch to. */
  switchRegion: string | null
}

/** Decides what to ask before a file lands in these accounts. Nothing is ever converted. */
export function importCurrency(facts: CurrencyFacts, accountNames: readonly string[]): CurrencyCardAnswer {
  const accounts = [...new Set(accountNames.filter((name) => name.trim() !== ''))]
  const file = fileCurrencyForCard(facts)
  const split = [...(facts.split ?? [])]
  const card = currencyCardKind(file, accountCurrencyStatus(accounts), split)
  const currencies = [
    ledgerCurrency(),
    file?.currency,
    card.kind === 'remembered' ? card.currency : null,
    ...split.map(({ currency }) => currency),
  ].filter((currency) => !!currency) as string[]
  return {
    card,
    styles: Object.fromEntries(currencies.map((currency) => [currency, moneyStyleForCurrency(currency)])),
    switchRegion: file && regionToSwitchTo(file.currency),
  }
}

/** The currency that a lone sign stands for. The dollar sign names too many. */
const currencyBySymbol = new Map([...currencySigns, ['₽', 'RUB'], ['¥', 'JPY']])

const isCode = (text: string | null | undefined): text is string => /^[A-Z]{3}$/.test(text ?? '')

/** The currency of a file, and whether the file says so or only looks like it. */
export function fileCurrencyForCard(facts: CurrencyFacts): FileCurrency | null {
  const { statementCurrency, fileCurrency, fileCurrencyBy, currencySeen } = facts
  if (isCode(statementCurrency)) return { currency: statementCurrency, by: 'stated' }
  const isGuess = fileCurrencyBy != null && fileCurrencyBy !== 'stated'
  if (fileCurrency && !isGuess) return { currency: fileCurrency, by: 'stated' }
  const seen = isCode(currencySeen) ? currencySeen : currencyBySymbol.get(currencySeen ?? '')
  if (seen) return { currency: seen, by: 'stated' }
  return fileCurrency ? { currency: fileCurrency, by: 'likely' } : null
}

/** The question that fits the file, its accounts and the ledger as it is. */
function currencyCardKind(
  file: FileCurrency | null,
  statuses: readonly AccountCurrencyStatus[],
  split: CurrencySplitEntry[],
): CurrencyCard {
  const home = ledgerCurrency()
  if (split.length > 1) return { kind: 'split', home, split }

  const accounts = statuses.map(({ name }) => name)
  const facts = { file: file?.currency ?? null, by: file?.by ?? null, home, accounts }
  const kept = new Set(statuses.map(({ currency }) => currency ?? home))
  const [currency] = kept
  if (kept.size === 1) {
    const isChosen = statuses.every(({ exists, chosen }) => exists && chosen)
    if (isChosen || (currency !== home && file?.currency === currency)) {
      const differs = file !== null && file.currency !== currency
      return { kind: 'remembered', ...facts, currency: currency === home ? null : currency, differs }
    }
  }
  if (!file || file.currency === home) return { kind: 'none' }
  const asked = { file: file.currency, by: file.by, home, accounts }
  return { kind: isEmptyOrSampleLedger() ? 'ledger' : 'account', ...asked }
}

function regionToSwitchTo(currency: string): string | null {
  const own = regionByCode(guessRegion())
  const region = own?.currency === currency ? own : regionTable.find((each) => each.currency === currency)
  return region?.code ?? null
}
