import type { CurrencyStyle } from '../budget/money/money-style.ts'

type MoneyWriting = {
  decimals: number
  /** What stands before an amount below zero, and before any other. */
  minus: string
  plus?: string
  /** Whether it is the ledger's own money: Austria groups that with points, and every other number with blanks. */
  isLedgers: boolean
}

/** An amount of money as text in the given style. */
export function writeMoney(
  amount: number,
  style: CurrencyStyle,
  { decimals, minus, plus = '', isLedgers }: MoneyWriting,
): string {
  const { locale, currency, symbol, gap, prefix } = style
  const size = Math.abs(amount)
  const digits = isLedgers
    ? digitsOfMoney(size, locale, decimals, currency)
    : numberFormat(locale, decimals).format(size)
  // What sums leave behind of a cent is no money, so it has no sign.
  const isBelowZero = amount < 0 && Math.round(size * 10 ** style.decimals) > 0
  return (isBelowZero ? minus : plus) + (prefix ? symbol + gap + digits : digits + gap + symbol)
}

function digitsOfMoney(size: number, locale: string, decimals: number, currency: string): string {
  return numberFormat(locale, decimals, currency)
    .formatToParts(size)
    .map(({ type, value }) => (type === 'currency' || type === 'literal' ? '' : value))
    .join('')
}

// Making a formatter takes far longer than using it, and lists write an amount in every row.
const numberFormats = new Map<string, Intl.NumberFormat>()

/** With `decimals`, exactly so many; with `currency`, as money in it is written. */
export function numberFormat(locale: string, decimals?: number, currency?: string): Intl.NumberFormat {
  const key = `${locale} ${decimals} ${currency}`
  const format =
    numberFormats.get(key) ??
    // Chromium has no Icelandic, which writes its numbers as German does.
    new Intl.NumberFormat([locale, 'de'], {
      style: currency ? 'currency' : 'decimal',
      currency,
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals,
    })
  numberFormats.set(key, format)
  return format
}
