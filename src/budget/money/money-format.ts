import { numberFormat, writeMoney } from '../../bridge/write-money.ts'
import { type CurrencyStyle, currencyDecimals, foreignMoneyStyle, moneyStyle } from './money-style.ts'

/** `exact` always writes the decimals; `rounded` writes whole units and no sign. */
type MoneyOptions = { exact?: boolean; rounded?: boolean }

/** An amount as text in the given style. */
export function formatMoneyInStyle(
  amount: number,
  style: CurrencyStyle,
  { exact = false, rounded = false }: MoneyOptions = {},
): string {
  const shown = rounded ? Math.round(amount) : amount
  const unit = 10 ** style.decimals
  const isWhole = Math.round(Math.abs(shown) * unit) % unit === 0
  return writeMoney(shown, style, {
    decimals: exact || !isWhole ? style.decimals : 0,
    minus: rounded ? '' : '-',
    isLedgers: style === moneyStyle(),
  })
}

/** An amount as text in the ledger's currency, or in `currency` as it is written beside it and `others`. */
export function formatLedgerMoney(
  amount: number,
  { currency, others, ...options }: MoneyOptions & { currency?: string; others?: readonly string[] } = {},
): string {
  return formatMoneyInStyle(amount, currency ? foreignMoneyStyle(currency, others) : moneyStyle(), options)
}

/** An amount rounded to what the ledger stores: two decimals, or three where its currency has them. */
export function roundMoney(amount: number): number {
  return roundTo(Math.max(2, currencyDecimals()), amount)
}

/**
 * An amount rounded to the ledger's smallest unit. What adding up leaves behind of it is no money: it would put someone
 * over a plan that was met exactly.
 */
export function roundToUnit(amount: number): number {
  return roundTo(currencyDecimals(), amount)
}

/** Whether two amounts are the same money. Stored ones are binary fractions, and sums of them leave a little behind. */
export function isSameAmount(one: number, other: number): boolean {
  return Math.abs(one - other) < 0.005
}

function roundTo(decimals: number, amount: number): number {
  const unit = 10 ** decimals
  // Adding 0 turns -0, which a strict comparison tells from 0, into 0.
  return Math.round(amount * unit) / unit + 0
}

/** An amount in the ledger's currency, without decimals when it is whole. */
export function formatAmount(amount: number): string {
  return formatLedgerMoney(amount)
}

/** The size of an amount in whole units of the ledger's currency. */
export function formatAmountRounded(amount: number): string {
  return formatLedgerMoney(amount, { rounded: true })
}

/** An amount in the ledger's currency, always with its decimals. */
export function formatAmountExact(amount: number): string {
  return formatLedgerMoney(amount, { exact: true })
}

/** A number with one decimal where it has any, written as the ledger's money is: 31,7 beside 1.040 €. */
export function formatDecimal(value: number): string {
  const shown = roundPercent(value)
  return numberFormat(moneyStyle().locale, Number.isInteger(shown) ? 0 : 1).format(shown)
}

/** A percentage, written so. */
export function formatPercent(percent: number): string {
  return `${formatDecimal(percent)}%`
}

/** A percentage as it is told. */
export function roundPercent(percent: number): number {
  return Math.round(percent * 10) / 10 + 0
}

/** An amount in any currency, as it is written beside the `others`. */
export function formatAmountIn(amount: number, currency: string, others: readonly string[] = []): string {
  return formatLedgerMoney(amount, { currency, others })
}
