import type { CurrencyStyle } from '../../budget/money/money-style.ts'

type MoneyStyle = Pick<CurrencyStyle, 'decimal' | 'decimals'>

/**
 * What a typed amount comes to, as the ledger's country writes it, and the text with everything taken out that
 * belongs to no amount. 0 when there is no number to read.
 */
export function readTypedMoney(typed: string, style: MoneyStyle): { text: string; amount: number } {
  const plain = typed
    // Japanese keyboards give wide digits, and their minus key a long vowel.
    .normalize('NFKC')
    .replace(/[\p{Pd}\u2212ー]/gu, '-')
    // The point of "Rs.500" is none of the amount's.
    .replace(/\p{L}[\p{L}\p{M}./]*/gu, '')
    .replace(/[^\d.,-]/g, '')
    .replace(/(?!^)-/g, '')
  const mark = decimalMarkAt(plain, style)
  const whole = plain.slice(0, mark).replaceAll(',', '')
  const decimals = plain.slice(mark + 1).replace(/\D/g, '')
  return {
    text: whole + plain.slice(mark, mark + 1) + decimals,
    amount: Number.parseFloat(`${whole.replaceAll('.', '')}.${decimals}`) || 0,
  }
}

/** An amount as the field shows it: a plain number, and nothing for 0. */
export function writtenMoney(amount: number, style: MoneyStyle): string {
  return String(Number(amount.toFixed(decimalPlaces(style))) || '').replace('.', style.decimal)
}

/** Where the decimal mark stands among digits, points and commas, or their end when there is none. */
function decimalMarkAt(text: string, style: MoneyStyle): number {
  const writesComma = style.decimal === ','
  // "1,234.50" can only be meant the English way, and "1.234,50" the other, whatever the country writes.
  const isEnglish = /,\d{3}\./.test(text)
  const isContinental = /\.\d{3},/.test(text)
  // Points part the thousands of "12.400" here, not those of "12.40" or "0.500".
  const lastPoint = new RegExp(`(?<=^-?0*)\\.|\\.(?=\\d{0,${decimalPlaces(style)}}\\.?$)`)
  const mark =
    isContinental || (writesComma && text.includes(',') && !isEnglish)
      ? text.indexOf(',')
      : writesComma || style.decimals === 0
        ? text.search(lastPoint)
        : text.indexOf('.')
  return mark < 0 ? text.length : mark
}

/** Rows in other currencies have cents, even where the ledger's money has none. */
function decimalPlaces({ decimals }: MoneyStyle): number {
  return Math.max(2, decimals)
}
