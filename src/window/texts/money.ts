import { numberFormat, writeMoney } from '../../bridge/write-money.ts'
import type { CurrencyStyle } from '../../budget/money/money-style.ts'
import { keepUnchanged } from '../keep-unchanged.ts'
import { createStore, useStore } from '../store.ts'

export type MoneyOptions = {
  /** The currency of the amount when it is not the ledger's. */
  currency?: string | null
  /** Writes the decimals too; without it, whole units. */
  cents?: boolean
  /** Puts a plus before an amount that is not below zero. */
  sign?: boolean
}

/** An amount as the ledger's country writes it, or "-" where there is none. */
export function formatMoney(
  amount: number | null | undefined,
  { currency, cents = false, sign = false }: MoneyOptions = {},
): string {
  if (typeof amount !== 'number' || !Number.isFinite(amount)) return '-'
  const style = styleForCurrency(currency)
  return writeMoney(amount, style, {
    decimals: cents ? style.decimals : 0,
    minus: '\u2212',
    plus: sign ? '+' : '',
    isLedgers: style === styles.ledger,
  })
}

/** An amount of the ledger's own money with its decimals. */
export function withCents(amount: number | null): string {
  return formatMoney(amount, { cents: true })
}

/** Several amounts, each in its own currency. */
export function formatMoneyList(
  items: readonly { amount: number | null; currency?: string | null }[],
  separator: string,
  options: MoneyOptions = {},
): string {
  return items.map(({ amount, currency }) => formatMoney(amount, { ...options, currency })).join(separator)
}

/** A number with the grouping and the decimal mark of the ledger's country. */
export function formatNumber(number: number): string {
  return numberFormat(styles.ledger.locale).format(number)
}

/** How money in a currency is written; in the ledger's own when none is named. */
export function styleForCurrency(currency?: string | null): CurrencyStyle {
  const { ledger, others, learned } = styles
  if (!currency || currency === ledger.currency) return ledger
  if (Object.hasOwn(others, currency)) return others[currency]
  // One learned before the country changed writes its numbers in the old country's way.
  if (Object.hasOwn(learned, currency) && learned[currency].locale === ledger.locale) return learned[currency]
  return { ...ledger, currency, symbol: currency, prefix: true, gap: '\u00a0' }
}

type StylesByCurrency = Readonly<Record<string, CurrencyStyle>>

/** What money is written in until the ledger's status has come. */
const unitedStates: CurrencyStyle = {
  region: 'US',
  flag: '🇺🇸',
  regionName: 'United States',
  currency: 'USD',
  currencyName: 'US Dollar',
  locale: 'en-US',
  symbol: '$',
  prefix: true,
  decimal: '.',
  group: ',',
  gap: '',
  decimals: 2,
}

let styles: { ledger: CurrencyStyle; others: StylesByCurrency; learned: StylesByCurrency } = {
  ledger: unitedStates,
  others: {},
  learned: {},
}
const styleChanges = createStore(0)

function changeStyles(changes: Partial<typeof styles>): void {
  const before = styles
  styles = keepUnchanged(before, { ...before, ...changes })
  if (styles === before) return
  // Styles arrive in the middle of a draw, when no other view may be asked to draw again.
  queueMicrotask(() => styleChanges.replace(styleChanges.read() + 1))
}

/** Puts the ledger's money style in force, and those of the other currencies that it holds. */
export function setLedgerStyle(ledger: CurrencyStyle, others?: StylesByCurrency | null): void {
  changeStyles({ ledger, others: others ?? {} })
}

/** Keeps the styles of other currencies that came with an answer, for as long as the page lives. */
export function learnCurrencyStyles(found: StylesByCurrency): void {
  const foreign = Object.entries(found).filter(([currency]) => currency !== styles.ledger.currency)
  changeStyles({ learned: { ...styles.learned, ...Object.fromEntries(foreign) } })
}

export function ledgerStyle(): CurrencyStyle {
  return styles.ledger
}

/** The ledger's money style. A memoised view that writes money draws again with it, and with any style learned. */
export function useLedgerStyle(): CurrencyStyle {
  useStore(styleChanges, (count) => count)
  return styles.ledger
}
