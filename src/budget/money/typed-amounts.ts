import { currencyDecimals, moneyStyle } from './money-style.ts'
import { regionTable } from './regions.ts'

/** Amounts without their signs. */
export type AmountSpan = { from: number; to: number }

/**
 * The amounts that begin as somebody typed them, in the way of any country: "45" those from 45.00 to 45.99, "1.234,5" and
 * "1,234.5" those from 1,234.50 to 1,234.59. None for a text that says more than an amount.
 */
export function typedAmounts(typed: string): AmountSpan[] {
  const [, before, digits, after] = amount.exec(typed.normalize('NFKC')) ?? []
  if (!digits || !isCurrency(before) || !isCurrency(after)) return []
  const number = digits.replace(/[\s'’]/g, '')
  const lastMark = number.search(/[.,]\d*$/)
  const isParted = lastMark >= 0 && number.indexOf(number[lastMark]) === lastMark
  return [
    // "7,380" can be either.
    ...(lastMark < 0 || /[.,]\d{3}$/.test(number) ? [beginningWith(number)] : []),
    ...(isParted ? [beginningWith(number.slice(0, lastMark), number.slice(lastMark + 1))] : []),
  ]
}

const amount = /^(\D{0,8})(\d(?:[\d.,'’\s]{0,30}\d)?)(\D{0,8})$/

function beginningWith(whole: string, decimals = ''): AmountSpan {
  const least = Number(`${whole.replace(/\D/g, '')}.${decimals}`)
  // No money has parts smaller than thousandths, but a bank may tell more than the ledger shows: 8,064.80 dinars as 8,065.
  const isRounded = decimals === '' && currencyDecimals() === 0
  return { from: least - (isRounded ? 0.5 : 0.0005), to: least + 10 ** -decimals.length - 0.0005 }
}

/** Whether what stands beside a number says no more than which money it is. */
function isCurrency(text: string): boolean {
  const word = lettersOf(text)
  return word === '' || currencyWords.has(word)
}

const lettersOf = (text: string) => text.replace(/[^\p{L}\p{N}%]|ー/gu, '').toLowerCase()

const currencyWords = new Set([
  ...regionTable.flatMap(({ code, currency }) => [moneyStyle(code).symbol, currency].map(lettersOf)),
  ...['円', '元', '원'],
])
