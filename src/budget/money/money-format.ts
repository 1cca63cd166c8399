import {
  type CurrencyStyle,
  currencyDecimals,
  foreignMoneyStyle,
  moneyStyle,
  narrowYen,
} from './money-style.ts'

/** `exact` always writes the decimals; `rounded` writes whole units and no sign. */
export type MoneyOptions = { exact?: boolean; rounded?: boolean }

/** An amount as text in the given style. */
export function formatMoneyInStyle(amount: number, style: CurrencyStyle, options: MoneyOptions = {}): string {
  return writeMoney(amount, style, options, (magnitude, decimals) => {
    const digits = numberFormat(style.locale, decimals).format(magnitude)
    return style.prefix ? style.symbol + style.gap + digits : digits + style.gap + style.symbol
  })
}

/** An amount as text in the ledger's currency, or in `currency` as it is written beside it and `others`. */
export function formatLedgerMoney(
  amount: number,
  options: MoneyOptions & { currency?: string; others?: readonly string[] } = {},
): string {
  const style = moneyStyle()
  if (options.currency && options.currency.toUpperCase() !== style.currency) {
    return formatMoneyInStyle(amount, foreignMoneyStyle(options.currency, options.others), options)
  }
  // The locale's own pattern places symbol, blanks and the direction marks of right-to-left scripts.
  return writeMoney(amount, style, options, (magnitude, decimals) =>
    narrowYen(numberFormat(style.locale, decimals, style.currency).format(magnitude)),
  )
}

function writeMoney(
  amount: number,
  style: CurrencyStyle,
  { exact = false, rounded = false }: MoneyOptions,
  write: (magnitude: number, decimals: number) => string,
): string {
  const magnitude = Math.abs(rounded ? Math.round(amount) : amount)
  const unit = 10 ** style.decimals
  const smallestUnits = Math.round(magnitude * unit)
  const text = write(magnitude, exact || smallestUnits % unit !== 0 ? style.decimals : 0)
  // What sums leave behind of a cent is written as zero, and zero has no sign.
  return amount < 0 && !rounded && smallestUnits > 0 ? `-${text}` : text
}

// Making a formatter takes far longer than using it, and lists format every row.
const numberFormats = new Map<string, Intl.NumberFormat>()

function numberFormat(locale: string, decimals: number, currency = ''): Intl.NumberFormat {
  const key = `${locale} ${decimals} ${currency}`
  const kept = numberFormats.get(key)
  if (kept !== undefined) return kept
  const format = new Intl.NumberFormat(locale, {
    ...(currency && { style: 'currency', currency, currencyDisplay: 'narrowSymbol' }),
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  })
  numberFormats.set(key, format)
  return format
}

/** An amount rounded to what the ledger stores: two decimals, or three where its currency has them. */
export function roundMoney(amount: number): number {
  const unit = 10 ** Math.max(2, currencyDecimals())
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

/** An amount in any currency, as it is written beside the `others`. */
export function formatAmountIn(amount: number, currency: string, others: readonly string[] = []): string {
  return formatLedgerMoney(amount, { currency, others })
}
